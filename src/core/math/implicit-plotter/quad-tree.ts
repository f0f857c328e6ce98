/** Divides the view into cells that are small enough for the zeros in them to be nearly straight. */
import { pointToSegment } from '../distance';
import type { SamplingRegion } from '../plotter/domain';
import {
  edgePoint,
  findCrossing,
  type ImplicitPoint,
  isOutside,
  isPositive,
  type Surface,
  sampleAt,
  sampleMiddle,
} from './points';

/** Corners and children go clockwise from the top left. */
export interface QuadCell {
  depth: number;
  vertices: Four<ImplicitPoint>;
  children?: Four<QuadCell>;
  /** Only of cells without children. */
  center?: ImplicitPoint;
}
type Four<Item> = [topLeft: Item, topRight: Item, bottomRight: Item, bottomLeft: Item];

export interface QuadTree {
  root: QuadCell;
  /** False when the cells ran out before they were all small enough. */
  resolved: boolean;
}

const leastDepth = 5;
const mostLeaves = 2 ** 14;
/** In tolerances. */
const smallestSplit = 10;
/** Of an edge. */
const tinyStep = 1e-4;
/** How far the two slopes of an edge may differ, as a share of the values. */
const bend = 0.125;

export function buildQuadTree(
  fn: Surface,
  domain: SamplingRegion,
  { xmin, xmax, ymin, ymax }: SamplingRegion,
): QuadTree {
  const root: QuadCell = {
    depth: 0,
    vertices: [
      sampleAt(fn, xmin, ymax),
      sampleAt(fn, xmax, ymax),
      sampleAt(fn, xmax, ymin),
      sampleAt(fn, xmin, ymin),
    ],
  };
  let leaves = 1;
  let cells = [root];
  while (cells.length > 0 && leaves < mostLeaves) {
    const next: QuadCell[] = [];
    // Level by level, so that the cells that are left at the end are the smallest.
    while (cells.length > 0 && leaves < mostLeaves) {
      const cell = cells.pop()!;
      cell.center = centerOfLeaf(cell, fn, domain);
      if (cell.center) continue;
      cell.children = split(cell, fn);
      next.push(...cell.children);
      leaves += 3;
    }
    cells = [...cells, ...next];
  }
  for (const cell of cells) cell.center = centerPoint(cell.vertices, fn, domain);
  return { root, resolved: leaves < mostLeaves };
}

function split({ depth, vertices }: QuadCell, fn: Surface): Four<QuadCell> {
  const [topLeft, topRight, bottomRight, bottomLeft] = vertices;
  const top = sampleMiddle(fn, topLeft, topRight);
  const right = sampleMiddle(fn, topRight, bottomRight);
  const bottom = sampleMiddle(fn, bottomRight, bottomLeft);
  const left = sampleMiddle(fn, bottomLeft, topLeft);
  const center = sampleMiddle(fn, topLeft, bottomRight);
  return [
    { depth: depth + 1, vertices: [topLeft, top, center, left] },
    { depth: depth + 1, vertices: [top, topRight, right, center] },
    { depth: depth + 1, vertices: [center, right, bottomRight, bottom] },
    { depth: depth + 1, vertices: [left, center, bottom, bottomLeft] },
  ];
}

/** Undefined for a cell that has to be split. */
function centerOfLeaf(
  { depth, vertices }: QuadCell,
  fn: Surface,
  domain: SamplingRegion,
): ImplicitPoint | undefined {
  if (depth < leastDepth) return undefined;
  const [topLeft, , bottomRight] = vertices;
  const isSmall =
    bottomRight[0] - topLeft[0] < smallestSplit * domain.xtolerance ||
    topLeft[1] - bottomRight[1] < smallestSplit * domain.ytolerance;
  if (isSmall || isOutside(topLeft, domain) || isOutside(bottomRight, domain)) {
    return centerPoint(vertices, fn, domain);
  }
  const holes = vertices.filter((corner) => Number.isNaN(corner[2])).length;
  if (holes > 0 && holes < 4) return undefined;
  const center = centerPoint(vertices, fn, domain);
  return holes === 4 || isFine(vertices, center, fn, domain) ? center : undefined;
}

/** Whether values along the edges and zeros inside the cell run straight enough. */
function isFine(
  vertices: Four<ImplicitPoint>,
  center: ImplicitPoint,
  fn: Surface,
  domain: SamplingRegion,
): boolean {
  const middles: ImplicitPoint[] = [];
  for (let index = 0; index < 4; index++) {
    const a = vertices[index];
    const b = vertices[(index + 1) % 4];
    const middle = edgePoint(a, b, fn, domain);
    if (edgeBends(a, middle, fn) || edgeBends(b, middle, fn)) return false;
    middles.push(middle);
  }
  for (let index = 0; index < 4; index++) {
    const middle = middles[index];
    if (contourBends(vertices[index], middle, center, fn, domain)) return false;
    if (contourBends(middle, vertices[(index + 1) % 4], center, fn, domain)) return false;
  }
  return true;
}

function centerPoint(
  [topLeft, topRight, bottomRight, bottomLeft]: Four<ImplicitPoint>,
  fn: Surface,
  domain: SamplingRegion,
): ImplicitPoint {
  return (
    findHiddenSign(topLeft, bottomRight, fn, domain) ??
    findHiddenSign(topRight, bottomLeft, fn, domain) ??
    sampleMiddle(fn, topLeft, bottomRight)
  );
}

/** Where a diagonal has another sign than its ends: a small region may show only there. */
function findHiddenSign(
  a: ImplicitPoint,
  b: ImplicitPoint,
  fn: Surface,
  domain: SamplingRegion,
): ImplicitPoint | undefined {
  if (isPositive(a) !== isPositive(b)) return undefined;
  const point = edgePoint(a, b, fn, domain);
  return isPositive(point) === isPositive(a) ? undefined : point;
}

/** Compares the slope at a toward b as a parabola through both has it with that of a tiny step. */
function edgeBends(a: ImplicitPoint, b: ImplicitPoint, fn: Surface): boolean {
  const [ax, ay, az] = a;
  const [bx, by, bz] = b;
  if (Number.isNaN(az) || Number.isNaN(bz)) return isPositive(a) || isPositive(b);
  const slopeOfParabola = 4 * fn((ax + bx) / 2, (ay + by) / 2) - bz - 3 * az;
  const slope = (fn(ax + tinyStep * (bx - ax), ay + tinyStep * (by - ay)) - az) / tinyStep;
  return Math.abs(slopeOfParabola - slope) > bend * Math.max(Math.abs(az), Math.abs(bz));
}

/** Whether the line of zeros through a triangle strays from a straight one by more than a tolerance. */
function contourBends(
  a: ImplicitPoint,
  b: ImplicitPoint,
  c: ImplicitPoint,
  fn: Surface,
  domain: SamplingRegion,
): boolean {
  const signA = isPositive(a);
  const signB = isPositive(b);
  const signC = isPositive(c);
  if (signA === signB && signB === signC) return false;
  // Two points on one side of the line and one on the other.
  const [p, q, other] = signA === signB ? [a, b, c] : signB === signC ? [b, c, a] : [c, a, b];
  const middle = sampleMiddle(fn, p, q);
  if (isPositive(middle) !== isPositive(p)) return true;
  const start = findCrossing(p, other, fn, domain);
  const end = findCrossing(q, other, fn, domain);
  const between = findCrossing(middle, other, fn, domain);
  // Scaled so that both tolerances become their product.
  const { xtolerance, ytolerance } = domain;
  const stray = pointToSegment(
    between.x * ytolerance,
    between.y * xtolerance,
    start.x * ytolerance,
    start.y * xtolerance,
    end.x * ytolerance,
    end.y * xtolerance,
  );
  return stray > xtolerance * ytolerance;
}
