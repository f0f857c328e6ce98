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
import { ValueType } from '../../types';
import { buildBroadcast, resolveArgs } from './broadcast';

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
    const parts = resolveArgs(this, policy, frame);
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
    const list = this.list.getConcreteTree(policy, frame);
    const index = resolveIndex(this.index, list, policy, frame);
    this.typeCheck(policy, [list, index]);
    const symbols = index.getDependencies();
    if (symbols.length > 0) {
      if (index instanceof List) throw errors.variableListIndicies(symbols);
      if (index.valueType === ValueType.ListOfBool) throw errors.variableFilter(symbols);
      const isLoop = symbols.every(isTmpSymbol);
      if (index instanceof Broadcast && !isLoop) throw errors.variableListIndicies(symbols);
    }
    // The index of a sum is in the positions: an element for each of them, in every pass.
    if (index instanceof Broadcast) {
      const [position, ...lists] = index.args;
      return new Broadcast(index._replacedSymbols, [this.copyWithArgs([list, position]), ...lists]);
    }
    if (!(index instanceof List)) return this._constantCollapsedCopy(policy, [list, index]);

    const positions =
      index.valueType === ValueType.ListOfBool
        ? [...index.args.keys()].filter((position) => index.args[position].asValue())
        : index.args.map((element) => Number(element.asValue()) - 1);
    return new List(positions.map((position) => list.elementAt(policy, position)));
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
