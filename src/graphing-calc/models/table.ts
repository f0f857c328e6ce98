/** A table of the list: columns of LaTeX cells under headers such as x_{1}. */
import {
  computeParsableState,
  type FullTableColumnState,
  type FullTableState,
  inflateDefaults,
  stripDefaults,
  type TableState,
} from '#core/graphing-calc/json/table';
import { truncatedLatexLabel } from '#core/lib/label';
import type { ColumnData, EvaluationState } from '#core/math/evaluation-state-record';
import {
  DEFAULTS,
  keepUnchanged,
  keepUnchangedList,
  type LatexVisitor,
  restoreFields,
  updateIsHiddenFromUI,
} from './abstract-item';
import type { FocusPlace, ItemLocation, TableCell } from './focus/controls';
import { isParentFolderHidden } from './list/visibility';
import type { ModelController } from './model-controller';
import type { TableModel } from './table/record';
import {
  addBlankRowAndColumn,
  buildEntireColumnStructure,
  getCollapsedRange,
  insertBlankRow,
  removeRow,
  setExpanded,
  setOwnRows,
  stripBlankRowAndColumn,
} from './table/structure';

export * from './table/columns';
export * from './table/new-table';
export type * from './table/record';
export * from './table/structure';

export const typedAs = 'table';

export function getMainControl(
  { id, rowModels }: TableModel,
  isEdited: boolean,
  where?: FocusPlace,
): ItemLocation {
  // While the list is edited, the cells take no focus.
  if (where === 'container' || isEdited) return { type: 'table-container', id };
  if (typeof where === 'object') {
    return { type: 'table', id, location: { row: where.row, column: where.column } };
  }
  const row = where === 'start' ? 0 : where === 'end' ? rowModels.length - 1 : 1;
  return { type: 'table', id, location: { row, column: 0 } };
}

export function initModel(state: TableState, controller: ModelController): TableModel {
  const { folderId, secret, columns } = inflateDefaults(state);
  for (const column of columns) column.id ||= controller.generateId();
  const shown = addBlankRowAndColumn(columns, controller.generateId());
  const table: TableModel = {
    type: 'table',
    id: String(state.id),
    ...DEFAULTS(controller),
    folderId,
    secret,
    columns: shown,
    columnModels: [],
    rowModels: [],
    ownRows: shown[0].values.length - 1,
    resetComputedRows: false,
    draggingOnGraphpaper: false,
    isExpanded: false,
  };
  buildEntireColumnStructure(table);
  return table;
}

export function onControllerUpdate(table: TableModel) {
  if (!table.draggingOnGraphpaper) table.preTransientState = undefined;
  else if (!table.preTransientState) {
    // The cached form still is the one from before this action.
    table.preTransientState = { columns: table.cachedUndoRedoFullState!.columns };
  }
  updateIsHiddenFromUI(table);
  const isFolderHidden = isParentFolderHidden(table);
  for (const column of table.columnModels) column.shouldGraph = !isFolderHidden && !column.hidden;
  // A quick Tab key must not lead there before the engine has answered.
  table.columnModels.at(-1)!.disabled = true;
  updateCachedViewState(table);
  updateCachedUndoRedoState(table);
  updateCachedParsableState(table);
}

export function getColumnState(table: TableModel, index: number): FullTableColumnState {
  const column = table.columnModels[index];
  return {
    values: table.columns[index].values,
    dragMode: column.dragMode,
    hidden: column.hidden,
    id: column.id,
    color: column.color,
    points: column.points,
    lines: column.lines,
    pointStyle: column.pointStyle,
    lineStyle: column.lineStyle,
    latex: column.latex,
    colorLatex: column.colorLatex,
    lineOpacity: column.lineOpacity,
    lineWidth: column.lineWidth,
    pointSize: column.pointSize,
    pointOpacity: column.pointOpacity,
  };
}

export function updateCachedViewState(table: TableModel) {
  const { id, type, folderId, secret, cachedViewState: earlier } = table;
  const columns = table.columnModels.map((_, index) => getColumnState(table, index));
  const state = {
    id,
    type,
    folderId,
    columns: keepUnchangedList(earlier?.columns, columns),
    secret,
  };
  table.cachedViewState = keepUnchanged(earlier, state);
}

/** A drag of points is one step: until it ends, the columns from before it stand for it. */
export function updateCachedUndoRedoState(table: TableModel) {
  const { cachedViewState, cachedUndoRedoFullState: earlier, preTransientState } = table;
  const columns = stripBlankRowAndColumn(cachedViewState!.columns, table.ownRows);
  const saved = { ...cachedViewState!, columns: keepUnchangedList(earlier?.columns, columns) };
  table.cachedUndoRedoFullState = keepUnchanged(earlier, saved);
  table.cachedUndoRedoDiffState = preTransientState
    ? { ...saved, ...preTransientState }
    : table.cachedUndoRedoFullState;
}

/** The engine gets the blank row and the blank column too, to tell what would be computed there. */
export function updateCachedParsableState(table: TableModel) {
  const earlier = table.cachedParsableState;
  const state = computeParsableState(table.cachedViewState!);
  const columns = state.columns.map((column, index) => ({
    ...column,
    hidden: !table.columnModels[index].shouldGraph,
  }));
  state.columns = keepUnchangedList(earlier?.columns, columns);
  table.cachedParsableState = keepUnchanged(earlier, state);
}

export function onFormulaUpdate(table: TableModel, formula: EvaluationState) {
  table.formula = formula;
  const columns = formula.column_data ?? [];
  const listed = columns.filter((column) => !column.constant);
  showRows(table, Math.max(table.ownRows, ...listed.map((column) => column.values.length)));
  for (const [index, data] of columns.slice(0, table.columnModels.length).entries()) {
    setColumnComputedValues(table, index, data);
  }
  table.columnModels.at(-1)!.error = undefined;
}

/** Makes room for so many values. The blank row below them stays hidden until the table is selected. */
function showRows(table: TableModel, count: number) {
  const rows = table.rowModels.length - 1;
  // The next key of the user must not be lost.
  const needed = Math.max(count + 1, getSelectedCell(table)?.row ?? 0);
  if (needed > rows) insertBlankRow(table, rows, needed - rows);
  else if (table.resetComputedRows) removeRow(table, needed, rows - needed);
  table.resetComputedRows = false;
}

export function setColumnComputedValues(table: TableModel, index: number, data: ColumnData) {
  const column = table.columnModels[index];
  column.error = data.error;
  column.discrete = data.discrete;
  // Below a heading that means nothing, such as a word, stand the values of the user.
  column.disabled = data.dependent && !data.error;
  column.draggable = !data.error && !data.dependent;
  column.computedValues = data.values.map((value, row) => {
    const isMissing = typeof value !== 'number' || (Number.isNaN(value) && hasGap(table, row));
    return isMissing ? '' : formatValueForDisplay(value);
  });
  column.packedErrors = data.values.map((value) => (typeof value === 'object' ? value : undefined));
}

/** Whether a cell of the row waits for a value: what is computed from it is not there yet, and no failure. */
function hasGap({ columns, formula }: TableModel, row: number): boolean {
  const isEmpty = ({ dependent, constant, values }: ColumnData, index: number) =>
    !dependent && !constant && row < values.length && !columns[index]?.values[row]?.trim();
  return formula?.column_data?.some(isEmpty) ?? false;
}

export function formatValueForDisplay(value: number): string {
  if (!Number.isFinite(value)) return '\\mathrm{undefined}';
  return truncatedLatexLabel(value, { digits: 8, bigCutoff: 1e6, smallCutoff: 0.001 });
}

export function getState(table: TableModel, options: { stripDefaults: boolean }): TableState {
  const state = table.cachedUndoRedoFullState!;
  return options.stripDefaults ? stripDefaults(state) : state;
}

/** As long as the columns are the same ones, all models stay, and so the mounted cells with the focus. */
export function restoreState(table: TableModel, state: FullTableState) {
  table.resetComputedRows = true;
  if (state === table.cachedUndoRedoFullState) return;
  restoreFields(table, state, ['folderId', 'secret']);
  // In memory there is a blank column more.
  const isSameShape =
    table.columns.length === state.columns.length + 1 &&
    state.columns.every(({ id }, index) => id === table.columns[index].id);
  if (!isSameShape) {
    table.columns = addBlankRowAndColumn(state.columns, table.controller.generateId());
    table.ownRows = table.columns[0].values.length - 1;
    buildEntireColumnStructure(table);
    return;
  }
  setOwnRows(table, state.columns[0]?.values.length ?? 0);
  for (const [index, { id, values, ...styles }] of state.columns.entries()) {
    const column = table.columns[index];
    column.values = column.values.map((_, row) => values[row] ?? '');
    Object.assign(table.columnModels[index], styles);
  }
}

/** The cell of this table that has the focus. */
export function getSelectedCell(table: TableModel): TableCell | undefined {
  const focus = table.controller.getFocusLocation();
  return focus?.type === 'table' && focus.id === table.id ? focus.location : undefined;
}

/** A focused cell must not be folded away, and a short table does not fold when it grows. */
export function updateIsCollapsedByFocusLocation(table: TableModel) {
  const cell = getSelectedCell(table);
  if (!cell) return;
  const folded = getCollapsedRange(table);
  if (!folded || (cell.row >= folded.min && cell.row < folded.max)) setExpanded(table, true);
}

export function setIsDraggingOnGrapher(table: TableModel, isDragging: boolean) {
  table.draggingOnGraphpaper = isDragging;
}

export function eachLatex(table: TableModel, visit: LatexVisitor) {
  for (const [index, column] of table.columnModels.entries()) {
    visit(column.latex, 'tableHeader');
    for (const value of table.columns[index].values) if (value) visit(value, 'tableCellValue');
  }
}
