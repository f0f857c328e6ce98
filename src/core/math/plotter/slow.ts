/** Curves whose function takes so long that there is no time for all regular samples. */
import type { Accumulator, Point } from '../curve-accumulator';
import { mean } from '../distance';

interface Place {
  t: number;
  point: Point;
}

/** Fewer calls than this tell little about the time of the others: integrals from 0 to 0 take none. */
const fewCalls = 8;

/**
 * Draws a slow curve with the samples that there is time for, all over its range. False where the time is
 * enough for so many more calls: then nothing is drawn. Each round halves the intervals, and shows anew how
 * fast the function is.
 */
export function drawIfSlow(
  curve: (t: number) => Point,
  { min, max }: { min: number; max: number },
  calls: number,
  accumulator: Accumulator,
  deadline = accumulator.deadline,
): boolean {
  const placeAt = (t: number): Place => ({ t, point: curve(t) });
  let places = [placeAt(min)];
  if (deadline.hasTime()) places.push(placeAt(max));
  while (deadline.hasTime()) {
    const start = performance.now();
    const finer = places.slice(0, 1);
    for (let index = 1; index < places.length; index++) {
      if (deadline.hasTime()) finer.push(placeAt(mean(places[index - 1].t, places[index].t)));
      finer.push(places[index]);
    }
    const newCalls = finer.length - places.length;
    const duration = (performance.now() - start) / newCalls;
    if (newCalls >= fewCalls && deadline.hasTime(calls * duration)) return false;
    places = finer;
  }
  for (const { point } of places) {
    if (point.every(Number.isFinite)) accumulator.addPoint(point);
    else accumulator.breakSegment();
  }
  return true;
}
