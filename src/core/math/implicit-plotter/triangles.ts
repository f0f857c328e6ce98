/**
 * Joins the cells by triangles, so that the boundary of the positive region can be walked.
 *
 * Around the middle of each edge that two cells share lie four triangles: they join it to the ends of
 * the edge and to the centres of the cells. The boundary leaves each triangle that it crosses by one
 * side, and the triangle beyond that side comes next.
 */
import { addEdgePoints } from './edges';
import type { QuadCell, QuadTree } from './quad-tree';
import type { Sample } from './samples';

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

export function triangulate({ root, samples }: QuadTree): Triangles {
  const corners: Sample[] = [];
  const next: number[] = [];
  /** The ends of the edges that two cells share, and the centres of the cells. */
  const edges: Sample[] = [];
  const centers: Sample[] = [];
  /**
   * The triangles whose outer side was met only once so far, each with the corner at which this side ends,
   * by the centre at its other end.
   */
  const waiting = new Map<Sample, number[]>();

  function visit({ children }: QuadCell): void {
    if (!children) return;
    for (const child of children) visit(child);
    const [topLeft, topRight, bottomRight, bottomLeft] = children;
    pair(topLeft, topRight, sideBySide);
    pair(bottomLeft, bottomRight, sideBySide);
    pair(topRight, bottomRight, oneAboveTheOther);
    pair(topLeft, bottomLeft, oneAboveTheOther);
  }

  /** Goes down to the leaves on either side of the common edge. */
  function pair(first: QuadCell, second: QuadCell, direction: Direction): void {
    const { corner, mirror } = direction;
    if (first.children || second.children) {
      for (let from = corner; from < corner + 2; from++) {
        const one = first.children ? first.children[from] : first;
        const other = second.children ? second.children[from ^ mirror] : second;
        pair(one, other, direction);
      }
    } else if (first.depth >= second.depth) {
      edges.push(first.vertices[corner], first.vertices[corner + 1]);
      centers.push(first.center!, second.center!);
    } else {
      edges.push(second.vertices[corner ^ mirror], second.vertices[(corner + 1) ^ mirror]);
      centers.push(first.center!, second.center!);
    }
  }

  /** Of the ring around the diamond at hand: which samples are inside, and the number of each triangle. */
  const areInside = [false, false, false, false];
  const numbers = [-1, -1, -1, -1];

  /** The triangles between a ring of four samples and the one in its middle. */
  function addDiamond(ring: readonly Sample[], middle: Sample): void {
    const isInside = samples.isInRegion(middle);
    for (let index = 0; index < 4; index++) areInside[index] = samples.isInRegion(ring[index]);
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
      const [end, center] = isCenterLast ? [a, c] : [c, a];
      linkBeyond(numbers[index], end, center, areInside[following]);
    }
  }

  /** Joins a triangle with the one on the other side of its outer side, as soon as both are there. */
  function linkBeyond(triangle: number, end: Sample, center: Sample, leaves: boolean): void {
    const others = waiting.get(center);
    if (!others) {
      waiting.set(center, [triangle, end]);
      return;
    }
    for (let index = 0; index < others.length; index += 2) {
      if (!isSamePlace(others[index + 1], end)) continue;
      if (leaves) next[triangle] = others[index];
      else next[others[index]] = triangle;
      return;
    }
    others.push(triangle, end);
  }

  /** Cells of different parents have samples of their own for a common corner. */
  function isSamePlace(a: Sample, b: Sample): boolean {
    return samples.xs[a] === samples.xs[b] && samples.ys[a] === samples.ys[b];
  }

  visit(root);
  const middles = addEdgePoints(new Int32Array(edges), samples);
  for (let index = 0; 2 * index < edges.length; index++) {
    const from = edges[2 * index];
    const to = edges[2 * index + 1];
    const first = centers[2 * index];
    const second = centers[2 * index + 1];
    const isInside = samples.isInRegion(middles + index);
    // Far from the boundary there is nothing to walk.
    const isUniform =
      samples.isInRegion(from) === isInside &&
      samples.isInRegion(to) === isInside &&
      samples.isInRegion(first) === isInside &&
      samples.isInRegion(second) === isInside;
    if (!isUniform) addDiamond([from, second, to, first], middles + index);
  }
  return { corners, next };
}
