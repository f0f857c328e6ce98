/** The binomial distribution. */

import { clamp } from '#core/lib/clamp';
import { quad } from '../quadrature';
import { deviance, stirlingError } from './gamma';
import { findCount } from './quantile-search';

/** From this variance on, an integral takes far fewer steps than a sum. */
const WIDE = 1e8;

/** A number of trials as the distribution takes it: a whole one, not below 0. */
export function trialCount(n: number): number {
  const count = Math.max(0, Math.round(n));
  return count === Number.POSITIVE_INFINITY ? Number.NaN : count;
}

export function clampProbability(p: number): number {
  return clamp(p, 0, 1);
}

export function binompdf(k: number, n: number, p: number): number {
  return probability(Math.round(k), trialCount(n), clampProbability(p));
}

/** The probability in log space, by the distances from the mean. */
function probability(k: number, n: number, p: number): number {
  if (k < 0 || k > n) return 0;
  if (p === 0) return k === 0 ? 1 : 0;
  if (p === 1) return k === n ? 1 : 0;
  if (k === 0) return Math.exp(n * Math.log1p(-p));
  if (k === n) return p ** n;
  const exponent =
    stirlingError(n) -
    stirlingError(k) -
    stirlingError(n - k) -
    deviance(k, n * p) -
    deviance(n - k, n * (1 - p), n * p - k);
  return Math.exp(exponent) * Math.sqrt(n / (2 * Math.PI * k * (n - k)));
}

export function binomcdf(lower: number, upper: number, n: number, p: number): number {
  return between(Math.ceil(lower), Math.floor(upper), trialCount(n), clampProbability(p));
}

function between(lower: number, upper: number, n: number, p: number): number {
  if (upper < 0) return 0;
  if (lower === Number.NEGATIVE_INFINITY) return cumulative(upper, n, p);
  // To the right of the mode only the upper tails keep their digits.
  if (lower > mode(n, p)) return sumDown(n - lower, n, 1 - p) - sumDown(n - upper - 1, n, 1 - p);
  return cumulative(upper, n, p) - cumulative(lower - 1, n, p);
}

/** The probability of at most k successes. */
function cumulative(k: number, n: number, p: number): number {
  if (k >= n) return 1;
  if (k < 0) return 0;
  return k < mode(n, p) ? sumDown(k, n, p) : 1 - sumDown(n - k - 1, n, 1 - p);
}

function mode(n: number, p: number): number {
  return Math.floor((n + 1) * p);
}

/** The sum of the probabilities from k downward, for k below the mode. */
function sumDown(k: number, n: number, p: number): number {
  if (n * p * (1 - p) > WIDE) return integrateDown(k, n, p);
  const first = probability(k, n, p);
  // Terms relative to the first one shrink evenly where the probabilities themselves underflow.
  let term = 1;
  let sum = 1;
  for (let i = k; i > 0 && first > 0; i--) {
    term *= ((i / (n - i + 1)) * (1 - p)) / p;
    if (sum + term === sum) break;
    sum += term;
  }
  return first * sum;
}

/** The same sum by the midpoint rule, read backwards: an integral and its first correction. */
function integrateDown(k: number, n: number, p: number): number {
  // The integral is told to within an absolute error: of a far tail, only relative terms show it.
  const largest = probability(k, n, p);
  if (largest === 0) return 0;
  const end = k + 0.5;
  const start = Math.max(0, end - 40 * Math.sqrt(n * p * (1 - p)));
  const slope = probability(k + 1, n, p) / largest - 1;
  return largest * (quad((x) => probability(x, n, p) / largest, start, end) - slope / 24);
}

/** The least number of successes that a share q of the distribution does not exceed. */
export function invBinom(q: number, n: number, p: number): number {
  if (!Number.isInteger(n) || !(p >= 0 && p <= 1) || !(q >= 0 && q <= 1)) return Number.NaN;
  if (q === 0 || q === 1) return q * n;
  if (p === 0 || p === 1) return p * n;
  let term = (1 - p) ** n;
  if (term < 1e-290) return findCount(q, n * p, (k) => cumulative(k, n, p));
  let sum = term;
  let k = 0;
  while (sum < q) {
    term *= (((n - k) / (k + 1)) * p) / (1 - p);
    if (sum + term === sum || k >= n) return n;
    sum += term;
    k++;
  }
  return k;
}
