/**
 * What depends on the order of a list's elements: extremes, quantiles and ranks. Indices that the
 * user sees count from 1.
 */

import { corr } from './statistics';

type List = readonly number[];

/** The five numbers that a box plot shows. */
export interface Stats {
  min: number;
  q1: number;
  median: number;
  q3: number;
  max: number;
}

/** The smallest element; none if the list is empty or holds something that is no number. */
export function listMin(list: List): number {
  return list.length === 0 ? Number.NaN : list.reduce((a, b) => Math.min(a, b));
}

export function listMax(list: List): number {
  return list.length === 0 ? Number.NaN : list.reduce((a, b) => Math.max(a, b));
}

/** The index of the first smallest element, or 0. */
export function argMin(list: List): number {
  return list.indexOf(listMin(list)) + 1;
}

/** The index of the last largest element, or 0. */
export function argMax(list: List): number {
  return list.lastIndexOf(listMax(list)) + 1;
}

/** The positions, from 0, that sort the list. Elements that are no numbers come last. */
export function sortPerm(list: List): number[] {
  return Array.from(list, (_, i) => i).sort((i, j) => compare(list[i], list[j]));
}

function compare(a: number, b: number): number {
  if (a < b) return -1;
  if (a > b) return 1;
  return Number(Number.isNaN(a)) - Number(Number.isNaN(b));
}

export function quantile(list: List, p: number): number {
  return p >= 0 && p <= 1 ? elementNear(list, p * (list.length - 1)) : Number.NaN;
}

export function median(list: List): number {
  return quantile(list, 0.5);
}

export function quartile(list: List, q: number): number {
  return q >= 0 && q <= 4 ? elementNear(list, quartileIndex(list, q)) : Number.NaN;
}

/** The sorted list's element at a position from 0, or between its neighbours. */
function elementNear(list: List, position: number): number {
  const sorted = new Float64Array(list).sort();
  // Sorting puts what is no number at the end.
  if (sorted.length === 0 || Number.isNaN(sorted[sorted.length - 1])) return Number.NaN;
  const below = Math.floor(position);
  if (below === position) return sorted[position];
  return (below + 1 - position) * sorted[below] + (position - below) * sorted[below + 1];
}

export function stats(list: List): Stats {
  return {
    min: listMin(list),
    q1: quartile(list, 1),
    median: median(list),
    q3: quartile(list, 3),
    max: listMax(list),
  };
}

/** The sorted position of a quartile: the outer two are the medians of the lower and upper half. */
export function quartileIndex(list: List, q: number): number {
  const n = list.length;
  if (n === 1) return 0;
  const odd = n % 2;
  switch (Math.round(q)) {
    case 0:
      return 0;
    case 1:
      return (n + 2 - odd) / 4 - 1;
    case 2:
      return (n - 1) / 2;
    case 3:
      return (3 * n + 2 + odd) / 4 - 1;
    case 4:
      return n - 1;
    default:
      return Number.NaN;
  }
}

export function upperQuantileIndex(list: List, p: number): number {
  return indexOfSorted(list, Math.ceil(p * (list.length - 1)));
}

export function lowerQuantileIndex(list: List, p: number): number {
  return indexOfSorted(list, Math.floor(p * (list.length - 1)));
}

export function upperQuartileIndex(list: List, q: number): number {
  return indexOfSorted(list, Math.ceil(quartileIndex(list, q)));
}

export function lowerQuartileIndex(list: List, q: number): number {
  return indexOfSorted(list, Math.floor(quartileIndex(list, q)));
}

/** Where in the list the element stands that sorting puts at this position. */
function indexOfSorted(list: List, position: number): number {
  return (sortPerm(list)[position] ?? Number.NaN) + 1;
}

/** The rank of each element; equal ones share the mean of theirs. */
export function rank(list: List): number[] {
  const order = sortPerm(list);
  const ranks = new Array<number>(list.length).fill(Number.NaN);
  for (let start = 0, end = 0; start < order.length; start = Math.max(end, start + 1)) {
    const value = list[order[start]];
    for (end = start; list[order[end]] === value; end++);
    for (let i = start; i < end; i++) ranks[order[i]] = (start + 1 + end) / 2;
  }
  return ranks;
}

/** Spearman's rank correlation. */
export function spearman(a: List, b: List): number {
  return corr(rank(a), rank(b));
}
