/** Finds the parameters that make the residuals of a regression least. */
import { Constant, type Expression, List } from '#parsenodes';
import { invalidRegressionParameter } from '../../errormsg';
import {
  evaluateMeanSquare,
  type LeastSquaresResult,
  optimizeLinear,
  optimizeNonLinear,
  tryRoundingSmallParametersToZero,
  type VectorFunction,
} from '../../least-squares';
import { fewIntervals } from '../../list-statistics';
import type { ListNode } from '../../parsenode/list';
import type { GraphingPolicy } from '../../policy';
import {
  type ConstantValues,
  mapInitialGuesses,
  type SymbolValues,
  solveForOriginalParameters,
} from '../../reparameterization';
import type { SymbolFrame } from '../../symbolframe';
import { findPeriods, invert } from './periods';
import type { KeepRows } from './rows';
import { startAtWaves } from './waves';

/** What earlier fits tell about the parameters. */
export interface KnownValues {
  /** Of the last pass. They win. */
  previous: SymbolValues;
  /** Saved with the item. */
  stored: SymbolValues;
}

export interface Fit {
  parameters: ConstantValues;
  isLinear: boolean;
  /** A good fit was given up, because no values of the written parameters give it. */
  parameterWarning: boolean;
}

export function fitRegression(
  policy: GraphingPolicy,
  frame: SymbolFrame,
  residuals: Expression,
  { previous, stored }: KnownValues,
  keepRows: KeepRows,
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
  const fit = fitRewritten(policy, frame, invert(residuals, periods), known, keepRows);
  for (const period of periods) {
    const frequency = fit.parameters.get(period);
    if (frequency) fit.parameters.set(period, inverseOf(frequency));
  }
  return fit;
}

/** Fits a model whose waves have frequencies, in the parameters that are easiest to fit. */
function fitRewritten(
  policy: GraphingPolicy,
  frame: SymbolFrame,
  residuals: Expression,
  known: KnownValues,
  keepRows: KeepRows,
): Fit {
  const candidates = residuals.reparameterizeRegression() ?? [];
  if (candidates.length === 0) {
    const { parameters, isLinear } = fitResiduals(policy, residuals, known, keepRows);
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
    const fit = fitResiduals(policy, candidate.expression, guesses, keepRows);
    if (!(fit.MSE < bestError)) continue;
    const symbols = residuals.getDependencies();
    const parameters = solveForOriginalParameters(fit.parameters, candidate, symbols);
    const error = meanSquareOfList(
      policy,
      evaluateWithParameters(policy, frame, residuals.substitute(parameters), parameters),
      keepRows,
    );
    if (!Number.isFinite(error)) {
      parameterWarning = true;
    } else if (error < bestError) {
      bestError = fit.MSE;
      best = parameters;
    }
  }
  return { parameters: best, isLinear: false, parameterWarning };
}

/** Fits all free symbols of the residuals. */
function fitResiduals(
  policy: GraphingPolicy,
  residuals: Expression,
  known: KnownValues,
  keepRows: KeepRows,
): { parameters: ConstantValues; MSE: number; isLinear: boolean } {
  const symbols = residuals.getDependencies();
  const refused = symbols.find((symbol) => !policy.validRegressionParameter(symbol));
  if (refused !== undefined) throw invalidRegressionParameter(refused);

  const { result, isLinear } = optimizeTree(residuals, known, keepRows);
  const parameters: ConstantValues = new Map(
    symbols.map((symbol, index) => [symbol, new Constant(result.solution[index])]),
  );
  return { parameters, MSE: result.MSE, isLinear };
}

function optimizeTree(
  written: Expression,
  { previous, stored }: KnownValues,
  keepRows: KeepRows,
): { result: LeastSquaresResult; isLinear: boolean } {
  const tree = written.deriveRegressionRestrictions();
  const symbols = written.getDependencies();
  const compile = (node: Expression): VectorFunction => {
    const { fn } = node.getCompiledFunction<number[]>(symbols);
    return (...parameters) => [...keepRows(fn(...parameters))];
  };
  const residuals = compile(tree);
  if (symbols.length === 0) {
    return { result: { solution: [], MSE: evaluateMeanSquare(residuals, []) }, isLinear: true };
  }

  const linearSubset = tree.findLinearSubset(symbols);
  const derivatives = symbols.map((symbol) => compile(tree.takeDerivative(symbol)));
  const isLinear = linearSubset.every((isLinearParameter) => isLinearParameter);
  const withSlowWaves = written.deriveRegressionRestrictions(fewIntervals);
  const result = isLinear
    ? optimizeLinear(residuals, derivatives)
    : optimizeNonLinear(residuals, derivatives, {
        linearSubset,
        bounds: symbols.map((symbol) => withSlowWaves.boundDomain(symbol)),
        starts: startAtWaves(written, symbols, linearSubset, keepRows, () =>
          fitLinearPart(residuals, derivatives, linearSubset),
        ),
        preferredInitialGuess: symbols.map(
          (symbol) => finiteValue(previous.get(symbol)) ?? finiteValue(stored.get(symbol)) ?? 1,
        ),
      });
  return { result: tryRoundingSmallParametersToZero(residuals, result), isLinear };
}

/** The residuals at the best linear parameters, while all others are 0. */
function fitLinearPart(
  residuals: VectorFunction,
  derivatives: readonly VectorFunction[],
  linearSubset: readonly boolean[],
): number[] {
  const linear = [...linearSubset.keys()].filter((index) => linearSubset[index]);
  const restrict = (fn: VectorFunction): VectorFunction => {
    return (...values) => fn(...linearSubset.map((_, index) => values[linear.indexOf(index)] ?? 0));
  };
  const slopes = linear.map((index) => restrict(derivatives[index]));
  const { solution } = optimizeLinear(restrict(residuals), slopes);
  return restrict(residuals)(...solution);
}

function finiteValue(definition: unknown): number | undefined {
  const value = definition instanceof Constant ? definition.asValue() : undefined;
  return typeof value === 'number' && Number.isFinite(value) ? value : undefined;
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
