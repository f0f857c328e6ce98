/**
 * The gamma function and its relatives.
 *
 * Above 15 they come from Stirling's formula and below from rational corrections of it, so that
 * ratios of large factorials can be formed in logarithms without losing digits.
 */

import { polynomial } from './approximation';
import { cos, sin, tan } from './trigonometry';

/** The Bernoulli numbers B2, B4, … B28. */
export const bernoulliTable: readonly number[] = [
  1 / 6,
  -1 / 30,
  1 / 42,
  -1 / 30,
  5 / 66,
  -691 / 2730,
  7 / 6,
  -3617 / 510,
  43867 / 798,
  -174611 / 330,
  854513 / 138,
  -236364091 / 2730,
  8553103 / 6,
  -23749461029 / 870,
];

/** What Stirling's formula lacks for ln 0! to ln 15!. */
const stirlingErrors = [
  0, 0.08106146679532726, 0.0413406959554093, 0.02767792568499834, 0.020790672103765093,
  0.016644691189821193, 0.013876128823070748, 0.01189670994589177, 0.010411265261972096,
  0.009255462182712733, 0.00833056343336287, 0.007573675487951841, 0.00694284010720953,
  0.006408994188004207, 0.0059513701127588475, 0.005554733551962801,
];

/** The rational correction of Stirling's formula for small arguments. */
const smallNumerator = [
  1, 4.077131788261185, 7.024675027156382, 6.657107767450176, 3.766266976716022, 1.2792371666711133,
  0.24304596436338005, 0.020049769312165774,
];
const smallDenominator = [
  1, 4.154347453162709, 7.270007565107539, 6.97805297331391, 3.989651532924167, 1.367176195613119,
  0.26175627691546965, 0.021742722739397567,
];

/** From this order on, the coefficients of the cotangent's derivatives overflow. */
const LARGEST_ORDER = 200;

export function gamma(x: number): number {
  if (x > 170) return Number.POSITIVE_INFINITY;
  if (x === Math.floor(x)) return x > 0 ? wholeGamma(x) : Number.POSITIVE_INFINITY;
  if (x < 0) return Math.PI / (sin(Math.PI * x) * gamma(1 - x));
  if (x < 15) return smallGamma(x);
  if (x >= 120) return Math.exp(largeLnGamma(x));
  const t = x - 1;
  return t ** t * Math.exp(stirlingSeries(t) - t) * Math.sqrt(2 * Math.PI * t);
}

/** (x - 1)! as a product: exact for as long as doubles can hold it. */
function wholeGamma(x: number): number {
  let product = 1;
  for (let i = 2; i < x; i++) product *= i;
  return product;
}

function smallGamma(x: number): number {
  const stirling = (Math.E * ((1 + x) / Math.E) ** (1 + x)) / (x * Math.sqrt(1 + x));
  return (stirling * polynomial(smallNumerator, x)) / polynomial(smallDenominator, x);
}

function largeLnGamma(x: number): number {
  const t = x - 1;
  return t * (Math.log(t) - 1) + Math.log(2 * Math.PI * t) / 2 + stirlingSeries(t);
}

export function factorial(x: number): number {
  return gamma(x + 1);
}

export function lnGamma(x: number): number {
  if (x < 0) return Number.NaN;
  return x < 15 ? Math.log(smallGamma(x)) : largeLnGamma(x);
}

/** ln(t!) less Stirling's formula for it. */
export function stirlingError(t: number): number {
  if (t < 0) return Number.NaN;
  if (t > 15) return stirlingSeries(t);
  if (t === Math.floor(t)) return stirlingErrors[t];
  return Math.log(factorial(t) / (t ** t * Math.exp(-t) * Math.sqrt(2 * Math.PI * t)));
}

function stirlingSeries(t: number): number {
  const square = t * t;
  const tail = 1 / 1260 - (1 / 1680 - 1 / 1188 / square) / square;
  return (1 / 12 - (1 / 360 - tail / square) / square) / t;
}

/**
 * x ln(x/m) + m - x, the distance of x from its mean m in log probability. Callers that know
 * x - m better than the subtraction tells pass it along.
 */
export function deviance(x: number, m: number, difference = x - m): number {
  if (Math.abs(difference) < 0.1 * (x + m)) {
    const v = difference / (x + m);
    let sum = difference * v;
    let term = 2 * x * v;
    for (let j = 1; j <= 9; j++) {
      term *= v * v;
      const next = sum + term / (2 * j + 1);
      if (next === sum) return next;
      sum = next;
    }
  }
  return x * Math.log(x / m) + m - x;
}

/** The derivative of the given order of the cotangent. */
export function cotDerivative(order: number, x: number): number {
  if (!isOrder(order) || order > LARGEST_ORDER) return Number.NaN;
  if (order === 0) return 1 / tan(x);
  const s = sin(x);
  if (order === 1) return -1 / (s * s);
  const c = cos(x);
  if (order === 2) return (2 * c) / s ** 3;
  return polynomial(cotangentNumerator(order), c) / s ** (order + 1);
}

/**
 * That derivative is a polynomial in cos x over a power of sin x. These are its coefficients. Their
 * powers are all even or all odd, in turn, so that each order is worked out in place of the last.
 */
function cotangentNumerator(order: number): number[] {
  const coefficients = new Array<number>(order + 1).fill(0);
  coefficients[1] = 2;
  for (let u = 3; u <= order; u++) {
    for (let i = (u + 1) % 2; i < u; i += 2) {
      const lower = i === 0 ? 0 : (u - i + 1) * coefficients[i - 1];
      coefficients[i] = -(lower + (i + 1) * coefficients[i + 1]);
    }
    for (let i = u % 2; i < u; i += 2) coefficients[i] = 0;
  }
  return coefficients;
}

/** The polygamma function: order 0 is the derivative of ln Γ, each further order one more. */
export function polyGamma(order: number, x: number): number {
  if (!isOrder(order)) return Number.NaN;
  const sign = order % 2 === 0 ? -1 : 1;
  if (x < 0) {
    const reflected = Math.PI ** (order + 1) * cotDerivative(order, Math.PI * x);
    return -sign * polyGamma(order, 1 - x) - reflected;
  }
  let sum = 0;
  let t = x;
  for (; t < 10; t++) sum += t ** -(order + 1);
  return factorial(order) * sign * (sum + polyGammaTail(order, t));
}

/** The asymptotic series, up to sign and factorial, for x from 10 on. */
function polyGammaTail(order: number, x: number): number {
  const power = x ** -(order + 1);
  let sum = (order === 0 ? -Math.log(x) : (power * x) / order) + power / 2;
  let factor = order + 1;
  let divisor = 2;
  let term = (power * x * factor) / divisor;
  for (const bernoulli of bernoulliTable) {
    term /= x * x;
    sum += term * bernoulli;
    term *= ((factor + 1) / (divisor + 1)) * ((factor + 2) / (divisor + 2));
    factor += 2;
    divisor += 2;
  }
  return sum;
}

function isOrder(order: number): boolean {
  return order >= 0 && order === Math.floor(order);
}
