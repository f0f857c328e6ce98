/**
 * Curves (x(t), y(t)), and (x(t), y(t), z(t)) in space: each regular step is halved until its chord is
 * as good as the curve.
 */
import { Accumulator, type Point } from '../curve-accumulator';
import { pointToSegmentParameter } from '../distance';
import type { LinearCoefficients } from '../features/getgraphinfo';
import { bisectChange, type Curve, followPole, type Sample } from '../poi';
import type { Polyline } from '../sketch-branch';
import { checkShare } from './checks';
import type { SamplingDomain } from './domain';
import { drawIfSlow } from './slow';

const mostHalvings = 10;
/** How many times as long as the other is the half of a way that leads to a pole or over a jump. */
const steepness = 16;
/** The exact middle of whole waves would be as high as their ends. */
const nearlyHalf = 0.48;
/** Of the steps towards a pole, at least. */
const growth = 1.5;

interface Samples {
  segments: Polyline[];
  resolved: boolean;
}

/** With coefficients, those of x and of y, the curve is the straight line that they tell. */
export function sampleParametric(
  fn: Curve,
  domain: SamplingDomain,
  coefficients?: readonly LinearCoefficients[],
): Samples {
  const { min, max } = domain;
  if (min !== max && !coefficients) return sampleParametricRecursive(fn, domain);
  const placeAt = (t: number) =>
    coefficients?.map(([constant, slope]) => constant + t * slope) ?? fn(t);
  const segment = [...placeAt(min), ...placeAt(max)];
  return { segments: segment.every(Number.isFinite) ? [segment] : [], resolved: true };
}

export function sampleParametricRecursive(fn: Curve, domain: SamplingDomain): Samples {
  const { min, max, step } = domain;
  const accumulator = new Accumulator(domain);
  if (max < min) return accumulator.finish();
  const count = Math.ceil((max - min) / step);
  if (drawIfSlow(fn, domain, 2 * count, accumulator)) {
    return { ...accumulator.finish(), resolved: false };
  }
  const placeAt = (index: number) => (index < count ? min + (index * (max - min)) / count : max);
  const points: Point[] = [];
  for (let index = 0; index <= count; index++) points.push(fn(placeAt(index)));
  const poles = findPoles(points, placeAt, fn);
  let t = min;
  let point = points[0];
  if (isFinitePoint(point)) accumulator.addPoint(point);
  const goOnTo = (next: number, nextPoint: Point, share: number) => {
    const check = next - share * (next - t);
    subsampleParametricRecursive(fn, t, point, next, nextPoint, mostHalvings, accumulator, check);
    t = next;
    point = nextPoint;
  };
  for (let index = 1; index <= count; index++) {
    const next = placeAt(index);
    for (const pole of poles) if (t < pole && pole < next) goOnTo(pole, fn(pole), 1 / 2);
    goOnTo(next, points[index], checkShare(index));
  }
  return accumulator.finish();
}

/** Where a coordinate goes to infinity and comes back: there its steps grow, while they shrink towards an extremum. */
function findPoles(points: readonly Point[], placeAt: (index: number) => number, fn: Curve) {
  const poles: number[] = [];
  for (let index = 2; index + 2 < points.length; index++) {
    for (let axis = 0; axis < points[0].length; axis++) {
      const here = points[index][axis];
      const before = here - points[index - 1][axis];
      const after = here - points[index + 1][axis];
      if (!(before * after > 0)) continue;
      const grows =
        Math.abs(before) > growth * Math.abs(here - before - points[index - 2][axis]) ||
        Math.abs(after) > growth * Math.abs(here - after - points[index + 2][axis]);
      if (!grows) continue;
      const [start, near, end] = [-1, 0, 1].map((offset): Sample => {
        return [placeAt(index + offset), points[index + offset][axis]];
      });
      const [t] = followPole(start, near, end, (place) => fn(place)[axis]);
      if (t !== near[0]) poles.push(t);
    }
  }
  return poles;
}

/** Adds the curve from t0, whose point the accumulator has already, to t1. At the middle it is divided, if it is bent. */
export function subsampleParametricRecursive(
  fn: Curve,
  t0: number,
  p0: Point,
  t1: number,
  p1: Point,
  depth: number,
  accumulator: Accumulator,
  middle = t0 + nearlyHalf * (t1 - t0),
): void {
  if (t1 === t0) return;
  const point = fn(middle);
  const startsFinite = isFinitePoint(p0);
  const endsFinite = isFinitePoint(p1);
  if (depth <= 0 || middle === t0 || middle === t1) {
    accumulator.breakSegment();
    if (endsFinite) accumulator.addPoint(p1);
    return;
  }
  if (!startsFinite && !endsFinite) return;
  if (startsFinite && endsFinite) {
    const isStraight = isFinitePoint(point) && isNearChord(point, p0, p1, accumulator);
    if (isStraight || !accumulator.deadline.hasTime()) {
      accumulator.addPoint(p1);
      return;
    }
    const [before, after] = [lengthOfWay(p0, point), lengthOfWay(point, p1)];
    // Towards a pole or a jump only one half is divided further, so that there may be more of them.
    const depthOf = (half: number, other: number) => depth - (half > steepness * other ? 1 / 3 : 1);
    if (!isSamePlace(point, p0)) {
      const rest = depthOf(before, after);
      subsampleParametricRecursive(fn, t0, p0, middle, point, rest, accumulator);
    }
    if (!isSamePlace(point, p1)) {
      const rest = depthOf(after, before);
      subsampleParametricRecursive(fn, middle, point, t1, p1, rest, accumulator);
    }
    return;
  }

  const [t, end] = bisectChange(t0, p0, t1, p1, fn, isFinitePoint)!;
  if (startsFinite) {
    subsampleParametricRecursive(fn, t0, p0, t, end, depth - 1, accumulator);
    accumulator.breakSegment();
  } else {
    accumulator.breakSegment();
    accumulator.addPoint(end);
    subsampleParametricRecursive(fn, t, end, t1, p1, depth - 1, accumulator);
  }
}

/** Whether a straight line can stand for the curve between two points. */
function isNearChord(middle: Point, start: Point, end: Point, accumulator: Accumulator): boolean {
  const isSpatial = middle.length > 2;
  const f = pointToSegmentParameter(
    middle[0],
    middle[1],
    isSpatial ? middle[2] : 0,
    start[0],
    start[1],
    isSpatial ? start[2] : 0,
    end[0],
    end[1],
    isSpatial ? end[2] : 0,
  );
  const stray = (index: number) =>
    Math.abs(start[index] + f * (end[index] - start[index]) - middle[index]);
  return (
    f > 0.2 &&
    f < 0.8 &&
    stray(0) <= accumulator.xtolerance &&
    stray(1) <= accumulator.ytolerance &&
    (!isSpatial || stray(2) <= accumulator.ztolerance)
  );
}

function lengthOfWay(a: Point, b: Point): number {
  return Math.abs(b[0] - a[0]) + Math.abs(b[1] - a[1]);
}

function isSamePlace(a: Point, b: Point): boolean {
  return a[0] === b[0] && a[1] === b[1];
}

function isFinitePoint(point: Point): boolean {
  return point.every(Number.isFinite);
}
