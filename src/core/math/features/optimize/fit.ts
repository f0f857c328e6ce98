/**
 * Finds the parameters of a regression. Each step makes the task easier, hands it to the next one and takes what
 * comes back to the parameters as they are written:
 *
 * 1. `fitRegression` solves the equations between parameters, as in `a x + b {a + b = 5}`, and puts them in.
 * 2. `fitDefinedRows` leaves out the rows in which the model has no value.
 * 3. `fitWithConditions` leaves out the other conditions on parameters, unless the best curve of all breaks them.
 * 4. `fitByFrequencies` takes the frequency of a wave in the place of its period.
 * 5. `fitRewritten` gives exponentials and waves parameters that are easier to find.
 * 6. `fitResidualTree`, in search.ts, solves for linear parameters and searches for the others.
 *
 * Of several fits to the same rows, `chooseBest` takes the one with the least error. So a new kind of model mostly
 * needs no more than starts near its best curve (choices.ts), more of them (starts.ts), or parameters in which the way
 * there is smooth (../reparameterizeRegression.ts). Where other parameters than expected give the same curve, it is
 * written otherwise (phases.ts).
 */
import { type BaseComparator, Constant } from '#parsenodes';
import { optimizationError } from '../../errormsg';
import {
  type ConstantValues,
  isBeyondLimit,
  limitFactor,
  mapInitialGuesses,
  type Reparameterization,
  type SymbolValues,
  solveForOriginalParameters,
} from '../../reparameterization';
import {
  findBrokenTies,
  findComparisons,
  leaveBorders,
  settle,
  withoutConditions,
} from './conditions';
import { solveEquations } from './equations';
import { findPeriods, invert, invertValues } from './periods';
import { writeUsually } from './phases';
import { compileError } from './row-functions';
import { findDefinedRows, findRowsBesidePoles, type KeepRows } from './rows';
import { type Fit, fitResidualTree, type Task } from './search';

export interface FitToRows extends Fit {
  /** Those that the fit is for. */
  keepRows: KeepRows;
}

/** Throws that there is no fit where the residuals are never defined. */
export function fitRegression(task: Task): FitToRows {
  const { residuals } = task;
  const equations = findComparisons(residuals).filter(({ operator }) => operator === '=');
  const fits = fitWithEquality(task, equations, fitDefinedRows);
  const best = fits.length > 0 ? chooseBest(fits) : undefined;
  if (!best || !Number.isFinite(best.error)) throw optimizationError();
  return { ...best, parameters: leaveBorders(residuals, best.parameters) };
}

function chooseBest<Found extends Pick<Fit, 'error'>>(fits: readonly Found[]): Found {
  return fits.reduce((best, fit) => (fit.error < best.error ? fit : best));
}

/** The best fits where these comparisons hold with equality: one for each way to solve them. */
function fitWithEquality<Found extends Fit>(
  task: Task,
  comparisons: readonly BaseComparator[],
  fitRest: (task: Task) => Found,
): Found[] {
  const { residuals } = task;
  return solveEquations(comparisons).map((solution) => {
    const fit = fitRest({ ...task, residuals: settle(residuals, comparisons, solution) });
    const parameters: ConstantValues = new Map();
    for (const symbol of residuals.getDependencies()) {
      const value = solution.get(symbol)?.substitute(fit.parameters).getConcreteTree();
      const found = value instanceof Constant ? value : fit.parameters.get(symbol);
      if (found) parameters.set(symbol, found);
    }
    return { ...fit, parameters };
  });
}

function fitDefinedRows(task: Task): FitToRows {
  const { residuals, keepRows } = task;
  const fit = { ...fitWithConditions(task), keepRows };
  const isDefined = Number.isFinite(fit.error);
  const fewer = isDefined
    ? findRowsBesidePoles(residuals, fit.parameters, keepRows)
    : findDefinedRows(residuals, keepRows);
  if (fewer === keepRows) return fit;
  const beside = { ...fitWithConditions({ ...task, keepRows: fewer }), keepRows: fewer };
  if (!isDefined) return beside;
  // It can have a value in all rows after all, or be better only as it has fewer rows to meet.
  const isNeedless =
    Number.isFinite(compileError(residuals, keepRows)(beside.parameters)) ||
    compileError(residuals, fewer)(fit.parameters) < 2 * beside.error;
  return isNeedless ? fit : beside;
}

function fitWithConditions(task: Task): Fit {
  const { residuals } = task;
  const free = withoutConditions(residuals);
  const best = fitByFrequencies({ ...task, residuals: free });
  const allowed = writeUsually(task, best);
  if (allowed || free === residuals) return allowed ?? best;
  const inside = fitByFrequencies(task);
  const onBorders = findBrokenTies(residuals, best.parameters).flatMap((tie) =>
    fitWithEquality(task, [tie], fitWithConditions),
  );
  return chooseBest([writeUsually(task, inside) ?? inside, ...onBorders]);
}

function fitByFrequencies(task: Task): Fit {
  const { residuals, known } = task;
  const periods = findPeriods(residuals);
  const invertPeriods = (values: SymbolValues) =>
    invertValues(values, residuals.getDependencies(), periods);
  const fit = fitRewritten({
    ...task,
    residuals: invert(residuals, periods),
    known: { previous: invertPeriods(known.previous), stored: invertPeriods(known.stored) },
  });
  return { ...fit, parameters: invertPeriods(fit.parameters) };
}

function fitRewritten(task: Task): Fit {
  const { residuals, keepRows, known } = task;
  const candidates = residuals.reparameterizeRegression() ?? [];
  if (candidates.length === 0) return fitResidualTree(task);

  const symbols = residuals.getDependencies();
  const errorAt = compileError(residuals, keepRows);
  const fits = candidates.map((candidate) => {
    const guesses = {
      previous: mapInitialGuesses(known.previous, candidate),
      stored: mapInitialGuesses(known.stored, candidate),
    };
    const fit = fitResidualTree({ keepRows, residuals: candidate.expression, known: guesses });
    const limited = fitWithLimitedFactor(task, fit.parameters, candidate);
    const parameters =
      limited ?? solveForOriginalParameters(fit.parameters, candidate, symbols, known.stored);
    return { limited, parameters, error: errorAt(parameters), errorBefore: fit.error };
  });
  // Where the nearest curve needs the limit, it holds for all.
  if (chooseBest(fits.map((fit) => ({ ...fit, error: fit.errorBefore }))).limited) {
    for (const fit of fits) if (isBeyondLimit(fit.parameters)) fit.error = Number.POSITIVE_INFINITY;
  }
  const { parameters, error } = chooseBest(fits);
  const parameterWarning = fits.some(
    (fit) => (fit.limited || !Number.isFinite(fit.error)) && fit.errorBefore < error,
  );
  return { parameters, error, isLinear: false, parameterWarning };
}

/** The best fit with the last factor that will do, where the right one is no number. */
function fitWithLimitedFactor(
  task: Task,
  found: ConstantValues,
  candidate: Reparameterization,
): ConstantValues | undefined {
  const limited = limitFactor(found, candidate);
  if (!limited) return undefined;
  const { symbol, values } = limited;
  const start = solveForOriginalParameters(values, candidate, task.residuals.getDependencies());
  const residuals = task.residuals.substitute(new Map([[symbol, start.get(symbol)!]]));
  const known = { previous: start, stored: start };
  const { parameters } = fitResidualTree({ ...task, residuals, known });
  return new Map([...start, ...parameters]);
}
