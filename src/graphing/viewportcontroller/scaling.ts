/** Which axis a gesture stretches, and the map in pixel space that it makes. */
import { RT } from '#core/math/recttransformation';
import type { ScaleAxis } from '../grapher';
import { getDistance, type Point, type Projection } from '../projection';

/** In pixels. */
const NEAR_AXIS = 40;
const NEAR_ORIGIN = 50;

/** Where the axes cross, on the paper or off it, and the nearest place on the paper. */
export function getAxisPositions(projection: Projection): { origin: Point; visible: Point } {
  const origin = projection.map_pt({ x: 0, y: 0 });
  return { origin, visible: projection.closestPointOnScreen(origin) };
}

export function isNearOrigin(projection: Projection, pointer: Point): boolean {
  const { origin } = getAxisPositions(projection);
  return (
    Math.abs(pointer.x - origin.x) < NEAR_ORIGIN && Math.abs(pointer.y - origin.y) < NEAR_ORIGIN
  );
}

/** The axis under the pointer, or both; none while the pointer is off the paper. */
export function chooseScaleAxis(projection: Projection, pointer: Point): ScaleAxis {
  if (!projection.coordsAreOnscreen(pointer.x, pointer.y, 0)) return undefined;
  if (isNearYAxis(projection, pointer)) return 'y';
  return isNearXAxis(projection, pointer) ? 'x' : 'both';
}

/** One axis is pinched by two fingers that lie along it. */
export function choosePinchedAxis(projection: Projection, [a, b]: Point[]): ScaleAxis {
  const width = Math.abs(a.x - b.x);
  const height = Math.abs(a.y - b.y);
  const areNear = (isNear: typeof isNearXAxis) => isNear(projection, a) && isNear(projection, b);
  if (height > 3 * width && areNear(isNearYAxis)) return 'y';
  return width > 3 * height && areNear(isNearXAxis) ? 'x' : 'both';
}

function isNearYAxis(projection: Projection, { x }: Point): boolean {
  const { visible } = getAxisPositions(projection);
  return projection.settings.showYAxis && Math.abs(x - visible.x) < NEAR_AXIS;
}

function isNearXAxis(projection: Projection, { y }: Point): boolean {
  const { visible } = getAxisPositions(projection);
  return projection.settings.showXAxis && Math.abs(y - visible.y) < NEAR_AXIS;
}

/** Two fingers span a circle; a single pointer scales about the origin. */
export function getScaling(
  projection: Projection,
  previous: Point[],
  current: Point[],
  axis: ScaleAxis,
): RT | undefined {
  if (previous.length !== current.length || current.length < 1 || current.length > 2) {
    return undefined;
  }
  const { visible } = getAxisPositions(projection);
  const toCircle = ([a, b]: Point[]) =>
    b
      ? { center: { x: (a.x + b.x) / 2, y: (a.y + b.y) / 2 }, radius: getDistance(a, b) / 2 }
      : { center: visible, radius: getDistance(a, visible) };
  const from = toCircle(previous);
  const to = toCircle(current);
  return getAxisScaling(from.center, to.radius / from.radius, axis).translate(
    from.center,
    to.center,
  );
}

/** Scales about a point, along one axis when one is chosen. */
export function getAxisScaling(center: Point, factor: number, axis: ScaleAxis): RT {
  return RT.scaleAtPoint(center, axis === 'y' ? 1 : factor, axis === 'x' ? 1 : factor);
}
