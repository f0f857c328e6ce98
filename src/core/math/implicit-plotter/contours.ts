/**
 * Walks the boundaries of the positive region. All of a boundary bounds the fill; only where the
 * function vanishes is it part of the curve, and not where it jumps, ends or leaves the view.
 */
import { Accumulator } from '../curve-accumulator';
import type { SamplingRegion } from '../plotter/domain';
import type { Polyline } from '../sketch-branch';
import { type ImplicitPoint, isInRegion, type Surface } from './points';
import { Survey } from './survey';
import type { ContourTriangle } from './triangles';

export interface Contours {
  strokeSegments: Polyline[];
  fillSegments: Polyline[];
}

export function traceContours(
  triangles: readonly ContourTriangle[],
  fn: Surface,
  domain: SamplingRegion,
): Contours {
  const edges = triangles.flatMap((triangle) => exitEdge(triangle, domain));
  const crossings = new Survey(fn, domain).findCrossings(edges);
  const crossingOf = new Map(triangles.map((triangle, index) => [triangle, crossings[index]]));
  const fill = new Accumulator(domain);
  const stroke = new Accumulator(domain);
  for (const start of triangles) {
    if (!start.next || start.visited) continue;
    let triangle: ContourTriangle | undefined = start;
    while (triangle) {
      const { x, y, isZero } = crossingOf.get(triangle)!;
      fill.addPoint([x, y]);
      if (isZero) stroke.addPoint([x, y]);
      else stroke.breakSegment();
      // A closed boundary ends with its first crossing.
      if (triangle.visited) break;
      triangle.visited = true;
      triangle = triangle.next;
    }
    fill.breakSegment();
    stroke.breakSegment();
  }
  return { strokeSegments: stroke.finish().segments, fillSegments: fill.finish().segments };
}

/** From a point inside the region to the next one outside. */
function exitEdge({ a, b, c }: ContourTriangle, domain: SamplingRegion): ImplicitPoint[] {
  const isAInside = isInRegion(a, domain);
  const isBInside = isInRegion(b, domain);
  if (isAInside && !isBInside) return [a, b];
  return isBInside && !isInRegion(c, domain) ? [b, c] : [c, a];
}
