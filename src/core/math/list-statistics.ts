/**
 * The data of a regression, as its residuals show them: a loop over lists, whose elements have symbols
 * of their own. All other symbols of the residuals are parameters.
 */
import type { Expression } from './parsenode/expression';
import type { Broadcast } from './parsenode/list';
import { ValueType } from './types';

export interface ListStatistics {
  min: number;
  max: number;
  /** The different values, ascending. */
  places: readonly number[];
  /** How often a wave can swing over the values and still be told from slower ones. */
  intervals: number;
}

/** By the symbol of the element. */
export type DataLists = ReadonlyMap<string, ListStatistics>;

/** The general search finds a wave that swings no more often than this over the data. */
export const fewIntervals = 31;

export function describeLists({ _replacedSymbols, _lists }: Broadcast): DataLists {
  const statistics = new Map<string, ListStatistics>();
  for (const [index, list] of _lists.entries()) {
    const isData = list.getDependencies().length === 0 && list.valueType === ValueType.ListOfNumber;
    if (!isData) continue;
    const values = (list.asValue() as number[]).filter(Number.isFinite);
    const places = [...new Set(values)].sort((a, b) => a - b);
    const min = places[0] ?? Number.POSITIVE_INFINITY;
    const max = places[places.length - 1] ?? Number.NEGATIVE_INFINITY;
    const intervals = countIntervals(places);
    statistics.set(_replacedSymbols[index], { min, max, places, intervals });
  }
  return statistics;
}

/** All of them if there are few. Of many, those much shorter than the average do not count. */
function countIntervals(places: readonly number[]): number {
  const most = places.length - 1;
  if (most <= fewIntervals) return most;
  const shortest = (places[most] - places[0]) / most / 4;
  const count = places.filter((place, index) => place - places[index - 1] > shortest).length;
  return Math.max(count, fewIntervals);
}

export function dependsOnLists(node: Expression, lists: DataLists): boolean {
  return node.getDependencies().some((symbol) => lists.has(symbol));
}

/** The list that the node depends on, if it is exactly one. */
export function singleListSymbol(node: Expression, lists: DataLists): string | undefined {
  const symbols = node.getDependencies().filter((symbol) => lists.has(symbol));
  return symbols.length === 1 ? symbols[0] : undefined;
}

/** The only symbol that the node depends on, if the node is linear in it. */
export function linearSymbol(node: Expression | undefined): string | undefined {
  const symbols = node?.getDependencies() ?? [];
  return symbols.length === 1 && node?.polynomialOrder(symbols[0]) === 1 ? symbols[0] : undefined;
}
