/**
 * The order in which statements can be analysed: definitions come before their users, and the symbols
 * for which there is no such order are told.
 */
import builtinframe from './builtinframe';
import { cycle, multiplyDefined } from './errormsg';
import type { Base } from './parsenode/base';
import { isAnsSymbol, type Policy } from './policy';
import type { SymbolFrame } from './symbolframe';

export interface DependencyOrder {
  /** The members of a cycle stand together. */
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

  for (const members of findComponents(roots, usedBy)) {
    order.resolved.push(...members);
    if (members.length === 1) continue;
    const symbols = members.flatMap((id) => statements.get(id)!.getLegalExports(policy));
    const cycle = [...new Set(symbols)].sort();
    for (const symbol of cycle) order.cyclicallyDefined.set(symbol, cycle);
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

interface Visit {
  id: string;
  /** When the statement was met. */
  index: number;
  /** The earliest open statement that can be reached. */
  lowest: number;
  uses: readonly string[];
  /** How many of them were looked at. */
  done: number;
  isClosed: boolean;
}

/**
 * Strongly connected components, each after those that it uses (Tarjan's algorithm). The road to the
 * current statement is kept in a list: a long chain of definitions would exhaust the call stack.
 */
function* findComponents(
  roots: Iterable<string>,
  usedBy: (id: string) => readonly string[],
): Generator<string[]> {
  const visits = new Map<string, Visit>();
  const open: Visit[] = [];
  const road: Visit[] = [];
  const enter = (id: string) => {
    const index = visits.size;
    const visit = { id, index, lowest: index, uses: usedBy(id), done: 0, isClosed: false };
    visits.set(id, visit);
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
      yield members.map(({ id }) => id);
    }
  }
}
