import { expect, test } from 'vitest';
import { quad } from './quadrature';

const infinity = Number.POSITIVE_INFINITY;

test.for<[string, (x: number) => number, number, number, number, number]>([
  ['x²', (x) => x * x, 0, 1, 1 / 3, 15],
  ['x² backward', (x) => x * x, 1, 0, -1 / 3, 15],
  ['a bend', (x) => Math.abs(x - 0.3), -1, 1, 1.09, 14],
  ['a staircase', Math.floor, 0, 10, 45, 12],
  ['sin', Math.sin, 0, Math.PI, 2, 14],
  ['a decay', (x) => Math.exp(-x), 0, infinity, 1, 14],
  ['a growth from afar', Math.exp, -infinity, 1, Math.E, 13],
  ['a bell', (x) => Math.exp(-x * x), -infinity, infinity, Math.sqrt(Math.PI), 12],
  ['an infinite end', (x) => 1 / Math.sqrt(x), 0, 1, 2, 7],
  ['ln sin', (x) => Math.log(Math.sin(x)), 0, Math.PI / 2, (-Math.PI / 2) * Math.LN2, 12],
  ['a gap in the very middle', (x) => 1 / x, -1, 1, 0, 15],
])('the integral of %s', ([, f, a, b, expected, digits]) => {
  expect(quad(f, a, b)).toBeCloseTo(expected, digits);
});

test('an odd function cancels to exactly 0, whichever way round', () => {
  expect(quad(Math.sign, -1, 1)).toBe(0);
  expect(quad(Math.sign, 1, -1)).toBe(0);
});

test.for<[string, (x: number) => number, number, number]>([
  ['a pole at the end', (x) => 1 / x, 0, 1],
  ['a pole inside', (x) => 1 / x, -1, 2],
  ['half without values', Math.sqrt, -1, 1],
  ['a bound that is no number', (x) => x, Number.NaN, 1],
  ['bounds at the same infinity', (x) => x, infinity, infinity],
])('%s leaves no integral', ([, f, a, b]) => {
  expect(quad(f, a, b)).toBeNaN();
});
