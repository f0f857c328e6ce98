import { expect, test } from 'vitest';
import type { Constant } from '#parsenodes';
import * as errors from '../errormsg';
import type { Value } from '../functions';
import type { ErrorNode } from '../parsenode/base';
import { resolve } from '../test-statements';

/** The tree on one line, with numbers and free symbols as they are. */
function outline(latex: string): string {
  return resolve(latex)
    .repr()
    .replace(/\s/g, '')
    .replace(/BuiltInFunction\['(\w+)'\]/g, '$1')
    .replace(/(?:Constant|FreeVariable)\('?([^')]+)'?\)/g, '$1');
}

test.for([
  ['x+0', 'x'],
  ['0+x', 'x'],
  ['x-0', 'x'],
  ['0-x', 'Negative([x])'],
  ['1x', 'x'],
  ['\\frac{x}{1}', 'x'],
  ['-(-x)', 'x'],
  // A factor 0 must not hide where the other factor is undefined.
  ['0x', 'Multiply([0,x])'],
  ['x^1', 'x'],
  ['x^2', 'RawExponent([x,2])'],
  ['x^{-3}', 'RawExponent([x,-3])'],
  ['x^{\\frac{1}{2}}', 'RawExponent([x,0.5])'],
  ['x^{\\frac{2}{4}}', 'RawExponent([x,0.5])'],
  ['x^{0.2}', 'Multiply([sign([x]),RawExponent([abs([x]),0.2])])'],
  ['x^{\\frac{2}{5}}', 'Multiply([1,RawExponent([abs([x]),0.4])])'],
  ['\\sqrt[5]{x}', 'Multiply([sign([x]),RawExponent([abs([x]),0.2])])'],
  ['x^{\\pi}', `Exponent([x,${Math.PI}])`],
  ['e^x', 'exp([x])'],
  ['2^x', 'RawExponent([2,x])'],
  ['(-2)^x', 'Exponent([-2,x])'],
  ['\\int_0^tydx', 'Multiply([y,Subtract([t,0])])'],
  ['\\int_1^4ydx', 'Multiply([y,3])'],
])('%s becomes %s', ([latex, expected]) => {
  expect(outline(latex)).toBe(expected);
});

test.for<[latex: string, n: number, d: number]>([
  ['\\frac{1}{3}+\\frac{1}{6}', 1, 2],
  ['0.1+0.2', 3, 10],
  ['2^{10}', 1024, 1],
  ['\\left(\\frac{4}{9}\\right)^{0.5}', 2, 3],
  ['\\sqrt{\\frac{9}{16}}', 3, 4],
  ['\\sqrt[3]{-8}', -2, 1],
  ['\\operatorname{mod}(-3.5,1)', 1, 2],
  ['\\operatorname{total}([0.1,0.2,0.3])', 3, 5],
])('%s is exactly %d/%d', ([latex, n, d]) => {
  expect((resolve(latex) as Constant).asMaybeRationalValue()).toEqual({ n, d });
});

test.for<[latex: string, value: Value]>([
  ['\\sum_{n=1}^{10}2', 20],
  ['\\prod_{n=3}^{1}n', 1],
  // Halves go up, and where adding 1 changes nothing the index stops.
  ['\\sum_{n=1}^{2.5}n', 6],
  ['\\sum_{n=10^{17}}^{10^{17}}n', 1e17],
  ['\\sum_{n=1}^{3}\\prod_{m=1}^{n}m', 9],
  ['\\int_0^23dx', 6],
  ['[10,20,30][2.7]', 20],
  ['[10,20,30][4]', Number.NaN],
  ['(3,4).y', 4],
  ['\\operatorname{cov}([1,2,3,9,9],[2,4,6])', 2],
  [
    '\\operatorname{midpoint}([(0,0),(2,2)],(4,6))',
    [
      [2, 3],
      [3, 4],
    ],
  ],
  ['[1,2]>1', [false, true]],
])('%s is computed at once', ([latex, value]) => {
  expect(resolve(latex).asValue()).toEqual(value);
});

test.for([
  ['\\sum_{n=1}^{\\infty}\\frac{1}{n}', errors.sumInfiniteBoundError()],
  ['\\prod_{n=0/0}^{3}x', errors.productInfiniteBoundError()],
] as const)('%s is refused', ([latex, error]) => {
  expect((resolve(latex) as ErrorNode).getError()).toEqual(error.getError());
});

test('a curve is computed as written, except where rounding would leave it undefined', () => {
  const valueAt = (latex: string, x: number) => resolve(latex).getCompiledFunction().fn(x);
  expect(valueAt('x^2-2', Math.SQRT2)).toBe(Math.SQRT2 ** 2 - 2);
  expect(valueAt('\\arccos(x)', 1 + Number.EPSILON)).toBe(0);
});
