/** The region between two sampled curves. */
import { GraphMode } from '#core/types/graphmode';
import type { Polyline } from '../sketch-branch';
import { polarToPlane } from './polar';

/** Of the whole range: two curves that end that near to each other end together, and shorter pieces have no region. */
const samePlace = 1e-9;

/**
 * Goes along both curves side by side. Wherever they end together, all that lies between them so far
 * makes one outline: forward along the first curve and back along the second, straight across their
 * gaps.
 */
export function polygonsFromSegments(
  first: readonly Polyline[],
  second: readonly Polyline[],
  graphMode: GraphMode,
): Polyline[] {
  const polygons: Polyline[] = [];
  const last = endOf(first.at(-1));
  const range = last - (first[0]?.[0] ?? 0);
  // Far from 0 numbers lie further apart.
  const tolerance = Math.max(samePlace * range, 8 * Number.EPSILON * Math.abs(last));
  const curves = [first, second].map((curve) =>
    curve.filter((segment) => endOf(segment) - segment[0] > tolerance),
  );
  const positions = [0, 0];
  let groups: [Polyline[], Polyline[]] = [[], []];
  let ends = [Number.NEGATIVE_INFINITY, Number.NEGATIVE_INFINITY];
  for (;;) {
    const nearest = Math.min(...ends);
    for (const side of [0, 1]) {
      if (ends[side] > nearest) continue;
      const segment = curves[side][positions[side]++];
      if (!segment) return polygons;
      groups[side].push(segment);
      ends[side] = endOf(segment);
    }
    if (Math.abs(ends[0] - ends[1]) > tolerance) continue;
    const forward = groups[0].flatMap(pairsOf);
    const back = groups[1].flatMap(pairsOf).reverse();
    polygons.push([...forward, ...back].flatMap((pair) => placeOf(pair, graphMode)));
    groups = [[], []];
    ends = ends.fill(Math.max(...ends));
  }
}

function endOf(segment: Polyline = []): number {
  return segment[segment.length - 2] ?? 0;
}

type Pair = [t: number, value: number];

function pairsOf(segment: Polyline): Pair[] {
  const pairs: Pair[] = [];
  for (let index = 0; index < segment.length; index += 2) {
    pairs.push([segment[index], segment[index + 1]]);
  }
  return pairs;
}

function placeOf(pair: Pair, graphMode: GraphMode): [x: number, y: number] {
  if (graphMode === GraphMode.POLAR) return polarToPlane(pair);
  return graphMode === GraphMode.X ? [pair[1], pair[0]] : pair;
}
