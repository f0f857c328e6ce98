/** Hyperbolic functions and their relatives, all of them accurate near zero and safe from overflow. */

export const { cosh, sinh, tanh, acosh, asinh, atanh, expm1, log1p, sign } = Math;

/** The square root of x² + 1. */
export function sqrtxsqp1(x: number): number {
  const square = x * x;
  return 1 + square === square ? Math.abs(x) : Math.sqrt(1 + square);
}

/** The square root of x² - 1. */
export function sqrtxsqm1(x: number): number {
  const square = x * x;
  return square - 1 === square ? Math.abs(x) : Math.sqrt(square - 1);
}
