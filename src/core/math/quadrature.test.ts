/*
 * Checks numerical integrals against values known from calculus. quad serves integrals in a curve,
 * quadOnce those computed once, and integralFrom returns a function of the upper bound for a fixed
 * start. Where quad finds no integral or can't resolve it, NaN is expected instead of a doubtful
 * number. The last tests turn to narrow peaks, a deadline and the number of calls.
 */
import { expect, test } from 'vitest';
import { Deadline } from './deadline';
import { withDeadline } from './loops';
import { quad, quadOnce } from './quadrature';
import { integralFrom } from './quadrature/running-integral';

const infinity = Number.POSITIVE_INFINITY;
type Integrand = (x: number) => number;

// The bend makes two triangles, (1.3² + 0.7²) / 2 = 1.09. The staircase adds 0 + 1 + … + 6 = 21
// and 7 · 0.9 = 6.3. In the last row the integral is about 1.7e-13, less than either tolerance, so
// 0 stands for it.
test.for<[string, Integrand, number, number, number]>([
  ['x²', (x) => x * x, 0, 1, 1 / 3],
  ['x² backward', (x) => x * x, 1, 0, -1 / 3],
  ['a bend', (x) => Math.abs(x - 0.3), -1, 1, 1.09],
  ['a staircase that no cut halves', Math.floor, 0, 7.9, 27.3],
  ['a decay', (x) => Math.exp(-x), 0, infinity, 1],
  ['a growth from afar', Math.exp, -infinity, 1, Math.E],
  ['a bell', (x) => Math.exp(-x * x), -infinity, infinity, Math.sqrt(Math.PI)],
  ['infinite ends', (x) => 1 / Math.sqrt(1 - x * x), -1, 1, Math.PI],
  ['ln sin', (x) => Math.log(Math.sin(x)), 0, Math.PI / 2, (-Math.PI / 2) * Math.LN2],
  ['ten waves that cancel out', (x) => Math.sin((20 * Math.PI * x) / 9), 0, 9, 0],
  ['nothing before a jump', Math.floor, 0, 1, 0],
  ['nothing beyond a density', (x) => (x <= 2 ? 0.5 : 0), 2, 5, 0],
  ['a gap in the very middle', (x) => 1 / x, -1, 1, 0],
  ['a box between the places of a first look', (x) => (Math.abs(x - 5) < 0.5 ? 1 : 0), -10, 10, 1],
  ['terms that cancel out', (x) => 1 - Math.cos(x), 0, 1e-4, 0],
])('the integral of %s, in a curve and computed once', ([, f, a, b, expected]) => {
  // With 11 digits toBeCloseTo allows an error of 5e-12, with 12 only 5e-13: quadOnce is held to
  // more.
  expect(quad(f, a, b)).toBeCloseTo(expected, 11);
  expect(quadOnce(f, a, b)).toBeCloseTo(expected, 12);
});

// The fifth entry holds the marks for quadOnce, here the place where the half circle's values end.
// The waves are 0 at each multiple of π/32, so at the ends, the middle and wherever up to six
// halvings cut the range; samples there alone would see nothing.
test.for<[string, Integrand, number, number, number[], number]>([
  ['waves that are 0 amid all pieces', (x) => Math.sin(32 * x) ** 2, 0, 2 * Math.PI, [], Math.PI],
  [
    'a half circle whose edge is rounded to beside the end',
    (x) => Math.sqrt(13.69 - x * x),
    0,
    3.7,
    [Math.sqrt(13.69)],
    (13.69 * Math.PI) / 4,
  ],
])('the integral of %s, computed once', ([, f, a, b, marks, expected]) => {
  expect(quadOnce(f, a, b, marks)).toBeCloseTo(expected, 12);
});

test('an odd function cancels to exactly 0, whichever way round', () => {
  for (const integral of [quad, quadOnce]) {
    // toBe tells 0 from −0, so swapping the bounds must not leave a negative zero.
    expect(integral(Math.sign, -1, 1)).toBe(0);
    expect(integral(Math.sign, 1, -1)).toBe(0);
  }
});

// NaN covers more than divergence: sin(x)/x has a limit and the thousand waves have an integral,
// yet quad is expected to give up on both. Equal infinite bounds don't count as an empty range
// with integral 0.
test.for<[string, Integrand, number, number]>([
  ['a pole at the end', (x) => 1 / x, 0, 1],
  ['a pole inside', (x) => 1 / x, -1, 2],
  ['a pole at the end of a narrow range', (x) => 1 / (x - 1), 0.9999999, 1],
  ['a pole of tiny values', (x) => 1e-19 / (x - 3.3), 0, 9.7],
  ['half without values', Math.sqrt, -1, 1],
  ['a pole of tiny values far away', (x) => 1e-19 / (x - 1e6), 1e6, 1e6 + 10],
  ['waves that never end', (x) => Math.sin(x) / x, 1, infinity],
  ['a thousand waves for a curve', (x) => Math.sin(1000 * x), 0, 10],
  ['a bound that is no number', (x) => x, Number.NaN, 1],
  ['bounds at the same infinity', (x) => x, infinity, infinity],
])('%s leaves no integral', ([, f, a, b]) => {
  expect(quad(f, a, b)).toBeNaN();
});

/** With the function's antiderivative. */
test.for<[string, Integrand, number, Integrand]>([
  ['waves', (x) => Math.sin(50 * x), 0, (x) => (1 - Math.cos(50 * x)) / 50],
  ['terms that cancel out', (x) => 1 - Math.cos(x), 0, (x) => x - Math.sin(x)],
  [
    'a logarithm beyond 0',
    (x) => Math.log(Math.abs(x)),
    -0.3,
    (x) => x * Math.log(Math.abs(x)) - x + 0.3 * Math.log(0.3) - 0.3,
  ],
  ['bends', (x) => Math.abs(x - 3.3), 1, (x) => ((x - 3.3) * Math.abs(x - 3.3) + 5.29) / 2],
  [
    'a bend in waves',
    (x) => Math.sin(x) + Math.abs(x - 3.3),
    1,
    (x) => Math.cos(1) - Math.cos(x) + ((x - 3.3) * Math.abs(x - 3.3) + 5.29) / 2,
  ],
  [
    'a pole that has an area',
    (x) => Math.abs(x - 3.3) ** -0.5,
    3.3,
    (x) => 2 * Math.sign(x - 3.3) * Math.abs(x - 3.3) ** 0.5,
  ],
  ['a tail from infinity', (x) => 1 / (1 + x * x), -infinity, (x) => Math.atan(x) + Math.PI / 2],
  [
    'a pole that has none',
    (x) => 1 / (x - 3.3),
    0,
    (x) => (x < 3.3 ? Math.log(1 - x / 3.3) : Number.NaN),
  ],
  [
    'a pole at a round distance',
    (x) => 1 / (x - 0.1),
    -0.9,
    (x) => (x < 0.1 ? Math.log(0.1 - x) : Number.NaN),
  ],
  [
    'an end of the values',
    (x) => Math.sqrt(3.3 - x),
    3.3,
    (x) => -(Math.max(3.3 - x, 0) ** 1.5) / 1.5 + (x > 3.3 ? Number.NaN : 0),
  ],
])('the integrals of %s from one point to many', ([, f, start, expected]) => {
  // One function answers for all the points, which lie on both sides of most starts, out of order
  // and with 1.7 twice, so no answer may depend on what was asked before.
  const integral = integralFrom(f, start);
  for (const x of [9.7, -8.3, 3.29, 3.31, -0.001, 1.7, 1000, 1.7]) {
    const [value, known] = [integral(x), expected(x)];
    // The tolerance is absolute near 0 and relative for large values: the bends reach about 496708
    // at x = 1000, where 5e-7 is allowed.
    if (Number.isNaN(known)) expect(value).toBeNaN();
    else expect(Math.abs(value - known)).toBeLessThan(1e-12 * (1 + Math.abs(known)));
  }
});

test('a narrow peak is found, also when the function is known to jump elsewhere', () => {
  // The peak falls to 1/e within 0.01 of its middle, in a range 20 wide. Its area is √(π / 1e4) =
  // √π / 100.
  const peak = (t: number) => Math.exp(-1e4 * (t - 2.1) ** 2);
  // Of the jumps that are passed on, 0 lies inside the range and 20 outside; the peak jumps at
  // neither.
  for (const jumps of [[], [0], [20]]) {
    expect(quad(peak, -10, 10, jumps)).toBeCloseTo(Math.sqrt(Math.PI) / 100, 11);
  }
});

test('an integral that ran out of time has its value later', () => {
  // The inner integral is sin(t)/t, so each value of the outer integrand needs an integration of
  // its own.
  const integral = integralFrom((t) => quad((s) => Math.cos(s * t), 0, 1), 0);
  expect(withDeadline(new Deadline(0), () => integral(2))).toBeNaN();
  // Asks the same function at the same point again: the NaN from the call under the deadline must
  // not be kept as its answer.
  expect(integral(2)).toBeCloseTo(1.605412976802695, 10);
});

test('integrals from one point take few calls, whatever their number', () => {
  let calls = 0;
  const integral = integralFrom((x) => {
    calls++;
    return Math.exp(-x * x);
  }, 0);
  // About 20000 upper bounds with fewer than 5000 calls leave less than one call for four bounds,
  // which rules out integrating afresh for each.
  for (let x = -10; x < 10; x += 0.001) integral(x);
  expect(calls).toBeLessThan(5000);
});
