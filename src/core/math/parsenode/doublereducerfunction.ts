import { parseError, wrongDoubleReducerArity } from '../errormsg';
import type { EvalStrings, Value } from '../functions';
import type { Policy } from '../policy';
import type { SymbolFrame } from '../symbolframe';
import type { Base } from './base';
import { setClassData } from './classdata';
import { Expression, evalStringsOf } from './expression';
import { isListNode } from './list';
import { callOf } from './nativefunction';
import { reducerData } from './reducerfunction';

/** A built-in function that makes one number of two lists, as far as both go. */
export class DoubleReducerFunction extends Expression {
  static readonly isFunction = true;

  // The same for all nodes of a class.
  declare readonly _symbol: string;
  declare readonly head: string;
  declare readonly _arity: number;
  declare readonly evaluate: (values: readonly Value[]) => Value;

  constructor(args: readonly Expression[], name?: string) {
    super(args);
    if (args.length !== 2) throw wrongDoubleReducerArity(name ?? this._symbol);
  }

  override get type(): string {
    return 'DoubleReducerFunction';
  }

  static create(symbol: string, head: string): typeof DoubleReducerFunction {
    const created = class extends DoubleReducerFunction {};
    setClassData<DoubleReducerFunction>(created, reducerData(symbol, head, 2));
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
    const lists = this.args.filter(isListNode);
    if (lists.length < 2) throw parseError();
    const length = Math.min(lists[0].length, lists[1].length);
    const { statements, expressions } = evalStringsOf(lists);
    const cut = expressions.map((list, index) =>
      lists[index].length === length ? list : `${list}.slice(0, ${length})`,
    );
    return { statements, expression: this.evalExpression(cut) };
  }
}
