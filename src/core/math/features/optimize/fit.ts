/** Finds the parameters that make the residuals of a regression least. */
import { type BaseComparator, Constant, type Expression, List } from '#parsenodes';
import { optimizationError } from '../../errormsg';
import { evaluateMeanSquare } from '../../least-squares';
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
import { leaveBorders } from './borders';
import { withoutConditions } from './conditions';
import { assumeComparisons, findComparisons, settle, solveEquations } from './equations';
import { findPeriods, invert } from './periods';
import { movePhases, withoutTurns } from './phases';
import { compileRows } from './row-functions';
import { findDefinedRows, findRowsBesidePoles, type KeepRows } from './rows';
import { fitResidualTree, type KnownValues } from './search';

export interface Fit {
  parameters: ConstantValues;
  isLinear: boolean;
  /** A good fit was given up, because no values of the written parameters give it. */
  parameterWarning: boolean;
}

interface MeasuredFit extends Fit {
  /** The mean square of the residuals; no number where a condition fails. */
  error: number;
}

export interface FitToRows extends MeasuredFit {
  /** Those that the fit is for. */
  keepRows: KeepRows;
}

/** Throws that there is no fit where the residuals are never defined. */
export function fitRegression(
  keepRows: KeepRows,
  residuals: Expression,
  known: KnownValues,
): FitToRows {
  const comparisons = findComparisons(residuals, residuals.getDependencies());
  const equations = comparisons.filter(({ operator }) => operator === '=');
  const fit = fitWithEquality(residuals, equations, (rest) =>
    fitDefinedRows(keepRows, rest, known),
  );
  if (!fit) throw optimizationError();
  return { ...fit, parameters: leaveBorders(residuals, fit.parameters) };
}

/** The best fit where these comparisons hold with equality, if there is one. */
function fitWithEquality<Found extends MeasuredFit>(
  residuals: Expression,
  comparisons: readonly BaseComparator[],
  fitRest: (residuals: Expression) => Found,
): Found | undefined {
  let best: Found | undefined;
  for (const solution of solveEquations(comparisons)) {
    const fit = fitRest(settle(residuals, comparisons, solution));
    if (!(fit.error < (best?.error ?? Number.POSITIVE_INFINITY))) continue;
    const parameters: ConstantValues = new Map();
    for (const symbol of residuals.getDependencies()) {
      const value = solution.get(symbol)?.substitute(fit.parameters).getConcreteTree();
      const found = value instanceof Constant ? value : fit.parameters.get(symbol);
      if (found) parameters.set(symbol, found);
    }
    best = { ...fit, parameters };
  }
  return best;
}

/** Leaves out the rows for which the model has no value. */
function fitDefinedRows(keepRows: KeepRows, residuals: Expression, known: KnownValues): FitToRows {
  const fit = { ...fitWithoutTurns(keepRows, residuals, known), keepRows };
  const isDefined = Number.isFinite(fit.error);
  const fewer = isDefined
    ? findRowsBesidePoles(residuals, fit.parameters, keepRows)
    : findDefinedRows(residuals, keepRows);
  if (fewer === keepRows) return fit;
  const other = { ...fitWithoutTurns(fewer, residuals, known), keepRows: fewer };
  if (!isDefined) return other;
  const error = compileError(keepRows, residuals)(other.parameters);
  // All rows have a value after all.
  if (Number.isFinite(error)) return fit.error <= error ? fit : { ...other, keepRows, error };
  // Noise alone makes it a little better to leave out a row.
  const errorBeside = compileError(fewer, residuals)(fit.parameters);
  return errorBeside < 2 * other.error ? fit : other;
}

function fitWithoutTurns(
  keepRows: KeepRows,
  residuals: Expression,
  known: KnownValues,
): MeasuredFit {
  const fit = fitWithConditions(keepRows, residuals, known);
  const moved = withoutTurns(residuals, fit.parameters);
  const parameters = moved && fitAmplitudes(keepRows, residuals, fit.parameters, moved);
  return parameters ? { ...fit, parameters } : fit;
}

function fitWithConditions(
  keepRows: KeepRows,
  residuals: Expression,
  known: KnownValues,
): MeasuredFit {
  const errorAt = compileError(keepRows, residuals);
  const measure = (fit: Fit): MeasuredFit => ({ ...fit, error: errorAt(fit.parameters) });
  const free = withoutConditions(residuals);
  const best = measure(fitByFrequencies(keepRows, free, known));
  if (free === residuals || Number.isFinite(best.error)) return best;
  for (const moved of movePhases(residuals, best.parameters)) {
    const parameters = fitAmplitudes(keepRows, free, best.parameters, moved);
    const fit = parameters && measure({ ...best, parameters });
    if (fit && Number.isFinite(fit.error)) return fit;
  }
  let allowed = measure(fitByFrequencies(keepRows, residuals, known));
  for (const tie of findBrokenTies(residuals, best.parameters)) {
    const fit = fitWithEquality(residuals, [tie], (rest) =>
      fitWithConditions(keepRows, rest, known),
    );
    if (fit && !(allowed.error <= fit.error)) allowed = fit;
  }
  return allowed;
}

/**
 * The conditions on several parameters together that these values do not fulfil. The best ones that do mostly lie
 * on the border of such a condition, which no search can follow.
 */
function findBrokenTies(residuals: Expression, found: ConstantValues): BaseComparator[] {
  const comparisons = findComparisons(residuals, residuals.getDependencies());
  return comparisons.filter(({ _difference }) => {
    const room = _difference.substitute(found).getConcreteTree().asValue();
    return _difference.getDependencies().length > 1 && !(Number(room) > 0);
  });
}

/** The parameters with other phases and the best amplitudes for them, if that gives the same curve. */
function fitAmplitudes(
  keepRows: KeepRows,
  residuals: Expression,
  found: ConstantValues,
  moved: ConstantValues,
): ConstantValues | undefined {
  const symbols = residuals.getDependencies();
  const linearSubset = residuals.findLinearSubset(symbols);
  const amplitudes = symbols.filter((_, index) => linearSubset[index]);
  const others = new Map([...moved].filter(([symbol]) => !amplitudes.includes(symbol)));
  const known = { previous: found, stored: found };
  const { parameters, MSE } = fitResidualTree(keepRows, residuals.substitute(others), known);

  const zeros = amplitudes.map((symbol) => [symbol, new Constant(0)] as const);
  const errorAt = compileError(keepRows, residuals);
  const unfitted = errorAt(new Map([...found, ...zeros]));
  // Both can be no more than rounding errors.
  const isSameCurve = MSE <= 1.000001 * errorAt(found) + 2 ** -70 * unfitted;
  return isSameCurve ? new Map([...found, ...moved, ...parameters]) : undefined;
}

/** Fits a model with frequencies in the place of its periods. */
function fitByFrequencies(
  keepRows: KeepRows,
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
  const fit = fitRewritten(keepRows, invert(residuals, periods), known);
  for (const period of periods) {
    const frequency = fit.parameters.get(period);
    if (frequency) fit.parameters.set(period, inverseOf(frequency));
  }
  return fit;
}

/** Fits a model in the parameters that are easiest to fit. */
function fitRewritten(keepRows: KeepRows, residuals: Expression, known: KnownValues): Fit {
  const candidates = residuals.reparameterizeRegression() ?? [];
  if (candidates.length === 0) {
    const { parameters, isLinear } = fitResidualTree(keepRows, residuals, known);
    return { parameters, isLinear, parameterWarning: false };
  }

  const errorAt = compileError(keepRows, residuals);
  let best: ConstantValues = new Map();
  let bestError = Number.POSITIVE_INFINITY;
  let parameterWarning = false;
  for (const candidate of candidates) {
    const guesses = {
      previous: mapInitialGuesses(known.previous, candidate),
      stored: mapInitialGuesses(known.stored, candidate),
    };
    const fit = fitResidualTree(keepRows, candidate.expression, guesses);
    if (!(fit.MSE < bestError)) continue;
    const limited = fitWithLimitedFactor(keepRows, residuals, fit.parameters, candidate);
    const symbols = residuals.getDependencies();
    const parameters =
      limited?.parameters ??
      solveForOriginalParameters(fit.parameters, candidate, symbols, known.stored);
    const error = errorAt(parameters);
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
  keepRows: KeepRows,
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
  const { parameters } = fitResidualTree(keepRows, residuals.substitute(factor), known);
  return { parameters: new Map([...start, ...parameters]), symbol };
}

/** Whether the factor lies beyond the limit: such a curve ends in infinity right behind the data. */
function isBeyond({ parameters, symbol }: LimitedFit, others: ConstantValues): boolean {
  const limit = Number(parameters.get(symbol)?.asValue());
  const factor = Number(others.get(symbol)?.asValue());
  return Math.log(factor / limit) * Math.log(Math.abs(limit)) > 0;
}

/** Gives the mean square of the residuals for any parameters. */
function compileError(
  keepRows: KeepRows,
  residuals: Expression,
): (parameters: ConstantValues) => number {
  const symbols = residuals.getDependencies();
  const residualsAt = compileRows(residuals, symbols, keepRows);
  return (parameters) => {
    const values = symbols.map((symbol) => Number(parameters.get(symbol)?.asValue()));
    return evaluateMeanSquare(residualsAt, values);
  };
}

/** The residuals of a fit in all rows, exact where they can be. */
export function evaluateWithParameters(
  policy: GraphingPolicy,
  frame: SymbolFrame,
  residuals: Expression,
  { parameters, keepRows }: FitToRows,
): ListNode {
  const local = frame.derive();
  for (const [symbol, value] of parameters) local.set(symbol, value);
  const values = List.wrap(residuals.getConcreteTree(policy, local));
  if (Number.isFinite(meanSquareOfList(policy, values, keepRows))) return values;
  // By a rounding error a condition on the parameters fails, or the x_1 - h of a logarithm counts as 0.
  const tree = List.wrap(residuals.getConcreteTree(policy, frame));
  const symbols = tree.getDependencies();
  const residualsAt = compileRows(assumeComparisons(tree, symbols), symbols, (rows) => rows);
  const found = symbols.map((symbol) => Number(parameters.get(symbol)?.asValue()));
  return new List(residualsAt(...found).map((residual) => new Constant(residual)));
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
