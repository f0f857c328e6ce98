/** The patterns of dashed and dotted lines. They run on across the points of a polyline. */
import { clamp } from '#core/lib/clamp';
import { LINE_WIDTH, MAX_DOTTED_SEGMENTS } from './constants';

/** So many pixels drawn, then so many left out. */
export type DashPattern = readonly [drawn: number, skipped: number];

/** Highlighted lines are wider, and their dashes still as long. */
function getScale(lineWidth: number, isHighlighted: boolean): number {
  return lineWidth / (isHighlighted ? 3.5 : LINE_WIDTH);
}

export function getDashedPattern(lineWidth: number, isHighlighted: boolean): DashPattern {
  const dash = 11 * getScale(lineWidth, isHighlighted);
  return [dash, (dash * 7) / 11];
}

/** A dot is a dash of almost no length with round ends. */
export function getDottedPattern(
  lineWidth: number,
  isProjectorMode: boolean,
  isHighlighted: boolean,
): DashPattern {
  const dot = 0.05 * getScale(lineWidth, isHighlighted);
  return [dot, dot * (isProjectorMode ? 160 : 80)];
}

/**
 * Stretches the pattern where it would repeat too often along the polyline. One that is whole on the paper gets a whole
 * number of repeats.
 */
export function fitPattern(
  [drawn, skipped]: DashPattern,
  points: readonly number[],
  isWhole: boolean,
): DashPattern {
  const repeats = getTotalSegmentLength(points) / (drawn + skipped);
  const isStretched = isWhole || repeats > MAX_DOTTED_SEGMENTS;
  const stretch = isStretched ? repeats / clamp(Math.round(repeats), 1, MAX_DOTTED_SEGMENTS) : 1;
  return [drawn * stretch, skipped * stretch];
}

function getTotalSegmentLength(points: readonly number[]): number {
  let length = 0;
  for (let i = 2; i < points.length; i += 2) {
    length += Math.hypot(points[i] - points[i - 2], points[i + 1] - points[i - 1]);
  }
  return length;
}
