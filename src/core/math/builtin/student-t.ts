/** Student's t distribution. */

import { floatMiddle } from '../poi';
import { awayFromZero } from './approximation';
import { deviance, gamma, stirlingError } from './gamma';
import { invNorm } from './normal';

export function tpdf(x: number, dof: number): number {
  if (dof <= 0) return Number.NaN;
  return densityAtZero(dof) * (1 + (x * x) / dof) ** (-(dof + 1) / 2);
}

function densityAtZero(dof: number): number {
  if (dof <= 50) return gamma((dof + 1) / 2) / (gamma(dof / 2) * Math.sqrt(dof * Math.PI));
  const exponent =
    0.5 * ((1 - dof) * Math.log1p(-1 / (dof - 1)) - 1) +
    stirlingError((dof - 1) / 2) -
    stirlingError((dof - 2) / 2);
  return Math.exp(exponent) * Math.sqrt((1 - 1 / dof) / (2 * Math.PI));
}

export function tcdf(lower: number, upper: number, dof: number): number {
  if (dof <= 0) return Number.NaN;
  if (lower === Number.NEGATIVE_INFINITY) return cumulative(upper, dof);
  // To the right of zero only the upper tails keep their digits.
  return lower > 0 && upper > 0
    ? cumulative(-lower, dof) - cumulative(-upper, dof)
    : cumulative(upper, dof) - cumulative(lower, dof);
}

/** The probability of a value up to x. */
function cumulative(x: number, dof: number): number {
  if (x > 0) return 1 - cumulative(-x, dof);
  if (x === Number.NEGATIVE_INFINITY) return 0;
  if (x === 0) return 0.5;
  if (dof >= 40 && x > -1) return 0.5 + densityAtZero(dof) * integratedSeries(x, dof);
  if (x / dof < -1000) return farTail(x, dof);
  const length = Math.sqrt(x * x + dof);
  return incompleteBeta(dof / (2 * length * (length - x)), dof / 2, dof / 2);
}

/** The integral of the density from 0 to x, over the density at 0, as a series. */
function integratedSeries(x: number, dof: number): number {
  let term = x;
  let sum = term;
  for (let k = 1; k <= 15; k++) {
    const binomial = ((dof + 1) / 2 + k - 1) / k;
    term *= ((-(2 * k - 1) / (2 * k + 1)) * binomial * x * x) / dof;
    sum += term;
  }
  return sum;
}

/** The leading terms for x far below zero. */
function farTail(x: number, dof: number): number {
  const square = x * x;
  const correction = 1 / (2 + dof) - (dof * (dof + 3)) / (4 * (4 + dof) * square);
  return (
    ((densityAtZero(dof) * (Math.sqrt(dof) / -x) ** dof) / Math.sqrt(dof)) *
    (1 - (dof * dof * (dof + 1) * correction) / (2 * square))
  );
}

/** The regularized incomplete beta function. */
function incompleteBeta(z: number, a: number, b: number): number {
  if (z < 0 || z > 1) throw new Error('First argument must be between 0 and 1.');
  if (a === 1 && b === 1) return z;
  if (z === 0) return 0;
  if (z === 1 || a === 0) return 1;
  if (b === 0) return 0;
  const exponent =
    stirlingError(a + b) -
    stirlingError(a) -
    stirlingError(b) -
    deviance(a, (a + b) * z) -
    deviance(b, (a + b) * (1 - z), (a + b) * z - a);
  const scale = Math.exp(exponent) * Math.sqrt((a * b) / (2 * Math.PI * (a + b)));
  return z < (a + 1) / (a + b + 2)
    ? (scale * betaFraction(z, a, b)) / a
    : 1 - (scale * betaFraction(1 - z, b, a)) / b;
}

/** The continued fraction of the incomplete beta function, by the modified Lentz method. */
function betaFraction(z: number, a: number, b: number): number {
  let c = 1;
  let d = 1 / awayFromZero(1 - ((a + b) * z) / (a + 1));
  let value = d;
  for (let m = 1; m <= 100; m++) {
    const even = (m * (b - m) * z) / ((a - 1 + 2 * m) * (a + 2 * m));
    d = 1 / awayFromZero(1 + even * d);
    c = awayFromZero(1 + even / c);
    value *= d * c;
    const odd = (-(a + m) * (a + b + m) * z) / ((a + 2 * m) * (a + 1 + 2 * m));
    d = 1 / awayFromZero(1 + odd * d);
    c = awayFromZero(1 + odd / c);
    const change = d * c;
    value *= change;
    if (Math.abs(change - 1) <= Number.EPSILON) break;
  }
  return value;
}

/** The value that a share p of the distribution stays below. */
export function invT(p: number, dof: number): number {
  if (!(dof > 0) || !(p >= 0 && p <= 1)) return Number.NaN;
  if (p > 0.5) return upperQuantile(1 - p, dof);
  return p === 0.5 ? 0 : -upperQuantile(p, dof);
}

/** The positive value with the given probability of a larger one, which is below a half. */
function upperQuantile(tail: number, dof: number): number {
  if (tail === 0) return Number.POSITIVE_INFINITY;
  if (dof === 1 || dof === 2 || dof === 4) return _invTSimple(tail, dof);
  const simple = _invTSimple(tail, 1);
  let low = dof > 1 ? -invNorm(tail) : simple;
  let high = dof > 1 ? simple : farQuantile(tail, dof);
  if (!Number.isFinite(low) || !Number.isFinite(high)) return Number.NaN;
  for (;;) {
    const middle = floatMiddle(low, high);
    const reached = cumulative(-middle, dof);
    if (middle === low || middle === high) return reached < tail ? low : high;
    if (reached > tail) low = middle;
    else high = middle;
  }
}

/** The quantile of the distribution's power-law tail, which lies beyond the true one. */
function farQuantile(tail: number, dof: number): number {
  return ((tpdf(0, dof) * dof ** ((dof - 1) / 2)) / tail) ** (1 / dof);
}

function _invTSimple(tail: number, dof: number): number {
  const product = 4 * tail * (1 - tail);
  switch (dof) {
    case 1:
      return tail < 0.25 ? 1 / Math.tan(Math.PI * tail) : Math.tan(Math.PI * (0.5 - tail));
    case 2:
      return 2 * (0.5 - tail) * Math.sqrt(2 / product);
    case 4: {
      const root = Math.sqrt(product);
      return 2 * Math.sqrt(Math.cos(Math.acos(root) / 3) / root - 1);
    }
    default:
      throw new Error('_invTSimple() must be called with 1, 2, or 4 df.');
  }
}
