import { tdistWrongArity, wrongArity } from '../errormsg';
import type { Policy } from '../policy';
import type { SymbolFrame } from '../symbolframe';
import type { Base } from './base';
import { builtInType, setClassData, withDefaults } from './classdata';
import { type Expression, ScalarExpression } from './expression';

/**
 * A probability distribution; the arguments are its parameters. It has no code of its own: `pdf`,
 * `mean` and the like replace it by an expression.
 */
export class Distribution extends ScalarExpression {
  static readonly isFunction = true;

  // The same for all nodes of a class.
  declare readonly _symbol: string;
  declare readonly _requiredArity: number;
  declare readonly _maxArity: number;
  declare readonly _optionalArguments: readonly Expression[];

  constructor(args: readonly Expression[], name?: string) {
    const distribution = new.target.prototype;
    checkArity(distribution, args.length, name);
    super(withDefaults(args, distribution));
  }

  static create(
    symbol: string,
    requiredArity: number,
    optionalArguments: readonly Expression[] = [],
  ): typeof Distribution {
    const created = class extends Distribution {};
    setClassData<Distribution>(created, {
      type: builtInType(symbol),
      _symbol: symbol,
      _requiredArity: requiredArity,
      _maxArity: requiredArity + optionalArguments.length,
      _optionalArguments: optionalArguments,
    });
    return created;
  }

  /** The arguments are resolved already, and a distribution needs no more than them. */
  static getConcreteInvocationTree(
    _policy: Policy,
    _frame: SymbolFrame,
    args: readonly Expression[],
    name: string,
  ): Base {
    return new this(args, name);
  }

  static getCacheKeys(): readonly string[] {
    return [];
  }
}

function checkArity(
  { _symbol, _requiredArity, _maxArity }: Distribution,
  count: number,
  name: string = _symbol,
): void {
  if (count >= _requiredArity && count <= _maxArity) return;
  if (_symbol === 'tdist') throw tdistWrongArity();
  if (count < _requiredArity) throw wrongArity(name, _requiredArity, count);
  throw wrongArity(_symbol, _maxArity, count);
}
