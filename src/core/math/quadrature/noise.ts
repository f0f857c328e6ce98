import type { Callable } from '../poi';

const PLACES = 16;
/** Their distance as a share of the stretch: so close together that bends, waves and poles look smooth. */
const CLOSE = 2 ** -16;
/** By how much differences of that order enlarge what is random. */
const ENLARGED = Math.sqrt(155_117_520);

/**
 * By how much rounding blurs the values of a function between two numbers. Where large terms cancel out, as
 * in 1 - cos t near 0, that is more than the digits of the values tell. A jump is in one place, a blur in both.
 */
export function noiseOf(f: Callable, from: number, to: number): number {
  const step = (to - from) * CLOSE;
  const [first, second] = [0.38, 0.62].map((share) => noiseAt(f, from + share * (to - from), step));
  return Math.min(first, second);
}

/** All but the blur vanishes from differences of high order. */
function noiseAt(f: Callable, place: number, step: number): number {
  const values = Array.from({ length: PLACES }, (_, k) => f(place + k * step));
  for (let count = PLACES - 1; count > 0; count--) {
    for (let k = 0; k < count; k++) values[k] = values[k + 1] - values[k];
  }
  return Math.abs(values[0]) / ENLARGED;
}
