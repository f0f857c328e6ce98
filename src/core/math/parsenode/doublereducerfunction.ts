/*
 * Generates code for functions of two lists by cutting the longer list to the length of the
 * shorter before the subclass's scalar code combines them.
 */
import { parseError, wrongDoubleReducerArity } from '../errormsg';
import type { EvalStrings } from '../functions';
import { type Expression, evalStringsOf } from './expression';
import { isListNode } from './list';
import { NativeFunction } from './nativefunction';

/** A built-in function that makes one number of two lists, as far as both go. */
export class DoubleReducerFunction extends NativeFunction {
  constructor(args: readonly Expression[], name?: string) {
    super(args, name);
    if (args.length !== 2) throw wrongDoubleReducerArity(this._errorSymbol);
  }

  override getEvalStrings(): EvalStrings {
    const lists = this.args.filter(isListNode);
    // Lengths must be known here, so an argument that is no list node is refused.
    if (lists.length < 2) throw parseError();
    const length = Math.min(lists[0].length, lists[1].length);
    const { statements, expressions } = evalStringsOf(lists);
    // With lengths 3 and 5, the second list becomes `list.slice(0, 3)` and the first stays as it
    // is.
    const cut = expressions.map((list, index) =>
      lists[index].length === length ? list : `${list}.slice(0, ${length})`,
    );
    return { statements, expression: this.scalarEvalExpression(cut) };
  }
}
