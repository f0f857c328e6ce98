/** Resolution of the functions that take whole lists, and of what is asked of distributions. */
import {
  BuiltInFunction,
  Constant,
  Distribution,
  DoubleReducerFunction,
  Expression,
  List,
  ParametrizedReducerFunction,
  ReducerFunction,
  type TypedFunction,
} from '#parsenodes';
import { functionTypeError } from '../../errormsg';
import type { Policy } from '../../policy';
import type { SymbolFrame } from '../../symbolframe';
import { prettyPrint, ValueType } from '../../types';
import { applyToLists, resolveArgs } from './broadcast';

export function install(): void {
  ReducerFunction.prototype._getConcreteTree = function (policy, frame) {
    const [source] = this.args;
    if (this._symbol !== 'length') {
      if (isListOfDistributions(source)) return forEachElement(this, this.args, policy, frame);
      if (source instanceof Distribution) {
        const statistic = this._symbol as 'mean' | 'median' | 'stdev' | 'var';
        return source[statistic]().getConcreteTree(policy, frame);
      }
    }
    // One argument is the list to reduce; several are the elements, which may be lists themselves.
    const args = resolveArgs(this, policy, frame);
    const argsOf = (elements: readonly Expression[]) => [new List(elements)];
    if (args.length > 1) return applyToLists(this, policy, args, { argsOf });
    const list = [List.wrap(args[0])];
    this.typeCheck(policy, list);
    return this._constantCollapsedCopy(policy, list);
  };

  ParametrizedReducerFunction.prototype._getConcreteTree = function (policy, frame) {
    const [source, parameter] = this.args;
    if (isListOfDistributions(source)) {
      return new List(
        source.args.map((distribution) =>
          this.copyWithArgs([distribution, parameter]).getConcreteTree(policy, frame),
        ),
      );
    }
    if (source instanceof Distribution) {
      // The constructor refuses the others.
      return source[this._symbol as 'quantile']([parameter]).getConcreteTree(policy, frame);
    }
    // Only the parameter is walked when it is a list, never the data.
    const [data, ...walked] = resolveArgs(this, policy, frame);
    return applyToLists(this, policy, walked, { argsOf: (elements) => [data, ...elements] });
  };

  DoubleReducerFunction.prototype._getConcreteTree = Expression.prototype._getConcreteTree;

  BuiltInFunction.pdf.prototype._getConcreteTree = function (policy, frame) {
    if (this.args[0] instanceof List) return forEachElement(this, this.args, policy, frame);
    const [distribution, x] = checkDistribution(this, this.args, policy);
    return distribution.pdf([x]).getConcreteTree(policy, frame);
  };
  BuiltInFunction.cdf.prototype._getConcreteTree = function (policy, frame) {
    const [source, ...bounds] = this.args;
    const args = bounds.length === 1 ? [source, new Constant(-Infinity), ...bounds] : this.args;
    if (source instanceof List) return forEachElement(this, args, policy, frame);
    const [distribution, low, high] = checkDistribution(this, args, policy);
    return distribution.cdf([low, high]).getConcreteTree(policy, frame);
  };
}

function forEachElement(
  node: Expression,
  args: readonly Expression[],
  policy: Policy,
  frame: SymbolFrame,
): List {
  return new List(
    List.mapArgs(policy, args, (elements) =>
      node.copyWithArgs(elements).getConcreteTree(policy, frame),
    ),
  );
}

function isListOfDistributions(node: Expression): node is List {
  return node instanceof List && node.valueType === ValueType.ListOfDistribution;
}

/** The arguments of `pdf` or `cdf`, once it is certain that they begin with a distribution. */
function checkDistribution(
  node: TypedFunction,
  args: readonly Expression[],
  policy: Policy,
): readonly [Distribution, ...Expression[]] {
  node.typeCheck(policy, args);
  const [distribution, ...rest] = args;
  // A choice between distributions has the type but none of the operations.
  if (!(distribution instanceof Distribution)) {
    throw functionTypeError(node._symbol, [prettyPrint(distribution.valueType)]);
  }
  return [distribution, ...rest];
}
