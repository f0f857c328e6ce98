/**
 * Joins the cells by triangles, so that the boundary of the positive region can be walked.
 *
 * Around the middle of each edge that two cells share lie four triangles: they join it to the ends of
 * the edge and to the centres of the cells. The boundary leaves each triangle that it crosses by one
 * side, and the triangle beyond that side comes next.
 */
import { addEdgePoints } from './edges';
import type { QuadCell, QuadTree } from './quad-tree';
import type { Sample, Samples } from './samples';

/** The triangles that the boundary crosses; those far from it are left out. */
export interface Triangles {
  /** Three for each triangle. The one in the middle lies on an edge between two cells. */
  corners: Sample[];
  /** For each triangle the number of the one that comes next; -1 where the boundary ends. */
  next: number[];
}

/**
 * Two cells meet at two corners of the first one, of which this is the number of the earlier. The number of
 * the same corner in the second cell differs in the bits of `mirror`.
 */
const sideBySide = { corner: 1, mirror: 1 };
const oneAboveTheOther = { corner: 2, mirror: 3 };
type Direction = typeof sideBySide;

/** The edges that two cells share, each with its ends and the centres of the cells. */
interface SharedEdges {
  ends: Sample[];
  centers: Sample[];
}

export function triangulate({ root, samples }: QuadTree): Triangles {
  const edges: SharedEdges = { ends: [], centers: [] };
  collectEdges(root, edges);
  const { ends, centers } = edges;
  const middles = addEdgePoints(new Int32Array(ends), samples);
  const region = samples.findRegion();
  const web = new Web(samples, region);
  for (let index = 0; 2 * index < ends.length; index++) {
    const from = ends[2 * index];
    const to = ends[2 * index + 1];
    const first = centers[2 * index];
    const second = centers[2 * index + 1];
    const middle = middles + index;
    const inside = region[middle] + region[from] + region[to] + region[first] + region[second];
    // Far from the boundary there is nothing to walk.
    if (inside % 5 > 0) web.addDiamond([from, second, to, first], middle);
  }
  return web;
}

function collectEdges({ children }: QuadCell, edges: SharedEdges): void {
  if (!children) return;
  for (const child of children) collectEdges(child, edges);
  const [topLeft, topRight, bottomRight, bottomLeft] = children;
  pair(topLeft, topRight, sideBySide, edges);
  pair(bottomLeft, bottomRight, sideBySide, edges);
  pair(topRight, bottomRight, oneAboveTheOther, edges);
  pair(topLeft, bottomLeft, oneAboveTheOther, edges);
}

/** Goes down to the leaves on either side of the common edge. */
function pair(first: QuadCell, second: QuadCell, direction: Direction, edges: SharedEdges): void {
  const { corner, mirror } = direction;
  if (first.children || second.children) {
    for (let from = corner; from < corner + 2; from++) {
      const one = first.children ? first.children[from] : first;
      const other = second.children ? second.children[from ^ mirror] : second;
      pair(one, other, direction, edges);
    }
    return;
  }
  const { ends, centers } = edges;
  if (first.depth >= second.depth) ends.push(first.vertices[corner], first.vertices[corner + 1]);
  else ends.push(second.vertices[corner ^ mirror], second.vertices[(corner + 1) ^ mirror]);
  centers.push(first.center!, second.center!);
}

/** Puts the triangles together. A class, because functions made anew for each plot would be slow each time. */
class Web implements Triangles {
  corners: Sample[] = [];
  next: number[] = [];
  /**
   * The triangles whose outer side was met only once so far, each with the corner at which this side ends.
   * They are chained by the centre at its other end, where the place of the latest stands.
   */
  private _waiting = [-1, -1, -1];
  private _latest: Int32Array;
  /** Of the ring around the diamond at hand: which samples are inside, and the number of each triangle. */
  private _areInside = [0, 0, 0, 0];
  private _numbers = [-1, -1, -1, -1];

  constructor(
    private readonly _samples: Samples,
    private readonly _region: Uint8Array,
  ) {
    this._latest = new Int32Array(_samples.count);
  }

  /** The triangles between a ring of four samples and the one in its middle. */
  addDiamond(ring: readonly Sample[], middle: Sample): void {
    const { corners, next, _areInside: areInside, _numbers: numbers, _region: region } = this;
    const isInside = region[middle];
    for (let index = 0; index < 4; index++) areInside[index] = region[ring[index]];
    let count = next.length;
    for (let index = 0; index < 4; index++) {
      const isCrossed = areInside[index] !== isInside || areInside[(index + 1) & 3] !== isInside;
      numbers[index] = isCrossed ? count++ : -1;
    }
    for (let index = 0; index < 4; index++) {
      if (numbers[index] < 0) continue;
      const following = (index + 1) & 3;
      const a = ring[index];
      const c = ring[following];
      corners.push(a, middle, c);
      if (isInside && !areInside[following]) next.push(numbers[following]);
      else next.push(!isInside && areInside[index] ? numbers[(index + 3) & 3] : -1);
      if (areInside[index] === areInside[following]) continue;
      // The ring has an end of the edge, a centre, the other end and the other centre.
      const isCenterLast = index % 2 === 0;
      const end = isCenterLast ? a : c;
      const center = isCenterLast ? c : a;
      this._linkBeyond(numbers[index], end, center, areInside[following] === 1);
    }
  }

  /** Joins a triangle with the one on the other side of its outer side, as soon as both are there. */
  private _linkBeyond(triangle: number, end: Sample, center: Sample, leaves: boolean): void {
    const { next, _waiting: waiting, _latest: latest } = this;
    for (let at = latest[center]; at > 0; at = waiting[at + 2]) {
      if (!this._isSamePlace(waiting[at + 1], end)) continue;
      if (leaves) next[triangle] = waiting[at];
      else next[waiting[at]] = triangle;
      return;
    }
    waiting.push(triangle, end, latest[center]);
    latest[center] = waiting.length - 3;
  }

  /** Cells of different parents have samples of their own for a common corner. */
  private _isSamePlace(a: Sample, b: Sample): boolean {
    const { xs, ys } = this._samples;
    return xs[a] === xs[b] && ys[a] === ys[b];
  }
}
