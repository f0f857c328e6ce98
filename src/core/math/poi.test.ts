/*
 * Checks the searches on small functions whose answers are known beforehand. They get samples
 * around a place and must come back with it, or with undefined where the bracket holds none. How
 * closely a result must agree depends on the shape: a sign change shows to the last bits, a flat
 * top does not.
 */
import { expect, test } from 'vitest';
import {
  bisectExtremum,
  bisectFinite,
  bisectJump,
  bisectZero,
  findLocalClosestPointOnParametric,
  floatMiddle,
  type Sample,
} from './poi';

// The rows take different ways: an end at 0 squares the other, opposite signs give 0, small
// numbers their geometric mean, and larger ones, here in reverse order, the plain mean.
test.for([
  [0, 0.001, 1e-6],
  [-0.001, 0.001, 0],
  [0.0001, 0.01, 0.001],
  [4, 2, 3],
])('between %d and %d the search goes on at %d', ([a, b, middle]) => {
  expect(floatMiddle(a, b)).toBeCloseTo(middle, 15);
});

test('between tiny numbers the exponent is halved', () => {
  // The product, 1e-400, would underflow to 0, so the roots must be taken one by one.
  expect(Math.log10(floatMiddle(1e-300, 1e-100))).toBeCloseTo(-200, 9);
});

test('a zero is found to the last bit', () => {
  expect(bisectZero(1, -1, 2, 2, (x) => x * x - 2)?.[0]).toBeCloseTo(Math.SQRT2, 15);
  expect(bisectZero(0, 0, 1, -2, (x) => (x < 1e-9 ? 0 : -x))?.[0]).toBeLessThan(1e-8);
  // 0 counts as not negative, so these ends show no change of sign, although the first is a zero.
  expect(bisectZero(0, 0, 1, 2, (x) => 2 * x)).toBeUndefined();
});

// Halving alone needs some fifty calls here, so a limit of 15 holds only while secants work.
test.for<[shape: string, f: (x: number) => number, calls: number]>([
  ['a smooth function', (x) => Math.sin(x - 1.3), 15],
  ['a steep one', (x) => Math.exp(30 * x) - 1e6, 80],
  ['one that hardly passes the axis', (x) => (x - 1.3) ** 5, 80],
  ['a jump', (x) => (x < 1.3 ? -1 : 1000), 80],
])('the sign change of %s is found to the last bits within few calls', ([, f, most]) => {
  let calls = 0;
  const counted = (x: number) => {
    calls++;
    return f(x);
  };
  const [x] = bisectZero(0.1, f(0.1), 1.6, f(1.6), counted)!;
  const step = 4 * Number.EPSILON * x;
  expect([f(x - step) < 0, f(x + step) > 0]).toEqual([true, true]);
  expect(calls).toBeLessThan(most);
});

test('a stretch of zeros counts as one in its middle', () => {
  const flat = (x: number) => (x < 1 ? x - 1 : Math.max(0, x - 2));
  const [x, y] = bisectZero(0, -1, 4, 2, flat) ?? [];
  expect(x).toBeCloseTo(1.5, 14);
  expect(y).toBe(0);
});

test('the edge of the domain is the last finite sample', () => {
  // The root of 0 is finite, so the edge itself passes.
  expect(bisectFinite(-1, Number.NaN, 1, 1, Math.sqrt)).toEqual([0, 0]);
});

test.for([1, -1])('an extremum is found among samples times %d', (sign) => {
  const f = (x: number) => sign * Math.cos(x - 0.7);
  const samples = [0, 1, 2].flatMap((x) => [x, f(x)]) as [...Sample, ...Sample, ...Sample];
  const [x, y] = bisectExtremum(...samples, f) ?? [];
  // Around an extremum, cos is flat for some 1e-8.
  expect(x).toBeCloseTo(0.7, 7);
  expect(y).toBe(sign);
  expect(bisectExtremum(0, 0, 1, 1, 2, 2, (t) => t)).toBeUndefined();
});

test('a jump has a sample on either side, and a straight line has none', () => {
  const [left, right] = bisectJump(-1, -1, 0.5, 1, 2, 1, Math.sign) ?? [[], []];
  expect(left[0]).toBeLessThan(0);
  expect(left[0]).toBeGreaterThan(-1e-300);
  expect(left[1]).toBe(-1);
  expect(right).toEqual([0, 0]);
  expect(bisectJump(0, 0, 1, 1, 2, 2, (x) => x)).toBeUndefined();
  // At 1 the curve strays from its chord by 1. One halving leaves three strays of 0.25, all below
  // 0.3.
  expect(bisectJump(0, 0, 1, 1, 2, 4, (x) => x * x, 0.3)).toBeUndefined();
});

test('a gap in the domain is a jump', () => {
  const logarithm = (x: number) => Math.log(Math.abs(x) - 1);
  // At -1 and 1 the logarithm is -∞, so the last finite samples lie one double further out.
  const [left, right] = bisectJump(-3, 0, 0.5, Number.NaN, 3, 0, logarithm) ?? [[], []];
  expect([left[0], right[0]]).toEqual([-1 - 2 ** -52, 1 + 2 ** -52]);
});

test('the nearest point of a curve is sought from the bounds too', () => {
  const circle = (t: number) => [Math.cos(t), Math.sin(t)];
  const top = findLocalClosestPointOnParametric(circle, [0, 2], 0, 0, 2 * Math.PI, 1e-9);
  expect(top?.[0]).toBeCloseTo(Math.PI / 2, 7);
  expect(top?.[1]).toBeCloseTo(Math.PI / 2, 7);
  // Downhill from 1.5 lies a shallow bay; the deep one starts at the upper bound.
  const wave = (t: number) => [0, t < 2 ? 1 + (t - 1) ** 2 : 3 - t];
  // The bay at 1 has height 1, but the curve comes down to the target at 3.
  const end = findLocalClosestPointOnParametric(wave, [0, 0], 1.5, 0, 3, 1e-9);
  expect(end?.[0]).toBeCloseTo(3, 8);
});
