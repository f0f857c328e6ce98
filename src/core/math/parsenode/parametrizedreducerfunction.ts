import { wrongParametrizedReducerArity } from '../errormsg';
import type { EvalStrings, Value } from '../functions';
import type { Policy } from '../policy';
import type { SymbolFrame } from '../symbolframe';
import type { Base } from './base';
import { setClassData } from './classdata';
import { Expression, evalStringsOf } from './expression';
import { callOf } from './nativefunction';
import { reducerData, refuseDistribution } from './reducerfunction';

/** A built-in function that makes one number of a list and a number. */
export class ParametrizedReducerFunction extends Expression {
  static readonly isFunction = true;
  static readonly allowDotCalls = true;
  static readonly dotMinArity: number = 1;
  static readonly dotMaxArity = 1;

  // The same for all nodes of a class.
  declare readonly _symbol: string;
  declare readonly head: string;
  declare readonly _arity: number;
  /** Stands for the number where only a list is given. */
  declare readonly _optionalArgument?: Expression;
  declare readonly evaluate: (values: readonly Value[]) => Value;

  constructor(args: readonly Expression[], name?: string) {
    const { _symbol, _optionalArgument } = new.target.prototype;
    const all = args.length < 2 && _optionalArgument ? [...args, _optionalArgument] : args;
    if (all.length !== 2) throw wrongParametrizedReducerArity(name ?? _symbol);
    refuseDistribution(all[0], _symbol, name ?? _symbol);
    super(all);
  }

  override get type(): string {
    return 'ParametrizedReducerFunction';
  }

  static create(
    symbol: string,
    head: string,
    optionalArgument?: Expression,
  ): typeof ParametrizedReducerFunction {
    const created = class extends ParametrizedReducerFunction {
      static override readonly dotMinArity = optionalArgument ? 0 : 1;
    };
    setClassData<ParametrizedReducerFunction>(created, {
      ...reducerData(symbol, head, 2),
      _optionalArgument: optionalArgument,
    });
    return created;
  }

  static getConcreteInvocationTree(
    policy: Policy,
    frame: SymbolFrame,
    args: readonly Expression[],
    name: string,
  ): Base {
    return new this(args, name).getConcreteTree(policy, frame);
  }

  static getCacheKeys(): readonly string[] {
    return [];
  }

  evalExpression(operands: string[]): string {
    return callOf(this.head, operands);
  }

  override getEvalStrings(): EvalStrings {
    const { statements, expressions } = evalStringsOf(this.args);
    return { statements, expression: this.evalExpression(expressions) };
  }
}
