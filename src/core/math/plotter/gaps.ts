/** Leaves out points of interest that a search has found where the function has no value. */
import { bisectChange, type Callable } from '../poi';
import { roundTo } from '../rounding-noise';
import type { PointList } from '../sketch-branch';
import type { SamplingDomain } from './domain';

/** Functions that stop being positive where another may have a gap, jump or end; there it may have no value. */
export type Borders = (t: number) => readonly number[];

/** How far a search that closes in on a gap may end from it, as a share of the numbers around. */
const inexactness = 1e-5;

/** Of the reach: within so little only jumps change much. */
const tiny = 2 ** -16;

/** The points that lie on the function, not beside a gap, a jump or an open end: at least `leastReach` from it. */
export function leaveOutGaps(
  { x, y }: PointList,
  fn: Callable,
  borders: Borders,
  { min, max, step, ytolerance = 0 }: SamplingDomain,
  leastReach = 0,
): PointList {
  const hasValue = (t: number, index: number) => {
    const reach = Math.max(leastReach, Math.min(inexactness * (Math.abs(t) + step), step));
    const [from, to] = [t - reach, t + reach];
    const [start, end] = [borders(from), borders(to)];
    const isHere = (value: number) => Math.abs(value - y[index]) <= ytolerance;
    return start.every((value, border) => {
      const valueAt = (place: number) => borders(place)[border];
      const place = bisectChange(from, value, to, end[border], valueAt, (it) => !(it > 0));
      // Where a border itself has no value any more, there is an end and no gap.
      if (!place || Number.isNaN(place[1])) return true;
      // Where several steps lie on one place, rounding parts them except at the number with few digits.
      const plain = roundTo(place[0], 1e-13 * (Math.abs(t) + max - min));
      if (isHere(fn(valueAt(plain) === 0 ? plain : place[0]))) {
        // A step that is too low to part the curve only seems to turn it.
        const isBeside = leastReach === 0 || Math.abs(t - place[0]) > tiny * reach;
        return isBeside || !jumps(fn, place[0], reach);
      }
      // What makes a border jump has a border of its own.
      if (jumps(valueAt, place[0], reach)) return true;
      // What lies that near may have been brought there by rounding, at any height.
      if (leastReach > 0) return false;
      // Beside a pole the function has left the point already. Nearer than that there is only rounding.
      const way = (t - place[0]) / 16;
      return Math.abs(way) > tiny * reach && !isHere(fn(place[0] + way));
    });
  };
  const kept = x.map(hasValue);
  return { x: x.filter((_, index) => kept[index]), y: y.filter((_, index) => kept[index]) };
}

/** Whether a function changes far more right at a place than around it. At a pole it does so on both sides, too. */
function jumps(fn: Callable, place: number, reach: number): boolean {
  const [from, before, after, to] = [-1 / 16, -tiny, tiny, 1 / 16].map((way) =>
    fn(place + way * reach),
  );
  return Math.abs(after - before) > 2 * (Math.abs(before - from) + Math.abs(to - after));
}
