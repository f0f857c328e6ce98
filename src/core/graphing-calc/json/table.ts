/** The saved record of a table, and the statement that it hands to the evaluation engine. */
import { stripDefaults as strip } from '#core/lib/default-spec';
import { DragMode } from '#core/lib/dragmode';
import { readSaved, readSavedList } from '#core/lib/read-saved';
import { LineStyle, PointStyle } from '#core/types/styles';
import type { TextPlace } from '../translation/common';

export const COLUMN_DEFAULTS = {
  /** The cells as LaTeX, one a row; an empty cell is an empty text. */
  values: [] as string[],
  dragMode: DragMode.NONE as DragMode,
  hidden: false,
  color: '',
  points: true,
  lines: false,
  pointStyle: PointStyle.POINT as PointStyle,
  lineStyle: LineStyle.SOLID as LineStyle,
  /** The column's header. */
  latex: '',
  colorLatex: '',
  lineOpacity: '',
  lineWidth: '',
  pointSize: '',
  pointOpacity: '',
};
export type FullTableColumnState = typeof COLUMN_DEFAULTS & { id: string };
export type TableColumnState = Partial<typeof COLUMN_DEFAULTS> & { id: string };

const ITEM_DEFAULTS = { folderId: '', secret: false };
export const DEFAULTS = { ...ITEM_DEFAULTS, columns: [] as FullTableColumnState[] };

type Item = { type: 'table'; id: string };
export type FullTableState = Item & typeof DEFAULTS;
export type TableState = Item & Partial<typeof ITEM_DEFAULTS> & { columns?: TableColumnState[] };

export type ParsableTableColumn = FullTableColumnState & { tableId: string };
export type ParsableTable = ReturnType<typeof computeParsableState>;

export const texts: TextPlace[] = [];

/** The full record; it shares the default sub-records, so copy it deeply before a change. */
export function inflateDefaults(state: TableState): FullTableState {
  const columns = readSavedList(state.columns, { ...COLUMN_DEFAULTS, id: '' });
  return { ...state, ...readSaved(state, ITEM_DEFAULTS), columns };
}

export function stripDefaults(record: FullTableState): TableState {
  const columns = record.columns.map((column) => strip(COLUMN_DEFAULTS, column));
  return strip(DEFAULTS, { ...record, columns }) as TableState;
}

export function computeParsableState(record: FullTableState) {
  const columns = record.columns.map(
    (column): ParsableTableColumn => ({ ...column, tableId: record.id }),
  );
  return { type: 'table' as const, id: record.id, columns };
}
