/**
 * Curves (x(t), y(t)), and (x(t), y(t), z(t)) in space: each regular step is halved until its chord is
 * as good as the curve.
 */
import { Accumulator, type Point } from '../curve-accumulator';
import { mean, pointToSegmentParameter } from '../distance';
import type { LinearCoefficients } from '../features/getgraphinfo';
import { bisectChange, type Curve } from '../poi';
import type { Polyline } from '../sketch-branch';
import type { SamplingDomain } from './domain';
import { drawIfSlow } from './slow';

const mostHalvings = 10;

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
  let t = min;
  let point = fn(t);
  if (isFinitePoint(point)) accumulator.addPoint(point);
  for (let index = 1; index <= count; index++) {
    const next = index < count ? min + (index * (max - min)) / count : max;
    const nextPoint = fn(next);
    subsampleParametricRecursive(fn, t, point, next, nextPoint, mostHalvings, accumulator);
    t = next;
    point = nextPoint;
  }
  return accumulator.finish();
}

/** Adds the curve from t0, whose point the accumulator has already, to t1. */
export function subsampleParametricRecursive(
  fn: Curve,
  t0: number,
  p0: Point,
  t1: number,
  p1: Point,
  depth: number,
  accumulator: Accumulator,
): void {
  if (t1 === t0) return;
  const middle = mean(t0, t1);
  const point = fn(middle);
  const startsFinite = isFinitePoint(p0);
  const endsFinite = isFinitePoint(p1);
  if (depth === 0 || middle === t0 || middle === t1) {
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
    if (!isSamePlace(point, p0)) {
      subsampleParametricRecursive(fn, t0, p0, middle, point, depth - 1, accumulator);
    }
    if (!isSamePlace(point, p1)) {
      subsampleParametricRecursive(fn, middle, point, t1, p1, depth - 1, accumulator);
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

function isSamePlace(a: Point, b: Point): boolean {
  return a[0] === b[0] && a[1] === b[1];
}

function isFinitePoint(point: Point): boolean {
  return point.every(Number.isFinite);
}
