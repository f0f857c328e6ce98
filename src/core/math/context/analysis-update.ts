/**
 * Brings the analyses of a context up to date after changes, with as little work as possible: only
 * what a change reaches is analysed again, and the frames of definitions are kept and pruned.
 */
import { Regression } from '#parsenodes';
import type { Context } from '../context';
import { parseError } from '../errormsg';
import { bindFailures, findDependencyOrder } from '../finddependencyorder';
import type { Base } from '../parsenode/base';
import { StatementAnalysis } from '../statementanalysis';
import { attempt } from './attempt';
import { getDirtyIdsAndSymbols, noDirtyMarks } from './dirty-marks';
import { withAdvice } from './give-advice';
import { judgeHeadings } from './headings';
import { judge } from './modes';
import { updateRegressions } from './regressions';
import { evaluateSideFormulas } from './side-formulas';

/**
 * The order of steps matters: marks spread through the refreshed symbol map, outdated definitions
 * leave the frame, and only then is each statement judged against what remains.
 */
export function updateAnalysis(context: Context): void {
  const { policy, statements, symbolMap, analysis, evaluationMode, frame, overruled } = context;
  const areFitsApart = evaluationMode === 'graphing';
  symbolMap.update(statements, policy);
  let dirty = getDirtyIdsAndSymbols(context, context.dirtyMarks);
  context.dirtyMarks = noDirtyMarks();
  judgeHeadings(context, dirty.ids);
  const found = areFitsApart ? updateRegressions(context, dirty.ids) : new Set<string>();
  // Symbols reported by the fits reach further statements, so the marks are spread a second time,
  // starting from the ids and symbols already found.
  if (found.size > 0) {
    const symbols = new Set([...dirty.symbols, ...found]);
    dirty = getDirtyIdsAndSymbols(context, { ids: dirty.ids, symbols });
  }
  context.forgetDefinitions(dirty.symbols);
  const pending = new Map<string, Base>();
  const analyzed = new Set<string>();
  for (const [id, statement] of statements) {
    if (!dirty.ids.has(id) || (areFitsApart && statement instanceof Regression)) continue;
    context.unpublishedIds.add(id);
    // An overruled statement stays out of the dependency order and exports nothing; it gets its
    // given failure further down.
    if (!overruled.has(id)) pending.set(id, statement);
  }

  const order = findDependencyOrder(policy, pending);
  bindFailures(order, frame);
  const defined = new Map<string, readonly string[]>();
  const isFree = (symbol: string) => !frame.has(symbol);
  for (const id of order.resolved) {
    const statement = statements.get(id)!;
    // It is read as if it defined nothing yet.
    const symbols = statement.getLegalExports(policy);
    for (const symbol of symbols) {
      if (frame.getOwn(symbol) === statement) frame.delete(symbol);
    }
    // This matters only if an id comes up again in the order: the symbols noted on its last turn
    // are taken back, while those that were already taken then are left alone.
    for (const symbol of defined.get(id) ?? []) frame.delete(symbol);
    defined.set(id, symbols.filter(isFree));
    const analyze = () => withAdvice(context, judge(context, statement, frame), frame);
    const result = attempt(id, analyze, () => failedAnalysis(context, statement));
    analysis.set(id, result);
    analyzed.add(id);
    result.exportTo(policy, frame);
  }
  // Runs after the loop above, so that advice is sought in a frame that already holds the new
  // definitions.
  for (const [id, failure] of overruled) {
    if (!dirty.ids.has(id)) continue;
    const judged = new StatementAnalysis(policy, statements.get(id)!, failure);
    analysis.set(id, withAdvice(context, judged, frame));
    analyzed.add(id);
  }

  // Side formulas wait until all exports are in the frame, since they may use symbols of any
  // statement. If they throw, the whole analysis of that statement is replaced by a failure.
  if (policy.graphingEnabled()) {
    for (const id of analyzed) {
      const evaluate = () => evaluateSideFormulas(analysis.get(id)!, frame);
      const fail = () => analysis.set(id, failedAnalysis(context, statements.get(id)!));
      attempt<unknown>(id, evaluate, fail);
    }
  }
  // Set on every update, because a fresh analysis replaces the state that carried the flag.
  for (const id of symbolMap.idsOf('globalRandomSeed')) {
    analysis.get(id)!.evaluationState.depends_on_random_seed = true;
  }
  // A separate frame with the same definitions, so that deleting symbols from the working frame in
  // the next update leaves this one intact.
  context.lastFrame = context.parent_frame.derive();
  for (const symbol of frame.ownSymbols()) context.lastFrame.set(symbol, frame.get(symbol)!);
}

function failedAnalysis({ policy }: Context, statement: Base): StatementAnalysis {
  return new StatementAnalysis(policy, statement, parseError());
}
