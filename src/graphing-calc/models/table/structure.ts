/**
 * The columns, rows and cells of a table in memory.
 *
 * Data row r stands at position r - 1 of every column's cells and values; row 0 is the header row,
 * whose cells are the column models. The values of a column are replaced, never edited in place, so
 * that the saved forms may share them.
 */
import {
  COLUMN_DEFAULTS,
  type FullTableColumnState,
  type TableColumnState,
} from '#core/graphing-calc/json/table';
import { clamp } from '#core/lib/clamp';
import isValidColor from '#core/lib/validate-color';
import type { TableCell } from '../focus';
import type { TableCellModel, TableColumnModel, TableModel, TableRowModel } from './record';

let guidCounter = 0;

export function getGUID(): string {
  return `table_guid_${guidCounter++}`;
}

const blanks = (count: number): string[] => new Array(count).fill('');

/** A copy of the list with entries added at a position, and others taken out there. */
function splice<T>(list: readonly T[], position: number, added: readonly T[], removed = 0): T[] {
  return [...list.slice(0, position), ...added, ...list.slice(position + removed)];
}

function renumber(models: { index: number }[]) {
  for (const [index, model] of models.entries()) model.index = index;
}

function countDataRows(table: TableModel): number {
  return table.columns[0]?.values.length ?? 0;
}

/** A copy of saved columns, with the blank column and the blank row that every table ends with. */
export function addBlankRowAndColumn(
  columns: readonly FullTableColumnState[],
  newColumnId: string,
): FullTableColumnState[] {
  const length = Math.max(0, ...columns.map((column) => column.values.length));
  const blank = { ...COLUMN_DEFAULTS, id: newColumnId };
  return [...columns, blank].map((column) => {
    const missing = length + 1 - column.values.length;
    return { ...column, values: [...column.values, ...blanks(missing)] };
  });
}

/**
 * The saved form of a table's columns: those of the user, with the user's rows. A column that did not
 * change gives the same record again.
 */
export function stripBlankRowAndColumn(
  columns: readonly FullTableColumnState[],
  ownRows: number,
): FullTableColumnState[] {
  return columns.slice(0, -1).map((column) => {
    const known = savedForms.get(column);
    if (known?.values.length === ownRows) return known;
    const saved = { ...column, values: column.values.slice(0, ownRows) };
    savedForms.set(column, saved);
    return saved;
  });
}

const savedForms = new WeakMap<FullTableColumnState, FullTableColumnState>();

/** Makes all models anew. */
export function buildEntireColumnStructure(table: TableModel) {
  const header = makeRow(0);
  table.columnModels = table.columns.map((column, index) => makeColumn(table, index, column));
  header.cells = [...table.columnModels];
  for (const column of table.columnModels) column.row = header;
  const rows = blanks(countDataRows(table)).map((_, position) => {
    const row = makeRow(position + 1);
    row.cells = table.columnModels.map((column) => column.cells[position]);
    for (const cell of row.cells) cell.row = row;
    return row;
  });
  table.rowModels = [header, ...rows];
}

export function makeColumn(
  table: TableModel,
  index: number,
  state: FullTableColumnState,
): TableColumnModel {
  const { values, ...fields } = state;
  const column = {
    ...fields,
    color: isValidColor(state.color) ? state.color : table.controller.getNextColor(),
    type: 'header',
    guid: getGUID(),
    index,
    table,
    // The first column gives the others their x values and has no graph of its own.
    hidden: index === 0 || state.hidden,
    packedErrors: [],
    computedValues: [],
  } as Omit<TableColumnModel, 'row' | 'cells'> as TableColumnModel;
  column.cells = values.map(() => makeCell(column));
  return column;
}

/** The caller gives the row its cells. */
export function makeRow(index: number): TableRowModel {
  return { type: 'row', guid: getGUID(), index, cells: [] };
}

/** The caller places the cell in its row. */
export function makeCell(column: TableColumnModel): TableCellModel {
  return { type: 'cell', guid: getGUID(), column } as TableCellModel;
}

/** Inserts blank rows after row `position`. Those behind the last row only make room. */
export function insertBlankRow(table: TableModel, position: number, count = 1) {
  if (position < countDataRows(table)) table.ownRows = Math.max(table.ownRows, position) + count;
  const rows = blanks(count).map(() => makeRow(0));
  for (const [index, column] of table.columnModels.entries()) {
    const cells = rows.map((row) => {
      const cell = makeCell(column);
      cell.row = row;
      row.cells.push(cell);
      return cell;
    });
    column.cells = splice(column.cells, position, cells);
    const state = table.columns[index];
    state.values = splice(state.values, position, blanks(count));
  }
  table.rowModels = splice(table.rowModels, position + 1, rows);
  renumber(table.rowModels);
}

/** Removes row `position + 1`, or several from there on. */
export function removeRow(table: TableModel, position: number, count = 1) {
  // The first row after the folded ones would vanish among them.
  if (getCollapsedRange(table)?.max === position + 1) table.isExpanded = true;
  table.ownRows -= clamp(table.ownRows - position, 0, count);
  for (const [index, column] of table.columnModels.entries()) {
    column.cells = splice(column.cells, position, [], count);
    const state = table.columns[index];
    state.values = splice(state.values, position, [], count);
  }
  table.rowModels = splice(table.rowModels, position + 1, [], count);
  renumber(table.rowModels);
}

/** Adds or removes rows of the user at the end. */
export function setOwnRows(table: TableModel, count: number) {
  const missing = count - table.ownRows;
  if (missing > 0) insertBlankRow(table, table.ownRows, missing);
  if (missing < 0) removeRow(table, count, -missing);
}

export function insertBlankColumn(table: TableModel, index: number, fields: TableColumnState) {
  const state = { ...COLUMN_DEFAULTS, ...fields, values: blanks(countDataRows(table)) };
  const column = makeColumn(table, index, state);
  table.columns = splice(table.columns, index, [state]);
  table.columnModels = splice(table.columnModels, index, [column]);
  renumber(table.columnModels);
  for (const row of table.rowModels) {
    const cell = row.index === 0 ? column : column.cells[row.index - 1];
    cell.row = row;
    row.cells = splice(row.cells, index, [cell]);
  }
}

export function removeColumn(table: TableModel, index: number) {
  table.columns = splice(table.columns, index, [], 1);
  table.columnModels = splice(table.columnModels, index, [], 1);
  renumber(table.columnModels);
  for (const row of table.rowModels) row.cells = splice(row.cells, index, [], 1);
}

export function doesCellExist(table: TableModel, { row, column }: TableCell): boolean {
  return row < table.rowModels.length && column < table.columnModels.length;
}

/** What a cell below the headers shows: what the user typed, or what is computed for it. */
export function getCellLatex(table: TableModel, { row, column }: TableCell): string {
  const { disabled, computedValues } = table.columnModels[column];
  const values = disabled ? computedValues : table.columns[column]?.values;
  return values?.[row - 1] ?? '';
}

/** Typing into the blank column or the blank row adds the next one. */
export function setCellLatex(table: TableModel, location: TableCell, latex: string) {
  if (!doesCellExist(table, location)) return;
  const { row, column } = location;
  if (row === 0) {
    table.columnModels[column].latex = latex;
    if (column === table.columnModels.length - 1) appendBlankColumn(table);
    return;
  }
  const state = table.columns[column];
  state.values = splice(state.values, row - 1, [latex], 1);
  if (latex === '') return;
  table.ownRows = Math.max(table.ownRows, row);
  if (row === table.rowModels.length - 1) insertBlankRow(table, row);
}

function appendBlankColumn(table: TableModel) {
  const { controller } = table;
  const fields = { id: controller.generateId(), latex: '', color: controller.getNextColor() };
  insertBlankColumn(table, table.columnModels.length, fields);
}

/** The rows that a long table folds away: from `min` up to, not including, `max`. */
export function getCollapsedRange(table: TableModel): { min: number; max: number } | undefined {
  const count = table.rowModels.length;
  return table.isExpanded || count < 30 ? undefined : { min: 8, max: count - 5 };
}

export function setExpanded(table: TableModel, isExpanded: boolean) {
  table.isExpanded = isExpanded;
}
