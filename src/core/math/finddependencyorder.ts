/**
 * The order in which statements can be analysed: definitions come before their users, and the symbols
 * for which there is no such order are told.
 */
import builtinframe from './builtinframe';
import { cycle, multiplyDefined } from './errormsg';
import type { Base } from './parsenode/base';
import { Table } from './parsenode/table';
import { isAnsSymbol, type Policy } from './policy';
import type { SymbolFrame } from './symbolframe';

export interface DependencyOrder {
  /**
   * The members of a cycle stand together. A table comes again when one of its columns needs what others
   * make of the rest: y_1-d needs d=\mean(y_1).
   */
  resolved: string[];
  /** Symbols that several statements define with equal right. */
  multiplyDefined: Set<string>;
  /** For each symbol of a cycle, all symbols of the cycle. */
  cyclicallyDefined: Map<string, readonly string[]>;
}

type Statements = ReadonlyMap<string, Base>;

/** The statements that are given as roots and all that they use; without roots, all statements. */
export function findDependencyOrder(
  policy: Policy,
  statements: Statements,
  roots: Iterable<string> = statements.keys(),
): DependencyOrder {
  const { exporters, multiplyDefined } = findExporters(policy, statements);
  const order: DependencyOrder = { resolved: [], multiplyDefined, cyclicallyDefined: new Map() };
  // A symbol with several definitions has no value: its users need none of them.
  const definitionsOf = (symbol: string) =>
    multiplyDefined.has(symbol) ? [] : (exporters.get(symbol)?.ids ?? []);
  const usedBy = (id: string) => statements.get(id)!.getDependencies().flatMap(definitionsOf);

  /** The columns of a table. One that shares a name with a member stays whole: y_1=2x_1 is its rival. */
  const partsOf = (id: string, members: readonly string[]): readonly Base[] => {
    const statement = statements.get(id)!;
    const isRival = (other: string) => other !== id && members.includes(other);
    const isShared = () =>
      statement.getExports().some((symbol) => definitionsOf(symbol).some(isRival));
    return statement instanceof Table && !isShared() ? statement.columns : [statement];
  };

  for (const members of findComponents(roots, usedBy)) {
    if (members.length === 1) {
      order.resolved.push(...members);
      continue;
    }
    // Where only some columns of a table are needed, there may be no cycle at all.
    const owners = new Map(members.flatMap((id) => partsOf(id, members).map((part) => [part, id])));
    const definers = new Map<string, Base>();
    for (const [part, id] of owners) {
      for (const symbol of part.getLegalExports(policy)) {
        if (definitionsOf(symbol).includes(id)) definers.set(symbol, part);
      }
    }
    const neededBy = (part: Base) =>
      part.getDependencies().flatMap((symbol) => definers.get(symbol) ?? []);
    // Columns that define nothing come last, all at once: a table comes again as rarely as can be.
    const sorted = [...owners.keys()].sort((a, b) => b.getExports().length - a.getExports().length);
    for (const parts of findComponents(sorted, neededBy)) {
      for (const id of parts.map((part) => owners.get(part)!)) {
        if (order.resolved.at(-1) !== id) order.resolved.push(id);
      }
      if (parts.length === 1) continue;
      const symbols = parts.flatMap((part) => part.getLegalExports(policy));
      const cycle = [...new Set(symbols)].sort();
      for (const symbol of cycle) order.cyclicallyDefined.set(symbol, cycle);
    }
  }
  return order;
}

/** Puts errors in the place of the symbols that have no single definition. No export replaces them. */
export function bindFailures(
  { multiplyDefined: conflicts, cyclicallyDefined }: DependencyOrder,
  frame: SymbolFrame,
): void {
  for (const [symbol, symbols] of cyclicallyDefined) {
    frame.set(symbol, cycle(symbols.filter((other) => !isAnsSymbol(other))));
  }
  // A table in a cycle can have a column that another table defines too.
  for (const symbol of conflicts) frame.set(symbol, multiplyDefined(symbol));
}

interface Exporters {
  ids: string[];
  penalty: number;
}

/** Which statements define a symbol. Those with a higher penalty only get what the others leave. */
function findExporters(policy: Policy, statements: Statements) {
  const exporters = new Map<string, Exporters>();
  const multiplyDefined = new Set<string>();
  const byPenalty = [...statements].sort(([, a], [, b]) => a.exportPenalty - b.exportPenalty);
  for (const [id, statement] of byPenalty) {
    const penalty = statement.exportPenalty;
    for (const symbol of new Set(statement.getLegalExports(policy))) {
      if (builtinframe.has(symbol)) continue;
      const others = exporters.get(symbol);
      if (!others) exporters.set(symbol, { ids: [id], penalty });
      else if (others.penalty === penalty) {
        others.ids.push(id);
        multiplyDefined.add(symbol);
      }
    }
  }
  return { exporters, multiplyDefined };
}

interface Visit<Node> {
  node: Node;
  /** When the statement was met. */
  index: number;
  /** The earliest open statement that can be reached. */
  lowest: number;
  uses: readonly Node[];
  /** How many of them were looked at. */
  done: number;
  isClosed: boolean;
}

/**
 * Strongly connected components, each after those that it uses (Tarjan's algorithm). The road to the
 * current statement is kept in a list: a long chain of definitions would exhaust the call stack.
 */
function* findComponents<Node>(
  roots: Iterable<Node>,
  usedBy: (node: Node) => readonly Node[],
): Generator<Node[]> {
  const visits = new Map<Node, Visit<Node>>();
  const open: Visit<Node>[] = [];
  const road: Visit<Node>[] = [];
  const enter = (node: Node) => {
    const index = visits.size;
    const visit = { node, index, lowest: index, uses: usedBy(node), done: 0, isClosed: false };
    visits.set(node, visit);
    open.push(visit);
    road.push(visit);
  };

  for (const root of roots) {
    if (!visits.has(root)) enter(root);
    while (road.length > 0) {
      const visit = road[road.length - 1];
      if (visit.done < visit.uses.length) {
        const used = visits.get(visit.uses[visit.done]);
        if (!used) {
          // Looked at again when it is closed or known to be part of a cycle.
          enter(visit.uses[visit.done]);
          continue;
        }
        if (!used.isClosed) visit.lowest = Math.min(visit.lowest, used.lowest);
        visit.done++;
        continue;
      }
      road.pop();
      if (visit.lowest < visit.index) continue;
      const members = open.splice(open.lastIndexOf(visit));
      for (const member of members) member.isClosed = true;
      yield members.map(({ node }) => node);
    }
  }
}
