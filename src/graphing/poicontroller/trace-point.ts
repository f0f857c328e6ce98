/** The point of a curve that a trace shows for a place of the pointer. */
import { hypot } from '#core/math/distance';
import type { SketchBranch } from '#core/math/sketch-branch';
import { GraphMode } from '#core/types/graphmode';
import { shortestDecimalBetween } from '#lib/rounding';
import type { Point, Projection } from '../projection';
import { getBranchesDistanceInfo, getPixelsPerUnit } from './branch-distance';

type Func = (value: number) => number;

/** How far beside a hole the function is asked for its value. */
const HOLE_RADIUS = 1e-11;

/** Its coordinates are true values of the function, at a number that is as short as the pixels allow. */
export function getBranchesTracePoint(
  branch: SketchBranch,
  mathPt: Point,
  projection: Projection,
): Point | undefined {
  const fn = branch.compiled?.fn;
  const info = getBranchesDistanceInfo(branch, mathPt, projection, false);
  if (!fn || !info) return undefined;
  const { sx, sy } = getPixelsPerUnit(projection);
  const { closestPoint, minDistance, secondDistance } = info;
  // Along a smooth stretch both sides are equally far and the trace keeps up with the pointer.
  // Where the curve turns away, its nearest point holds the trace.
  const share = (minDistance / secondDistance) ** 2;
  const axis = branch.graphMode === GraphMode.X ? 'y' : 'x';
  const wanted = closestPoint[axis] * (1 - share) + mathPt[axis] * share;
  const value = shorten(fn, wanted, 1 / (2 * sx), 1 / (2 * sy));
  const result = fillHole(fn, value, sx, sy, mathPt.x, mathPt.y);
  return axis === 'x' ? { x: value, y: result } : { x: result, y: value };
}

/** A short number near the value for which the curve moves by half a pixel at most. */
function shorten(fn: Func, value: number, halfPixelX: number, halfPixelY: number): number {
  const result = fn(value);
  const getReach = (neighbor: number) => {
    const reach = halfPixelX * Math.min(1, halfPixelY / Math.abs(fn(neighbor) - result));
    return Number.isFinite(reach) ? reach : halfPixelX;
  };
  return shortestDecimalBetween(
    value - getReach(value - halfPixelX),
    value + getReach(value + halfPixelX),
  );
}

/** The value of the function, or in a hole that beside it which is nearer to the pointer. */
export function fillHole(
  fn: Func,
  t: number,
  sx: number,
  sy: number,
  px: number,
  py: number,
): number {
  const value = fn(t);
  if (Number.isFinite(value)) return value;
  const [left, right] = [t - HOLE_RADIUS, t + HOLE_RADIUS];
  const [leftValue, rightValue] = [fn(left), fn(right)];
  if (Number.isNaN(leftValue)) return rightValue;
  if (Number.isNaN(rightValue)) return leftValue;
  const leftDistance = hypot((left - px) * sx, (leftValue - py) * sy);
  const rightDistance = hypot((right - px) * sx, (rightValue - py) * sy);
  return leftDistance < rightDistance ? leftValue : rightValue;
}
