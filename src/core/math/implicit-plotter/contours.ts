/**
 * Walks the boundaries of the positive region. All of a boundary bounds the fill; only where the
 * function vanishes is it part of the curve, and not where it jumps, ends or leaves the view.
 */
import { Accumulator } from '../curve-accumulator';
import type { Polyline } from '../sketch-branch';
import { type Edges, findCrossings } from './edges';
import { findEndOfZeros } from './ends';
import type { Samples } from './samples';
import type { Triangles } from './triangles';

export interface Contours {
  strokeSegments: Polyline[];
  fillSegments: Polyline[];
}

export function traceContours({ corners, next }: Triangles, samples: Samples): Contours {
  const exits = findExits(corners, samples);
  const { xs, ys, areZeros } = findCrossings(exits, samples);
  const exitOf = (triangle: number) => exits.subarray(2 * triangle, 2 * triangle + 2);
  const visited = new Uint8Array(next.length);
  const fill = new Accumulator(samples.domain);
  const stroke = new Accumulator(samples.domain);
  for (let start = 0; start < next.length; start++) {
    if (next[start] < 0 || visited[start]) continue;
    let before = start;
    /** How many zeros there are in a row. */
    let length = 0;
    for (let triangle = start; triangle >= 0; triangle = next[triangle]) {
      const crossing = [xs[triangle], ys[triangle]];
      fill.addPoint(crossing);
      if (areZeros[triangle] !== areZeros[before]) {
        // Nothing but noise is full of single zeros.
        const isSingle = areZeros[triangle] ? !areZeros[next[triangle]] : length === 1;
        const end = findEndOfZeros(exitOf(before), exitOf(triangle), samples, isSingle);
        if (end) stroke.addPoint(end);
      }
      length = areZeros[triangle] ? length + 1 : 0;
      if (areZeros[triangle]) stroke.addPoint(crossing);
      else stroke.breakSegment();
      before = triangle;
      // A closed boundary ends with its first crossing.
      if (visited[triangle]) break;
      visited[triangle] = 1;
    }
    fill.breakSegment();
    stroke.breakSegment();
  }
  return { strokeSegments: stroke.finish().segments, fillSegments: fill.finish().segments };
}

/** The side by which the boundary leaves each triangle: from a sample in the region to the next one outside. */
function findExits(corners: Int32Array, samples: Samples): Edges {
  const region = samples.findRegion();
  const exits = new Int32Array((2 * corners.length) / 3);
  for (let first = 0, exit = 0; first < corners.length; first += 3, exit += 2) {
    let from = first;
    let to = first + 1;
    while (!region[corners[from]] || region[corners[to]]) {
      from = to;
      to = from < first + 2 ? from + 1 : first;
    }
    exits[exit] = corners[from];
    exits[exit + 1] = corners[to];
  }
  return exits;
}
