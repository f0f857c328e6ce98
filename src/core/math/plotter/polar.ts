/** Polar curves: a function of the angle whose samples are (angle, radius) pairs. */
import type { AccumulatorOptions } from '../curve-accumulator';
import { Deadline } from '../deadline';
import type { Callable } from '../poi';
import type { SamplingDomain } from './domain';
import { type SampledCurve, sampleXY } from './explicit';

/** The place of an (angle, radius) pair in the plane; `unit` turns the angle into radians. */
export function polarToPlane([angle, radius]: readonly number[], unit = 1): [x: number, y: number] {
  return [radius * Math.cos(angle * unit), radius * Math.sin(angle * unit)];
}

/** Lines have to be straight in the plane, not in terms of angle and radius. */
export function samplePolar(fn: Callable, domain: SamplingDomain, unit = 1): SampledCurve {
  domain.map = (sample) => polarToPlane(sample, unit);
  return sampleXY(fn, domain);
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
