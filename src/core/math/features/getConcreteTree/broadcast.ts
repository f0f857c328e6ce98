/**
 * How an operation on single values applies to lists. All lists of one expression are walked side by
 * side, up to the end of the shortest, and never combined pair by pair.
 *
 * Where everything is fixed the elements are computed at once. Where something varies with a free
 * symbol, a `Broadcast` puts the loop off until the expression is evaluated.
 */
import { Broadcast, DummyIndex, type Expression, List } from '#parsenodes';
import { isListNode } from '../../parsenode/list';
import { isTmpSymbol, type Policy } from '../../policy';
import type { SymbolFrame } from '../../symbolframe';

/** What the arguments of an operation ask for. */
export type ListClass =
  /** No list among them: one result. */
  | 'none'
  /** One result for each element, now. */
  | 'list'
  /** An empty list among them: no result. */
  | 'empty'
  /** One result for each element, when the expression is evaluated. */
  | 'broadcast';

export function resolveArgs(
  node: Expression,
  policy: Policy,
  frame: SymbolFrame,
): readonly Expression[] {
  // Without callbacks, for deep trees: each of them would take its share of the call stack.
  const args = [...node.args];
  for (let index = 0; index < args.length; index++) {
    args[index] = args[index].getConcreteTree(policy, frame);
  }
  return args;
}

/** `dummySymbols` are bound by the operation: a list that depends on one can't be walked outside it. */
export function classifyListArguments(
  args: readonly Expression[],
  dummySymbols: readonly string[],
): ListClass {
  let hasList = false;
  let isEmpty = false;
  let varies = false;
  for (const arg of args) {
    const isListLike = isListNode(arg);
    if (isListLike) {
      hasList = true;
      isEmpty ||= arg.length === 0;
    }
    for (const symbol of arg.getDependencies()) {
      if (!dummySymbols.includes(symbol)) varies = true;
      else if (isListLike) return 'list';
    }
  }
  if (!hasList) return 'none';
  if (isEmpty) return 'empty';
  return varies ? 'broadcast' : 'list';
}

export interface BroadcastParts {
  /** The loop symbol of each list. */
  replacedSymbols: string[];
  lists: List[];
  /** The arguments with the element in place of each list. */
  args: Expression[];
}

/** Takes the lists out of the arguments. A list that occurs twice gets one loop symbol. */
export function buildBroadcast(args: readonly Expression[]): BroadcastParts {
  const replacedSymbols: string[] = [];
  const lists: List[] = [];

  function loopOver(list: List): DummyIndex {
    const known = lists.indexOf(list);
    if (known >= 0) return DummyIndex.elementOf(list, replacedSymbols[known]);
    const symbol = list.tmpVar();
    replacedSymbols.push(symbol);
    lists.push(list);
    return DummyIndex.elementOf(list, symbol);
  }

  /** The body of an inner loop, whose lists join this one. */
  function mergeLoop(broadcast: Broadcast): Expression {
    const renamed = new Map<string, Expression>();
    for (const [index, symbol] of broadcast._replacedSymbols.entries()) {
      const list = broadcast._lists[index];
      const sameList = lists.indexOf(list);
      const sameSymbol = replacedSymbols.indexOf(symbol);
      if (sameList < 0 && sameSymbol < 0) {
        replacedSymbols.push(symbol);
        lists.push(list);
      } else if (sameList !== sameSymbol) {
        // The list has its loop already, or a copy of this loop runs over another list.
        renamed.set(symbol, loopOver(list));
      }
    }
    const body = broadcast._expression;
    return renamed.size > 0 ? body.substitute(renamed) : body;
  }

  const elements = args.map((arg) => {
    if (arg instanceof List) return loopOver(arg);
    return arg instanceof Broadcast ? mergeLoop(arg) : arg;
  });
  return { replacedSymbols, lists, args: elements };
}

/** The concrete tree of an operation on single values, whose arguments may be lists. */
export function resolveListAware(node: Expression, policy: Policy, frame: SymbolFrame): Expression {
  return applyToLists(node, policy, resolveArgs(node, policy, frame));
}

interface ListRules {
  /** What the node binds itself: resolved trees know it only by its fresh name. */
  dummySymbols?: readonly string[];
  /** The arguments of the node, from one element of each list. */
  argsOf?: (elements: readonly Expression[]) => readonly Expression[];
}

/** The same, over arguments that are resolved already. */
export function applyToLists(
  node: Expression,
  policy: Policy,
  walked: readonly Expression[],
  {
    dummySymbols = node.getDummyDependencies().filter(isTmpSymbol),
    argsOf = (elements) => elements,
  }: ListRules = {},
): Expression {
  const applyTo = (elements: readonly Expression[]) => {
    const args = argsOf(elements);
    node.typeCheck(policy, args);
    return node._constantCollapsedCopy(policy, args);
  };
  switch (classifyListArguments(walked, dummySymbols)) {
    case 'none':
      return applyTo(walked);
    case 'empty':
      return new List([]);
    case 'list':
      return new List(List.mapArgs(policy, walked, applyTo));
    case 'broadcast': {
      const { replacedSymbols, lists, args: elements } = buildBroadcast(walked);
      const args = argsOf(elements);
      node.typeCheck(policy, args);
      return new Broadcast(replacedSymbols, [node.copyWithArgs(args), ...lists]);
    }
  }
}
