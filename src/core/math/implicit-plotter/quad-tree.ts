/** Divides the view into cells that are small enough for the zeros in them to be nearly straight. */
import type { ComparatorInfo } from '../comparators';
import { Deadline } from '../deadline';
import { pointToSegment } from '../distance';
import { defaultOversample, type SamplingRegion } from '../plotter/domain';
import { type Cell, Cells, mostLeaves } from './cells';
import { addEdgePoints } from './edge-points';
import { type Edges, locateCrossings } from './edges';
import { type Sample, Samples, type Surface } from './samples';
import { replaceIfSlow } from './slow';

export interface QuadTree {
  cells: Cells;
  /** All samples of the cells. */
  samples: Samples;
  /** False when the cells or the time ran out before all cells were small enough. */
  resolved: boolean;
}

const leastDepth = 5;
/** How many cells are looked at together. */
const batchSize = 256;
/** In pixels. */
const smallestSplit = 2.5;
/** Of an edge. */
const tinyStep = 1e-4;
/** Into which a side is divided to find a tip of the domain. */
const partsOfSide = 8;
/** How far the two slopes of an edge may differ, as a share of the values. */
const bend = 0.125;

export function buildQuadTree(
  fn: Surface,
  domain: SamplingRegion,
  rootDomain: SamplingRegion,
  comparator: ComparatorInfo,
): QuadTree {
  const { xmin, xmax, ymin, ymax } = rootDomain;
  const { deadline = new Deadline() } = domain;
  const surface = replaceIfSlow(fn, rootDomain, deadline.divide(1 / 2));
  const samples = new Samples(surface, domain, deadline, comparator);
  const cells = new Cells();
  const root = cells.add(
    0,
    samples.add(xmin, ymax),
    samples.add(xmax, ymax),
    samples.add(xmax, ymin),
    samples.add(xmin, ymin),
  );
  samples.evaluate();
  // The other half is for the places of the zeros, and for what only looks like one.
  const dividing = deadline.divide(1 / 2);
  let leaves = 1;
  let waiting = [root];
  const goesOn = () =>
    waiting.length > 0 &&
    leaves < mostLeaves &&
    (cells.depths[waiting[0]] < leastDepth || dividing.hasTime());
  while (goesOn()) {
    const next: Cell[] = [];
    // Level by level, so that the cells that are left at the end are the smallest.
    while (goesOn()) {
      const coarse = findCoarse(waiting.splice(-batchSize).reverse(), cells, samples);
      const divided = coarse.splice(0, Math.ceil((mostLeaves - leaves) / 3));
      split(divided, cells, samples);
      for (const cell of divided) {
        for (let child = 0; child < 4; child++) next.push(cells.children[cell] + child);
      }
      leaves += 3 * divided.length;
      waiting.push(...coarse);
    }
    waiting = [...waiting, ...next];
  }
  findCenters(waiting, cells, samples);
  return { cells, samples, resolved: waiting.length === 0 && surface === fn };
}

function split(divided: readonly Cell[], cells: Cells, samples: Samples): void {
  const { corners } = cells;
  for (const cell of divided) {
    const topLeft = corners[4 * cell];
    const topRight = corners[4 * cell + 1];
    const bottomRight = corners[4 * cell + 2];
    const bottomLeft = corners[4 * cell + 3];
    const top = samples.addMiddle(topLeft, topRight);
    const right = samples.addMiddle(topRight, bottomRight);
    const bottom = samples.addMiddle(bottomRight, bottomLeft);
    const left = samples.addMiddle(bottomLeft, topLeft);
    const center = samples.addMiddle(topLeft, bottomRight);
    const depth = cells.depths[cell] + 1;
    cells.children[cell] = cells.add(depth, topLeft, top, center, left);
    cells.add(depth, top, topRight, right, center);
    cells.add(depth, center, right, bottomRight, bottom);
    cells.add(depth, left, center, bottom, bottomLeft);
  }
  samples.evaluate();
}

/** Those of the cells that have to be split. The others get their centres. */
function findCoarse(batch: readonly Cell[], cells: Cells, samples: Samples): Cell[] {
  const fine: Cell[] = [];
  const doubtful: Cell[] = [];
  const empty: Cell[] = [];
  for (const cell of batch) {
    const verdict = judgeByCorners(cell, cells, samples);
    if (verdict === 'coarse') cells.areCoarse[cell] = 1;
    else if (verdict === 'empty') empty.push(cell);
    else fine.push(cell);
    if (verdict === 'doubtful') doubtful.push(cell);
  }
  markEntered(empty, cells, samples);
  fine.push(...empty.filter((cell) => !cells.areCoarse[cell]));
  findCenters(fine, cells, samples);
  markBent(doubtful, cells, samples);
  return batch.filter((cell) => cells.areCoarse[cell] === 1);
}

/** Whether a cell has to be split, as far as its corners tell. */
function judgeByCorners(
  cell: Cell,
  cells: Cells,
  samples: Samples,
): 'coarse' | 'fine' | 'doubtful' | 'empty' {
  if (cells.depths[cell] < leastDepth) return 'coarse';
  const { domain, xs, ys, values } = samples;
  const first = 4 * cell;
  const topLeft = cells.corners[first];
  const bottomRight = cells.corners[first + 2];
  const smallest = smallestSplit * (domain.oversample ?? defaultOversample);
  const isSmall =
    xs[bottomRight] - xs[topLeft] < smallest * domain.xtolerance ||
    ys[topLeft] - ys[bottomRight] < smallest * domain.ytolerance;
  if (isSmall || samples.isOutside(topLeft) || samples.isOutside(bottomRight)) return 'fine';
  let holes = 0;
  for (let at = first; at < first + 4; at++) {
    if (Number.isNaN(values[cells.corners[at]])) holes++;
  }
  if (holes === 4) return 'empty';
  return holes === 0 ? 'doubtful' : 'coarse';
}

/** Marks the cells without a value at any corner that have one on a side: a tip of the domain reaches into them. */
function markEntered(
  batch: readonly Cell[],
  { corners, areCoarse }: Cells,
  { probes, xs, ys }: Samples,
): void {
  const perCell = 4 * (partsOfSide - 1);
  probes.replace(perCell * batch.length);
  let probe = 0;
  for (const cell of batch) {
    for (let corner = 0; corner < 4; corner++) {
      const from = corners[4 * cell + corner];
      const to = corners[4 * cell + ((corner + 1) & 3)];
      for (let part = 1; part < partsOfSide; part++) {
        const share = part / partsOfSide;
        probes.xs[probe] = xs[from] + share * (xs[to] - xs[from]);
        probes.ys[probe++] = ys[from] + share * (ys[to] - ys[from]);
      }
    }
  }
  probes.evaluate();
  for (let index = 0; index < probe; index++) {
    if (!Number.isNaN(probes.values[index])) areCoarse[batch[Math.floor(index / perCell)]] = 1;
  }
}

/**
 * The centre is the middle, unless a diagonal has another sign than its ends: a small region may show only
 * there.
 */
function findCenters(batch: readonly Cell[], { corners, centers }: Cells, samples: Samples): void {
  const diagonals = new Int32Array(4 * batch.length);
  for (let index = 0; index < batch.length; index++) {
    const first = 4 * batch[index];
    diagonals[4 * index] = corners[first];
    diagonals[4 * index + 1] = corners[first + 2];
    diagonals[4 * index + 2] = corners[first + 1];
    diagonals[4 * index + 3] = corners[first + 3];
  }
  const points = addEdgePoints(diagonals, samples);
  const showsHidden = (diagonal: number) => {
    const sign = samples.isPositive(points + diagonal);
    return (
      samples.isPositive(diagonals[2 * diagonal]) !== sign &&
      samples.isPositive(diagonals[2 * diagonal + 1]) !== sign
    );
  };
  for (let index = 0; index < batch.length; index++) {
    const first = 2 * index;
    let center = points + first;
    if (!showsHidden(first)) {
      if (showsHidden(first + 1)) center++;
      else center = samples.addMiddle(diagonals[4 * index], diagonals[4 * index + 1]);
    }
    centers[batch[index]] = center;
  }
  samples.evaluate();
}

/** Marks the cells in which the values along an edge, or a line of zeros, do not run straight enough. */
function markBent(
  batch: readonly Cell[],
  { corners, centers, areCoarse }: Cells,
  samples: Samples,
): void {
  const { count } = samples;
  const sides = new Int32Array(8 * batch.length);
  for (let index = 0; index < sides.length; index++) {
    sides[index] = corners[4 * batch[index >> 3] + (((index + 1) >> 1) & 3)];
  }
  const middles = addEdgePoints(sides, samples);
  /** From the corners to the points between them: eight for each cell. */
  const halves = new Int32Array(2 * sides.length);
  for (let index = 0; index < sides.length; index++) {
    halves[2 * index] = sides[index];
    halves[2 * index + 1] = middles + (index >> 1);
  }

  const areBent = findBentEdges(halves, samples);
  for (let half = 0; half < areBent.length; half++) {
    if (areBent[half]) areCoarse[batch[half >> 3]] = 1;
  }
  /** Each as two samples on one side of a line of zeros and one on the other. */
  const triangles: Sample[] = [];
  const owners: Cell[] = [];
  for (let index = 0; index < batch.length; index++) {
    const cell = batch[index];
    if (areCoarse[cell]) continue;
    const c = centers[cell];
    const signC = samples.isPositive(c);
    for (let side = 4 * index; side < 4 * index + 4; side++) {
      const [start, end] = [sides[2 * side], sides[2 * side + 1]];
      // A line that touches zero comes in there, and would end before the centre.
      const isLost =
        samples.isPositive(middles + side) !== signC &&
        samples.isPositive(start) === signC &&
        samples.isPositive(end) === signC;
      if (isLost) areCoarse[cell] = 1;
    }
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
  for (const triangle of findBentContours(triangles, samples)) areCoarse[owners[triangle]] = 1;
  samples.keep(count);
}

/**
 * 1 for each edge whose slope at the first end, as a parabola through both ends has it, differs from that of a
 * tiny step.
 */
function findBentEdges(edges: Edges, { probes, xs, ys, values }: Samples): Uint8Array {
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
  const areBent = new Uint8Array(edges.length / 2);
  for (let index = 0; index < edges.length; index += 2) {
    const az = values[edges[index]];
    const bz = values[edges[index + 1]];
    const slopeOfParabola = 4 * probes.values[index] - bz - 3 * az;
    const slope = (probes.values[index + 1] - az) / tinyStep;
    const isBent =
      Number.isNaN(az) || Number.isNaN(bz)
        ? az > 0 || bz > 0
        : Math.abs(slopeOfParabola - slope) > bend * Math.max(Math.abs(az), Math.abs(bz));
    areBent[index / 2] = Number(isBent);
  }
  return areBent;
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
  const { xs, ys } = locateCrossings(edges, samples);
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
