/*
 * Checks which list predicates accept a piece of LaTeX. Each row pairs the input with the names of
 * the predicates that must match, joined by spaces, and an empty string means none.
 */
import { expect, test } from 'vitest';
import type { ItemModel } from '#graphing-calc/models/abstract-item';
import { parse } from '#parser';
import { A_LIST, ANY_LIST, B_LIST, C_LIST } from './list_predicates';

test.for([
  ['a=\\left[1,2,3\\right]', 'any a'],
  ['a=\\left[1,2\\right]', 'any'],
  ['\\left[1,2,3\\right]', ''],
  ['a=3', ''],
  ['b=\\left[0...8\\right]', 'any b'],
  ['c=\\left[10,15,...,95\\right]', 'any c'],
  ['c=\\left[1,2,3\\right]', 'any'],
  // What cannot be expanded without other definitions, or at all, is no list yet.
  ['a=\\left[1,\\left(1,2\\right),3\\right]', ''],
  ['b=\\left[1,2,4...9\\right]', ''],
  ['a=\\left[1,', ''],
  ['', ''],
])('%s is a list for: "%s"', ([latex, steps]) => {
  // Empty input is not parsed and leaves the assignment undefined.
  const [assignment] = latex === '' ? [] : parse(latex).getExports();
  const item = { type: 'expression', latex, formula: { assignment } } as ItemModel;
  const predicates = Object.entries({ any: ANY_LIST, a: A_LIST, b: B_LIST, c: C_LIST });
  // The names keep the order of the object above, so the expected strings must list "any" first.
  const matching = predicates.filter(([, predicate]) => predicate(item)).map(([name]) => name);
  expect(matching.join(' ')).toBe(steps);
});
