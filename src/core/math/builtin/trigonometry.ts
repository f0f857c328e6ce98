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
  [12, 0],
  [15, 1],
  [18, Number.POSITIVE_INFINITY],
  [21, -1],
]);

/** The known value at a multiple of π/12, that is 15°; NaN at all other angles. */
function findKnown(values: Map<number, number>, x: number, shift = 0): number {
  // Samplers call this millions of times. Math.round is slower: it branches.
  const twelfths = Math.floor(x * TWELFTHS_IN_RADIAN + 0.5);
  const angle = 12 * x;
  // Angles that come from degrees may be off by a unit in the last place, and so may this product.
  const isMultiple = Math.abs(twelfths * Math.PI - angle) <= 2 * Number.EPSILON * Math.abs(angle);
  if (!isMultiple || Math.abs(x) > LARGEST_ANGLE) return Number.NaN;
  return Number(values.get((((twelfths + shift) % 24) + 24) % 24));
}

export function sin(x: number): number {
  const known = findKnown(SINES, x);
  return Number.isNaN(known) ? Math.sin(x) : known;
}

export function cos(x: number): number {
  const known = findKnown(SINES, x, 6);
  return Number.isNaN(known) ? Math.cos(x) : known;
}

export function tan(x: number): number {
  const known = findKnown(TANGENTS, x);
  return Number.isNaN(known) ? Math.tan(x) : known;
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

export function asin(x: number): number {
  return Math.asin(withinOne(x));
}

export function acos(x: number): number {
  return Math.acos(withinOne(x));
}

/** Rounding takes the cosine of the angle between parallel vectors past 1, where it belongs to none. */
function withinOne(x: number): number {
  return Math.abs(x) > 1 && Math.abs(x) < 1 + 16 * Number.EPSILON ? Math.sign(x) : x;
}

/** The inverse cotangent, from 0 to π. */
export function acot(x: number): number {
  return Math.PI / 2 - Math.atan(x);
}

export function acsc(x: number): number {
  return asin(1 / x);
}

export function asec(x: number): number {
  return acos(1 / x);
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
