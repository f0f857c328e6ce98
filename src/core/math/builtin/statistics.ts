/** Sums, means, spreads and t tests of lists. */

import { clamp } from '#core/lib/clamp';
import { tcdf } from './student-t';

type List = readonly number[];

/** The probabilities of a t statistic under the hypothesis of equal means. */
export interface TestResult {
  lessThan: number;
  greaterThan: number;
  notEqual: number;
}

export function length(list: List): number {
  return list.length;
}

export function total(list: List): number {
  let sum = 0;
  for (const x of list) sum += x;
  return sum;
}

/** Lies between the smallest and the largest element, so that equal data have no spread. */
export function mean(list: List): number {
  const value = total(list) / list.length;
  let smallest = Number.POSITIVE_INFINITY;
  let largest = Number.NEGATIVE_INFINITY;
  for (const x of list) {
    if (x < smallest) smallest = x;
    if (x > largest) largest = x;
  }
  return clamp(value, smallest, largest);
}

export function varp(list: List): number {
  return centeredProducts(list, list) / list.length;
}

/** The sum of the products of the deviations from each list's mean. */
function centeredProducts(a: List, b: List): number {
  const meanA = mean(a);
  const meanB = mean(b);
  let sum = 0;
  let size = 0;
  for (let i = 0; i < a.length; i++) {
    const awayA = a[i] - meanA;
    const awayB = b[i] - meanB;
    sum += awayA * awayB;
    size += Math.abs(a[i] * awayB) + Math.abs(b[i] * awayA);
  }
  // Squares never cancel out.
  return a === b ? sum : withoutNoise(sum, size);
}

/** The sum of terms of this size, which is 0 where only rounding keeps them from cancelling out. */
function withoutNoise(sum: number, size: number): number {
  return Math.abs(sum) <= 4 * Number.EPSILON * size ? 0 : sum;
}

export function variance(list: List): number {
  return (varp(list) * list.length) / (list.length - 1);
}

export function stdev(list: List): number {
  return Math.sqrt(variance(list));
}

export function stdevp(list: List): number {
  return Math.sqrt(varp(list));
}

/** The mean distance from the mean. */
export function mad(list: List): number {
  const center = mean(list);
  let sum = 0;
  for (const x of list) sum += Math.abs(x - center);
  return sum / list.length;
}

export function covp(a: List, b: List): number {
  return a.length === b.length ? centeredProducts(a, b) / a.length : Number.NaN;
}

export function cov(a: List, b: List): number {
  return (covp(a, b) * a.length) / (a.length - 1);
}

/** Pearson's correlation. */
export function corr(a: List, b: List): number {
  if (a.length !== b.length) return Number.NaN;
  return centeredProducts(a, b) / Math.sqrt(centeredProducts(a, a) * centeredProducts(b, b));
}

export function tscore(list: List, expected: number): number {
  const difference = withoutNoise(mean(list) - expected, mean(list.map(Math.abs)));
  return (difference * Math.sqrt(list.length)) / stdev(list);
}

/** The t statistic of two independent samples with a common variance. */
export function itscore(a: List, b: List): number {
  const squares = (a.length - 1) * variance(a) + (b.length - 1) * variance(b);
  const deviation = Math.sqrt(squares / (a.length + b.length - 2));
  return (mean(a) - mean(b)) / (deviation * Math.sqrt(1 / a.length + 1 / b.length));
}

export function ttest(list: List, expected = 0): TestResult {
  return test(tscore(list, expected), list.length - 1);
}

export function ittest(a: List, b: List): TestResult {
  return test(itscore(a, b), a.length + b.length - 2);
}

function test(t: number, dof: number): TestResult {
  return {
    lessThan: tcdf(Number.NEGATIVE_INFINITY, t, dof),
    greaterThan: tcdf(Number.NEGATIVE_INFINITY, -t, dof),
    notEqual: 2 * tcdf(Number.NEGATIVE_INFINITY, -Math.abs(t), dof),
  };
}
