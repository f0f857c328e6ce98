/**
 * Waves in the data. A search only finds the frequency of a wave from a start less than a cycle away, and
 * long data allow for more waves than there are starts. So the data are compared with one wave after the
 * other, and the search also starts at the strongest.
 */
import {
  Broadcast,
  BuiltInFunction,
  Constant,
  Exponent,
  type Expression,
  Multiply,
} from '#parsenodes';
import type { Vector } from '../../linear-algebra';
import {
  type DataLists,
  describeLists,
  type ListStatistics,
  singleListSymbol,
} from '../../list-statistics';

export interface Wave {
  /** The symbol of the data that it runs over. */
  list: string;
  /** How much of a turn it makes for each unit of the data. */
  frequency: Expression;
  /** Its angle where the data are 0. */
  phase: Expression;
}

/** The node as a wave: a sine or cosine whose angle is linear in the data, or the square of one. */
export function asWave(node: Expression, lists: DataLists): Wave | undefined {
  const [first, second] = node.args;
  if (node instanceof Exponent) {
    const wave = Number(second.asValue()) % 2 === 0 ? asWave(first, lists) : undefined;
    // Both halves of a cycle have the same square.
    const twice = (angle: Expression) => new Multiply([new Constant(2), angle]);
    return wave && { ...wave, frequency: twice(wave.frequency), phase: twice(wave.phase) };
  }
  if (!(node instanceof BuiltInFunction.sin || node instanceof BuiltInFunction.cos))
    return undefined;
  const list = singleListSymbol(first, lists);
  if (list === undefined || first.polynomialOrder(list) !== 1) return undefined;
  const [phase, frequency] = first.getPolynomialCoefficients(list);
  return { list, frequency, phase };
}

export function findWaves(residuals: Expression): Wave[] {
  if (!(residuals instanceof Broadcast)) return [];
  const lists = describeLists(residuals);
  const waves: Wave[] = [];
  const visit = (node: Expression) => {
    const wave = asWave(node, lists);
    if (wave) waves.push(wave);
    else for (const arg of node.args) visit(arg);
  };
  visit(residuals._expression);
  return waves;
}

/** The frequencies of the three waves that come closest to the values. */
export function findPeaks(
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
