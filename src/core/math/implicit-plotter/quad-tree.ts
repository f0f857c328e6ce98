/** Divides the view into cells that are small enough for the zeros in them to be nearly straight. */
import { pointToSegment } from '../distance';
import type { SamplingRegion } from '../plotter/domain';
import { addEdgePoints, type Edges, findCrossings } from './edges';
import { type Sample, Samples, type Surface } from './samples';
import { replaceIfSlow } from './slow';

/** Corners and children go clockwise from the top left. */
export interface QuadCell {
  depth: number;
  vertices: Four<Sample>;
  children: Four<QuadCell> | undefined;
  /** Only cells without children need it. */
  center: Sample | undefined;
}
type Four<Item> = [topLeft: Item, topRight: Item, bottomRight: Item, bottomLeft: Item];

export interface QuadTree {
  root: QuadCell;
  /** All samples of the cells. */
  samples: Samples;
  /** False when the cells or the time ran out before all cells were small enough. */
  resolved: boolean;
}

const leastDepth = 5;
const mostLeaves = 2 ** 14;
/** How many cells are looked at together. */
const batchSize = 256;
/** In tolerances. */
const smallestSplit = 10;
/** Of an edge. */
const tinyStep = 1e-4;
/** How far the two slopes of an edge may differ, as a share of the values. */
const bend = 0.125;

/** How long a plot may take before its cells are divided no further, in milliseconds. */
const patience = 2000;

export function buildQuadTree(
  fn: Surface,
  domain: SamplingRegion,
  rootDomain: SamplingRegion,
): QuadTree {
  const { xmin, xmax, ymin, ymax } = rootDomain;
  const now = performance.now();
  const end = Math.min(domain.end ?? Number.POSITIVE_INFINITY, now + patience);
  const surface = replaceIfSlow(fn, rootDomain, (now + end) / 2);
  const samples = new Samples(surface, domain, end);
  const corners: Four<Sample> = [
    samples.add(xmin, ymax),
    samples.add(xmax, ymax),
    samples.add(xmax, ymin),
    samples.add(xmin, ymin),
  ];
  const root = makeCell(0, corners);
  samples.evaluate();
  let leaves = 1;
  let cells = [root];
  const goesOn = () =>
    cells.length > 0 && leaves < mostLeaves && (cells[0].depth < leastDepth || samples.hasTime());
  while (goesOn()) {
    const next: QuadCell[] = [];
    // Level by level, so that the cells that are left at the end are the smallest.
    while (goesOn()) {
      const coarse = findCoarse(cells.splice(-batchSize).reverse(), samples);
      const divided = coarse.splice(0, Math.ceil((mostLeaves - leaves) / 3));
      split(divided, samples);
      for (const { children } of divided) next.push(...children!);
      leaves += 3 * divided.length;
      cells.push(...coarse);
    }
    cells = [...cells, ...next];
  }
  findCenters(cells, samples);
  return { root, samples, resolved: cells.length === 0 && surface === fn };
}

function makeCell(depth: number, vertices: Four<Sample>): QuadCell {
  return { depth, vertices, children: undefined, center: undefined };
}

function split(cells: readonly QuadCell[], samples: Samples): void {
  for (const cell of cells) {
    const [topLeft, topRight, bottomRight, bottomLeft] = cell.vertices;
    const top = samples.addMiddle(topLeft, topRight);
    const right = samples.addMiddle(topRight, bottomRight);
    const bottom = samples.addMiddle(bottomRight, bottomLeft);
    const left = samples.addMiddle(bottomLeft, topLeft);
    const center = samples.addMiddle(topLeft, bottomRight);
    const depth = cell.depth + 1;
    cell.children = [
      makeCell(depth, [topLeft, top, center, left]),
      makeCell(depth, [top, topRight, right, center]),
      makeCell(depth, [center, right, bottomRight, bottom]),
      makeCell(depth, [left, center, bottom, bottomLeft]),
    ];
  }
  samples.evaluate();
}

/** The cells that have to be split. The others get their centres. */
function findCoarse(cells: readonly QuadCell[], samples: Samples): QuadCell[] {
  const coarse = new Set<QuadCell>();
  const doubtful: QuadCell[] = [];
  for (const cell of cells) {
    const isCoarse = judgeByCorners(cell, samples);
    if (isCoarse) coarse.add(cell);
    else if (isCoarse === undefined) doubtful.push(cell);
  }
  findCenters(
    cells.filter((cell) => !coarse.has(cell)),
    samples,
  );
  for (const cell of findBent(doubtful, samples)) coarse.add(cell);
  return cells.filter((cell) => coarse.has(cell));
}

/** Whether a cell has to be split; undefined where its corners do not tell. */
function judgeByCorners({ depth, vertices }: QuadCell, samples: Samples): boolean | undefined {
  if (depth < leastDepth) return true;
  const { domain, xs, ys, values } = samples;
  const [topLeft, , bottomRight] = vertices;
  const isSmall =
    xs[bottomRight] - xs[topLeft] < smallestSplit * domain.xtolerance ||
    ys[topLeft] - ys[bottomRight] < smallestSplit * domain.ytolerance;
  if (isSmall || samples.isOutside(topLeft) || samples.isOutside(bottomRight)) return false;
  const holes = vertices.filter((corner) => Number.isNaN(values[corner])).length;
  return holes === 0 ? undefined : holes < 4;
}

/**
 * The centre is the middle, unless a diagonal has another sign than its ends: a small region may show only
 * there.
 */
function findCenters(cells: readonly QuadCell[], samples: Samples): void {
  const diagonals = new Int32Array(4 * cells.length);
  for (let index = 0; index < cells.length; index++) {
    const [topLeft, topRight, bottomRight, bottomLeft] = cells[index].vertices;
    diagonals[4 * index] = topLeft;
    diagonals[4 * index + 1] = bottomRight;
    diagonals[4 * index + 2] = topRight;
    diagonals[4 * index + 3] = bottomLeft;
  }
  const points = addEdgePoints(diagonals, samples);
  const showsHidden = (diagonal: number) => {
    const sign = samples.isPositive(points + diagonal);
    return (
      samples.isPositive(diagonals[2 * diagonal]) !== sign &&
      samples.isPositive(diagonals[2 * diagonal + 1]) !== sign
    );
  };
  for (const [index, cell] of cells.entries()) {
    const first = 2 * index;
    if (showsHidden(first)) cell.center = points + first;
    else if (showsHidden(first + 1)) cell.center = points + first + 1;
    else cell.center = samples.addMiddle(cell.vertices[0], cell.vertices[2]);
  }
  samples.evaluate();
}

/** The cells in which the values along an edge, or a line of zeros, do not run straight enough. */
function findBent(cells: readonly QuadCell[], samples: Samples): ReadonlySet<QuadCell> {
  const { count } = samples;
  const sides = new Int32Array(8 * cells.length);
  for (let index = 0; index < sides.length; index++) {
    sides[index] = cells[index >> 3].vertices[((index + 1) >> 1) & 3];
  }
  const middles = addEdgePoints(sides, samples);
  /** From the corners to the points between them: eight for each cell. */
  const halves = new Int32Array(2 * sides.length);
  for (let index = 0; index < sides.length; index++) {
    halves[2 * index] = sides[index];
    halves[2 * index + 1] = middles + (index >> 1);
  }

  const bent = new Set<QuadCell>();
  for (const edge of findBentEdges(halves, samples)) bent.add(cells[edge >> 3]);
  /** Each as two samples on one side of a line of zeros and one on the other. */
  const triangles: Sample[] = [];
  const owners: QuadCell[] = [];
  for (let index = 0; index < cells.length; index++) {
    const cell = cells[index];
    if (bent.has(cell)) continue;
    const c = cell.center!;
    const signC = samples.isPositive(c);
    for (let half = 16 * index; half < 16 * index + 16; half += 2) {
      const a = halves[half];
      const b = halves[half + 1];
      const signA = samples.isPositive(a);
      const signB = samples.isPositive(b);
      if (signA === signB && signB === signC) continue;
      if (signA === signB) triangles.push(a, b, c);
      else if (signB === signC) triangles.push(b, c, a);
      else triangles.push(c, a, b);
      owners.push(cell);
    }
  }
  for (const triangle of findBentContours(triangles, samples)) bent.add(owners[triangle]);
  samples.keep(count);
  return bent;
}

/**
 * The numbers of the edges whose slope at the first end, as a parabola through both ends has it, differs
 * from that of a tiny step.
 */
function findBentEdges(edges: Edges, { probes, xs, ys, values }: Samples): number[] {
  probes.replace(edges.length);
  for (let index = 0; index < edges.length; index += 2) {
    const a = edges[index];
    const b = edges[index + 1];
    probes.xs[index] = (xs[a] + xs[b]) / 2;
    probes.ys[index] = (ys[a] + ys[b]) / 2;
    probes.xs[index + 1] = xs[a] + tinyStep * (xs[b] - xs[a]);
    probes.ys[index + 1] = ys[a] + tinyStep * (ys[b] - ys[a]);
  }
  probes.evaluate();
  const bent: number[] = [];
  for (let index = 0; index < edges.length; index += 2) {
    const az = values[edges[index]];
    const bz = values[edges[index + 1]];
    const slopeOfParabola = 4 * probes.values[index] - bz - 3 * az;
    const slope = (probes.values[index + 1] - az) / tinyStep;
    const isBent =
      Number.isNaN(az) || Number.isNaN(bz)
        ? az > 0 || bz > 0
        : Math.abs(slopeOfParabola - slope) > bend * Math.max(Math.abs(az), Math.abs(bz));
    if (isBent) bent.push(index / 2);
  }
  return bent;
}

/** The numbers of the triangles in which the line of zeros strays from a straight one by more than a tolerance. */
function findBentContours(triangles: readonly Sample[], samples: Samples): number[] {
  const edges = new Int32Array(2 * triangles.length);
  for (let index = 0; index < triangles.length; index += 3) {
    const p = triangles[index];
    const q = triangles[index + 1];
    const other = triangles[index + 2];
    edges[2 * index] = p;
    edges[2 * index + 1] = other;
    edges[2 * index + 2] = q;
    edges[2 * index + 3] = other;
    edges[2 * index + 4] = samples.addMiddle(p, q);
    edges[2 * index + 5] = other;
  }
  samples.evaluate();
  const { xs, ys } = findCrossings(edges, samples);
  // Scaled so that both tolerances become their product.
  const { xtolerance, ytolerance } = samples.domain;
  const bent: number[] = [];
  for (let index = 0; index < triangles.length; index += 3) {
    const stray = pointToSegment(
      xs[index + 2] * ytolerance,
      ys[index + 2] * xtolerance,
      xs[index] * ytolerance,
      ys[index] * xtolerance,
      xs[index + 1] * ytolerance,
      ys[index + 1] * xtolerance,
    );
    // Where the middle has the sign of the third corner, the line crosses the side between the others twice.
    const crossesTwice =
      samples.isPositive(edges[2 * index + 4]) === samples.isPositive(triangles[index + 2]);
    if (crossesTwice || stray > xtolerance * ytolerance) bent.push(index / 3);
  }
  return bent;
}
