/**
 * Chooses the rows of a table that are built. Of a long table these are the rows in view; boxes of
 * the same height stand for the others, so that the list keeps its length while it scrolls.
 */
import type { TableRowModel } from '#graphing-calc/models/table';

/** Shorter tables are always built in full. */
const LONGEST_FULL_TABLE = 25;

/** Stands for the middle of a table that is folded. */
export interface ShowMoreEntry {
  type: 'show-more';
  guid: 'show-more';
}

/** Stands for some rows out of view. */
export interface BlankEntry {
  type: 'blank-row';
  /** Of the first of the rows. */
  guid: string;
  rows: number;
}

export type RowEntry = TableRowModel | ShowMoreEntry | BlankEntry;

/** In pixels. */
export interface Measures {
  /** Of the panel that scrolls the list. */
  panelHeight: number;
  /** Where the table begins, below the upper edge of the panel. */
  top: number;
  headerHeight: number;
  rowHeight: number;
}

export function chooseRows(
  rows: readonly TableRowModel[],
  folded: { min: number; max: number } | undefined,
  focusedRow: number | undefined,
  /** Only called for long tables: it makes the browser work out the layout. */
  measure: () => Measures,
): readonly RowEntry[] {
  if (rows.length <= LONGEST_FULL_TABLE) return rows;
  if (folded) {
    const showMore: ShowMoreEntry = { type: 'show-more', guid: 'show-more' };
    return [...rows.slice(0, folded.min), showMore, ...rows.slice(folded.max)];
  }
  const { panelHeight, top, headerHeight, rowHeight } = measure();
  if (panelHeight / rowHeight > rows.length) return rows;
  const first = (-top - headerHeight) / rowHeight;
  const last = (panelHeight - top) / rowHeight;
  const isBuilt = (index: number) =>
    index === 0 ||
    index === rows.length - 2 ||
    index === focusedRow ||
    (first <= index && index <= last);

  const entries: RowEntry[] = [];
  let blank: BlankEntry | undefined;
  for (const row of rows) {
    if (isBuilt(row.index)) {
      entries.push(row);
      blank = undefined;
    } else if (blank) {
      blank.rows++;
    } else {
      blank = { type: 'blank-row', guid: row.guid, rows: 1 };
      entries.push(blank);
    }
  }
  return entries;
}
