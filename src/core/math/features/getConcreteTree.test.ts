/*
 * Checks how statements are resolved to concrete trees. The tables send LaTeX through resolve,
 * which gives the tree or the failure of the last statement, and compare its value, the value of
 * its compiled function, or its error with the dependencies. The later tests cover limits on size
 * and depth, and which trees are shared. Where a definition has to change between two resolutions,
 * they take the frame from resolveStatements and set names in it directly.
 */
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { type Broadcast, List } from '#parsenodes';
import { parse } from '#parser';
import * as errors from '../errormsg';
import { getFrame } from '../frameGraphing';
import type { Value } from '../functions';
import type { ErrorNode } from '../parsenode/base';
import { PolicyGraphing } from '../policyGraphing';
import { resolve, resolveStatements } from '../test-statements';
import { prettyPrint, ValueType } from '../types';

/**
 * JSON has no notation for NaN and Infinity, so the reference file and the tables give them as
 * strings.
 */
type Wanted = number | 'NaN' | 'Infinity' | Wanted[];

interface Reference {
  latex: string[];
  expected: Wanted;
  tolerance?: number;
  degrees?: boolean;
}

function expectValue(value: unknown, wanted: Wanted, tolerance = 1e-12): void {
  if (Array.isArray(wanted)) {
    expect(value).toHaveLength(wanted.length);
    // Recursion covers nesting, such as a list of points, where each element is an array itself.
    for (const [index, element] of wanted.entries()) {
      expectValue((value as Value[])[index], element, tolerance);
    }
  } else if (typeof wanted === 'string' || wanted === 0) {
    // Zero can't be the divisor of the relative error below, so it is compared exactly. NaN works
    // here as well, because toBe takes NaN to be equal to itself.
    expect(value).toBe(Number(wanted));
  } else {
    // The tolerance is relative: with 1e-12, a wanted 1000 may be missed by about 1e-9.
    expect(Math.abs((value as number) / wanted - 1)).toBeLessThanOrEqual(tolerance);
  }
}

/**
 * The path is relative to the working directory. The file is read while the tests are collected,
 * because its entries become the rows of the table.
 */
const references: Reference[] = JSON.parse(
  readFileSync('tests/reference/expression-values.json', 'utf8'),
);
test.for(references.map((reference) => [reference.latex.join(', '), reference] as const))(
  '%s has its reference value',
  ([, { latex, expected, degrees, tolerance }]) => {
    const { concrete } = resolveStatements(latex, degrees ? Math.PI / 180 : 1);
    // Only the last statement is compared; those before it supply definitions.
    expectValue(concrete.at(-1)?.asValue(), expected, tolerance);
  },
);

// Indices typed in LaTeX count from 1, unlike those of elementAt. So f([1,2]) over [5,6,8] gives 5
// + 6 = 11 for n = 1 and 6 + 8 = 14 for n = 2.
test.for<[statements: string[], value: Wanted]>([
  // A definition sees the parameters of the function around it.
  [['a=x^2', 'f(x)=a+1', 'f(3)'], 10],
  // Its sums and integrals have letters of their own.
  [['A=\\int_0^1x^2dx', 'f(x)=Ax', 'f(6)'], 2],
  [['S(n)=\\sum_{k=1}^{n}k', 'T(k)=\\sum_{n=1}^{k}S(n)', 'T(4)'], 20],
  [['f(x)=\\int_0^{\\int_0^1xdx}8xdx', 'f(2)'], 1],
  [['p=(2,5)', 'p.y(3)'], 15],
  [
    ['[(1,2),(3,4)]+(10,20)'],
    [
      [11, 22],
      [13, 24],
    ],
  ],
  [['2(1,2)-(1,1)/2'], [1.5, 3.5]],
  [['[1,2,3]+[10,20]'], [11, 22]],
  [['\\sum_{i=1}^{3}[i,i^2]'], [6, 14]],
  [['[0.1,0.2...0.5]'], [0.1, 0.2, 0.3, 0.4, 0.5]],
  [['[5...1]'], [5, 4, 3, 2, 1]],
  [
    ['L=[5,6,7]', '[L[1.9],L[0],L[4]]'],
    [5, 'NaN', 'NaN'],
  ],
  [
    ['L=[5,6,7]', 'L[L>5]'],
    [6, 7],
  ],
  [
    ['L=[5,6,7]', 'L[[3,1]]'],
    [7, 5],
  ],
  [['L=[5,6,7]', 'L[5...]'], []],
  [
    ['[(1,2),(3,4)][2...3]'],
    [
      [3, 4],
      ['NaN', 'NaN'],
    ],
  ],
  [['f(M)=M.\\total', 'f([1,2,3])'], 6],
  [
    ['f(n)=\\sum_{k=0}^{1}[5,6,8][n+k]', 'f([1,2])'],
    [11, 14],
  ],
  [['\\max([1,5],[3,4])'], [3, 5]],
  [['\\operatorname{quantile}([1,2,3,4],[0,1])'], [1, 4]],
  [['[\\operatorname{normaldist}(3),\\operatorname{normaldist}(7)].\\operatorname{mean}'], [3, 7]],
  [['\\operatorname{normaldist}().\\operatorname{cdf}(0)'], 0.5],
  [['\\operatorname{join}([],1,[2,3])'], [1, 2, 3]],
  [['\\{1<2:3,4\\}'], 3],
])('%s is computed at once', ([statements, value]) => {
  expectValue(resolve(...statements).asValue(), value);
});

// In the first row x = 2 must give 2 + 4 + 8 = 14. If the sum captured the x that is passed in for
// a, it would give 1 + 4 + 27 = 32 instead.
test.for<[statements: string[], x: number, value: Wanted]>([
  // Free variables keep apart from bound ones of the same name.
  [['f(a)=\\sum_{x=1}^{3}a^x', 'f(x)'], 2, 14],
  [['g(t)=\\int_0^1txdx', 'g(x)'], 3, 1.5],
  [['f(b)=\\int_0^bxdx', 'f(x)'], 3, 4.5],
  [['f(a)=\\frac{d}{dx}(ax)', 'f(x)'], 3, 3],
  [['f(x)=x^3', "f''(x)"], 2, 12],
  [['a=3', '\\frac{d}{da}(a^2x)'], 2, 12],
  [['[1,2,3]x+[10,20]'], 2, [12, 24]],
  [['L=[x,2x]', 'L+\\operatorname{sort}(L+0,[2,1])'], 1, [3, 3]],
  [['L=[1,2]+x', 'L-\\operatorname{sort}(L,[2,1])'], 5, [-1, 1]],
  [['f(t)=[5,6]t^2', "f'([1,2])x"], 1, [10, 24]],
  [['\\max([1,5],x)'], 3, [3, 5]],
  [['[5,6,7][x]'], 2, 6],
  [['f(n)=\\sum_{k=0}^{1}[5,6,8][n+k]', 'f([1,2])x'], 2, [22, 28]],
])('%s is computed from x', ([statements, x, value]) => {
  const { fn } = resolve(...statements).getCompiledFunction<Value>(['x']);
  expectValue(fn(x), value);
});

const aNumber = prettyPrint(ValueType.Number);
const aPoint = prettyPrint(ValueType.Point);
test.for<[statements: string[], error: ErrorNode]>([
  [['a(1,2)'], errors.functionNotDefined('a')],
  [['a=5', 'a(1,2)'], errors.variableAsFunction('a')],
  [['D=\\operatorname{normaldist}()', 'D(2)'], errors.distributionAsFunction('D')],
  [['f(x)=x', 'f+1'], errors.identifierAsFunction('f')],
  [['f(x)=x', 'f(1,2)'], errors.wrongArity('f', 1, 2)],
  [['a=3', 'f(a)=a'], errors.parameterAlreadyDefined('a')],
  [['\\operatorname{det}(1)'], errors.functionUnsupported('det')],
  [['\\operatorname{polygon}(1,2)+1'], errors.unexpectedSymbol('polygon')],
  [['[1].\\operatorname{join}()'], errors.wrongArity('.join', 1, 0, '.join([3,4])')],
  [['[1].\\operatorname{random}(1,2,3)'], errors.randomArity()],
  [['a=5', 'a.\\operatorname{sort}()'], errors.dotLHSTypeError('.sort', aNumber)],
  [['f(x)=x', '[1].f'], errors.illegalDotCall('f')],
  [['i=2', '\\sum_{i=1}^{3}i'], errors.shadowedIndex('i')],
  [['\\sum_{i=1}^{i}2'], errors.badSumBoundDependency('i')],
  [['\\sum_{i=1}^{3}\\sum_{i=1}^{2}i'], errors.shadowedIndex('i')],
  [['a=(1,2)', '\\frac{d}{da}a'], errors.derivativeVariableTypeError('a', [aPoint])],
  [['(1,2)+3'], errors.addTypeError([aPoint, aNumber])],
  [['\\{x>1:[1,2],[1,2,3]\\}'], errors.piecewiseBranchLengthError('x')],
  [['[1,2,4...10]'], errors.nonArithmeticRange()],
  [['[1...n]'], errors.variableRange(['n'])],
  // The index is named as typed, but no slider is offered for it.
  [
    ['\\sum_{n=1}^{3}\\operatorname{total}([1...n])'],
    errors.variableRange(['n']).setDependencies([]),
  ],
  [
    ['f(b)=\\operatorname{total}([1...b])', "f'(2)"],
    errors.variableRange(['b']).setDependencies([]),
  ],
  [['[1,2][[1,n]]'], errors.variableListIndicies(['n'])],
  [['[1,2][[1,2]+n]'], errors.variableListIndicies(['n'])],
  [['[1,2][[1,2]>n]'], errors.variableFilter(['n'])],
  [['5[2...]'], errors.indexTypeError([aNumber, prettyPrint(ValueType.ListOfNumber)])],
  [['\\operatorname{random}(n)'], errors.variableSampleSize(['n'])],
  [['\\operatorname{random}(0.5)'], errors.badSampleSize()],
  // All terms would have the same order.
  [
    ['\\sum_{n=1}^{3}\\operatorname{shuffle}([1,2,3])'],
    errors.variableSeed(['n']).setDependencies([]),
  ],
  [['\\operatorname{sort}([n,1])'], errors.functionFreeVariable('sort', 'n')],
  [
    ['\\operatorname{histogram}([1],n)'],
    errors.illegalBinWidth('histogram').setDependencies(['n']),
  ],
])('%s is refused', ([statements, error]) => {
  const failure = resolve(...statements) as ErrorNode;
  expect(failure.getError()).toEqual(error.getError());
  // The message alone does not tell which symbols a slider may be offered for, so the dependencies
  // are compared separately.
  expect(failure.getDependencies()).toEqual(error.getDependencies());
});

// The time limit is part of the check: a list of 10^9 elements that was made first and refused
// afterwards would hardly stay within it.
test('lists and samples that are too long are refused before they are made', {
  timeout: 10_000,
}, () => {
  const message = errors.deeplyNested().getError();
  for (const latex of [
    '[1...10^9]',
    '\\operatorname{random}(10^9)',
    '\\operatorname{random}(\\infty)',
  ]) {
    expect((resolve(latex) as ErrorNode).getError()).toEqual(message);
  }
});

test.for([
  ['\\operatorname{mean}(L)', 5000.5],
  ['\\operatorname{corr}(L,3L)', 1],
  ['\\operatorname{total}(\\sin(L)^2+\\cos(L)^2)', 10000],
])('%s takes lists as long as they can be', ([latex, value]) => {
  // Sums over 10000 elements gather rounding errors, hence the nine decimals. The mean of 1 to
  // 10000 is 10001 / 2 = 5000.5.
  expect(resolve('L=[1...10000]', String(latex)).asValue()).toBeCloseTo(Number(value), 9);
});

test('a sum can have as many terms as there may be nodes', () => {
  const sumOf = (term: string) => resolve(new Array(5000).fill(term).join('+'));
  expect(sumOf('1').asValue()).toBe(5000);
  // Here the terms can't be folded to a constant, so the compiled function has to cope with all
  // 5000 of them: 5000 * 2 = 10000.
  expect(sumOf('x').getCompiledFunction().fn(2)).toBe(10000);
});

test('long chains of definitions are quickly resolved', { timeout: 10_000 }, () => {
  const chain = (first: string, next: (index: number) => string) =>
    Array.from({ length: 600 }, (_, index) => (index === 0 ? first : next(index)));
  const functions = chain('f_0(x)=x', (index) => `f_{${index}}(x)=f_{${index - 1}}(x)+1`);
  // The chain runs from index 0 to 599. It starts with 2 and adds 1 in 599 steps, which makes 601.
  expect(resolve(...functions, 'f_{599}(2)').asValue()).toBe(601);
  const variables = chain('a_0=2', (index) => `a_{${index}}=a_{${index - 1}}+1`);
  expect(resolve(...variables, 'a_{599}').asValue()).toBe(601);
});

test('definitions that never end are refused', () => {
  const { frame } = resolveStatements(['f(x)=g(x-1)', 'g(x)=f(x)+1', 'a=b', 'b=a']);
  for (const latex of ['f(3)', 'a']) {
    // The endless recursion throws something other than an ErrorNode, which tryGetConcreteTree
    // turns into a parse error.
    const failure = parse(latex).tryGetConcreteTree(PolicyGraphing, frame) as ErrorNode;
    expect(failure.getError()).toEqual(errors.parseError().getError());
  }
});

test('a definition is resolved once, until something changes that it rests on', () => {
  const { frame } = resolveStatements(['a=2', 'b=a+1', 'L=[b,x]', 'c=5']);
  // Each call parses a new node, which has no record of its own yet. An identical result can
  // therefore only come from the tree kept with the definition of L.
  const resolveL = () => parse('L').getConcreteTree(PolicyGraphing, frame);
  const before = resolveL();
  // L does not rest on c, so its look-ups still agree although the frame has changed.
  frame.set('c', parse('c=6'));
  expect(resolveL()).toBe(before);
  // L names only b, and b names a. The change has to be noticed through the definition in between.
  frame.set('a', parse('a=3'));
  expect(resolveL()).not.toBe(before);
  expect((resolveL() as List).args[0].asValue()).toBe(4);
});

test('an integral is computed once for all calls, whatever their letters', () => {
  const { frame } = resolveStatements(['A=\\int_0^1xdx', 'f(x)=[A,x]']);
  const call = (latex: string) => parse(latex).getConcreteTree(PolicyGraphing, frame) as List;
  // The two calls give x different values, and x is also the variable of the integral behind A.
  // The validity check sets such inner names apart, so the integral keeps its one tree in both
  // calls.
  expect(call('f(2)').args[0]).toBe(call('f(3)').args[0]);
});

test('a tree that a new frame takes over follows the changes of that frame', () => {
  const { raw, frame } = resolveStatements(['a=1', 'b=a+1', 'b']);
  const [a, b, user] = raw;
  // The new frame holds the very same nodes for a and b, not newly parsed ones, so the look-ups
  // recorded in the old frame agree with it.
  const renewed = getFrame({}).set('a', a).set('b', b);
  const before = user.getConcreteTree(PolicyGraphing, frame);
  expect(user.getConcreteTree(PolicyGraphing, renewed)).toBe(before);
  // The successful check before this moved the record to the new frame and its revision. A later
  // change there must still make it invalid, which gives 5 + 1 = 6.
  renewed.set('a', parse('a=5'));
  expect(user.getConcreteTree(PolicyGraphing, renewed).asValue()).toBe(6);
});

test('a list that is used twice is walked by one loop', () => {
  const twice = resolve('L=[1,2,x]', 'L+\\sin(L)L') as Broadcast;
  // Both uses of L resolve to the identical list, and buildBroadcast recognises a known list by
  // identity, not by its contents.
  expect(twice._lists).toHaveLength(1);
  // Also where the loops were made apart from each other.
  const loops = resolve('L=[1,2,3]', 'M=Lx', 'M+M') as Broadcast;
  // M resolves to one loop, which is merged with itself: the second time its list and its symbol
  // are both known at the same place, so nothing is added.
  expect(loops._lists).toHaveLength(1);
});

test('a free variable beside a bound one of its name is still looped over later', () => {
  // The integral binds a symbol that is also called x. If applyToLists took that typed name for a
  // bound one, the list would count as fixed and its 5000 elements would be written out at once.
  expect(resolve('[1...5000]x+\\int_0^1xdx').isBroadcast).toBe(true);
});

test('shuffling and sorting leave the list of the definition alone', () => {
  const { concrete } = resolveStatements([
    'L=[1...50]',
    '\\operatorname{shuffle}(L)',
    '\\operatorname{sort}(L,-L)',
    'L',
  ]);
  const [list, shuffled, sorted, after] = concrete as List[];
  const values = Array.from({ length: 50 }, (_, index) => index + 1);
  // The first and the last statement share one tree, so shuffling or sorting in place would show
  // up here.
  expect(after).toBe(list);
  expect(after.asValue()).toEqual(values);
  expect(shuffled.asValue()).not.toEqual(values);
  // The values are copied first because sort works in place, and the comparator is needed because
  // the default order is that of strings.
  expect([...(shuffled.asValue() as number[])].sort((a, b) => a - b)).toEqual(values);
  expect(sorted.asValue()).toEqual([...values].reverse());
});

test('random numbers depend on their place and on the seed of the user, not on the time', () => {
  const draw = (latex: string) => resolve(latex).asValue() as number[];
  const [a, b] = draw('\\operatorname{random}(2)');
  expect(a).not.toBe(b);
  // The same text resolved again must repeat its numbers, while the seed 7 in the next check must
  // change them.
  expect(draw('\\operatorname{random}(2)')).toEqual([a, b]);
  expect(draw('\\operatorname{random}(2,7)')).not.toEqual([a, b]);
  expect(draw('[\\operatorname{random}(),\\operatorname{random}()]')).toHaveLength(2);
});

test('constants need neither policy nor frame', () => {
  // Left out, the arguments default to a policy and an empty frame. The step is taken from the
  // first two numbers: 1, 3, 5, 7.
  expect(parse('[1,3...7]').getConcreteTree().asValue()).toEqual([1, 3, 5, 7]);
  expect(parse('[-2,0.5]').getConcreteTree()).toBeInstanceOf(List);
});
