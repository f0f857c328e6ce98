/** Resolution of lists that are written out, of ranges, and of access to elements. */
import { Broadcast, Constant, type Expression, List, ListAccess, Range } from '#parsenodes';
import { approx } from '../../distance';
import * as errors from '../../errormsg';
import { maybeRational } from '../../maybe-rational';
import { maxDescendants } from '../../parsenode/expression';
import { isListNode } from '../../parsenode/list';
import { isTmpSymbol, type Policy } from '../../policy';
import { rationalArithmeticSequence } from '../../rational-arithmetic-sequence';
import type { SymbolFrame } from '../../symbolframe';
import { isList, ValueType } from '../../types';
import { applyToLists, buildBroadcast, resolveArgs } from './broadcast';
import { inRow, wholeColumn } from './columns';

export function install(): void {
  List.prototype._getConcreteTree = function (policy, frame) {
    const elements = resolveArgs(this, policy, frame);
    this.typeCheck(policy, elements);
    const isConcrete = elements.every((element, index) => element === this.args[index]);
    return isConcrete ? this : new List(elements);
  };

  // A list can have come into the body in place of a variable: it joins the loop.
  Broadcast.prototype._getConcreteTree = function (policy, frame) {
    const [body, ...ownLists] = resolveArgs(this, policy, frame);
    const { replacedSymbols, lists, args } = buildBroadcast([body]);
    const loop = new Broadcast(
      [...this._replacedSymbols, ...replacedSymbols],
      [...args, ...ownLists, ...lists],
    );
    return loop._constantCollapsedCopy(policy, loop.args);
  };

  Range.prototype._getConcreteTree = function (policy, frame) {
    const parts = resolveArgs(this, policy, frame).map((part) => inRow(part, policy, frame));
    for (const part of parts) {
      const symbols = part.getDependencies();
      if (symbols.length > 0) throw errors.variableRange(symbols);
    }
    const [beginning, end] = parts.map((part) =>
      part.args.map((element) => Number(element.asValue())),
    );
    return new List(termsOfRange(beginning, end));
  };

  ListAccess.prototype._getConcreteTree = function (policy, frame) {
    const list = wholeColumn(this.list.getConcreteTree(policy, frame), policy, frame);
    const given = resolveIndex(this.index, list, policy, frame);
    const isFilter = given.valueType === ValueType.Bool;
    const index = (isFilter ? wholeColumn : inRow)(given, policy, frame);
    this.typeCheck(policy, [list, index]);
    // The index of a sum may be in the positions, but nothing that people have to give a value.
    const symbols = index.getDependencies();
    if (index.valueType === ValueType.ListOfBool) {
      if (symbols.length > 0) throw errors.variableFilter(symbols);
      const positions = [...index.args.keys()].filter((position) => index.args[position].asValue());
      return new List(positions.map((position) => list.elementAt(policy, position)));
    }
    if (isList(index.valueType) && !symbols.every(isTmpSymbol)) {
      throw errors.variableListIndicies(symbols);
    }
    return applyToLists(this, policy, [index], { argsOf: ([position]) => [list, position] });
  };
}

/** The terms of the arithmetic sequence that starts and ends with these numbers. */
function termsOfRange(beginning: readonly number[], end: readonly number[]): Constant[] {
  const [first, second] = beginning;
  const span = end[end.length - 1] - first;
  const step = beginning.length > 1 ? second - first : span >= 0 ? 1 : -1;
  const count = Math.round(span / step) + 1;
  if (!Number.isFinite(count) || count < beginning.length || count < end.length) {
    throw errors.nonArithmeticRange();
  }
  // No list can be that long: don't make what could fill the memory.
  if (count > maxDescendants) throw errors.deeplyNested();

  const exact = beginning.length > 1 ? rationalArithmeticSequence(first, second) : undefined;
  return Array.from({ length: count }, (_, index) => {
    const term = exact
      ? new Constant(maybeRational(exact.nstart + index * exact.nstep, exact.lcm))
      : new Constant(first + index * step);
    const fromEnd = count - index;
    const isAsWritten =
      (index >= beginning.length || approx(term.asValue() as number, beginning[index], 10)) &&
      // The last term need not be met: [1...10.4] ends with 10.
      (fromEnd === 1 ||
        fromEnd > end.length ||
        approx(term.asValue() as number, end[end.length - fromEnd], 10));
    if (!isAsWritten) throw errors.nonArithmeticRange();
    return term;
  });
}

/** `L[2...]` runs to the end of the list. */
function resolveIndex(
  index: Expression,
  list: Expression,
  policy: Policy,
  frame: SymbolFrame,
): Expression {
  if (!(index instanceof Range && index.isHalfEmpty())) return index.getConcreteTree(policy, frame);
  // The type check will refuse to look into what is no list.
  if (!isListNode(list)) return index.beginning.getConcreteTree(policy, frame);
  const { length } = list;
  const end = new List([new Constant(length)]);
  const positions = new Range([index.beginning, end]).getConcreteTree(policy, frame) as List;
  const isBeyond = (position: Expression) => Math.round(Number(position.asValue())) > length;
  if (isBeyond(positions.args[0])) return new List([]);
  return new List(positions.args.filter((position) => !isBeyond(position)));
}
