/*
 * Calls the numeric library's members by name with rows of arguments and compares the results.
 * Reference tables from JSON cover relative precision and seeded draws, while rows written here
 * pin exact values, domain edges and statistics of lists. The angle, digest and two-sample tests
 * call the members directly. The one shared state is the library's digest member, which a test
 * replaces and a hook puts back.
 */
import { afterEach, expect, test } from 'vitest';
import draws from '../../../tests/reference/random-draws.json';
import values from '../../../tests/reference/special-functions.json';
import { BuiltIn } from './builtin';

type Case = [name: keyof typeof BuiltIn, args: unknown[], expected: unknown];

function call(name: keyof typeof BuiltIn, args: unknown[]): unknown {
  // The cast drops the member's signature, so a row with wrong arguments compiles and shows only
  // in its result.
  return (BuiltIn[name] as (...args: unknown[]) => unknown)(...args);
}

const { NaN: none, POSITIVE_INFINITY: infinity } = Number;
const { PI: pi } = Math;
const degree = pi / 180;

test.for(values as Case[])('%s of %j keeps its digits', ([name, args, expected]) => {
  // The error is relative, so a row that expects 0 could not pass. Number also accepts arguments
  // written as text, which JSON needs for an infinity; the check for 1e12 reads the raw row and
  // needs a number there.
  const error = (call(name, args.map(Number)) as number) / (expected as number) - 1;
  // A trillion trials leave fewer digits: their product with the probability is rounded.
  expect(Math.abs(error)).toBeLessThan(args.includes(1e12) ? 1e-9 : 2e-13);
});

test.for(draws as Case[])('%s of %j depends on the seed alone', ([name, args, expected]) => {
  // Arguments stay as they are here, since Number would turn a seed such as 'a' into NaN.
  const result = call(name, args);
  if (Array.isArray(expected)) expect(result).toEqual(expected);
  else expect(result).toBeCloseTo(expected as number, 12);
});

const { md5Spyable } = BuiltIn;
// The original was taken when the module loaded, before a test could replace it. The hook runs
// after a failed expectation too, so the fixed digest does not leak into later tests.
afterEach(() => {
  BuiltIn.md5Spyable = md5Spyable;
});

test('every draw takes its digest from the member that may be replaced', () => {
  // Of the first eight hex digits only the low 21 bits count: fff00000 leaves 2^20, and 80000000
  // is 2^31. The draw is (2^52 + 2^31) / 2^53 = 0.5 + 2^-22. In the permutation, 3 and then 2
  // times that both floor to 1, so places 2 and 1 swap and then 1 stays.
  BuiltIn.md5Spyable = () => 'fff00000800000000000000000000000';
  expect(BuiltIn.random('a')).toBe(0.5 + 2 ** -22);
  expect(BuiltIn.uniformSample('a', 2, 4)).toBe(3 + 2 ** -21);
  expect(BuiltIn.randomPerm('a', 3)).toEqual([0, 2, 1]);
});

test.for<Case>([
  ['sqrtxsqp1', [1e200], 1e200],
  ['sqrtxsqm1', [0.5], none],
  ['round', [-2.5], -2],
  ['round', [3.14, 1], 3.1],
  ['round', [1234, -2], 1200],
  ['round', [1.005, 2], 1.01],
  ['round', [-1.005, 2], -1],
  ['round', [57.49999999999999], 58],
  ['round', [100.4999999999], 100],
  ['round', [1e15], 1e15],
  ['round', [5, 15], 5],
  ['round', [1.5, 400], 1.5],
  ['mod', [-1, 3], 2],
  ['mod', [5, 0], none],
  ['mod', [2 ** 60, 10], 6],
  ['mod', [-(2 ** 60), 10], 4],
  ['gcd', [12, -18], 6],
  ['lcm', [4, 6], 12],
  ['listGCD', [[12, 18, 8]], 2],
  ['listGCD', [[-4]], -4],
  ['listLCM', [[]], none],
  ['nCr', [52, 5], 2598960],
  ['nCr', [2, 5], 0],
  ['nCr', [none, 2], none],
  ['nCr', [1e15, 5e14], infinity],
  ['nPr', [5, 2], 20],
  ['log', [Math.E], 1],
  ['log_base', [1000, 10], 3],
  ['log_base', [125, 5], 3],
  ['log_base', [5, 0], none],
  ['pow', [-8, 1 / 3], -2],
  ['pow', [-32, 0.4], 4],
  ['pow', [-8, 0.3333], none],
  ['pow', [-1, 0.5], none],
  ['pow', [infinity, 0], none],
  ['factorial', [18], 6402373705728000],
  ['gamma', [-1], infinity],
  ['gamma', [-200], infinity],
  ['factorial', [170], infinity],
  ['lnGamma', [-1], none],
  ['polyGamma', [1.5, 2], none],
  ['erf', [-30], -1],
  ['normalcdf', [-infinity, 0, 0, -1], 0.5],
  ['invNorm', [1], infinity],
  ['invNorm', [1.5], none],
  ['tcdf', [0, 1, 0], none],
  ['tcdf', [-1e9, -1e8, 1000], 0],
  ['invT', [0.5, 7], 0],
  ['invT', [0.75, 1], 0.9999999999999999],
  ['binompdf', [0, 10, 0], 1],
  ['binomcdf', [-infinity, 10, 10, 0.3], 1],
  ['invBinom', [0.5, 400, 0.9], 360],
  ['invBinom', [0.5, 2000, 0.5], 1000],
  ['invBinom', [1, 10, 0.3], 10],
  ['invPoisson', [0.5, 1000], 1000],
  ['poissonpdf', [infinity, 3], 0],
  ['poissoncdf', [none, 14, 1], none],
  ['poissoncdf', [0, 3, none], none],
  ['uniformcdf', [-infinity, 0.25, 0, 1], 0.25],
  ['uniformpdf', [0.5, 1, 0], none],
  ['invUniform', [0.25, 2, 6], 3],
])('%s of %j is %d', ([name, args, expected]) => {
  // toBe compares by Object.is: NaN matches NaN, 0 differs from -0, and there is no tolerance.
  // Rounding 1.005 to 2 places shows why rows sit at such edges: 100.49999999999999 is within the
  // noise of 100.5, so it gives 101 / 100.
  expect(call(name, args)).toBe(expected);
});

test('values of angles that everybody knows are exact, in radians and from degrees', () => {
  expect(BuiltIn.sin(pi)).toBe(0);
  expect(BuiltIn.tan(-pi / 2)).toBe(infinity);
  // An offset of 1e-8 is more than rounding noise: the sine must stay near -1e-8 and not become 0.
  expect(BuiltIn.sin(pi + 1e-8)).toBe(Math.sin(pi + 1e-8));
  expect(BuiltIn.sin(1e13 * pi)).toBe(Math.sin(1e13 * pi));
  for (let turn = -2000; turn < 2000; turn++) {
    // The angle's rounding error grows with its size, here up to about 12566 radians, so the first
    // turn alone would prove little.
    const at = (angle: number) => (360 * turn + angle) * degree;
    const sines = [0, 30, 90, 150, 180, 210, 270, 330].map((angle) => BuiltIn.sin(at(angle)));
    expect(sines, `turn ${turn}`).toEqual([0, 0.5, 1, 0.5, 0, -0.5, -1, -0.5]);
    const cosines = [60, 90, 120, 240, 270, 300].map((angle) => BuiltIn.cos(at(angle)));
    expect(cosines, `turn ${turn}`).toEqual([0.5, 0, -0.5, -0.5, 0, 0.5]);
    const tangents = [0, 45, 90, 135, 225, 270].map((angle) => BuiltIn.tan(at(angle)));
    expect(tangents, `turn ${turn}`).toEqual([0, 1, infinity, -1, 1, infinity]);
  }
  expect([60, 90].map((angle) => BuiltIn.sec(angle * degree))).toEqual([2, infinity]);
  expect([0, 45, 90].map((angle) => BuiltIn.cot(angle * degree))).toEqual([infinity, 1, 0]);
});

test.for<Case>([
  ['mean', [[]], none],
  ['total', [[]], 0],
  ['varp', [[1, 2, 3, 4]], 1.25],
  ['variance', [[5]], none],
  ['mad', [[1, 2, 6]], 2],
  ['stdev', [[2.3, 2.3, 2.3, 2.3, 2.3, 2.3]], 0],
  [
    'cov',
    [
      [1, 2, 3],
      [1, 4, 9],
    ],
    4,
  ],
  [
    'corr',
    [
      [1, 2, 3],
      [9, 7, 5],
    ],
    -1,
  ],
  [
    'corr',
    [
      [1, 2],
      [1, 2, 3],
    ],
    none,
  ],
  [
    'spearman',
    [
      [1, 2, 3, 4],
      [1, 10, 100, 1000],
    ],
    1,
  ],
  ['rank', [[10, 20, none, 20, 5]], [2, 3.5, none, 3.5, 1]],
  ['sortPerm', [[3, none, 1, 3]], [2, 0, 3, 1]],
  ['quantile', [[4, 1, 3, 2], 0.5], 2.5],
  ['quantile', [[1, none], 0], none],
  ['quartile', [[5, 4, 3, 2, 1], 1], 1.5],
  ['quartile', [[1, 2, 3, 4, 5, 6], 3], 5],
  ['lowerQuartileIndex', [[5, 4, 3, 2, 1], 1], 5],
  ['upperQuantileIndex', [[30, 10, 20], 0.6], 1],
  ['upperQuantileIndex', [[30, 10, 20], 2], none],
  ['argMax', [[1, 3, 3]], 3],
  ['argMin', [[1, 1, 3]], 1],
  ['argMin', [[1, none, 3]], 0],
  ['stats', [[7, 1, 3]], { min: 1, q1: 1, median: 3, q3: 7, max: 7 }],
  ['ttest', [[1, 2, 3], 2], { lessThan: 0.5, greaterThan: 0.5, notEqual: 1 }],
  [
    'distance',
    [
      [1, 2],
      [4, 6],
    ],
    5,
  ],
  ['rgb', [255.5, -3, none], [255, 0, none]],
  ['hsv', [360, 1, 1], [255, 0, 0]],
  ['hsv', [210, 0.5, 0.8], [102, 153, 204]],
  ['hsv', [77, 0, 0.5], [128, 128, 128]],
])('%s of %j', ([name, args, expected]) => {
  // toEqual compares lists and objects by content and takes NaN as equal to NaN. In the rank row
  // the two 20s hold places 3 and 4 and share 3.5.
  expect(call(name, args)).toEqual(expected);
});

test('a test of two samples agrees with the reference', () => {
  const { lessThan, greaterThan, notEqual } = BuiltIn.ittest([5, 7, 6, 9], [4, 3, 6]);
  expect(lessThan).toBeCloseTo(0.9443702671433323, 14);
  expect(greaterThan).toBeCloseTo(0.05562973285666776, 14);
  // Twice the smaller tail, 2 · 0.0556… = 0.1112….
  expect(notEqual).toBeCloseTo(0.11125946571333552, 14);
});
