/**
 * Two curves that touch closely, and a curve that touches the axis so, differ by nothing but rounding noise
 * over a whole stretch. It would be full of zeros, where there is one contact.
 */
import { clamp } from '#core/lib/clamp';
import { type Callable, findLevel, type Sample } from './poi';

/** How much larger the noise of a stretch can be than that between neighbouring numbers. */
const noiseFactor = 64;
/** In so many parts of a stretch its noise is measured. */
const parts = 8;
const neighbors = 8;

/**
 * Sets the samples that are noise to 0, and gives the function in which to look for the exact places: it is
 * the same unless there is noise. Only values below `faint` are looked at, because a stretch of them is rare.
 */
export function silenceNoise(
  fn: Callable,
  xs: Float64Array,
  ys: Float64Array,
  count: number,
  faint: number,
): Callable {
  let level = 0;
  for (let start = 0; start < count; start++) {
    if (Math.abs(ys[start]) >= faint) continue;
    let end = start;
    while (end < count && Math.abs(ys[end]) < faint) end++;
    for (let part = 0; part <= parts && end - start > 2; part++) {
      const at = start + Math.floor((part / parts) * (end - 1 - start));
      level = Math.max(level, noiseFactor * measureNoise(fn, xs[at]));
    }
    start = end;
  }
  if (level === 0) return fn;
  for (let index = 0; index < count; index++) if (Math.abs(ys[index]) <= level) ys[index] = 0;
  return (t) => {
    const value = fn(t);
    return Math.abs(value) <= level ? 0 : value;
  };
}

/** How much the values at neighbouring numbers differ. */
function measureNoise(fn: Callable, t: number): number {
  const values = Array.from({ length: neighbors }, (_, index) =>
    fn(t + 3 * index * Number.EPSILON * t),
  );
  const noise = Math.max(...values) - Math.min(...values);
  return Number.isFinite(noise) ? noise : 0;
}

/** The middle of a stretch of noise around the second sample. More digits than these are noise too. */
export function findContact(
  before: Sample,
  inside: Sample,
  after: Sample,
  silenced: Callable,
): Sample | undefined {
  const stretch = findLevel(before, inside, after, silenced);
  if (!stretch) return undefined;
  const [start, end] = stretch;
  const digits = Math.ceil(-Math.log10((end - start) / 100));
  // Adding 0 turns -0 into 0.
  return [Number(((start + end) / 2).toFixed(clamp(digits, 0, 100))) + 0, 0];
}
