/**
 * From the samples of a curve to what the canvas is given: positions in pixels, cut off just
 * outside the paper, and the outlines of shaded regions.
 *
 * Points travel as flat lists: x0, y0, x1, y1 …
 */
import type { ViewportState } from '#core/graphing-calc/json/state';
import { clamp } from '#core/lib/clamp';
import { GraphMode } from '#core/types/graphmode';
import type { Screen } from './screen';

/** In pixels: beyond any paper, while differences and products still are numbers. */
const FAR = 1e100;

/** Borders to cut at, named after the fields of the rectangle. They can be combined. */
export const Edge = {
  TOP: 1,
  BOTTOM: 2,
  LEFT: 4,
  RIGHT: 8,
  ALL: 15,
  X: 12,
  Y: 3,
} as const;

/** How the pairs of a segment are read. For inequalities, radii below 0 count as 0. */
export const ClippingGraphType = {
  POLAR_RADIAN_EQUALITY: 1,
  POLAR_RADIAN_INEQUALITY: 2,
  POLAR_DEGREE_EQUALITY: 3,
  POLAR_DEGREE_INEQUALITY: 4,
  Y_EQUALS: 5,
  X_EQUALS: 6,
} as const;
export type ClippingGraphType = (typeof ClippingGraphType)[keyof typeof ClippingGraphType];

/** None for branches that are no curves. */
export function getClippingGraphType(
  mode: GraphMode,
  isInequality: boolean,
  { degreeMode }: { degreeMode: boolean },
): ClippingGraphType | undefined {
  switch (mode) {
    case GraphMode.X:
      return ClippingGraphType.X_EQUALS;
    case GraphMode.Y:
    case GraphMode.PARAMETRIC:
    case GraphMode.IMPLICIT:
      return ClippingGraphType.Y_EQUALS;
    case GraphMode.POLAR:
      if (degreeMode) {
        return isInequality
          ? ClippingGraphType.POLAR_DEGREE_INEQUALITY
          : ClippingGraphType.POLAR_DEGREE_EQUALITY;
      }
      return isInequality
        ? ClippingGraphType.POLAR_RADIAN_INEQUALITY
        : ClippingGraphType.POLAR_RADIAN_EQUALITY;
    default:
      return undefined;
  }
}

/** Half a pixel less than the projection gives, so that half numbers are the middle of a pixel. */
export function mapSegmentToCanvas(
  segment: readonly number[],
  { xmin, xmax, ymin, ymax }: ViewportState,
  { width, height }: Screen,
  type: ClippingGraphType | undefined,
): number[] {
  if (type === undefined) return [];
  const scaleX = width / (xmax - xmin);
  const scaleY = -height / (ymax - ymin);
  const shiftX = -0.5;
  const shiftY = height - 0.5;
  const pixels = new Array<number>(segment.length);
  if (type === ClippingGraphType.Y_EQUALS || type === ClippingGraphType.X_EQUALS) {
    const first = type === ClippingGraphType.Y_EQUALS ? 0 : 1;
    for (let i = 0; i < segment.length; i += 2) {
      pixels[i] = (segment[i + first] - xmin) * scaleX + shiftX;
      pixels[i + 1] = (segment[i + 1 - first] - ymin) * scaleY + shiftY;
    }
    return pixels;
  }
  const isInRadians =
    type === ClippingGraphType.POLAR_RADIAN_EQUALITY ||
    type === ClippingGraphType.POLAR_RADIAN_INEQUALITY;
  const hasNegativeRadii =
    type === ClippingGraphType.POLAR_RADIAN_EQUALITY ||
    type === ClippingGraphType.POLAR_DEGREE_EQUALITY;
  for (let i = 0; i < segment.length; i += 2) {
    const angle = isInRadians ? segment[i] : (segment[i] * Math.PI) / 180;
    const radius = hasNegativeRadii ? segment[i + 1] : Math.max(0, segment[i + 1]);
    pixels[i] = (radius * Math.cos(angle) - xmin) * scaleX + shiftX;
    pixels[i + 1] = (radius * Math.sin(angle) - ymin) * scaleY + shiftY;
  }
  return pixels;
}

/**
 * Cuts a polyline (open) or a polygon at one edge, given by its place on the x axis (0) or the y
 * axis (1). Points on the edge itself stay.
 */
function clipFillEdge(
  points: readonly number[],
  axis: 0 | 1,
  edge: number,
  keeps: 'above' | 'below',
  isOpen: boolean,
): number[] {
  const { length } = points;
  if (length === 0) return [];
  const sign = keeps === 'above' ? 1 : -1;
  const signedEdge = sign * edge;
  // Each point may bring a crossing along. Filling a list is much faster than growing it.
  const clipped = new Array<number>(2 * length);
  let size = 0;
  let previous = isOpen ? 0 : length - 2;
  let wasInside = sign * points[previous + axis] >= signedEdge;
  if (isOpen && wasInside) {
    clipped[size++] = points[0];
    clipped[size++] = points[1];
  }
  for (let i = isOpen ? 2 : 0; i < length; i += 2) {
    const isInside = sign * points[i + axis] >= signedEdge;
    if (isInside !== wasInside) {
      const inside = isInside ? i : previous;
      const outside = isInside ? previous : i;
      const along = points[inside + axis];
      const across = points[inside + 1 - axis];
      const crossing =
        across +
        ((points[outside + 1 - axis] - across) * (edge - along)) / (points[outside + axis] - along);
      clipped[size + axis] = edge;
      clipped[size + 1 - axis] = crossing;
      size += 2;
    }
    if (isInside) {
      clipped[size++] = points[i];
      clipped[size++] = points[i + 1];
    }
    previous = i;
    wasInside = isInside;
  }
  clipped.length = size;
  return clipped;
}

/**
 * Cuts at several edges. Where a polyline leaves the rectangle and comes back, a stretch along the
 * border joins its parts.
 */
export function clipFillEdges(
  points: readonly number[],
  { xmin, xmax, ymin, ymax }: ViewportState,
  edges: number,
  isOpen: boolean,
): number[] {
  // Most curves cross few edges or none, and one look at the points tells which.
  let crossed = 0;
  let isTame = true;
  for (let i = 0; i < points.length; i += 2) {
    const x = points[i];
    const y = points[i + 1];
    if (x < xmin) crossed |= Edge.LEFT;
    else if (x > xmax) crossed |= Edge.RIGHT;
    if (y < ymin) crossed |= Edge.BOTTOM;
    else if (y > ymax) crossed |= Edge.TOP;
    if (!(Math.abs(x) <= FAR && Math.abs(y) <= FAR)) isTame = false;
  }
  const toCut = edges & crossed;
  let clipped = isTame ? points.slice() : tame(points);
  if (toCut & Edge.LEFT) clipped = clipFillEdge(clipped, 0, xmin, 'above', isOpen);
  if (toCut & Edge.BOTTOM) clipped = clipFillEdge(clipped, 1, ymin, 'above', isOpen);
  if (toCut & Edge.RIGHT) clipped = clipFillEdge(clipped, 0, xmax, 'below', isOpen);
  if (toCut & Edge.TOP) clipped = clipFillEdge(clipped, 1, ymax, 'below', isOpen);
  return clipped;
}

/** The paper with a margin around it, to cut at. */
export function getSurroundings({ width, height }: Screen, margin: number): ViewportState {
  return { xmin: -margin, xmax: width + margin, ymin: -margin, ymax: height + margin };
}

/** Cuts a polyline off outside the rectangle. */
export function clipStrokeEdges(points: readonly number[], rectangle: ViewportState): number[] {
  return clipFillEdges(points, rectangle, Edge.ALL, true);
}

/** Cuts a polygon off outside the rectangle. */
export function clipAllFillEdges(points: readonly number[], rectangle: ViewportState): number[] {
  return clipFillEdges(points, rectangle, Edge.ALL, false);
}

/** Points without a place are left out, and their neighbours joined. Endless borders end far away. */
function tame(points: readonly number[]): number[] {
  const tamed: number[] = [];
  for (let i = 0; i < points.length; i += 2) {
    const x = points[i];
    const y = points[i + 1];
    if (!Number.isNaN(x) && !Number.isNaN(y)) tamed.push(clamp(x, -FAR, FAR), clamp(y, -FAR, FAR));
  }
  return tamed;
}

/** The region between a curve and a straight bound of its dependent coordinate. */
export function computeCartesianFill(segment: readonly number[], bound: number): number[][] {
  return [[...segment, segment[segment.length - 2], bound, segment[0], bound]];
}

/**
 * The regions between a polar curve and the circle of a radius, or the origin when that is 0. Each
 * covers less than one turn.
 */
export function computePolarFill(
  segment: readonly number[],
  radius: number,
  turn: number,
): number[][] {
  if (segment.length === 0) return [];
  const outlines: number[][] = [[]];
  let limit = segment[0] + turn;
  for (let i = 0; i < segment.length; i += 2) {
    const angle = segment[i];
    if (angle >= limit) {
      const previousAngle = segment[i - 2];
      outlines.push([previousAngle, Math.max(0, segment[i - 1])]);
      limit = previousAngle + turn * (Math.floor((angle - previousAngle) / turn) + 1);
    }
    outlines[outlines.length - 1].push(angle, Math.max(0, segment[i + 1]));
  }
  for (const outline of outlines) closePolarOutline(outline, radius, turn);
  return outlines;
}

function closePolarOutline(outline: number[], radius: number, turn: number) {
  if (radius === 0) {
    outline.push(0, 0);
    return;
  }
  const firstAngle = outline[0];
  const lastAngle = outline[outline.length - 2];
  for (let angle = lastAngle; angle > firstAngle && angle < Infinity; angle -= turn / 16) {
    outline.push(angle, radius);
  }
  outline.push(firstAngle, radius);
}
