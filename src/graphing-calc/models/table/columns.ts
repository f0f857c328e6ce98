/** The styles of single columns, named by their ids. An unknown id changes nothing. */
import { DragMode } from '#core/lib/dragmode';
import isValidColor from '#core/lib/validate-color';
import type { ColumnData } from '#core/math/evaluation-state-record';
import type { BranchBoundingBox } from '#core/math/sketch-branch';
import type { TableColumnModel, TableModel } from './record';

/**
 * Hands back the live model, so what a setter writes to it changes the table directly. It is
 * undefined for an unknown id, so callers check before they write.
 */
export function getColumnModel(table: TableModel, columnId: string): TableColumnModel | undefined {
  return table.columnModels.find((column) => column.id === columnId);
}

/** A setter that only stores its value. */
const assign =
  <K extends keyof TableColumnModel>(field: K) =>
  (table: TableModel, columnId: string, value: TableColumnModel[K]) => {
    const column = getColumnModel(table, columnId);
    // `K` ties the type of `value` to the chosen field: `assign('lines')` takes no number where
    // the model wants a boolean.
    if (column) column[field] = value;
  };

export const setColumnPointStyle = assign('pointStyle');
export const setColumnLines = assign('lines');
export const setColumnLineStyle = assign('lineStyle');
export const setColumnLineWidth = assign('lineWidth');
export const setColumnLineOpacity = assign('lineOpacity');
export const setColumnPointSize = assign('pointSize');
export const setColumnPointOpacity = assign('pointOpacity');
/**
 * Unlike `setColumnColor`, this leaves the other colour field alone: `color` keeps its value
 * beneath the computed one.
 */
export const setColumnColorLatex = assign('colorLatex');

/** Only points that are drawn can be dragged. */
export function setColumnPoints(table: TableModel, columnId: string, points: boolean) {
  const column = getColumnModel(table, columnId);
  if (!column) return;
  column.points = points;
  // Switching the points on again does not bring the former drag mode back; it stays NONE until
  // `setColumnDragMode` sets another.
  if (!points) column.dragMode = DragMode.NONE;
}

export function setColumnDragMode(table: TableModel, columnId: string, dragMode: DragMode) {
  const column = getColumnModel(table, columnId);
  if (!column) return;
  column.dragMode = dragMode;
  // The same rule from the other side: a mode that drags needs points, so they are switched on.
  // NONE leaves them as they are.
  if (dragMode !== DragMode.NONE) column.points = true;
}

/** A fixed colour replaces a computed one. */
export function setColumnColor(table: TableModel, columnId: string, color: string) {
  const column = getColumnModel(table, columnId);
  // An invalid colour leaves both fields untouched, so a computed colour survives a bad input.
  if (!column || !isValidColor(color)) return;
  column.color = color;
  column.colorLatex = '';
}

export function setColumnHidden(table: TableModel, columnId: string, hidden: boolean) {
  const column = getColumnModel(table, columnId);
  if (!column) return;
  column.hidden = hidden;
  // The flag must be set before this call, since the merge filters by it. The column keeps its own
  // boxes and merely stops adding them to the table's.
  if (hidden) mergeBoundingBoxes(table);
}

export function shouldHideColumn(table: TableModel, columnId: string): boolean {
  const column = getColumnModel(table, columnId);
  // An unknown id gives true, because both fields then read as undefined.
  return !column?.points && !column?.lines;
}

export function setColumnBoundingBoxes(
  table: TableModel,
  columnId: string,
  boxes: BranchBoundingBox[],
) {
  const column = getColumnModel(table, columnId);
  if (!column) return;
  column.boundingBoxes = boxes;
  // Boxes given to a hidden column are stored too, but the merge leaves them out of the table's
  // list.
  mergeBoundingBoxes(table);
}

/** The table shows the boxes of its columns that are drawn. */
export function mergeBoundingBoxes(table: TableModel) {
  const shown = table.columnModels.filter((column) => !column.hidden);
  table.boundingBoxes = shown.flatMap((column) => column.boundingBoxes ?? []);
}

function getColumnData(column: TableColumnModel): ColumnData | undefined {
  // The engine's data is matched by position, not by id, so `index` must agree with the order of
  // columns in the latest answer. Before the first answer this is undefined.
  return column.table.formula?.column_data?.[column.index];
}

/**
 * Derived from the keys of `ColumnData`, so a misspelt field fails to compile.
 */
type ValidityField = Extract<keyof ColumnData, `${string}_valid`>;

/** Whether the engine accepted a style that the user typed. */
export function isDynamicPropValid(column: TableColumnModel, field: ValidityField): boolean {
  // Without data from the engine the answer is false: a style not yet evaluated counts as not
  // valid.
  return getColumnData(column)?.[field] ?? false;
}

const isValid = (field: ValidityField) => (column: TableColumnModel) =>
  isDynamicPropValid(column, field);

export const isColorLatexValid = isValid('color_latex_valid');
export const isLineOpacityValid = isValid('line_opacity_valid');
export const isLineWidthValid = isValid('line_width_valid');
export const isPointSizeValid = isValid('point_size_valid');
export const isPointOpacityValid = isValid('point_opacity_valid');

export function getColorLatexValue(column: TableColumnModel): string | string[] | undefined {
  return getColumnData(column)?.color_latex_value;
}
