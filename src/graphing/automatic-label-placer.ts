/**
 * Puts labels where they cover least: of the drawing on the canvas, of what lies over the graph
 * paper, of each other, and of nothing at all beyond the edge of the screen.
 *
 * Each label has a few candidates, boxes around its point or shape. A candidate costs what it covers
 * of the fixed surroundings, and the labels then choose in turn.
 */
import type { Rect } from '#core/math/recttransformation';
import type { LabelCandidate } from './automatic-label-placer/score';
import { getOverlap, getUnion } from './rects';

export { generateCandidatesForPoint } from './automatic-label-placer/point-candidates';
export { buildStaticEnvGetter, getIntegralImage } from './automatic-label-placer/score';
export {
  generateCandidatesForAngle,
  generateCandidatesForPolygon,
  generateCandidatesForSegment,
} from './automatic-label-placer/shape-candidates';

/**
 * Chooses a candidate for each label, in order. Labels that have not chosen yet may end up in any of
 * their boxes, so these count in part.
 */
export function computePositions(
  candidateLists: readonly (readonly LabelCandidate[])[],
): LabelCandidate[] {
  const lists = [...candidateLists];
  // There may be thousands of labels, but few reach each other.
  const reaches = lists.map((boxes) => boxes.reduce<Rect>(getUnion, boxes[0]));
  for (const [index, candidates] of lists.entries()) {
    if (candidates.length < 2) continue;
    const neighbours = lists.filter(
      (_, other) => other !== index && getOverlap(reaches[index], reaches[other]) > 0,
    );
    let best = candidates[0];
    let lowestCost = Number.POSITIVE_INFINITY;
    for (const candidate of candidates) {
      let cost = candidate.staticScore;
      for (const boxes of neighbours) {
        let overlap = 0;
        for (const box of boxes) overlap += getOverlap(candidate, box);
        cost += overlap / boxes.length;
      }
      if (cost >= lowestCost) continue;
      lowestCost = cost;
      best = candidate;
    }
    lists[index] = [best];
    reaches[index] = best;
  }
  return lists.map(([chosen]) => chosen);
}
