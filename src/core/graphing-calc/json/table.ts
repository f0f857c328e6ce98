/** The saved record of a table, and the statement that it hands to the evaluation engine. */
import { stripDefaults as strip } from '#core/lib/default-spec';
import { DragMode } from '#core/lib/dragmode';
import { readSaved, readSavedList } from '#core/lib/read-saved';
import { LineStyle, PointStyle } from '#core/types/styles';
import type { TextPlace } from '../translation/common';

export interface TableColumnProps {
  /** The cells as LaTeX, one a row; an empty cell is an empty text. */
  values: string[];
  dragMode: DragMode;
  hidden: boolean;
  color: string;
  points: boolean;
  lines: boolean;
  pointStyle: PointStyle;
  lineStyle: LineStyle;
  /** The column's header. */
  latex: string;
  colorLatex: string;
  lineOpacity: string;
  lineWidth: string;
  pointSize: string;
  pointOpacity: string;
}
export interface FullTableColumnState extends TableColumnProps {
  id: string;
}
export interface TableColumnState extends Partial<TableColumnProps> {
  id: string;
}

export interface FullTableState {
  type: 'table';
  id: string;
  folderId: string;
  columns: FullTableColumnState[];
  secret: boolean;
}
export interface TableState {
  type: 'table';
  id: string;
  folderId?: string;
  columns?: TableColumnState[];
  secret?: boolean;
}

export interface ParsableTableColumn extends FullTableColumnState {
  tableId: string;
}
export interface ParsableTable {
  type: 'table';
  id: string;
  columns: ParsableTableColumn[];
  /** The position in the list, set by the model. */
  index?: number;
}

export const COLUMN_DEFAULTS: TableColumnProps = {
  values: [],
  dragMode: DragMode.NONE,
  hidden: false,
  color: '',
  points: true,
  lines: false,
  pointStyle: PointStyle.POINT,
  lineStyle: LineStyle.SOLID,
  latex: '',
  colorLatex: '',
  lineOpacity: '',
  lineWidth: '',
  pointSize: '',
  pointOpacity: '',
};

const ITEM_DEFAULTS = { folderId: '', secret: false };

export const DEFAULTS: Pick<FullTableState, 'folderId' | 'columns' | 'secret'> = {
  ...ITEM_DEFAULTS,
  columns: [],
};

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

export function computeParsableState(record: FullTableState): ParsableTable {
  const columns = record.columns.map((column) => ({ ...column, tableId: record.id }));
  return { type: 'table', id: record.id, columns };
}
