/**
 * Functions of one variable: regular samples, and between them the exact places where the curve
 * begins, ends and jumps.
 */
import { mean } from '../distance';
import { evaluateAll } from '../functions';
import { bisectFinite, bisectJump, type Callable, type Sample } from '../poi';
import POIFindingAccumulator, { type CurvePOI } from '../poi-finding-accumulator';
import { isLost, leaveNoise, roundTo, silence } from '../rounding-noise';
import { leaveSinglePoint, leaveSingleValue, tinyShare } from '../single-values';
import type { Polyline } from '../sketch-branch';
import { checkShare } from './checks';
import type { SamplingDomain } from './domain';
import { drawIfSlow } from './slow';

/** A jump by less than this part of a value is taken for rounding. */
const relativeNoise = 1e-12;

/** So narrow no level can be seen. */
const narrowShare = 1e-5;

/** Of how far a curve strays from a straight line: where its bends foretell all but that, it does not jump. */
const smoothShare = 1e-2;

/** Of the way between two samples: so fine waves fill the paper. */
const mostHalvings = 2;

/** Of the time for a slow curve: the rest is for its zeros, extrema and intercept. */
const shareOfSamples = 2 / 3;

export interface SampledCurve {
  segments: Polyline[];
  resolved: boolean;
  poi: CurvePOI;
}

export function sampleXY(
  fn: Callable,
  domain: SamplingDomain,
  derivative?: Callable,
): SampledCurve {
  const tolerance = domain.ytolerance || domain.tolerance || 0;
  const accumulator = new POIFindingAccumulator(domain, fn, derivative);
  const count = Math.ceil((domain.max - domain.min) / domain.step);
  const deadline = accumulator.deadline.divide(shareOfSamples);
  if (drawIfSlow((t) => [t, fn(t)], domain, 2 * count, accumulator, deadline)) {
    return { ...accumulator.finish(), resolved: false };
  }
  const { places, values, checks, checkValues } = evaluateRegularly(fn, domain, count);
  // They may have taken longer than the first ones foretold. There is always a little time for points of interest.
  accumulator.deadline = accumulator.deadline.divide(1);
  const last = places.length - 1;

  // At the ends of the range the function may just end, so that their neighbours say nothing.
  const [start, end] = [0, last].map((index): Sample => [places[index], values[index]]);
  let previous = leaveSingleEnd(start, domain.step, fn, tolerance);
  if (previous[1] !== start[1]) accumulator.addSingle(start);
  if (Number.isFinite(previous[1])) accumulator.addPoint(previous);
  /** Regular samples that the accumulator does not have yet begin here. */
  let next = 1;
  const addRegularUntil = (end: number) => {
    if (end === next) return;
    accumulator.addPoints(places.subarray(next, end), values.subarray(next, end));
    previous = [places[end - 1], values[end - 1]];
  };
  for (let index = 1; index <= last; index++) {
    const value = values[index];
    const checkValue = checkValues[index];
    const share = checkShare(index);
    // Nearly everywhere the function runs so straight between two samples that it cannot jump.
    const stray = checkValue - value - share * (values[index - 1] - value);
    if (Math.abs(stray) < tolerance) continue;
    addRegularUntil(index);
    next = index + 1;
    const check: Sample = [checks[index], checkValue];
    let current: Sample = [places[index], value];
    const surprise = Math.abs(stray - bendBefore(index, values, share));
    if (surprise < Math.max(tolerance, smoothShare * Math.abs(stray))) {
      accumulator.addDetail(check);
      accumulator.addPoint(current);
      previous = current;
      continue;
    }
    // Where the function is undefined all around, no single value is missing.
    if ([previous[1], checkValue, value, checkValues[index + 1]].every(Number.isNaN)) {
      previous = current;
      continue;
    }
    current =
      index === last
        ? leaveSingleEnd(current, -domain.step, fn, tolerance)
        : leaveSinglePlace(current, domain.step, fn, tolerance);
    const wasFinite = Number.isFinite(previous[1]);
    if (Number.isFinite(current[1])) {
      if (!wasFinite) {
        previous = findEnd(current, previous, fn, tolerance) ?? current;
        if (previous[0] !== current[0]) accumulator.addPoint(previous);
      }
      current = checkJump(previous, check, current, fn, tolerance, accumulator);
      accumulator.addPoint(current);
    } else if (wasFinite) {
      const end = findEnd(previous, current, fn, tolerance);
      if (end && end[0] !== previous[0]) {
        accumulator.addPoint(checkJump(previous, check, end, fn, tolerance, accumulator));
      }
      accumulator.breakSegment();
    } else if (Number.isFinite(checkValue)) {
      // The function has values only between the two samples.
      accumulator.addPoint(bisectFinite(...check, ...previous, fn) ?? check);
      accumulator.addDetail(check);
      accumulator.addPoint(bisectFinite(...check, ...current, fn) ?? check);
      accumulator.breakSegment();
    }
    previous = current;
  }
  addRegularUntil(last + 1);
  accumulator.breakSegment();
  if (previous[1] !== end[1]) accumulator.addSingle(end);
  return accumulator.finish();
}

/** Room for the samples of a curve, which the next curve uses again. */
let room = [0, 1, 2, 3].map(() => new Float64Array(8192));

/** The regular samples, and before each of them the one by which the way there is checked. */
function evaluateRegularly(
  fn: Callable,
  { min, max }: SamplingDomain,
  count: number,
): Record<'places' | 'values' | 'checks' | 'checkValues', Float64Array> {
  if (room[0].length <= count) room = room.map(() => new Float64Array(2 * count));
  const [places, checks, values, checkValues] = room.map((list) => list.subarray(0, count + 1));
  const step = (max - min) / count;
  places[0] = checks[0] = min;
  for (let index = 1; index <= count; index++) {
    places[index] = ((count - index) / count) * min + (index / count) * max;
    checks[index] = places[index] - checkShare(index) * step;
  }
  evaluateAll(fn, values, 0, count + 1, places);
  evaluateAll(fn, checkValues, 0, count + 1, checks);
  // In a tiny view around 0 a formula still has numbers like 1.
  silence(fn, values, [0, count + 1], [places, places], Math.max(1, -min, max));
  return { places, values, checks, checkValues };
}

/** How far a smooth function strays from the straight line at this share of the way back, by the samples around. */
function bendBefore(index: number, values: Float64Array, share: number): number {
  const [b, c] = [values[index - 1], values[index]];
  const bends =
    (1 + share) * (values[index - 2] - 2 * b + c) + (2 - share) * (b - 2 * c + values[index + 1]);
  return (-share * (1 - share) * bends) / 6;
}

/** The last sample on the way to where the function is undefined. */
function findEnd(
  inside: Sample,
  outside: Sample,
  fn: Callable,
  tolerance: number,
): Sample | undefined {
  const end = bisectFinite(...inside, ...outside, fn);
  return end && leaveNoise(end, inside, fn, tolerance);
}

/**
 * The end of the range, with the value from beside it where its own lies alone: the curve reaches the end. At a pole the
 * end can be only noise, and the curve begins right beside it.
 */
function leaveSingleEnd(sample: Sample, step: number, fn: Callable, tolerance: number): Sample {
  const [t, value] = sample;
  const goesOn = Math.abs(fn(t + step / 1000) - value) <= tolerance;
  if (goesOn || !Number.isFinite(value)) return sample;
  const known = leaveNoise(sample, [t + step / 10, fn(t + step / 10)], fn, tolerance);
  if (known !== sample) return known;
  return [t, leaveSingleValue(sample, narrowShare * step, fn, tolerance)[1]];
}

/** The sample, or one beside it where its value is missing alone, lies alone beside the curve, or is only noise. */
function leaveSinglePlace(sample: Sample, step: number, fn: Callable, tolerance: number): Sample {
  const isKnown = (it: Sample) => Number.isFinite(it[1]) && !isLost(fn, it, tolerance);
  // Rounding can make a whole level of a single value.
  if (isKnown(sample)) return leaveSinglePoint(sample, narrowShare * step, fn, tolerance);
  const places = [sample[0] + step / 10, sample[0] - step / 10];
  return places.map((t): Sample => [t, fn(t)]).find(isKnown) ?? sample;
}

/**
 * Breaks the polyline where the function jumps between two samples, and otherwise adds what the line needs between
 * them. The answer is the later sample.
 */
function checkJump(
  before: Sample,
  check: Sample,
  after: Sample,
  fn: Callable,
  tolerance: number,
  accumulator: POIFindingAccumulator,
): Sample {
  const canLook = tolerance > 0 && tolerance < Number.POSITIVE_INFINITY;
  if (!canLook || !accumulator.deadline.hasTime()) return after;
  const isBetween = before[0] < check[0] && check[0] < after[0];
  const middle = isBetween ? check : sampleBetween(before, after, fn);
  // Far outside the view neighbouring doubles lie further apart than the tolerance.
  const noise = relativeNoise * Math.max(Math.abs(before[1]), Math.abs(after[1]));
  const jump = bisectJump(
    ...before,
    ...middle,
    ...after,
    fn,
    Math.max(tolerance, noise),
    (sample) => isLost(fn, sample, tolerance),
  );
  if (!jump) {
    addDetails(before, middle, mostHalvings, fn, accumulator);
    accumulator.addDetail(middle);
    addDetails(middle, after, mostHalvings, fn, accumulator);
    return after;
  }
  // Where the curve really ends and goes on: rounding has made the values right beside a pole.
  const beside = tinyShare * (after[0] - before[0]);
  const leave = (sample: Sample, end: Sample, distance: number) =>
    leaveSingleValue(leaveNoise(sample, end, fn, tolerance), distance, fn, tolerance);
  const left = leave(jump[0], before, -beside);
  const right = leave(jump[1], after, beside);
  // Otherwise only a single value lay beside the curve, or was missing.
  const isWide = right[0] - left[0] > (after[0] - before[0]) / 10;
  if (isWide || !(Math.abs(right[1] - left[1]) <= tolerance)) {
    if (left[0] > before[0]) accumulator.addPoint(left);
    accumulator.breakSegment();
    // Where several steps lie on one place, rounding parts them except at the number with few digits.
    const [[t]] = jump;
    const plain = roundTo(t, Math.max(beside, 1e-13 * Math.abs(t)));
    const singles: Sample[] = [...jump, [plain, fn(plain)]];
    for (const single of singles) {
      const isAlone = leaveSinglePoint(single, beside, fn, tolerance) !== single;
      if (isAlone) accumulator.addSingle(single);
    }
  }
  // The later sample may itself be the single value.
  if (right[0] >= after[0]) return right;
  accumulator.addPoint(right);
  return after;
}

function sampleBetween([a]: Sample, [b]: Sample, fn: Callable): Sample {
  const middle = mean(a, b);
  return [middle, fn(middle)];
}

/** Halves the way between two samples until it is straight. */
function addDetails(
  before: Sample,
  after: Sample,
  halvings: number,
  fn: Callable,
  accumulator: POIFindingAccumulator,
): void {
  if (halvings === 0) return;
  const middle = sampleBetween(before, after, fn);
  const stray = Math.abs(middle[1] - mean(before[1], after[1]));
  if (stray <= accumulator.ytolerance || !Number.isFinite(stray)) return;
  addDetails(before, middle, halvings - 1, fn, accumulator);
  accumulator.addDetail(middle);
  addDetails(middle, after, halvings - 1, fn, accumulator);
}

/** The straight line constant + slope · t, from end to end. */
export function sampleLinear(
  coefficients: readonly [constant: number, slope: number],
  domain: SamplingDomain,
): SampledCurve {
  const [constant, slope] = coefficients;
  const accumulator = new POIFindingAccumulator(domain);
  const ends = [domain.min, domain.max].map((t): Sample => [t, constant + t * slope]);
  if (ends.every(([, value]) => Number.isFinite(value))) {
    for (const end of ends) accumulator.addPoint(end);
    accumulator.addLinearZero(coefficients);
    accumulator.addLinearIntercept(coefficients);
  }
  return accumulator.finish();
}
