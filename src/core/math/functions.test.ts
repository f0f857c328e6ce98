/*
 * Compiles expression trees and hand-written bodies to callables and compares their results with
 * known values. Some trees are built from nodes directly, others are read from the text of the
 * language. The tests also take a compiled function through the loss and return of its callable,
 * and through the loop that fills a whole list.
 */
import { expect, test } from 'vitest';
import {
  Add,
  Constant,
  DummyIndex,
  type Expression,
  FreeVariable,
  Multiply,
  Product,
  RawExponent,
  Sum,
} from '#parsenodes';
import { parse } from '#parser';
import { getFrame } from './frameGraphing';
import {
  type CompiledFunction,
  closureFunctionWithBuiltIn,
  dehydrateGraphData,
  evaluateAll,
  rehydrateGraphData,
} from './functions';
import { Seed } from './parsenode/seed';
import { defaultPolicy } from './policy';
import type { SketchBranch } from './sketch-branch';
import { resolve } from './test-statements';

const x = new FreeVariable('x');

test('names that mean something in generated code are variables like any other', () => {
  const names = ['in', 'do', 'class', 'Math', 'values', 'BuiltIn', 'loops', 'a-b', 'a$b', '\u03b8'];
  const sum = names.reduce<Expression>(
    (rest, name) => new Add([rest, new RawExponent([new FreeVariable(name), new Constant(1)])]),
    new Constant(0),
  );
  const { fn, args } = sum.getCompiledFunction();
  expect(args).toEqual(names);
  // The ten powers of 2 add up to 1023; a value that is lost or counted twice would change the
  // sum.
  expect(fn(...names.map((_, index) => 2 ** index))).toBe(2 ** names.length - 1);
});

// The texts try to end a string literal in generated code: by a quote, by a backslash that uses up
// the escape of the quote, and by Unicode line separators.
test.for(['");globalThis.hit=1;//', '\\");globalThis.hit=1;//', '\u2028globalThis.hit=1\u2029'])(
  'the seed %j of a saved graph runs no script',
  (text) => {
    const frame = getFrame({ globalRandomSeed: new Seed(text) });
    const tree = parse('\\sum_{n=1}^{3}x\\operatorname{random}()', { seedPrefix: text });
    const { fn } = tree.getConcreteTree(defaultPolicy, frame).getCompiledFunction(['x']);
    const value = fn(1);
    expect(value).toBeGreaterThan(0);
    expect(value).toBeLessThan(3);
    expect(globalThis).not.toHaveProperty('hit');
  },
);

test('constants keep their value in generated code', () => {
  for (const value of [-0, -3, 1e-320, 2 ** 60, NaN, -Infinity, 0.1]) {
    // toBe compares like Object.is, so it tells -0 from 0 and accepts NaN as equal to itself.
    expect(new Constant(value).getCompiledFunction().fn()).toBe(value);
  }
  // literal puts a negative number in parentheses, so the whole of -3 is squared, giving 9 and not
  // -9.
  expect(new RawExponent([new Constant(-3), x]).getCompiledFunction().fn(2)).toBe(9);
});

// Bounds are rounded: 1 to 2.5 runs over 1, 2, 3, and -2.5 to 0 over -2, -1, 0. An empty range
// gives 0 and 1. From 2 ** 53 on, adding 1 may change nothing, so the last row ends after two
// terms instead of looping for ever.
test.for([
  [1, 2.5, 6, 6],
  [-2.5, 0, -3, 0],
  [1, 0, 0, 1],
  [Infinity, 5, 0, 1],
  [5, -Infinity, 0, 1],
  [1, Infinity, NaN, NaN],
  [-Infinity, 1, NaN, NaN],
  [NaN, 1, NaN, NaN],
  [1e17, 1e17, 1e17, 1e17],
  [2 ** 53 - 1, 2 ** 53 + 4, 2 ** 54, (2 ** 53 - 1) * 2 ** 53],
] as const)('from %d to %d the sum is %d and the product %d', ([lower, upper, sum, product]) => {
  const n = new DummyIndex('n');
  for (const [Operator, expected] of [
    [Sum, sum],
    [Product, product],
  ] as const) {
    const args = [n, new FreeVariable('a'), new FreeVariable('b'), n];
    const operator = new Operator(args);
    expect(operator.getCompiledFunction(['a', 'b']).fn(lower, upper)).toBe(expected);
    expect(operator.evaluate(lower, upper, n)).toBe(expected);
  }
});

test('what a loop does not change is computed with the right values', () => {
  const tree = resolve('[1,2](\\sum_{n=1}^{3}(nx^2+\\int_0^ntxdt))') as Expression;
  // For x = 2 each term is 4n + n², so the sum is 5 + 12 + 21 = 38, and the list doubles it to 76.
  expect(tree.getCompiledFunction<number[]>(['x']).fn(2)).toEqual([
    expect.closeTo(38, 12),
    expect.closeTo(76, 12),
  ]);
});

test('a compiled function is plain data while it travels', () => {
  const compiled: CompiledFunction = new Multiply([x, new Constant(7)]).getCompiledFunction();
  const branches = [{ compiled }, {}] as SketchBranch[];
  // structuredClone throws on a function, so the callable has to go first.
  dehydrateGraphData(branches);
  const copy = structuredClone(branches);
  rehydrateGraphData(copy);
  expect(copy[0].compiled?.fn?.(6)).toBe(42);
  expect(copy[1]).toEqual({});
});

test('functions that differ only in their numbers keep their own', () => {
  const compile = (a: string) =>
    (resolve(`[1,2](\\sum_{n=1}^{2}nx+${a})`) as Expression).getCompiledFunction<number[]>();
  // These differ only in fractions, which compile moves out of the code, so they can share one
  // compilation; each must still read its own list of fractions.
  const [half, quarter, tiny] = ['0.5', '0.25', '10^{-7}'].map(compile);
  expect(half.fn(1)).toEqual([3.5, 7]);
  expect(quarter.fn(1)).toEqual([3.25, 6.5]);
  expect(tiny.fn(0)).toEqual([1e-7, 2e-7]);
  // Inside quotes, what looks like a helper variable or a fraction must stay as it is; only the
  // 1.5 outside is moved.
  const text = closureFunctionWithBuiltIn<string>([], 'return "$tmp7 is 1.5" + 1.5;');
  expect(text()).toBe('$tmp7 is 1.51.5');
});

test.for([
  ['compiled', closureFunctionWithBuiltIn(['x', 'y'], 'return $x - 0.5 * $y;')],
  ['plain', (x: number, y: number) => x - 0.5 * y],
] as const)('a %s function is evaluated at all places from one to another', ([, fn]) => {
  const values = new Float64Array(4);
  // Places 1 and 2 give 2 - 1 and 3 - 2. Place 3 would give 2, so its 0 shows that the end is
  // excluded.
  evaluateAll(fn, values, 1, 3, Float64Array.of(1, 2, 3, 4), Float64Array.of(2, 2, 4, 4));
  expect([...values]).toEqual([0, 1, 1, 0]);
});
