/** Lists of points as branches hold them. */
import type { BranchBoundingBox, PointPairs, Polyline } from '../../sketch-branch';

type Pair = PointPairs[number];

/** The points that can be drawn. */
export function definedPoints(points: readonly Pair[]): PointPairs {
  return points.filter(isDefined);
}

function isDefined([x, y]: Pair): boolean {
  return !Number.isNaN(x) && !Number.isNaN(y);
}

/** Joins the points in their order; one without place interrupts the line. */
export function joinPoints(points: readonly Pair[]): Polyline[] {
  const runs: Polyline[] = [[]];
  for (const point of points) {
    if (isDefined(point)) runs[runs.length - 1].push(...point);
    else runs.push([]);
  }
  return runs.filter((run) => run.length > 2);
}

/** Around points or polylines; absent when they take no place. */
export function boundingBox(
  type: BranchBoundingBox['type'],
  segments: readonly (readonly number[])[],
): BranchBoundingBox | undefined {
  const box = {
    type,
    xmin: Number.POSITIVE_INFINITY,
    ymin: Number.POSITIVE_INFINITY,
    xmax: Number.NEGATIVE_INFINITY,
    ymax: Number.NEGATIVE_INFINITY,
  };
  for (const segment of segments) {
    for (const [index, value] of segment.entries()) {
      if (Number.isNaN(value)) continue;
      const isX = index % 2 === 0;
      if (isX) {
        box.xmin = Math.min(box.xmin, value);
        box.xmax = Math.max(box.xmax, value);
      } else {
        box.ymin = Math.min(box.ymin, value);
        box.ymax = Math.max(box.ymax, value);
      }
    }
  }
  return Number.isFinite(box.xmin) && Number.isFinite(box.ymin) ? box : undefined;
}
