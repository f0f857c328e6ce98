/** Resolution of the operators, which also work on points, and of choices between values. */
import {
  Add,
  BuiltInFunction,
  Constant,
  Divide,
  type Expression,
  Multiply,
  Negative,
  PercentOf,
  Piecewise,
  type ScalarExpression,
  Subtract,
} from '#parsenodes';
import { piecewiseBranchLengthError } from '../../errormsg';
import { maybeRational } from '../../maybe-rational';
import { isListNode } from '../../parsenode/list';
import type { Policy } from '../../policy';
import type { SymbolFrame } from '../../symbolframe';
import { ValueType } from '../../types';
import { applyToLists, resolveArgs } from './broadcast';

export function install(): void {
  const { addPoints, subtractPoints, multiplyPoint, dividePoint, negatePoint } = BuiltInFunction;

  onPoints(Add, (args, [left, right]) => left && right && new addPoints(args));
  onPoints(Subtract, (args, [left, right]) => left && right && new subtractPoints(args));
  onPoints(Negative, (args, [only]) => only && new negatePoint(args));
  onPoints(
    Divide,
    (args, [left], resolved) => left && isNumeric(resolved[1]) && new dividePoint(args),
  );
  onPoints(Multiply, ([a, b], [left, right], resolved) => {
    if (left && isNumeric(resolved[1])) return new multiplyPoint([a, b]);
    return right && isNumeric(resolved[0]) && new multiplyPoint([b, a]);
  });

  PercentOf.prototype._getConcreteTree = function (policy, frame) {
    const hundred = new Constant(maybeRational(100, 1));
    return new Divide([new Multiply(this.args), hundred]).getConcreteTree(policy, frame);
  };

  Piecewise.prototype._getConcreteTree = function (policy, frame) {
    const args = resolveArgs(this, policy, frame);
    const [condition, whereTrue, elsewhere] = args;
    if (condition.valueType === ValueType.Bool) {
      if (condition instanceof Constant && whereTrue.valueType === elsewhere.valueType) {
        return condition.asValue() ? whereTrue : elsewhere;
      }
      if (isListNode(whereTrue) && isListNode(elsewhere) && whereTrue.length !== elsewhere.length) {
        throw piecewiseBranchLengthError(condition.getDependencies()[0]);
      }
    }
    return applyToLists(this, policy, args);
  };
}

/**
 * Gives an operator its meaning for points: `rewrite` gets the arguments as written, whether each is
 * a point or a list of points, and the resolved arguments. Without a rewritten node the operator is
 * that of numbers, and its type check refuses the mixes that mean nothing.
 */
function onPoints(
  { prototype }: { prototype: ScalarExpression },
  rewrite: (
    args: readonly Expression[],
    isPoint: readonly boolean[],
    resolved: readonly Expression[],
  ) => Expression | false,
): void {
  prototype._getConcreteTree = function (policy, frame) {
    resolveLeftOperands(this, policy, frame);
    const resolved = resolveArgs(this, policy, frame);
    const isPoint = resolved.map(isPointValued);
    const rewritten = isPoint.includes(true) && rewrite(this.args, isPoint, resolved);
    return rewritten
      ? rewritten.getConcreteTree(policy, frame)
      : applyToLists(this, policy, resolved);
  };
}

/**
 * The tree of a long sum is as deep as the sum is long, too deep for the call stack. Resolved from
 * the innermost on, each operand finds its own left one done.
 */
function resolveLeftOperands(node: Expression, policy: Policy, frame: SymbolFrame): void {
  const operands: Expression[] = [];
  let [left] = node.args;
  while (left.treeSize > 100 && isOperator(left) && !left.isConcreteTreeCacheValid(frame)) {
    operands.push(left);
    [left] = left.args;
  }
  for (const operand of operands.reverse()) operand.getConcreteTree(policy, frame);
}

function isOperator(node: Expression): boolean {
  return (
    node instanceof Add ||
    node instanceof Subtract ||
    node instanceof Multiply ||
    node instanceof Divide
  );
}

function isPointValued({ valueType }: Expression): boolean {
  return valueType === ValueType.Point || valueType === ValueType.ListOfPoint;
}

function isNumeric({ valueType }: Expression): boolean {
  return valueType === ValueType.Number || valueType === ValueType.ListOfNumber;
}
