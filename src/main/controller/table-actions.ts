/** Handlers of the actions that edit a table or one of its columns. */
import { DragMode } from '#core/lib/dragmode';
import { setFocusLocation } from '#graphing-calc/models/focus';
import * as List from '#graphing-calc/models/list';
import * as Table from '#graphing-calc/models/table';
import type GraphingController from '#main/controller';
import type { Handlers } from './handlers';
import { keepingRowInView, onItem, onTable } from './item-handlers';
import { setItemHidden } from './item-helpers';

interface ColumnAction {
  tableId: string;
  columnId: string;
}

/** Showing a column shows its folder too, and brings points to a column that has nothing to show. */
function setColumnHidden(
  controller: GraphingController,
  table: Table.TableModel,
  columnId: string,
  hidden: boolean,
) {
  if (!hidden && List.isParentFolderHidden(table)) setItemHidden(controller, table.folderId, false);
  Table.setColumnHidden(table, columnId, hidden);
  if (!hidden && Table.shouldHideColumn(table, columnId)) {
    Table.setColumnPoints(table, columnId, true);
  }
}

/** A new style shows the column. */
const styling = <Action extends ColumnAction>(
  change: (table: Table.TableModel, action: Action) => void,
) =>
  onTable<Action>((table, action, controller) => {
    change(table, action);
    setColumnHidden(controller, table, action.columnId, false);
  });

/** A column without points and lines is hidden. */
const switching = <Action extends ColumnAction>(
  change: (table: Table.TableModel, action: Action) => void,
) =>
  onTable<Action>((table, action, controller) => {
    change(table, action);
    const { columnId } = action;
    setColumnHidden(controller, table, columnId, Table.shouldHideColumn(table, columnId));
  });

export const tableActions = {
  'set-tablecell-latex': keepingRowInView(
    onTable((table, { cell, latex }) => Table.setCellLatex(table, cell, latex)),
  ),
  'table-show-more-rows': onItem('table')((table, _, controller) => {
    const folded = Table.getCollapsedRange(table);
    if (!folded) return;
    List.setSelected(controller.listModel, table);
    Table.setExpanded(table, true);
    const location = { row: folded.min, column: 0 };
    setFocusLocation(controller, { type: 'table', id: table.id, location });
  }),

  'set-tablecolumn-color': onTable((table, { columnId, color }) =>
    Table.setColumnColor(table, columnId, color),
  ),
  'set-tablecolumn-colorlatex': onTable((table, { columnId, colorLatex }) =>
    Table.setColumnColorLatex(table, columnId, colorLatex),
  ),
  'set-tablecolumn-dragmode': onTable((table, { columnId, dragMode }, controller) => {
    Table.setColumnDragMode(table, columnId, dragMode);
    if (dragMode !== DragMode.NONE) setColumnHidden(controller, table, columnId, false);
  }),
  'set-tablecolumn-points': switching((table, { columnId, bool }) =>
    Table.setColumnPoints(table, columnId, bool),
  ),
  'set-tablecolumn-lines': switching((table, { columnId, bool }) =>
    Table.setColumnLines(table, columnId, bool),
  ),
  'set-tablecolumn-linestyle': styling((table, { columnId, lineStyle }) =>
    Table.setColumnLineStyle(table, columnId, lineStyle),
  ),
  'set-tablecolumn-linewidth': styling((table, { columnId, lineWidth }) =>
    Table.setColumnLineWidth(table, columnId, lineWidth),
  ),
  'set-tablecolumn-lineopacity': styling((table, { columnId, lineOpacity }) =>
    Table.setColumnLineOpacity(table, columnId, lineOpacity),
  ),
  'set-tablecolumn-pointsize': styling((table, { columnId, pointSize }) =>
    Table.setColumnPointSize(table, columnId, pointSize),
  ),
  'set-tablecolumn-pointopacity': styling((table, { columnId, pointOpacity }) =>
    Table.setColumnPointOpacity(table, columnId, pointOpacity),
  ),
  'set-tablecolumn-pointstyle': styling((table, { columnId, pointStyle }) =>
    Table.setColumnPointStyle(table, columnId, pointStyle),
  ),
  'toggle-tablecolumn-hidden': onTable((table, { columnId }, controller) => {
    const isHidden = Table.getColumnModel(table, columnId)?.hidden ?? false;
    const isShown = !isHidden && !List.isParentFolderHidden(table);
    setColumnHidden(controller, table, columnId, isShown);
  }),
} satisfies Partial<Handlers>;
