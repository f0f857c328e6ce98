/** Expressions of the language against the same functions written by hand. */

import { BuiltIn } from '#core/math/builtin';
import builtinframe from '#core/math/builtinframe';
import { PolicyGraphing } from '#core/math/policyGraphing';
import type { Expression } from '#parsenodes';
import { parse } from '#parser';
import type { BenchLine } from './bench';

const calls = 1e6;

function compile<Result>(latex: string): (x: number) => Result {
  const tree = parse(latex).getConcreteTree(PolicyGraphing, builtinframe) as Expression;
  return tree.getCompiledFunction<Result>(['x']).fn;
}

/** Each function is called from a loop of its own, as a curve's sampler calls one function. */
function repeat(fn: (x: number) => unknown): () => unknown {
  const loop = new Function(
    'fn',
    `return () => { let last; for (let i = 0; i < ${calls}; i++) last = fn(i * 1e-3); return last; }`,
  );
  return loop(fn);
}

const { sin } = BuiltIn;

export const lines: BenchLine[] = [
  {
    name: 'sin(x) + x²/3, a million times',
    ours: repeat(compile<number>('\\sin\\left(x\\right)+\\frac{x^2}{3}')),
    peer: repeat((x) => sin(x) + (x * x) / 3),
    limit: 1.5,
  },
  {
    name: 'x² + a list of ten, a million times',
    ours: repeat(compile<number[]>('x^2+\\left[1,2,3,4,5,6,7,8,9,10\\right]')),
    peer: repeat((x) => {
      const y = x * x;
      return [y + 1, y + 2, y + 3, y + 4, y + 5, y + 6, y + 7, y + 8, y + 9, y + 10];
    }),
    limit: 1.5,
  },
];
