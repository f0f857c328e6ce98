/**
 * Waves of many cycles. A search only finds the frequency of a wave from a start less than a cycle away,
 * and long data allow for more waves than there are starts. So the data are compared with one wave after
 * the other, and the search also starts at the strongest.
 */
import { Broadcast, BuiltInFunction, type Expression } from '#parsenodes';
import { generateInitialGuesses } from '../../least-squares';
import type { Vector } from '../../linear-algebra';
import {
  type DataLists,
  describeLists,
  fewIntervals,
  type ListStatistics,
  linearSymbol,
  singleListSymbol,
} from '../../list-statistics';
import { solveLinearForSymbol } from '../../reparameterization';
import type { KeepRows } from './rows';

interface Wave {
  /** The symbol of the data that it runs over. */
  list: string;
  /** The factor of the data in its angle. */
  frequency: Expression;
}

/** The sines and cosines whose angle is linear in the data. */
export function findWaves(residuals: Expression): Wave[] {
  if (!(residuals instanceof Broadcast)) return [];
  const waves: Wave[] = [];
  const visit = (node: Expression, lists: DataLists) => {
    const isWave = node instanceof BuiltInFunction.sin || node instanceof BuiltInFunction.cos;
    const list = isWave ? singleListSymbol(node.args[0], lists) : undefined;
    if (list !== undefined && node.args[0].polynomialOrder(list) === 1) {
      waves.push({ list, frequency: node.args[0].getPolynomialCoefficients(list)[1] });
    }
    for (const arg of node.args) visit(arg, lists);
  };
  visit(residuals._expression, describeLists(residuals));
  return waves;
}

/** Starts at the strongest waves, if the data may hold faster ones than the general search finds. */
export function startAtWaves(
  residuals: Expression,
  symbols: readonly string[],
  linearSubset: readonly boolean[],
  keepRows: KeepRows,
  /** What the model leaves of the data without its waves. */
  getRemainder: () => Vector,
): Vector[] {
  if (!(residuals instanceof Broadcast)) return [];
  const waves = findWaves(residuals).filter(({ frequency }) => linearSymbol(frequency));
  if (waves.length === 0) return [];
  const [{ list }] = waves;
  const statistics = describeLists(residuals).get(list)!;
  if (statistics.intervals <= fewIntervals) return [];

  const frequencies = new Map<string, Expression>();
  for (const wave of waves) {
    if (wave.list === list) frequencies.set(linearSymbol(wave.frequency)!, wave.frequency);
  }
  const xs = residuals._lists[residuals._replacedSymbols.indexOf(list)].asValue() as number[];
  const peaks = findPeaks(keepRows(xs), getRemainder(), statistics);
  const needsGuesses = symbols.some((symbol, k) => !linearSubset[k] && !frequencies.has(symbol));
  const guesses = generateInitialGuesses(symbols.length).slice(0, needsGuesses ? 8 : 1);
  // Several waves of a model start at different peaks.
  return guesses.flatMap((guess) =>
    peaks.map((_, first) => {
      let next = first;
      return symbols.map((symbol, index) => {
        const frequency = frequencies.get(symbol);
        if (!frequency) return guess[index];
        return solveLinearForSymbol(frequency, symbol, peaks[next++ % peaks.length]);
      });
    }),
  );
}

/** The frequencies of the three waves that come closest to the values. */
function findPeaks(
  xs: readonly number[],
  ys: Vector,
  { min, max, intervals }: ListStatistics,
): number[] {
  const step = Math.PI / (max - min) / 2;
  // From one frequency to the next, each point turns by an angle of its own.
  const turnCosines = Float64Array.from(xs, (x) => Math.cos(step * (x - min)));
  const turnSines = Float64Array.from(xs, (x) => Math.sin(step * (x - min)));
  const cosines = new Float64Array(xs.length).fill(1);
  const sines = new Float64Array(xs.length);
  const powers = [0];
  while (powers.length < 2 * intervals) {
    let [cc, cs, ss, cy, sy] = [0, 0, 0, 0, 0];
    for (let i = 0; i < xs.length; i++) {
      const cosine = cosines[i] * turnCosines[i] - sines[i] * turnSines[i];
      const sine = sines[i] * turnCosines[i] + cosines[i] * turnSines[i];
      cosines[i] = cosine;
      sines[i] = sine;
      cc += cosine * cosine;
      cs += cosine * sine;
      ss += sine * sine;
      cy += cosine * ys[i];
      sy += sine * ys[i];
    }
    // What the best sum of the sine and the cosine takes off the squares of the values.
    powers.push((ss * cy * cy - 2 * cs * cy * sy + cc * sy * sy) / (cc * ss - cs * cs));
  }
  const isPeak = (count: number) =>
    powers[count] > (powers[count - 1] ?? 0) && !(powers[count] < powers[count + 1]);
  return [...powers.keys()]
    .filter(isPeak)
    .sort((a, b) => powers[b] - powers[a])
    .slice(0, 3)
    .map((count) => count * step);
}
