/** Polar curves: a function of the angle whose samples are (angle, radius) pairs. */
import type { AccumulatorOptions } from '../curve-accumulator';
import { Deadline } from '../deadline';
import { hypot, mean, pointToSegment } from '../distance';
import type { Callable } from '../poi';
import type { Polyline } from '../sketch-branch';
import type { SamplingDomain, SamplingRegion } from './domain';
import { type SampledCurve, sampleXY } from './explicit';

/** The place of an (angle, radius) pair in the plane; `unit` turns the angle into radians. */
export function polarToPlane([angle, radius]: readonly number[], unit = 1): [x: number, y: number] {
  return [radius * Math.cos(angle * unit), radius * Math.sin(angle * unit)];
}

/** Lines have to be straight in the plane, not in terms of angle and radius. */
export function samplePolar(
  fn: Callable,
  domain: SamplingDomain,
  unit = 1,
  region?: SamplingRegion,
): SampledCurve {
  domain.map = (sample) => polarToPlane(sample, unit);
  const curve = sampleXY(fn, domain);
  if (!region || !curve.resolved) return curve;
  return { ...curve, segments: curve.segments.map((line) => bend(line, fn, unit, region)) };
}

/**
 * Seen from near, a curve bends between two samples: there it gets more of them, but only in the view, and only while
 * that brings it nearer to the curve. Between the samples of a very fast wave no number of them would do.
 */
function bend(line: Polyline, fn: Callable, unit: number, region: SamplingRegion): Polyline {
  const { xmin, xmax, ymin, ymax, xtolerance, ytolerance } = region;
  const tolerance = Math.min(xtolerance, ytolerance);
  const bent = line.slice(0, 2);
  const goOnTo = (angle: number, radius: number, mostOff: number) => {
    const [before, beforeRadius] = bent.slice(-2);
    const [x0, y0] = polarToPlane([before, beforeRadius], unit);
    const [x1, y1] = polarToPlane([angle, radius], unit);
    const reach = hypot(x1 - x0, y1 - y0);
    const isSeen =
      Math.min(x0, x1) - reach < xmax &&
      Math.max(x0, x1) + reach > xmin &&
      Math.min(y0, y1) - reach < ymax &&
      Math.max(y0, y1) + reach > ymin;
    if (isSeen && reach > tolerance) {
      const middle = mean(before, angle);
      const between = fn(middle);
      const [x, y] = polarToPlane([middle, between], unit);
      const off = pointToSegment(x, y, x0, y0, x1, y1);
      if (off > tolerance && off < mostOff) {
        goOnTo(middle, between, off);
        goOnTo(angle, radius, off);
        return;
      }
    }
    bent.push(angle, radius);
  };
  for (let at = 2; at < line.length; at += 2) goOnTo(line[at], line[at + 1], Infinity);
  return bent;
}

/**
 * The angle after which the curve repeats itself, a multiple of half a turn, or null. After an odd
 * number of half turns an equation may have the opposite radius, which is the same point. The region
 * of an inequality needs whole turns. For a slow function at most half of the time goes into the search.
 */
export function findPiPeriod(
  fn: Callable,
  {
    min,
    max,
    xtolerance,
    ytolerance,
    tolerance,
    deadline = new Deadline(),
  }: AccumulatorOptions & { min: number; max: number },
  unit: number,
  isEquation: boolean,
): number | null {
  const halfTurn = Math.PI / unit;
  const allowed = xtolerance && ytolerance ? Math.min(xtolerance, ytolerance) : (tolerance ?? 0);
  const count = Math.floor((max - min) / halfTurn);
  const searching = deadline.divide(1 / 2);

  function isPeriod(halfTurns: number): boolean {
    const isOdd = halfTurns % 2 === 1;
    if ((isOdd && !isEquation) || !searching.hasTime()) return false;
    let isDefined = false;
    for (const radians of [0, 1, 2, 3]) {
      const angle = min + radians / unit;
      const radius = fn(angle);
      const later = fn(angle + halfTurns * halfTurn);
      if (Number.isFinite(radius) !== Number.isFinite(later)) return false;
      if (!Number.isFinite(radius)) continue;
      isDefined = true;
      if (!(Math.abs(isOdd ? radius + later : radius - later) <= allowed)) return false;
    }
    return isDefined;
  }

  for (let halfTurns = 1; halfTurns <= count; halfTurns++) {
    let multiple = halfTurns;
    while (multiple <= count && isPeriod(multiple)) multiple += halfTurns;
    if (multiple > count) return halfTurns * halfTurn;
  }
  return null;
}
