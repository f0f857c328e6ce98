/**
 * Finds where a function of x and y ends. A line of zeros can run along the border of the domain with less than
 * a tolerance between them, so that the places have to be much more exact than others.
 */
import { mean } from '../distance';
import type { Edges } from './edges';
import type { Sample, Samples } from './samples';

export type Place = [x: number, y: number];

/** In tolerances. */
export const endPrecision = 2 ** -20;
/** The same where the function jumps: there a line of zeros is not that near. */
const jumpPrecision = 2 ** -6;

/** The place next to the end of the function, between a sample that has a value and one without. */
export function findLastDefined(inside: Sample, outside: Sample, samples: Samples): Place {
  const [inner, outer] = [inside, outside].map((at): Place => [samples.xs[at], samples.ys[at]]);
  return closeIn(inner, outer, samples, endPrecision, (value) => !Number.isNaN(value))[0];
}

/**
 * Whether the function comes down to zero where it ends, between these places: then the border is a line of zeros,
 * as that of √(x² + y² - 4) is. Roots do so faster than a straight line. A line of zeros along which a condition
 * cuts the function off does not count, because the condition may leave it out.
 */
export function endsAtZero([x, y]: Place, [outerX, outerY]: Place, samples: Samples): boolean {
  const size = samples.countTolerances(x - outerX, y - outerY);
  const valueAt = (tolerances: number) => {
    const steps = tolerances / size;
    return samples.fn(x + steps * (x - outerX), y + steps * (y - outerY));
  };
  const values = [-19, -16, -13, -10].map((power) => valueAt(2 ** power));
  const shares = values.slice(1).map((value, index) => values[index] / value);
  const least = Math.min(...shares);
  // It does so evenly, unlike endless waves and what ends just beside zero.
  return least > 2 ** -2.5 && Math.max(...shares) < Math.min(2 ** -0.5, 1.3 * least);
}

/** Neighbouring places between the two. The first passes the test, as the given one does. */
function closeIn(
  [x, y]: Place,
  [outerX, outerY]: Place,
  samples: Samples,
  precision: number,
  test: (value: number) => boolean,
): [inner: Place, outer: Place] {
  let size = samples.countTolerances(x - outerX, y - outerY);
  for (; size > precision; size /= 2) {
    const middleX = (x + outerX) / 2;
    const middleY = (y + outerY) / 2;
    if (test(samples.fn(middleX, middleY))) [x, y] = [middleX, middleY];
    else [outerX, outerY] = [middleX, middleY];
  }
  return [
    [x, y],
    [outerX, outerY],
  ];
}

/** Whether the function shrinks on the way to two neighbouring places, of which the first comes first. */
export function comesToZero([x, y]: Place, [nextX, nextY]: Place, { fn }: Samples): boolean {
  const further = fn(x + 8 * (x - nextX), y + 8 * (y - nextY));
  return 8 * Math.abs(fn(x, y)) < Math.abs(further);
}

/**
 * Where a line of zeros ends that crosses one of two neighbouring edges, if the function ends on the other, or jumps
 * there and the line has other crossings. Both edges lead out of the positive region. Undefined if the end is no further
 * than a tolerance.
 */
export function findEndOfZeros(
  first: Edges,
  second: Edges,
  samples: Samples,
  isSingle: boolean,
): Place | undefined {
  const { fn, xs, ys, values } = samples;
  const ends = Number.isNaN(values[first[1]] + values[second[1]]);
  // Where the line leaves the view it goes on.
  const leaves = [...first, ...second].some((sample) => samples.isOutside(sample));
  if (!ends && (isSingle || leaves)) return undefined;
  const precision = ends ? endPrecision : jumpPrecision;
  /** How the region ends on an edge between the two. */
  const lookAt = (share: number) => {
    const [inner, outer] = [0, 1].map((end): Place => {
      const [a, b] = [first[end], second[end]];
      return [xs[a] + share * (xs[b] - xs[a]), ys[a] + share * (ys[b] - ys[a])];
    });
    const [place, beyond] = closeIn(inner, outer, samples, precision, (value) => value > 0);
    return { place, isEnd: Number.isNaN(fn(...beyond)) || !comesToZero(place, beyond, samples) };
  };
  const { isEnd } = lookAt(0);
  if (isEnd === lookAt(1).isEnd) return undefined;
  let [zero, end] = isEnd ? [1, 0] : [0, 1];
  const [startX, startY] = lookAt(zero).place;
  while (Math.abs(end - zero) > 2 ** -8) {
    const middle = mean(zero, end);
    if (lookAt(middle).isEnd) end = middle;
    else zero = middle;
  }
  const { place } = lookAt(zero);
  return samples.countTolerances(place[0] - startX, place[1] - startY) > 1 ? place : undefined;
}
