/*
 * Guides the user through a table until three points stand in it and are joined by lines. Nothing
 * is remembered here between calls: the table, its row in the list and the open menus are read
 * anew and decide the step, so the user can go back or skip ahead. Without a table the tour asks
 * for one, with fewer than three complete rows it helps to fill them, and after that it turns to
 * the options of the second column.
 */
import type { TableCell } from '#graphing-calc/models/focus';
import * as Table from '#graphing-calc/models/table';
import { HAS_DATA_COLUMN, TABLE } from '#predicates/common';
import { BaseTour } from './base_tour';
import { headed } from './markup';
import {
  asTable,
  findCell,
  findColumnIcon,
  findLinesSwitch,
  findNewItemEntry,
  isColumnMenuOpen,
} from './table-parts';
import type { TourStep } from './tour_manager';

/** Rows that the user is to fill in. */
const wantedRows = 3;

/** Make a table, fill in three points and connect them. */
export class TablesTour extends BaseTour {
  protected override readonly subject = TABLE;

  protected findStep(): TourStep | undefined {
    const table = asTable(this.getMatchingExpModel(HAS_DATA_COLUMN));
    const row = table && this.getSelectorById(table.id);
    if (!row) return this._makeTable();
    return countCompleteRows(table) === wantedRows
      ? this._connectDots(table, row)
      : this._fillTable(table, row);
  }

  private _makeTable(): TourStep {
    // The entry is found only while it is visible, so finding it means that the menu for new items
    // is open; otherwise the bubble points at the add button.
    const entry = findNewItemEntry('table');
    if (entry) {
      return {
        content: this.label('tables-select-table'),
        sel: entry,
        delayBeforeExit: 300,
      };
    }
    return {
      content: headed(this.label('tables-start'), this.label('new-item')),
      sel: '.lmr-add-expression-btn',
    };
  }

  private _connectDots(table: Table.TableModel, row: JQuery): TourStep {
    const { points, lines } = table.columnModels[1];
    const isMenuOpen = isColumnMenuOpen();
    if (points && lines) {
      // Both settings are on, but the tour ends only once the menu is closed.
      return isMenuOpen
        ? { content: this.label('tables-close-options'), sel: row }
        : { final: true, endingMsg: this.label('tables-whiz'), sel: row };
    }
    if (isMenuOpen) {
      return { content: this.label('tables-dots'), sel: findLinesSwitch() };
    }
    return {
      content: headed(this.label('tables-last-trick'), this.label('tables-open-options')),
      sel: findColumnIcon(row, 1),
    };
  }

  private _fillTable(table: Table.TableModel, row: JQuery): TourStep | undefined {
    const rowCount = countRows(table);
    const complete = countCompleteRows(table);
    const focused = Table.getSelectedCell(table);
    const wrong = findFirstCell(table, hasError);
    if (wrong) {
      const sel = findCell(row, wrong.row, wrong.column);
      return { content: this.label('tables-valid-number'), sel };
    }
    if (!focused) {
      // Row 0 holds the headers and the last row is the blank one: with three rows this points at
      // row 2.
      const sel = findCell(row, rowCount - 1, 1);
      return { content: this.label('tables-back'), sel };
    }
    if (rowCount === 2 && complete === 1 && focused.row === 1) {
      return { content: this.label('tables-next-row'), sel: findCell(row, 1, 1) };
    }
    // Two rows are complete and the cursor is not yet in the third, so the bubble stays at the
    // value cell of the row in use.
    if (rowCount === 3 && complete === 2 && focused.row !== 3) {
      return {
        content: headed(this.label('awesome'), this.label('tables-enter')),
        sel: findCell(row, focused.row, 1),
      };
    }
    const empty = findFirstCell(table, isEmpty);
    // Giving no step leaves the last bubble standing.
    if (!empty) return undefined;
    const content =
      empty.column === 1 ? this._askForValue(empty.row) : this.label('tables-fill-row');
    return { content, sel: findCell(row, empty.row, 1) };
  }

  private _askForValue(row: number): string {
    if (row === 3) return this.label('tables-fill-another');
    if (row !== 1) return this.label('tables-fill-row');
    return headed(this.label('tables-fill-cell'), this.label('tables-type-number'));
  }
}

/** The rows below the headers, with the blank one at the end. */
function countRows(table: Table.TableModel): number {
  return table.columnModels[0].cells.length;
}

function isEmpty(table: Table.TableModel, cell: TableCell): boolean {
  return Table.getCellLatex(table, cell) === '';
}

function hasError(table: Table.TableModel, { row, column }: TableCell): boolean {
  // Rows count from 1 and the errors from 0, so row 1 reads entry 0.
  return table.columnModels[column].packedErrors[row - 1] !== undefined;
}

function countCompleteRows(table: Table.TableModel): number {
  // Five rows give [1, 2, 3] and two give [1, 2], so rows past the third never count and a shorter
  // table is never complete.
  const rows = Array.from({ length: Math.min(countRows(table), wantedRows) }, (_, i) => i + 1);
  const isFilled = (cell: TableCell) => !isEmpty(table, cell) && !hasError(table, cell);
  return rows.filter((row) => [0, 1].every((column) => isFilled({ row, column }))).length;
}

/** The first cell of that kind in the first two columns, row by row. */
function findFirstCell(
  table: Table.TableModel,
  matches: (table: Table.TableModel, cell: TableCell) => boolean,
): TableCell | undefined {
  for (let row = 1; row <= countRows(table); row++) {
    for (const column of [0, 1]) {
      if (matches(table, { row, column })) return { row, column };
    }
  }
  return undefined;
}
