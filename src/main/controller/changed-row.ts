/** Lets the user see and hear what undo or redo has done, also far away from where they are. */
import type { FullTableState } from '#core/graphing-calc/json/table';
import { deepEqual } from '#core/lib/deep-equal';
import { showItem } from '#graphing-calc/actions/list-operations';
import type { ItemModel } from '#graphing-calc/models/abstract-item';
import * as List from '#graphing-calc/models/list';
import * as Table from '#graphing-calc/models/table';
import { alert } from '#lib/aria';
import { getMathspeakFromText } from '#lib/mathspeak';
import type GraphingController from '#main/controller';
import type { UndoEntry } from './records';

type HistoryMove = 'undo' | 'redo';

/** To be called as soon as the list holds the items of the later state. */
export function showChange(
  controller: GraphingController,
  name: HistoryMove,
  before: UndoEntry['items'],
  after: UndoEntry['items'],
) {
  const index = [...before, undefined].findIndex((item, at) => !deepEqual(item, after[at]));
  const item =
    findMovedDown(controller, before, after, index) ?? controller.getItemModelByIndex(index);
  // What a folded folder hides is shown at the folder.
  const row = item && [item, List.getParentFolderModel(item)].find(List.isItemSelectable);
  const isDeleted = after.length < before.length;
  const shown = row ?? controller.getItemModelByIndex(index - 1);
  if (shown) showItem(controller, shown);
  if (row?.type === 'table' && !isDeleted)
    showCell(controller, row, before[index], after[row.index]);

  const { s } = controller;
  const number = { index: row?.displayIndex ?? controller.listModel.nextDisplayIndex };
  speak(controller, name, () => {
    if (isDeleted) return [s('graphing-calculator-narration-row-deleted', number)];
    return row ? [s('shared-calculator-narration-expression-index', number), describe(row)] : [];
  });
}

/** The item that stood at the index, if it now stands further down and the next one has taken its place. */
function findMovedDown(
  controller: GraphingController,
  before: UndoEntry['items'],
  after: UndoEntry['items'],
  index: number,
): ItemModel | undefined {
  const [moved, next, now] = [before[index], before[index + 1], after[index]] as { id: string }[];
  return next && next.id === now?.id ? controller.getItemModel(moved.id) : undefined;
}

/** Shows the first row of the table in which a cell has changed. */
function showCell(
  controller: GraphingController,
  table: Table.TableModel,
  before: object | undefined,
  after: object | undefined,
) {
  const [from = [], to = []] = [before, after].map((state) => (state as FullTableState)?.columns);
  const changes = to.map(({ values }, column) =>
    values.findIndex((latex, row) => latex !== from[column]?.values[row]),
  );
  const first = Math.min(...changes.filter((row) => row !== -1));
  if (!Number.isFinite(first)) return;
  const cell = { row: first + 1, column: changes.indexOf(first) };
  const folded = Table.getCollapsedRange(table);
  if (folded && folded.min <= cell.row && cell.row < folded.max) Table.setExpanded(table, true);
  showItem(controller, table, cell);
}

function describe(item: ItemModel): string {
  if (item.type === 'expression') return getMathspeakFromText(`\`${item.latex}\``);
  return List.getWords(item) ?? '';
}

/** Says which of both it was, and what came of it. */
export function speak(controller: GraphingController, name: HistoryMove, getTexts: () => string[]) {
  controller.runAfterDispatch(() => {
    if (!controller.rootElt) return;
    const texts = [controller.s(`graphing-calculator-narration-${name}`), ...getTexts()];
    alert(texts.filter(Boolean).join('. '));
  });
}
