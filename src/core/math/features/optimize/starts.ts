/**
 * Starts for the search that the data suggest. A general start is far off where x counts years or the
 * values are billionths. Here, the frequency of a wave is one that the data show, what is added to the
 * data or compared with them is a place among them, and any other parameter has about the size that its
 * unit tells.
 */
import { BaseComparator, Broadcast, Constant, type Expression, type List } from '#parsenodes';
import type { Vector } from '../../linear-algebra';
import { type DataLists, dependsOnLists, describeLists } from '../../list-statistics';
import { chooseFrequencies, choosePlaces, chooseSizes, findBusyPlaces } from './choices';
import type { KeepRows } from './rows';

const fewStarts = 100;
const manyStarts = 1600;
const startsAtPeaks = 400;

export function suggestStarts(
  residuals: Expression,
  linearSubset: readonly boolean[],
  keepRows: KeepRows,
  /** What the best linear parameters leave of the data while the others have these values. */
  fitLinearPart: (others: Vector) => Vector,
): Vector[] {
  const symbols = residuals.getDependencies();
  if (!(residuals instanceof Broadcast)) {
    const isSingle = symbols.length === 1 && (residuals as List).length === 1;
    return isSingle ? placesAround(numbersIn(residuals)) : [];
  }
  const model = residuals._expression;
  const lists = describeLists(residuals);
  const searched = symbols.filter((_, k) => !linearSubset[k]);
  const places = choosePlaces(model, lists);
  const choices = new Map([...chooseSizes(model, lists, symbols), ...places]);
  const startAt = (shares: Vector): Vector => {
    const start = symbols.map(() => 0);
    for (const [index, symbol] of searched.entries()) {
      start[symbols.indexOf(symbol)] = choices.get(symbol)!(shares[index]);
    }
    return start;
  };
  const usual = startAt(searched.map(() => 0.6));
  const findRest = (frequencies: readonly string[]) =>
    fitLinearPart(usual.map((value, k) => (frequencies.includes(symbols[k]) ? 0 : value)));
  for (const [symbol, choose] of chooseFrequencies(residuals, lists, keepRows, findRest)) {
    choices.set(symbol, choose);
  }
  const starts = spreadEvenly(countStarts(model, lists, searched), searched.length).map(startAt);
  // Hardly any of them are near all the narrow peaks of a sum.
  if (places.size > 1) {
    const findPlace = findBusyPlaces(residuals, lists, keepRows, fitLinearPart(usual));
    for (const [symbol, choose] of choosePlaces(model, lists, findPlace)) {
      choices.set(symbol, choose);
    }
    starts.push(...spreadEvenly(startsAtPeaks, searched.length).map(startAt));
  }
  // A frequency alone has three: to search from each of them thirty times takes twice as long.
  return [...new Map(starts.map((start) => [start.join(), start])).values()];
}

/** The solution of a single equation, such as one about a probability, lies between some of these. */
function placesAround(numbers: readonly number[]): Vector[] {
  // Sums up to a larger number take too long.
  const usual = numbers.filter((value) => Math.abs(value) <= 1e6);
  return usual.flatMap((value) => [[value], [2 * value]]);
}

function numbersIn(node: Expression): number[] {
  const value = node instanceof Constant ? Number(node.asValue()) : Number.NaN;
  return Number.isFinite(value) ? [value] : node.args.flatMap(numbersIn);
}

/** Where parameters cut the data, no slope leads to the right rows: one start has to be near them. */
function countStarts(model: Expression, lists: DataLists, searched: readonly string[]): number {
  const isCutBy = (node: Expression, symbol: string): boolean =>
    node instanceof BaseComparator
      ? dependsOnLists(node, lists) && node.dependsOn(symbol)
      : node.args.some((arg) => isCutBy(arg, symbol));
  const cuts = searched.filter((symbol) => isCutBy(model, symbol));
  const rows = Math.max(...[...lists.values()].map(({ places }) => places.length - 1));
  // In two dimensions, points that are spread evenly come near some pairs of rows twice before others.
  const forCuts = cuts.length * rows ** cuts.length;
  // One of them has to be about right in all parameters at once, as in a sum of two peaks.
  const wanted = Math.max(forCuts, 10 * 3 ** searched.length);
  return Math.min(Math.max(wanted, fewStarts), manyStarts);
}

/**
 * Points that fill a cube of so many dimensions evenly: they are equally far apart in the first, and in the
 * others the steps are such that no pattern comes back.
 */
export function spreadEvenly(count: number, dimensions: number): Vector[] {
  let ratio = 2;
  for (let i = 0; i < 30; i++) ratio = (1 + ratio) ** (1 / dimensions);
  return Array.from({ length: count }, (_, i) =>
    Array.from({ length: dimensions }, (_, k) =>
      k === 0 ? (i + 0.5) / count : (0.5 + i / ratio ** k) % 1,
    ),
  );
}
