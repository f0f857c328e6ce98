/** How far the pointer is from a branch of a graph, in pixels. */
import { clamp } from '#core/lib/clamp';
import type { Polyline, SketchBranch } from '#core/math/sketch-branch';
import { GraphMode } from '#core/types/graphmode';
import { pointIsWithinNonZeroFill } from '#geometry/math/polygon';
import type { GraphSketch } from '../graphsketch';
import type { Point, Projection } from '../projection';

interface BranchDistance {
  /** In graph units. */
  closestPoint: Point;
  minDistance: number;
  /** To the nearest point on the other side of the pointer; infinite when the curve ends there. */
  secondDistance: number;
}

/** These react to the pointer only when they can be clicked. */
const clickableCurves: ReadonlySet<GraphMode> = new Set([
  GraphMode.PARAMETRIC,
  GraphMode.POLAR,
  GraphMode.IMPLICIT,
]);

/** The first of the nearest; its distance is infinite when no branch reacts to the pointer. */
export function findClosestBranch(
  { branches }: GraphSketch,
  mathPt: Point,
  projection: Projection,
  isClickable: boolean,
): { branch: number; distance: number } {
  const distances = branches.map((branch) =>
    calculateDistanceFromBranch(branch, mathPt, projection, isClickable),
  );
  const distance = Math.min(...distances);
  return { branch: distances.indexOf(distance), distance };
}

function calculateDistanceFromBranch(
  branch: SketchBranch,
  mathPt: Point,
  projection: Projection,
  isClickable: boolean,
): number {
  if (isClickable && branch.graphMode === GraphMode.POLYGONFILL) {
    const outlines = (branch.segments ?? []) as Polyline[];
    const isInside = outlines.some((outline) =>
      // Filling joins the last point to the first.
      pointIsWithinNonZeroFill([...outline, outline[0], outline[1]], mathPt),
    );
    return isInside ? 0 : Number.POSITIVE_INFINITY;
  }
  const info = getBranchesDistanceInfo(branch, mathPt, projection, isClickable);
  return info?.minDistance ?? Number.POSITIVE_INFINITY;
}

export function getBranchesDistanceInfo(
  { graphMode, segments = [] }: SketchBranch,
  mathPt: Point,
  projection: Projection,
  isClickable: boolean,
): BranchDistance | undefined {
  const { sx, sy } = getPixelsPerUnit(projection);
  switch (graphMode) {
    case GraphMode.Y:
      return measure(segments as Polyline[], mathPt, sx, sy);
    case GraphMode.X: {
      // Its pairs have y first.
      const found = measure(segments as Polyline[], { x: mathPt.y, y: mathPt.x }, sy, sx);
      if (!found) return undefined;
      const { x, y } = found.closestPoint;
      return { ...found, closestPoint: { x: y, y: x } };
    }
    default:
      if (!isClickable || !clickableCurves.has(graphMode)) return undefined;
      return measure(
        graphMode === GraphMode.POLAR
          ? toPlane(segments as Polyline[], projection)
          : (segments as Polyline[]),
        mathPt,
        sx,
        sy,
      );
  }
}

export function getPixelsPerUnit({ mathToPixels }: Projection): { sx: number; sy: number } {
  return { sx: mathToPixels.sx, sy: -mathToPixels.sy };
}

/** Polar curves have pairs of an angle, in the unit of the graph, and a radius. */
function toPlane(segments: Polyline[], { settings }: Projection): Polyline[] {
  const unit = settings.degreeMode ? Math.PI / 180 : 1;
  return segments.map((segment) => {
    const points: Polyline = [];
    for (let i = 1; i < segment.length; i += 2) {
      const angle = segment[i - 1] * unit;
      points.push(segment[i] * Math.cos(angle), segment[i] * Math.sin(angle));
    }
    return points;
  });
}

/**
 * Finds the nearest point of the curve on each side of the pointer. This runs over every span of
 * every curve whenever the pointer moves, so it calls nothing and makes nothing.
 */
function measure(
  segments: Polyline[],
  pointer: Point,
  sx: number,
  sy: number,
): BranchDistance | undefined {
  // Squared distances, and the points as pixels from the pointer.
  let before = Number.POSITIVE_INFINITY;
  let beforeX = 0;
  let beforeY = 0;
  let after = Number.POSITIVE_INFINITY;
  let afterX = 0;
  let afterY = 0;
  for (const segment of segments) {
    let startX = (segment[0] - pointer.x) * sx;
    let startY = (segment[1] - pointer.y) * sy;
    for (let i = 3; i < segment.length; i += 2) {
      const endX = (segment[i - 1] - pointer.x) * sx;
      const endY = (segment[i] - pointer.y) * sy;
      const spanX = endX - startX;
      const spanY = endY - startY;
      const length = spanX * spanX + spanY * spanY;
      const projected = length > 0 ? -(startX * spanX + startY * spanY) / length : 0;
      const part = clamp(projected, 0, 1);
      const x = startX + part * spanX;
      const y = startY + part * spanY;
      const distance = x * x + y * y;
      if (x < 0) {
        if (distance < before) {
          before = distance;
          beforeX = x;
          beforeY = y;
        }
      } else if (distance < after) {
        after = distance;
        afterX = x;
        afterY = y;
      }
      startX = endX;
      startY = endY;
    }
  }
  const nearest = Math.min(before, after);
  if (nearest === Number.POSITIVE_INFINITY) return undefined;
  const [x, y] = before < after ? [beforeX, beforeY] : [afterX, afterY];
  return {
    closestPoint: { x: x / sx + pointer.x, y: y / sy + pointer.y },
    minDistance: Math.sqrt(nearest),
    secondDistance: Math.sqrt(Math.max(before, after)),
  };
}
