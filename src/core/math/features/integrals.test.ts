/*
 * Feeds integrals as LaTeX to the calculator and compares the numbers that come back with known
 * ones. A formula is a single row of its own in the first two tables of cases, where the result
 * has to be either very exact or NaN. The last two tests go further and use integrals inside other
 * definitions: as coefficients of a series that is drawn, and as integrands of further integrals.
 */
import { expect, test } from 'vitest';
import { Context } from '../context';
import { evaluate, statementsOf } from '../context/test-calculator';

/**
 * Gives undefined if the row has no zero value. Both tables of cases then fail, since undefined is
 * neither close to a number nor NaN.
 */
function calculate(latex: string): unknown {
  return evaluate([latex])[0].zero_values?.[0].val;
}

/** The values are those of 20-digit arithmetic. */
test.for<[string, number]>([
  // Waves
  ['\\int_0^{10}\\sin(100x)dx', 0.00437620923709297],
  ['\\int_0^{1000}\\sin(x)dx', 0.437620923709297],
  ['\\int_0^{1000}\\sin(x)^2dx', 499.767490123896],
  ['\\int_0^{100}\\sin(x^2)dx', 0.631417921866934],
  ['\\int_0^{1000}\\left|\\sin(x)\\right|dx', 636.437620923709],
  ['\\int_0^{\\pi}\\cos(100\\sin x)dx', 0.0627874004914927],
  // Peaks, near and far
  ['\\int_{-100}^{300}e^{-x^2}dx', 1.77245385090552],
  ['\\int_0^1\\frac{1}{10^{-6}+(x-0.3)^2}dx', 3136.8307621453],
  ['\\int_{-\\infty}^{\\infty}\\operatorname{normaldist}(1000,10).\\operatorname{pdf}(x)dx', 1],
  ['\\int_{-\\infty}^{\\infty}\\frac{1}{\\sqrt{200\\pi}}e^{-\\frac{(x-10^5)^2}{200}}dx', 1],
  // Infinite values
  ['\\int_0^1x^{-0.9}dx', 10],
  ['\\int_0^2\\frac{1}{\\sqrt{\\left|x^2-2\\right|}}dx', 2.45216991380353],
  ['\\int_0^2\\frac{1}{\\sqrt{\\left|\\sin(3x)-0.5\\right|}}dx', 3.50386991661211],
  // Jumps, infinite bounds, lists and integrals of integrals
  ['\\int_0^{20}\\{x>7.3:x,0\\}dx', 173.355],
  ['\\int_1^{\\infty}\\frac{\\ln x}{x^2+1}dx', 0.915965594177219],
  ['\\operatorname{total}(\\int_0^{10}\\sin([1,100]x)dx)', 1.84344773831355],
  ['\\int_0^{10}\\int_0^{10}\\sin(xy)dxdy', 5.18753467603223],
])('%s is %d', ([latex, expected]) => {
  // The error is relative, so that 0.0044 and 3136.8 are held to the same number of digits. An
  // expected value of 0 would not work here.
  const value = calculate(latex) as number;
  expect(Math.abs(value / expected - 1)).toBeLessThan(1e-11);
});

// NaN is wanted for slow convergence as well as for divergence: the third integral is 1/ln 2,
// about 1.4427, but the part near 0 shrinks too slowly to be summed up.
test.for([
  '\\int_0^1\\sin(\\frac{1}{x})dx',
  '\\int_0^{\\infty}\\sin(x)dx',
  '\\int_0^{0.5}\\frac{1}{x\\ln(x)^2}dx',
  '\\int_3^{3+10^{-6}}\\frac{1}{x-3}dx',
])('%s has no value that can be known', (latex) => {
  expect(calculate(latex)).toBeNaN();
});

test('a series is drawn in full although its coefficients are integrals', () => {
  const viewport = { xmin: -10, xmax: 10, ymin: -10, ymax: 10 };
  const statements = statementsOf([
    { latex: 'b(n)=\\frac{2}{\\pi}\\int_0^{\\pi}\\sin(nt)dt', hidden: true },
    'y=\\sum_{n=1}^{40}b(n)\\sin(nx)',
  ]);
  const viewState = { viewport, screen: { width: 800, height: 800 } };
  const [branch] = new Context().processChangeSet({ viewState, statements }).graphChanges['2']!;
  // Segments are flat lists of x and y in turn, so half the length is the number of points.
  expect((branch.segments as number[][])[0].length / 2).toBeGreaterThan(400);
});

test('an integral of integrals finds what is narrow: the sum of three random numbers', () => {
  const rows = [
    'p(x)=\\left\\{0<x<1:1,0\\right\\}',
    'q(x)=\\int_{-3}^3p(t)p(x-t)dt',
    's(x)=\\int_{-3}^3q(t)p(x-t)dt',
    's(2.9)',
  ];
  // The density of the sum is (3-x)^2/2 between 2 and 3, which gives 0.1^2/2 = 0.005 at 2.9.
  expect(evaluate(rows)[3].zero_values?.[0].val).toBeCloseTo(0.005, 10);
});
