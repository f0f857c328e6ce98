/**
 * Fits the regressions of a context before all else is analysed, so that every statement can use what they
 * find. A fit is made again only when its model, its data or the name of its residuals changed.
 */
import { identifierToLatex, latexToIdentifier } from '#core/lib/label';
import { OptimizedRegression, Regression, Table } from '#parsenodes';
import type { Context } from '../context';
import { multiplyDefined, parseError } from '../errormsg';
import { getResidualSuggestionId, type Names, type ResolvedStatements } from '../features/optimize';
import { type Base, ErrorNode } from '../parsenode/base';
import type { GraphingPolicy } from '../policy';
import { StatementAnalysis } from '../statementanalysis';
import type { LookUps, SymbolFrame } from '../symbolframe';
import { attempt } from './attempt';
import { withAdvice } from './give-advice';
import { resolveDefinitions } from './resolve-definitions';

/** A fit with what it was made from. */
export interface KnownFit {
  latex: string;
  isLogMode: boolean;
  definitions: LookUps;
  result: OptimizedRegression;
}

/** What the regressions of one update see. */
interface Surroundings {
  /** What they use. */
  resolved: ResolvedStatements;
  /** The names that are no longer free for residuals. */
  takenNames: Names;
}

/** Analyses the regressions, and tells the symbols that they define otherwise than before. */
export function updateRegressions(context: Context, dirtyIds: ReadonlySet<string>): Set<string> {
  const { statements, analysis, fitted: before } = context;
  const policy = context.policy as GraphingPolicy;
  const regressions = [...statements].filter(isRegression);
  // Those whose residuals have a name keep it; the others take what is left.
  regressions.sort(([, a], [, b]) => Number(isNamed(b)) - Number(isNamed(a)));

  // Columns headed x and y define nothing that could tell of a change. Those of lost tables count, too.
  const areTablesNew = [...dirtyIds].some(
    (id) => !statements.has(id) || statements.get(id) instanceof Table,
  );
  const fitted = context.parent_frame.derive();
  let surroundings: Surroundings | undefined;
  for (const [id, regression] of regressions) {
    const last = analysis.get(id);
    // The advice on a failed fit names the columns that there are.
    const usesTables = usesAxes(regression) || last?.concreteTree.isError;
    const isDirty = dirtyIds.has(id) || (areTablesNew && usesTables);
    if (!last || isDirty || hasLostName(last, fitted)) {
      surroundings ??= prepare(context, fitted);
      analysis.set(id, analyzeRegression(context, id, regression, surroundings));
      context.unpublishedIds.add(id);
    }
    analysis.get(id)!.exportTo(policy, fitted);
  }
  context.fitted = fitted;

  const symbols = new Set([...before.ownSymbols(), ...fitted.ownSymbols()]);
  for (const symbol of symbols) {
    const [old, current] = [before.getOwn(symbol), fitted.getOwn(symbol)];
    if (old === current || (old instanceof ErrorNode && current instanceof ErrorNode)) {
      symbols.delete(symbol);
    }
  }
  return symbols;
}

function isRegression(entry: [string, Base]): entry is [string, Regression] {
  return entry[1] instanceof Regression;
}

function isNamed({ userData }: Regression): boolean {
  return Boolean(userData?.residualVariable);
}

function hasLostName({ concreteTree: fit }: StatementAnalysis, takenNames: Names): boolean {
  return fit instanceof OptimizedRegression && takenNames.has(fit.info.residualVariable);
}

function prepare(context: Context, fitted: SymbolFrame): Surroundings {
  const names = new Set<string>();
  for (const statement of context.statements.values()) {
    // The column of a table gives way to the residuals.
    if (statement instanceof Regression || statement instanceof Table) continue;
    for (const symbol of statement.getLegalExports(context.policy)) names.add(symbol);
  }
  const { overruled } = context;
  const statements = new Map([...context.statements].filter(([id]) => !overruled.has(id)));
  const ids = [...statements.keys()].filter((id) => {
    const statement = statements.get(id)!;
    return statement instanceof Regression || hasAxes(statement);
  });
  const { frame, resolved } = resolveDefinitions(context, statements, ids);
  context.regressionFrame = frame;
  return {
    resolved,
    takenNames: { has: (symbol) => fitted.has(symbol) || names.has(symbol) },
  };
}

const axes = ['x', 'y'];
const usesAxes = (regression: Regression) => axes.some((axis) => regression.dependsOn(axis));
const hasAxes = (statement: Base) =>
  statement instanceof Table && axes.some((axis) => statement.exportsSymbol(axis));

/** Rows mean the axes by x and y. A fit takes them for columns with such headings, beside the data on its left. */
function withAxes(regression: Regression, frame: SymbolFrame, resolved: ResolvedStatements) {
  if (!usesAxes(regression)) return frame;
  const data = regression._lhs.getDependencies();
  const local = frame.derive();
  for (const { rawTree, concreteTree } of resolved.values()) {
    if (!(rawTree instanceof Table && concreteTree instanceof Table)) continue;
    if (!data.some((symbol) => rawTree.exportsSymbol(symbol))) continue;
    for (const [index, column] of rawTree.columns.entries()) {
      const axis = axes.find((it) => column.exportsSymbol(it));
      if (!axis) continue;
      const isTaken = local.getOwn(axis) !== undefined;
      local.set(axis, isTaken ? multiplyDefined(axis) : concreteTree.columns[index].getList());
    }
  }
  return local;
}

function analyzeRegression(
  context: Context,
  id: string,
  regression: Regression,
  surroundings: Surroundings,
): StatementAnalysis {
  const policy = context.policy as GraphingPolicy;
  const { lastFrame, fits } = context;
  const regressionFrame = withAxes(regression, context.regressionFrame, surroundings.resolved);
  const fit = () => {
    const known = fits.get(id);
    const kept = known && keepFit(known, regression, regressionFrame, surroundings);
    if (kept) return kept;
    const { takenNames, resolved } = surroundings;
    return regression.tryOptimize(policy, regressionFrame, takenNames, lastFrame, resolved);
  };
  const result = attempt<Base>(id, fit, parseError);
  if (result instanceof OptimizedRegression) {
    const definitions = regressionFrame.lookUpAll(regression.getDependencies());
    fits.set(id, { ...describeModel(regression), definitions, result });
  }
  const describe = () =>
    withAdvice(context, new StatementAnalysis(policy, regression, result), regressionFrame);
  return attempt(id, describe, () => new StatementAnalysis(policy, regression, parseError()));
}

function describeModel({ userData }: Regression): Pick<KnownFit, 'latex' | 'isLogMode'> {
  return {
    latex: userData?.latex ?? '',
    isLogMode: userData?.isLogModeRegression === true,
  };
}

/** The fit of before, if nothing that it rests on has changed. */
function keepFit(
  { latex, isLogMode, definitions, result }: KnownFit,
  regression: Regression,
  regressionFrame: SymbolFrame,
  { takenNames, resolved }: Surroundings,
): OptimizedRegression | undefined {
  const model = describeModel(regression);
  const { residualVariable, residualSuggestionId } = result.info;
  const name = regression.userData?.residualVariable;
  const isSame =
    model.latex === latex &&
    model.isLogMode === isLogMode &&
    (!name || latexToIdentifier(name) === residualVariable) &&
    !takenNames.has(residualVariable) &&
    regressionFrame.agreesWith(definitions);
  if (!isSame) return undefined;
  if (regression.userData)
    regression.userData.residualVariable = identifierToLatex(residualVariable);
  const suggestion = getResidualSuggestionId(regression, residualVariable, resolved);
  if (suggestion === residualSuggestionId) return result;
  const { parameters, residuals, statistics, model: curve, info } = result;
  return new OptimizedRegression(parameters, residuals, statistics, curve, {
    ...info,
    residualSuggestionId: suggestion,
  });
}
