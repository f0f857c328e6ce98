/** Lists: written out, as a range, or as an expression that is evaluated once for each element. */

import { type EvalStrings, type Value, variableName } from '../functions';
import type { MaybeRational } from '../maybe-rational';
import type { Policy } from '../policy';
import { isList, ValueType } from '../types';
import type { Symbols } from './base';
import { Constant } from './constant';
import { Expression, evalStringsOf } from './expression';
import { codeOfLoopBody } from './invariants';

/** In characters. Longer code would take more time to compile than it saves. */
const longestUnrolledCode = 1000;

/** In elements. Making a short list again takes no longer than looking it up. */
const longestRemadeList = 10;

/** The nodes of a concrete tree that stand for a list; both know their `length`. */
export type ListNode = List | Broadcast;

export function isListNode(node: unknown): node is ListNode {
  return node instanceof List || node instanceof Broadcast;
}

export class List extends Expression {
  readonly length: number;

  constructor(elements: readonly Expression[]) {
    super(elements);
    this.length = elements.length;
  }

  override get isList(): boolean {
    return true;
  }

  /**
   * Walks the lists among the arguments side by side, up to the end of the shortest: the callback
   * gets their elements and, unchanged, the arguments that are no lists. Without a list it is called
   * once, with no index.
   */
  static eachArgs(
    policy: Policy,
    args: readonly Expression[],
    callback: (elements: readonly Expression[], index?: number) => void,
  ): void {
    const lists = args.filter(isListNode);
    if (lists.length === 0) {
      callback(args);
      return;
    }
    const length = Math.min(...lists.map((list) => list.length));
    for (let index = 0; index < length; index++) {
      callback(
        args.map((arg) => (isList(arg.valueType) ? arg.elementAt(policy, index) : arg)),
        index,
      );
    }
  }

  static mapArgs<Result>(
    policy: Policy,
    args: readonly Expression[],
    fn: (elements: readonly Expression[], index?: number) => Result,
  ): Result[] {
    const results: Result[] = [];
    List.eachArgs(policy, args, (elements, index) => results.push(fn(elements, index)));
    return results;
  }

  /** The node itself when it is a list, else a list of nothing but the node. */
  static wrap(node: Expression): ListNode {
    return isList(node.valueType) ? (node as ListNode) : new List([node]);
  }

  override getEvalStrings(): EvalStrings {
    const { statements, expressions } = evalStringsOf(this.args);
    const list = `[${expressions.join(', ')}]`;
    // A sum asks for an element in every pass: what is long is made only once.
    const isFixed = statements.length === 0 && this.getDependencies().length === 0;
    const isKept = isFixed && this.length > longestRemadeList;
    const expression = isKept ? `(kept.${variableName(this.tmpVar())} ??= ${list})` : list;
    return { statements, expression };
  }

  override asValue(): Value[] {
    return this.args.map((element) => element.asValue() as Value);
  }

  /** The exact values of a list of constants. */
  asMaybeRationalValue(): MaybeRational[] {
    return this.args.map((element) => (element as Constant).asMaybeRationalValue());
  }

  override getEvaluationInfo(): { val: Value }[] | false {
    return this.args.every((element) => element instanceof Constant) && [{ val: this.asValue() }];
  }
}

/** The elements written before and after an ellipsis. */
export class Range extends Expression {
  readonly beginning: List;
  readonly end: List;

  constructor(args: readonly Expression[]) {
    super(args);
    [this.beginning, this.end] = args as [List, List];
  }

  /** An index such as `L[2...]`, which runs to the end of the list. */
  isHalfEmpty(): boolean {
    return this.end.length === 0;
  }
}

/** One element of a list by its number, which counts from 1 and is rounded down. */
export class ListAccess extends Expression {
  readonly list: Expression;
  readonly index: Expression;

  constructor(args: readonly Expression[]) {
    super(args);
    [this.list, this.index] = args;
  }

  override getEvalStrings(): EvalStrings {
    const { statements, expressions } = evalStringsOf([this.index, this.list]);
    const list = variableName(this.tmpVar());
    const index = variableName(this.tmpVar());
    statements.push(
      `const ${list} = ${expressions[1]};`,
      `const ${index} = Math.floor(${expressions[0]}) - 1;`,
    );
    const isInside = `${index} >= 0 && ${index} < ${list}.length`;
    const missing = this.valueType === ValueType.Point ? '[NaN, NaN]' : 'NaN';
    return { statements, expression: `(${isInside} ? ${list}[${index}] : ${missing})` };
  }
}

/**
 * A body that is evaluated once for each element of one or more lists, side by side. It stands for a
 * list that depends on a free variable.
 */
export class Broadcast extends Expression {
  /** The symbol that stands for the element, list by list. */
  readonly _replacedSymbols: Symbols;
  readonly _expression: Expression;
  readonly _lists: readonly List[];
  readonly length: number;

  /** The arguments are the body and then the lists. */
  constructor(replacedSymbols: Symbols, args: readonly Expression[]) {
    super(args);
    if (replacedSymbols.length === 0) {
      throw new Error('Cannot construct a broadcast node with no replaced symbols');
    }
    const [expression, ...lists] = args;
    this._replacedSymbols = replacedSymbols;
    this._expression = expression;
    if (!lists.every((list) => list instanceof List)) {
      throw new Error('List arguments of broadcast must be list literals');
    }
    this._lists = lists;
    this.length = Math.min(...lists.map((list) => list.length));
    for (const symbol of replacedSymbols) this.removeDependency(symbol);
  }

  override get isBroadcast(): boolean {
    return true;
  }

  override copyWithArgs(args: readonly Expression[]): Broadcast {
    return new Broadcast(this._replacedSymbols, args);
  }

  override getEvalStrings(): EvalStrings {
    const { before, ...body } = codeOfLoopBody(this._expression, this._replacedSymbols);
    const isShort = this.length * body.expression.length <= longestUnrolledCode;
    const isUnrolled = isShort && body.statements.length === 0;
    const { statements, expression } = isUnrolled ? this._unrolled(body) : this._loop(body);
    return { statements: [...before, ...statements], expression };
  }

  /** One block for each element: several times as fast as a loop. */
  private _unrolled({ expression }: EvalStrings): EvalStrings {
    const lists = this._lists.map((list) => evalStringsOf(list.args));
    const statements = lists.flatMap((list) => list.statements);
    const prefix = variableName(this.tmpVar());
    const results = Array.from({ length: this.length }, (_, index) => `${prefix}_${index}`);
    if (results.length > 0) statements.push(`let ${results.join(', ')};`);
    for (const [index, result] of results.entries()) {
      const elements = this._replacedSymbols.map(
        (symbol, list) => `const ${variableName(symbol)} = ${lists[list].expressions[index]};`,
      );
      statements.push(`{ ${elements.join(' ')} ${result} = ${expression}; }`);
    }
    return { statements, expression: `[${results.join(', ')}]` };
  }

  private _loop(body: EvalStrings): EvalStrings {
    const { statements, expressions } = evalStringsOf(this._lists);
    const index = variableName(this.tmpVar());
    const result = variableName(this.tmpVar());
    const elements = expressions.map((list, position) => {
      const name = variableName(this.tmpVar());
      statements.push(`const ${name} = ${list};`);
      return `const ${variableName(this._replacedSymbols[position])} = ${name}[${index}];`;
    });
    statements.push(
      `const ${result} = new Array(${this.length});`,
      `for (let ${index} = 0; ${index} < ${this.length}; ${index}++) {`,
      ...elements,
      ...body.statements,
      `${result}[${index}] = ${body.expression};`,
      '}',
    );
    return { statements, expression: result };
  }
}
