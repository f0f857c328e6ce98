/**
 * Some models are hard to fit as they are written, and easy in other parameters: a sine wave as a sum
 * of a sine and a cosine, an exponential over data of which it knows the range. A reparameterization
 * holds such a model with the way there, for starting values, and back, for the result.
 */
import builtinframe from './builtinframe';
import { hypot } from './distance';
import { coefficientValues } from './features/polynomialcoefficients';
import { Constant } from './parsenode/constant';
import type { Expression } from './parsenode/expression';
import { defaultPolicy } from './policy';

interface TrigModel {
  type: 'trig';
  amplitudeNode: Expression;
  frequencyNode: Expression;
  phaseNode: Expression;
  /** Of amplitude × cos(phase), amplitude × sin(phase) and the frequency. */
  newParameterSymbols: readonly [string, string, string];
  /** The parameters that the new ones replace. */
  replacedDependencies: readonly string[];
}

export interface ExpModel {
  type: 'exp';
  /** A factor, which becomes the exponential of the new parameter; its sign is fixed. */
  intercept?: { node: Expression; newParameterSymbols: readonly [string]; sign: 1 | -1 };
  /** The base of a power; the new parameter is its logarithm. */
  base?: { node: Expression; newParameterSymbols: readonly [string] };
  /** The exponent `mul` x + `add` over data that are shifted and scaled to be about 1. */
  shiftScale?: {
    mulNode: Expression;
    addNode: Expression;
    newParameterSymbols: readonly [string, string];
    stats: { range: number; midrange: number };
  };
  replacedDependencies: readonly string[];
}

export interface Reparameterization {
  model: TrigModel | ExpModel;
  /** The residuals in the new parameters. */
  expression: Expression;
}

/** What is known of symbols: a map, or the frame of definitions. */
export interface SymbolValues {
  get(symbol: string): unknown;
}
export type ConstantValues = Map<string, Constant>;

/** Starting values for the parameters of the new expression, from those of the written parameters. */
export function mapInitialGuesses(
  values: SymbolValues,
  { model, expression }: Reparameterization,
): ConstantValues {
  const symbols = [...model.replacedDependencies, ...expression.getDependencies()];
  const known = constantsAmong(symbols, values);
  const set = (symbol: string, value: number) => known.set(symbol, new Constant(value));
  const evaluate = (node: Expression) => numberOf(node.substitute(known));

  if (model.type === 'trig') {
    const [cosine, sine, frequency] = model.newParameterSymbols;
    const amplitude = evaluate(model.amplitudeNode);
    const phase = evaluate(model.phaseNode);
    set(frequency, evaluate(model.frequencyNode));
    set(cosine, amplitude * Math.cos(phase));
    set(sine, amplitude * Math.sin(phase));
  } else {
    const { intercept, base, shiftScale } = model;
    if (intercept) {
      set(intercept.newParameterSymbols[0], Math.log(intercept.sign * evaluate(intercept.node)));
    }
    if (base) set(base.newParameterSymbols[0], Math.log(evaluate(base.node)));
    if (shiftScale) {
      const { range, midrange } = shiftScale.stats;
      const slope = evaluate(shiftScale.mulNode);
      const constant = evaluate(shiftScale.addNode);
      set(shiftScale.newParameterSymbols[0], range * slope);
      set(shiftScale.newParameterSymbols[1], constant + midrange * slope);
    }
  }
  return new Map([...known].filter(([symbol]) => expression.dependsOn(symbol)));
}

function constantsAmong(symbols: readonly string[], values: SymbolValues): ConstantValues {
  const known: ConstantValues = new Map();
  for (const symbol of symbols) {
    const value = values.get(symbol);
    if (value instanceof Constant) known.set(symbol, value);
  }
  return known;
}

/**
 * The values of these written parameters, from those of the new ones. Others are left as they are. A wave that was
 * saved upside down, with a negative amplitude, or up to a turn away stays so.
 */
export function solveForOriginalParameters(
  values: ReadonlyMap<string, Constant>,
  { model }: Reparameterization,
  symbols: readonly string[],
  saved: SymbolValues = new Map(),
): ConstantValues {
  const known: ConstantValues = new Map(values);
  const get = (symbol: string) => Number(known.get(symbol)?.asValue() ?? Number.NaN);
  /** Finds the one parameter of the node that gives it this value. */
  const solve = (node: Expression, target: number) => {
    const [symbol] = node.getDependencies();
    // The frequency may be known.
    if (symbol === undefined) return;
    known.set(symbol, new Constant(solveLinearForSymbol(node, symbol, target)));
  };

  if (model.type === 'trig') {
    const [cosine, sine, frequency] = model.newParameterSymbols.map(get);
    const before = constantsAmong(model.replacedDependencies, saved);
    const phaseBefore = numberOf(model.phaseNode.substitute(before));
    const isUpsideDown =
      numberOf(model.amplitudeNode.substitute(before)) < 0 &&
      Math.cos(Math.atan2(sine, cosine) - phaseBefore) < 0;
    const sign = isUpsideDown ? -1 : 1;
    const phase = Math.atan2(sign * sine, sign * cosine);
    const turn = 2 * Math.PI;
    const turns = Math.abs(phaseBefore) <= turn ? Math.round((phaseBefore - phase) / turn) : 0;
    solve(model.amplitudeNode.substitute(known), sign * hypot(cosine, sine));
    solve(model.frequencyNode.substitute(known), frequency);
    solve(model.phaseNode.substitute(known), phase + turns * turn);
  } else {
    const { intercept, base, shiftScale } = model;
    if (shiftScale) {
      const { range, midrange } = shiftScale.stats;
      const [slope, constant] = shiftScale.newParameterSymbols.map(get);
      solve(shiftScale.mulNode.substitute(known), slope / range);
      solve(shiftScale.addNode.substitute(known), constant - (midrange * slope) / range);
    }
    if (intercept) {
      solve(intercept.node, intercept.sign * Math.exp(get(intercept.newParameterSymbols[0])));
    }
    if (base) solve(base.node, Math.exp(get(base.newParameterSymbols[0])));
  }

  const found: ConstantValues = new Map();
  for (const symbol of symbols) {
    const value = known.get(symbol);
    if (value) found.set(symbol, value);
  }
  return found;
}

/** The exponential of this and of its negative are numbers. */
const largestExponent = 708;
/** A curve with this one does not end in infinity right behind the data. */
const limitedExponent = 700;

/**
 * An exponential that grows fast over calendar years has a factor below any number at the year 0, and one
 * that falls fast has one above. Gives the factor's symbol, and the values with the factor at the last number
 * that will do, so that the curve still meets the data in their middle. Undefined if the factor is a number.
 */
export function limitFactor(
  values: ReadonlyMap<string, Constant>,
  { model }: Reparameterization,
): { symbol: string; values: ConstantValues } | undefined {
  if (model.type !== 'exp' || !model.intercept || !model.shiftScale) return undefined;
  const { newParameterSymbols, stats } = model.shiftScale;
  const [slope, middle] = newParameterSymbols.map((symbol) =>
    Number(values.get(symbol)?.asValue()),
  );
  const exponent = middle - (stats.midrange * slope) / stats.range;
  const direction = Math.sign(exponent);
  const ofData = Math.abs(slope) / 2 - direction * middle;
  const room = Math.max(0, ofData);
  if (!(Math.abs(exponent) + room > largestExponent)) return undefined;
  const limited = direction * (limitedExponent - room);
  const limitedSlope = ((middle - limited) * stats.range) / stats.midrange;
  return {
    symbol: model.intercept.node.getDependencies()[0],
    values: new Map(values).set(newParameterSymbols[0], new Constant(limitedSlope)),
  };
}

/** Whether one of the parameters lies beyond that limit. */
export function isBeyondLimit(parameters: ConstantValues): boolean {
  return [...parameters.values()].some((value) => {
    const size = Math.abs(Number(value.asValue()));
    // Those at the limit are off by rounding errors.
    return size > 0 && Math.abs(Math.log(size)) > limitedExponent + 1;
  });
}

/** The value of the symbol that gives the node, which is linear in it, this value. */
export function solveLinearForSymbol(node: Expression, symbol: string, target: number): number {
  const [constant, slope] = coefficientValues(node, symbol);
  return (target - constant) / slope;
}

function numberOf(node: Expression): number {
  return Number(node.getConcreteTree(defaultPolicy, builtinframe).asValue() ?? Number.NaN);
}
