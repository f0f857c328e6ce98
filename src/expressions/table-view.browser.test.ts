/*
 * Drives a table in a list with real clicks and keys, then checks the saved columns, the place of
 * the focus and the measured layout. Each test gets its list from openTable, whose helpers read
 * the controller and the page afresh at each call, so a test can act and then compare. Where
 * computed values or column data matter, the test itself plays the engine through answer. The list
 * is closed after each test, before the next one opens its own.
 */
import { afterEach, expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { closeList, openList } from './test-list';

afterEach(closeList);

/** With the id 1. */
function openTable(columns: Record<string, string[]>, more: (string | object)[] = []) {
  // A heading doubles as the id of its column, so the headings of one table differ. The columns
  // stand in the order of the record's keys.
  const table = {
    type: 'table',
    columns: Object.entries(columns).map(([latex, values]) => ({ id: latex, latex, values })),
  } as const;
  // Further items follow the table, so the first of them gets the id 2.
  const list = openList([table as never, ...(more as string[])]);
  const { controller, findAll, get } = list;
  return {
    ...list,
    table: get('table', '1'),
    // Row 0 is the heading row, while aria-rowindex counts from 1. Only rows that are built can be
    // found. Columns count from 0, and the blank one comes last.
    cell: (row: number, column: number) =>
      findAll(`[expr-id="1"] .lmr-row[aria-rowindex="${row + 1}"] > .lmr-cell`)[column],
    /** The columns as saved, such as "x: 1 2". */
    columns: () => {
      // Only the first item is read, so the table has to stay at the top of the list.
      const [saved] = controller.getState({ avoidBackMigration: true }).expressions.list;
      if (saved.type !== 'table') return [];
      // Empty values still leave their spaces: 5, 6 and an empty value in y read "y: 5 6 ", with a
      // space at the end.
      return saved.columns?.map(({ latex, values }) => `${latex}: ${values?.join(' ')}`);
    },
    // Gives "row,column" only if the page agrees with the controller, that is, if the active
    // element lies in a selected cell. A focus outside the cells gives its type, and no focus
    // gives undefined.
    place: () => {
      const focus = controller.getFocusLocation();
      if (focus?.type !== 'table') return focus?.type;
      const { row, column } = focus.location;
      const isReal = document.activeElement?.closest('.lmr-cell.lmr-selected') !== null;
      return isReal ? `${row},${column}` : 'somewhere else';
    },
  };
}

test('a table is filled from the keyboard, and grows at its ends', async () => {
  const { cell, columns, place } = openTable({ x: ['1'], y: [''] });
  await userEvent.click(cell(1, 1));
  // After the 6 the caret stands behind the digit: the first arrow to the left passes it, the
  // second one enters x in row 2.
  await userEvent.keyboard('5{ArrowDown}6{ArrowLeft}{ArrowLeft}2{Enter}');
  // The next number of the column is proposed, and typing replaces it.
  expect([columns(), place()]).toEqual([['x: 1 2 3', 'y: 5 6 '], '3,0']);
  await userEvent.keyboard('4');
  expect(columns()).toEqual(['x: 1 2 4', 'y: 5 6 ']);
  // Control with the arrows leads to the heading of the blank column, where z makes a column of
  // three empty values. The last arrow then enters the new blank column, number 3.
  await userEvent.keyboard('{Control>}{ArrowUp}{ArrowRight}{/Control}z{ArrowRight}');
  expect([columns(), place()]).toEqual([['x: 1 2 4', 'y: 5 6 ', 'z:   '], '0,3']);
  // The three presses together leave the blank column, empty the heading z and drop its column, so
  // the focus ends on y.
  await userEvent.keyboard('{Backspace}{Backspace}{Backspace}');
  expect([columns(), place()]).toEqual([['x: 1 2 4', 'y: 5 6 '], '0,1']);
});

test('the Tab key leads from the last value of a row to the next one, however quick it is', async () => {
  const { cell, place } = openTable({ x: ['1'], y: [''] });
  await userEvent.click(cell(1, 1));
  // The engine has not answered yet.
  await userEvent.keyboard('5{Tab}');
  // Column 1 is the last one with a heading, so Tab goes to column 0 of the row below, which was
  // the blank row at the start.
  expect(place()).toBe('2,0');
});

test.for(['none', 'nemeth'] as const)(
  'who presses a key for each digit of a selected value stays in its cell (braille: %s)',
  async (mode) => {
    const { cell, columns, controller, place } = openTable({ x: ['1'], y: ['9.25'] });
    controller.dispatch({ type: 'set-braille-mode', mode });
    await userEvent.click(cell(1, 1));
    // Four presses for the four characters of 9.25. The first one already empties the selected
    // value, and the other three must not carry the focus out of the cell.
    await userEvent.keyboard('{Delete}{Backspace}{Backspace}{Backspace}');
    expect([columns(), place()]).toEqual([['x: 1', 'y: '], '1,1']);
    // One press more than the value had characters moves to the left.
    await userEvent.keyboard('{Backspace}');
    expect(place()).toBe('1,0');
  },
);

test('headings can be typed one after the other, with the Tab key between them', async () => {
  const { cell, columns } = openTable({ x: ['1'], y: ['2'] });
  await userEvent.click(cell(1, 0));
  // Further up there is nothing, and the heading stays selected.
  await userEvent.keyboard('{ArrowUp}{ArrowUp}{ArrowUp}t{Tab}height');
  // Nothing is left of x and y: a heading reached by a click or by Tab is selected, so typing
  // replaces it.
  expect(columns()).toEqual(['t: 1', 'height: 2']);
});

// Each entry holds a title, the row where typing starts (0 for the headings), the keys, and the
// values expected in each column. In the integral the arrows move between the limits, so the 1
// joins the 0 below; from an exponent the arrow down leads to the next row.
test.for([
  ['values with Tab', 1, '3*10^-3{Tab}2', ['3\\cdot10^{-3}', '2']],
  ['values with the arrow down', 1, '10^-3{ArrowDown}2', ['10^{-3} 2', ' ']],
  ['powers of ten with the arrow down', 1, '6e3{ArrowDown}7', ['6e_{3} 7', ' ']],
  ['a root of e with the arrow down', 1, 'e^1/2{ArrowDown}7', ['e^{\\frac{1}{2}} 7', ' ']],
  ['a fraction with Tab between its parts', 1, 'frac1{Tab}2{Tab}3', ['\\frac{1}{2}', '3']],
  ['a sum with Tab', 1, 'sumn=1{Tab}5{Tab}n^2{Tab}3', ['\\sum_{n=1}^{5}n^{2}', '3']],
  ['limits with arrows', 1, 'int0{ArrowUp}1/2{ArrowDown}1', ['\\int_{01}^{\\frac{1}{2}}', '']],
  ['names and values with Tab', 0, 't{Tab}h{Tab}0{Tab}5', ['0', '5']],
  ['names and values with arrows', 0, 't{ArrowRight}h{ArrowRight}0{ArrowRight}5', ['0', '5']],
  ['names and a column with Enter', 0, 't{Tab}h{Tab}1/2{Enter}5', ['\\frac{1}{2} 5', ' ']],
  ['three names with Tab', 0, 't{Tab}h{Tab}v{Tab}2t', ['', '', '', '']],
] as const)('%s typed into an empty table', async ([, row, keys, values]) => {
  const { cell, columns } = openTable({ x: [''], y: [''] });
  await userEvent.click(cell(row, 0));
  await userEvent.keyboard(keys);
  // The headings are cut off, as they differ between the entries. A column with two empty values
  // leaves a single space.
  expect(columns()?.map((column) => column.replace(/^.*?: /, ''))).toEqual(values);
});

test('a column is wide enough for its icon and a long heading', () => {
  const { cell } = openTable({ x: ['1'], 'T_{emperature}': ['2'], 'w_{indspeed}': ['3'] });
  for (const column of [1, 2]) {
    const heading = cell(0, column).querySelector('.lmr-mf-block')!;
    // A heading that is cut off has a scrollWidth above its clientWidth.
    expect(heading.scrollWidth).toBeLessThanOrEqual(heading.clientWidth);
  }
});

test('arrows go through the cells, and out of the table into the rows around it', async () => {
  const { cell, columns, controller, place, takeActions } = openTable({ x: ['12'], y: ['3'] }, [
    'a',
  ]);
  await userEvent.click(cell(1, 0));
  // What the click dispatched is taken out first, so the check at the end concerns the keys alone.
  takeActions();
  // The first arrow ends the selection, the second one passes a digit.
  await userEvent.keyboard('{ArrowLeft}{ArrowRight}');
  expect(place()).toBe('1,0');
  // One arrow passes the 2 of 12, the next one leaves the cell.
  await userEvent.keyboard('{ArrowRight}{ArrowRight}');
  expect(place()).toBe('1,1');
  await userEvent.keyboard('{Control>}{ArrowDown}{/Control}');
  expect(place()).toBe('2,1');
  // Row 2 is the blank row at the bottom, so one more arrow leaves the table for the item after
  // it.
  await userEvent.keyboard('{ArrowDown}');
  expect(controller.getFocusedItem()?.id).toBe('2');
  await userEvent.keyboard('{ArrowUp}{Escape}');
  expect(place()).toBe(undefined);
  expect(columns()).toEqual(['x: 12', 'y: 3']);
  // Equal columns would not reveal a cell that was saved again with its old value, so the actions
  // are checked too.
  expect(takeActions().filter(({ type }) => type === 'set-tablecell-latex')).toEqual([]);
});

test('on the way to another cell the table keeps the focus, and loses it to other rows', async () => {
  const { cell, controller, find, place } = openTable({ x: ['1', '2'], y: ['3', '4'] }, ['a']);
  const seen: unknown[] = [];
  // The place is noted at each change, since a short loss of the focus between two cells would be
  // over once the click is done.
  controller.subToChanges(() => seen.push(place()));
  await userEvent.click(cell(1, 0));
  await userEvent.click(cell(2, 1));
  expect(seen.filter((at) => at === undefined)).toEqual([]);
  await userEvent.click(find('.lmr-expression-math-field'));
  expect(controller.getFocusLocation()).toEqual({ type: 'expression', id: '2' });
  await userEvent.click(cell(0, 0));
  await userEvent.keyboard('{Escape}');
  expect(place()).toBeUndefined();
});

test('computed cells show their values and errors, and keys only pass through them', async () => {
  const { answer, cell, columns, place } = openTable({ x: ['1', '2'], 'x^2': ['', ''] });
  const error = { key: 'shared-calculator-error-parse-error' };
  // Three entries: x, x^2 and the blank column. An error stands in the place of the value it
  // replaces, here in row 2 of x^2.
  answer('1', {
    column_data: [
      { dependent: false, discrete: true, values: [1, 2] },
      { dependent: true, discrete: true, values: [1, error] },
      { dependent: false, discrete: true, values: [] },
    ] as never,
  });
  expect(cell(1, 1).textContent).toBe('1');
  expect(cell(2, 1).querySelector('.lmr-tooltipped-error')).not.toBeNull();
  await userEvent.click(cell(1, 1));
  // Only the arrow has an effect here: the other three keys neither write into the computed cell
  // nor leave it.
  await userEvent.keyboard('7{Delete}{Backspace}{ArrowDown}');
  expect([columns(), place()]).toEqual([['x: 1 2', 'x^2:  '], '2,1']);
  // In x the same key does write, and 7 replaces the 2.
  await userEvent.keyboard('{ArrowLeft}7');
  expect(columns()).toEqual(['x: 1 7', 'x^2:  ']);
});

test('columns widen until their numbers are whole', async () => {
  const { answer, cell } = openTable({ x: ['-1234567.891234'], 'x/3': [''] });
  answer('1', {
    column_data: [
      { dependent: false, discrete: true, values: [-1234567.891234] },
      { dependent: true, discrete: true, values: [1.620089e-7] },
    ] as never,
  });
  // Text measured before the fonts are loaded could have other widths.
  await document.fonts.ready;
  for (const column of [0, 1]) {
    const box = cell(1, column).getBoundingClientRect();
    const digits = [...cell(1, column).querySelectorAll('.lmr-mf-block span')];
    const edges = digits.map((digit) => digit.getBoundingClientRect());
    // The outermost digits are compared with the edges of the cell, as a number that is too wide
    // would reach past one of them.
    expect(Math.min(...edges.map(({ left }) => left))).toBeGreaterThan(box.left);
    expect(Math.max(...edges.map(({ right }) => right))).toBeLessThan(box.right);
  }
});

test('the grid slides until the focused cell is in view, and back', async () => {
  const names = ['a', 'b', 'c', 'd', 'e', 'f', 'g'];
  const { cell, find } = openTable(Object.fromEntries(names.map((name) => [name, ['1']])));
  // Without the transition the grid stands at its goal at once, so positions read right after a
  // key are final.
  find('.lmr-table-sliding-container').style.transition = 'none';
  const box = find('.lmr-table-container').getBoundingClientRect();
  const start = cell(1, 0).getBoundingClientRect().left;
  await userEvent.click(cell(1, 0));
  // Each column takes two arrows, one to end the selection and one to move on. Four pairs lead
  // from column 0 to column 4.
  await userEvent.keyboard('{ArrowRight}{ArrowRight}'.repeat(4));
  expect(box.right - cell(1, 4).getBoundingClientRect().right).toBeCloseTo(80, 0);
  await userEvent.keyboard('{Control>}{ArrowRight}{/Control}');
  // At the blank column the slide has reached its limit, which leaves 30 pixels beside the table
  // instead of the 80 beside a cell.
  expect(box.right - cell(1, 7).getBoundingClientRect().right).toBeCloseTo(30, 0);
  await userEvent.keyboard('{Control>}{ArrowLeft}{/Control}');
  expect(cell(1, 0).getBoundingClientRect().left).toBe(start);
});

test('of 1000 rows only those in view are built, and the focused one keeps the focus', async () => {
  const values = Array.from({ length: 1000 }, (_, index) => String(index));
  const { columns, controller, find, findAll, place, runFrame } = openTable({ x: values, y: [] });
  const rows = () => findAll('.lmr-row').map((row) => Number(row.getAttribute('aria-rowindex')));
  // The heading and the first seven values, then the last four values and the blank row. The
  // numbers are one above the row index, so rows 8 to 996 are folded.
  expect(rows()).toEqual([1, 2, 3, 4, 5, 6, 7, 8, 998, 999, 1000, 1001, 1002]);
  await userEvent.click(find('.lmr-show-more'));
  // The focus goes to the first row that was folded.
  expect(place()).toBe('8,0');
  const panel = find('.lmr-exppanel');
  const height = panel.scrollHeight;
  panel.scrollTop = 15_000;
  expect(controller.shouldDispatchTickNextFrame()).toBe(true);
  runFrame();
  const built = rows();
  expect(built.length).toBeLessThan(30);
  // The heading and the focused row 8, here numbered 9, stay built although they are scrolled out
  // of view.
  expect(built.slice(0, 2)).toEqual([1, 9]);
  const inView = document.elementFromPoint(100, 300)?.closest('.lmr-row');
  // At 33 pixels a row, 15,000 pixels are about 454 rows; the bound leaves some room for what lies
  // above them.
  expect(Number(inView?.getAttribute('aria-rowindex'))).toBeGreaterThan(440);
  // Blank rows fill in for the rows that are not built, so the height does not change.
  expect(panel.scrollHeight).toBe(height);
  runFrame();
  expect(controller.shouldDispatchTickNextFrame(), 'nothing to do at rest').toBe(false);
  await userEvent.keyboard('5');
  // Row 8 held the value 7, which the 5 replaces.
  expect(columns()?.[0]).toMatch(/^x: 0 1 2 3 4 5 6 5 8 /);
  expect(place()).toBe('8,0');

  // Without the focus the table folds again.
  controller.dispatch({ type: 'set-focus-location', location: undefined });
  expect(find('.lmr-show-more')).not.toBeNull();
});

test('a tap on the icon of a column hides its graph', async () => {
  const { answer, controller, find, findAll, table } = openTable({ x: ['1'], y: ['2'] });
  answer('1', { column_data: [] });
  expect(findAll('.lmr-circular-icon').length).toBe(1);
  await userEvent.click(find('.lmr-circular-icon'));
  expect([table.columnModels[1].hidden, find('.lmr-circular-icon').className]).toEqual([
    true,
    expect.stringContaining('lmr-hidden'),
  ]);
  // The icon uses up the tap, so no cell is selected by it.
  expect(controller.getFocusLocation()).toBeUndefined();
});
