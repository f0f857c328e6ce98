/** The normal distribution. */

import { polynomial } from './approximation';
import { erfcx } from './error-function';

/** The quantile's rational approximations: in the tail, in √(-2 ln p), and around the middle. */
const TAIL_BELOW = 0.02425;
const tailNumerator = [
  2.93816398269878, 4.37466414146497, -2.54973253934373, -2.40075827716184, -0.322396458041136,
  -0.00778489400243029,
];
const tailDenominator = [
  1, 3.75440866190742, 2.445134137143, 0.32246712907004, 0.00778469570904146,
];
const middleNumerator = [
  2.50662827745924, -30.6647980661472, 138.357751867269, -275.928510446969, 220.946098424521,
  -39.6968302866538,
];
const middleDenominator = [
  1, -13.2806815528857, 66.8013118877197, -155.698979859887, 161.585836858041, -54.4760987982241,
];

export function normalpdf(x: number, mean: number, deviation: number): number {
  const variance = deviation ** 2;
  return Math.exp(-((x - mean) ** 2) / (2 * variance)) / Math.sqrt(2 * Math.PI * variance);
}

export function normalcdf(lower: number, upper: number, mean: number, deviation: number): number {
  const scale = Math.SQRT2 * Math.abs(deviation);
  const from = (lower - mean) / scale;
  const to = (upper - mean) / scale;
  if (lower === Number.NEGATIVE_INFINITY) return cumulative(to);
  // To the right of the mean only the upper tails keep their digits.
  return from > 0 && to > 0
    ? cumulative(-from) - cumulative(-to)
    : cumulative(to) - cumulative(from);
}

/** The probability of a standard normal value up to z√2. */
function cumulative(z: number): number {
  const tail = 0.5 * Math.exp(-z * z) * erfcx(Math.abs(z));
  return z < 0 ? tail : 1 - tail;
}

/** The standard normal quantile: an approximation, then one step of Newton's method. */
export function invNorm(p: number): number {
  if (p > 0.5) return -invNorm(1 - p);
  if (p === 0.5) return 0;
  if (p < 0) return Number.NaN;
  if (p === 0) return Number.NEGATIVE_INFINITY;
  const x = p < TAIL_BELOW ? approximateTail(p) : approximateMiddle(p);
  // e^(x²/2) in two halves: a whole one overflows for the least values of p.
  const half = Math.exp((x * x) / 4);
  return x - Math.sqrt(2 * Math.PI) * (0.5 * erfcx(-x / Math.SQRT2) - half * (half * p));
}

function approximateTail(p: number): number {
  const q = Math.sqrt(-2 * Math.log(p));
  return polynomial(tailNumerator, q) / polynomial(tailDenominator, q);
}

function approximateMiddle(p: number): number {
  const q = p - 0.5;
  return (polynomial(middleNumerator, q * q) * q) / polynomial(middleDenominator, q * q);
}
