/** So much of an integrand on a curve may be rounding, where terms cancel out or places can hardly be told apart. */
export const MOST_NOISE = 1e-5;

/**
 * Whether the error of a part is rounding, as in 1 - cos t near 0, and not too much of it. It is hardly larger
 * in the part that this one was cut from: that of a smooth function would have been far larger.
 */
export function isNoise(error: number, errorBefore: number, most: number): boolean {
  return error > errorBefore / 16 && error <= most;
}
