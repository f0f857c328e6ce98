/**
 * Fits parameters so that the mean square of some residuals is least.
 *
 * Residuals that are linear in all parameters take one solve. Otherwise a damped Gauss-Newton search
 * runs from many starts, and at each of its steps the parameters that are linear are solved exactly,
 * so that it only has to search for the others.
 */

import type { Domain } from './domaintypes';
import { Descent, type Problem, solveLinear, type VectorFunction } from './least-squares/descent';
import { dot, type Vector } from './linear-algebra';
import { bisectZero } from './poi';
import { qrOfColumns, qrSolve } from './qr';

export type { VectorFunction };

export interface LeastSquaresResult {
  solution: number[];
  MSE: number;
}

export interface SearchOptions {
  /** Marks the parameters that the residuals are linear in, all marked ones together. */
  linearSubset?: readonly boolean[];
  /** Where the general starts of each parameter lie. */
  bounds?: readonly (Domain | undefined)[];
  /** Where the search may go with each parameter. */
  domains?: readonly Domain[];
  /** Starts that the data suggest, beside the general ones. */
  starts?: readonly Vector[];
  /** A solution of old that wins if the search finds nothing better. */
  preferredInitialGuess?: Vector;
}

/** Starts of every size and sign, away from round numbers that models treat as special. */
const guessTable = [
  18.9, 0.105, 0.0113, 0.089, 4.414, 0.373, 0.06, 0.149, 1.84, 9.26, 5, 0.7, 0.2, 1.13, 2.61, 1,
  0.007, 30, 120, 1500, 0.0004, 7.23, -1, -0.0081, -0.03, -28.6, -1.71, -0.4, -6.94, -0.777, -500,
];

/** With these steps, the starts in bounded intervals differ from parameter to parameter. */
const primes = [3, 5, 7, 11, 13, 17, 19];

export function evaluateMeanSquare(residuals: VectorFunction, parameters: Vector): number {
  const values = residuals(...parameters);
  return dot(values, values) / values.length;
}

/**
 * The best parameters for residuals that are linear in all of them. The derivatives are off by this share of their size.
 *
 * Where the effect of a parameter is nearly that of others, huge terms have to cancel out, and leave rounding errors in
 * the curve. Such a parameter is 0 unless the fit gains more by it: over days or years, the highest powers often do.
 */
export function optimizeLinear(
  residuals: VectorFunction,
  derivatives: readonly VectorFunction[],
  rounding = Number.EPSILON,
): LeastSquaresResult {
  const origin = derivatives.map(() => 0);
  const columns = derivatives.map((derivative) => derivative(...origin));
  // In units of their own: the powers of a year are so different in size that they only seem to depend on each other.
  // No column is then larger than a constant one: of a line over both °C and °F, it is a slope that becomes 0.
  const sizes = columns.map((column) => {
    const largest = column.reduce((a, b) => Math.max(a, Math.abs(b)), 0);
    return 2 ** Math.ceil(Math.log2(largest || 1));
  });
  const { r, ...factors } = qrOfColumns(
    columns.map((column, k) => column.map((value) => value / sizes[k])),
  );
  const solve = (rank: number): LeastSquaresResult[] => {
    const kept = r.map((row, i) => (i < rank ? row : row.map(() => 0)));
    let solution = origin;
    // Each step removes the rounding errors of the one before, as far as it makes no new ones.
    const results = Array.from({ length: 8 }, () => {
      const move = qrSolve({ ...factors, r: kept }, residuals(...solution));
      solution = solution.map((value, k) => value - move[k] / sizes[k]);
      return { solution, MSE: evaluateMeanSquare(residuals, solution) };
    });
    return results.slice(1);
  };

  const unfitted = Math.sqrt(evaluateMeanSquare(residuals, origin));
  const pivots = r.map((row, i) => Math.abs(row[i]));
  const certain = pivots.filter((pivot) => pivot > 4096 * rounding * pivots[0]).length;
  let best: LeastSquaresResult = { solution: origin, MSE: Number.NaN };
  let leastError = Number.POSITIVE_INFINITY;
  for (let rank = certain; rank <= r.length; rank++) {
    const results = solve(rank);
    const nearest = results.reduce((a, b) => (b.MSE <= a.MSE ? b : a));
    const terms = nearest.solution.map((value, k) => Math.abs(value) * sizes[k]);
    const noise = rounding * (Math.max(...terms) / 16 + rank * unfitted);
    // A single result can come near by chance.
    const error =
      noise + results.reduce((sum, { MSE }) => sum + Math.sqrt(MSE), 0) / results.length;
    if (error < leastError) [best, leastError] = [nearest, error];
  }
  return best;
}

/** The best parameters for any residuals, as far as the search finds them. */
export function optimizeNonLinear(
  residuals: VectorFunction,
  derivatives: readonly VectorFunction[],
  options: SearchOptions = {},
): LeastSquaresResult {
  const { linearSubset = [], bounds = [], domains, starts = [], preferredInitialGuess } = options;
  const indices = derivatives.map((_, k) => k);
  const linear = indices.filter((k) => linearSubset[k]);
  const searched = indices.filter((k) => !linearSubset[k]);
  const problem: Problem = { residuals, derivatives, linear, searched, domains };
  const guesses = generateInitialGuesses(derivatives.length).map((guess, i) =>
    guess.map((value, j) => moveIntoDomain(value, bounds[j], i * primes[j % primes.length])),
  );
  const results = [race(problem, guesses)];
  const scaled: Problem = { ...problem, isScaled: true };
  const nearCount = Math.max(10, starts.length / 10);
  const near = selectBestGuesses(starts, nearCount, (start) => solveLinear(scaled, start).MSE);
  if (near.length > 0) results.push(race(scaled, near));
  const nearest = results.reduce((a, b) => (isAsGood(residuals, a, b) ? a : b));
  const found = findCrossing(residuals, [...guesses, ...starts], nearest);
  if (!preferredInitialGuess) return found;
  const preferred = new Descent(problem, preferredInitialGuess).advance(100);
  return isAsGood(residuals, preferred, found) ? preferred : found;
}

/**
 * Solves one equation in one parameter between two places of different signs, unless it is solved. That takes no
 * slopes: a probability can be flat but for a narrow stretch, and numbers of trials only change it in steps.
 */
function findCrossing(
  residuals: VectorFunction,
  guesses: readonly Vector[],
  found: LeastSquaresResult,
): LeastSquaresResult {
  if (found.solution.length > 1 || residuals(...found.solution).length > 1) return found;
  if (isAsGood(residuals, found, { ...found, MSE: 0 })) return found;
  const valueAt = (x: number) => residuals(x)[0];
  const places = guesses.map(([x]) => x).sort((a, b) => a - b);
  const values = places.map(valueAt);
  let best = found;
  for (let i = 1; i < places.length; i++) {
    const zero = bisectZero(places[i - 1], values[i - 1], places[i], values[i], valueAt);
    if (!zero || zero[1] ** 2 >= best.MSE) continue;
    const [x, value] = zero;
    const whole = [Math.floor(x), Math.ceil(x)].find((count) => valueAt(count) === value);
    best = { solution: [whole ?? x], MSE: value ** 2 };
  }
  return best;
}

/** Where the best of the starts leads. Few steps tell which of them deserve more. */
function race(problem: Problem, starts: readonly Vector[]): LeastSquaresResult {
  const field = starts.map((start) => new Descent(problem, start));
  const finalistCount = Math.max(5, starts.length / 8);
  const finalists = selectBestGuesses(field, finalistCount, (descent) => descent.advance(3).MSE);
  const [best] = selectBestGuesses(finalists, 1, (descent) => descent.advance(60).MSE);
  return best.advance(250);
}

/** Those with the least errors. */
function selectBestGuesses<Entry>(
  field: readonly Entry[],
  count: number,
  getError: (entry: Entry) => number,
): Entry[] {
  return field
    .map((entry) => ({ entry, error: getError(entry) }))
    .sort((a, b) => compareErrors(a.error, b.error))
    .slice(0, count)
    .map(({ entry }) => entry);
}

/** Ascending; an error that is no number comes last. */
function compareErrors(a: number, b: number): number {
  if (Number.isNaN(a) || Number.isNaN(b)) return Number(Number.isNaN(a)) - Number(Number.isNaN(b));
  return a === b ? 0 : a - b;
}

/** Starting points for n parameters: all zeros, all ones and mixtures of the table. */
export function generateInitialGuesses(n: number): number[][] {
  return guessTable.map((_, i) =>
    Array.from({ length: n }, (_, j) => {
      if (i < 2 && n !== 1) return i;
      return guessTable[(503 * (i * n + j)) % guessTable.length];
    }),
  );
}

/** A start within the domain; one between two finite ends depends on the place alone. */
function moveIntoDomain(value: number, domain: Domain | undefined, place: number): number {
  if (domain?.type !== 'known') return value;
  const [low, high] = domain.bounds;
  if (low === Number.NEGATIVE_INFINITY) {
    return high === Number.POSITIVE_INFINITY ? value : high - Math.exp(-value);
  }
  if (high === Number.POSITIVE_INFINITY) return low + Math.exp(value);
  const last = guessTable.length - 1;
  const share = place % guessTable.length;
  return (share / last) * high + ((last - share) / last) * low;
}

/**
 * Sets parameters that are next to nothing to 0, unless the fit suffers by more than rounding
 * errors. Those are measured by what the residuals are without any fit.
 */
export function tryRoundingSmallParametersToZero(
  residuals: VectorFunction,
  result: LeastSquaresResult,
): LeastSquaresResult {
  const solution = result.solution.map((value) => (Math.abs(value) < 1e-6 ? 0 : value));
  const rounded = { solution, MSE: evaluateMeanSquare(residuals, solution) };
  return isAsGood(residuals, rounded, result) ? rounded : result;
}

/** Makes parameters positive of which only the square counts, unless they were negative before. */
export function tryPositiveParameters(
  residuals: VectorFunction,
  result: LeastSquaresResult,
  before: Vector,
): LeastSquaresResult {
  let best = result;
  for (const [k, value] of result.solution.entries()) {
    if (value >= 0 || before[k] < 0) continue;
    const solution = [...best.solution];
    solution[k] = -value;
    const positive = { solution, MSE: evaluateMeanSquare(residuals, solution) };
    if (isAsGood(residuals, positive, best)) best = positive;
  }
  return best;
}

/**
 * Whether a result fits as well as another, but for rounding errors. Those are measured by what the
 * residuals are without any fit.
 */
function isAsGood(
  residuals: VectorFunction,
  { solution, MSE }: LeastSquaresResult,
  other: LeastSquaresResult,
): boolean {
  if (!Number.isFinite(MSE)) return false;
  const rise = MSE - other.MSE;
  if (!(rise > 0) || other.MSE + 2 ** -8 * rise === other.MSE) return true;
  const origin = solution.map(() => 0);
  const unfitted = evaluateMeanSquare(residuals, origin);
  if (!Number.isFinite(unfitted)) return false;
  return Math.sqrt(MSE) - Math.sqrt(other.MSE) <= 2 ** -44 * Math.sqrt(unfitted);
}
