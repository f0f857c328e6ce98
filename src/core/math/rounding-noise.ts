/**
 * What samplers do about the rounding that `exactness.ts` tells of. Where terms cancel out, nothing but noise is left
 * of a value: a stretch of it would be full of zeros where there is one contact, and beside a pole it can be of any
 * height.
 */
import { clamp } from '#core/lib/clamp';
import { approx } from './distance';
import { type Computation, errorOf } from './exactness';
import { type Callable, findLevel, flatCenter, type Sample } from './poi';
import { toFraction } from './tofraction';

/** Of the numbers in a view: where terms in them cancel out, what remains is smaller. */
const faintShare = 1e-9;

/** Smaller numbers have fewer digits. */
const leastNumber = 1e-300;

/** How much larger than the noise a curve is where it is steep enough to tell the ends of a stretch. */
const steepness = 500;

/** Whether rounding alone decides on which side of 0 a value is. */
export function isNoise(fn: Computation, value: number, ...places: number[]): boolean {
  return Math.abs(value) <= Math.max(errorOf(fn)(...places), leastNumber);
}

/** Whether nothing but rounding is left of a value, and it does not only fade away as e^(-1 / x) does. */
export function cancelsOut(fn: Computation, value: number, ...places: number[]): boolean {
  const error = errorOf(fn)(...places);
  return error > leastNumber && Math.abs(value) <= error;
}

/** Whether nothing is known of a value: rounding can have led it across 0, and by more than can be seen. */
export function isLost(fn: Callable, [t, value]: Sample, tolerance: number): boolean {
  return errorOf(fn)(t) > Math.max(Math.abs(value), tolerance);
}

/** Sets the values of a function to 0 that are nothing but noise, at places of this size. */
export function silence(
  fn: Computation,
  values: Float64Array,
  [start, end]: [start: number, end: number],
  [xs, ys]: readonly Float64Array[],
  size: number,
  zero = 0,
): void {
  const faint = faintShare * size;
  for (let index = start; index < end; index++) {
    const value = values[index];
    // Nearly none are faint: a call for each would take longer than the rest.
    if (!(Math.abs(value) < faint)) continue;
    if (value === 0 || isNoise(fn, value, xs[index], ys[index])) values[index] = zero;
  }
}

/**
 * The sample, unless nothing is known of it: right beside a pole rounding can make any value. Then the answer lies where
 * that has ended, on the way to the other sample. Some values are larger than their error on the wrong side of the pole,
 * but none is much larger.
 */
export function leaveNoise(sample: Sample, end: Sample, fn: Callable, tolerance: number): Sample {
  // Where all is noise, as far out on sin(exp(x)), there is nothing to leave it for.
  if (!isLost(fn, sample, tolerance) || isLost(fn, end, tolerance)) return sample;
  const [t] = sample;
  const way = end[0] - t;
  for (let share = 8 * Number.EPSILON * Math.max(1, Math.abs(t / way)); share < 1; share *= 8) {
    const place = t + share * way;
    const value = fn(place);
    if (Number.isFinite(value) && !isLost(fn, [place, value / 2], tolerance)) return [place, value];
  }
  return end;
}

/** The middle of the stretch around the second sample on which the function keeps its value, but for rounding. */
export function findMiddle(
  before: Sample,
  inside: Sample,
  after: Sample,
  fn: Callable,
): Sample | undefined {
  const [t, value] = inside;
  const noise = steepness * errorOf(fn)(t);
  if (noise < leastNumber) return flatCenter(...before, ...inside, ...after, fn);
  const silent = (place: number) => {
    const current = fn(place);
    return Math.abs(current - value) <= noise ? value : current;
  };
  // In a very small window the stretch can reach beyond the samples.
  const reachTo = ([end]: Sample): Sample => {
    let way = end - t;
    const farthest = Math.abs(t) / 1000 + 256 * Math.abs(way);
    while (silent(t + way) === value && Math.abs(way) < farthest) way *= 2;
    return [t + way, silent(t + way)];
  };
  const stretch = findLevel(reachTo(before), inside, reachTo(after), silent);
  if (!stretch) return undefined;
  const [start, end] = stretch;
  const middle = (start + end) / 2;
  // Where waves turn, which has no last digit.
  const { n, d } = toFraction(middle / Math.PI, 24);
  if (n !== 0 && approx((n / d) * Math.PI, middle, 3)) return [middle, value];
  // More digits than these are noise, too.
  return [roundTo(middle, (end - start) / 1000), value];
}

/** The number without the digits that are smaller than the precision. */
export function roundTo(value: number, precision: number): number {
  const digits = clamp(Math.ceil(-Math.log10(precision)), 0, 100);
  // Adding 0 turns -0 into 0.
  return Number(value.toFixed(digits)) + 0;
}
