/**
 * The built-in functions. Each is a class of its own, made by `create`, and the class itself is what a
 * frame holds under the function's name. Those of plain numbers need no more than this module.
 */
import { createEvaluateFunction, type Value } from '../functions';
import type { Policy } from '../policy';
import type { SymbolFrame } from '../symbolframe';
import type { Base } from './base';
import { builtInType, setClassData } from './classdata';
import { type Expression, ScalarExpression } from './expression';
import type { DotCallRules } from './functionentry';

export class NativeFunction extends ScalarExpression {
  static readonly isFunction = true;
  static allowDotCalls?: boolean;
  static dotMinArity?: number;
  static dotMaxArity?: number;
  static dotMinArityUsageExample?: string;
  static dotMaxArityUsageExample?: string;

  // The same for all nodes of a class.
  declare readonly _symbol: string;
  /** The routine that computes the function, as generated code writes it; empty if resolution does. */
  declare readonly head: string;
  declare readonly _requiredArity: number;
  declare readonly _maxArity: number;
  /** The defaults of the last arguments, which may be left out. */
  declare readonly _optionalArguments: readonly Expression[];
  declare readonly minArityUsageExample?: string;
  declare readonly maxArityUsageExample?: string;
  /** The function of a list of argument values. */
  declare readonly evaluate: (values: readonly Value[]) => Value;

  /** The name in messages. */
  readonly _errorSymbol: string;

  constructor(args: readonly Expression[], errorSymbol?: string) {
    const { _requiredArity, _optionalArguments } = new.target.prototype;
    const optionalGiven = args.length - _requiredArity;
    super(optionalGiven < 0 ? args : [...args, ..._optionalArguments.slice(optionalGiven)]);
    this._errorSymbol = this._symbol === 'logbase' ? 'log' : (errorSymbol ?? this._symbol);
  }

  static create<Kind extends typeof NativeFunction>(
    this: Kind,
    symbol: string,
    head: string,
    requiredArity: number,
    optionalArguments: readonly Expression[] = [],
  ): Kind {
    // biome-ignore lint/complexity/noThisInStatic: the subclasses share this factory.
    const created = class extends (this as typeof NativeFunction) {};
    const maxArity = requiredArity + optionalArguments.length;
    setClassData<NativeFunction>(created, {
      type: builtInType(symbol),
      _symbol: symbol,
      head,
      _requiredArity: requiredArity,
      _maxArity: maxArity,
      _optionalArguments: optionalArguments,
      evaluate: createEvaluateFunction((operands) => callOf(head, operands), maxArity),
    });
    return created as Kind;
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

  override copyWithArgs(args: readonly Expression[]): NativeFunction {
    return new (this.constructor as typeof NativeFunction)(args, this._errorSymbol);
  }

  override scalarEvalExpression(operands: string[]): string {
    return this.head ? callOf(this.head, operands) : super.scalarEvalExpression(operands);
  }
}

function callOf(head: string, operands: string[]): string {
  return `${head}(${operands.join(', ')})`;
}

/** Sets how a function may be called after a dot, and the examples that its arity errors give. */
export function withCallRules<FunctionClass extends typeof NativeFunction>(
  functionClass: FunctionClass,
  { minArityUsageExample, maxArityUsageExample, ...dotCallRules }: DotCallRules,
): FunctionClass {
  setClassData<NativeFunction>(functionClass, { minArityUsageExample, maxArityUsageExample });
  return Object.assign(functionClass, { allowDotCalls: true }, dotCallRules);
}
