/*
 * Presses keys on formulas read from LaTeX and compares what is written back, so that deletion is
 * tested through the same key handling as typing. One state is threaded through each run of
 * presses, since a press continues from the cursor the last one left. The runs check that deleting
 * never gets stuck inside a structure.
 */
import { expect, test } from 'vitest';
import { getAutoCommands, getAutoOperators } from '#main/math-field-operators';
import { pressKey } from './keys';
import { makeRules } from './names';
import { readLatex } from './read';
import { atEnd } from './state';
import { blockOf, blocksOf, isSamePlace, type Path, type Place, type Row } from './tree';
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
    // Forty is a bound, not a count: presses left over once the row is empty must change nothing.
    for (let press = 0; press < 40; press++) state = pressKey(state, key, rules);
    expect(writeLatex(state.root), key).toBe('');
  }
});

/**
 * Lists the cursor places of a row and, recursively, of its blocks; three nodes give places 0 to
 * 3.
 */
function placesIn(row: Row, path: Path = []): Place[] {
  const inside = row.flatMap((node, at) =>
    blocksOf(node).flatMap((name) => placesIn(blockOf(node, name)!, [...path, [at, name]])),
  );
  return [...Array.from({ length: row.length + 1 }, (_, at) => ({ path, at })), ...inside];
}

test.for([
  '\\sum_{n=1}^{10}\\frac{1}{n^{2}}',
  '\\int_{0}^{}\\sqrt[n]{x}dx',
  '\\log_{2}^{2}\\left(\\sqrt[3]{x}\\right)',
  '\\frac{d}{dx}\\left\\{x>0:1,\\left|x\\right|\\right\\}',
])('wherever they begin in %s, Backspace and Delete, pressed on, reach its edge', (latex) => {
  for (const [key, text, edge] of [
    ['Backspace', `!${latex}`, 'Home'],
    ['Del', `${latex}!`, 'End'],
  ]) {
    const root = readLatex(text, rules);
    const { head: last } = pressKey(atEnd(root), edge, rules);
    // At this edge the key has nothing left to delete, so the "!" would stay.
    for (const head of placesIn(root).filter((it) => !isSamePlace(it, last))) {
      let state = { root, head };
      for (let press = 0; press < 40; press++) state = pressKey(state, key, rules);
      expect(writeLatex(state.root), `${key} from ${JSON.stringify(head)}`).not.toContain('!');
    }
  }
});

test.for([
  ['\\left(x\\right)+1', ['Home', 'Del', 'Del', 'Del', 'Del'], '1'],
  ['\\sum_{n=1}^{3}x+1', ['Home', 'Right', 'Del', 'Del', 'Del', 'Del'], '\\sum_{n=1}^{}1'],
] as const)('Delete in an empty part of %s goes on behind it', ([latex, keys, left]) => {
  let state = atEnd(readLatex(latex, rules));
  for (const key of keys) state = pressKey(state, key, rules);
  expect(writeLatex(state.root)).toBe(left);
});
