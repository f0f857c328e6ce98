/*
 * Checks how regression residuals are rewritten, solved for and bounded, using three short lists
 * of data. Each model is parsed as `y_1-(model)` and made concrete against the shared `frame`, so
 * a test works on the residuals and not on the model. The first group carries known parameters
 * into the candidates, compares the residuals and maps the parameters back. The others cover
 * models that must stay as they are, the parameters that count as linear, and the bounds of the
 * search.
 */
import { expect, test } from 'vitest';
import { Constant } from '#parsenodes';
import { parse } from '#parser';
import type { Expression } from '../parsenode/expression';
import { PolicyGraphing } from '../policyGraphing';
import { mapInitialGuesses, solveForOriginalParameters } from '../reparameterization';
import { resolveStatements } from '../test-statements';

const { frame } = resolveStatements(['x_1=[1,2,4,7]', 'x_2=[3,1,4,1]', 'y_1=[3,2,5,9]']);

/**
 * The parentheses matter: without them `y_1-mx_1+b` would subtract only the first term of the
 * model.
 */
function residualsOf(model: string): Expression {
  return parse(`y_1-(${model})`).getConcreteTree(PolicyGraphing, frame) as Expression;
}

function evaluate(tree: Expression, values: ReadonlyMap<string, Constant>): number[] {
  // The same array orders the arguments and the compiled function, so the two can't get out of
  // step. A symbol without a value becomes NaN and shows up in the residuals.
  const symbols = tree.getDependencies();
  const parameters = symbols.map((symbol) => Number(values.get(symbol)?.asValue()));
  return tree.getCompiledFunction<number[]>(symbols).fn(...parameters);
}

function rounded(values: Iterable<unknown>): string[] {
  return [...values].map((value) => Number(value).toPrecision(10));
}

// The last number counts the candidates that can be used with these values. `ae^{bx_1}` has three:
// the product as it stands, and the factor in the exponent with either sign. With a = 2 the
// negative one drops out, which leaves 2.
test.for<[model: string, values: Record<string, number>, candidates: number]>([
  ['a\\sin(bx_1+c)+d', { a: 2, b: 0.7, c: 0.5, d: 3 }, 1],
  ['d-a\\cos(b(x_1-c))', { d: 3, a: 2, b: 0.7, c: 0.5 }, 1],
  ['a\\sin(2x_1+c)+d', { a: 2, c: 0.5, d: 3 }, 1],
  ['ae^{bx_1}', { a: 2, b: -0.3 }, 2],
  ['ae^{bx_1}+c', { a: -2, b: 0.3, c: 1 }, 2],
  ['a\\cdot b^{x_1}', { a: 2, b: 1.3 }, 2],
  ['a(1+r)^{x_1}', { a: 2, r: 0.3 }, 2],
  ['ae^{bx_1+c}', { a: 2, b: 0.3, c: 0.5 }, 1],
  ['a\\cdot2^{x_1/b}', { a: 2, b: 3 }, 2],
])('%s in other parameters is the same model', ([model, values, usable]) => {
  const residuals = residualsOf(model);
  const known = new Map(
    Object.entries(values).map(([symbol, value]) => [symbol, new Constant(value)]),
  );
  const expected = rounded(evaluate(residuals, known));
  let found = 0;
  for (const candidate of residuals.reparameterizeRegression()!) {
    const mapped = mapInitialGuesses(known, candidate);
    // A factor in the exponent has one sign only, and the candidate of the other sign can't be used.
    if ([...mapped.values()].some((value) => value.isNaN())) continue;
    found++;
    expect(rounded(evaluate(candidate.expression, mapped))).toEqual(expected);
    const symbols = Object.keys(values);
    const back = solveForOriginalParameters(mapped, candidate, symbols);
    expect(rounded(symbols.map((symbol) => back.get(symbol)?.asValue()))).toEqual(
      rounded(Object.values(values)),
    );
  }
  // Without this count the test would pass even if the loop skipped every candidate.
  expect(found).toBe(usable);
});

test.for([
  'mx_1+b',
  'b^{x_1}+b^{2x_1}',
  'a\\sin(bx_1)+c\\sin(dx_1)',
  'a\\cos(bx_1+c+d)',
  'x_2\\sin(bx_1+c)',
  '(-2)^{x_1}a',
])('%s is fitted as it is written', (model) => {
  expect(residualsOf(model).reparameterizeRegression()).toBeUndefined();
});

// The flags follow the order of the dependencies. In `a(b+cx_1)` the parameters b and c are linear
// together once a is fixed, so a has to be the one left out.
test.for([
  ['mx_1+b', [true, true]],
  ['ax_1^2+bx_1+c', [true, true, true]],
  ['ae^{bx_1}', [true, false]],
  ['a(b+cx_1)', [false, true, true]],
  ['\\{x_1>a:b,c\\}', [false, true, true]],
  ['a/b', [true, false]],
  ['[a,b^2,3,4]x_1', [true, false]],
] as const)('the linear parameters of %s are %j', ([model, expected]) => {
  const residuals = residualsOf(model);
  expect(residuals.findLinearSubset(residuals.getDependencies())).toEqual(expected);
});

// The upper bounds equal π over the mean gap of the data: x_1 has (7-1)/3 = 2, hence π/2, and
// steps of 0.1 give 10π. Where no bounds are given, the very same tree must come back.
test.for([
  ['\\sin(bx_1+c)', 'b', [0, Math.PI / 2]],
  ['\\sin(b\\cdot[0,0.1...10]x_1[1]+c)', 'b', [0, Math.PI * 10]],
  ['b^{x_1}', 'b', [0, Number.POSITIVE_INFINITY]],
  ['a(1+r)^{x_1}', 'r', [-1, Number.POSITIVE_INFINITY]],
  ['\\{x_1>2:\\sin(bx_1)\\}', 'b', undefined],
] as const)('the search in %s keeps %s in bounds', ([model, symbol, bounds]) => {
  const residuals = residualsOf(model);
  const restricted = residuals.deriveRegressionRestrictions();
  const domain = restricted.boundDomain(symbol);
  if (!bounds) return expect(restricted).toBe(residuals);
  expect(domain.type === 'known' && domain.bounds.map((bound) => bound.toFixed(12))).toEqual(
    bounds.map((bound) => bound.toFixed(12)),
  );
  // The value -1.5 lies below each lower bound in the table, 0 as well as -1, so at least one
  // residual has to be NaN.
  const outside = restricted.getDependencies().map((name) => (name === symbol ? -1.5 : 0.5));
  const { fn } = restricted.getCompiledFunction<number[]>(restricted.getDependencies());
  expect(fn(...outside)).toEqual(expect.arrayContaining([Number.NaN]));
});
