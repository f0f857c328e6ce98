/**
 * Plane geometry on polygons.
 *
 * An outline is walked from point to point and not closed: one that needs its last edge repeats its
 * first point at the end.
 */
import { notify } from '#crash_reporter';
import hypot from './hypot';
import {
  type ActiveEdges,
  measureDownwardEvenOddLength,
  measureDownwardNonZeroLength,
  measureUpwardEvenOddLength,
  measureUpwardNonZeroLength,
  type Point,
  processEvent,
  setupEventQueueAndActiveEdges,
} from './polygon-area-support';

/** Whether a ray from the point meets the outline, a flat list x0, y0, x1, y1 …, an odd number of times. */
export function pointIsWithinEvenOddFill(outline: readonly number[] | undefined, point: Point) {
  let isInside = false;
  forEachCrossing(outline, point, () => {
    isInside = !isInside;
  });
  return isInside;
}

/** Whether the outline winds around the point. */
export function pointIsWithinNonZeroFill(outline: readonly number[] | undefined, point: Point) {
  let winding = 0;
  forEachCrossing(outline, point, (direction) => {
    winding += direction;
  });
  return winding !== 0;
}

/** Calls back for each edge that the ray from the point towards larger x meets. */
function forEachCrossing(
  outline: readonly number[] = [],
  { x, y }: Point,
  onCrossing: (direction: 1 | -1) => void,
) {
  for (let i = 3; i < outline.length; i += 2) {
    const y1 = outline[i - 2];
    const y2 = outline[i];
    if (y < y1 === y < y2) continue;
    const x1 = outline[i - 3];
    const x2 = outline[i - 1];
    if (x < ((x2 - x1) * (y - y1)) / (y2 - y1) + x1) onCrossing(y2 < y1 ? 1 : -1);
  }
}

export function calculatePerimeter(points: readonly Point[]): number {
  return sumOverEdges(points, (a, b) => hypot(a.x - b.x, a.y - b.y));
}

/** The area of a closed outline that does not cross itself. */
export function calculateSimpleArea(points: readonly Point[]): number {
  return Math.abs(sumOverEdges(points, (a, b) => a.x * b.y - a.y * b.x)) / 2;
}

function sumOverEdges(points: readonly Point[], measure: (a: Point, b: Point) => number): number {
  let sum = 0;
  for (let k = 1; k < points.length; k++) sum += measure(points[k - 1], points[k]);
  return sum;
}

/** The area that filling a closed outline paints where it is met an odd number of times. */
export function calculatePaintedEvenOddArea(points: readonly Point[]): number {
  return sweep(points, measureUpwardEvenOddLength, measureDownwardEvenOddLength);
}

/** The area that filling a closed outline paints where it winds around. */
export function calculatePaintedNonZeroArea(points: readonly Point[]): number {
  return sweep(points, measureUpwardNonZeroLength, measureDownwardNonZeroLength);
}

/**
 * Moves a horizontal line over the outline, from each end or crossing of edges to the next. Between
 * two of them the painted width changes evenly, so every strip is a trapezoid.
 */
function sweep(
  points: readonly Point[],
  measureUpward: (y: number, edges: ActiveEdges) => number,
  measureDownward: (edges: ActiveEdges) => number,
): number {
  const first = points[0];
  const last = points.at(-1);
  if (points.length < 4 || first.x !== last?.x || first.y !== last.y) return 0;
  const { events, activeEdges } = setupEventQueueAndActiveEdges(points);
  let prevY = events.peek()?.y ?? 0;
  let prevWidth = 0;
  let area = 0;
  for (let event = events.dequeue(); event; event = events.dequeue()) {
    const { y } = event;
    if (y < prevY) {
      const metaData = { points, y, prevY };
      notify('PolygonArea: scanlineY jumped up vertically', { metaData });
    }
    area += 0.5 * (y - prevY) * (measureUpward(y, activeEdges) + prevWidth);
    processEvent(event, events, activeEdges);
    prevY = y;
    prevWidth = measureDownward(activeEdges);
  }
  return area;
}
