/**
 * Joins the cells by triangles, so that the boundary of the positive region can be walked.
 *
 * Around the middle of each edge that two cells share lie four triangles: they join it to the ends of
 * the edge and to the centres of the cells. The boundary leaves each triangle that it crosses by one
 * side, and the triangle beyond that side comes next.
 */
import { findEdgePoints } from './edges';
import type { QuadCell, QuadTree } from './quad-tree';
import type { Sample } from './samples';

export interface ContourTriangle {
  a: Sample;
  b: Sample;
  c: Sample;
  /** In the list of triangles. */
  position: number;
  visited: boolean;
  next: ContourTriangle | undefined;
}

/** For either direction the sides that meet: which corners and children of the first and second cell. */
const horizontal = { first: [1, 2], second: [0, 3] };
const vertical = { first: [2, 3], second: [1, 0] };
type Direction = typeof horizontal;

/** The triangles along the boundary; those far from it are left out. */
export function triangulate({ root, samples }: QuadTree): ContourTriangle[] {
  const triangles: ContourTriangle[] = [];
  /** The ends of the edges that two cells share, and the centres of the cells. */
  const edges: Sample[] = [];
  const centers: Sample[] = [];
  /** Triangles that wait for the one beyond their outer side, by the centre that it ends at. */
  const waiting = new Map<Sample, ContourTriangle[]>();

  function visit({ children }: QuadCell): void {
    if (!children) return;
    for (const child of children) visit(child);
    const [topLeft, topRight, bottomRight, bottomLeft] = children;
    pair(topLeft, topRight, horizontal);
    pair(bottomLeft, bottomRight, horizontal);
    pair(topRight, bottomRight, vertical);
    pair(topLeft, bottomLeft, vertical);
  }

  /** Goes down to the leaves on either side of the common edge. */
  function pair(first: QuadCell, second: QuadCell, direction: Direction): void {
    if (!first.children && !second.children) {
      addEdge(first, second, direction);
      return;
    }
    for (const end of [0, 1]) {
      pair(
        first.children?.[direction.first[end]] ?? first,
        second.children?.[direction.second[end]] ?? second,
        direction,
      );
    }
  }

  function addEdge(first: QuadCell, second: QuadCell, direction: Direction): void {
    const isFirstSmaller = first.depth >= second.depth;
    const [from, to] = isFirstSmaller ? direction.first : direction.second;
    const { vertices } = isFirstSmaller ? first : second;
    edges.push(vertices[from], vertices[to]);
    centers.push(first.center!, second.center!);
  }

  function addDiamond(corners: readonly Sample[], middle: Sample): void {
    const isInside = samples.isInRegion(middle);
    const areInside = corners.map((corner) => samples.isInRegion(corner));
    // Far from the boundary there is nothing to walk.
    if (areInside.every((isCornerInside) => isCornerInside === isInside)) return;

    const diamond = corners.map((a, index): ContourTriangle => {
      const c = corners[(index + 1) % 4];
      return { a, b: middle, c, position: 0, visited: false, next: undefined };
    });
    for (let index = 0; index < 4; index++) {
      const following = (index + 1) % 4;
      const [isAInside, isCInside] = [areInside[index], areInside[following]];
      if (isAInside === isInside && isCInside === isInside) continue;
      const triangle = diamond[index];
      triangle.position = triangles.push(triangle) - 1;
      if (isInside && !isCInside) triangle.next = diamond[following];
      if (!isInside && isAInside) triangle.next = diamond[(index + 3) % 4];
      if (isAInside !== isCInside) linkBeyond(triangle, index % 2 === 0, isCInside);
    }
  }

  /** Joins a triangle with the one on the other side of its outer side, as soon as both are there. */
  function linkBeyond(triangle: ContourTriangle, startsAtCorner: boolean, leaves: boolean): void {
    const [corner, center] = startsAtCorner ? [triangle.a, triangle.c] : [triangle.c, triangle.a];
    const others = waiting.get(center);
    const other = others?.find(({ a, c }) => isSamePlace(a === center ? c : a, corner));
    if (other) {
      if (leaves) triangle.next = other;
      else other.next = triangle;
    } else if (others) others.push(triangle);
    else waiting.set(center, [triangle]);
  }

  /** Cells of different parents have samples of their own for a common corner. */
  function isSamePlace(a: Sample, b: Sample): boolean {
    return samples.xs[a] === samples.xs[b] && samples.ys[a] === samples.ys[b];
  }

  visit(root);
  for (const [index, middle] of findEdgePoints(edges, samples).entries()) {
    const [from, to] = [edges[2 * index], edges[2 * index + 1]];
    addDiamond([from, centers[2 * index + 1], to, centers[2 * index]], middle);
  }
  return triangles;
}
