import type { Callable } from '../poi';

/** So much of an integrand may be rounding, where terms cancel out or places can hardly be told apart. */
const MOST = 1e-5;
/** The order of the differences. */
const ORDER = 12;
/** By how much they enlarge what is random: the root of the sum of the squared binomial coefficients. */
const ENLARGED = Math.sqrt(2_704_156);
/** The places lie so much closer together than the ends of the part. */
const CLOSER = 2 ** 16;

/**
 * Whether the values of f between two places are wrong by no more than rounding, as in 1 - cos t near 0, and not too
 * much compared with the size of the function. No cut makes that smaller.
 */
export function isNoise(
  error: number,
  size: number,
  f: Callable,
  from: number,
  to: number,
): boolean {
  if (!(error <= MOST * size)) return false;
  // A bend or a jump may lie at one of the places.
  const noise = Math.min(
    ...[0.38, 0.61].map((share) => noiseAt(f, from + share * (to - from), (to - from) / CLOSER)),
  );
  return noise <= MOST * size && error <= 16 * noise;
}

/** By how much rounding blurs the values next to a place: all else vanishes from differences of high order. */
function noiseAt(f: Callable, place: number, step: number): number {
  const values = Array.from({ length: ORDER + 1 }, (_, k) => f(place + k * step));
  for (let count = ORDER; count > 0; count--) {
    for (let k = 0; k < count; k++) values[k] = values[k + 1] - values[k];
  }
  return Math.abs(values[0]) / ENLARGED;
}
