/** The patterns of dashed and dotted lines. They run on across the points of a line, and evenly around a closed one. */
import { LINE_WIDTH, MAX_DOTTED_SEGMENTS } from './constants';

/** So many pixels drawn, then so many left out. */
export type DashPattern = readonly [drawn: number, skipped: number];

/** How long dashes are, beside those of common lines. Highlighted lines are wider, and their dashes still as long. */
export function getDashScale(lineWidth: number, isHighlighted: boolean): number {
  return lineWidth / (isHighlighted ? 3.5 : LINE_WIDTH);
}

export function getDashedPattern(lineWidth: number, isHighlighted: boolean): DashPattern {
  const dash = 11 * getDashScale(lineWidth, isHighlighted);
  return [dash, (dash * 7) / 11];
}

/** A dot is a dash of almost no length with round ends. */
export function getDottedPattern(
  lineWidth: number,
  isProjectorMode: boolean,
  isHighlighted: boolean,
): DashPattern {
  const dot = 0.05 * getDashScale(lineWidth, isHighlighted);
  return [dot, dot * (isProjectorMode ? 160 : 80)];
}

/** Polylines that are drawn together. */
export interface DashedLines {
  lines: number[][];
  /** So many pixels drawn, so many left out, and so on; none for solid lines. */
  dashes: number[];
}

/**
 * Lays the pattern along polylines; those with the same dashes come together. It is stretched where it would repeat too
 * often, and a little on closed lines, so that it repeats evenly all around.
 */
export function layPattern(
  [drawn, skipped]: DashPattern,
  lines: readonly number[][],
): DashedLines[] {
  const laid = new Map<string, DashedLines>();
  for (const line of joinHalves(lines)) {
    const isLoop = isClosed(line);
    const repeats = getTotalSegmentLength(line) / (drawn + skipped);
    const wanted = isLoop ? Math.max(1, Math.round(repeats)) : repeats;
    const stretch = repeats / Math.min(wanted, MAX_DOTTED_SEGMENTS);
    // A loop begins in the middle of a dash: so a line that goes there and back has its dashes on one another.
    const parts = isLoop ? [drawn / 2, skipped, drawn / 2, 0] : [drawn, skipped];
    const dashes = parts.map((part) => part * stretch);
    const key = String(dashes);
    if (!laid.has(key)) laid.set(key, { lines: [], dashes });
    laid.get(key)!.lines.push(line);
  }
  return [...laid.values()];
}

/** A circle comes as two lines that have both ends in common: they become one. */
function joinHalves(lines: readonly number[][]): number[][] {
  const joined: number[][] = [];
  for (const line of lines) {
    const last = joined.at(-1);
    const isOtherHalf =
      last && !isClosed(line) && isNear(last, 0, line, 0) && isNear(last, -2, line, -2);
    if (isOtherHalf) joined.push([...joined.pop()!, ...turnBack(line)]);
    else joined.push(line);
  }
  return joined;
}

function turnBack(line: readonly number[]): number[] {
  const back: number[] = [];
  for (let i = line.length - 2; i >= 0; i -= 2) back.push(line[i], line[i + 1]);
  return back;
}

function isClosed(line: readonly number[]): boolean {
  return isNear(line, 0, line, -2);
}

/** Whether two points lie within a pixel; a negative place counts from the end. */
function isNear(a: readonly number[], atA: number, b: readonly number[], atB: number): boolean {
  return Math.hypot(a.at(atA)! - b.at(atB)!, a.at(atA + 1)! - b.at(atB + 1)!) < 1;
}

function getTotalSegmentLength(points: readonly number[]): number {
  let length = 0;
  for (let i = 2; i < points.length; i += 2) {
    length += Math.hypot(points[i] - points[i - 2], points[i + 1] - points[i - 1]);
  }
  return length;
}
