/** Fits the free symbols of residuals as they stand: solves for them where all are linear, and searches otherwise. */
import { Constant, type Expression } from '#parsenodes';
import {
  evaluateMeanSquare,
  type LeastSquaresResult,
  optimizeLinear,
  optimizeNonLinear,
  tryPositiveParameters,
  tryRoundingSmallParametersToZero,
} from '../../least-squares';
import { solveLinear } from '../../least-squares/descent';
import { fewIntervals } from '../../list-statistics';
import type { Symbols } from '../../parsenode/base';
import type { ConstantValues, SymbolValues } from '../../reparameterization';
import { withoutConditions } from './conditions';
import { compileRows } from './row-functions';
import type { KeepRows } from './rows';
import { suggestStarts } from './starts';
import { findWaves } from './waves';

/** What a fit is to solve. */
export interface Task {
  residuals: Expression;
  /** Takes the rows that count. */
  keepRows: KeepRows;
  known: KnownValues;
}

/** What earlier fits tell about the parameters. */
export interface KnownValues {
  /** Of the last pass. They win. */
  previous: SymbolValues;
  /** Saved with the item. */
  stored: SymbolValues;
}

export interface Fit {
  parameters: ConstantValues;
  /** The mean square of the residuals, infinite where they have no value. */
  error: number;
  isLinear: boolean;
  /** A good fit was given up, because no values of the written parameters give it. */
  parameterWarning: boolean;
}

export function fitResidualTree(task: Task): Fit {
  const { residuals, keepRows } = task;
  const symbols = residuals.getDependencies();
  const restricted = residuals.deriveRegressionRestrictions();
  const linearSubset = restricted.findLinearSubset(symbols);
  const isLinear = linearSubset.every((isLinearParameter) => isLinearParameter);
  const { solution, MSE } = isLinear
    ? solve(restricted, symbols, keepRows)
    : search(task, restricted, linearSubset);
  const values = symbols.map((symbol, index) => [symbol, new Constant(solution[index])] as const);
  const error = Number.isFinite(MSE) ? MSE : Number.POSITIVE_INFINITY;
  return { parameters: new Map(values), error, isLinear, parameterWarning: false };
}

function solve(tree: Expression, symbols: Symbols, keepRows: KeepRows): LeastSquaresResult {
  const { residuals, derivatives } = compile(tree, symbols, keepRows);
  if (symbols.length === 0) return { solution: [], MSE: evaluateMeanSquare(residuals, []) };
  // The angles of a wave can be large, and with two points a turn it has a part that is no more than their errors.
  const rounding = findWaves(tree).length > 0 ? 1e-11 : undefined;
  const result = optimizeLinear(residuals, derivatives, rounding);
  return tryRoundingSmallParametersToZero(residuals, result);
}

function search(
  { residuals: written, keepRows, known: { previous, stored } }: Task,
  restricted: Expression,
  linearSubset: readonly boolean[],
): LeastSquaresResult {
  const symbols = written.getDependencies();
  const { residuals, derivatives } = compile(restricted, symbols, keepRows);
  const linear = [...symbols.keys()].filter((index) => linearSubset[index]);
  const starts = suggestStarts(written, linearSubset, keepRows, (others) => {
    const free = compile(withoutConditions(written), symbols, keepRows);
    return solveLinear({ ...free, linear, searched: [], isScaled: true }, others).residuals;
  });
  const before = symbols.map(
    (symbol) => finiteValue(previous.get(symbol)) ?? finiteValue(stored.get(symbol)) ?? 1,
  );
  const withSlowWaves = written.deriveRegressionRestrictions(fewIntervals);
  const result = optimizeNonLinear(residuals, derivatives, {
    linearSubset,
    bounds: symbols.map((symbol) => withSlowWaves.boundDomain(symbol)),
    domains: symbols.map((symbol) => written.boundDomain(symbol)),
    starts,
    preferredInitialGuess: before,
  });
  const rounded = tryRoundingSmallParametersToZero(residuals, result);
  return tryPositiveParameters(residuals, rounded, before);
}

function compile(tree: Expression, symbols: Symbols, keepRows: KeepRows) {
  return {
    residuals: compileRows(tree, symbols, keepRows),
    derivatives: symbols.map((symbol) =>
      compileRows(tree.takeDerivative(symbol), symbols, keepRows),
    ),
  };
}

function finiteValue(definition: unknown): number | undefined {
  const value = definition instanceof Constant ? definition.asValue() : undefined;
  return typeof value === 'number' && Number.isFinite(value) ? value : undefined;
}
