/*
 * Checks least-squares fits against stored reference solutions and against small data whose answer
 * can be worked out by hand. A model and its slopes become residuals and derivatives, and that
 * pair is spread into the linear or the nonlinear solver. Solutions are compared by relative error
 * where rounding is expected, and exactly where a parameter has to become 0.
 */
import { expect, test } from 'vitest';
import fits from '../../../tests/reference/regressions.json';
import {
  generateInitialGuesses,
  optimizeLinear,
  optimizeNonLinear,
  tryRoundingSmallParametersToZero,
  type VectorFunction,
} from './least-squares';

type Model = (x: number, ...parameters: number[]) => number;

/** The residuals of a model over data, and their derivatives from those of the model. */
function problem(x: number[], y: number[], model: Model, slopes: Model[]) {
  const residuals: VectorFunction = (...p) => y.map((value, i) => value - model(x[i], ...p));
  // A residual is the value minus the model, so its derivative is the model's slope with the sign
  // turned.
  const derivatives = slopes.map(
    (slope): VectorFunction =>
      (...p) =>
        x.map((value) => -slope(value, ...p)),
  );
  return [residuals, derivatives] as const;
}

function reference(name: string) {
  const { lists, solutions } = fits.find((fit) => fit.name === name)!;
  const { x_1: x, y_1: y } = lists as Record<string, number[]>;
  // Values come in the key order of the solution, which a model's parameters must share to be
  // compared directly.
  return { x, y, solution: Object.values(solutions[0]) };
}

function expectSolution(solution: number[], expected: number[], tolerance: number): void {
  // The error is relative, so no expected value may be 0.
  const errors = solution.map((value, i) => Math.abs(value / expected[i] - 1));
  expect(Math.max(...errors)).toBeLessThan(tolerance);
}

test('a polynomial of the fifth degree is fitted through values in the millions', () => {
  const { x, y, solution } = reference('fifth degree');
  const powers = [0, 1, 2, 3, 4, 5].map(
    (k): Model =>
      (t) =>
        t ** k,
  );
  const model: Model = (t, ...p) => p.reduce((sum, value, k) => sum + value * t ** k, 0);
  expectSolution(optimizeLinear(...problem(x, y, model, powers)).solution, solution, 1e-9);
});

test('the search finds certified solutions that are hard to reach', () => {
  const decay = reference('NIST MGH10');
  const exponential: Model = (x, a, b, c) => a * Math.exp(b / (x + c));
  const found = optimizeNonLinear(
    ...problem(decay.x, decay.y, exponential, [
      (x, _a, b, c) => Math.exp(b / (x + c)),
      (x, a, b, c) => exponential(x, a, b, c) / (x + c),
      (x, a, b, c) => (-b * exponential(x, a, b, c)) / (x + c) ** 2,
    ]),
    { linearSubset: [true, false, false] },
  );
  expectSolution(found.solution, decay.solution, 1e-8);
});

// The bounds spread the 31 starting frequencies evenly from 0 to 2π but do not confine the search.
test('within bounds a frequency is found, not one of its aliases', () => {
  const { x, y, solution } = reference('sine');
  const model: Model = (t, c, s, w, d) => c * Math.sin(w * t) + s * Math.cos(w * t) + d;
  const found = optimizeNonLinear(
    ...problem(x, y, model, [
      (t, _c, _s, w) => Math.sin(w * t),
      (t, _c, _s, w) => Math.cos(w * t),
      (t, c, s, w) => t * (c * Math.cos(w * t) - s * Math.sin(w * t)),
      () => 1,
    ]),
    {
      linearSubset: [true, true, false, true],
      bounds: [undefined, undefined, { type: 'known', bounds: [0, 2 * Math.PI] }, undefined],
    },
  );
  const [a, b, c, d] = solution;
  // a * sin(b * t + c) + d splits into a sine weighted by a * cos(c) and a cosine weighted by a *
  // sin(c), which leaves only the frequency to search for.
  expectSolution(found.solution, [a * Math.cos(c), a * Math.sin(c), b, d], 1e-7);
});

test('of two equally good solutions the preferred start keeps its own', () => {
  // The residual 4 - p² is 0 at both -2 and 2, so only the start can decide between them.
  const parabola = problem([1], [4], (_, p) => p * p, [(_, p) => 2 * p]);
  const solve = (start: number) =>
    optimizeNonLinear(...parabola, { preferredInitialGuess: [start] }).solution[0];
  expect(solve(-3)).toBeCloseTo(-2, 10);
  expect(solve(3)).toBeCloseTo(2, 10);
});

test('an intercept that is only noise becomes exactly 0', () => {
  for (const y of [
    [2, 4, 6],
    [0.1, 0.2, 0.3],
  ]) {
    const [residuals, derivatives] = problem([1, 2, 3], y, (x, m, b) => m * x + b, [
      (x) => x,
      () => 1,
    ]);
    const found = optimizeLinear(residuals, derivatives);
    expect(tryRoundingSmallParametersToZero(residuals, found).solution[1]).toBe(0);
  }
});

test('a small parameter that matters stays', () => {
  // The slope is below the limit of 1e-6, but setting it to 0 raises the mean square from 0 to
  // 2.5e-14, as much as without any fit, so the same object comes back.
  const [residuals] = problem([1, 2], [1e-7, 2e-7], (x, m) => m * x, [(x) => x]);
  const found = { solution: [1e-7], MSE: 0 };
  expect(tryRoundingSmallParametersToZero(residuals, found)).toBe(found);
});

test('a parameter that the data cannot tell from another is 0', () => {
  const twice = problem([1, 2, 3], [3, 6, 9], (x, a, b) => a * x + b * x, [(x) => x, (x) => x]);
  const { solution } = optimizeLinear(...twice);
  expect(solution[0]).toBeCloseTo(3, 14);
  expect(solution[1]).toBe(0);
});

test('over the temperature in both °C and °F, a line uses one of them and its constant', () => {
  const celsius = [12.5, 14.1, 17.3, 18.2, 21.9, 25.4];
  // This column is 1.8 times the first plus 32 times the constant, so endlessly many triples fit
  // equally well; with b at 0 the rest is the plain line over celsius.
  const fahrenheit: Model = (t) => 1.8 * t + 32;
  const both: Model = (t, a, b, c) => a * t + b * fahrenheit(t) + c;
  const slopes: Model[] = [(t) => t, fahrenheit, () => 1];
  const { solution } = optimizeLinear(
    ...problem(celsius, [2.1, 3.9, 6.2, 7.8, 10.1, 12.2], both, slopes),
  );
  expect(solution[1]).toBe(0);
  expectSolution([solution[0], solution[2]], [0.78057077, -7.18240703], 1e-8);
});

test('without data there is no fit and no failure', () => {
  // The mean square of no residuals is 0 / 0.
  expect(optimizeLinear(...problem([], [], (x, m) => m * x, [(x) => x])).MSE).toBeNaN();
});

test('a single parameter tries every start once', () => {
  const starts = generateInitialGuesses(1).flat();
  // The table index moves by 503 % 31 = 7 per start, and 7 shares no factor with 31, so no entry
  // repeats.
  expect(new Set(starts).size).toBe(31);
  expect(generateInitialGuesses(2).slice(0, 3)).toEqual([
    [0, 0],
    [1, 1],
    [-6.94, 4.414],
  ]);
});
