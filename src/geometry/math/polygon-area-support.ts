/**
 * The line that sweeps over a polygon to measure its painted area.
 *
 * It goes from small to large y and keeps the edges that it meets, from left to right. That order
 * changes only where an edge begins, where one ends and where two cross.
 */
import { clamp } from '#core/lib/clamp';
import { notify } from '#crash_reporter';
import { PriorityQueue } from '#lib/priority-queue';

export interface Point {
  x: number;
  y: number;
}

interface Edge {
  /** From 1, in the order made. */
  id: number;
  pt1: Point;
  pt2: Point;
  /** Where it meets the line. */
  scanlineX: number;
  /** The change of x per unit of y. */
  xSlope: number;
  /** The outline runs along it towards smaller y. */
  isClockwise: boolean;
  /** The edges of larger id whose crossing with this one is queued. */
  skipIntersectionWith: Set<number>;
}

interface Crossing {
  type: 'x';
  y: number;
  edge1: Edge;
  edge2: Edge;
}

type SweepEvent = { type: '+' | '-'; y: number; edge: Edge } | Crossing;

export type EventQueue = PriorityQueue<SweepEvent>;
/** The edges that the line meets, from left to right. */
export type ActiveEdges = Edge[];

/** How far rounding may put an edge on the wrong side of its neighbour without a report. */
const REVERSAL_TOLERANCE = 0.0001;

export function setupEventQueueAndActiveEdges(points: readonly Point[]) {
  const events: EventQueue = new PriorityQueue((a, b) => a.y - b.y);
  for (let k = points.length - 1; k > 0; k--) {
    const edge = makeEdge(points.length - k, points[k], points[k - 1]);
    const [start, end] = getEnds(edge);
    if (start.y === end.y) continue;
    events.queue({ type: '+', y: start.y, edge });
    events.queue({ type: '-', y: end.y, edge });
  }
  return { events, activeEdges: [] as ActiveEdges };
}

function makeEdge(id: number, pt1: Point, pt2: Point): Edge {
  const edge: Edge = {
    id,
    pt1,
    pt2,
    scanlineX: 0,
    xSlope: Number.POSITIVE_INFINITY,
    isClockwise: pt2.y > pt1.y,
    skipIntersectionWith: new Set(),
  };
  const [start, end] = getEnds(edge);
  edge.scanlineX = start.x;
  if (start.y !== end.y) edge.xSlope = (end.x - start.x) / (end.y - start.y);
  return edge;
}

/** The end of smaller y first. */
function getEnds({ pt1, pt2 }: Edge): [Point, Point] {
  return pt1.y < pt2.y ? [pt1, pt2] : [pt2, pt1];
}

export function processEvent(event: SweepEvent, events: EventQueue, active: ActiveEdges) {
  const { y } = event;
  if (event.type === 'x') {
    swapEdges(event, events, active);
  } else if (event.type === '+') {
    const { edge } = event;
    const isRightOfIt = (other: Edge) =>
      other.scanlineX > edge.scanlineX ||
      (other.scanlineX === edge.scanlineX && other.xSlope >= edge.xSlope);
    const found = active.findIndex(isRightOfIt);
    const index = found < 0 ? active.length : found;
    active.splice(index, 0, edge);
    checkForEdgeIntersection(y, events, active[index - 1], edge);
    checkForEdgeIntersection(y, events, edge, active[index + 1]);
  } else {
    const index = active.indexOf(event.edge);
    active.splice(index, 1);
    checkForEdgeIntersection(y, events, active[index - 1], active[index]);
  }
}

function swapEdges({ y, edge1, edge2 }: Crossing, events: EventQueue, active: ActiveEdges) {
  const index = active.indexOf(edge1);
  if (index < 0 || active[index + 1] !== edge2) {
    const [lower, higher] = sortById(edge1, edge2);
    lower.skipIntersectionWith.delete(higher.id);
    return;
  }
  active[index] = edge2;
  active[index + 1] = edge1;
  checkForEdgeIntersection(y, events, active[index - 1], edge2);
  checkForEdgeIntersection(y, events, edge1, active[index + 2]);
}

/** Queues the place where two neighbours cross, once. */
export function checkForEdgeIntersection(
  y: number,
  events: EventQueue,
  left: Edge | undefined,
  right: Edge | undefined,
) {
  if (!left || !right) return;
  const [lower, higher] = sortById(left, right);
  if (lower.skipIntersectionWith.has(higher.id)) return;
  const crossing = _stableYIntersectEdges(y, left, right);
  if (crossing === undefined) return;
  lower.skipIntersectionWith.add(higher.id);
  events.queue({ type: 'x', y: crossing, edge1: left, edge2: right });
}

function sortById(a: Edge, b: Edge): [Edge, Edge] {
  return a.id < b.id ? [a, b] : [b, a];
}

/** The y where two neighbours cross, at or after the line and before either ends. */
export function _stableYIntersectEdges(y: number, left: Edge, right: Edge): number | undefined {
  if (right.scanlineX < left.scanlineX) {
    const metaData = { y, leftEdge: left, rightEdge: right };
    notify('PolygonArea: rightEdge should not be left of leftEdge!', { metaData });
  }
  if (right.xSlope >= left.xSlope) return undefined;
  if (right.scanlineX === left.scanlineX) return y;
  const [, leftEnd] = getEnds(left);
  const [, rightEnd] = getEnds(right);
  const endY = Math.min(leftEnd.y, rightEnd.y);
  if (computeScanlineX(endY, left) < computeScanlineX(endY, right)) return undefined;
  const crossing = _unstableYIntersectEdges(left, right);
  return crossing === undefined ? undefined : clamp(crossing, y, endY);
}

/** The y where the lines through two edges meet. */
export function _unstableYIntersectEdges(a: Edge, b: Edge): number | undefined {
  if (a.xSlope === b.xSlope) return undefined;
  const xOfB = b.pt1.x + b.xSlope * (a.pt1.y - b.pt1.y);
  return a.pt1.y + (xOfB - a.pt1.x) / (a.xSlope - b.xSlope);
}

export function computeScanlineX(y: number, { pt1, pt2 }: Edge): number {
  if (y === pt1.y) return pt1.x;
  if (y === pt2.y) return pt2.x;
  const x = pt1.x + ((pt2.x - pt1.x) * (y - pt1.y)) / (pt2.y - pt1.y);
  return clamp(x, Math.min(pt1.x, pt2.x), Math.max(pt1.x, pt2.x));
}

/** The painted width where the line arrives; the edges learn where they meet it. */
export function measureUpwardEvenOddLength(y: number, active: ActiveEdges): number {
  moveEdges(y, active);
  return measureDownwardEvenOddLength(active);
}

export function measureUpwardNonZeroLength(y: number, active: ActiveEdges): number {
  moveEdges(y, active);
  return measureDownwardNonZeroLength(active);
}

/** Rounding must not change the order of the edges. */
function moveEdges(y: number, active: ActiveEdges) {
  let largestX = Number.NEGATIVE_INFINITY;
  for (const edge of active) {
    const x = computeScanlineX(y, edge);
    if (x < largestX - REVERSAL_TOLERANCE) {
      notify('PolygonArea: scanlineX reversed!', { metaData: { y, edge, largestX, x } });
    }
    largestX = Math.max(largestX, x);
    edge.scanlineX = largestX;
  }
}

/** The painted width where the line leaves. */
export function measureDownwardEvenOddLength(active: ActiveEdges): number {
  let width = 0;
  for (let i = 1; i < active.length; i += 2) width += active[i].scanlineX - active[i - 1].scanlineX;
  return width;
}

export function measureDownwardNonZeroLength(active: ActiveEdges): number {
  let width = 0;
  let winding = 0;
  for (const [index, edge] of active.entries()) {
    if (winding !== 0) width += edge.scanlineX - active[index - 1].scanlineX;
    winding += edge.isClockwise ? 1 : -1;
  }
  return width;
}
