/**
 * Definite integrals by adaptive tanh-sinh quadrature.
 *
 * An integral is cut into pieces until the estimates of all of them can be believed; one that stays
 * uncertain is NaN. A plotted formula asks for thousands of integrals, so that `quad` starts with one
 * piece and soon gives up. A value that is computed once can afford `quadOnce`, which looks closer:
 * it begins with many pieces, cut where the integrand may have peaks and jumps, and follows it into
 * infinite ends.
 */

import { mean } from './distance';
import { isOverLimit } from './loops';
import { bisectJump, type Callable } from './poi';
import { care, withCare } from './quadrature/care';
import { estimate, type Piece, type Stretch } from './quadrature/estimate';
import { isNoise } from './quadrature/noise';
import { straightened, toInfinity } from './quadrature/stretches';

export { withCare };

/** What searching a jump and estimating both sides of the cut take. */
const CALLS_OF_CUT = 250;
/** How many times an integral is cut, in a plotted formula and in a value computed once. */
const FEW_CUTS = 32;
const MANY_CUTS = 4000;
/** The pieces that each half of a stretch between two marks begins with. */
const FIRST_PIECES = 4;
/** Where jumps are known, so many places tell whether anything narrow is left between them. */
const MANY_PLACES = 128;
/** An integrand that takes more calls than this is several integrals deep: one piece has to do. */
const EXPENSIVE = 10_000;
/** How large the error of a piece may stay, compared with the whole integral. */
const FINE = 16 * Number.EPSILON;
const COARSE = 1e-12;
/** The values of an integrand that is an integral itself are less exact. */
const NESTED = 100;

/** The integral of f from a to b, cut where it is known to jump; NaN where it does not converge. */
export function quad(f: Callable, a: number, b: number, jumps: readonly number[] = []): number {
  if (Number.isNaN(a) || Number.isNaN(b)) return Number.NaN;
  // Taken from 0, an integral that vanishes does not turn into -0.
  if (b < a) return 0 - quad(f, b, a, jumps);
  if (a === b) return Number.isFinite(a) ? 0 : Number.NaN;
  const ends = [a];
  for (const jump of [...jumps].sort((x, y) => x - y)) {
    if (isBefore(ends[ends.length - 1], jump) && isBefore(jump, b)) ends.push(jump);
  }
  ends.push(b);
  const before = care.calls;
  const pieces = ends.slice(1).flatMap((end, index) => {
    const stretch = drawn(f, ends[index], end);
    const piece = estimate(stretch);
    const isCutOff = piece.remainder > 1e-10 * piece.magnitude;
    // What is 0 at all places may be more between them.
    const isDoubtful = piece.magnitude === 0 && (jumps.length === 0 || !isZero(stretch));
    if (!isCutOff && !isDoubtful) return [piece];
    const parts = halves(stretch.f, stretch.from, stretch.to);
    return (isCutOff ? parts : parts.flatMap(cutEvenly)).map(estimate);
  });
  return sum(pieces, care.calls > before);
}

/** Whether the integrand is 0 at many places, evenly spread. */
function isZero({ f, from, to }: Stretch): boolean {
  for (let k = 0.5; k < MANY_PLACES; k++) {
    if (f(from + ((to - from) * k) / MANY_PLACES) !== 0) return false;
  }
  return true;
}

/** Closer together, places are blurred by rounding. */
function isBefore(x: number, y: number): boolean {
  return y - x > 1e-12 * Math.min(Math.abs(x), Math.abs(y));
}

/** The integrand between two ends, which may be infinite, drawn onto a finite stretch. */
function drawn(f: Callable, a: number, b: number): Stretch {
  if (Number.isFinite(a) && Number.isFinite(b)) return { f, from: a, to: b };
  if (Number.isFinite(b)) return { f: toInfinity(f, b, -1), from: 0, to: 1 };
  if (Number.isFinite(a)) return { f: toInfinity(f, a, 1), from: 0, to: 1 };
  return { f: (s) => onLine(f, s), from: -1, to: 1 };
}

/**
 * The same, computed once and with care. The marks are places where the integrand may have a peak, a
 * jump or a pole: pieces begin there.
 */
export function quadOnce(f: Callable, a: number, b: number, marks: readonly number[] = []): number {
  if (Number.isNaN(a) || Number.isNaN(b)) return Number.NaN;
  if (b < a) return 0 - quadOnce(f, b, a, marks);
  if (a === b) return Number.isFinite(a) ? 0 : Number.NaN;
  return withCare(() => {
    const inside = marks
      .filter((mark) => isBefore(a, mark) && isBefore(mark, b))
      .sort((x, y) => x - y);
    if (inside.length === 0 && !Number.isFinite(b - a)) inside.push(pointBetween(a, b));
    const before = care.calls;
    const middleValue = f(pointBetween(a, b));
    const cost = care.calls - before;
    if (cost > EXPENSIVE) return quad(f, a, b);
    if (!Number.isFinite(middleValue) && Number.isFinite(b - a)) {
      // Both sides of a gap in the very middle can grow without end and still cancel out.
      const piece = estimate({ f, from: a, to: b });
      if (piece.error <= COARSE * piece.magnitude) return sum([piece], cost > 0);
    }
    const ends = [a, ...inside, b];
    const stretches = ends.slice(1).flatMap((end, index) => stretchesBetween(f, ends[index], end));
    return sum(stretches.flatMap(cutEvenly).map(estimate), cost > 0);
  });
}

function pointBetween(a: number, b: number): number {
  if (Number.isFinite(b - a)) return mean(a, b);
  if (Number.isFinite(a)) return a + 1;
  return Number.isFinite(b) ? b - 1 : 0;
}

function stretchesBetween(f: Callable, from: number, to: number): Stretch[] {
  if (from === Number.NEGATIVE_INFINITY) return halves(toInfinity(f, to, -1), 0, 1);
  if (to === Number.POSITIVE_INFINITY) return halves(toInfinity(f, from, 1), 0, 1);
  return halves(f, from, to);
}

/** Each half has one end that may need care. */
function halves(f: Callable, from: number, to: number): Stretch[] {
  const middle = mean(from, to);
  return [straightened(f, from, middle), straightened(f, to, middle)];
}

function cutEvenly({ f, from, to }: Stretch): Stretch[] {
  const ends = Array.from(
    { length: FIRST_PIECES },
    (_, i) => from + ((to - from) * i) / FIRST_PIECES,
  );
  return ends.map((end, i) => ({ f, from: end, to: ends[i + 1] ?? to }));
}

/** The integrand on the whole line, drawn onto -1 to 1. */
function onLine(f: Callable, s: number): number {
  const scale = (1 + s) * (1 - s);
  return (f(s / scale) * (1 + s * s)) / scale ** 2;
}

/** The integral over all pieces, which are cut until every estimate can be believed. */
function sum(pieces: Piece[], isNested: boolean): number {
  const isCareful = care.lastCall !== Number.POSITIVE_INFINITY;
  const mostCuts = isCareful ? MANY_CUTS : FEW_CUTS;
  const tolerance = (isCareful ? FINE : COARSE) * (isNested ? NESTED : 1);
  const width = pieces.reduce((total, { from, to }) => total + Math.abs(to - from), 0);
  let open = pieces.map((piece) => ({ ...piece, errorBefore: Number.POSITIVE_INFINITY }));
  let value = 0;
  let magnitude = 0;
  let doubt = 0;
  let cuts = 0;
  care.calls += CALLS_OF_CUT * pieces.length;

  for (;;) {
    // Values that are computed once are limited by their calls, so that they do not depend on the machine.
    if (!isCareful && isOverLimit()) return Number.NaN;
    const whole = open.reduce((total, piece) => total + piece.magnitude, magnitude);
    if (!Number.isFinite(whole)) return Number.NaN;
    const next: typeof open = [];
    for (const piece of open) {
      const { f, from, to, error } = piece;
      const isSure =
        error <= tolerance * whole ||
        (error > piece.errorBefore / 16 &&
          isNoise(error / Math.abs(to - from), whole / width, f, from, to));
      if (!isSure && cuts < mostCuts && care.calls < care.lastCall) {
        cuts++;
        care.calls += CALLS_OF_CUT;
        for (const part of cutInTwo(piece)) next.push({ ...estimate(part), errorBefore: error });
        continue;
      }
      value += piece.value;
      magnitude += piece.magnitude;
      if (!isSure) doubt += piece.error;
    }
    if (next.length === 0) break;
    open = next;
  }
  const rounding = 8 * Number.EPSILON * magnitude;
  // On a curve nobody sees an error so much smaller than the parts that cancel out.
  const unseen = isCareful ? 64 * rounding : 1e-9 * magnitude;
  // Between ends that are nearly equal, rounded places blur the values.
  const farthest = Math.max(...pieces.flatMap(({ from, to }) => [Math.abs(from), Math.abs(to)]));
  const blur = (64 * Number.EPSILON * farthest * magnitude) / width;
  if (doubt > Math.max(unseen, blur, (isCareful ? 1e-10 : 1e-5) * Math.abs(value)))
    return Number.NaN;
  return Math.abs(value) <= rounding ? 0 : value;
}

/** At a jump or a pole in the inner part of the piece, else in the middle. */
function cutInTwo({ f, from, to }: Piece): Stretch[] {
  const low = from + (to - from) / 16;
  const high = to - (to - from) / 16;
  const middle = (low + high) / 2;
  const jump = bisectJump(low, f(low), middle, f(middle), high, f(high), f);
  if (!jump) {
    return [
      { f, from, to: middle },
      { f, from: middle, to },
    ];
  }
  const cut = mean(jump[0][0], jump[1][0]);
  return [straightened(f, cut, from), straightened(f, cut, to)];
}
