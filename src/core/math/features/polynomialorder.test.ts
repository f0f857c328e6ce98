/*
 * Checks the degree in x that a parsed and resolved tree reports, and the coefficients that belong
 * to it, from the constant one up. Rows go from LaTeX through the parser and `resolve` before they
 * are asked. The coefficients go through `resolve` once more, because they come back as trees that
 * are not yet worked out.
 */
import { expect, test } from 'vitest';
import { parse } from '#parser';
import builtinframe from '../builtinframe';
import type { Expression } from '../parsenode/expression';
import { defaultPolicy } from '../policy';

function resolve(node: { getConcreteTree: Expression['getConcreteTree'] }): Expression {
  return node.getConcreteTree(defaultPolicy, builtinframe);
}

const never = Number.POSITIVE_INFINITY;

test.for([
  ['5', 0],
  ['\\sin(y)', 0],
  ['x\\cdot y', 1],
  ['x/2', 1],
  ['x^2+3x', 2],
  ['(x+1)^3', 3],
  ['\\{x>0:x\\}', 1],
  ['1/x', never],
  ['2^x', never],
  ['x^{0.5}', never],
  ['x^{-2}', never],
  ['\\{x>0:x,-x\\}', never],
  ['[x,x^2]', never],
  ['\\sin(x)', never],
] as const)('the order of %s in x is %d', ([latex, order]) => {
  expect(resolve(parse(latex) as Expression).polynomialOrder('x')).toBe(order);
});

// In `3-(x-2)(x+5)` the product is x^2 + 3x - 10, and 3 minus that leaves 13, -3 and -1.
test.for([
  ['(x+1)^2', [1, 2, 1]],
  ['2x+3', [3, 2]],
  ['-x/2', [0, -0.5]],
  ['3-(x-2)(x+5)', [13, -3, -1]],
  ['\\{x>0:2x\\}', [0, 2]],
  ['x\\cdot x\\cdot x-x', [0, -1, 0, 1]],
] as const)('the coefficients of %s in x are %j', ([latex, expected]) => {
  const coefficients = resolve(parse(latex) as Expression).getPolynomialCoefficients('x');
  const values = coefficients.map((coefficient) => resolve(coefficient).asValue());
  // The sign of a zero means nothing.
  expect(values.map((value) => Number(value) + 0)).toEqual(expected);
});
