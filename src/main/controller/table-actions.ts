/** Handlers of the actions that edit a table or one of its columns. */
import { DragMode } from '#core/lib/dragmode';
import { setItemHidden } from '#graphing-calc/actions/list-operations';
import { moveFocusToItem } from '#graphing-calc/models/focus';
import * as List from '#graphing-calc/models/list';
import * as Table from '#graphing-calc/models/table';
import type GraphingController from '#main/controller';
import type { Handlers } from './handlers';
import { keepingRowInView, onTable } from './item-handlers';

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

/** Hands the value of that name to a setter of the column. */
const taking =
  <Name extends string, Value>(
    name: Name,
    set: (table: Table.TableModel, columnId: string, value: Value) => void,
  ) =>
  (table: Table.TableModel, action: ColumnAction & { [Key in Name]: Value }) =>
    set(table, action.columnId, action[name]);

/** Makes handlers that change how a column is drawn, and then hide or show it. */
const drawing =
  (isHidden: typeof Table.shouldHideColumn) =>
  <Action extends ColumnAction>(
    change: (table: Table.TableModel, action: NoInfer<Action>) => void,
  ) =>
    onTable<Action>((table, action, controller) => {
      change(table, action);
      const { columnId } = action;
      setColumnHidden(controller, table, columnId, isHidden(table, columnId));
    });

/** A new style shows the column. */
const styling = drawing(() => false);
/** A column without points and lines is hidden. */
const switching = drawing(Table.shouldHideColumn);

export const tableActions = {
  'set-tablecell-latex': keepingRowInView(
    onTable((table, { cell, latex }) => Table.setCellLatex(table, cell, latex)),
  ),
  'table-show-more-rows': onTable((table, _, controller) => {
    const folded = Table.getCollapsedRange(table);
    if (!folded) return;
    List.setSelected(controller.listModel, table);
    Table.setExpanded(table, true);
    moveFocusToItem(controller, table.id, { location: 'cell', row: folded.min, column: 0 });
  }),

  'set-tablecolumn-color': onTable(taking('color', Table.setColumnColor)),
  'set-tablecolumn-colorlatex': onTable(taking('colorLatex', Table.setColumnColorLatex)),
  'set-tablecolumn-dragmode': onTable((table, { columnId, dragMode }, controller) => {
    Table.setColumnDragMode(table, columnId, dragMode);
    if (dragMode !== DragMode.NONE) setColumnHidden(controller, table, columnId, false);
  }),
  'set-tablecolumn-points': switching(taking('bool', Table.setColumnPoints)),
  'set-tablecolumn-lines': switching(taking('bool', Table.setColumnLines)),
  'set-tablecolumn-linestyle': styling(taking('lineStyle', Table.setColumnLineStyle)),
  'set-tablecolumn-linewidth': styling(taking('lineWidth', Table.setColumnLineWidth)),
  'set-tablecolumn-lineopacity': styling(taking('lineOpacity', Table.setColumnLineOpacity)),
  'set-tablecolumn-pointsize': styling(taking('pointSize', Table.setColumnPointSize)),
  'set-tablecolumn-pointopacity': styling(taking('pointOpacity', Table.setColumnPointOpacity)),
  'set-tablecolumn-pointstyle': styling(taking('pointStyle', Table.setColumnPointStyle)),
  'toggle-tablecolumn-hidden': onTable((table, { columnId }, controller) => {
    const isHidden = Table.getColumnModel(table, columnId)?.hidden ?? false;
    const isShown = !isHidden && !List.isParentFolderHidden(table);
    setColumnHidden(controller, table, columnId, isShown);
  }),
} satisfies Partial<Handlers>;
