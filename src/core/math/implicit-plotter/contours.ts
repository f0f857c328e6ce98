/**
 * Walks the boundaries of the positive region. All of a boundary bounds the fill; only where the
 * function vanishes is it part of the curve, and not where it jumps, ends or leaves the view.
 */
import { Accumulator } from '../curve-accumulator';
import type { Polyline } from '../sketch-branch';
import { findCrossings } from './edges';
import type { Sample, Samples } from './samples';
import type { ContourTriangle } from './triangles';

export interface Contours {
  strokeSegments: Polyline[];
  fillSegments: Polyline[];
}

export function traceContours(triangles: readonly ContourTriangle[], samples: Samples): Contours {
  const edges: Sample[] = [];
  for (const triangle of triangles) edges.push(...exitEdge(triangle, samples));
  const { xs, ys, areZeros } = findCrossings(edges, samples);

  const fill = new Accumulator(samples.domain);
  const stroke = new Accumulator(samples.domain);
  for (const start of triangles) {
    if (!start.next || start.visited) continue;
    let triangle: ContourTriangle | undefined = start;
    while (triangle) {
      const { position } = triangle;
      fill.addPoint([xs[position], ys[position]]);
      if (areZeros[position]) stroke.addPoint([xs[position], ys[position]]);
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

/** From a sample inside the region to the next one outside. */
function exitEdge({ a, b, c }: ContourTriangle, samples: Samples): [from: Sample, to: Sample] {
  const isAInside = samples.isInRegion(a);
  const isBInside = samples.isInRegion(b);
  if (isAInside && !isBInside) return [a, b];
  return isBInside && !samples.isInRegion(c) ? [b, c] : [c, a];
}
