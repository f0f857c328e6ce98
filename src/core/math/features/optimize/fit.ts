/** Finds the parameters that make the residuals of a regression least. */
import { Constant, type Expression, List } from '#parsenodes';
import type { ListNode } from '../../parsenode/list';
import type { GraphingPolicy } from '../../policy';
import {
  type ConstantValues,
  limitFactor,
  mapInitialGuesses,
  type Reparameterization,
  type SymbolValues,
  solveForOriginalParameters,
} from '../../reparameterization';
import type { SymbolFrame } from '../../symbolframe';
import { findFixed, withoutConditions } from './conditions';
import { findPeriods, invert } from './periods';
import { movePhases, withoutTurns } from './phases';
import type { KeepRows } from './rows';
import { fitResidualTree, type KnownValues } from './search';

/** What all steps of a fit share. */
export interface FitContext {
  policy: GraphingPolicy;
  frame: SymbolFrame;
  keepRows: KeepRows;
}

export interface Fit {
  parameters: ConstantValues;
  isLinear: boolean;
  /** A good fit was given up, because no values of the written parameters give it. */
  parameterWarning: boolean;
}

export function fitRegression(context: FitContext, residuals: Expression, known: KnownValues): Fit {
  const fixed = findFixed(residuals);
  if (fixed.size > 0) {
    const fit = fitRegression(context, residuals.substitute(fixed), known);
    const values = new Map([...fit.parameters, ...fixed]);
    const symbols = residuals.getDependencies().filter((symbol) => values.has(symbol));
    return { ...fit, parameters: new Map(symbols.map((symbol) => [symbol, values.get(symbol)!])) };
  }
  const fit = fitWithConditions(context, residuals, known);
  const moved = withoutTurns(residuals, fit.parameters);
  const parameters = moved && fitAmplitudes(context, residuals, fit.parameters, moved);
  return parameters ? { ...fit, parameters } : fit;
}

function fitWithConditions(context: FitContext, residuals: Expression, known: KnownValues): Fit {
  const free = withoutConditions(residuals);
  const fit = fitByFrequencies(context, free, known);
  if (free === residuals) return fit;
  const isAllowed = (parameters: ConstantValues) =>
    Number.isFinite(meanSquareAt(context, residuals, parameters));
  if (isAllowed(fit.parameters)) return fit;
  for (const moved of movePhases(residuals, fit.parameters)) {
    const parameters = fitAmplitudes(context, free, fit.parameters, moved);
    if (parameters && isAllowed(parameters)) return { ...fit, parameters };
  }
  return fitByFrequencies(context, residuals, known);
}

/** The parameters with other phases and the best amplitudes for them, if that gives the same curve. */
function fitAmplitudes(
  context: FitContext,
  residuals: Expression,
  found: ConstantValues,
  moved: ConstantValues,
): ConstantValues | undefined {
  const symbols = residuals.getDependencies();
  const linearSubset = residuals.findLinearSubset(symbols);
  const amplitudes = symbols.filter((_, index) => linearSubset[index]);
  const others = new Map([...moved].filter(([symbol]) => !amplitudes.includes(symbol)));
  const known = { previous: found, stored: found };
  const { parameters, MSE } = fitResidualTree(context, residuals.substitute(others), known);

  const zeros = amplitudes.map((symbol) => [symbol, new Constant(0)] as const);
  const unfitted = meanSquareAt(context, residuals, new Map([...found, ...zeros]));
  const error = meanSquareAt(context, residuals, found);
  // Both can be no more than rounding errors.
  const isSameCurve = MSE <= 1.000001 * error + 2 ** -70 * unfitted;
  return isSameCurve ? new Map([...found, ...moved, ...parameters]) : undefined;
}

/** Fits a model with frequencies in the place of its periods. */
function fitByFrequencies(
  context: FitContext,
  residuals: Expression,
  { previous, stored }: KnownValues,
): Fit {
  const periods = findPeriods(residuals);
  const inverseOf = (value: Constant) => new Constant(1 / Number(value.asValue()));
  const invertPeriods = (values: SymbolValues): SymbolValues => ({
    get(symbol) {
      const value = values.get(symbol);
      return value instanceof Constant && periods.includes(symbol) ? inverseOf(value) : value;
    },
  });
  const known = { previous: invertPeriods(previous), stored: invertPeriods(stored) };
  const fit = fitRewritten(context, invert(residuals, periods), known);
  for (const period of periods) {
    const frequency = fit.parameters.get(period);
    if (frequency) fit.parameters.set(period, inverseOf(frequency));
  }
  return fit;
}

/** Fits a model in the parameters that are easiest to fit. */
function fitRewritten(context: FitContext, residuals: Expression, known: KnownValues): Fit {
  const candidates = residuals.reparameterizeRegression() ?? [];
  if (candidates.length === 0) {
    const { parameters, isLinear } = fitResidualTree(context, residuals, known);
    return { parameters, isLinear, parameterWarning: false };
  }

  let best: ConstantValues = new Map();
  let bestError = Number.POSITIVE_INFINITY;
  let parameterWarning = false;
  for (const candidate of candidates) {
    const guesses = {
      previous: mapInitialGuesses(known.previous, candidate),
      stored: mapInitialGuesses(known.stored, candidate),
    };
    const fit = fitResidualTree(context, candidate.expression, guesses);
    if (!(fit.MSE < bestError)) continue;
    const limited = fitWithLimitedFactor(context, residuals, fit.parameters, candidate);
    const symbols = residuals.getDependencies();
    const parameters =
      limited?.parameters ?? solveForOriginalParameters(fit.parameters, candidate, symbols);
    const error = meanSquareAt(context, residuals, parameters);
    if (limited || !Number.isFinite(error)) parameterWarning = true;
    const isSounder = Number.isFinite(error) && limited && isBeyond(limited, best);
    if (isSounder || error < bestError) {
      bestError = error;
      best = parameters;
    }
  }
  return { parameters: best, isLinear: false, parameterWarning };
}

interface LimitedFit {
  parameters: ConstantValues;
  /** The symbol of the factor. */
  symbol: string;
}

/** The best fit with the last factor that will do, where the right one is no number. */
function fitWithLimitedFactor(
  context: FitContext,
  residuals: Expression,
  found: ConstantValues,
  candidate: Reparameterization,
): LimitedFit | undefined {
  const limited = limitFactor(found, candidate);
  if (!limited) return undefined;
  const { symbol, values } = limited;
  const start = solveForOriginalParameters(values, candidate, residuals.getDependencies());
  const factor = new Map([[symbol, start.get(symbol)!]]);
  const known = { previous: start, stored: start };
  const { parameters } = fitResidualTree(context, residuals.substitute(factor), known);
  return { parameters: new Map([...start, ...parameters]), symbol };
}

/** Whether the factor lies beyond the limit: such a curve ends in infinity right behind the data. */
function isBeyond({ parameters, symbol }: LimitedFit, others: ConstantValues): boolean {
  const limit = Number(parameters.get(symbol)?.asValue());
  const factor = Number(others.get(symbol)?.asValue());
  return Math.log(factor / limit) * Math.log(Math.abs(limit)) > 0;
}

export function meanSquareAt(
  { policy, frame, keepRows }: FitContext,
  residuals: Expression,
  parameters: ConstantValues,
): number {
  const values = evaluateWithParameters(
    policy,
    frame,
    residuals.substitute(parameters),
    parameters,
  );
  return meanSquareOfList(policy, values, keepRows);
}

/** The values of a raw or resolved tree once the parameters are known, as a list. */
export function evaluateWithParameters(
  policy: GraphingPolicy,
  frame: SymbolFrame,
  node: Expression,
  parameters: ReadonlyMap<string, Constant>,
): ListNode {
  const local = frame.derive();
  for (const [symbol, value] of parameters) local.set(symbol, value);
  return List.wrap(node.getConcreteTree(policy, local));
}

export function meanSquareOfList(
  policy: GraphingPolicy,
  list: ListNode,
  keepRows: KeepRows,
): number {
  const values = keepRows(elementValues(policy, list));
  return values.reduce((sum, value) => sum + value ** 2, 0) / values.length;
}

export function elementValues(policy: GraphingPolicy, list: ListNode): number[] {
  return list.mapElements(policy, (element) => Number(element.asValue() ?? Number.NaN));
}
