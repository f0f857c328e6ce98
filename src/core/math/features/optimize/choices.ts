/** What values the formula and its data suggest for the parameters that a fit has to search for. */
import {
  Add,
  BaseComparator,
  type Broadcast,
  BuiltInFunction,
  Constant,
  type Expression,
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
import type { KeepRows } from './rows';
import { findUnits, isCumulative, isDensity } from './units';
import { findPeaks, findWaves, type Wave } from './waves';

/** A value for each share between 0 and 1. */
export type Choose = (share: number) => number;
export type Choices = Map<string, Choose>;

/** A place in a list for each share between 0 and 1. */
type FindPlace = (statistics: ListStatistics, share: number, list: string) => number;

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
  residuals: Broadcast,
  lists: DataLists,
  keepRows: KeepRows,
  findRest: (frequencies: readonly string[]) => Vector,
): Choices {
  const waves = new Map<string, Wave>();
  for (const wave of findWaves(residuals)) {
    const symbol = linearSymbol(wave.frequency);
    if (symbol !== undefined) waves.set(symbol, wave);
  }
  const choices: Choices = new Map();
  const rest = waves.size > 0 ? findRest([...waves.keys()]) : [];
  for (const [symbol, { list, frequency }] of waves) {
    const peaks = findPeaks(readList(residuals, list, keepRows), rest, lists.get(list)!);
    if (peaks.length === 0) continue;
    const values = peaks.map((peak) => solveLinearForSymbol(frequency, symbol, peak));
    choices.set(symbol, (share) => values[Math.floor(share * values.length)]);
  }
  return choices;
}

/** Parameters that move the data or cut them: the place of `x - h` and of `x < h` is h. */
export function choosePlaces(
  model: Expression,
  lists: DataLists,
  /** For those that move them. */
  findShift: FindPlace = choosePlace,
): Choices {
  const choices: Choices = new Map();
  const visit = (node: Expression) => {
    for (const arg of node.args) visit(arg);
    const findPlace = node instanceof BaseComparator ? chooseCut : findShift;
    for (const difference of differencesAt(node)) choose(difference, findPlace);
  };
  const choose = (difference: Expression, findPlace: FindPlace) => {
    const list = singleListSymbol(difference, lists);
    if (list === undefined || difference.polynomialOrder(list) !== 1) return;
    const [constant, slope] = difference.getPolynomialCoefficients(list);
    const symbol = linearSymbol(constant);
    if (symbol === undefined || slope.getDependencies().length > 0 || choices.has(symbol)) return;
    const solveAt = (x: number) =>
      solveLinearForSymbol(difference.substitute(new Map([[list, new Constant(x)]])), symbol, 0);
    const [first, second] = [solveAt(0), solveAt(1)];
    const statistics = lists.get(list)!;
    choices.set(symbol, (share) => first + (second - first) * findPlace(statistics, share, list));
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

/** Mostly where this rest of the data is largest, as it is at narrow peaks. */
export function findBusyPlaces(
  residuals: Broadcast,
  lists: DataLists,
  keepRows: KeepRows,
  rest: Vector,
): FindPlace {
  const rows = [...rest.keys()].sort((a, b) => Math.abs(rest[b]) - Math.abs(rest[a]));
  const places = new Map(
    [...lists.keys()].map((list) => [list, readList(residuals, list, keepRows)]),
  );
  return (_, share, list) => places.get(list)![rows[Math.floor(share ** 3 * rows.length)]];
}

function readList(
  { _lists, _replacedSymbols, length }: Broadcast,
  list: string,
  keepRows: KeepRows,
): readonly number[] {
  const data = _lists[_replacedSymbols.indexOf(list)].asValue() as number[];
  return keepRows(data.slice(0, length));
}

/** Between two neighbours: where exactly makes no difference to the data. */
function chooseCut({ places }: ListStatistics, share: number): number {
  const index = Math.floor(share * (places.length - 1));
  return (places[index] + (places[index + 1] ?? places[index])) / 2;
}
