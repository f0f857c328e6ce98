/** Turns a saved graph into a change set, so that it can be evaluated without a calculator. */
import {
  findSavedKind,
  type GraphState,
  type ItemState,
  type ParsableState,
} from '#core/graphing-calc/json/state';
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
  const { type = 'expression' } = item;
  const kind = type === 'image' ? undefined : findSavedKind(type);
  return kind?.computeParsableState?.(kind.inflateDefaults(item));
}
