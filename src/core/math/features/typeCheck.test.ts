/*
 * Resolves LaTeX whose types or argument counts do not fit and compares the error with the
 * expected one, then makes sure that valid relatives of it pass. One test calls typeCheck
 * directly, with arguments that are not the node's own. The last test feeds the usage examples
 * from arity messages back into the calculator, so that an example which itself fails comes to
 * light. The parser is imported without a name, for its side effects alone.
 */
import { expect, test } from 'vitest';
import { Add, Constant, OrderedPair } from '#parsenodes';
import '#parser';
import { unpack } from '#lib/i18n';
import { evaluate } from '../context/test-calculator';
import * as errors from '../errormsg';
import type { ErrorNode } from '../parsenode/base';
import { namedFunctions } from '../parsenode/builtinfunction';
import { PolicyGraphing } from '../policyGraphing';
import { resolve } from '../test-statements';
import { prettyPrint, ValueType } from '../types';

/**
 * The error functions take printed type names, not members of ValueType, so the names are printed
 * once under the keys of the enum.
 */
const {
  Number: number,
  Point: point,
  ListOfNumber: numbers,
  ListOfPoint: points,
} = Object.fromEntries(Object.entries(ValueType).map(([name, type]) => [name, prettyPrint(type)]));

// Type names stand in the order of the arguments: 3-(1,2) gives number, point and (1,2)^2 gives
// point, number. Bounds and bodies of sums, products and integrals name only the one type that is
// wrong.
test.for<[latex: string, error: ErrorNode]>([
  ['[1,2]+[(1,2),(3,4)]', errors.addTypeError([number, point])],
  ['3-(1,2)', errors.subtractTypeError([number, point])],
  ['(1,2)^2', errors.exponentTypeError([point, number])],
  ['(1,2)>3', errors.comparatorTypeError([point, number])],
  ['[1,(1,2)]', errors.heterogeneousList()],
  ['[1,[2]]', errors.listTypeError([numbers])],
  ['(1,[(1,2)])', errors.pointTypeError(point)],
  ['(1,2,3)', errors.badTupleDimensions(2)],
  ['\\{x>1:1,(1,2)\\}', errors.piecewiseBranchTypeError([number, point])],
  ['[1,2][(1,1)]', errors.indexTypeError([numbers, point])],
  ['\\sum_{n=(1,2)}^{3}n', errors.sumLowerBoundTypeError([point])],
  ['\\prod_{n=1}^{3}(n,n)', errors.productArgumentTypeError([point])],
  ['\\int_0^{(1,2)}xdx', errors.integralUpperBoundTypeError([point])],
  ['\\sin((1,2))', errors.functionTypeError('sin', [point])],
  ['\\sin(1,2)', errors.wrongArity('sin', 1, 2)],
  ['\\operatorname{nCr}(1)', errors.wrongArity('nCr', 2, 1)],
  ['\\operatorname{distance}(1,(1,2))', errors.functionTypeError('distance', [number, point])],
  ['\\operatorname{mean}([(1,2)])', errors.functionTypeError('mean', [points])],
  ['\\operatorname{cov}(1,[2])', errors.nonListDoubleReducer('cov')],
  ['\\operatorname{cov}([1])', errors.wrongDoubleReducerArity('cov')],
  ['\\operatorname{quantile}([1],(1,2))', errors.functionTypeError('quantile', [numbers, point])],
  ['\\operatorname{quantile}([1])', errors.wrongParametrizedReducerArity('quantile')],
  [
    '\\operatorname{total}(\\operatorname{normaldist}())',
    errors.functionTypeError('total', [prettyPrint(ValueType.Distribution)]),
  ],
  ['\\operatorname{join}([1],(1,2))', errors.functionTypeError('join', [numbers, point])],
  ['\\operatorname{pdf}(\\operatorname{normaldist}())', errors.pdfWrongArity()],
  ['\\operatorname{tdist}()', errors.tdistWrongArity()],
  [
    '\\operatorname{random}(\\operatorname{normaldist}([1,2]))',
    errors.randomFromBroadcastDistribution(),
  ],
  ['\\operatorname{polygon}(1,2)', errors.polygonTwoNumbersError()],
  ['\\operatorname{polygon}([1,2])', errors.polygonListTypeError([numbers])],
  ['\\operatorname{histogram}([1,2],1,2)', errors.tooManyArguments('histogram', 2)],
  ['\\operatorname{boxplot}(3)', errors.methodRequiresList('boxplot')],
  ['\\operatorname{ttest}([1])', errors.ttestListTooShort('ttest')],
  ['\\operatorname{ittest}([1,2],[3])', errors.ttestListTooShort('ittest')],
  [
    '\\operatorname{stats}([])',
    errors.functionTypeError('stats', [prettyPrint(ValueType.EmptyList)]),
  ],
])('%s is refused', ([latex, error]) => {
  const failure = resolve(latex) as ErrorNode;
  expect(failure.getError()).toEqual(error.getError());
  expect(failure.blocksExport).toBe(error.blocksExport);
});

// In the join, the empty list leaves the type open, [(1,2)] settles it as a list of points, and
// the bare point (3,4) counts as such a list.
test.for([
  '\\operatorname{join}([],[(1,2)],(3,4))',
  '\\operatorname{polygon}([(1,2),(3,4),(5,6)])',
  '\\operatorname{length}([(1,2)])',
  '\\operatorname{mean}([])',
])('%s is accepted', (latex) => {
  expect(resolve(latex).isError).toBe(false);
});

test('a truth value is no number', () => {
  const sum = new Add([new Constant(1), new Constant(2)]);
  // The arguments to judge are the ones passed in, so this Add of two numbers still throws when it
  // is asked about a truth value.
  const check = () => sum.typeCheck(PolicyGraphing, [new Constant(true), new Constant(1)]);
  expect(check).toThrow();
  expect(() => sum.typeCheck(PolicyGraphing, sum.args)).not.toThrow();
  // The constructor does not ask typeCheck: an Add of a point and a number is built without an
  // error.
  expect(new Add([new OrderedPair(sum.args), sum]).valueType).toBe(ValueType.Point);
});

test('what is advised to type for a call with too few or too many arguments is right', () => {
  // In the replacement, $& stands for the matched name: sin(x) becomes \operatorname{sin}(x).
  const asLatex = (call: string) => call.replace(/^\w+/, '\\operatorname{$&}');
  // No argument and five arguments lie outside the range of many functions. A call that is
  // accepted, or whose message has no example, adds nothing to the advice.
  const calls = Object.keys(namedFunctions).flatMap((name) => [`${name}()`, `${name}(1,2,3,4,5)`]);
  const advice = evaluate(calls.map(asLatex)).flatMap(
    ({ error }) => /typing: (\w+\(.*\))\.$/.exec(error ? unpack(error, 'en') : '')?.[1] ?? [],
  );
  // Without this, a pattern that no longer matches the messages would leave the advice empty and
  // the last expectation would pass on nothing.
  expect(advice).toContain('sin(x)');
  const failures = evaluate(advice.map(asLatex)).map(({ error }) => error && unpack(error, 'en'));
  expect(failures.filter(Boolean)).toEqual([]);
});
