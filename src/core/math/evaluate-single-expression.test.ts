/*
 * Checks the conversion of typed text to a number: which texts count, the two units of angles, and
 * the limit on terms.
 */
import { expect, test } from 'vitest';
import evaluateSingleExpression from './evaluate-single-expression';

test.for([
  [' -2.5 ', -2.5],
  ['\\frac{1}{4}', 0.25],
  ['2\\pi', 2 * Math.PI],
  ['\\left[3\\right]', 3],
  ['\\left(1,2\\right)', Number.NaN],
  ['\\left[1,2\\right]', Number.NaN],
  ['a', Number.NaN],
  ['', Number.NaN],
] as const)('the text "%s" is the number %d', ([latex, value]) => {
  // toBe compares with Object.is, so an expected NaN matches a NaN.
  expect(evaluateSingleExpression(latex)).toBe(value);
});

test('angles are read in the unit of the graph', () => {
  expect(evaluateSingleExpression('\\sin\\left(90\\right)', true)).toBe(1);
  expect(evaluateSingleExpression('\\sin\\left(90\\right)')).toBeCloseTo(0.893996663600558, 14);
});

test('endless sums and nested loops end as not-a-number', () => {
  const sum = '\\sum_{n=1}^{10^{13}}n^{2}';
  // Neither range alone passes a million terms, but together the loops make 2000 · 2000 =
  // 4,000,000.
  const nested = '\\sum_{n=1}^{2000}\\sum_{m=1}^{2000}nm';
  expect([sum, nested].map((latex) => evaluateSingleExpression(latex))).toEqual([NaN, NaN]);
  expect(evaluateSingleExpression('\\sum_{n=1}^{1000}n')).toBe(500500);
});
