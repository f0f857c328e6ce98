/** Feature: the table that a statement can be turned into. */
import { trimLatex } from '#core/lib/label';
import {
  Assignment,
  Base,
  BaseComparator,
  Expression,
  FunctionDefinition,
  List,
  MovablePoint,
  type OrderedPair,
  SolvedEquation,
} from '#parsenodes';
import { getFunctionSpecFromTree } from '../distribution-spec';
import type { TableInfo } from '../evaluation-state-record';
import type { GraphingPolicy } from '../policy';
import { ValueType } from '../types';

declare module '#core/math/parsenode/base' {
  interface Base {
    /** The columns of the table; false when the statement makes none. */
    tableInfo(policy: GraphingPolicy, concreteTree: Base): TableInfo | false;
  }
}

/**
 * Has to run before `tableInfo` is called on a node. The version on `Base` is the fallback for
 * node types without one of their own.
 */
export function install(): void {
  Base.prototype.tableInfo = () => false;
  BaseComparator.prototype.tableInfo = () => false;

  // `this` is the statement as written and supplies the column text; `concreteTree` is its
  // resolved form and supplies the type and the free variables.
  Expression.prototype.tableInfo = function (policy, concreteTree) {
    if (getFunctionSpecFromTree(this)) return false;
    const symbols = concreteTree.getDependencies();
    // Points are settled here in either case: one that still depends on a variable gives false and
    // does not go on to the check for numbers.
    if (isPointValued(concreteTree)) {
      return symbols.length === 0 && tableOfPoints(policy, concreteTree);
    }
    // Exactly one variable must be left to fill the first column: `x^2` gives the columns x and
    // x^2, while `x+a` gives no table.
    return (
      isNumber(concreteTree) &&
      symbols.length === 1 &&
      columnsOf(policy, symbols[0], this.getInputString(), false)
    );
  };

  Assignment.prototype.tableInfo = function (policy, concreteTree) {
    if (concreteTree instanceof SolvedEquation || getFunctionSpecFromTree(this)) return false;
    // Only the first dependency is taken here; `tableOfDefinition` turns down a tree that has more
    // than one.
    const [symbol] = concreteTree.getDependencies();
    if (symbol !== undefined) return tableOfDefinition(this, policy, concreteTree, symbol);
    // A constant such as `y=3` names no variable, so the policy supplies the independent one,
    // provided that it lets this symbol have a table.
    return (
      policy.tableableAsConstant(this._symbol) &&
      tableOfDefinition(this, policy, concreteTree, policy.implicitIndependent(this._symbol))
    );
  };

  // The declared argument heads the first column even if the body does not use it. A function of
  // two arguments makes no table.
  FunctionDefinition.prototype.tableInfo = function (policy, concreteTree) {
    const { _argSymbols } = this;
    return (
      _argSymbols.length === 1 && tableOfDefinition(this, policy, concreteTree, _argSymbols[0])
    );
  };
}

function isPointValued(node: Base): node is Expression {
  if (!(node instanceof Expression)) return false;
  return node.valueType === ValueType.Point || node.valueType === ValueType.ListOfPoint;
}

function isNumber(node: Base): boolean {
  return node instanceof Expression && node.valueType === ValueType.Number;
}

/**
 * The policy has the last word on the heading of the first column; if it refuses, there is no
 * table at all.
 */
function columnsOf(
  policy: GraphingPolicy,
  independent: string,
  dependent: string,
  byReference: boolean,
): TableInfo | false {
  return (
    policy.validFirstColumnVariable(independent) && {
      independent_variable: independent,
      dependent_column: dependent,
      by_reference: byReference,
    }
  );
}

/**
 * Expects points without free variables, as their coordinates are read out as plain rows. A single
 * point is wrapped as a list first, so (1,2) gives the one row [1, 2].
 */
function tableOfPoints(policy: GraphingPolicy, concreteTree: Expression): TableInfo | false {
  // The table could not move the sliders.
  const followsSlider =
    concreteTree instanceof MovablePoint &&
    concreteTree.moveStrategy.some(({ type }) => type === 'updateSlider');
  if (followsSlider) return false;
  return {
    independent_variable: 'x',
    dependent_column: 'y',
    by_reference: false,
    values: List.wrap(concreteTree).mapElements(policy, (point) =>
      (point as OrderedPair).asArray(),
    ),
  };
}

/** The second column refers to the definition where it can. */
function tableOfDefinition(
  node: Assignment | FunctionDefinition,
  policy: GraphingPolicy,
  concreteTree: Base,
  independent: string,
): TableInfo | false {
  const text = node.getInputString();
  // A row has room for one number: no point, and no list.
  if (!isNumber(concreteTree)) return false;
  // The concrete tree can have more variables than the single independent one, for instance a
  // function body with an undefined name, and a table could not fill those in.
  if (text === '' || concreteTree.getDependencies().length > 1) return false;
  // A first column of its own variable would define what the definition depends on.
  const isReferable =
    !policy.assignmentForbidden(node._symbol) &&
    (node instanceof FunctionDefinition || policy.assignmentForbidden(independent));
  // The first equals sign parts the name from the body: in `f(x)=x^2` it is at index 4, which
  // leaves `f(x)` before it and `x^2` after it.
  const equals = text.indexOf('=');
  // For `a=2x` the column is `a` and follows later changes of the definition. For `y=2x` the
  // symbol y cannot be assigned, so the column gets the body `2x` instead.
  const column = isReferable ? text.slice(0, equals) : text.slice(equals + 1);
  return columnsOf(policy, independent, trimLatex(column), isReferable);
}
