import { expect, test } from 'vitest';
import { getAutoCommands, getAutoOperators } from '#main/math-field-operators';
import { pressKey } from './keys';
import { makeRules } from './names';
import { readLatex } from './read';
import { atEnd } from './state';
import { writeLatex } from './write';

const rules = makeRules(getAutoOperators(), getAutoCommands());

test.for([
  'f\\left(x\\right)\\le\\left|2\\right|',
  'x_{1}^{2}+e^{-x^{2}}',
  '\\frac{x^{2}}{\\left(2\\right)}',
  '\\sqrt[3]{x}+\\sqrt{}',
  '\\int_{0}^{1}x_{a}dx',
  '\\left[\\left\\{x>1:2,3\\right\\},1\\right]',
])('Delete from the start and Backspace from the end, pressed on, empty %s', (latex) => {
  for (const [edge, key] of [
    ['Home', 'Del'],
    ['End', 'Backspace'],
  ]) {
    let state = pressKey(atEnd(readLatex(latex, rules)), edge, rules);
    for (let press = 0; press < 40; press++) state = pressKey(state, key, rules);
    expect(writeLatex(state.root), key).toBe('');
  }
});

test('Backspace, pressed on in an upper limit, empties the sum', () => {
  let state = pressKey(atEnd(readLatex('\\sum_{n=1}^{10}', rules)), 'Left', rules);
  for (let press = 0; press < 20; press++) state = pressKey(state, 'Backspace', rules);
  expect(writeLatex(state.root)).toBe('');
});

test.for([
  ['\\left(x\\right)+1', ['Home', 'Del', 'Del', 'Del', 'Del'], '1'],
  ['\\sum_{n=1}^{3}x+1', ['Home', 'Right', 'Del', 'Del', 'Del', 'Del'], '\\sum_{n=1}^{}1'],
] as const)('Delete in an empty part of %s goes on behind it', ([latex, keys, left]) => {
  let state = atEnd(readLatex(latex, rules));
  for (const key of keys) state = pressKey(state, key, rules);
  expect(writeLatex(state.root)).toBe(left);
});
