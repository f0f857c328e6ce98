/**
 * The tanh-sinh rule for one piece. Its nodes crowd toward the ends, which tames singularities there.
 * Sums over every fourth, every second and every node tell the error.
 */

import { mean } from '../distance';
import { cosh, sinh } from '../mathshim';
import { bisectFinite, type Callable } from '../poi';

/** A function to integrate between two numbers. */
export interface Stretch {
  f: Callable;
  from: number;
  to: number;
}

export interface Piece extends Stretch {
  /** The estimated integral, over the part where the function is finite. */
  value: number;
  error: number;
  /** The part of the error that lies beyond the outermost nodes. */
  remainder: number;
  /** The integral of the absolute value: what rounding errors are in proportion to. */
  magnitude: number;
}

/** In units of the last digit: so near to an end places are blurred by rounding. */
const BLUR = 8 * Number.EPSILON;
/** The edges of a gap, and what is trimmed from a piece, may take this share of it. */
const NARROW = 2 ** -26;
const STEP = 3.154019550531224 / 32;

/** The nodes from the outermost inward: distances from the end in half pieces, and weights. */
const distances: number[] = [];
const weights: number[] = [];
for (let i = 0; i < 32; i++) {
  const t = (32 - i) * STEP;
  const u = (Math.PI / 2) * sinh(t);
  distances.push(1 / (Math.exp(u) * cosh(u)));
  weights.push(cosh(t) / cosh(u) ** 2);
}
const NORMALIZATION = 1 / (1 + 2 * weights.reduce((sum, weight) => sum + weight));

/** The point at a distance from one end of a piece, in half pieces. */
function inward(end: number, otherEnd: number, distance: number): number {
  return end + (distance / 2) * (otherEnd - end);
}

export function estimate(stretch: Stretch): Piece {
  const { f, from: a, to: b } = stretch;
  const first = inward(a, b, distances[0]);
  const middle = inward(a, b, 1);
  const last = inward(b, a, distances[0]);
  const firstValue = f(first);
  let middleValue = f(middle);
  const lastValue = f(last);
  const hasGap = !Number.isFinite(middleValue);
  const narrow = Math.max(NARROW * (b - a), BLUR * Math.max(Math.abs(a), Math.abs(b)));
  let from = a;
  let to = b;
  if (!hasGap) {
    from = bisectFinite(first, firstValue, middle, middleValue, f)?.[0] ?? a;
    to = bisectFinite(middle, middleValue, last, lastValue, f)?.[0] ?? b;
    if (Math.max(from - a, b - to) > narrow) return withoutValue(stretch);
  } else {
    const left = bisectFinite(first, firstValue, middle, middleValue, f);
    const right = bisectFinite(middle, middleValue, last, lastValue, f);
    if (left && right) {
      if (right[0] - left[0] > narrow) return withoutValue(stretch);
      middleValue = mean(left[1], right[1]);
    }
  }
  // A wave can be 0 in the very middle.
  const size = Math.max(Math.abs(middleValue), Math.abs(f(inward(from, to, distances[26]))));
  if (isSingular(f, from, to, size) || isSingular(f, to, from, size)) return withoutValue(stretch);
  return sumNodes({ f, from, to }, middleValue, hasGap, narrow);
}

function withoutValue(stretch: Stretch): Piece {
  const { NaN: none } = Number;
  return { ...stretch, value: none, error: none, remainder: none, magnitude: none };
}

/**
 * Whether f grows toward this end at least like one over the distance from it. Less than a small share of the
 * size that it has elsewhere is rounding.
 */
function isSingular(f: Callable, end: number, otherEnd: number, size: number): boolean {
  // Places must be told apart well enough for their distances to double.
  const nearest = Math.max(NARROW * Math.abs(otherEnd - end), 16 * BLUR * Math.abs(end));
  const [near, further, far] = [1, 2, 4].map((factor) =>
    Math.abs(f(end + factor * nearest * Math.sign(otherEnd - end))),
  );
  return near > NARROW * size && near > 1.95 * further && further > 1.95 * far;
}

function sumNodes(stretch: Stretch, middleValue: number, hasGap: boolean, narrow: number): Piece {
  const { f, from, to } = stretch;
  // By how far in the nodes lie: every fourth, every second, and all.
  const sums = [middleValue, 0, 0];
  const moments = [0, 0, 0];
  let largest = 0;
  let magnitude = Math.abs(middleValue);
  let atEnds = 0;
  for (let i = 0; i < 32; i++) {
    const distance = distances[i];
    const weight = weights[i];
    let nearEnd = f(inward(to, from, distance));
    let nearStart = f(inward(from, to, distance));
    // An infinite place at the end may be rounded to this side.
    if (distance * (to - from) < narrow) {
      if (!Number.isFinite(nearEnd)) nearEnd = 0;
      if (!Number.isFinite(nearStart)) nearStart = 0;
    }
    const size = Math.abs(nearEnd) + Math.abs(nearStart);
    if (size > largest) largest = size;
    magnitude += weight * size;
    if (i === 0) atEnds = Math.abs(nearEnd * to) + Math.abs(nearStart * from);
    const level = i % 2 === 1 ? 2 : i % 4 === 2 ? 1 : 0;
    sums[level] += weight * (nearEnd + nearStart);
    moments[level] += weight * (1 - distance) * (nearEnd - nearStart);
  }
  const scale = NORMALIZATION * (to - from);
  // All that was seen is the other side of a jump at an end.
  if (scale * magnitude < BLUR * atEnds) {
    return { ...stretch, value: 0, error: 0, remainder: 0, magnitude: 0 };
  }
  const remainder = scale * largest * weights[0];
  // A step in the middle is lost in the sums of both sides, not in their difference. There a pole
  // shows, whose sides cancel out.
  const error = Math.max(errorOf(sums, magnitude), hasGap ? 0 : errorOf(moments, magnitude));
  return {
    ...stretch,
    value: scale * (sums[0] + sums[1] + sums[2]),
    error: scale * error + remainder,
    remainder,
    magnitude: scale * magnitude,
  };
}

/** By how far the last refinement moved the sum, and by how much less that was than the one before. */
function errorOf([coarse, medium, fine]: number[], magnitude: number): number {
  const change = Math.abs(fine - medium - coarse);
  const previousChange = Math.abs(medium - coarse);
  // Sums that still differ much may have come closer by chance.
  const isSettling = previousChange > 0 && change < 1e-4 * magnitude;
  return isSettling ? change * (change / previousChange) ** 2 : change;
}
