/*
 * Checks which rows chooseRows() keeps for a long, short or folded table. Each case builds plain
 * rows, passes them in with a stubbed measuring function, and has describe() turn the result into
 * a short string, so a failure reads as ranges and blanks. The scrolling cases vary only the
 * table's top edge and the focused row.
 */
import { expect, test } from 'vitest';
import type { TableRowModel } from '#graphing-calc/models/table';
import { chooseRows, type Measures } from './visible-rows';

const makeRows = (count: number): TableRowModel[] =>
  Array.from({ length: count }, (_, index) => ({
    type: 'row',
    guid: `g${index}`,
    index,
    cells: [],
  }));

/** Such as "0, 3 blank, 4-9". */
function describe(entries: ReturnType<typeof chooseRows>): string {
  const words: string[] = [];
  // -1 means that no run of rows is open.
  let start = -1;
  for (const [at, entry] of entries.entries()) {
    if (entry.type === 'blank-row') words.push(`${entry.rows} blank`);
    else if (entry.type === 'show-more') words.push('more');
    else {
      const next = entries[at + 1];
      if (start < 0) start = entry.index;
      // The run stays open while the next entry is the row with the following index; a blank, a
      // gap or the end closes it.
      if (next?.type === 'row' && next.index === entry.index + 1) continue;
      words.push(start === entry.index ? `${start}` : `${start}-${entry.index}`);
      start = -1;
    }
  }
  return words.join(', ');
}

/**
 * With top 0 the last row in view is 330 / 33 = 10; with top -1357 the first is (1357 - 37) / 33 =
 * 40.
 */
const measures: Measures = { panelHeight: 330, top: 0, headerHeight: 37, rowHeight: 33 };

test.for<{ scrolled: string; top: number; focusedRow?: number; built: string }>([
  { scrolled: 'at its start', top: 0, built: '0-10, 87 blank, 98, 1 blank' },
  { scrolled: 'further down', top: 200, built: '0-3, 94 blank, 98, 1 blank' },
  { scrolled: 'in its middle', top: -1357, built: '0, 39 blank, 40-51, 46 blank, 98, 1 blank' },
  {
    scrolled: 'away from the focused row',
    top: -1357,
    focusedRow: 7,
    built: '0, 6 blank, 7, 32 blank, 40-51, 46 blank, 98, 1 blank',
  },
  { scrolled: 'at its end', top: -3000, built: '0, 89 blank, 90-99' },
])('of 100 rows, with the table $scrolled, these are built: $built', (example) => {
  const { top, focusedRow, built } = example;
  const chosen = chooseRows(makeRows(100), undefined, focusedRow, () => ({ ...measures, top }));
  expect(describe(chosen)).toBe(built);
});

test('short tables, and those that fit into the panel, are built in full', () => {
  const notMeasured = () => {
    throw new Error('Measuring takes time.');
  };
  expect(describe(chooseRows(makeRows(25), undefined, undefined, notMeasured))).toBe('0-24');
  // Room for 26.1 rows is just more than the 26 given, so no blanks are made.
  const tall = () => ({ ...measures, panelHeight: 26.1 * 33 });
  expect(describe(chooseRows(makeRows(26), undefined, undefined, tall))).toBe('0-25');
  const folded = chooseRows(makeRows(40), { min: 8, max: 35 }, undefined, notMeasured);
  expect(describe(folded)).toBe('0-7, more, 35-39');
});
