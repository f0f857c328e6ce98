/** Finds where the sign of a function changes between two samples. */
import { comesToZero, endPrecision, endsAtZero, type Place } from './ends';
import type { Samples } from './samples';

/** The two ends of the first edge, the two ends of the second … */
export type Edges = Int32Array;

/** Where the sign changes on each edge. */
interface Places {
  xs: Float64Array;
  ys: Float64Array;
}

export interface Crossings extends Places {
  /** 1 where the function vanishes, and does not jump or end. */
  areZeros: Uint8Array;
}

/** No zero has interpolated values like these; poles have. */
const poleBound = 1e250;
/** Next to a zero, values that are smaller than this share of others can have any sign. */
export const roundingNoise = 1e-9;
/** How many times finer than the tolerances a second search is. */
export const closerLook = 64;

/**
 * What share an end has in the place where the straight line between two values of opposite sign vanishes.
 * Beside an infinite value a finite one gets all the weight, and beside any other a zero does.
 */
export function weightOfZero(value: number, other: number): number {
  const areInfinite = !Number.isFinite(value) && !Number.isFinite(other);
  return areInfinite ? 0.5 : 1 / (1 - value / other);
}

/** The sign changes, to within the tolerances. The ends of each edge have to be of different sign. */
export function findCrossings(edges: Edges, samples: Samples): Crossings {
  const { places, found } = searchCrossings(edges, samples);
  const crossings = { ...places, areZeros: new Uint8Array(edges.length / 2) };
  const brackets = samples.getBrackets(edges.length / 2);
  const doubtful = judgeCrossings(brackets, found, samples, crossings);
  if (doubtful.length === 0 || !samples.deadline.hasTime()) return crossings;
  const scales = Float64Array.from(doubtful, (at) => scaleOf(brackets, at));
  narrow(brackets, doubtful, samples, 1 / closerLook);
  placeCrossings(brackets, doubtful, crossings);
  const unclear = new Set(judgeCrossings(brackets, doubtful, samples, crossings));
  for (const [index, at] of doubtful.entries()) {
    // Around a jump the values stay as large as they were.
    const isSteady = unclear.has(at) && !(scaleOf(brackets, at) < scales[index] / 2);
    if (!isSteady || !crossings.areZeros[at / 6]) continue;
    const [ax, ay, , bx, by] = brackets.subarray(at, at + 6);
    const [a, b]: Place[] = [
      [ax, ay],
      [bx, by],
    ];
    const isZero = comesToZero(a, b, samples) || comesToZero(b, a, samples);
    crossings.areZeros[at / 6] = Number(isZero);
  }
  return crossings;
}

/** The same where only the places matter. */
export function locateCrossings(edges: Edges, samples: Samples): Places {
  return searchCrossings(edges, samples).places;
}

/** The places, and where the brackets of the samples begin in which they were found. */
function searchCrossings(edges: Edges, samples: Samples): { places: Places; found: Int32Array } {
  const { xs, ys, values } = samples;
  const count = edges.length / 2;
  const places = { xs: new Float64Array(count), ys: new Float64Array(count) };
  const brackets = samples.getBrackets(count);
  const open = new Int32Array(count);
  let countOfOpen = 0;
  for (let index = 0; index < count; index++) {
    const a = edges[2 * index];
    const b = edges[2 * index + 1];
    if (samples.isOutside(a) || samples.isOutside(b)) {
      places.xs[index] = (xs[a] + xs[b]) / 2;
      places.ys[index] = (ys[a] + ys[b]) / 2;
      continue;
    }
    const at = 6 * index;
    brackets[at] = xs[a];
    brackets[at + 1] = ys[a];
    brackets[at + 2] = values[a];
    brackets[at + 3] = xs[b];
    brackets[at + 4] = ys[b];
    brackets[at + 5] = values[b];
    open[countOfOpen++] = at;
  }
  const found = open.subarray(0, countOfOpen);
  narrow(brackets, found, samples, 1);
  // Right before the function ends, it may still vanish.
  const ending = found.filter((at) => Number.isNaN(brackets[at + 2] + brackets[at + 5]));
  narrow(brackets, ending, samples, endPrecision);
  placeCrossings(brackets, found, places);
  return { places, found };
}

/** The larger of the two values of a bracket. */
function scaleOf(brackets: Float64Array, at: number): number {
  return Math.max(Math.abs(brackets[at + 2]), Math.abs(brackets[at + 5]));
}

/**
 * Halves the brackets that begin at these positions until they are no wider than this share of the
 * tolerances. A bracket holds two ends, each with its coordinates and its value.
 */
function narrow(
  brackets: Float64Array,
  positions: Int32Array,
  samples: Samples,
  share: number,
): void {
  const { probes } = samples;
  /** The brackets still to be halved, and how many times too wide each is. */
  const wide = new Int32Array(positions.length);
  const sizes = new Float64Array(positions.length);
  let count = 0;
  for (const at of positions) {
    const width = brackets[at] - brackets[at + 3];
    const height = brackets[at + 1] - brackets[at + 4];
    sizes[count] = samples.countTolerances(width, height) / share;
    wide[count] = at;
    if (sizes[count] > 1) count++;
  }
  while (count > 0 && samples.deadline.hasTime()) {
    probes.replace(count);
    const { xs, ys, values } = probes;
    for (let index = 0; index < count; index++) {
      const at = wide[index];
      xs[index] = (brackets[at] + brackets[at + 3]) / 2;
      ys[index] = (brackets[at + 1] + brackets[at + 4]) / 2;
    }
    probes.evaluate();
    let left = 0;
    for (let index = 0; index < count; index++) {
      const at = wide[index];
      const value = values[index];
      // Which end it replaces is anybody's guess, so that a branch here would cost more than the rest.
      const end = at + 3 * (Number(value > 0) ^ Number(brackets[at + 2] > 0));
      brackets[end] = xs[index];
      brackets[end + 1] = ys[index];
      brackets[end + 2] = value;
      const size = sizes[index] / 2;
      wide[left] = at;
      sizes[left] = size;
      if (size > 1) left++;
    }
    count = left;
  }
}

/** Notes where the straight line between the ends of each bracket vanishes, or where the function ends. */
function placeCrossings(brackets: Float64Array, positions: Int32Array, { xs, ys }: Places): void {
  for (const at of positions) {
    const az = brackets[at + 2];
    const bz = brackets[at + 5];
    const shareOfA = Number.isNaN(az) ? 0 : Number.isNaN(bz) ? 1 : weightOfZero(az, bz);
    const shareOfB = Number.isNaN(bz) ? 0 : Number.isNaN(az) ? 1 : weightOfZero(bz, az);
    xs[at / 6] = shareOfA * brackets[at] + shareOfB * brackets[at + 3];
    ys[at / 6] = shareOfA * brackets[at + 1] + shareOfB * brackets[at + 4];
  }
}

/**
 * Notes which of the crossings in these brackets are zeros. Those that need a closer look are given back: the value
 * between two others is as large as they are at a jump, and larger beside a pole, but also where lines cross.
 */
function judgeCrossings(
  brackets: Float64Array,
  positions: Int32Array,
  samples: Samples,
  { xs, ys, areZeros }: Crossings,
): Int32Array {
  const { probes } = samples;
  probes.keep(0);
  for (const at of positions) probes.add(xs[at / 6], ys[at / 6]);
  probes.evaluate();
  const doubtful: number[] = [];
  for (let index = 0; index < positions.length; index++) {
    const at = positions[index];
    const crossing = at / 6;
    const az = brackets[at + 2];
    const bz = brackets[at + 5];
    if (Number.isNaN(az) || Number.isNaN(bz)) {
      const [inner, outer] = Number.isNaN(az) ? [at + 3, at] : [at, at + 3];
      // The line is already there on the inner side of a very thin region.
      const isThin = brackets[inner + 2] === Number.MIN_VALUE;
      const beyond: Place = [brackets[outer], brackets[outer + 1]];
      areZeros[crossing] = Number(
        !isThin && endsAtZero([xs[crossing], ys[crossing]], beyond, samples),
      );
      continue;
    }
    const value = probes.values[index];
    const isBetween = value >= az === bz >= value && Math.abs(value) < poleBound;
    const scale = scaleOf(brackets, at);
    const isFaint = scale < poleBound && Math.abs(value) <= roundingNoise * scale;
    const endsOnZero = az === 0 || bz === 0;
    const isClear = 2 * Math.abs(value) < Math.min(Math.abs(az), Math.abs(bz));
    areZeros[crossing] = Number(isBetween || isFaint || endsOnZero);
    if (!endsOnZero && !isClear) doubtful.push(at);
  }
  return Int32Array.from(doubtful);
}
