/**
 * Trigonometric and hyperbolic functions. A double is never exactly a multiple of π, so the plain
 * functions miss their zeros and poles; here sin π is 0 and tan(π/2) infinite.
 */

import { acosh, asinh, atanh, cosh, sinh, tanh } from '../mathshim';

const INVERSE_PI = 1 / Math.PI;

/** Beyond this, neighbouring doubles lie too far apart to tell a multiple of π. */
const LARGEST_ANGLE = 1e12;

function isMultipleOfPi(x: number): boolean {
  const angle = Math.abs(x);
  return angle <= LARGEST_ANGLE && isSame(Math.round(angle * INVERSE_PI) * Math.PI, angle);
}

function isOddMultipleOfHalfPi(x: number): boolean {
  const angle = 2 * Math.abs(x);
  const halves = Math.round(angle * INVERSE_PI);
  return angle <= 2 * LARGEST_ANGLE && halves % 2 === 1 && isSame(halves * Math.PI, angle);
}

/** Angles that come from degrees may be off by a unit in the last place. */
function isSame(multiple: number, angle: number): boolean {
  return Math.abs(multiple - angle) <= Number.EPSILON * angle;
}

export function sin(x: number): number {
  return isMultipleOfPi(x) ? 0 : Math.sin(x);
}

export function cos(x: number): number {
  return isOddMultipleOfHalfPi(x) ? 0 : Math.cos(x);
}

export function tan(x: number): number {
  if (isMultipleOfPi(x)) return 0;
  return isOddMultipleOfHalfPi(x) ? Number.POSITIVE_INFINITY : Math.tan(x);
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
