/**
 * Two curves that touch closely, and a curve that touches the axis so, differ by nothing but rounding noise
 * over a whole stretch. It would be full of zeros, where there is one contact. In the same way a level stretch
 * would be full of extrema.
 */
import { clamp } from '#core/lib/clamp';
import { type Callable, findLevel, type Sample } from './poi';

/** How much larger the noise of a stretch can be than that between neighbouring numbers. */
const noiseFactor = 64;
/** How much larger than the noise a curve is where it is steep enough to tell the ends of a contact. */
const contactHeight = 500;
/** In steps between samples: of a very small window the stretch can fill more. */
const widestContact = 256;
/** In so many parts of a stretch its noise is measured. */
const parts = 8;
const neighbors = 8;
/** Of the values themselves, in units of their last digit: neighbours can be equal by chance. */
const leastNoise = 16;

/** Of the numbers in a view: where terms in them cancel out, what remains is smaller. */
export const faintShare = 1e-9;
/** So many steps from a place a function hardly changes, but its rounding does. */
const besides = Array.from({ length: 8 }, (_, index) => 1.4 ** index);
/** Of a value: noise does not change by less, unless it stays the same. */
const leastChange = 1e-5;
/** In no usual direction, along which the function could stay the same. */
const slant = 0.6;

/**
 * Whether a faint value is what rounding has left of terms that cancel out: some tiny steps around the place all values
 * are faint, but change as much as they are large, and not in one direction, as they do beside a zero.
 */
export function isNoise(
  fn: (x: number, y: number) => number,
  value: number,
  [x, y]: readonly [x: number, y: number],
  step: number,
  faint = step,
): boolean {
  if (value === 0) return true;
  let before = value;
  let direction = 0;
  let isOrderly = true;
  let change = 0;
  // Without lists, because a plot may ask at all of its places.
  for (let index = 0; index < besides.length; index++) {
    const way = step * besides[index];
    const beside = fn(x + way, y + slant * way);
    if (!(Math.abs(beside) < faint)) return false;
    if (index === 0 && beside !== value && Math.abs(beside - value) < leastChange * Math.abs(value))
      return false;
    const rise = Math.sign(beside - before);
    if (index === 0) direction = rise;
    if (rise === 0 || rise !== direction) isOrderly = false;
    change = Math.max(change, Math.abs(beside - value));
    before = beside;
  }
  return !isOrderly && change > Math.abs(value) / 16;
}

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
  let noise = 0;
  for (let start = 0; start < count; start++) {
    let end = start;
    while (end < count && Math.abs(ys[end]) < faint) end++;
    for (let part = 0; part <= parts && end - start > 2; part++) {
      let at = start + Math.floor((part / parts) * (end - 1 - start));
      // Around a 0 all can be 0 by chance.
      while (at < end - 1 && ys[at] === 0) at++;
      noise = Math.max(noise, measureNoise(fn, xs[at], 0, faint));
    }
    start = end;
  }
  if (noise === 0) return fn;
  const level = noiseFactor * noise;
  for (let index = 0; index < count; index++) if (Math.abs(ys[index]) <= level) ys[index] = 0;
  return levelOut(fn, 0, level);
}

/** The stretch of samples around this one that differ from it by noise only, and the function without that noise. */
export function findNoise(
  fn: Callable,
  xs: Float64Array,
  ys: Float64Array,
  count: number,
  at: number,
  faint: number,
): { start: number; end: number; silent: Callable } {
  const value = ys[at];
  let level = leastNoise * Number.EPSILON * Math.abs(value);
  const isNoise = (index: number) => {
    const difference = Math.abs(ys[index] - value);
    if (difference <= level) return true;
    // It can grow along the stretch.
    level = Math.max(level, noiseFactor * measureNoise(fn, xs[index], ys[index], faint));
    return difference <= level;
  };
  let start = at;
  let end = at + 1;
  while (start > 0 && isNoise(start - 1)) start--;
  while (end < count && isNoise(end)) end++;
  return { start, end, silent: levelOut(fn, value, level) };
}

function levelOut(fn: Callable, value: number, level: number): Callable {
  return (t) => {
    const current = fn(t);
    return Math.abs(current - value) <= level ? value : current;
  };
}

/**
 * How much the values at neighbouring numbers differ; right beside each other, all can be rounded alike. What is
 * further than `faint` from the given value lies behind a jump.
 */
function measureNoise(fn: Callable, t: number, value: number, faint: number): number {
  const values = Array.from({ length: neighbors }, (_, index) =>
    fn(t + 4 ** index * Number.EPSILON * t),
  ).filter((other) => Math.abs(other - value) < faint);
  return values.length > 0 ? Math.max(...values) - Math.min(...values) : 0;
}

/**
 * The ends of the stretch around an extremum in which two curves meet, if nothing but rounding keeps them apart
 * there. The function is the distance from one to the other.
 */
export function findTouch(
  fn: Callable,
  [t, distance]: Sample,
  height: number,
  { step, ytolerance = 0 }: { step: number; ytolerance?: number },
): [start: number, end: number] | undefined {
  if (!(Math.abs(distance) < ytolerance)) return undefined;
  // Small values in the view can come from numbers that fill it.
  const size = Math.max(Math.abs(height), 1000 * ytolerance);
  const noise = Math.max(measureNoise(fn, t, 0, ytolerance), (Number.EPSILON / 4) * size);
  if (Math.abs(distance) > noiseFactor * noise) return undefined;
  const silent = levelOut(fn, 0, contactHeight * noiseFactor * noise);
  let reach = step;
  const farthest = Math.abs(t) / 1000 + widestContact * step;
  while (reach < farthest && silent(t - reach) * silent(t + reach) === 0) reach *= 2;
  const [before, after] = [t - reach, t + reach].map((place): Sample => [place, silent(place)]);
  return findLevel(before, [t, 0], after, silent);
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
  return [Number(((start + end) / 2).toFixed(clamp(digits, 0, 100))) + 0, inside[1]];
}
