/*
 * Pastes columns of text into a calculator through dispatched actions and reads back its state,
 * its notice and its viewport. Data is given column by column, so `[['7'], ['8']]` is one row of
 * two cells. The cases cover where the cells go, what is cut off, when the view zooms and when a
 * second table is made.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { makeCalculator } from './test-calculator';

beforeEach(() => {
  // No test moves this clock on, so a timer started by an action does not fire in the middle of
  // one.
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
});

const values = ['1', '2'];

// Row 0 is the heading and row 1 the first value. A single row or column overwrites what is there,
// while a block of both needs blank cells or becomes table 2. Pasting three values at row 1 over
// two adds a row, which leaves `y_{1}` with a blank third value. A paste at the heading row starts
// at row 1 instead.
test.for<[what: string, cell: [row: number, column: number], data: string[][], tables: string[]]>([
  ['a column over values', [1, 0], [['7', '8', '9']], ['x_{1}=7,8,9 y_{1}=1,2,']],
  ['a row over values', [2, 0], [['7'], ['8']], ['x_{1}=1,7 y_{1}=1,8']],
  ['a table over values', [1, 0], [values, values], ['x_{1}=1,2 y_{1}=1,2', 'x_{2}=1,2 y_{2}=1,2']],
  ['a table below all values', [3, 0], [values, values], ['x_{1}=1,2,1,2 y_{1}=1,2,1,2']],
  ['a column in the blank one', [1, 2], [['7', '8']], ['x_{1}=1,2 y_{1}=1,2 z_{1}=7,8']],
  [
    'a table in the blank column',
    [1, 2],
    [values, values],
    ['x_{1}=1,2 y_{1}=1,2 z_{1}=1,2 u_{1}=1,2'],
  ],
  ['a column under the blank heading', [0, 2], [['7']], ['x_{1}=1,2 y_{1}=1,2 z_{1}=7,']],
])('%s', ([, [row, column], data, tables]) => {
  const columns = ['x_{1}', 'y_{1}'].map((latex) => ({ id: latex, latex, values }));
  const { controller } = makeCalculator([{ type: 'table', id: '1', columns }]);
  // Sums up each table as text, heading and values together, so that added blanks show as trailing
  // commas.
  const read = () =>
    controller
      .getState()
      .expressions.list.map(
        (item) =>
          item.type === 'table' &&
          item.columns?.map((it) => `${it.latex}=${it.values?.join()}`).join(' '),
      );
  const before = read();
  const location = { type: 'table', id: '1', location: { row, column } } as const;
  controller.dispatch({ type: 'set-focus-location', location });
  controller.dispatch({ type: 'paste-table', data });
  expect(read()).toEqual(tables);
  controller.dispatch({ type: 'undo' });
  // One undo takes back the whole paste, with its added rows and headings.
  expect(read()).toEqual(before);
});

test('what a table has no room for is said', () => {
  const { controller } = makeCalculator();
  // Closing the notice after each paste keeps its message from being read as that of the next.
  const paste = (rows: number, columns: number) => {
    const data = new Array(columns).fill(new Array(rows).fill('1'));
    controller.dispatch({ type: 'paste-table', data });
    const message = controller.getToastData().message;
    controller.dispatch({ type: 'toast/close' });
    return message;
  };
  const message = 'Only the first 1,000 rows and 6 columns were pasted.';
  // The first paste is exactly at both limits and loses nothing; the others exceed one limit each,
  // by one row or one column.
  expect([paste(1000, 6), paste(1001, 2), paste(2, 7)]).toEqual([undefined, message, message]);
});

test('a pasted table zooms only when some points are out of view', () => {
  const { controller, grapher } = makeCalculator();
  const paste = (data: string[][]) => controller.dispatch({ type: 'paste-table', data });
  paste([
    ['x', '1', '2'],
    ['', '3', '-4'],
  ]);
  // Neither the text `x` nor the blank counts as a number, so the points span 1 to 2 and -4 to 3,
  // which is in view already.
  expect([controller.getToastData(), controller.getSelectedItem()?.type]).toEqual([{}, 'table']);
  // The points span 1 to 100 and 3 to 20. With the axes that is 0 to 100 and 0 to 20, then 50 and
  // 10 more on each side.
  paste([
    ['1', '100'],
    ['3', '20'],
  ]);
  // The axes are near enough to be shown, and half of the width is added on each side.
  expect(grapher.viewport).toEqual({ xmin: -50, xmax: 150, ymin: -10, ymax: 30 });
  expect(controller.getToastData().message).toContain('We zoomed to fit your data.');
});

test('a table pasted into one that is still empty fills it, under its headings', () => {
  const columns = [
    { id: '2', latex: 't', values: [''] },
    { id: '3', latex: 'h', values: [''] },
  ];
  const { controller } = makeCalculator([
    { type: 'table', id: '1', columns },
    { type: 'expression', id: '4', latex: 'x' },
  ]);
  const data = [
    ['1', '2'],
    ['3', '4'],
  ];
  // The table is selected without naming a cell; the paste then falls back to the first value of
  // the first column.
  controller.dispatch({ type: 'set-selected-id', id: '1' });
  const paste = () => controller.dispatch({ type: 'paste-table', data });
  const readTables = () =>
    controller.getAllItemModels().map((item) => item.type === 'table' && item.columns[0].latex);
  paste();
  expect(readTables()).toEqual(['t', false]);
  expect(controller.getState().expressions.list[0]).toMatchObject({
    columns: [
      { latex: 't', values: data[0] },
      { latex: 'h', values: data[1] },
    ],
  });
  // This one holds something now.
  paste();
  // The filled cells are in the way of a block, so a new table follows the selected one. Its
  // subscript is 1, as `t` and `h` use none.
  expect(readTables()).toEqual(['t', 'x_{1}', false]);
});
