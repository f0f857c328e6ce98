/*
 * Checks derivatives by number. A formula is parsed, resolved with the built-in frame,
 * differentiated as a tree, resolved again and compiled, so that it can be evaluated at a point.
 * One table of smooth formulas serves two tests: the first compares derivatives with difference
 * quotients, the second makes sure that the table leaves out no argument with a usable term in
 * derivativeTerms. The remaining tests pin exact values at kinks, jumps and zeros, the separation
 * of names, and the simplified form.
 */
import { expect, test } from 'vitest';
import { parse } from '#parser';
import builtinframe from '../builtinframe';
import { BuiltInFunction, derivativeTerms } from '../parsenode/builtinfunction';
import type { Expression } from '../parsenode/expression';
import { defaultPolicy } from '../policy';

/** The tree of a formula that may name any function of the language. */
function resolve(latex: string): Expression {
  return parse(latex).getConcreteTree(defaultPolicy, builtinframe) as Expression;
}

function derivativeOf(latex: string, symbol = 'x'): Expression {
  const derivative = resolve(latex).takeDerivative(symbol);
  // Most rules only build a tree: x times y comes back as 1 times y plus 0, and becomes plain y
  // only here.
  return derivative.getConcreteTree(defaultPolicy, builtinframe);
}

/**
 * Only x is a parameter of the compiled function, so a formula in another variable has to be
 * compiled separately.
 */
function valueAt(tree: Expression, x: number): number {
  return tree.getCompiledFunction(['x']).fn(x);
}

// Every argument of every function that has a derivative, at a place where it is smooth.
const smooth: [string, number][] = [
  ['\\frac{x^2}{x+1}-3x+x\\cdot5^x+x^x+(2-x)^3', 1.3],
  ['(x-4)^{1/3}', 1.3],
  ['\\exp(x^2)+\\ln(x)+\\log(x)+\\sqrt{x}', 0.7],
  ['\\rtxsqpone(x^2)+\\rtxsqmone(x^2)', 1.4],
  ['\\sin(x^2)+\\cos(x^2)+\\tan(x^2)', 0.7],
  ['\\csc(x^2)+2\\sec(x^2)+3\\cot(x^2)', 0.7],
  ['\\arcsin(x^2)+3\\arccos(x^2)+\\arctan(x^2)+\\arccot(x)', 0.7],
  ['\\arctan(2,x)+\\arctan(x^2,3)', -1.7],
  ['\\arcsec(x^3)+3\\arccsc(x^3)', -1.7],
  ['\\sinh(x^2)+2\\cosh(x^2)+3\\tanh(x^2)', 0.7],
  ['\\csch(x^2)+2\\sech(x^2)+3\\coth(x^2)', 0.7],
  ['\\arcsinh(x^3)+\\arctanh(x^3)+\\arccsch(x^3)+\\arcsech(-x^3)', -0.7],
  ['\\arccosh(x^2)+\\arccoth(x^3)', -1.7],
  ['x!+\\erf(x^2)+\\invNorm(x^2)', 0.7],
  ['\\polyGamma(1,x^2)+\\logbase(x^2,3)+\\logbase(3,x^2)', 1.7],
  ['\\nthroot(x^2,3)+\\nthroot(3x,x^2)', 1.7],
  ['\\floor(x)+2\\ceil(x)+\\round(x)+\\sign(x)+\\abs(x^3)', -1.7],
  ['\\mod(x^2,2)+\\mod(7,x^2)', 1.7],
  ['\\mean([x,x^2,3])+\\total([x,x^2,3])+\\length([x,1])', 1.7],
  ['\\var([x,x^2,3])+2\\varp([x,x^2,3])', 1.7],
  ['\\stdev([x,x^2,3])+2\\stdevp([x,x^2,3])+\\mad([x,x^2,3])', 1.7],
  ['\\min([x,x^2,3])+2\\max([x,x^3,3])+3\\median([x,x^2,3,9])', 1.7],
  ['\\cov([x,x^2,3],[1,7,x^3])+2\\covp([x^3,7,2],[x,x^2,3])', 1.7],
  ['\\corr([x,x^2,3],[1,7,2])+2\\corr([1,7,2],[x,3,x^3])', 1.7],
  // What has no partner in the other list does not count.
  ['\\corr([x,x^2,3,9],[1,7,2])+2\\corr([1,7,2],[x,3,x^3,5])', 1.7],
  ['\\quantile([x,x^2,3,x^3],0.4)+2\\quantile([1,2,5,8],x/4)', 1.7],
  ['\\quartile([x,x^2,3,x^3,7,9],1)', 1.7],
  ['\\tscore([x,x^2,3],2)+\\tscore([1,4,7],x)', 1.7],
  ['\\distance((x,x^2),(3,4))+2\\distance((3,4),(x,x^2))', 1.7],
  ['\\midpoint((x,x^2),(3,x^3)).y+(x\\cdot(x,x^2)+(x,1)-(x^3,1)/x).x+(-(x^2,x)).x', 1.7],
  ['\\normalpdf(x,2,3)+2\\normalpdf(1,x,3)+3\\normalpdf(1,2,x)', 1.7],
  ['\\normalcdf(x,3,1,2)+2\\normalcdf(0,x,1,2)', 1.7],
  ['\\normalcdf(0,3,x,2)+2\\normalcdf(-\\infty,3,1,x)+\\normalcdf(1,\\infty,2,x)', 1.7],
  ['\\tpdf(x,4)+2\\tpdf(3,x)+\\tcdf(x,3,4)+2\\tcdf(0,x,4)', 1.7],
  ['\\invT(x,4)', 0.7],
  ['\\poissonpdf(2,x)+2\\poissoncdf(0.6,3.7,x)', 1.7],
  // Factorials and powers of such counts overflow.
  ['\\poissonpdf(180,x)+2\\poissoncdf(190,\\infty,x)', 200],
  ['\\binompdf(2,5,x)+2\\binomcdf(0.6,3.7,5,x)', 0.7],
  ['\\uniformpdf(2,x,3)+2\\uniformpdf(x/2,0,x)', 1.7],
  [
    '\\uniformcdf(x,2,1,3)+2\\uniformcdf(1,x,0,3)+\\uniformcdf(2,5,x,3)+\\uniformcdf(0,1,-1,x)',
    1.7,
  ],
  ['\\invUniform(x,2,6)+2\\invUniform(0.3,x,6)+3\\invUniform(0.3,0,x)', 0.7],
  ['\\int_{x}^{x^2}\\sin(tx)dt', 1.7],
  // The jump moves, once together with the elements of a list.
  ['\\int_{0}^{x}\\{t<0.5x:t,5\\}dt', 1.7],
  ['\\total(\\int_{0}^{[x,x^2]}\\floor(t-x)dt)', 1.2],
  ['\\sum_{n=1}^{4}nx^n+\\prod_{n=1}^{4}(x-n)', 1.7],
  ['\\{x>1:x^2,x^3\\}+(x,x^2).y+[x,x^2,3][2]', 1.7],
  ['\\total([x,x^2,3]\\cdot[x,5,x])', 1.7],
  ['\\total([(x,1),(x^2,3)].x\\cdot[2,x])', 1.7],
];

test.for(smooth)('the derivative of %s is its slope', ([latex, x]) => {
  const tree = resolve(latex);
  // The quotients reach 2h to either side, so a formula must stay smooth within 0.0002 of its
  // place.
  const h = 1e-4;
  // The error grows with the square of the step: s + c at h becomes s + 4c at 2h, and (4(s + c) -
  // (s + 4c)) / 3 leaves s.
  const change = (step: number) => (valueAt(tree, x + step) - valueAt(tree, x - step)) / (2 * step);
  // Richardson's extrapolation leaves an error of the fourth order.
  const slope = (4 * change(h) - change(2 * h)) / 3;
  // Dividing makes the tolerance relative, about 5e-9 for large and tiny slopes alike. The slope
  // itself must not be 0.
  expect(valueAt(derivativeOf(latex), x) / slope).toBeCloseTo(1, 8);
});

test('each argument that has a derivative varies in one of these formulas', () => {
  const nodes = smooth.map(([latex]) => resolve(latex));
  // The loop also visits what it appends, so it goes down through the arguments at every depth.
  for (const node of nodes) nodes.push(...node.args);
  const missed = [...derivativeTerms].flatMap(([name, terms]) => {
    const calls = nodes.filter((node) => node instanceof BuiltInFunction[name]);
    // A function that is never called counts as missed too, since some() is false for an empty
    // list. A term of 0 still needs a varying argument; only 0/0 is exempt.
    const isMissed = (term: string, index: number) =>
      term !== '0/0' && !calls.some(({ args }) => args[index].dependsOn('x'));
    return terms.flatMap((term, index) => (isMissed(term, index) ? `${name}, ${index + 1}` : []));
  });
  expect(missed).toEqual([]);
});

test.for([
  ['\\infty', 0, Number.POSITIVE_INFINITY],
  ['\\abs(x)', 0, Number.NaN],
  ['\\ln(x)', -1, Number.NaN],
  ['\\floor(x)', 3, Number.NaN],
  ['\\round(x)', 0.5, Number.NaN],
  ['\\gcd(x,4)', 3.5, Number.NaN],
  ['\\nCr(3,2)x', 3.5, 3],
  ['0^x', 2, 0],
  ['0^x', 0, Number.NaN],
  ['\\sum_{n=0}^{3}x^n', 0, 1],
  ['x^0', 0, 0],
  ['\\prod_{i=0}^{2}(x-i)', 1, -1],
  ['\\prod_{i=0}^{2}(x-1)', 1, 0],
  ['\\int_{0}^{x}t^2dt', 3, 9],
  ['\\int_{0}^{1}\\{t<x:1,0\\}dt', 1, Number.NaN],
] as const)('the derivative of %s at %d is %d', ([latex, x, expected]) => {
  // toBe tells 0 from -0 and accepts NaN for NaN. For the factors x, x-1 and x-2 at 1, the single
  // zero factor leaves 1 times -1, hence -1.
  expect(valueAt(derivativeOf(latex), x)).toBe(expected);
});

test('the letters of a formula do not catch a variable of the same name', () => {
  // Here y is the user's variable, but in the formula it stands for the second argument, 2.
  // Replacing letters one after another could turn the variable into 2.
  const derivative = derivativeOf('\\poissoncdf(0,2,y)', 'y');
  // The terms for n = 0, 1 and 2 at y = 1 are -1/e, 0 and 1/(2e), which add up to -1/(2e).
  expect(derivative.getCompiledFunction(['y']).fn(1)).toBeCloseTo(-Math.exp(-1) / 2, 14);
});

test('a derivative is simplified where constants allow', () => {
  // The check for an exponent of 0 must have been resolved away, or the outermost node would not
  // be a product of 3 and a power.
  const [coefficient, power] = derivativeOf('x^3').args;
  expect([coefficient.asValue(), power.type, power.args[1].asValue()]).toEqual([
    3,
    'RawExponent',
    2,
  ]);
  expect(derivativeOf('x\\cdot y')).toMatchObject({ type: 'FreeVariable', _symbol: 'y' });
});
