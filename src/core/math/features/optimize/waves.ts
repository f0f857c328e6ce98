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

/** How many of the strongest waves are tried. */
const peakCount = 3;

/** Starts for all symbols at the strongest waves, if the data have room for more than some intervals. */
export function startAtWaves(
  residuals: Expression,
  symbols: readonly string[],
  keepRows: KeepRows,
  /** What the model leaves of the data without its waves. */
  getRemainder: () => Vector,
): Vector[] {
  const waves = findWaves(residuals);
  if (waves.length === 0 || !(residuals instanceof Broadcast)) return [];
  const [{ list }] = waves;
  const { intervals } = describeLists(residuals).get(list)!;
  if (intervals <= fewIntervals) return [];

  const frequencies = new Map<string, Expression>();
  for (const wave of waves) {
    const symbol = linearSymbol(wave.frequency);
    if (symbol === undefined || frequencies.has(symbol)) continue;
    if (wave.list === list) frequencies.set(symbol, wave.frequency);
  }
  if (frequencies.size === 0) return [];
  const xs = residuals._lists[residuals._replacedSymbols.indexOf(list)].asValue() as number[];
  const peaks = findPeaks(keepRows(xs), getRemainder(), intervals);
  const starts: Vector[] = [];
  for (const guess of generateInitialGuesses(symbols.length).slice(0, 8)) {
    for (const first of peaks.keys()) {
      let next = first;
      starts.push(
        symbols.map((symbol, index) => {
          const frequency = frequencies.get(symbol);
          if (!frequency) return guess[index];
          return solveLinearForSymbol(frequency, symbol, peaks[next++ % peaks.length]);
        }),
      );
    }
  }
  return starts;
}

/** The frequencies, in radians, at which a wave comes closer to the values than at those beside. */
function findPeaks(xs: readonly number[], ys: Vector, intervals: number): number[] {
  const min = Math.min(...xs);
  const step = Math.PI / (Math.max(...xs) - min) / 2;
  const turns = xs.map((x) => [Math.cos(step * (x - min)), Math.sin(step * (x - min))]);
  const cosines = xs.map(() => 1);
  const sines = xs.map(() => 0);
  const powers: number[] = [0];
  for (let count = 1; count <= 2 * intervals; count++) {
    let [cc, cs, ss, cy, sy] = [0, 0, 0, 0, 0];
    for (let i = 0; i < ys.length; i++) {
      const [turnCosine, turnSine] = turns[i];
      const cosine = cosines[i] * turnCosine - sines[i] * turnSine;
      const sine = sines[i] * turnCosine + cosines[i] * turnSine;
      cosines[i] = cosine;
      sines[i] = sine;
      cc += cosine * cosine;
      cs += cosine * sine;
      ss += sine * sine;
      cy += cosine * ys[i];
      sy += sine * ys[i];
    }
    powers.push((ss * cy * cy - 2 * cs * cy * sy + cc * sy * sy) / (cc * ss - cs * cs));
  }
  return powers
    .map((power, count) => ({ power, frequency: count * step }))
    .filter(({ power }, i) => power >= (powers[i - 1] ?? 0) && power >= (powers[i + 1] ?? 0))
    .sort((a, b) => b.power - a.power)
    .slice(0, peakCount)
    .map(({ frequency }) => frequency);
}
