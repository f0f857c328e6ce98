/** Hands the engine's answers to the items, and tells the host about them. */
import type { EvaluationState } from '#core/math/evaluation-state-record';
import type { SketchBranch } from '#core/math/sketch-branch';
import { GraphMode } from '#core/types/graphmode';
import type { ExpressionModel } from '../expression/record';
import * as HelperExpression from '../helper-expression';
import { setColumnBoundingBoxes } from '../table/columns';
import { kindOf } from './kinds';
import type { ItemAnalysis, ListModel } from './record';
import { getItemById } from './visibility';

/** Answers by the id of their item or helper expression. */
export function onEvaluatorFormulaUpdates(
  list: ListModel,
  changes: Record<string, EvaluationState>,
) {
  // Starts from the earlier entries, so items without a new answer keep theirs. The old record
  // itself is not changed; a new one takes its place at the end.
  const analysis = new Map(Object.entries(list.expressionAnalysis));
  for (const [id, formula] of Object.entries(changes)) {
    const item = getItemById(list, id);
    const helper = list.__helperIdToModel.get(id);
    // An item goes before a helper with the same id. Kinds without `onFormulaUpdate` ignore the
    // formula but still get an analysis entry. An id that is neither, such as that of an item
    // removed in the meantime, is passed over.
    if (item) kindOf(item).onFormulaUpdate?.(item, formula);
    else if (helper) HelperExpression.onFormulaUpdate(list.controller, helper, formula);
    else continue;
    // Tables and helpers report only their outcome; spreading undefined below adds nothing.
    const values = item?.type === 'expression' ? analyzeValue(formula) : undefined;
    analysis.set(id, { ...analyzeOutcome(list, formula), ...values });
  }
  // Has to follow the loop, because it reads the formulas of the items that were just updated.
  recomputeAnyItemDependsOnRandomSeed(list);
  list.expressionAnalysis = Object.fromEntries(analysis);
}

function analyzeOutcome(list: ListModel, formula: EvaluationState): ItemAnalysis {
  const { error, is_graphable: isGraphable = false } = formula;
  if (error === undefined) return { isGraphable, isError: false };
  return { isGraphable, isError: true, errorMessage: list.controller.unpack(error) };
}

/**
 * A single zero value of 3 gives the number 3 as displayed; a constant of 3 without zero values
 * gives the same number as not displayed. A single zero value of another type gives nothing, even
 * if there is a constant.
 */
function analyzeValue(formula: EvaluationState): Partial<ItemAnalysis> | undefined {
  const { zero_values: values, constant_value: constant } = formula;
  if (values?.length === 1) {
    const value: unknown = values[0].val;
    if (typeof value === 'number') {
      return { evaluation: { type: 'Number', value }, evaluationDisplayed: true };
    }
    // An empty list passes, too. The array is copied so that the analysis does not share it with
    // the formula.
    if (Array.isArray(value) && value.every((entry) => typeof entry === 'number')) {
      return { evaluation: { type: 'ListOfNumber', value: [...value] }, evaluationDisplayed: true };
    }
    return undefined;
  }
  if (typeof constant !== 'number') return undefined;
  return { evaluation: { type: 'Number', value: constant }, evaluationDisplayed: false };
}

export function anyItemDependsOnRandomSeed(list: ListModel): boolean {
  return list.__anyDependsOnRandomSeed;
}

/**
 * The answer is stored, so it has to be worked out again whenever formulas change or items leave
 * the list. Helper expressions do not count.
 */
export function recomputeAnyItemDependsOnRandomSeed(list: ListModel) {
  list.__anyDependsOnRandomSeed = list.__itemModelArray.some(
    (item) => 'formula' in item && item.formula?.depends_on_random_seed === true,
  );
}

/** Takes from a new graph what the list shows of it. */
export function onGraphComputed(
  list: ListModel,
  sketchId: string,
  branches: readonly SketchBranch[],
) {
  // For a table, the sketch is one of its columns, so the table is found through the branch.
  // Without branches the sketch id is looked up, and an expression found that way loses its old
  // boxes.
  const item = getItemById(list, branches[0]?.tableId ?? sketchId);
  const flat = branches.filter((branch) => !spatialModes.has(branch.graphMode));
  const boxes = flat.flatMap((branch) => branch.boundingBox ?? []);
  // Without boxes the column keeps its earlier ones; `onGraphRemoved` is what empties them.
  if (item?.type === 'table' && boxes.length > 0) setColumnBoundingBoxes(item, sketchId, boxes);
  if (item?.type !== 'expression') return;
  // A branch that leaves `resolved` undefined does not count as unresolved.
  item.unresolved = flat.some((branch) => branch.resolved === false);
  item.boundingBoxes = boxes.length > 0 ? boxes : undefined;
  item.__workerNeedsDotplotXMode = flat.some((branch) => branch.needsDotplotXMode);
  takeSampledDomain(item, branches);
}

/** What is no longer drawn has no missing detail, and a column nothing to zoom to. */
export function onGraphRemoved(list: ListModel, sketchId: string) {
  const drawn = getItemById(list, sketchId);
  if (drawn?.type === 'expression') drawn.unresolved = false;
  // Only the sketch id is known here, not the table it belongs to, so each table is told.
  for (const item of list.__itemModelArray) {
    if (item.type === 'table') setColumnBoundingBoxes(item, sketchId, []);
  }
}

const spatialModes: ReadonlySet<GraphMode> = new Set([
  GraphMode.Z_3D,
  GraphMode.OBJECT3D,
  GraphMode.PARAMETRIC_CURVE_3D,
]);

/**
 * Only polar curves choose their own domain; for any other graph the chosen one is forgotten. A branch
 * without samples, such as the missing border of an inequality, tells none.
 */
function takeSampledDomain(item: ExpressionModel, branches: readonly SketchBranch[]) {
  // Polar branches sampled from 0 to 6 and from 4 to 12 together give 0 and 12; gaps between
  // domains are not kept.
  const domains = branches.flatMap(({ graphMode, segments = [], sampledDomain = [] }) =>
    graphMode === GraphMode.POLAR && segments.length > 0 ? sampledDomain : [],
  );
  // Without this check, `Math.min` and `Math.max` of nothing would store Infinity and -Infinity as
  // the domain.
  const isKnown = domains.length > 0;
  item.__workerSampledDomainMin = isKnown ? Math.min(...domains.map(({ min }) => min)) : undefined;
  item.__workerSampledDomainMax = isKnown ? Math.max(...domains.map(({ max }) => max)) : undefined;
}
