/**
 * What one table of the list holds in memory.
 *
 * `columns` is the store of the cells. Beside it stand models of columns, rows and cells, which
 * give the views something to hold on to. In memory every table ends with a blank column and a
 * blank row for the user to type into; neither is ever saved.
 */
import type {
  FullTableColumnState,
  FullTableState,
  ParsableTable,
} from '#core/graphing-calc/json/table';
import type { PackedMessage } from '#core/lib/worker-i18n';
import type { EvaluationState } from '#core/math/evaluation-state-record';
import type { BranchBoundingBox } from '#core/math/sketch-branch';
import type { AbstractItem, CachedStates } from '../abstract-item';

export interface TableModel
  extends AbstractItem,
    FullTableState,
    CachedStates<FullTableState, ParsableTable> {
  columnModels: TableColumnModel[];
  /** Row 0 is the header row. */
  rowModels: TableRowModel[];
  /**
   * How many rows below the header are the user's. Those behind them show what is computed, and are
   * neither saved nor part of an undo step.
   */
  ownRows: number;
  /** After an undo, rows that only the earlier text needed go with the next answer. */
  resetComputedRows: boolean;
  /** The engine's latest answer. */
  formula?: EvaluationState;
  draggingOnGraphpaper: boolean;
  /** The columns from before a drag of their points, which is one undo step. */
  preTransientState?: Pick<FullTableState, 'columns'>;
  cachedUndoRedoDiffState?: FullTableState;
  /** What the columns that are drawn tell about their graphs. */
  boundingBoxes?: BranchBoundingBox[];
  /** A long table shows all its rows. */
  isExpanded: boolean;
}

/** A column, which is also the cell of its header. */
export interface TableColumnModel extends Omit<FullTableColumnState, 'values'> {
  type: 'header';
  guid: string;
  index: number;
  table: TableModel;
  row: TableRowModel;
  /** The cells below the header. */
  cells: TableCellModel[];
  error?: PackedMessage;
  /** One entry a cell: what is wrong with it, if anything. */
  packedErrors: (PackedMessage | undefined)[];
  /** One entry a cell: its value as LaTeX, or an empty text. */
  computedValues: string[];
  discrete?: boolean;
  /** Computed from other columns, so nobody types into it. */
  disabled?: boolean;
  draggable?: boolean;
  shouldGraph?: boolean;
  boundingBoxes?: BranchBoundingBox[];
}

export interface TableRowModel {
  type: 'row';
  guid: string;
  index: number;
  cells: (TableColumnModel | TableCellModel)[];
}

export interface TableCellModel {
  type: 'cell';
  guid: string;
  row: TableRowModel;
  column: TableColumnModel;
}
