/**
 * Brings the analyses of a context up to date after changes, with as little work as possible: only
 * what a change reaches is analysed again, and the frames of definitions are kept and pruned.
 */
import { Regression } from '#parsenodes';
import type { Context } from '../context';
import { cycle, multiplyDefined, parseError } from '../errormsg';
import { type DependencyOrder, findDependencyOrder } from '../finddependencyorder';
import type { Base } from '../parsenode/base';
import { type GraphingPolicy, isAnsSymbol } from '../policy';
import { StatementAnalysis } from '../statementanalysis';
import type { SymbolFrame } from '../symbolframe';
import { attempt } from './attempt';
import { getDirtyIdsAndSymbols, noDirtyMarks } from './dirty-marks';
import { modes } from './modes';
import { evaluateSideFormulas } from './side-formulas';

export function updateAnalysis(context: Context): void {
  const { policy, statements, symbolMap, analysis, evaluationMode } = context;
  symbolMap.update(statements, policy);
  const dirty = getDirtyIdsAndSymbols(context.dirtyMarks, symbolMap, statements, policy);
  context.dirtyMarks = noDirtyMarks();
  const pending = new Map<string, Base>();
  for (const [id, statement] of statements) {
    if (!dirty.hasRegression && !dirty.ids.has(id)) continue;
    pending.set(id, statement);
    context.unpublishedIds.add(id);
  }
  if (dirty.hasRegression) context.renewFrames();
  else context.forgetDefinitions(dirty.symbols);

  if (evaluationMode === 'graphing') updateRegressions(context, pending);
  const { frame } = context;
  const order = findDependencyOrder(policy, pending);
  bindFailures(order, frame);
  const mode = modes[evaluationMode];
  for (const id of order.resolved) {
    const statement = statements.get(id)!;
    const analyze = () => mode.analyze(statement, frame, analysis);
    const result = attempt(id, analyze, () => failedAnalysis(context, statement));
    analysis.set(id, result);
    result.exportTo(policy, frame);
  }

  if (policy.graphingEnabled()) {
    for (const id of order.resolved) {
      const evaluate = () => evaluateSideFormulas(analysis.get(id)!, frame);
      const fail = () => analysis.set(id, failedAnalysis(context, statements.get(id)!));
      attempt<unknown>(id, evaluate, fail);
    }
  }
  for (const id of symbolMap.idsOf('globalRandomSeed')) {
    analysis.get(id)!.evaluationState.depends_on_random_seed = true;
  }
  context.lastFrame = context.parent_frame.derive();
  for (const symbol of frame.ownSymbols()) context.lastFrame.set(symbol, frame.get(symbol)!);
}

function failedAnalysis({ policy }: Context, statement: Base): StatementAnalysis {
  return new StatementAnalysis(policy, statement, parseError());
}

/** Puts errors in the place of the symbols that have no single definition. No export replaces them. */
function bindFailures(
  { multiplyDefined: conflicts, cyclicallyDefined }: DependencyOrder,
  frame: SymbolFrame,
): void {
  for (const [symbol, symbols] of cyclicallyDefined) {
    frame.set(symbol, cycle(symbols.filter((other) => !isAnsSymbol(other))));
  }
  // A table in a cycle can have a column that another table defines too.
  for (const symbol of conflicts) frame.set(symbol, multiplyDefined(symbol));
}

/**
 * Fits the regressions, so that all other statements can use the parameters. What the regressions
 * themselves use is resolved in a frame without parameters. Done regressions leave `pending`.
 */
function updateRegressions(context: Context, pending: Map<string, Base>): void {
  const { statements, regressionFrame, frame, lastFrame } = context;
  const policy = context.policy as GraphingPolicy;
  const regressions = [...pending].filter(([, statement]) => statement instanceof Regression);
  // Those whose residuals have a name keep it; the others take what is left.
  const [named, unnamed] = [true, false].map((isNamed) =>
    regressions.filter(([, { userData }]) => Boolean(userData?.residualVariable) === isNamed),
  );
  const order = findDependencyOrder(
    policy,
    pending,
    [...named, ...unnamed].map(([id]) => id),
  );
  bindFailures(order, regressionFrame);

  const resolved = new Map<string, { rawTree: Base; concreteTree: Base }>();
  for (const id of order.resolved) {
    const statement = statements.get(id)!;
    if (statement instanceof Regression) {
      const optimize = () =>
        statement.tryOptimize(policy, regressionFrame, frame, lastFrame, resolved);
      const fit = attempt<Base>(id, optimize, parseError);
      const describe = () => new StatementAnalysis(policy, statement, fit);
      const analysis = attempt(id, describe, () => failedAnalysis(context, statement));
      context.analysis.set(id, analysis);
      analysis.exportTo(policy, frame);
      pending.delete(id);
    } else {
      const resolve = () => statement.tryGetConcreteTree(policy, regressionFrame);
      const concreteTree = attempt<Base>(id, resolve, parseError);
      statement.exportTo(policy, concreteTree, regressionFrame);
      resolved.set(id, { rawTree: statement, concreteTree });
    }
  }
}
