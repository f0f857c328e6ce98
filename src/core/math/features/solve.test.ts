/*
 * Parses LaTeX statements, solves each with an empty frame under the graphing policy and checks
 * which outcome comes back: explicit branches as a `SolvedEquation`, the difference of the two
 * sides, a truth value or an error node. The cases go through `solve`, and `messageOf` reduces a
 * returned error to its key. The plotting switches in `workerconfig` are state shared between
 * tests, so they are set back after each one.
 */
import { afterEach, expect, test } from 'vitest';
import { Assignment, type Base, FunctionDefinition, SolvedEquation } from '#parsenodes';
import { parse } from '#parser';
import { getFrame } from '../frameGraphing';
import { ErrorNode } from '../parsenode/base';
import { PolicyGraphing } from '../policyGraphing';
import { workerconfig } from '../workerconfig';

/**
 * Definitions become equations first, because `solve` exists only for equations and comparisons;
 * on other nodes it throws a plain Error, which `trySolve` passes on instead of returning.
 */
function solve(latex: string): Base {
  const statement = parse(latex);
  const isDefinition = statement instanceof Assignment || statement instanceof FunctionDefinition;
  const equation = isDefinition ? statement.asEquation() : statement;
  return equation.trySolve(PolicyGraphing, getFrame({}));
}

/**
 * A tree that is no error gives undefined, so a case that unexpectedly succeeds fails the
 * comparison with its key.
 */
function messageOf(tree: Base): unknown {
  const message = tree instanceof ErrorNode ? tree.getError() : undefined;
  return typeof message === 'object' ? message.key : message;
}

/**
 * NaN marks a branch that has no value at the given point; `toEqual` takes NaN as equal to itself.
 */
const { NaN: none } = Number;

// Each row holds the statement, the variable solved for, the branches per list element, the value
// of the other variable and the expected branch values. With the list [25,34] at x = 3 the
// multiplier stays 2, but four values come out: -4 and 4 from 25 - 9 = 16, then -5 and 5 from 34 -
// 9 = 25.
test.for<[string, string, number, number, number[]]>([
  ['y=x^2', 'y', 1, 3, [9]],
  ['x=y^2', 'x', 1, 3, [9]],
  ['y=2x', 'x', 1, 3, [1.5]],
  ['r=2\\theta', 'r', 1, 3, [6]],
  ['\\sin\\left(y\\right)=x', 'x', 1, 0, [0]],
  ['x^2+y^2=25', 'y', 2, 3, [-4, 4]],
  ['x^2+y^2=\\left[25,34\\right]', 'y', 2, 3, [-4, 4, -5, 5]],
  ['xy^2+y=6', 'x', 1, 2, [1]],
  ['y^2=4', 'y', 2, 0, [-2, 2]],
  ['y^2=0', 'y', 1, 0, [0]],
  // Rounding neither parts nor removes a double root, but near ones stay apart.
  ['x^2-2\\sqrt3x+3=0', 'x', 1, 0, [1.73205080757]],
  ['x^2+0.6xy+0.09y^2=0', 'y', 2, 3, [-10, -10]],
  ['x^2-2x+1=10^{-12}', 'x', 2, 0, [0.999999, 1.000001]],
  // Terms that cancel out do not count.
  ['(x+y)(x-y)=4-y^2', 'x', 2, 3, [-2, 2]],
  ['y(x+1)^2=y(x^2+2x+1)+x-2', 'x', 1, 3, [2]],
  ['x^2+0xy=9', 'x', 2, 1, [-3, 3]],
  // A condition on the other variable binds the solution.
  ['y=\\left\\{x>0:x\\right\\}', 'x', 1, 3, [3]],
  ['y=\\left\\{x>0:x\\right\\}', 'x', 1, -3, [none]],
  // Borders: below the first, between the second and the third, above the fourth.
  ['y>x^2', 'y', 4, 3, [none, none, none, 9]],
  ['y\\le x^2', 'y', 4, 3, [9, none, none, none]],
  ['x^2+y^2<25', 'y', 4, 3, [none, -4, 4, none]],
  ['x^2+y^2>25', 'y', 4, 3, [-4, none, none, 4]],
  ['x^2+y^2>25', 'y', 4, 6, [none, -1e305, 1e305, none]],
])('%s is solved for %s as explicit branches', ([latex, symbol, multiplier, at, expected]) => {
  const solved = solve(latex) as SolvedEquation;
  expect(solved).toBeInstanceOf(SolvedEquation);
  expect([solved._symbol, solved.branchMultiplier]).toEqual([symbol, multiplier]);
  const branches = solved.getCompiledFunction<number[]>().fn(at);
  // Twelve significant digits hide rounding noise, and the trip through text turns -0 into 0,
  // which `toEqual` would tell apart.
  expect(branches.map((value) => Number(value.toPrecision(12)))).toEqual(expected);
});

test.for([
  ['x^3+y^3=9', 0],
  ['\\sin\\left(x\\right)=\\cos\\left(y\\right)', Math.sin(2) - Math.cos(1)],
  // Of what always holds no rounding remains.
  ['\\cos(x+\\pi)=-\\cos(x)', 0],
  ['\\tan(x+\\pi)=\\tan(x)', 0],
  ['\\sqrt[3]{(x+3y)^3}=x+3y', 0],
  ['e^{0.1x+0.7y}\\ge e^{0.1x}e^{0.7y}', 0],
  ['y=\\left[1,2,3\\right]', [0, -1, -2]],
] as const)('the difference of %s remains for an implicit plot', ([latex, expected]) => {
  const { args, fn } = solve(latex).getCompiledFunction<number | number[]>();
  // The compiled function decides the order of its arguments, so the point x = 2, y = 1 is built
  // by name. The cubic then gives 8 + 1 - 9 = 0, and the list gives 1 - 1, 1 - 2 and 1 - 3.
  const point = args.map((symbol) => (symbol === 'x' ? 2 : 1));
  expect(fn(...point)).toEqual(expected);
});

// The sign of the difference decides: for [1,2,3] > 2 the differences are -1, 0 and 1, and only
// the positive one holds. A difference of 0 counts only where the operator includes equality.
test.for([
  ['1=1', true],
  ['1\\le1', true],
  ['1<1', false],
  ['\\left[1,2,3\\right]=2', [false, true, false]],
  ['\\left[1,2,3\\right]>2', [false, false, true]],
] as const)('%s has no variable and is only true or false', ([latex, expected]) => {
  expect(solve(latex).asValue()).toEqual(expected);
});

test.for([
  ['x+y+z=1', 'too-many-variables-one-symbol'],
  ['r^2=\\theta', 'complicated-polar-implicit'],
  ['a<b', 'invalid-inequality-variables'],
  ['x^2=a', 'invalid-implicit-variables'],
  ['\\left(1,2\\right)=x', 'comparator-type-error'],
])('%s cannot be drawn and says why', ([latex, message]) => {
  expect(messageOf(solve(latex))).toBe(`shared-calculator-error-${message}`);
});

// This also runs after a failed expectation, so a switch left at false cannot reach the next test.
afterEach(() => {
  workerconfig.plotImplicits = true;
  workerconfig.plotSingleVariableImplicitEquations = true;
});

test('a calculator without implicit plots still solves what is written as a function', () => {
  workerconfig.plotImplicits = false;
  expect(messageOf(solve('x^2=y'))).toBe('shared-calculator-error-implicits-disabled');
  expect(solve('y=x^2')).toBeInstanceOf(SolvedEquation);
  // `solve` checks this switch first, so it must be on again before the one for a single variable
  // can decide.
  workerconfig.plotImplicits = true;
  workerconfig.plotSingleVariableImplicitEquations = false;
  expect(messageOf(solve('x^2=4'))).toBe(
    'shared-calculator-error-single-variable-implicit-equations-disabled',
  );
});

// An inequality has four borders per element, so the 200 elements make 800 branches in one list.
test('hundreds of conics can be drawn at once', () => {
  expect(solve('x^2+xy+y^2<[1...200]')).toBeInstanceOf(SolvedEquation);
});
