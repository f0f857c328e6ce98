/** The region between two sampled curves. */
import { GraphMode } from '#core/types/graphmode';
import type { Polyline } from '../sketch-branch';
import { polarToPlane } from './polar';

/**
 * Goes along both curves side by side. Where neither goes on, all that lies between them so far makes one
 * outline: forward along the first curve and back along the second, straight across their gaps.
 */
export function polygonsFromSegments(
  first: readonly Polyline[],
  second: readonly Polyline[],
  graphMode: GraphMode,
): Polyline[] {
  const polygons: Polyline[] = [];
  const curves = [first, second];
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
    const [next, otherNext] = curves.map((curve, side) => startOf(curve[positions[side]]));
    if (next < ends[1] || otherNext < ends[0]) continue;
    // A piece that ends before the other curve begins bounds no region.
    const start = Math.max(...groups.map(([segment]) => startOf(segment)));
    const [forward, back] = groups.map((group) =>
      group.filter((segment) => endOf(segment) > start).flatMap(pairsOf),
    );
    if (forward.length > 0 && back.length > 0) {
      polygons.push([...forward, ...back.reverse()].flatMap((pair) => placeOf(pair, graphMode)));
    }
    groups = [[], []];
    ends = ends.fill(Math.max(...ends));
  }
}

function startOf([t]: Polyline = [Number.POSITIVE_INFINITY]): number {
  return t;
}

function endOf(segment: Polyline): number {
  return segment[segment.length - 2];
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
