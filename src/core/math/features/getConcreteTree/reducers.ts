/** Resolution of the functions that take whole lists, and of what is asked of distributions. */
import {
  Broadcast,
  BuiltInFunction,
  Constant,
  Distribution,
  type Expression,
  List,
  ParametrizedReducerFunction,
  ReducerFunction,
  type TypedFunction,
} from '#parsenodes';
import { functionTypeError } from '../../errormsg';
import type { Policy } from '../../policy';
import type { SymbolFrame } from '../../symbolframe';
import { prettyPrint, ValueType } from '../../types';
import { buildBroadcast, classifyListArguments, resolveArgs } from './broadcast';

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
    return reduce(this, resolveArgs(this, policy, frame), policy);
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
    return reduceWithParameter(this, resolveArgs(this, policy, frame), policy);
  };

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

/** One argument is the list to reduce; several are the elements, which may be lists themselves. */
function reduce(node: ReducerFunction, args: readonly Expression[], policy: Policy): Expression {
  const applyTo = (list: Expression) => {
    node.typeCheck(policy, [list]);
    return node._constantCollapsedCopy(policy, [list]);
  };
  if (args.length === 1) return applyTo(List.wrap(args[0]));
  switch (classifyListArguments(args, node.getDummyDependencies())) {
    case 'none':
      return applyTo(new List(args));
    case 'empty':
      return new List([]);
    case 'list':
      return new List(List.mapArgs(policy, args, (elements) => applyTo(new List(elements))));
    case 'broadcast': {
      const { replacedSymbols, lists, args: elements } = buildBroadcast(args);
      const list = new List(elements);
      node.typeCheck(policy, [list]);
      return new Broadcast(replacedSymbols, [node.copyWithArgs([list]), ...lists]);
    }
  }
}

/** Only the parameter is walked when it is a list, never the data. */
function reduceWithParameter(
  node: ParametrizedReducerFunction,
  [data, parameter]: readonly Expression[],
  policy: Policy,
): Expression {
  const applyTo = ([element]: readonly Expression[]) => {
    node.typeCheck(policy, [data, element]);
    return node._constantCollapsedCopy(policy, [data, element]);
  };
  switch (classifyListArguments([parameter], node.getDummyDependencies())) {
    case 'none':
      return applyTo([parameter]);
    case 'empty':
      return new List([]);
    case 'list':
      return new List(List.mapArgs(policy, [parameter], applyTo));
    case 'broadcast': {
      const { replacedSymbols, lists, args } = buildBroadcast([parameter]);
      node.typeCheck(policy, [data, ...args]);
      return new Broadcast(replacedSymbols, [node.copyWithArgs([data, ...args]), ...lists]);
    }
  }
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
