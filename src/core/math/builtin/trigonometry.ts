/**
 * Trigonometric and hyperbolic functions. A double is never exactly a part of π, so the plain functions
 * miss values that everybody knows: here sin π is 0, sin(π/6) is 0.5 and tan(π/2) infinite.
 */

import { acosh, asinh, atanh, cosh, sinh, tanh } from '../mathshim';

const TWELFTHS_IN_RADIAN = 12 / Math.PI;

/** Beyond this, neighbouring doubles lie too far apart to tell a multiple of π. */
const LARGEST_ANGLE = 1e12;

/** The sines of multiples of π/12 that a double holds exactly. */
const SINES = new Map([
  ...([
    [0, 0],
    [2, 0.5],
    [6, 1],
    [10, 0.5],
  ] as const),
  ...([
    [12, 0],
    [14, -0.5],
    [18, -1],
    [22, -0.5],
  ] as const),
]);
const TANGENTS = new Map([
  [0, 0],
  [3, 1],
  [6, Number.POSITIVE_INFINITY],
  [9, -1],
]);

/** How many times π/12, that is 15°, an angle is; NaN where it is no multiple. */
function countTwelfths(x: number): number {
  const twelfths = Math.round(x * TWELFTHS_IN_RADIAN);
  const angle = 12 * x;
  // Angles that come from degrees may be off by a unit in the last place, and so may this product.
  const isMultiple = Math.abs(twelfths * Math.PI - angle) <= 2 * Number.EPSILON * Math.abs(angle);
  return isMultiple && Math.abs(x) <= LARGEST_ANGLE ? twelfths : Number.NaN;
}

function lookUp(values: Map<number, number>, period: number, twelfths: number): number | undefined {
  return Number.isNaN(twelfths) ? undefined : values.get(((twelfths % period) + period) % period);
}

export function sin(x: number): number {
  return lookUp(SINES, 24, countTwelfths(x)) ?? Math.sin(x);
}

export function cos(x: number): number {
  return lookUp(SINES, 24, countTwelfths(x) + 6) ?? Math.cos(x);
}

export function tan(x: number): number {
  return lookUp(TANGENTS, 12, countTwelfths(x)) ?? Math.tan(x);
}

export function sec(x: number): number {
  return 1 / cos(x);
}

export function csc(x: number): number {
  return 1 / sin(x);
}

export function cot(x: number): number {
  return 1 / tan(x);
}

/** The inverse cotangent, from 0 to π. */
export function acot(x: number): number {
  return Math.PI / 2 - Math.atan(x);
}

export function acsc(x: number): number {
  return Math.asin(1 / x);
}

export function asec(x: number): number {
  return Math.acos(1 / x);
}

export function sech(x: number): number {
  return 1 / cosh(x);
}

export function csch(x: number): number {
  return 1 / sinh(x);
}

export function coth(x: number): number {
  return 1 / tanh(x);
}

export function asech(x: number): number {
  return acosh(1 / x);
}

export function acsch(x: number): number {
  return asinh(1 / x);
}

export function acoth(x: number): number {
  return atanh(1 / x);
}
