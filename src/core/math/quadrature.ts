/**
 * Definite integrals by adaptive tanh-sinh quadrature.
 *
 * The nodes of an interval crowd toward its ends, which tames end singularities. Sums over every
 * fourth, every second and every node tell the error; the interval with the largest one is cut,
 * at a jump if there is one.
 */

import { mean } from './distance';
import { cosh, sinh } from './mathshim';
import { bisectFinite, bisectJump, type Callable } from './poi';

/** The edges of a gap, and what is trimmed from an interval, may take this share of it. */
const NARROW = 2 ** -26;
const STEP = 3.154019550531224 / 32;

/** The nodes from the outermost inward: distances from the end in half intervals, and weights. */
const distances: number[] = [];
const weights: number[] = [];
for (let i = 0; i < 32; i++) {
  const t = (32 - i) * STEP;
  const u = (Math.PI / 2) * sinh(t);
  distances.push(1 / (Math.exp(u) * cosh(u)));
  weights.push(cosh(t) / cosh(u) ** 2);
}
const NORMALIZATION = 1 / (1 + 2 * weights.reduce((sum, weight) => sum + weight));

/** The estimated integral over the part of an interval where the function is finite. */
interface Estimate {
  x1: number;
  x2: number;
  value: number;
  error: number;
  /** What rounding alone may amount to. */
  minerror: number;
}

/** The integral of f from a to b; NaN where it does not converge. */
export function quad(f: Callable, a: number, b: number, maxPieces = 32): number {
  if (Number.isNaN(a) || Number.isNaN(b)) return Number.NaN;
  // Taken from 0, an integral that vanishes does not turn into -0.
  if (b < a) return 0 - quad(f, b, a, maxPieces);
  if (Number.isFinite(a) && Number.isFinite(b)) return integrate(f, a, b, maxPieces);
  if (a === b) return Number.NaN;
  if (Number.isFinite(b)) return integrate((s) => onRay(f, b, -1, s), 0, 1, maxPieces);
  if (Number.isFinite(a)) return integrate((s) => onRay(f, a, 1, s), 0, 1, maxPieces);
  return integrate((s) => onLine(f, s), -1, 1, maxPieces);
}

/** The integrand on the ray from a point to infinity, drawn onto 0 to 1. */
function onRay(f: Callable, start: number, direction: number, s: number): number {
  return f(start + (direction * s) / (1 - s)) / (1 - s) ** 2;
}

/** The integrand on the whole line, drawn onto -1 to 1. */
function onLine(f: Callable, s: number): number {
  const scale = (1 + s) * (1 - s);
  return (f(s / scale) * (1 + s * s)) / scale ** 2;
}

function integrate(f: Callable, a: number, b: number, maxPieces: number): number {
  const pieces = [estimate(f, a, b)];
  let summary = summarize(pieces);
  while (pieces.length < maxPieces && summary.isFinite && !hasConverged(summary)) {
    const { x1, x2 } = pieces[summary.worst];
    pieces[summary.worst] = pieces[pieces.length - 1];
    pieces.pop();
    const cut = chooseCut(f, x1, x2);
    pieces.push(estimate(f, x1, cut), estimate(f, cut, x2));
    summary = summarize(pieces);
  }
  if (!summary.isFinite) return Number.NaN;
  return Math.abs(summary.value) <= 10 * summary.minerror ? 0 : summary.value;
}

interface Summary {
  value: number;
  /** The largest error, the piece that has it, and the largest rounding error. */
  error: number;
  worst: number;
  minerror: number;
  isFinite: boolean;
}

function summarize(pieces: Estimate[]): Summary {
  let value = 0;
  let error = Number.NEGATIVE_INFINITY;
  let worst = -1;
  let minerror = Number.NEGATIVE_INFINITY;
  for (const [i, piece] of pieces.entries()) {
    value += piece.value;
    minerror = Math.max(minerror, piece.minerror);
    if (piece.error > error) {
      error = piece.error;
      worst = i;
    }
  }
  return { value, error, worst, minerror, isFinite: Number.isFinite(error + minerror) };
}

function hasConverged({ value, error, minerror }: Summary): boolean {
  const tolerance = 32 * Number.EPSILON;
  return Math.abs(error / value) <= tolerance || error <= tolerance || error <= 32 * minerror;
}

/** At a jump in the inner part of the interval, else in the middle. */
function chooseCut(f: Callable, x1: number, x2: number): number {
  const low = x1 + (x2 - x1) / 16;
  const high = x2 - (x2 - x1) / 16;
  const middle = (low + high) / 2;
  const jump = bisectJump(low, f(low), middle, f(middle), high, f(high), f);
  return jump ? mean(jump[0][0], jump[1][0]) : middle;
}

/** The point at a distance from one end of an interval, in half intervals. */
function inward(end: number, otherEnd: number, distance: number): number {
  return end + (distance / 2) * (otherEnd - end);
}

function estimate(f: Callable, a: number, b: number): Estimate {
  const failed = { x1: a, x2: b, value: Number.NaN, error: Number.NaN, minerror: Number.NaN };
  const first = inward(a, b, distances[0]);
  const middle = inward(a, b, 1);
  const last = inward(b, a, distances[0]);
  const firstValue = f(first);
  let middleValue = f(middle);
  const lastValue = f(last);
  let x1 = a;
  let x2 = b;
  if (Number.isFinite(middleValue)) {
    x1 = bisectFinite(first, firstValue, middle, middleValue, f)?.[0] ?? a;
    x2 = bisectFinite(middle, middleValue, last, lastValue, f)?.[0] ?? b;
    if (Math.max(x1 - a, b - x2) > NARROW * (b - a)) return failed;
  } else {
    const left = bisectFinite(first, firstValue, middle, middleValue, f);
    const right = bisectFinite(middle, middleValue, last, lastValue, f);
    if (left && right) {
      if (right[0] - left[0] > NARROW * (b - a)) return failed;
      middleValue = mean(left[1], right[1]);
    }
  }
  if (isSingular(f, x1, x2) || isSingular(f, x2, x1)) return failed;
  return sumNodes(f, x1, x2, middleValue);
}

/** Whether f grows toward this end at least like one over the distance from it. */
function isSingular(f: Callable, end: number, otherEnd: number): boolean {
  const near = Math.abs(f(inward(end, otherEnd, NARROW)));
  const further = Math.abs(f(inward(end, otherEnd, 2 * NARROW)));
  const far = Math.abs(f(inward(end, otherEnd, 4 * NARROW)));
  return near >= NARROW && further >= NARROW && near > 1.95 * further && further > 1.95 * far;
}

function sumNodes(f: Callable, a: number, b: number, middleValue: number): Estimate {
  let coarse = 0;
  let medium = 0;
  let fine = 0;
  let largest = 0;
  for (let i = 0; i < 32; i++) {
    const nearB = f(inward(b, a, distances[i]));
    const nearA = f(inward(a, b, distances[i]));
    largest = Math.max(largest, Math.abs(nearB), Math.abs(nearA));
    const sum = weights[i] * (nearB + nearA);
    if (i % 2 === 1) fine += sum;
    else if (i % 4 === 2) medium += sum;
    else coarse += sum;
  }
  const everyFourth = middleValue + coarse;
  const everySecond = everyFourth + medium;
  const scale = NORMALIZATION * Math.abs(b - a);
  // How far the last refinement moved the sum, and by how much it moved less than the one before.
  const change = Math.abs(fine - everySecond);
  const previousChange = Math.abs(medium - everyFourth);
  const shrinkage = previousChange === 0 ? 1 : (change / previousChange) ** 2;
  const minerror = scale * largest * weights[0];
  return {
    x1: a,
    x2: b,
    value: NORMALIZATION * (b - a) * (everySecond + fine),
    error: Math.max(scale * change * shrinkage, minerror),
    minerror,
  };
}
