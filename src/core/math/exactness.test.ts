/*
 * Compiles short formulas, evaluates them at one place and holds the bound from errorOf against
 * the known truth. The bound must cover the real distance, and must reach the size of the value
 * exactly where that value is mere rounding noise.
 */
import { expect, test } from 'vitest';
import type { Expression } from '#parsenodes';
import { errorOf } from './exactness';
import { resolve } from './test-statements';

test.for<[latex: string, x: number, truth: number, isNoise: boolean]>([
  ['\\frac{1}{\\left(x-2\\right)^2}', 2 + 2 ** -26, 2 ** 52, false],
  ['\\frac{1}{x^2-4x+4}', 2 + 2 ** -20, 2 ** 40, false],
  ['\\frac{1}{x^2-4x+4}', 2 + 2 ** -26, 2 ** 52, true],
  ['\\left(x+1\\right)^2-x^2-2x-1', 1234.567, 0, true],
  ['\\sin\\left(x+\\pi\\right)+\\sin x', 3, 0, true],
  ['\\sum_{n=1}^{3}x^n-x-x^2-x^3', 0.7, 0, true],
  ['0.1x-0.3', 3, 0, true],
  ['\\operatorname{floor}\\left(\\operatorname{sign}\\left(x\\right)\\right)', -3, -1, false],
  ['\\left\\{x>0:0.1x-0.3\\right\\}', 3, 0, true],
  ['0.1x-0.3', 3 + 2 ** -40, 0.1 * 2 ** -40, false],
])('rounding may have moved %s at %d from %d: %s', ([latex, x, truth, isNoise]) => {
  const { fn } = (resolve(latex) as Expression).getCompiledFunction(['x']);
  const value = fn(x);
  const error = errorOf(fn)(x);
  expect(Math.abs(value - truth)).toBeLessThanOrEqual(error);
  // The value of 0.1x-0.3 is noise at 3, but at 3 + 2 ** -40 it exceeds its bound.
  expect(error >= Math.abs(value)).toBe(isNoise);
});
