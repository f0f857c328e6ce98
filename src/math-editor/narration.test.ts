/*
 * Plays a sequence of keys into a formula and compares the words announced for the last key with
 * the expected ones. Each key changes the state either as typed text or as a named key, and the
 * announcement is worked out from the states before and after it. The table covers typing, moving,
 * selecting and deleting.
 */
import { expect, test } from 'vitest';
import { getAutoCommands, getAutoOperators } from '#main/math-field-operators';
import { pressKey } from './keys';
import { makeRules } from './names';
import { describeKey, describeTyping } from './narration';
import { readLatex } from './read';
import { atEnd } from './state';
import { typeText } from './typing';

/**
 * The editor's real operator and command lists are needed here, since rows such as "s q r t"
 * expect typed letters to turn into structures.
 */
const rules = makeRules(getAutoOperators(), getAutoCommands());

/** What is said at the last of some keys, which are characters or names of keys. */
function hear(latex: string, keys: string): string {
  // The cursor starts behind the whole formula, so rows that act elsewhere begin with Home or
  // Left.
  let state = atEnd(readLatex(latex, rules));
  let said = '';
  // The space separates keys, so a row cannot type a space itself.
  for (const key of keys.split(' ')) {
    // A name needs a capital followed by small letters: "Home" and "Ctrl-Shift-Home" are pressed,
    // while "x" or a lone capital is typed.
    const isName = /^(Ctrl-|Shift-)*[A-Z][a-z]+$/.test(key);
    const next = isName ? pressKey(state, key, rules) : typeText(state, key, rules);
    // Overwritten at each key, so only the last announcement is returned. It must come before
    // `state` moves on, as it needs both states.
    said = isName ? describeKey(state, next, rules) : describeTyping(state, next, key, rules);
    state = next;
  }
  return said;
}

// Each row holds the starting formula, the keys and the words; empty words mean that the last key
// says nothing. In "\sqrt{x}", the first Left enters the root behind x, the second goes in front
// of x, and Backspace there removes the root.
test.for([
  // Typing
  ['x', '+', ''],
  ['x', '/', 'denominator'],
  ['', '/', 'numerator'],
  ['x', '^', 'superscript'],
  ['x', '_', 'subscript'],
  ['x', '^ 2 +', 'out of superscript'],
  ['x', '^ a _', 'subscript'],
  ['x', '_ a ^', 'out of subscript, superscript'],
  ['(1', '/ 2 ,', 'out of denominator'],
  ['', '( x ^ 2 )', 'out of superscript'],
  ['', '(', ''],
  ['', '( x )', ''],
  ['', 's q r t', 'square root'],
  ['', 'n t h r o o t', 'root, index'],
  ['', 's u m', 'sum, lower limit, n equals'],
  ['', 's u m _', ''],
  ['', 'c b r t', 'root with index 3'],
  ['', 'f r a c', 'fraction, numerator'],
  ['', 'p i', 'pi'],
  ['', 's i n', ''],
  ['x', '1', 'sub 1'],
  ['x', '1 2', 'sub 12'],
  ['', '< =', 'less than or equal to'],
  ['', 'v 0 x =', 'v subscript 0 x baseline'],
  ['ab', 'Ctrl-Shift-Home c', ''],
  // Moving
  ['a-b', 'Left Left', 'minus'],
  ['-b', 'Left Left', 'negative'],
  ['\\frac{a}{b}', 'Home Right', 'numerator'],
  ['\\frac{a}{b}', 'Home Right Right Right', 'out of numerator, denominator'],
  // Selecting and deleting
  ['a-b', 'Left Shift-Left', 'minus selected'],
  ['a-b', 'Shift-Left Shift-Left', 'minus b selected'],
  ['a-b', 'Shift-Left Shift-Left Backspace', 'minus b'],
  ['a-', 'Backspace', 'minus'],
  ['x_{12}', 'Backspace', '2'],
  ['x_{1}', 'Backspace', 'sub 1'],
  ['x_{12}', 'Home Right Del', '1'],
  ['a\\le', 'Backspace', 'equals'],
  ['\\le a', 'Home Del', 'less than'],
  ['(x)', 'Backspace', 'close parenthesis'],
  ['', 'x + 1 ) Backspace', 'close parenthesis'],
  ['', '\\ a l Backspace', 'l'],
  ['', 'v 0 x = Backspace', 'equals'],
  ['', 'y = m _ 1 x Backspace', 'x, subscript'],
  ['', 's u m _ k = 1 ^ 3 s u m Backspace', 'out of lower limit, upper limit'],
  ['', 'i n t _ 0 ^ 1 2 d y Backspace', 'y, upper limit'],
  ['\\sqrt{x}', 'Left Left Backspace', 'square root removed'],
  ['x^2', 'Left Left Backspace', 'superscript removed'],
  ['', '( x Right', 'out of parentheses'],
  ['\\left|x\\right|', 'Left', 'absolute value'],
  ['x_1^2', 'Left', 'sub 1, superscript'],
])('in "%s", the last key of "%s" says "%s"', ([latex, keys, words]) => {
  expect(hear(latex, keys)).toBe(words);
});
