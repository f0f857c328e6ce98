import type { Callable } from '../poi';
import type { Stretch } from './estimate';

const PLACES = 16;
/** By how much differences of that order enlarge what is random. */
const ENLARGED = Math.sqrt(155_117_520);

/**
 * What rounding may add to the integral over a stretch. Where large terms cancel out, as in 1 - cos t near 0,
 * that is more than the digits of the values tell, and no cut makes it smaller.
 */
export function noiseOf({ f, from, to }: Stretch): number {
  const width = Math.abs(to - from);
  const blurs = [0.38, 0.62].map((share) => blurAt(f, from + share * (to - from), width));
  return width * Math.min(...blurs);
}

/** By how much rounding blurs the values next to a place. All else vanishes from differences of high order. */
function blurAt(f: Callable, place: number, width: number): number {
  // Closer together, values are rounded alike; further apart, waves look random too.
  let step = 2.7 * Number.EPSILON * Math.abs(place);
  while (step < width / 2 ** 12 && f(place) === f(place + step)) step *= 8;
  const values = Array.from({ length: PLACES }, (_, k) => f(place + 4 * k * step));
  // It was a jump between level stretches.
  if (values.filter((value, k) => value === values[k + 1]).length > PLACES - 4) return 0;
  for (let count = PLACES - 1; count > 0; count--) {
    for (let k = 0; k < count; k++) values[k] = values[k + 1] - values[k];
  }
  return Math.abs(values[0]) / ENLARGED;
}
