/**
 * Chooses the samples between two others. A function may have the same sign at both and still vanish between
 * them: in a small region, beside a pole, or on a line that it touches without crossing zero.
 */
import { closerLook, type Edges, roundingNoise, weightOfZero } from './edges';
import { endsAtZero, findLastDefined, type Place } from './ends';
import type { Sample, Samples } from './samples';

const goldenShare = (Math.sqrt(5) - 1) / 2;

/**
 * Adds for each edge the sample that stands for its middle: where the function ends, the last one with a
 * value; where zeros may hide between ends of the same sign, the extremum or a place beside the pole; else the
 * midpoint. The answer is the sample of the first edge; those of the others follow.
 */
export function addEdgePoints(edges: Edges, samples: Samples): Sample {
  const first = samples.count;
  samples.makeRoom(edges.length / 2);
  const { probes, xs, ys, values, hasTouchesFromBelow } = samples;
  probes.replace(edges.length);
  for (let index = 0; index < edges.length; index += 2) {
    const a = edges[index];
    const b = edges[index + 1];
    // Just outside each end: a turn may be right beside it.
    probes.xs[index] = 1.01 * xs[a] - 0.01 * xs[b];
    probes.ys[index] = 1.01 * ys[a] - 0.01 * ys[b];
    probes.xs[index + 1] = 1.01 * xs[b] - 0.01 * xs[a];
    probes.ys[index + 1] = 1.01 * ys[b] - 0.01 * ys[a];
  }
  probes.evaluate();
  /** The edges on which the function turns back before or at zero, or behind it. */
  const turning: number[] = [];
  /** Where it rises to zero and ends there. */
  const zeros: Sample[] = [];
  for (let index = 0; index < edges.length; index += 2) {
    const a = edges[index];
    const b = edges[index + 1];
    const slopeAtA = riseFrom(a, b, probes.values[index], samples);
    const slopeAtB = -riseFrom(b, a, probes.values[index + 1], samples);
    const turns = (slopeAtA > 0 && slopeAtB <= 0) || (slopeAtA <= 0 && slopeAtB > 0);
    // It has risen at last although it falls at both ends, or the reverse.
    const jumps = !turns && slopeAtA * (values[b] - values[a]) < 0;
    const ends = Number.isNaN(values[a]) !== Number.isNaN(values[b]);
    if (!(turns || jumps || ends) || samples.isOutside(a) || samples.isOutside(b)) {
      samples.addMiddle(a, b);
      continue;
    }
    const nearsZeroFromA = samples.isPositive(a) === slopeAtA < 0;
    if (ends) {
      const [inside, outside] = Number.isNaN(values[a]) ? [b, a] : [a, b];
      const end = findLastDefined(inside, outside, samples);
      const sample = samples.add(...end);
      const beyond: Place = [xs[outside], ys[outside]];
      if (hasTouchesFromBelow && values[inside] < 0 && endsAtZero(end, beyond, samples))
        zeros.push(sample);
    } else if (samples.isPositive(a) !== samples.isPositive(b)) {
      samples.addMiddle(a, b);
    } else if (jumps) {
      addBeforePole(nearsZeroFromA ? a : b, nearsZeroFromA ? b : a, samples);
    } else if (!Number.isFinite(values[a] + values[b])) {
      // One of them is on the pole itself.
      const isPoleAtB = Number.isFinite(values[a]);
      addBeforePole(isPoleAtB ? a : b, isPoleAtB ? b : a, samples);
    } else {
      const shareOfA = weightOfZero(slopeAtA, slopeAtB);
      const shareOfB = weightOfZero(slopeAtB, slopeAtA);
      samples.add(shareOfA * xs[a] + shareOfB * xs[b], shareOfA * ys[a] + shareOfB * ys[b]);
      if (nearsZeroFromA && (hasTouchesFromBelow || values[a] > 0)) turning.push(index);
    }
  }
  samples.evaluate();
  for (const index of turning) {
    moveToTouch(first + index / 2, edges[index], edges[index + 1], samples);
  }
  // So the border is followed like a very thin region, too.
  for (const sample of zeros) values[sample] = Number.MIN_VALUE;
  return first;
}

/** By how much the function rises at one end towards the other: from just outside, or where it starts there, inside. */
function riseFrom(end: Sample, other: Sample, outside: number, { fn, xs, ys, values }: Samples) {
  if (!Number.isNaN(outside) || Number.isNaN(values[end])) return values[end] - outside;
  return fn(0.99 * xs[end] + 0.01 * xs[other], 0.99 * ys[end] + 0.01 * ys[other]) - values[end];
}

/**
 * A place between a zero and the pole behind it, or the midpoint if there is none. The function has the same sign
 * at both ends, and goes towards zero at the first.
 */
function addBeforePole(first: Sample, last: Sample, samples: Samples): void {
  const { fn, xs, ys, values } = samples;
  let [x, y, value] = [xs[first], ys[first], values[first]];
  let [lastX, lastY] = [xs[last], ys[last]];
  const size = samples.countTolerances(x - lastX, y - lastY);
  for (let left = closerLook * size; left > 1; left /= 2) {
    const middleX = (x + lastX) / 2;
    const middleY = (y + lastY) / 2;
    const middleValue = fn(middleX, middleY);
    if (middleValue > 0 !== value > 0) {
      samples.add(middleX, middleY);
      return;
    }
    // Before the pole it comes ever nearer to zero.
    if (Math.abs(middleValue) < Math.abs(value)) [x, y, value] = [middleX, middleY, middleValue];
    else [lastX, lastY] = [middleX, middleY];
  }
  samples.addMiddle(first, last);
}

/**
 * Moves the sample between two ends of the same sign to where the function touches zero, as a square does, and
 * gives it the other sign there: so the line of zeros is followed like a very thin region.
 */
function moveToTouch(middle: Sample, a: Sample, b: Sample, samples: Samples): void {
  const { fn, xs, ys, values } = samples;
  const isPositive = samples.isPositive(a);
  if (samples.isPositive(middle) !== isPositive) return;
  const xAt = (share: number) => xs[a] + share * (xs[b] - xs[a]);
  const yAt = (share: number) => ys[a] + share * (ys[b] - ys[a]);
  const sign = isPositive ? 1 : -1;
  const scale = Math.max(sign * values[a], sign * values[b]);
  // Between two zeros, whatever sign these were given, it is 0 all along.
  if (scale <= Number.MIN_VALUE) return;
  const share = findTouch((share) => sign * fn(xAt(share), yAt(share)), scale);
  if (share === undefined) return;
  xs[middle] = xAt(share);
  ys[middle] = yAt(share);
  const value = fn(xs[middle], ys[middle]);
  values[middle] = isPositive ? Math.min(value, 0) : Math.max(value, Number.MIN_VALUE);
}

/**
 * Where between 0 and 1 a function comes down to zero that is positive at both and has one minimum: by the
 * golden section. Undefined if it turns back before. `scale` is the larger of its values at the ends.
 */
function findTouch(valueAt: (share: number) => number, scale: number): number | undefined {
  let start = 0;
  let end = 1;
  let left = 1 - goldenShare;
  let right = goldenShare;
  let valueAtLeft = valueAt(left);
  let valueAtRight = valueAt(right);
  // Around a zero the values shrink at least as fast as the bracket.
  while (Math.min(valueAtLeft, valueAtRight) < 2 * (end - start) * scale) {
    if (valueAtLeft <= roundingNoise * scale) return left;
    if (valueAtRight <= roundingNoise * scale) return right;
    if (valueAtLeft < valueAtRight) {
      end = right;
      right = left;
      valueAtRight = valueAtLeft;
      left = end - goldenShare * (end - start);
      valueAtLeft = valueAt(left);
    } else {
      start = left;
      left = right;
      valueAtLeft = valueAtRight;
      right = start + goldenShare * (end - start);
      valueAtRight = valueAt(right);
    }
  }
  return undefined;
}
