/** Feature: what kind of graph a statement makes of its concrete tree. */
import { DragMode, reconcileDragMode } from '#core/lib/dragmode';
import { GraphMode } from '#core/types/graphmode';
import {
  Assignment,
  Base,
  BaseComparator,
  BoxPlot,
  DotPlot,
  DoubleInequality,
  Equation,
  Expression,
  FunctionDefinition,
  Histogram,
  Image,
  MovablePoint,
  Object3D,
  OptimizedRegression,
  Polygon,
  Regression,
  SolvedEquation,
} from '#parsenodes';
import type { GraphingPolicy } from '../policy';
import { isOneOf, ValueType } from '../types';

declare module '#core/math/parsenode/base' {
  interface Base {
    /**
     * Asked of the raw tree, which knows how the statement was written and what its item has set;
     * concreteTree must be the one made from it.
     */
    getGraphMode(policy: GraphingPolicy, concreteTree: Base): GraphMode;
  }
}

/**
 * An empty list is in neither group, so a bare one draws nothing, while an assignment admits it
 * separately.
 */
const numbers = [ValueType.Number, ValueType.ListOfNumber];
const points = [ValueType.Point, ValueType.ListOfPoint];

/**
 * Must run before a mode is asked for. A class without a rule of its own inherits the nearest one
 * above it, in the end NONE.
 */
export function install(): void {
  Base.prototype.getGraphMode = () => GraphMode.NONE;
  Expression.prototype.getGraphMode = function (policy, concreteTree) {
    return expressionMode(this, policy, concreteTree);
  };
  for (const { prototype } of [Equation, BaseComparator]) {
    prototype.getGraphMode = comparisonMode;
  }
  DoubleInequality.prototype.getGraphMode = (policy, concreteTree) =>
    policy.constantGraphMode((concreteTree as DoubleInequality)._symbol);

  Assignment.prototype.getGraphMode = function (policy, concreteTree) {
    // The order matters: a solved tree is judged by the symbol it was solved for, and an equation
    // by the rule for comparisons. Only what is left is a definition.
    if (concreteTree instanceof SolvedEquation) {
      return solvedMode(policy, concreteTree._symbol, concreteTree._expression);
    }
    if (this.isEquation(concreteTree)) {
      return this.asEquation().getGraphMode(policy, concreteTree);
    }
    // For numbers the defined symbol helps to choose the mode; other values, such as the point in
    // P=(1,2), are judged as if they stood alone.
    return hasType(concreteTree, [...numbers, ValueType.EmptyList])
      ? definitionMode(this, policy, concreteTree)
      : expressionMode(this, policy, concreteTree);
  };

  FunctionDefinition.prototype.getGraphMode = function (policy, concreteTree) {
    const { _symbol, _argSymbols } = this;
    // No symbol but the argument may remain, so an undefined a in f(x)=ax prevents the curve. A
    // constant body passes, since it has no symbols to test.
    const isCurve =
      _argSymbols.length === 1 &&
      hasType(concreteTree, numbers) &&
      concreteTree.getDependencies().every((symbol) => symbol === _argSymbols[0]);
    return isCurve ? policy.graphMode(_symbol, _argSymbols) : GraphMode.NONE;
  };

  Regression.prototype.getGraphMode = function (_policy, concreteTree) {
    // The type check must precede the reads of info and model, which other trees need not have. A
    // model with no variable left draws nothing.
    const isCurve =
      this.isLhsSimple &&
      concreteTree instanceof OptimizedRegression &&
      concreteTree.info.isModelValid &&
      concreteTree.model.getDependencies().length === 1;
    return isCurve ? GraphMode.Y : GraphMode.NONE;
  };

  const ofCommands: [{ prototype: Expression }, GraphMode][] = [
    [Polygon, GraphMode.POLYGONFILL],
    [Object3D, GraphMode.OBJECT3D],
    [Histogram, GraphMode.VISUALIZATION],
    [DotPlot, GraphMode.VISUALIZATION],
    [BoxPlot, GraphMode.VISUALIZATION],
  ];
  for (const [{ prototype }, mode] of ofCommands) {
    prototype.getGraphMode = (_policy, { isError }) => (isError ? GraphMode.NONE : mode);
  }

  // Looks at its own parts and not at the concrete tree; one failed part is enough for NONE.
  Image.prototype.getGraphMode = function () {
    const hasFailed = Object.values(this.parts).some(({ isError }) => isError);
    return this.userData?.showPoints && !hasFailed ? GraphMode.XYPOINT : GraphMode.NONE;
  };
}

/** The mode of a bare expression: a point, a parametric curve, or a curve in its only variable. */
function expressionMode(node: Base, policy: GraphingPolicy, concreteTree: Base): GraphMode {
  const symbols = concreteTree.getDependencies();
  const isFlat = policy.dimensions() === 2;
  if (hasType(concreteTree, points)) {
    // Must come before the count of symbols: a movable point such as (1,2) has none and would end
    // as a plain XYPOINT.
    if (canBeDragged(node, concreteTree)) return GraphMode.XYPOINT_MOVABLE;
    if (symbols.length === 0) return GraphMode.XYPOINT;
    if (!policy.validParametricVariables(symbols)) return GraphMode.NONE;
    return isFlat ? GraphMode.PARAMETRIC : GraphMode.PARAMETRIC_CURVE_3D;
  }
  if (!hasType(concreteTree, numbers)) return GraphMode.NONE;
  if (isFlat) return symbols.length === 1 ? GraphMode.Y : GraphMode.NONE;
  // In space x+y is a surface, while x alone gives NONE.
  return symbols.length === 2 ? GraphMode.Z_3D : GraphMode.NONE;
}

function canBeDragged({ userData }: Base, concreteTree: Base): boolean {
  if (!(concreteTree instanceof MovablePoint)) return false;
  const { moveStrategy, defaultDragMode } = concreteTree;
  // A missing choice means AUTO, which takes the default of the point. Either way the mode is
  // reconciled with the strategy before it counts.
  const wanted = userData?.dragMode ?? DragMode.AUTO;
  const mode = wanted === DragMode.AUTO ? defaultDragMode : wanted;
  return reconcileDragMode(mode, moveStrategy) !== DragMode.NONE;
}

/** The mode of an equation or inequality. */
function comparisonMode(this: Base, policy: GraphingPolicy, concreteTree: Base): GraphMode {
  if (concreteTree.isConstant) return GraphMode.NONE;
  const symbols = concreteTree.getDependencies();
  if (concreteTree instanceof SolvedEquation) {
    const { _symbol, _expression } = concreteTree;
    return symbols.length === 0
      ? constantMode(policy, _symbol)
      : solvedMode(policy, _symbol, _expression);
  }
  // One symbol is enough: x>1 is a region of the plane although y does not occur in it.
  return symbols.length === 1 || symbols.length === 2 ? GraphMode.IMPLICIT : GraphMode.NONE;
}

function constantMode(policy: GraphingPolicy, symbol: string): GraphMode {
  return policy.graphableAsConstant(symbol) ? policy.constantGraphMode(symbol) : GraphMode.NONE;
}

function solvedMode(policy: GraphingPolicy, symbol: string, solution: Expression): GraphMode {
  const symbols = solution.getDependencies();
  // With two symbols in the solution there is no single independent variable to draw it over.
  return symbols.length <= 1 && hasType(solution, numbers)
    ? policy.graphMode(symbol, symbols)
    : GraphMode.NONE;
}

/** The mode of symbol = (numbers). */
function definitionMode(
  { _symbol, isSlider }: Assignment,
  policy: GraphingPolicy,
  concreteTree: Base,
): GraphMode {
  const symbols = concreteTree.getDependencies();
  if (symbols.length === 0) return constantMode(policy, _symbol);
  if (symbols.length === 1) {
    const isList = hasType(concreteTree, [ValueType.ListOfNumber]);
    // A list needs the policy's consent to its pair of symbols as well: the plane draws a=[1,2,3]x
    // but not a=[1,2,3]t.
    if (isSlider || (isList && !policy.graphableListVariables(_symbol, symbols[0]))) {
      return GraphMode.NONE;
    }
    return policy.graphMode(_symbol, symbols);
  }
  // In space z=x+y is a surface; under another name two variables draw nothing.
  const isSurface = symbols.length === 2 && policy.dimensions() === 3 && _symbol === 'z';
  return isSurface ? GraphMode.Z_3D : GraphMode.NONE;
}

/** False of nodes without a value, such as failures. */
function hasType(node: Base, types: readonly ValueType[]): boolean {
  return node instanceof Expression && isOneOf(node.valueType, types);
}
