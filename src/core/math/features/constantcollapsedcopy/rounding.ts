/**
 * Numbers that are computed once know how far rounding may have taken them. Those of curves do not, as there are
 * too many of them: `exactness.ts` tells it where somebody asks.
 *
 * With doubles √2² is a little more than 2, and √2² - 2 is no 0. What lies within its own noise of a whole
 * number is taken for it: sums, comparisons, floors and arcs are then right without rules of their own. A real
 * difference is larger than the noise, however small it is.
 */
import { Constant, type Expression } from '#parsenodes';
import * as exact from '../../maybe-rational';

/** Half a unit in the last digit: so far may a double lie from the number that it stands for. */
const precision = Number.EPSILON / 2;
/** The functions of the platform may be off by a little more. */
const margin = 2;
/**
 * What is more than this, or than this part of a number, is never taken for noise. Where two numbers come from
 * the same noisy one, such as s + h and s, their difference is real although the noise of each is larger.
 */
const most = 1e-3;
const largestPart = 1e-12;

class Rounded extends Constant {
  constructor(
    value: number,
    readonly noise: number,
  ) {
    super(value);
  }
}

export function areConstant(nodes: readonly Expression[]): nodes is readonly Constant[] {
  return nodes.every((node) => node instanceof Constant);
}

function noiseOf(node: Constant): number {
  if (node instanceof Rounded) return node.noise;
  const value = Number(node.asValue());
  return Number.isInteger(value) ? 0 : precision * Math.abs(value);
}

/** The number, with the noise that comes from elsewhere besides its own. */
export function rounded(value: number, noise = 0): Constant {
  const whole = Math.round(value);
  const ownNoise = noise + precision * Math.abs(value);
  // Large doubles are all whole, whatever they stand for.
  const isWhole = ownNoise < most && isNoise(value - whole, ownNoise, value);
  return isWhole ? new Constant(whole) : new Rounded(value, ownNoise);
}

function isNoise(rest: number, noise: number, size: number): boolean {
  return Math.abs(rest) <= Math.min(margin * noise, largestPart * Math.abs(size), most);
}

/** The angle, or the multiple of 15° that only noise keeps it from: the functions know its sine. */
export function angle(node: Constant): Constant {
  const value = Number(node.asValue());
  const multiple = (Math.round((value * 12) / Math.PI) * Math.PI) / 12;
  return isNoise(value - multiple, noiseOf(node), value) ? new Constant(multiple) : node;
}

/** The result of an operation on these numbers. */
export function compute(
  operation: (...values: exact.MaybeRational[]) => exact.MaybeRational,
  args: readonly Constant[],
): Constant {
  const values = args.map((arg) => arg.asMaybeRationalValue());
  const result = operation(...values);
  if (exact.isRational(result)) return new Constant(result);
  let noise = 0;
  for (let index = 0; index < args.length; index++) {
    const noiseOfArg = noiseOf(args[index]);
    if (noiseOfArg === 0) continue;
    const value = values[index];
    values[index] = exact.asFloat(value) + noiseOfArg;
    // Beside it, the result may be undefined.
    noise += Math.abs(exact.asFloat(operation(...values)) - result) || 0;
    values[index] = value;
  }
  return rounded(result, noise);
}

export function sum(terms: readonly Constant[]): Constant {
  const values = terms.map((term) => term.asMaybeRationalValue());
  const total = exact.total(values);
  if (exact.isRational(total)) return new Constant(total);
  let noise = 0;
  let size = 0;
  for (const term of terms) {
    noise += noiseOf(term);
    size += Math.abs(Number(term.asValue()));
  }
  return remainder(total, size, noise);
}

export function difference([a, b]: readonly Constant[]): Constant {
  const rest = exact.sub(a.asMaybeRationalValue(), b.asMaybeRationalValue());
  if (exact.isRational(rest)) return new Constant(rest);
  return remainder(rest, Math.abs(Number(a.asValue())), noiseOf(a) + noiseOf(b));
}

/** What remains of terms of this size. It is 0 where only noise, theirs too, keeps them from cancelling out. */
export function remainder(rest: number, size: number, noiseOfTerms = 0): Constant {
  const noise = noiseOfTerms + precision * size;
  return isNoise(rest, noise, size) ? new Constant(0) : rounded(rest, noise);
}
