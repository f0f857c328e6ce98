/** Expressions of the language against the same functions written by hand. */

import { BuiltIn } from '#core/math/builtin';
import builtinframe from '#core/math/builtinframe';
import { PolicyGraphing } from '#core/math/policyGraphing';
import type { Expression } from '#parsenodes';
import { parse } from '#parser';
import type { BenchLine } from './bench';

/**
 * Compiles LaTeX into functions of x and times a million calls of each against a million calls of
 * a handwritten counterpart. Both sides go through `repeat`, so the cost of the loop is in both
 * times. Compiling happens while `lines` is built and is not measured.
 */
const calls = 1e6;

function compile<Result>(latex: string): (x: number) => Result {
  const tree = parse(latex).getConcreteTree(PolicyGraphing, builtinframe) as Expression;
  return tree.getCompiledFunction<Result>(['x']).fn;
}

/** Each function is called from a loop of its own, as a curve's sampler calls one function. */
function repeat(fn: (x: number) => unknown): () => unknown {
  // The count is written into the source as a literal, and x runs from 0 to 999.999. Returning the
  // last value gives the calls a use.
  const loop = new Function(
    'fn',
    `return () => { let last; for (let i = 0; i < ${calls}; i++) last = fn(i * 1e-3); return last; }`,
  );
  return loop(fn);
}

const { sin } = BuiltIn;
/**
 * The values cycle from 0.5 to 6.5. In the LaTeX of the third line the array turns into text
 * joined by commas, so both sides add up the same numbers.
 */
const data = Array.from({ length: 30 }, (_, index) => (index % 7) + 0.5);

function sumOfData(x: number): number {
  let sum = 0;
  for (const value of data) sum += value * x;
  return sum;
}

export const lines: BenchLine[] = [
  {
    name: 'sin(x) + x²/3, a million times',
    ours: repeat(compile<number>('\\sin\\left(x\\right)+\\frac{x^2}{3}')),
    peer: repeat((x) => sin(x) + (x * x) / 3),
    limit: 1.5,
  },
  {
    name: 'a list of ten times sin(x), a million times',
    ours: repeat(compile<number[]>('\\left[1,2,3,4,5,6,7,8,9,10\\right]\\sin\\left(x\\right)')),
    peer: repeat((x) => {
      // One sine serves all ten elements, so a compiled list that took it anew for each would show
      // in the ratio.
      const s = sin(x);
      return [s, 2 * s, 3 * s, 4 * s, 5 * s, 6 * s, 7 * s, 8 * s, 9 * s, 10 * s];
    }),
    limit: 1.5,
  },
  {
    name: 'a sum over 30 elements of a list, a million times',
    ours: repeat(compile<number>(`\\sum_{n=1}^{30}[${data}][n]x`)),
    peer: repeat(sumOfData),
    limit: 5,
  },
];
