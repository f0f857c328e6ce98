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
  length: number;
}

/** By the symbol of the element. */
export type DataLists = ReadonlyMap<string, ListStatistics>;

export function describeLists({ _replacedSymbols, _lists }: Broadcast): DataLists {
  const statistics = new Map<string, ListStatistics>();
  for (const [index, list] of _lists.entries()) {
    const isData = list.getDependencies().length === 0 && list.valueType === ValueType.ListOfNumber;
    if (!isData) continue;
    const values = list.asValue() as number[];
    const min = values.reduce((a, b) => Math.min(a, b), Number.POSITIVE_INFINITY);
    const max = values.reduce((a, b) => Math.max(a, b), Number.NEGATIVE_INFINITY);
    statistics.set(_replacedSymbols[index], { min, max, length: list.length });
  }
  return statistics;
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
