/**
 * What the pointer can tell: not a point of the graph but all those under its pixel. Of them the one
 * with the shortest numbers is written, so that their length follows the zoom.
 */
import { numberToDecimalString } from '#core/lib/number-to-latex';
import type { Point, Projection } from '#graphing/projection';
import { shortestDecimalBetween } from '#lib/rounding';

export type Range = readonly [from: number, to: number];

/** Beyond the edge of the paper, its nearest point counts. The radius is in pixels. */
export function getPixelWindow(
  screenPt: Point,
  projection: Projection,
  radius = 0.5,
): { x: Range; y: Range } {
  const { x, y } = projection.closestPointOnScreen(screenPt);
  const { left, right, top, bottom } = projection.pixelsToMath.mapRect({
    left: x - radius,
    right: x + radius,
    top: y - radius,
    bottom: y + radius,
  });
  return { x: [left, right], y: [top, bottom] };
}

export function writeNumberBetween([from, to]: Range): string {
  return numberToDecimalString(shortestDecimalBetween(from, to));
}
