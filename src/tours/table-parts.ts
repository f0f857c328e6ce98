/** Parts of a table's view, as the tours point at them. */

import type { ItemModel } from '#graphing-calc/models/abstract-item';
import type { TableModel } from '#graphing-calc/models/table';
import { describeSelection, rememberSelection, select } from './selection';

/** Row 0 holds the headers; columns count from 0. Out of view, the table stands for its cells. */
export function findCell(table: JQuery, row: number, column: number): JQuery {
  if (table.is('.lmr-shell')) return table;
  const cell = table.find('.lmr-row').eq(row).find('.lmr-cell').eq(column);
  return rememberSelection(
    cell,
    `${describeSelection(table)} .lmr-row:eq(${row}) .lmr-cell:eq(${column})`,
  );
}

/** What opens the options of a column. */
export function findColumnIcon(table: JQuery, column: number): JQuery {
  return select('.lmr-circular-icon', findCell(table, 0, column));
}

export function isColumnMenuOpen(): boolean {
  return select('.lmr-table-column-menu').length > 0;
}

/** In the open menu of a column, after the switch for points. */
export function findLinesSwitch(): JQuery {
  return rememberSelection(
    select('.lmr-table-column-menu .lmr-toggle-switch').eq(1),
    '.lmr-table-column-menu .lmr-toggle-switch:eq(1)',
  );
}

/** An entry of the menu for new items, while that is open. */
export function findNewItemEntry(kind: 'table' | 'expression' | 'folder'): JQuery | undefined {
  const selector = `.lmr-action-new${kind}`;
  const entry = select(selector).filter(':visible');
  return entry.length > 0 ? rememberSelection(entry, selector) : undefined;
}

export function asTable(item: ItemModel | null): TableModel | undefined {
  return item?.type === 'table' ? item : undefined;
}
