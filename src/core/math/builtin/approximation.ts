/** Building blocks of rational approximations and continued fractions. */

/** The value of the polynomial with these coefficients, the constant term first. */
export function polynomial(coefficients: readonly number[], x: number): number {
  let value = coefficients[coefficients.length - 1];
  for (let i = coefficients.length - 2; i >= 0; i--) value = value * x + coefficients[i];
  return value;
}

/** Lentz's way with a continued fraction divides by partial results, which must not vanish. */
export function awayFromZero(x: number): number {
  return Math.abs(x) < 1e-300 ? 1e-300 : x;
}
