/**
 * Covers the cells with triangles, so that the boundary of the positive region can be walked.
 *
 * Around the middle of each edge that two cells share lie four triangles: they join it to the ends of
 * the edge and to the centres of the cells. The boundary leaves each triangle that it crosses by one
 * side, and the triangle beyond that side comes next.
 */
import type { SamplingRegion } from '../plotter/domain';
import { edgePoint, type ImplicitPoint, isInRegion, type Surface } from './points';
import type { QuadCell } from './quad-tree';

export interface ContourTriangle {
  vertices: [ImplicitPoint, ImplicitPoint, ImplicitPoint];
  visited: boolean;
  next?: ContourTriangle;
}

/** For either direction the sides that meet: which corners and children of the first and second cell. */
const horizontal = { first: [1, 2], second: [0, 3] };
const vertical = { first: [2, 3], second: [1, 0] };
type Direction = typeof horizontal;

/** A side between a corner and the centre of a cell, and the triangle on one side of it. */
interface OuterSide {
  corner: ImplicitPoint;
  triangle: ContourTriangle;
}

/** The triangles along the boundary; those far from it are left out. */
export function triangulate(
  root: QuadCell,
  fn: Surface,
  domain: SamplingRegion,
): ContourTriangle[] {
  const triangles: ContourTriangle[] = [];
  /** The sides that the boundary crosses, by the centre. */
  const outerSides = new Map<ImplicitPoint, OuterSide[]>();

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
      addDiamond(first, second, direction);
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

  function addDiamond(first: QuadCell, second: QuadCell, direction: Direction): void {
    const isFirstSmaller = first.depth >= second.depth;
    const [from, to] = isFirstSmaller ? direction.first : direction.second;
    const { vertices } = isFirstSmaller ? first : second;
    const middle = edgePoint(vertices[from], vertices[to], fn, domain);
    const corners = [vertices[from], second.center!, vertices[to], first.center!];
    const isInside = isInRegion(middle, domain);
    const areInside = corners.map((corner) => isInRegion(corner, domain));
    // Far from the boundary there is nothing to walk.
    if (areInside.every((isCornerInside) => isCornerInside === isInside)) return;

    const diamond = corners.map((corner, index): ContourTriangle => {
      return { vertices: [corner, middle, corners[(index + 1) % 4]], visited: false };
    });
    triangles.push(...diamond);
    for (const [index, triangle] of diamond.entries()) {
      const following = (index + 1) % 4;
      if (isInside && !areInside[following]) triangle.next = diamond[following];
      if (!isInside && areInside[index]) triangle.next = diamond[(index + 3) % 4];
      if (areInside[index] === areInside[following]) continue;
      const [corner, center] = index % 2 === 0 ? [index, following] : [following, index];
      const beyond = findBeyond(corners[corner], corners[center], triangle);
      if (!beyond) continue;
      if (areInside[following]) triangle.next = beyond;
      else beyond.next = triangle;
    }
  }

  /** The triangle on the other side, if that was there before; else the side waits for it. */
  function findBeyond(
    corner: ImplicitPoint,
    center: ImplicitPoint,
    triangle: ContourTriangle,
  ): ContourTriangle | undefined {
    const sides = outerSides.get(center) ?? [];
    const side = sides.find((other) => other.corner.x === corner.x && other.corner.y === corner.y);
    if (!side) outerSides.set(center, [...sides, { corner, triangle }]);
    return side?.triangle;
  }

  visit(root);
  return triangles;
}
