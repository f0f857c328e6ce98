/*
 * Tests the table model through a test controller: typing, inserting and removing, undo, drags,
 * engine answers, folding and the effect of a folder. Most tests start from a few columns, change
 * the table and compare its saved form with what it holds in memory, where a blank row and a blank
 * column are added. `controller.act` wraps a change whose cached forms are read afterwards, while
 * `controller.answer` plays the engine. `expectWhole` checks that rows and columns still refer to
 * the same cells.
 */
import { expect, test } from 'vitest';
import type { TableState } from '#core/graphing-calc/json/table';
import type { ColumnData } from '#core/math/evaluation-state-record';
import * as Table from './table';
import { TestController } from './test-controller';

const x = (values: string[]) => ({ id: '2', latex: 'x_{1}', values });
const y = (values: string[]) => ({ id: '3', latex: 'y_{1}', values });

function start(columns?: TableState['columns'], more: Partial<TableState> = {}) {
  const controller = new TestController([{ type: 'table', id: '1', columns, ...more }]);
  return { controller, table: controller.get('table', '1') };
}
const values = (table: Table.TableModel) => table.columns.map((column) => column.values);
/**
 * Row 0 is the header, so row 1 is the first value. Rows are typed in order, because typing into
 * the blank row is what creates the next one.
 */
const type = (table: Table.TableModel, rows: number[]) => {
  for (const row of rows) Table.setCellLatex(table, { row, column: 0 }, '7');
};

/** Every row must hold the cells of every column, and point back to them. */
function expectWhole(table: Table.TableModel) {
  // `rowModels` counts the header, while `values` and `column.cells` do not; hence the one less
  // here and the `r - 1` below.
  const rows = table.rowModels.length - 1;
  // The column models themselves are the cells of the header row.
  expect(table.rowModels[0].cells).toEqual(table.columnModels);
  for (const [c, column] of table.columnModels.entries()) {
    expect([column.index, column.cells.length, table.columns[c].values.length]).toEqual([
      c,
      rows,
      rows,
    ]);
    for (const [r, row] of table.rowModels.entries()) {
      expect([row.index, row.cells.length]).toEqual([r, table.columnModels.length]);
      // Identity, not equality: a cell reached by its row and by its column must be one object, or
      // an edit would show in one of them only.
      if (r > 0) expect(row.cells[c]).toBe(column.cells[r - 1]);
      expect(row.cells[c].row).toBe(row);
    }
  }
}

test('the blank row and the blank column exist in memory only', () => {
  const { controller, table } = start([x(['1', '2']), y(['3'])]);
  expect(values(table)).toEqual([
    ['1', '2', ''],
    ['3', '', ''],
    ['', '', ''],
  ]);
  expectWhole(table);
  const saved = () => Table.getState(table, { stripDefaults: true }).columns;
  // The shorter column is padded to the height of the longest, so '3' is saved with an empty cell
  // below it.
  expect(saved()).toMatchObject([x(['1', '2']), y(['3', ''])]);
  expect(table.cachedParsableState?.columns.map((column) => column.values.length)).toEqual([
    3, 3, 3,
  ]);

  const set = (row: number, column: number, latex: string) =>
    controller.act(table, () => Table.setCellLatex(table, { row, column }, latex));
  set(1, 0, '5');
  // An empty text in the blank row is no entry, so the table must not grow: it keeps the header,
  // two values and the blank row.
  set(3, 1, '');
  expect([table.rowModels.length, table.columnModels.length]).toEqual([4, 3]);
  // The blank row becomes a real one and a new blank row follows, so four row models become five.
  // The header typed next does the same for columns, three to four.
  set(3, 1, '6');
  set(0, 2, 'z_{1}');
  expect([table.rowModels.length, table.columnModels.length]).toEqual([5, 4]);
  expectWhole(table);
  expect(saved()).toMatchObject([
    x(['5', '2', '']),
    y(['3', '', '6']),
    { latex: 'z_{1}', values: ['', '', ''] },
  ]);
});

test('rows and columns come and go anywhere', () => {
  const { table } = start([x(['1', '2']), y(['3', '4'])]);
  // These functions count values from 0 without the header, unlike `setCellLatex`. The first
  // column goes from 1, 2 to 1, two blanks, 2; removing row 0 then takes the 1 away.
  Table.insertBlankRow(table, 1, 2);
  Table.insertBlankColumn(table, 1, { id: '9' });
  expectWhole(table);
  Table.removeRow(table, 0);
  Table.removeColumn(table, 2);
  expectWhole(table);
  expect(values(table)).toEqual([
    ['', '', '2', ''],
    ['', '', '', ''],
    ['', '', '', ''],
  ]);
});

// `isKept` tells whether the cell models outlive the undo. They do while the column ids match;
// with a column gone, `restoreState` builds the whole structure anew.
test.for<[string, (table: Table.TableModel) => void, isKept: boolean]>([
  ['two cells', (table) => type(table, [1, 2]), true],
  ['a header', (table) => Table.setCellLatex(table, { row: 0, column: 1 }, 'b'), true],
  ['a style', (table) => Table.setColumnColor(table, '3', '#123456'), true],
  ['new rows', (table) => type(table, [3, 4]), true],
  ['removed rows', (table) => Table.removeRow(table, 1, 1), true],
  ['a column', (table) => Table.removeColumn(table, 1), false],
])('undoing a change of %s brings the table back', ([, change, isKept]) => {
  const { controller, table } = start([x(['1', '2']), y(['3', '4'])]);
  const saved = table.cachedUndoRedoFullState!;
  const cell = table.columnModels[0].cells[0];
  controller.act(table, change);
  // Makes sure that the change did something, else the undo below would pass without any work.
  expect(table.cachedUndoRedoDiffState).not.toEqual(saved);
  controller.act(table, () => Table.restoreState(table, saved));
  expect(table.cachedUndoRedoDiffState).toEqual(saved);
  expect(table.columnModels[0].cells[0] === cell).toBe(isKept);
  expectWhole(table);
});

test('a drag of points is one undo step', () => {
  const { controller, table } = start([x(['1']), y(['3'])]);
  const before = table.cachedUndoRedoDiffState;
  controller.act(table, () => Table.setIsDraggingOnGrapher(table, true));
  controller.act(table, () => Table.setCellLatex(table, { row: 1, column: 1 }, '4'));
  // The cell already holds 4, but until the drag ends the diff state shows the columns from before
  // it.
  expect(table.cachedUndoRedoDiffState).toEqual(before);
  controller.act(table, () => Table.setIsDraggingOnGrapher(table, false));
  expect(table.cachedUndoRedoDiffState).toMatchObject({ columns: [x(['1']), y(['4'])] });
});

test('the table grows to show all values that the engine computed', () => {
  const { controller, table } = start([x(['1', '2']), { id: '3', latex: 'L' }]);
  const column = (data: Partial<ColumnData>): ColumnData => ({
    dependent: false,
    discrete: true,
    values: [],
    ...data,
  });
  const error = { key: 'wrong' };
  // The constant column does not count for the height, so its seven values add no rows. The
  // dependent one has five, which makes five the number of values shown.
  controller.answer('1', {
    column_data: [
      column({ values: [1, 2] }),
      column({ dependent: true, values: [0.5, error, Number.NaN, 4, 5] }),
      column({ constant: true, values: [3, 3, 3, 3, 3, 3, 3] }),
    ],
  });
  expectWhole(table);
  // The header, five values and the blank row.
  expect(table.rowModels).toHaveLength(7);
  // The error leaves its cell blank and goes to `packedErrors`. NaN is spelled out, as no empty
  // cell of the user explains it: the first column has only two values, so its third row is no
  // gap.
  expect(table.columnModels[1]).toMatchObject({
    disabled: true,
    draggable: false,
    computedValues: ['0.5', '', '\\mathrm{undefined}', '4', '5'],
    packedErrors: [undefined, error, undefined, undefined, undefined],
  });
  expect(table.columnModels[2]).toMatchObject({ disabled: true, error: undefined });
  // The rows that were added are no work of the user until something is typed there.
  const saved = () => Table.getState(table, { stripDefaults: true }).columns?.[0].values;
  expect([saved(), table.cachedUndoRedoFullState?.columns[0].values]).toEqual([
    ['1', '2'],
    ['1', '2'],
  ]);
  // Row 4 is the fourth value, so the table now owns four rows, and the third is saved as an empty
  // cell.
  controller.act(table, () => Table.setCellLatex(table, { row: 4, column: 0 }, '4'));
  expect(saved()).toEqual(['1', '2', '', '4']);
});

test('below a heading that means nothing the values of the user stay', () => {
  const { controller, table } = start([x(['1']), { id: '3', latex: 'height', values: ['2'] }]);
  const failed = { dependent: true, discrete: false, values: [], error: { key: 'wrong' } };
  controller.answer('1', {
    column_data: [{ dependent: false, discrete: true, values: [1] }, failed],
  });
  // A dependent column is normally locked; the error on its heading lifts that, so the 2 of the
  // user stays and can be edited.
  expect(table.columnModels[1].disabled).toBe(false);
  expect(Table.getCellLatex(table, { row: 1, column: 1 })).toBe('2');
});

test('beside an empty cell nothing is computed yet; what cannot be computed says so', () => {
  const { controller, table } = start([x(['0', '', '2']), { id: '3', latex: '\\frac{1}{x_1}' }]);
  const { NaN: none } = Number;
  const column = { discrete: true, dependent: false };
  controller.answer('1', {
    column_data: [
      { ...column, values: [0, none, 2] },
      { ...column, dependent: true, values: [none, none, 0.5] },
    ],
  });
  // In the first row x is 0, so NaN is a real failure and is named. In the second x is empty, so
  // NaN just means "not yet" and shows nothing.
  expect(table.columnModels[1].computedValues).toEqual(['\\mathrm{undefined}', '', '0.5']);
});

// The next value needs at least two cells with an even step. In floating point 0.3 - 0.2 is not
// quite 0.1, yet 0.1, 0.2, 0.3 must count as even. Fractions keep their denominator, unreduced.
test.for<[cells: string[], next: string]>([
  [['1', '3', '5'], '7'],
  [['0.1', '0.2', '0.3'], '0.4'],
  [['1', '2', '4'], ''],
  [['1', 'a', '3'], ''],
  [['1'], ''],
  [['\\frac{1}{3}', '\\frac{2}{3}'], '\\frac{3}{3}'],
  [['1e-3', '2e-3'], '0.003'],
  [['0.00000000000000000016', '0.00000000000000000032'], ''],
])('after %o comes "%s"', ([cells, next]) => {
  const { table } = start([x(cells), y([])]);
  expect(Table.getRowAutoFillValues(table, cells.length)).toEqual([next, '', '']);
});

test('a long table folds its middle away until a cell there has the focus', () => {
  const cells = (count: number) => start([x(new Array(count).fill('1'))]);
  expect(Table.getCollapsedRange(cells(27).table)).toBeUndefined();
  const { controller, table } = cells(28);
  // `min` is folded and `max` is not: rows 8 to 24 vanish, while 7 and 25 stay visible.
  expect(Table.getCollapsedRange(table)).toEqual({ min: 8, max: 25 });
  const focus = (row: number) => {
    controller.focus = { type: 'table', id: '1', location: { row, column: 0 } };
    Table.updateIsCollapsedByFocusLocation(table);
    return table.isExpanded;
  };
  // Row 8 must come last, since the focus only ever expands a table and never folds it again.
  expect([focus(7), focus(25), focus(8)]).toEqual([false, false, true]);
  const { table: other } = cells(40);
  Table.removeRow(other, 35);
  expect(other.isExpanded).toBe(false);
  // The first row after the folded ones would vanish among them.
  Table.removeRow(other, Table.getCollapsedRange(other)!.max - 1);
  expect(other.isExpanded).toBe(true);
});

test('a new table has six columns at most', () => {
  const { controller } = start();
  const lists = new Array(7).fill(['1']);
  const { columns } = Table.makeTableState(2, lists, controller);
  expect(columns.map((column) => column.latex).join()).toBe('x_{2},y_{2},z_{2},u_{2},v_{2},w_{2}');
  // The seventh list is dropped, and the ids of the six columns must all differ.
  expect(new Set(columns.map((column) => column.id)).size).toBe(6);
});

test.for<[string, unknown]>([
  ['without columns', undefined],
  ['with broken columns', [null, 'x', { values: null }]],
  ['with numbers and holes', [{ id: 5, values: [1, null, '2'] }]],
])('a table %s can be typed into', ([, columns]) => {
  const { controller, table } = start(columns as TableState['columns']);
  // The last column is the blank one, so a header typed there turns it into a saved column,
  // whatever could be read from the state.
  const last = table.columnModels.length - 1;
  controller.act(table, () => Table.setCellLatex(table, { row: 0, column: last }, 'a'));
  expectWhole(table);
  expect(Table.getState(table, { stripDefaults: true }).columns?.at(-1)).toMatchObject({
    latex: 'a',
  });
});

test('a hidden folder hides every column', () => {
  const controller = new TestController([
    { type: 'folder', id: '9', hidden: true },
    { type: 'table', id: '1', folderId: '9', columns: [x(['1']), y(['2'])] },
  ]);
  // Asks for the table each time, because an update may replace its cached state.
  const hidden = () =>
    controller.get('table', '1').cachedParsableState!.columns.map((column) => column.hidden);
  expect(hidden()).toEqual([true, true, true]);
  controller.act(controller.get('folder', '9'), (folder) => {
    folder.hidden = false;
  });
  // Only the folder was changed, yet the table must follow. The first column stays hidden by its
  // own setting, which the folder had merely covered.
  expect(hidden()).toEqual([true, false, false]);
});
