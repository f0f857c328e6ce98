/** Tells the engine and the graph paper which items changed since the last action. */
import { deepEqual } from '#core/lib/deep-equal';
import * as List from '#graphing-calc/models/list';
import type GraphingController from '#main/controller';
import type { SentStatement } from './fields';

type Statements = ReadonlyMap<string, SentStatement>;

export function requestParseForAllItems(controller: GraphingController, isHistoryMove: boolean) {
  const { isCurrentlyDoingSetState: isLoading, clickableObjectQueueInfo, grapher } = controller;
  const evaluator = controller.evaluator!;
  if (isLoading) {
    controller.lastParsableObjects = new Map();
    evaluator.clearStatementsAndStartCompleteState();
    if (isHistoryMove) evaluator.markUndoRedoState();
  }
  if (isLoading || controller.isCurrentlyDoingRestoreState) {
    clickableObjectQueueInfo.didDispatchTripLockout = true;
    clickableObjectQueueInfo.queuedItems = [];
  }
  removeVanishedGraphs(controller);

  const last = controller.lastParsableObjects;
  const current = collectStatements(controller);
  updateImagesOfPaper(controller, last, current);
  // First, for an item may have the id of a column that went.
  for (const [id, statement] of last) {
    if (current.has(id)) continue;
    evaluator.removeStatement(id);
    if (statement.type !== 'table') continue;
    for (const column of statement.columns) evaluator.removeStatement(column.id);
  }
  for (const [id, statement] of current) {
    const earlier = last.get(id);
    if (earlier && areParsableObjectsEqual(earlier, statement)) continue;
    if (statement.type === 'statement' && statement.latex === '') grapher?.removeGraphSketch(id);
    evaluator.addStatement(statement);
  }
  controller.lastParsableObjects = current;
}

/** Folders and notes have nothing to evaluate. */
function collectStatements(controller: GraphingController): Statements {
  const statements = new Map<string, SentStatement>();
  const helpers = List.getAllHelperItemModels(controller.listModel);
  for (const item of [...controller.getAllItemModels(), ...helpers]) {
    if (item.cachedParsableState) statements.set(item.id, item.cachedParsableState);
  }
  return statements;
}

/** The engine knows what it fitted, and no graph depends on its rows' places in the list. */
const ignored: ReadonlySet<string> = new Set(['index', 'regressionParameters']);

function areParsableObjectsEqual(a: SentStatement, b: SentStatement): boolean {
  if (a === b) return true;
  const names = Object.keys(a) as (keyof SentStatement)[];
  return (
    names.length === Object.keys(b).length &&
    names.every((name) => ignored.has(name) || deepEqual(a[name], b[name]))
  );
}

/**
 * Answers may come late, with graphs of items that are gone by now. An engine that starts anew does not know
 * these items and never takes their graphs back.
 */
function removeVanishedGraphs({ grapher, listModel }: GraphingController) {
  if (!grapher) return;
  const drawn = new Set(listModel.drawOrder);
  for (const id of grapher.graphSketches.keys()) {
    if (!drawn.has(id)) grapher.removeGraphSketch(id);
  }
  for (const id of grapher.graphImages.keys()) {
    if (!drawn.has(id)) grapher.removeGraphImage(id);
  }
}

/** An image that was replaced under the same id is another image. */
function updateImagesOfPaper(
  controller: GraphingController,
  last: Statements,
  current: Statements,
) {
  const { grapher } = controller;
  if (!grapher) return;
  for (const [id, statement] of last) {
    if (statement.type === 'image' && !isSameImage(statement, current.get(id))) {
      grapher.removeGraphImage(id);
    }
  }
  for (const [id, statement] of current) {
    if (statement.type !== 'image' || isSameImage(statement, last.get(id))) continue;
    const item = controller.getItemModel(id);
    if (item?.type === 'image') grapher.addGraphImage(item);
  }
}

function isSameImage(image: SentStatement & { type: 'image' }, other?: SentStatement): boolean {
  return other?.type === 'image' && other.guid === image.guid;
}
