/** The Poisson distribution. */

import { awayFromZero } from './approximation';
import { erfcx } from './error-function';
import { deviance, stirlingError } from './gamma';
import { findCount } from './quantile-search';

/** Coefficients of the uniform asymptotic expansion near the mean. */
const expansion = [
  1, -0.3333333333333333, 0.08333333333333333, -0.014814814814814815, 0.0011574074074074073,
  0.0003527336860670194, -0.0001787551440329218, 3.919263178522438e-5, -2.185448510679992e-6,
  -1.85406221071516e-6, 8.296711340953087e-7, -1.7665952736826078e-7, 6.707853543401498e-9,
  1.0261809784240309e-8, -4.382036018453353e-9, 9.14769958223679e-10, -2.5514193994946248e-11,
  -5.830772132550426e-11, 2.4361948020667415e-11, -5.0276692801141755e-12, 1.1004392031956135e-13,
  3.371763262400985e-13, -1.392388722418162e-13, 2.8534893807047445e-14, -5.139111834242572e-16,
  -1.9752288294349442e-15, 8.099521156704561e-16,
];

export function poissonpdf(k: number, rate: number): number {
  if (rate < 0) return Number.NaN;
  const count = Math.round(k);
  if (count < 0 || count === Number.POSITIVE_INFINITY) return 0;
  if (rate === 0) return count === 0 ? 1 : 0;
  if (count === 0) return Math.exp(-rate);
  return Math.exp(-stirlingError(count) - deviance(count, rate)) / Math.sqrt(2 * Math.PI * count);
}

export function poissoncdf(lower: number, upper: number, rate: number): number {
  if (!(rate > 0) || Number.isNaN(lower) || Number.isNaN(upper)) return Number.NaN;
  const from = Math.ceil(lower);
  const to = Math.floor(upper);
  if (to < 0) return 0;
  if (from === Number.NEGATIVE_INFINITY) return cumulative(to, rate);
  // To the right of the mean only the upper tails keep their digits.
  if (from >= rate) return tail(from - 1, rate) - tail(to, rate);
  return cumulative(to, rate) - cumulative(from - 1, rate);
}

/** The probability of at most k events, for a whole k. */
function cumulative(k: number, rate: number): number {
  if (k < 0) return 0;
  return rate > k + 1 ? tail(k, rate) : 1 - tail(k, rate);
}

/** For a rate above k + 1 the probability of at most k events, else that of more than k. */
function tail(k: number, rate: number): number {
  if (k === Number.POSITIVE_INFINITY) return 0;
  const a = k + 1;
  const isNearMean = a > 12 && 0.3 * a < rate && rate < 2.35 * a;
  const value = isNearMean
    ? tailNearMean(a, rate)
    : rate * poissonpdf(k, rate) * (rate > a ? upperFraction(a, rate) : lowerFraction(a, rate));
  return Number.isFinite(value) ? value : 0;
}

/** The same tail by the uniform asymptotic expansion. */
function tailNearMean(a: number, rate: number): number {
  const distance = Math.sqrt(2 * deviance(1, rate / a));
  const eta = rate < a ? -distance : distance;
  let sum = 0;
  let last = 0;
  let lastButOne = 0;
  for (let u = 25; u >= 0; u--) {
    const term = expansion[u + 1] + ((u + 2) * lastButOne) / a;
    lastButOne = last;
    last = term;
    sum = sum * eta + term;
  }
  const correction = (sum * a) / (a + lastButOne) / Math.sqrt(2 * Math.PI * a);
  const main = 0.5 * erfcx(distance * Math.sqrt(a / 2));
  return Math.exp((-a * eta * eta) / 2) * (rate > a ? main + correction : main - correction);
}

/** 1/a + rate/(a (a + 1)) + …, the series of the upper tail, as a continued fraction. */
function lowerFraction(a: number, rate: number): number {
  let value = 1 / a;
  let d = 1 / a;
  let c = 1e300;
  for (let j = 1; j <= 49; j++) {
    const odd = -(a + j - 1) * rate;
    d = 1 / awayFromZero(odd * d + a + 2 * j - 1);
    c = awayFromZero(a + 2 * j - 1 + odd / c);
    value *= c * d;
    const even = j * rate;
    d = 1 / awayFromZero(even * d + a + 2 * j);
    c = awayFromZero(a + 2 * j + even / c);
    value *= c * d;
    if (Math.abs(c * d - 1) <= Number.EPSILON) break;
  }
  return value;
}

/** The incomplete gamma function's continued fraction, for the lower tail. */
function upperFraction(a: number, rate: number): number {
  let b = rate + 1 - a;
  let value = 1 / b;
  let d = 1 / b;
  let c = 1e300;
  for (let i = 2; i <= 99; i++) {
    const numerator = -(i - 1) * (i - 1 - a);
    b += 2;
    d = 1 / awayFromZero(numerator * d + b);
    c = awayFromZero(b + numerator / c);
    value *= c * d;
    if (Math.abs(c * d - 1) <= Number.EPSILON) break;
  }
  return value;
}

/** The least number of events that a share q of the distribution does not exceed. */
export function invPoisson(q: number, rate: number): number {
  if (!(rate > 0) || !(q >= 0 && q <= 1)) return Number.NaN;
  if (q === 0) return 0;
  if (q === 1) return Number.POSITIVE_INFINITY;
  const first = Math.exp(-rate);
  if (first < 1e-290) return findCount(q, rate, (k) => cumulative(k, rate));
  let term = 1;
  let sum = 1;
  let k = 0;
  while (first * sum < q) {
    k++;
    term *= rate / k;
    if (sum + term === sum) return Number.POSITIVE_INFINITY;
    sum += term;
  }
  return k;
}
