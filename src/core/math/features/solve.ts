/**
 * Feature: makes of an equation or inequality something that can be drawn. Where a graph variable
 * enters with order 2 at most, the quadratic formula gives it as explicit branches; otherwise the
 * difference of the two sides remains, for an implicit plot.
 *
 * An inequality holds where its difference is positive, so its solutions are the borders of regions.
 */
import {
  Base,
  BaseComparator,
  Broadcast,
  Constant,
  Equation,
  type Expression,
  List,
  SolvedEquation,
  Subtract,
} from '#parsenodes';
import builtinframe from '../builtinframe';
import { type ComparatorInfo, table } from '../comparators';
import * as errors from '../errormsg';
import { formula } from '../formula';
import { maybeRational } from '../maybe-rational';
import { ErrorNode } from '../parsenode/base';
import { defaultPolicy, type GraphingPolicy } from '../policy';
import type { Definition, SymbolFrame } from '../symbolframe';
import { withSimpleZeros } from '../tree-queries/simple-zeros';
import { vanishes } from '../tree-queries/vanishes';
import { isList } from '../types';
import { workerconfig } from '../workerconfig';

declare module '#core/math/parsenode/base' {
  interface Base {
    /**
     * Explicit branches as a `SolvedEquation`, the difference for an implicit plot, or the truth where
     * there is no variable. Only equations and comparisons can be solved.
     */
    solve(policy: GraphingPolicy, frame: SymbolFrame): Base;
    /** The same, giving back a failure that `solve` throws. */
    trySolve(policy: GraphingPolicy, frame: SymbolFrame): Base;
  }
}

export function install(): void {
  Base.prototype.trySolve = function (policy, frame) {
    try {
      return this.solve(policy, frame);
    } catch (error) {
      if (error instanceof ErrorNode) return error;
      throw error;
    }
  };
  Base.prototype.solve = function () {
    throw new Error(`Programming Error: cannot solve a node of type ${this.type}`);
  };
  Equation.prototype.solve = function (policy, frame) {
    return this.asComparator().solve(policy, frame);
  };
  BaseComparator.prototype.solve = function (policy, frame) {
    const tree = this.tryGetConcreteTree(policy, frame);
    if (tree instanceof ErrorNode || tree instanceof Constant) return tree;
    if (!workerconfig.plotImplicits && tree.isImplicit()) throw errors.implicitsDisabled();

    const isEquation = !this.isInequality();
    const resolved = resolveDifference(this, policy, frame);
    const difference = isEquation ? withSimpleZeros(resolved) : resolved;
    const variables = difference.getDependencies();
    if (variables.length === 0) return truthOf(difference, this);
    if (variables.length === 1 && isEquation) {
      if (isList(difference.valueType)) return difference;
      if (!workerconfig.plotSingleVariableImplicitEquations) {
        return errors.singleVariableImplicitEquationsDisabled();
      }
    }
    if (variables.length > 2) {
      const candidates = this.getSliderVariables(policy, tree);
      return errors.tooManyVariables(candidates).setDependencies(variables);
    }
    if (!isEquation && !policy.validInequalityVariables(variables)) {
      return errors.invalidInequalityVariables().setDependencies(variables);
    }

    const elements = isList(difference.valueType) ? difference.args : [difference];
    const choice = chooseVariable(policy, elements, variables, isEquation);
    if (policy.complicatedPolarImplicit(choice.symbol, choice.order)) {
      return errors.complicatedPolarImplicit().setDependencies(variables);
    }
    if (!policy.validImplicitVariables(variables)) return errors.invalidImplicitVariables();
    if (choice.order > 2) {
      const silenced = elements.map(silence);
      return isList(difference.valueType) ? new List(silenced) : silenced[0];
    }
    return solveElements(policy, frame, elements, choice, table[this.operator!]);
  };
}

/** What always holds is exactly 0 wherever it has a value: a plot would be one of its rounding noise. */
function silence(difference: Expression): Expression {
  return vanishes(difference) ? new Subtract([difference, difference]) : difference;
}

function resolveDifference(
  comparator: BaseComparator,
  policy: GraphingPolicy,
  frame: SymbolFrame,
): Expression {
  const difference = comparator._difference.getConcreteTree(policy, frame);
  return difference instanceof Broadcast ? difference.asList(policy) : difference;
}

/** Whether the comparison holds for a difference that is known, element by element for a list. */
function truthOf(difference: Expression, comparator: BaseComparator): Expression {
  if (difference instanceof List) {
    return new List(difference.args.map((element) => truthOf(element, comparator)));
  }
  const value = Number(difference.asValue());
  const { inclusive, direction } = table[comparator.operator!];
  return new Constant((direction !== 0 && value > 0) || (inclusive && value === 0));
}

/** A variable to solve for, and how. */
interface Choice {
  symbol: string;
  order: number;
  /** The coefficients `a` of the square, `b` and `c`, for each element of the difference. */
  coefficients: SymbolFrame[];
}

/** The variable of the lower order; of two that are equal the second. */
function chooseVariable(
  policy: GraphingPolicy,
  elements: readonly Expression[],
  variables: readonly string[],
  isEquation: boolean,
): Choice {
  const choices = variables.map((symbol): Choice => {
    const isSolvable =
      elements.every((element) => element.polynomialOrder(symbol) <= 2) &&
      (variables.length < 2 || policy.validSolvedVariable(symbol)) &&
      // The conditions would have to cut the regions, not their borders.
      (isEquation || !elements.some((element) => element.piecewiseDependsOn(symbol)));
    if (!isSolvable) return { symbol, order: Number.POSITIVE_INFINITY, coefficients: [] };
    const coefficients = elements.map((element) => frameOfCoefficients(element, symbol));
    return { symbol, order: Math.max(0, ...coefficients.map(orderOf)), coefficients };
  });
  const [first, second] = choices;
  if (!second) return first;
  return first.order !== 0 && (second.order === 0 || first.order < second.order) ? first : second;
}

const zero = new Constant(maybeRational(0, 1));

function frameOfCoefficients(element: Expression, symbol: string): SymbolFrame {
  const [c, b, a] = element.getPolynomialCoefficients(symbol);
  const frame = builtinframe.derive();
  for (const [name, coefficient] of Object.entries({ a, b, c })) {
    const resolved = coefficient?.getConcreteTree(defaultPolicy, builtinframe) ?? zero;
    // The constant one tells nothing about the order.
    frame.set(name, name !== 'c' && vanishes(resolved) ? zero : resolved);
  }
  return frame;
}

/** Coefficients that turn out to be 0 do not count. */
function orderOf(coefficients: SymbolFrame): number {
  if (!isZero(coefficients, 'a')) return 2;
  return isZero(coefficients, 'b') ? 0 : 1;
}

function isZero(coefficients: SymbolFrame, name: string): boolean {
  const coefficient = coefficients.get(name);
  return coefficient instanceof Constant && coefficient.asValue() === 0;
}

function solveElements(
  policy: GraphingPolicy,
  frame: SymbolFrame,
  elements: readonly Expression[],
  { symbol, coefficients }: Choice,
  { direction, inclusive }: ComparatorInfo,
): SolvedEquation {
  const branches: Expression[] = [];
  let branchMultiplier = 1;
  for (const [index, element] of elements.entries()) {
    const solutions =
      direction === 0
        ? solveEquation(coefficients[index])
        : solveInequality(coefficients[index], inclusive);
    for (const solution of solutions) {
      const restricted = element.extractConditions(symbol, solution);
      branches.push(restricted.getConcreteTree(policy, frame));
    }
    branchMultiplier = solutions.length;
  }
  const solved = elements.map((difference, index) => ({
    difference,
    coefficients: listCoefficients(coefficients[index]),
  }));
  return new SolvedEquation(symbol, new List(branches), branchMultiplier, solved);
}

function listCoefficients(coefficients: SymbolFrame): Expression[] {
  const names = ['a', 'b', 'c'].filter((name) => !isZero(coefficients, name));
  return names.map((name) => coefficients.get(name) as Expression);
}

const tex = String.raw;

// With the discriminant d, the roots p and q, and m for a border that is out of sight.
const helpers = Object.entries({
  f: formula('b*b'),
  g: formula('4*a*c'),
  d: formula('f-g'),
  p: formula(tex`(-b+\sqrt{d})/(2*a)`),
  q: formula(tex`(-b-\sqrt{d})/(2*a)`),
});
const outOfSight = new Constant(1e305);
const belowZero = new Constant(-1e-305);

const linear = formula(tex`[\{\abs(b)>0:-c/b\}]`);
const doubleRoot = formula(tex`[\{\abs(a)>0:-(b+d)/(2*a)\}]`);
const general = formula(tex`[\{a=0:\{b<0:-c/b\},q\},\{a=0:\{b>0:-c/b\},p\}]`);
/**
 * The region lies below the first border, between the second and the third, and above the fourth. A
 * border that is NaN stands for a part that is missing. Without a and b, c has to be above k.
 */
const borders = formula(
  tex`[\{a=0:\{b<0:-c/b\},a>0:q\},\{a=0:\{b=0:\{c>k:-m\}\},a>0:\{d<0:-m\},p\},\{a=0:\{b=0:\{c>k:m\}\},a>0:\{d<0:m\},q\},\{a=0:\{b>0:-c/b\},a>0:p\}]`,
);

function solveEquation(coefficients: SymbolFrame): readonly Expression[] {
  if (isZero(coefficients, 'a')) return linear().getConcreteTree(defaultPolicy, coefficients).args;
  const frame = withHelpers(coefficients);
  const hasDoubleRoot =
    frame.get('f') instanceof Constant && vanishes(frame.get('d') as Expression);
  return (hasDoubleRoot ? doubleRoot : general)().getConcreteTree(defaultPolicy, frame).args;
}

function solveInequality(coefficients: SymbolFrame, inclusive: boolean): readonly Expression[] {
  const frame = withHelpers(coefficients).set('k', inclusive ? belowZero : zero);
  return borders().getConcreteTree(defaultPolicy, frame).args;
}

function withHelpers(coefficients: SymbolFrame): SymbolFrame {
  const frame = coefficients.derive().set('m', outOfSight);
  for (const [name, template] of helpers) {
    const resolved = template().getConcreteTree(defaultPolicy, frame);
    const isNothing = name === 'd' && isNoDifference(resolved, frame.get('f'));
    frame.set(name, isNothing ? asZero(resolved) : resolved);
  }
  return frame;
}

/** Whether only rounding keeps b² and 4ac apart. */
function isNoDifference(difference: Expression, square: Definition | undefined): boolean {
  if (!(difference instanceof Constant && square instanceof Constant)) return vanishes(difference);
  return Math.abs(Number(difference.asValue())) <= 1e-15 * Number(square.asValue());
}

/** 0 wherever the conditions of a tree hold. */
function asZero(tree: Expression): Expression {
  const isBound = tree.getDependencies().some((symbol) => tree.piecewiseDependsOn(symbol));
  return isBound ? new Subtract([tree, tree]) : zero;
}
