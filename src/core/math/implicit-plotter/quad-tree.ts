/** Divides the view into cells that are small enough for the zeros in them to be nearly straight. */
import { pointToSegment } from '../distance';
import type { SamplingRegion } from '../plotter/domain';
import { type Edges, findCrossings, findEdgePoints } from './edges';
import { type Sample, Samples, type Surface } from './samples';

/** Corners and children go clockwise from the top left. */
export interface QuadCell {
  depth: number;
  vertices: Four<Sample>;
  children?: Four<QuadCell>;
  /** Only of cells without children. */
  center?: Sample;
}
type Four<Item> = [topLeft: Item, topRight: Item, bottomRight: Item, bottomLeft: Item];

export interface QuadTree {
  root: QuadCell;
  /** False when the cells ran out before they were all small enough. */
  resolved: boolean;
}

const leastDepth = 5;
const mostLeaves = 2 ** 14;
/** How many cells are judged together. */
const batchSize = 256;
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
  const survey = new Survey(fn, domain);
  const root: QuadCell = {
    depth: 0,
    vertices: [
      [xmin, ymax, fn(xmin, ymax)],
      [xmax, ymax, fn(xmax, ymax)],
      [xmax, ymin, fn(xmax, ymin)],
      [xmin, ymin, fn(xmin, ymin)],
    ],
  };
  let leaves = 1;
  let cells = [root];
  while (cells.length > 0 && leaves < mostLeaves) {
    const next: QuadCell[] = [];
    // Level by level, so that the cells that are left at the end are the smallest.
    while (cells.length > 0 && leaves < mostLeaves) {
      const coarse = findCoarse(cells.splice(-batchSize).reverse(), samples);
      const divided = coarse.splice(0, Math.ceil((mostLeaves - leaves) / 3));
      split(divided, samples);
      leaves += 3 * divided.length;
      cells.push(...coarse);
      for (const { children } of divided) next.push(...children!);
    }
    cells = [...cells, ...next];
  }
  findCenters(cells, samples);
  return { root, resolved: leaves < mostLeaves };
}

function split(cells: readonly QuadCell[], samples: Samples): void {
  const edges: Sample[] = [];
  for (const { vertices } of cells) {
    const [topLeft, topRight, bottomRight, bottomLeft] = vertices;
    edges.push(topLeft, topRight, topRight, bottomRight, bottomRight, bottomLeft);
    edges.push(bottomLeft, topLeft, topLeft, bottomRight);
  }
  const middles = survey.sampleMiddles(edges);
  for (const [index, cell] of cells.entries()) {
    const [topLeft, topRight, bottomRight, bottomLeft] = cell.vertices;
    const [top, right, bottom, left, center] = middles.slice(5 * index, 5 * index + 5);
    const depth = cell.depth + 1;
    cell.children = [
      { depth, vertices: [topLeft, top, center, left] },
      { depth, vertices: [top, topRight, right, center] },
      { depth, vertices: [center, right, bottomRight, bottom] },
      { depth, vertices: [left, center, bottom, bottomLeft] },
    ];
  }
}

/** The cells that have to be split. The others get their centres. */
function findCoarse(cells: readonly QuadCell[], samples: Samples): QuadCell[] {
  const coarse = new Set<QuadCell>();
  const doubtful: QuadCell[] = [];
  for (const cell of cells) {
    const isCoarse = judgeByCorners(cell, survey.domain);
    if (isCoarse) coarse.add(cell);
    else if (isCoarse === undefined) doubtful.push(cell);
  }
  findCenters(
    cells.filter((cell) => !coarse.has(cell)),
    survey,
  );
  for (const cell of findBent(doubtful, samples)) coarse.add(cell);
  return cells.filter((cell) => coarse.has(cell));
}

/** Whether a cell has to be split; undefined where its corners do not tell. */
function judgeByCorners(
  { depth, vertices }: QuadCell,
  domain: SamplingRegion,
): boolean | undefined {
  if (depth < leastDepth) return true;
  const [topLeft, , bottomRight] = vertices;
  const isSmall =
    bottomRight[0] - topLeft[0] < smallestSplit * domain.xtolerance ||
    topLeft[1] - bottomRight[1] < smallestSplit * domain.ytolerance;
  if (isSmall || isOutside(topLeft, domain) || isOutside(bottomRight, domain)) return false;
  const holes = vertices.filter((corner) => Number.isNaN(corner[2])).length;
  return holes === 0 ? undefined : holes < 4;
}

/**
 * The centre is the middle, unless a diagonal has another sign than its ends: a small region may show only
 * there.
 */
function findCenters(cells: readonly QuadCell[], samples: Samples): void {
  const diagonals: Sample[] = [];
  const falling: Sample[] = [];
  for (const { vertices } of cells) {
    const [topLeft, topRight, bottomRight, bottomLeft] = vertices;
    diagonals.push(topLeft, bottomRight, topRight, bottomLeft);
    falling.push(topLeft, bottomRight);
  }
  const points = survey.findEdgePoints(diagonals);
  const middles = survey.sampleMiddles(falling);
  const isHidden = (diagonal: number) => {
    const sign = isPositive(points[diagonal]);
    return [0, 1].every((end) => isPositive(diagonals[2 * diagonal + end]) !== sign);
  };
  for (const [index, cell] of cells.entries()) {
    const hidden = [2 * index, 2 * index + 1].find(isHidden);
    cell.center = hidden === undefined ? middles[index] : points[hidden];
  }
}

/** The cells in which the values along an edge, or a line of zeros, do not run straight enough. */
function findBent(cells: readonly QuadCell[], samples: Samples): ReadonlySet<QuadCell> {
  const sides: Sample[] = [];
  for (const { vertices } of cells) {
    const [topLeft, topRight, bottomRight, bottomLeft] = vertices;
    sides.push(topLeft, topRight, topRight, bottomRight);
    sides.push(bottomRight, bottomLeft, bottomLeft, topLeft);
  }
  const middles = survey.findEdgePoints(sides);
  /** From the corners to the points between them: eight for each cell. */
  const halves: Sample[] = [];
  for (const [index, corner] of sides.entries()) halves.push(corner, middles[index >> 1]);

  const bent = new Set<QuadCell>();
  for (const [index, isBent] of findBentEdges(halves, samples).entries()) {
    if (isBent) bent.add(cells[index >> 3]);
  }
  const triangles: Triangle[] = [];
  const owners: QuadCell[] = [];
  for (let index = 0; index < halves.length; index += 2) {
    const cell = cells[index >> 4];
    const triangle = !bent.has(cell) && cutCorner(halves[index], halves[index + 1], cell.center!);
    if (!triangle) continue;
    triangles.push(triangle);
    owners.push(cell);
  }
  for (const [index, isBent] of findBentContours(triangles, samples).entries()) {
    if (isBent) bent.add(owners[index]);
  }
  return bent;
}

/** Compares the slope at the first end as a parabola through both has it with that of a tiny step. */
function findBentEdges(edges: Edges, samples: Samples): boolean[] {
  for (let index = 0; index < edges.length; index += 2) {
    const a = edges[index];
    const b = edges[index + 1];
    probes.addMiddle(a, b);
    probes.add(a[0] + tinyStep * (b[0] - a[0]), a[1] + tinyStep * (b[1] - a[1]));
  }
  probes.evaluate();
  const answers: boolean[] = [];
  for (let index = 0; index < edges.length; index += 2) {
    const az = edges[index][2];
    const bz = edges[index + 1][2];
    const slopeOfParabola = 4 * probes.values[index] - bz - 3 * az;
    const slope = (probes.values[index + 1] - az) / tinyStep;
    const isBent =
      Number.isNaN(az) || Number.isNaN(bz)
        ? az > 0 || bz > 0
        : Math.abs(slopeOfParabola - slope) > bend * Math.max(Math.abs(az), Math.abs(bz));
    answers.push(isBent);
  }
  return answers;
}

/** Two points on one side of a line of zeros and one on the other. */
type Triangle = [p: Sample, q: Sample, other: Sample];

function cutCorner(a: Sample, b: Sample, c: Sample): Triangle | undefined {
  const [signA, signB, signC] = [a, b, c].map(isPositive);
  if (signA === signB) return signB === signC ? undefined : [a, b, c];
  return signB === signC ? [b, c, a] : [c, a, b];
}

/** Whether the line of zeros through each triangle strays from a straight one by more than a tolerance. */
function findBentContours(triangles: readonly Triangle[], samples: Samples): boolean[] {
  const pairs: Sample[] = [];
  for (const [p, q] of triangles) pairs.push(p, q);
  const middles = survey.sampleMiddles(pairs);
  const edges: Sample[] = [];
  for (const [index, [p, q, other]] of triangles.entries()) {
    edges.push(p, other, q, other, middles[index], other);
  }
  const crossings = survey.findCrossings(edges);
  const { xtolerance, ytolerance } = survey.domain;
  return triangles.map(([p], index) => {
    // The line crosses the side between the two twice.
    if (isPositive(middles[index]) !== isPositive(p)) return true;
    const [start, end, between] = crossings.slice(3 * index, 3 * index + 3);
    // Scaled so that both tolerances become their product.
    const stray = pointToSegment(
      between.x * ytolerance,
      between.y * xtolerance,
      start.x * ytolerance,
      start.y * xtolerance,
      end.x * ytolerance,
      end.y * xtolerance,
    );
    return stray > xtolerance * ytolerance;
  });
}
