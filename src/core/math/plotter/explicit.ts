/**
 * Functions of one variable: regular samples, and between them the exact places where the curve
 * begins, ends and jumps.
 */
import { mean } from '../distance';
import { evaluateAll } from '../functions';
import { bisectFinite, bisectJump, type Callable, type Sample } from '../poi';
import POIFindingAccumulator, { type CurvePOI } from '../poi-finding-accumulator';
import type { Polyline } from '../sketch-branch';
import type { SamplingDomain } from './domain';
import { drawIfSlow } from './slow';

/** A jump by less than this part of a value is taken for rounding. */
const relativeNoise = 1e-12;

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
  const accumulator = new POIFindingAccumulator(domain, fn, derivative);
  const count = Math.ceil((domain.max - domain.min) / domain.step);
  if (drawIfSlow((t) => [t, fn(t)], domain, 2 * count, accumulator)) {
    return { ...accumulator.finish(), resolved: false };
  }
  const { places, values, middleValues } = evaluateRegularly(fn, domain, count);
  const tolerance = domain.ytolerance || domain.tolerance || 0;
  const last = places.length - 1;

  // At the ends of the range the function may just end, so that their neighbours say nothing.
  let previous = leaveSingleEnd([places[0], values[0]], domain.step / 10, fn, tolerance);
  if (Number.isFinite(previous[1])) accumulator.addPoint(previous);
  /** Regular samples that the accumulator does not have yet begin here. */
  let next = 1;
  const addRegularUntil = (end: number) => {
    if (end === next) return;
    accumulator.addPoints(places.subarray(next, end), values.subarray(next, end));
    previous = [places[end - 1], values[end - 1]];
  };
  for (let index = 1; index <= last; index++) {
    // Nearly everywhere the function runs so straight between two samples that it cannot jump.
    const chord = (values[index - 1] + values[index]) / 2;
    if (Math.abs(middleValues[index] - chord) < tolerance) continue;
    addRegularUntil(index);
    next = index + 1;

    let current: Sample = [places[index], values[index]];
    if (index === last) {
      current = leaveSingleEnd(current, -domain.step / 10, fn, tolerance);
    } else if (!Number.isFinite(current[1])) {
      current = sampleAt(fn, current[0], domain.step / 10);
    }
    const wasFinite = Number.isFinite(previous[1]);
    if (Number.isFinite(current[1])) {
      if (!wasFinite) {
        previous = bisectFinite(...previous, ...current, fn) ?? current;
        if (previous[0] !== current[0]) accumulator.addPoint(previous);
      }
      current = checkJump(previous, current, fn, tolerance, accumulator);
      accumulator.addPoint(current);
    } else if (wasFinite) {
      const end = bisectFinite(...previous, ...current, fn);
      if (end && end[0] !== previous[0]) {
        accumulator.addPoint(checkJump(previous, end, fn, tolerance, accumulator));
      }
      accumulator.breakSegment();
    }
    previous = current;
  }
  addRegularUntil(last + 1);
  return accumulator.finish();
}

/** Room for the samples of a curve, which the next curve uses again. */
let room = [0, 1, 2, 3].map(() => new Float64Array(8192));

/** The regular samples, and the values in the middle before each of them. */
function evaluateRegularly(
  fn: Callable,
  { min, max }: SamplingDomain,
  count: number,
): { places: Float64Array; values: Float64Array; middleValues: Float64Array } {
  if (room[0].length <= count) room = room.map(() => new Float64Array(2 * count));
  const [places, middles, values, middleValues] = room.map((list) => list.subarray(0, count + 1));
  const halfStep = (max - min) / count / 2;
  places[0] = middles[0] = min;
  for (let index = 1; index <= count; index++) {
    places[index] = ((count - index) / count) * min + (index / count) * max;
    middles[index] = places[index] - halfStep;
  }
  evaluateAll(fn, values, 0, count + 1, places);
  evaluateAll(fn, middleValues, 0, count + 1, middles);
  return { places, values, middleValues };
}

/** A sample next to one without a finite value, which may be missing alone. */
function sampleAt(fn: Callable, t: number, distance: number): Sample {
  const value = fn(t + distance);
  return Number.isFinite(value) ? [t + distance, value] : [t - distance, fn(t - distance)];
}

/**
 * Breaks the polyline where the function jumps between two samples; the answer is the later sample.
 *
 * A jump must show from a slightly shifted interval too. Otherwise the sample met a single value beside
 * the curve, as at a removable gap, and the answer is one next to it.
 */
function checkJump(
  before: Sample,
  after: Sample,
  fn: Callable,
  tolerance: number,
  accumulator: POIFindingAccumulator,
): Sample {
  const canLook =
    tolerance > 0 && tolerance < Number.POSITIVE_INFINITY && accumulator.deadline.hasTime();
  const jump = canLook && detectJump(before, after, fn, tolerance);
  if (!jump) return after;
  let answer = after;
  const shift = (after[0] - before[0]) / 10;
  for (const offset of [-shift, shift]) {
    const start = shiftSample(before, offset, fn);
    const end = shiftSample(after, offset, fn);
    if (end !== after) answer = end;
    if (!detectJump(start, end, fn, tolerance)) continue;
    const left = leaveSingleValue(jump[0], -shift, fn, tolerance);
    const right = leaveSingleValue(jump[1], shift, fn, tolerance);
    if (left[0] > before[0]) accumulator.addPoint(left);
    accumulator.breakSegment();
    // The later sample may itself be the single value.
    if (right[0] >= after[0]) return right;
    accumulator.addPoint(right);
    return after;
  }
  return answer;
}

/**
 * The first and the last sample may have met a single value, too, as floor(cos(x)) has at 0: the answer is then one
 * beside it. A negative width leads to the left.
 */
function leaveSingleEnd(sample: Sample, width: number, fn: Callable, tolerance: number): Sample {
  const beside: Sample = [sample[0] + width, fn(sample[0] + width)];
  const jump = detectJump(sample, beside, fn, tolerance);
  const isAlone = jump && Math.abs(jump[0][0] - sample[0]) < Math.abs(width) / 1000;
  return isAlone ? jump[1] : sample;
}

/**
 * Right at a jump a function can have a value of its own, as sign(x) has at 0. It belongs to neither side:
 * the answer is the sample itself, or one beside it, from where the function goes on. A negative width leads to
 * the left.
 */
function leaveSingleValue(sample: Sample, width: number, fn: Callable, tolerance: number): Sample {
  const [t, value] = sample;
  // Rounding widens the single place to some neighbouring numbers.
  const step = Math.sign(width) * Math.max(Math.abs(width) * 1e-9, Math.abs(t) * 1e-14);
  const beside = fn(t + step);
  const goesOn = Math.abs(fn(t + 2 * step) - beside) <= tolerance;
  return goesOn && Math.abs(beside - value) > tolerance ? [t + step, beside] : sample;
}

function detectJump(
  a: Sample,
  b: Sample,
  fn: Callable,
  tolerance: number,
): [Sample, Sample] | undefined {
  const middle = mean(a[0], b[0]);
  // Far outside the view neighbouring doubles lie further apart than the tolerance.
  const noise = relativeNoise * Math.max(Math.abs(a[1]), Math.abs(b[1]));
  return bisectJump(...a, middle, fn(middle), ...b, fn, Math.max(tolerance, noise));
}

/** The sample itself where the function has no finite value beside it. */
function shiftSample(sample: Sample, offset: number, fn: Callable): Sample {
  const t = sample[0] + offset;
  const value = fn(t);
  return Number.isFinite(value) ? [t, value] : sample;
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
