/**
 * Walks the boundaries of the positive region. All of a boundary bounds the fill; only where the
 * function vanishes is it part of the curve, and not where it jumps, ends or leaves the view.
 */
import { Accumulator } from '../curve-accumulator';
import type { SamplingRegion } from '../plotter/domain';
import type { Polyline } from '../sketch-branch';
import { findCrossing, isInRegion, type Surface } from './points';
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
  const fill = new Accumulator(domain);
  const stroke = new Accumulator(domain);
  for (const start of triangles) {
    if (!start.next || start.visited) continue;
    let triangle: ContourTriangle | undefined = start;
    while (triangle) {
      addCrossing(triangle, fn, domain, fill, stroke);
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

function addCrossing(
  { a, b, c }: ContourTriangle,
  fn: Surface,
  domain: SamplingRegion,
  fill: Accumulator,
  stroke: Accumulator,
): void {
  // From a point inside the region to the next one outside.
  const isAInside = isInRegion(a, domain);
  const isBInside = isInRegion(b, domain);
  const [from, to] =
    isAInside && !isBInside ? [a, b] : isBInside && !isInRegion(c, domain) ? [b, c] : [c, a];
  const { x, y, isZero } = findCrossing(from, to, fn, domain);
  fill.addPoint([x, y]);
  if (isZero) stroke.addPoint([x, y]);
  else stroke.breakSegment();
}
