import { functionTypeError, tdistWrongArity, wrongArity } from '../errormsg';
import type { Policy } from '../policy';
import type { SymbolFrame } from '../symbolframe';
import { prettyPrint } from '../types';
import type { Base } from './base';
import type { Expression } from './expression';
import { NativeFunction } from './nativefunction';

/**
 * A probability distribution; the arguments are its parameters. It has no code of its own: `pdf`,
 * `mean` and the like replace it by an expression.
 */
export class Distribution extends NativeFunction {
  constructor(args: readonly Expression[], name?: string) {
    super(args, name);
    const { _symbol, _requiredArity, _maxArity } = this;
    if (args.length >= _requiredArity && args.length <= _maxArity) return;
    if (_symbol === 'tdist') throw tdistWrongArity();
    const arity = args.length < _requiredArity ? _requiredArity : _maxArity;
    // No parameter can be an x.
    const example = arity === 1 ? `${_symbol}(1)` : undefined;
    throw wrongArity(_symbol, arity, args.length, example);
  }

  /** The arguments are resolved already, and a distribution needs no more than them. */
  static override getConcreteInvocationTree(
    _policy: Policy,
    _frame: SymbolFrame,
    args: readonly Expression[],
    name: string,
  ): Base {
    return new this(args, name);
  }
}

/** A distribution can be reduced only by an operation that it has itself, such as its mean. */
export function refuseDistribution(arg: Expression, reducer: string, name: string): void {
  if (arg instanceof Distribution && !(reducer in arg)) {
    throw functionTypeError(name, [prettyPrint(arg.valueType)]);
  }
}
