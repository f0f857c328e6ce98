/** Pasted columns of numbers: they go into the cells that wait for them, or make a table of their own. */

import { Viewport } from '#graphing/viewport';
import {
  createItemModel,
  showItem,
  toplevelNewItemAtSelection,
  updateLayout,
} from '#graphing-calc/actions/list-operations';
import type { TableCell } from '#graphing-calc/models/focus';
import * as List from '#graphing-calc/models/list';
import * as Table from '#graphing-calc/models/table';
import type GraphingController from '#main/controller';
import { getRecommendedViewportForExpression } from '#main/expression-zoom-helpers';
import { showToast } from './toast';

const MAX_ROWS = 1000;

/** Zooms out when some points of a table are out of view. */
export function pasteTable(controller: GraphingController, data: string[][]) {
  const columns = data
    .slice(0, Table.COLUMN_LETTERS.length)
    .map((values) => values.slice(0, MAX_ROWS));
  const selected = controller.getSelectedItem();
  const cell = selected?.type === 'table' ? findRoom(selected, columns) : undefined;
  if (selected?.type === 'table' && cell) {
    showItem(controller);
    fillCells(controller, selected, cell, columns);
    if (columns.length > 1) showPoints(controller, selected, Math.max(1, cell.column));
  } else {
    const subscript = List.findAvailableColumnSubscript(controller.listModel);
    const state = Table.makeTableState(subscript, columns, controller);
    const table = createItemModel(controller, state) as Table.TableModel;
    toplevelNewItemAtSelection(controller, table, { shouldFocus: true });
    showPoints(controller, table, 1);
  }
  updateLayout(controller, { addExpressionOpen: false });
  if (data.length > columns.length || data[0].length > MAX_ROWS) {
    const message = controller.s('graphing-calculator-text-toast-table-cut-off');
    showToast(controller, { message });
  }
}

/**
 * The cell where the columns begin. One row or column takes the place of what is there; a whole table
 * does not, as the user may want to have both.
 */
function findRoom(table: Table.TableModel, columns: string[][]): TableCell | undefined {
  const focused = Table.getSelectedCell(table) ?? { row: 1, column: 0 };
  const cell = { ...focused, row: Math.max(1, focused.row) };
  const isLine = columns.length === 1 || columns[0].length === 1;
  const blank = table.columnModels.length - 1;
  const isFree = columns.every((values, offset) => {
    const index = cell.column + offset;
    if (index >= blank) return true;
    if (table.columnModels[index].disabled) return false;
    const present = table.columns[index].values.slice(cell.row - 1, cell.row - 1 + values.length);
    return isLine || present.every((latex) => latex === '');
  });
  return isFree ? cell : undefined;
}

function fillCells(
  controller: GraphingController,
  table: Table.TableModel,
  { row, column }: TableCell,
  columns: string[][],
) {
  // Blank values make no room for those behind them.
  const last = table.rowModels.length - 1;
  const missing = row + columns[0].length - last;
  if (missing > 0) Table.insertBlankRow(table, last, missing);
  for (const [offset, values] of columns.entries()) {
    const index = column + offset;
    if (index === table.columnModels.length - 1) {
      const heading = findHeading(controller, table, index);
      Table.setCellLatex(table, { row: 0, column: index }, heading);
    }
    for (const [below, latex] of values.entries()) {
      Table.setCellLatex(table, { row: row + below, column: index }, latex);
    }
  }
}

/** After y_{1} comes z_{1}, unless that means something already. */
function findHeading(
  { listModel }: GraphingController,
  table: Table.TableModel,
  column: number,
): string {
  const [, subscript] = /_\{?(\d+)\}?$/.exec(table.columnModels.at(column - 1)!.latex) ?? [];
  const heading = Table.makeHeading(column, Number(subscript));
  let isTaken = subscript === undefined;
  List.eachLatex(listModel, (latex) => {
    isTaken ||= latex.includes(heading);
  });
  if (!isTaken) return heading;
  return Table.makeHeading(column, List.findAvailableColumnSubscript(listModel));
}

/** Of one column over the first. */
function showPoints(controller: GraphingController, table: Table.TableModel, column: number) {
  const { grapher } = controller;
  const [xmin, xmax] = getExtent(table.columns[0].values);
  const [ymin, ymax] = getExtent(table.columns[column].values);
  if (!grapher || controller.isViewLocked()) return;
  if (![xmin, xmax, ymin, ymax].every(Number.isFinite)) return;
  const shown = grapher.getCurrentViewport();
  const isInView =
    shown.xmin <= xmin && xmax <= shown.xmax && shown.ymin <= ymin && ymax <= shown.ymax;
  if (isInView) return;
  const recommended = getRecommendedViewportForExpression(
    [{ xmin, xmax, ymin, ymax, type: 'table' }],
    grapher.getProjection(),
  );
  if (!recommended) return;
  grapher.viewportController.setViewport(Viewport.fromObject(recommended));
  // Part of the same step, so that undoing what comes later keeps the view.
  grapher.setUserRequestedViewport(recommended);
  showToast(controller, {
    message: controller.s('graphing-calculator-text-toast-zoom-to-fit'),
    undoCallback: () => controller.dispatch({ type: 'undo' }),
  });
}

/** Infinite when no text is a number. */
function getExtent(texts: readonly string[]): [min: number, max: number] {
  let min = Number.POSITIVE_INFINITY;
  let max = Number.NEGATIVE_INFINITY;
  for (const text of texts) {
    const number = text.trim() === '' ? Number.NaN : Number(text);
    if (number < min) min = number;
    if (number > max) max = number;
  }
  return [min, max];
}
