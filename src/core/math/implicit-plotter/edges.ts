/** The places between two samples that matter to the zeros of a function. */
import type { Sample, Samples } from './samples';

/** The two ends of the first edge, the two ends of the second … */
export type Edges = Int32Array;

/** Where the sign changes on each edge. */
export interface Crossings {
  xs: Float64Array;
  ys: Float64Array;
  /** 1 where the function vanishes, and does not jump or end. */
  areZeros: Uint8Array;
}

/** No zero has interpolated values like these; poles have. */
const poleBound = 1e250;
/** Next to a zero, values that are smaller than this share of others can have any sign. */
const roundingNoise = 1e-9;
const closerLook = 64;

/**
 * Adds for each edge the sample that stands for its middle: where the function ends, the last one with a
 * value; where it has an extremum, that, because zeros may hide there; else the midpoint. The answer is the
 * sample of the first edge; those of the others follow.
 */
export function addEdgePoints(edges: Edges, samples: Samples): Sample {
  const first = samples.count;
  const { probes } = samples;
  probes.replace(edges.length);
  for (let index = 0; index < edges.length; index++) {
    // Just inside each end.
    const end = edges[index];
    const other = edges[index ^ 1];
    probes.xs[index] = 0.99 * samples.xs[end] + 0.01 * samples.xs[other];
    probes.ys[index] = 0.99 * samples.ys[end] + 0.01 * samples.ys[other];
  }
  probes.evaluate();
  for (let index = 0; index < edges.length; index += 2) {
    const { xs, ys, values } = samples;
    const a = edges[index];
    const b = edges[index + 1];
    const slopeAtA = probes.values[index] - values[a];
    const slopeAtB = values[b] - probes.values[index + 1];
    const turns = (slopeAtA > 0 && slopeAtB <= 0) || (slopeAtA <= 0 && slopeAtB > 0);
    const ends = Number.isNaN(values[a]) !== Number.isNaN(values[b]);
    if (!(turns || ends) || samples.isOutside(a) || samples.isOutside(b)) {
      samples.addMiddle(a, b);
    } else if (ends) {
      const [inside, outside] = Number.isNaN(values[a]) ? [b, a] : [a, b];
      addLastDefined(inside, outside, samples);
    } else if (samples.isPositive(a) === samples.isPositive(b)) {
      const shareOfA = weightOfZero(slopeAtA, slopeAtB);
      const shareOfB = weightOfZero(slopeAtB, slopeAtA);
      samples.add(shareOfA * xs[a] + shareOfB * xs[b], shareOfA * ys[a] + shareOfB * ys[b]);
    } else samples.addMiddle(a, b);
  }
  samples.evaluate();
  return first;
}

/** The place next to the end of the function, between a sample that has a value and one without. */
function addLastDefined(inside: Sample, outside: Sample, samples: Samples): void {
  const { fn, domain, xs, ys } = samples;
  let [x, y] = [xs[inside], ys[inside]];
  let [outerX, outerY] = [xs[outside], ys[outside]];
  while (Math.abs(x - outerX) > domain.xtolerance || Math.abs(y - outerY) > domain.ytolerance) {
    const middleX = (x + outerX) / 2;
    const middleY = (y + outerY) / 2;
    if (Number.isNaN(fn(middleX, middleY))) [outerX, outerY] = [middleX, middleY];
    else [x, y] = [middleX, middleY];
  }
  samples.add(x, y);
}

/**
 * What share an end has in the place where the straight line between two values of opposite sign vanishes.
 * Beside an infinite value a finite one gets all the weight, and beside any other a zero does.
 */
function weightOfZero(value: number, other: number): number {
  const areInfinite = !Number.isFinite(value) && !Number.isFinite(other);
  return areInfinite ? 0.5 : 1 / (1 - value / other);
}

/** The sign changes, to within the tolerances. The ends of each edge have to be of different sign. */
export function findCrossings(edges: Edges, samples: Samples): Crossings {
  const { xs, ys, values } = samples;
  const count = edges.length / 2;
  const crossings: Crossings = {
    xs: new Float64Array(count),
    ys: new Float64Array(count),
    areZeros: new Uint8Array(count),
  };
  const brackets = samples.getBrackets(count);
  /** Where the brackets begin that have a crossing to find. */
  const open: number[] = [];
  for (let index = 0; index < count; index++) {
    const a = edges[2 * index];
    const b = edges[2 * index + 1];
    if (samples.isOutside(a) || samples.isOutside(b)) {
      crossings.xs[index] = (xs[a] + xs[b]) / 2;
      crossings.ys[index] = (ys[a] + ys[b]) / 2;
      continue;
    }
    const at = 6 * index;
    brackets[at] = xs[a];
    brackets[at + 1] = ys[a];
    brackets[at + 2] = values[a];
    brackets[at + 3] = xs[b];
    brackets[at + 4] = ys[b];
    brackets[at + 5] = values[b];
    open.push(at);
  }
  narrow(brackets, open, samples, 1);
  const doubtful = readCrossings(brackets, open, samples, crossings);
  // Beside a pole the value between two others is not between them. Nor is it where lines cross and the
  // values first turn away from zero: there a closer look helps.
  narrow(brackets, doubtful, samples, 1 / closerLook);
  readCrossings(brackets, doubtful, samples, crossings);
  return crossings;
}

/**
 * Halves the brackets that begin at these positions until they are no wider than this share of the
 * tolerances. A bracket holds two ends, each with its coordinates and its value.
 */
function narrow(
  brackets: Float64Array,
  positions: readonly number[],
  samples: Samples,
  share: number,
): void {
  const { domain, probes } = samples;
  const xtolerance = share * domain.xtolerance;
  const ytolerance = share * domain.ytolerance;
  const isWide = (at: number) =>
    Math.abs(brackets[at] - brackets[at + 3]) > xtolerance ||
    Math.abs(brackets[at + 1] - brackets[at + 4]) > ytolerance;
  const wide = positions.filter(isWide);
  while (wide.length > 0 && samples.hasTime()) {
    probes.replace(wide.length);
    const { xs, ys, values } = probes;
    for (let index = 0; index < wide.length; index++) {
      const at = wide[index];
      xs[index] = (brackets[at] + brackets[at + 3]) / 2;
      ys[index] = (brackets[at + 1] + brackets[at + 4]) / 2;
    }
    probes.evaluate();
    let count = 0;
    for (let index = 0; index < wide.length; index++) {
      const at = wide[index];
      const value = values[index];
      // Which end it replaces is anybody's guess, so that a branch here would cost more than the rest.
      const end = at + 3 * (Number(value > 0) ^ Number(brackets[at + 2] > 0));
      brackets[end] = xs[index];
      brackets[end + 1] = ys[index];
      brackets[end + 2] = value;
      if (isWide(at)) wide[count++] = at;
    }
    wide.length = count;
  }
}

/** Notes the crossings in these brackets. Those in which the function does not vanish are given back. */
function readCrossings(
  brackets: Float64Array,
  positions: readonly number[],
  { probes }: Samples,
  crossings: Crossings,
): number[] {
  probes.keep(0);
  for (const at of positions) {
    const shareOfA = weightOfZero(brackets[at + 2], brackets[at + 5]);
    const shareOfB = weightOfZero(brackets[at + 5], brackets[at + 2]);
    probes.add(
      shareOfA * brackets[at] + shareOfB * brackets[at + 3],
      shareOfA * brackets[at + 1] + shareOfB * brackets[at + 4],
    );
  }
  probes.evaluate();
  return positions.filter((at, index) => {
    const az = brackets[at + 2];
    const bz = brackets[at + 5];
    if (Number.isNaN(az) || Number.isNaN(bz)) {
      const end = Number.isNaN(az) ? at + 3 : at;
      crossings.xs[at / 6] = brackets[end];
      crossings.ys[at / 6] = brackets[end + 1];
      return false;
    }
    const value = probes.values[index];
    const isBetween = value >= az === bz >= value && Math.abs(value) < poleBound;
    const scale = Math.max(Math.abs(az), Math.abs(bz));
    const isFaint = scale < poleBound && Math.abs(value) <= roundingNoise * scale;
    const isZero = isBetween || isFaint || az === 0 || bz === 0;
    crossings.xs[at / 6] = probes.xs[index];
    crossings.ys[at / 6] = probes.ys[index];
    crossings.areZeros[at / 6] = Number(isZero);
    return !isZero;
  });
}
