/**
 * Joins the cells by triangles, so that the boundary of the positive region can be walked.
 *
 * Around the middle of each edge that two cells share lie four triangles: they join it to the ends of
 * the edge and to the centres of the cells. The boundary leaves each triangle that it crosses by one
 * side, and the triangle beyond that side comes next.
 */
import type { Cell, Cells } from './cells';
import { addEdgePoints } from './edge-points';
import type { QuadTree } from './quad-tree';
import type { Sample, Samples } from './samples';

/** The triangles that the boundary crosses; those far from it are left out. */
export interface Triangles {
  /** Three for each triangle. The one in the middle lies on an edge between two cells. */
  corners: Int32Array;
  /** For each triangle the number of the one that comes next; -1 where the boundary ends. */
  next: Int32Array;
}

/**
 * Two cells meet at two corners of the first one, of which this is the number of the earlier. The number of
 * the same corner in the second cell differs in the bits of `mirror`.
 */
const sideBySide = { corner: 1, mirror: 1 };
const oneAboveTheOther = { corner: 2, mirror: 3 };
type Direction = typeof sideBySide;

export function triangulate({ cells, samples }: QuadTree): Triangles {
  const edges = new SharedEdges(cells);
  const { ends, centers } = edges;
  const middles = addEdgePoints(ends.subarray(0, 2 * edges.count), samples);
  const web = new Web(samples, edges.count);
  for (let index = 0; index < edges.count; index++) {
    const at = 2 * index;
    web.addDiamond(ends[at], centers[at + 1], ends[at + 1], centers[at], middles + index);
  }
  return web.finish();
}

/** The edges that two cells share, each with its ends and the centres of the cells. */
class SharedEdges {
  count = 0;
  /** Each is one of the four sides of a cell. */
  readonly ends: Int32Array;
  readonly centers: Int32Array;

  constructor(private readonly _cells: Cells) {
    this.ends = new Int32Array(8 * _cells.count);
    this.centers = new Int32Array(8 * _cells.count);
    this._collect(0);
  }

  private _collect(cell: Cell): void {
    const topLeft = this._cells.children[cell];
    if (topLeft === 0) return;
    const topRight = topLeft + 1;
    const bottomRight = topLeft + 2;
    const bottomLeft = topLeft + 3;
    for (let child = topLeft; child <= bottomLeft; child++) this._collect(child);
    this._pair(topLeft, topRight, sideBySide);
    this._pair(bottomLeft, bottomRight, sideBySide);
    this._pair(topRight, bottomRight, oneAboveTheOther);
    this._pair(topLeft, bottomLeft, oneAboveTheOther);
  }

  /** Goes down to the leaves on either side of the common edge. */
  private _pair(first: Cell, second: Cell, direction: Direction): void {
    const { children, depths, corners, centers } = this._cells;
    const { corner, mirror } = direction;
    const childOfFirst = children[first];
    const childOfSecond = children[second];
    if (childOfFirst > 0 || childOfSecond > 0) {
      for (let from = corner; from < corner + 2; from++) {
        const one = childOfFirst > 0 ? childOfFirst + from : first;
        const other = childOfSecond > 0 ? childOfSecond + (from ^ mirror) : second;
        this._pair(one, other, direction);
      }
      return;
    }
    const at = 2 * this.count++;
    const isFirstSmaller = depths[first] >= depths[second];
    this.ends[at] = corners[isFirstSmaller ? 4 * first + corner : 4 * second + (corner ^ mirror)];
    this.ends[at + 1] =
      corners[isFirstSmaller ? 4 * first + corner + 1 : 4 * second + ((corner + 1) ^ mirror)];
    this.centers[at] = centers[first];
    this.centers[at + 1] = centers[second];
  }
}

/** Puts the triangles together. A class, because functions made anew for each plot would be slow each time. */
class Web {
  private _count = 0;
  private readonly _corners: Int32Array;
  private readonly _next: Int32Array;
  private readonly _region: Uint8Array;
  /**
   * The triangles whose outer side was met only once so far are chained by the centre at one end of this side:
   * here stands the latest of each centre, and there for each triangle the one before; -1 where there is none.
   */
  private readonly _latest: Int32Array;
  private readonly _before: Int32Array;
  /** The ring around the diamond at hand: its samples, which are inside, and the number of each triangle. */
  private readonly _ring = [0, 0, 0, 0];
  private readonly _areInside = [0, 0, 0, 0];
  private readonly _numbers = [-1, -1, -1, -1];

  constructor(
    private readonly _samples: Samples,
    countOfDiamonds: number,
  ) {
    this._corners = new Int32Array(12 * countOfDiamonds);
    this._next = new Int32Array(4 * countOfDiamonds);
    this._before = new Int32Array(4 * countOfDiamonds);
    this._latest = new Int32Array(_samples.count).fill(-1);
    this._region = _samples.findRegion();
  }

  finish(): Triangles {
    return {
      corners: this._corners.subarray(0, 3 * this._count),
      next: this._next.subarray(0, this._count),
    };
  }

  /** The triangles between an edge with a sample in its middle and the centres of the cells beside it. */
  addDiamond(from: Sample, second: Sample, to: Sample, first: Sample, middle: Sample): void {
    const { _corners: corners, _next: next, _region: region } = this;
    const { _ring: ring, _areInside: areInside, _numbers: numbers } = this;
    const isInside = region[middle];
    const inside = region[from] + region[second] + region[to] + region[first] + isInside;
    // Far from the boundary there is nothing to walk.
    if (inside % 5 === 0) return;
    ring[0] = from;
    ring[1] = second;
    ring[2] = to;
    ring[3] = first;
    for (let index = 0; index < 4; index++) areInside[index] = region[ring[index]];
    for (let index = 0; index < 4; index++) {
      const isCrossed = areInside[index] !== isInside || areInside[(index + 1) & 3] !== isInside;
      numbers[index] = isCrossed ? this._count++ : -1;
    }
    for (let index = 0; index < 4; index++) {
      const triangle = numbers[index];
      if (triangle < 0) continue;
      const following = (index + 1) & 3;
      corners[3 * triangle] = ring[index];
      corners[3 * triangle + 1] = middle;
      corners[3 * triangle + 2] = ring[following];
      if (isInside && !areInside[following]) next[triangle] = numbers[following];
      else next[triangle] = !isInside && areInside[index] ? numbers[(index + 3) & 3] : -1;
      if (areInside[index] === areInside[following]) continue;
      // The centres have odd places in the ring.
      const isCenterLast = index % 2 === 0;
      const end = isCenterLast ? ring[index] : ring[following];
      const center = isCenterLast ? ring[following] : ring[index];
      this._linkBeyond(triangle, end, center, areInside[following] === 1);
    }
  }

  /** Joins a triangle with the one on the other side of its outer side, as soon as both are there. */
  private _linkBeyond(triangle: number, end: Sample, center: Sample, leaves: boolean): void {
    const { _corners: corners, _next: next, _latest: latest, _before: before } = this;
    for (let other = latest[center]; other >= 0; other = before[other]) {
      const corner = corners[3 * other];
      if (!this._isSamePlace(corner === center ? corners[3 * other + 2] : corner, end)) continue;
      if (leaves) next[triangle] = other;
      else next[other] = triangle;
      return;
    }
    before[triangle] = latest[center];
    latest[center] = triangle;
  }

  /** Cells of different parents have samples of their own for a common corner. */
  private _isSamePlace(a: Sample, b: Sample): boolean {
    const { xs, ys } = this._samples;
    return xs[a] === xs[b] && ys[a] === ys[b];
  }
}
