/**
 * Fits parameters so that the mean square of some residuals is least.
 *
 * Residuals that are linear in all parameters take one solve. Otherwise a damped Gauss-Newton search
 * runs from many starts, and at each of its steps the parameters that are linear are solved exactly,
 * so that it only has to search for the others.
 */

import { approx } from './distance';
import type { Domain } from './domaintypes';
import {
  dot,
  type Matrix,
  multiply,
  solveSquare,
  subtract,
  transpose,
  type Vector,
} from './linear-algebra';
import { type Factorization, isNumericallyFullRank, qr, qrSolve } from './qr';

/** One number for every data point, from all parameters. */
export type VectorFunction = (...parameters: number[]) => Vector;

export interface LeastSquaresResult {
  solution: number[];
  MSE: number;
}

export interface SearchOptions {
  /** Marks the parameters that the residuals are linear in, all marked ones together. */
  linearSubset?: readonly boolean[];
  /** Where each parameter may lie. */
  bounds?: readonly (Domain | undefined)[];
  /** Starts that the data suggest, beside the general ones. With them, fewer starts need a long look. */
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

/** The best parameters for residuals that are linear in all of them. */
export function optimizeLinear(
  residuals: VectorFunction,
  derivatives: readonly VectorFunction[],
): LeastSquaresResult {
  const origin = derivatives.map(() => 0);
  const jacobian = transpose(derivatives.map((derivative) => derivative(...origin)));
  const factors = qr(jacobian, { mutateInput: true });
  const solve = (regularize: boolean): LeastSquaresResult => {
    let solution = origin;
    // The second step removes the rounding errors of the first.
    for (let step = 0; step < 2; step++) {
      solution = subtract(solution, qrSolve(factors, residuals(...solution), { regularize }));
    }
    return { solution, MSE: evaluateMeanSquare(residuals, solution) };
  };
  const plain = solve(false);
  if (isNumericallyFullRank(factors)) return plain;
  const regularized = solve(true);
  return 0.999 * regularized.MSE <= plain.MSE ? regularized : plain;
}

/** The best parameters for any residuals, as far as the search finds them. */
export function optimizeNonLinear(
  residuals: VectorFunction,
  derivatives: readonly VectorFunction[],
  options: SearchOptions = {},
): LeastSquaresResult {
  const { linearSubset = [], bounds = [], starts = [], preferredInitialGuess } = options;
  const indices = derivatives.map((_, k) => k);
  const linear = indices.filter((k) => linearSubset[k]);
  const searched = indices.filter((k) => !linearSubset[k]);
  const problem = { residuals, derivatives, linear, searched };
  const run = (guess: Vector, maxIterations: number): LeastSquaresResult =>
    dampedGaussNewton(problem, guess, maxIterations);
  const selectBest = (guesses: readonly Vector[], count: number, maxIterations: number) =>
    guesses
      .map((guess) => ({ guess, MSE: run(guess, maxIterations).MSE }))
      .sort((a, b) => compareErrors(a.MSE, b.MSE))
      .slice(0, count)
      .map(({ guess }) => guess);
  const guesses = generateInitialGuesses(derivatives.length).map((guess, i) =>
    guess.map((value, j) => moveIntoDomain(value, bounds[j], i * primes[j % primes.length])),
  );
  const finalists = selectBest([...guesses, ...starts], starts.length > 0 ? 3 : 5, 3);
  const [best] = selectBest(finalists, 1, 60);
  const found = run(best, 250);
  if (!preferredInitialGuess) return found;
  const preferred = run(preferredInitialGuess, 100);
  if (!Number.isFinite(preferred.MSE)) return found;
  const isAsGood = preferred.MSE < found.MSE || approx(preferred.MSE, found.MSE, 8);
  return isAsGood ? preferred : found;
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

/** Residuals with their parameters divided into the linear ones and those to search for. */
interface Problem {
  residuals: VectorFunction;
  derivatives: readonly VectorFunction[];
  linear: number[];
  searched: number[];
}

/** Searches downhill from one start. Every step that is tried counts as an iteration. */
function dampedGaussNewton(
  problem: Problem,
  start: Vector,
  maxIterations: number,
): LeastSquaresResult {
  const { residuals, derivatives, searched } = problem;
  let part = factorizeLinear(problem, start);
  let solution = solveLinear(problem, part, start);
  let MSE = evaluateMeanSquare(residuals, solution);
  let damping = 0.001;
  let iterations = 0;
  let hasConverged = false;
  while (iterations < maxIterations && !hasConverged && Number.isFinite(MSE)) {
    const slopes = searched.map((k) => derivatives[k](...solution));
    const remainders = slopes.map((slope) => removeLinear(part, slope));
    const gradient = multiply(slopes, removeLinear(part, residuals(...solution)));
    const curvature = slopes.map((slope) => multiply(remainders, slope));
    let hasImproved = false;
    while (iterations < maxIterations && !hasConverged && !hasImproved) {
      iterations++;
      const step = solveSquare(dampen(curvature, damping), gradient);
      const moved = moveParameters(solution, searched, step);
      hasConverged = moved.every((value, k) => value === solution[k]);
      const trialPart = factorizeLinear(problem, moved);
      const trial = solveLinear(problem, trialPart, moved);
      const trialMSE = evaluateMeanSquare(residuals, trial);
      hasImproved = trialMSE < MSE;
      if (hasImproved) {
        part = trialPart;
        solution = trial;
        MSE = trialMSE;
        damping *= 0.1;
      } else {
        damping = Math.max(damping, 1e-64) * 2;
      }
    }
  }
  return { solution, MSE };
}

function dampen(matrix: Matrix, damping: number): Matrix {
  return matrix.map((row, i) => row.map((value, j) => (i === j ? value + damping : value)));
}

/** The parameters with a step taken off those at the given indices. */
function moveParameters(parameters: Vector, indices: number[], step: Vector): Vector {
  const moved = [...parameters];
  for (const [i, k] of indices.entries()) moved[k] -= step[i];
  return moved;
}

/** The derivatives by the linear parameters at one point, and their factors. */
interface LinearPart {
  jacobian: Matrix;
  factors: Factorization;
}

function factorizeLinear({ derivatives, linear }: Problem, at: Vector): LinearPart | undefined {
  if (linear.length === 0) return undefined;
  const jacobian = transpose(linear.map((k) => derivatives[k](...at)));
  return { jacobian, factors: qr(jacobian) };
}

/** The parameters with the linear ones at their best. */
function solveLinear(problem: Problem, part: LinearPart | undefined, at: Vector): Vector {
  if (!part) return at;
  const step = qrSolve(part.factors, problem.residuals(...at), { regularize: true });
  return moveParameters(at, problem.linear, step);
}

/** What remains of a vector once the linear parameters have taken up all they can. */
function removeLinear(part: LinearPart | undefined, vector: Vector): Vector {
  if (!part) return vector;
  const taken = qrSolve(part.factors, vector, { regularize: true });
  return subtract(vector, multiply(part.jacobian, taken));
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
  const MSE = evaluateMeanSquare(residuals, solution);
  if (!Number.isFinite(MSE)) return result;
  const rise = MSE - result.MSE;
  const unfitted = evaluateMeanSquare(
    residuals,
    solution.map(() => 0),
  );
  const isNoise = rise <= 2 ** -96 * unfitted || result.MSE + 2 ** -8 * rise === result.MSE;
  return rise <= 0 || isNoise ? { solution, MSE } : result;
}
