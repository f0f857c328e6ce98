/*
 * Checks the plane geometry and the approximate comparison at the ends of the range of doubles,
 * and the search for fractions behind exact sequences. The expected values are small enough to
 * work out by hand.
 */
import { expect, test } from 'vitest';
import { approx, closestPointOnSegment, hypot, mean, pointToSegment } from './distance';
import { rationalArithmeticSequence } from './rational-arithmetic-sequence';
import { toFraction } from './tofraction';

const { NaN: none, POSITIVE_INFINITY: infinity } = Number;

test('a length neither overflows nor vanishes, and an infinite side wins', () => {
  expect(hypot(3, 4)).toBe(5);
  expect(hypot(2, 3, 6)).toBe(7);
  // The squares, around 1e401, overflow, so this takes the slower way of hypot; the next line does
  // so because its squares vanish.
  expect(hypot(3e200, 4e200)).toBeCloseTo(5e200, -190);
  expect(hypot(3e-200, 4e-200) / 5e-200).toBeCloseTo(1, 14);
  expect(hypot(-infinity, none)).toBe(infinity);
  expect(hypot(none, 1)).toBeNaN();
});

test('a midpoint does not overflow', () => {
  // The plain sum 2.5e308 would be infinite; equal signs make it 1e308 + 0.5e308 / 2.
  expect(mean(1e308, 1.5e308)).toBe(1.25e308);
  expect(mean(-3, 5)).toBe(1);
});

// Near 1 doubles are 2^-52 apart. With 10 bits a difference of 2^-40 shrinks to 2^-50 and still
// counts, while 2^-45 shrinks to 2^-55 and is lost. Equal numbers pass before the bits are
// checked, hence the 60.
test.for([
  [0.1 + 0.2, 0.3, 1, true],
  [1, 1 + 2 ** -20, 1, false],
  [1, 1 + 2 ** -40, 10, false],
  [1, 1 + 2 ** -45, 10, true],
  [none, none, 1, false],
  [infinity, infinity, 1, true],
  [1, 1, 60, true],
] as const)('%d is %d but for the lowest %d bits: %s', ([a, b, bits, expected]) => {
  expect(approx(a, b, bits)).toBe(expected);
});

test('a tolerance of nearly all bits is a mistake', () => {
  expect(() => approx(1, 2, 51)).toThrow("Within 1 bits isn't really approximate any more");
});

test('the nearest point of a segment is an end where the foot lies outside', () => {
  expect(closestPointOnSegment(5, 5, 0, 0, 1, 0)).toEqual([1, 0]);
  expect(closestPointOnSegment(1, 7, 0, 0, 4, 0)).toEqual([1, 0]);
  // A segment of length zero has parameter 0, which gives its first end.
  expect(closestPointOnSegment(5, 5, 2, 3, 2, 3)).toEqual([2, 3]);
  expect(pointToSegment(-3, -4, 0, 0, 1, 0)).toBe(5);
});

test.for([
  [0.75, undefined, 3, 4],
  [0.333333, undefined, 333333, 1000000],
  [Math.PI, 100, 22, 7],
  [Math.SQRT2, 24, 17, 12],
  [-0.5, undefined, -1, 2],
  [none, undefined, none, 1],
  [-infinity, undefined, -infinity, 1],
] as const)('%d with a denominator up to %s is %d/%d', ([x, limit, n, d]) => {
  expect(toFraction(x, limit)).toEqual({ n, d });
});

// For 1/4 and 1/3 the common denominator is 12, so the terms are 3/12 and 4/12: start 3, step 1.
test.for([
  [0.1, 0.2, { nstart: 1, nstep: 1, lcm: 10 }],
  [0.25, 1 / 3, { nstart: 3, nstep: 1, lcm: 12 }],
  [0.1, Math.PI, undefined],
  [none, 1, undefined],
] as const)(
  'the sequence %d, %d is exact if its terms are fractions',
  ([first, second, sequence]) => {
    expect(rationalArithmeticSequence(first, second)).toEqual(sequence);
  },
);
