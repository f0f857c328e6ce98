/** Rounding, divisors, combinations, logarithms and powers. */

import { approx } from '../distance';
import { toFraction } from '../tofraction';

/** The remainder with the sign of the divisor. */
export function mod(a: number, b: number): number {
  // So large a quotient is rounded itself: of 2^60 / 10 it would leave nothing.
  if (Math.abs(a) > Number.MAX_SAFE_INTEGER) return ((a % b) + b) % b;
  return a - b * Math.floor(a / b);
}

/** Rounds to decimal places, halves upward; negative digits round to tens, hundreds and so on. */
export function round(x: number, digits = 0): number {
  const places = Math.round(digits);
  if (places === 0) return roundHalfUp(x);
  const scale = 10 ** places;
  const scaled = x * scale;
  // So large a product has no places left to round.
  return Math.abs(scaled) === Number.POSITIVE_INFINITY ? x : roundHalfUp(scaled) / scale;
}

/** What only rounding keeps from a half counts as one: 100 · 1.005 is a little less than 100.5. */
function roundHalfUp(x: number): number {
  const below = Math.floor(x);
  // In large numbers the noise could be half a unit and more.
  const noise = Math.min(4 * Number.EPSILON * Math.abs(x), 0.01);
  return Math.abs(x - below - 0.5) <= noise ? below + 1 : Math.round(x);
}

export function gcd(a: number, b: number): number {
  let large = Math.abs(Math.round(a));
  let small = Math.abs(Math.round(b));
  if (large < small) [large, small] = [small, large];
  if (small === 0) return large;
  for (let rest = large % small; rest > 0; rest = large % small) {
    large = small;
    small = rest;
  }
  return small;
}

export function lcm(a: number, b: number): number {
  return Math.abs((Math.round(a) / gcd(a, b)) * Math.round(b));
}

export function listGCD(list: readonly number[]): number {
  return list.length === 0 ? Number.NaN : list.reduce((a, b) => gcd(a, b));
}

export function listLCM(list: readonly number[]): number {
  return list.length === 0 ? Number.NaN : list.reduce((a, b) => lcm(a, b));
}

/** The number of ways to choose k of n. */
export function nCr(n: number, k: number): number {
  const from = Math.round(n);
  const chosen = Math.round(k);
  if (from < chosen || from < 0 || chosen < 0) return 0;
  if (!Number.isFinite(from) || !Number.isFinite(chosen)) return Number.NaN;
  const factors = Math.min(chosen, from - chosen);
  let ways = 1;
  for (let i = 0; i < factors && ways < Number.POSITIVE_INFINITY; i++) {
    ways *= (from - i) / (i + 1);
  }
  return Math.round(ways);
}

/** The number of ways to choose k of n in order. */
export function nPr(n: number, k: number): number {
  const from = Math.round(n);
  const chosen = Math.round(k);
  if (from < chosen || from < 0 || chosen < 0) return 0;
  if (!Number.isFinite(from) || !Number.isFinite(chosen)) return Number.NaN;
  let ways = 1;
  for (let i = 0; i < chosen && ways < Number.POSITIVE_INFINITY; i++) ways *= from - i;
  return ways;
}

/** The natural logarithm, exact for powers of e. */
export function log(x: number): number {
  const exponent = Math.log(x);
  const whole = Math.round(exponent);
  return Math.exp(whole) === x ? whole : exponent;
}

/** The logarithm to any base, exact for powers of the base. */
export function log_base(x: number, base: number): number {
  if (base === 0) return Number.NaN;
  const exponent = rawLogarithm(x, base);
  const whole = Math.round(exponent);
  return base ** whole === x ? whole : exponent;
}

function rawLogarithm(x: number, base: number): number {
  if (base === Math.E) return Math.log(x);
  if (base === 2) return Math.log2(x);
  if (base === 10) return Math.log10(x);
  return Math.log(x) / Math.log(base);
}

export function common_log(x: number): number {
  return log_base(x, 10);
}

/** The real power. An odd root of a negative number is negative: (-8)^(1/3) is -2. */
export function pow(base: number, exponent: number): number {
  if (exponent === 0 && !Number.isFinite(base)) return Number.NaN;
  if (base >= 0 || exponent === Math.floor(exponent)) return base ** exponent;
  const { n, d } = toFraction(exponent, 100);
  if (d % 2 === 0 || !approx(n / d, exponent, 2)) return Number.NaN;
  return n % 2 === 0 ? (-base) ** exponent : -((-base) ** exponent);
}

export function nthroot(x: number, n: number): number {
  return pow(x, 1 / n);
}

/** Where the values for `slopeAmid` are taken. Uneven, so that a corner at the very place is noticed. */
export const placesBeside = [-2, -1, 1, 3].map((steps) => steps * 0.0003);

/** The slope at a place, from the values at those beside it; NaN where these aren't on one smooth curve. */
export function slopeAmid(...values: [number, number, number, number]): number {
  const [before, amid, after] = [0, 1, 2].map(
    (i) => (values[i + 1] - values[i]) / (placesBeside[i + 1] - placesBeside[i]),
  );
  const corner = Math.abs((4 * before + 3 * after) / 7 - amid);
  const isSmooth = corner <= 0.0001 + 0.002 * (Math.abs(before) + Math.abs(after));
  return isSmooth ? (67 * amid - 4 * before - 3 * after) / 60 : Number.NaN;
}
