/** Turns a saved graph into a change set, so that it can be evaluated without a calculator. */
import * as Expression from '#core/graphing-calc/json/expression';
import * as Simulation from '#core/graphing-calc/json/simulation';
import type { GraphState, ItemState, ParsableState } from '#core/graphing-calc/json/state';
import * as Table from '#core/graphing-calc/json/table';
import { migrateToLatest } from '#core/graphing-calc/migrate-state';
import type { ChangeSet } from '#core/math/change-set';

export interface VXCalculator {
  /** Adds an item, or replaces the one of the same id. */
  setExpression(item: ItemState): void;
  /** A complete state for a context. It follows later changes. */
  getChangeSet(): ChangeSet;
}

export function VXCalculator(graphState: GraphState): VXCalculator {
  const { graph, randomSeed, expressions } = migrateToLatest(graphState);
  const statements: Record<string, ParsableState> = Object.create(null);

  function setExpression(item: ItemState) {
    const statement = computeParsableState(item);
    if (statement) statements[statement.id] = statement;
  }
  for (const item of expressions.list) setExpression(item);

  return {
    setExpression,
    getChangeSet: () => ({
      statements,
      isCompleteState: true,
      degreeMode: graph.degreeMode,
      globalRandomSeed: randomSeed,
    }),
  };
}

/** Folders, notes and pictures have no value. */
function computeParsableState(item: ItemState): ParsableState | undefined {
  switch (item.type) {
    case undefined:
    case 'expression':
      return Expression.computeParsableState(Expression.inflateDefaults(item));
    case 'table':
      return Table.computeParsableState(Table.inflateDefaults(item));
    case 'simulation':
      return Simulation.computeParsableState(Simulation.inflateDefaults(item));
    default:
      return undefined;
  }
}
