/** What the built-in functions of lists share, whatever else they take. Each function is a class of its own. */
import { functionTypeError } from '../errormsg';
import { createEvaluateFunction, type EvalStrings, type Value } from '../functions';
import type { Policy } from '../policy';
import type { SymbolFrame } from '../symbolframe';
import { prettyPrint } from '../types';
import type { Base } from './base';
import { builtInType } from './classdata';
import { Distribution } from './distribution';
import { Expression, evalStringsOf } from './expression';
import { callOf } from './nativefunction';

export class Reducer extends Expression {
  static readonly isFunction = true;

  // The same for all nodes of a class.
  declare readonly _symbol: string;
  declare readonly head: string;
  declare readonly _arity: number;
  declare readonly evaluate: (values: readonly Value[]) => Value;

  /** The name is the function as typed, for messages. */
  constructor(args: readonly Expression[], _name?: string) {
    super(args);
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

/** What every reducer class holds for its nodes. */
export function reducerData(symbol: string, head: string, arity: number) {
  return {
    type: builtInType(symbol),
    _symbol: symbol,
    head,
    _arity: arity,
    evaluate: createEvaluateFunction((operands) => callOf(head, operands), arity),
  };
}

/** A distribution can be reduced only by an operation that it has itself, such as its mean. */
export function refuseDistribution(arg: Expression, reducer: string, name: string): void {
  if (arg instanceof Distribution && !(reducer in arg)) {
    throw functionTypeError(name, [prettyPrint(arg.valueType)]);
  }
}
