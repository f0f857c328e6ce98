import { parseError, wrongDoubleReducerArity } from '../errormsg';
import type { EvalStrings } from '../functions';
import { setClassData } from './classdata';
import { type Expression, evalStringsOf } from './expression';
import { isListNode } from './list';
import { Reducer, reducerData } from './reducer';

/** A built-in function that makes one number of two lists, as far as both go. */
export class DoubleReducerFunction extends Reducer {
  constructor(args: readonly Expression[], name?: string) {
    super(args);
    if (args.length !== 2) throw wrongDoubleReducerArity(name ?? this._symbol);
  }

  static create(symbol: string, head: string): typeof DoubleReducerFunction {
    const created = class extends DoubleReducerFunction {};
    setClassData<DoubleReducerFunction>(created, reducerData(symbol, head, 2));
    return created;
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
