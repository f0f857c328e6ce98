/** What values the formula and its data suggest for the parameters that a fit has to search for. */
import {
  Add,
  BaseComparator,
  BuiltInFunction,
  Divide,
  type Expression,
  FreeVariable,
  Multiply,
  Negative,
  Subtract,
} from '#parsenodes';
import type { Vector } from '../../linear-algebra';
import {
  type DataLists,
  type ListStatistics,
  linearSymbol,
  singleListSymbol,
} from '../../list-statistics';
import { solveLinearForSymbol } from '../../reparameterization';
import { findUnits, isCumulative, isDensity } from './units';
import { findPeaks, type Wave } from './waves';

/** A value for each share between 0 and 1. It can depend on the parameters that were chosen before. */
export type Choose = (share: number, chosen: Vector) => number;
export type Choices = Map<string, Choose>;

/** From a thirtieth of the size that the unit tells to thirty times that, and every fourth negative. */
export function chooseSizes(
  model: Expression,
  lists: DataLists,
  symbols: readonly string[],
): Choices {
  const choices: Choices = new Map();
  for (const [symbol, unit] of findUnits(model, lists, symbols)) {
    let size = 1;
    let power = 1;
    for (const [list, exponent] of unit) {
      const { min, max } = lists.get(list)!;
      if (max > min) size *= (max - min) ** exponent;
      power = Math.max(power, Math.abs(exponent));
    }
    choices.set(symbol, (share) => {
      const isNegative = share < 1 / 4;
      const factor = 30 ** (isNegative ? 8 * share - 1 : (8 * share - 5) / 3);
      return (isNegative ? -1 : 1) * size * factor ** power;
    });
  }
  return choices;
}

/** The frequencies that the data show in what a model without waves leaves of them. */
export function chooseFrequencies(
  waves: readonly Wave[],
  xs: readonly number[],
  rest: Vector,
  statistics: ListStatistics,
): Choices {
  const choices: Choices = new Map();
  const peaks = findPeaks(xs, rest, statistics);
  if (peaks.length === 0) return choices;
  for (const { frequency } of waves) {
    const symbol = linearSymbol(frequency)!;
    const values = peaks.map((peak) => solveLinearForSymbol(frequency, symbol, peak));
    choices.set(symbol, (share) => values[Math.floor(share * values.length)]);
  }
  return choices;
}

/** Parameters that move the data or cut them: the place of `x - h` and of `x < h` is h. */
export function choosePlaces(
  model: Expression,
  lists: DataLists,
  symbols: readonly string[],
): Choices {
  const choices: Choices = new Map();
  const visit = (node: Expression) => {
    for (const arg of node.args) visit(arg);
    const findPlace = node instanceof BaseComparator ? chooseCut : choosePlace;
    for (const difference of differencesAt(node)) choose(difference, findPlace);
  };
  const choose = (difference: Expression, findPlace: typeof choosePlace) => {
    const list = singleListSymbol(difference, lists);
    if (list === undefined || difference.polynomialOrder(list) !== 1) return;
    const [constant, slope] = difference.getPolynomialCoefficients(list);
    const symbol = linearSymbol(constant);
    if (symbol === undefined || slope.dependsOn(symbol) || choices.has(symbol)) return;
    const [rest, factor] = constant.getPolynomialCoefficients(symbol);
    const product = new Multiply([slope, new FreeVariable(list)]);
    const { fn } = new Negative([
      new Divide([new Add([product, rest]), factor]),
    ]).getCompiledFunction([list, ...symbols]);
    const statistics = lists.get(list)!;
    choices.set(symbol, (share, chosen) => fn(findPlace(statistics, share), ...chosen));
  };
  visit(model);
  return choices;
}

/** The differences that are 0 where something happens at the node: a distribution lies around its mean. */
function differencesAt(node: Expression): Expression[] {
  const { args } = node;
  if (node instanceof Add || node instanceof Subtract) return [node];
  if (node instanceof BaseComparator || isDensity(node)) return [new Subtract([args[0], args[1]])];
  if (!isCumulative(node)) return [];
  const locations = node instanceof BuiltInFunction.uniformcdf ? args.slice(2) : [args[2]];
  // The lower end is often infinite.
  const ends = [args[1], args[0]];
  return locations.flatMap((place) => ends.map((end) => new Subtract([end, place])));
}

/** Mostly among the data, else before or after them. */
function choosePlace({ min, max }: ListStatistics, share: number): number {
  const range = max - min;
  if (share < 0.8) return min + range * (share / 0.8);
  const isBefore = share < 0.9;
  const distance = range * 0.03 * 60 ** ((isBefore ? share - 0.8 : share - 0.9) * 10);
  return isBefore ? min - distance : max + distance;
}

/** Between two neighbours: where exactly makes no difference to the data. */
function chooseCut({ places }: ListStatistics, share: number): number {
  const index = Math.floor(share * (places.length - 1));
  return (places[index] + (places[index + 1] ?? places[index])) / 2;
}
