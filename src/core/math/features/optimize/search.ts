/** Fits the free symbols of residuals as they stand. */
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
import type { Vector } from '../../linear-algebra';
import { fewIntervals } from '../../list-statistics';
import type { ConstantValues, SymbolValues } from '../../reparameterization';
import { withoutConditions } from './conditions';
import { compileRows } from './row-functions';
import { type KeepRows, roundOff } from './rows';
import { suggestStarts } from './starts';
import { findWaves } from './waves';

/** What earlier fits tell about the parameters. */
export interface KnownValues {
  /** Of the last pass. They win. */
  previous: SymbolValues;
  /** Saved with the item. */
  stored: SymbolValues;
}

export function fitResidualTree(
  keepRows: KeepRows,
  residuals: Expression,
  known: KnownValues,
): { parameters: ConstantValues; MSE: number; isLinear: boolean } {
  const symbols = residuals.getDependencies();
  const { result, isLinear } = optimizeTree(keepRows, residuals, known);
  const parameters: ConstantValues = new Map(
    symbols.map((symbol, index) => [symbol, new Constant(result.solution[index])]),
  );
  return { parameters, MSE: result.MSE, isLinear };
}

function optimizeTree(
  keepRows: KeepRows,
  written: Expression,
  { previous, stored }: KnownValues,
): { result: LeastSquaresResult; isLinear: boolean } {
  const tree = written.deriveRegressionRestrictions();
  const symbols = written.getDependencies();
  const compile = (node: Expression) => ({
    residuals: compileRows(node, symbols, keepRows),
    derivatives: symbols.map((symbol) =>
      compileRows(node.takeDerivative(symbol), symbols, keepRows),
    ),
  });
  const { residuals, derivatives } = compile(tree);
  if (symbols.length === 0) {
    return { result: { solution: [], MSE: evaluateMeanSquare(residuals, []) }, isLinear: true };
  }

  const linearSubset = tree.findLinearSubset(symbols);
  if (linearSubset.every((isLinearParameter) => isLinearParameter)) {
    // Two points a turn leave no more than rounding errors of one of its parts.
    const hasWaves = findWaves(tree).length > 0;
    const nearby = hasWaves ? compileRows(tree, symbols, roundOff(keepRows)) : undefined;
    const result = optimizeLinear(residuals, derivatives, nearby);
    return { result: tryRoundingSmallParametersToZero(residuals, result), isLinear: true };
  }
  const fitLinearPart = (others: Vector) => {
    const linear = [...symbols.keys()].filter((index) => linearSubset[index]);
    const problem = {
      ...compile(withoutConditions(written)),
      linear,
      searched: [],
      isScaled: true,
    };
    return solveLinear(problem, others).residuals;
  };
  const before = symbols.map(
    (symbol) => finiteValue(previous.get(symbol)) ?? finiteValue(stored.get(symbol)) ?? 1,
  );
  const withSlowWaves = written.deriveRegressionRestrictions(fewIntervals);
  const result = optimizeNonLinear(residuals, derivatives, {
    linearSubset,
    bounds: symbols.map((symbol) => withSlowWaves.boundDomain(symbol)),
    domains: symbols.map((symbol) => written.boundDomain(symbol)),
    starts: suggestStarts(written, symbols, linearSubset, keepRows, fitLinearPart),
    preferredInitialGuess: before,
  });
  const rounded = tryRoundingSmallParametersToZero(residuals, result);
  return { result: tryPositiveParameters(residuals, rounded, before), isLinear: false };
}

function finiteValue(definition: unknown): number | undefined {
  const value = definition instanceof Constant ? definition.asValue() : undefined;
  return typeof value === 'number' && Number.isFinite(value) ? value : undefined;
}
