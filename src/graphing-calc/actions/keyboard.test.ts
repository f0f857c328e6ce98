/*
 * Feeds keys to a test calculator through the controller's dispatch and compares the rows,
 * selection and focus that result. Cases for the list go through press, which sets up a fresh
 * calculator each time and has describe turn the outcome into one string. Cases that depend on
 * missing variables supply them with answer, in place of a computed result. Table cases use
 * openTable, whose pressIn and read report the focused cell and the column values.
 */
import { expect, test } from 'vitest';
import type { ItemState } from '#core/graphing-calc/json/state';
import { repeatKey } from '#lib/held-key';
import { makeCalculator } from '#main/controller/test-calculator';

type Calculator = ReturnType<typeof makeCalculator>;

/**
 * The default latex is not empty, so that a row counts as blank only where a case passes '' for
 * it. An empty folderId puts the row at the top level.
 */
const row = (id: string, folderId = '', latex = 'x'): ItemState => ({
  type: 'expression',
  ...{ id, folderId, latex },
});
const folder = (id: string, collapsed = false): ItemState => ({ type: 'folder', id, collapsed });

/** The ids in order, those of a folder's members after its id; "new" for an item that is new. */
function describe({ controller }: Calculator, known: ItemState[]) {
  // Generated ids cannot be foretold, so an id outside the known items reads "new". A missing id
  // stays undefined.
  const name = (id?: string) => (known.some((item) => item.id === id) ? id : id && 'new');
  return controller
    .getAllItemModels()
    .map((item) => ('folderId' in item && item.folderId ? `${item.folderId}/` : '') + name(item.id))
    .concat(`> ${name(controller.getSelectedItem()?.id)}`)
    .join(' ');
}

/**
 * The before step runs when the row already has the focus, so it can change the state around a
 * selection, such as closing the folder that holds it.
 */
function press(items: ItemState[], id: string, key: string, before = (_: Calculator) => {}) {
  const calculator = makeCalculator(items);
  const { controller } = calculator;
  controller.dispatch({ type: 'move-focus-to-item', id });
  before(calculator);
  controller.dispatch({ type: 'on-special-key-pressed', key });
  return describe(calculator, items);
}

// In an outcome, "f/a" is row a in folder f, and the id after ">" is the selected row. Enter on a
// closed folder with one member inserts at 0 + 1 + 1 = 2, past the member and outside the folder.
// Backspace in the last member of a folder first takes it out of the folder and removes nothing. A
// lone expression stays, whereas a lone note goes and a blank row takes its place.
test.for<[key: string, id: string, items: ItemState[], outcome: string]>([
  ['Enter', 'a', [row('a', '', '')], 'a new > new'],
  ['Enter', 'a', [folder('f'), row('a', 'f'), row('b')], 'f f/a f/new b > new'],
  ['Enter', 'f', [folder('f'), row('a', 'f'), row('b')], 'f f/new f/a b > new'],
  ['Enter', 'f', [folder('f', true), row('a', 'f'), row('b')], 'f f/a new b > new'],
  ['Up', 'b', [folder('f', true), row('a', 'f'), row('b')], 'f f/a b > f'],
  ['Up', 'b', [row('a'), row('b', '', '')], 'a > a'],
  ['Up', 'a', [row('a'), row('b')], 'a b > a'],
  ['Down', 'f', [folder('f', true), row('a', 'f'), row('b')], 'f f/a b > b'],
  ['Down', 'a', [row('a')], 'a new > new'],
  ['Backspace', 'b', [folder('f'), row('a', 'f'), row('b', 'f'), row('c')], 'f f/a b c > b'],
  ['Backspace', 'b', [row('a'), row('b'), row('c')], 'a c > a'],
  ['Backspace', 'a', [row('a'), row('b')], 'b > b'],
  ['Backspace', 'a', [row('a')], 'a > a'],
  ['Backspace', 'a', [{ type: 'text', id: 'a' }], 'new > new'],
  ['Delete', 'b', [row('a'), row('b'), row('c')], 'a c > c'],
  ['Delete', 'b', [row('a'), row('b')], 'a > a'],
  ['Delete', 'f', [folder('f'), row('a', 'f'), row('b'), row('c')], 'f f/a b c > f'],
  ['Backspace', 'f', [row('a'), folder('f'), row('b')], 'a b > a'],
  ['Backspace', 'i', [row('a'), { type: 'image', id: 'i', image_url: '' }], 'a i > i'],
  ['Tab', 'a', [row('a')], 'a > a'],
])('%s in row %s of %j gives %s', ([key, id, items, outcome]) => {
  expect(press(items, id, key)).toBe(outcome);
});

test('a key that is held down stops at the edge of its row', () => {
  const items = [row('a'), row('b'), row('c')];
  for (const key of ['Backspace', 'Delete', 'Enter']) {
    // Starts empty so that the comparison fails if the callback never runs.
    let outcome = '';
    repeatKey(() => {
      outcome = press(items, 'b', key);
    });
    expect(outcome).toBe('a b c > b');
  }
});

test('a member of a collapsed folder that is still selected does not go unseen', () => {
  const items = [folder('f'), row('a', 'f'), row('b', 'f')];
  const collapse = ({ controller }: Calculator) =>
    controller.dispatch({ type: 'set-folder-collapsed', id: 'f', isCollapsed: true });
  // The selection now reads as the folder, which has two members, so getRemovableItem gives
  // nothing to remove.
  expect(press(items, 'a', 'Backspace', collapse)).toBe('f f/a f/b > f');
});

test('the list cannot grow or shrink by keys while it is edited as a whole', () => {
  const items = [row('a'), row('b')];
  for (const key of ['Enter', 'Down', 'Backspace', 'Delete']) {
    const edit = ({ controller }: Calculator) =>
      controller.dispatch({
        ...({ type: 'set-edit-list-mode', isEditListMode: true } as const),
        focusExpressionList: true,
      });
    // Row b is the last one, so Down would append a row here if edit mode did not prevent it.
    expect(press(items, 'b', key, edit)).toBe('a b > b');
  }
});

test('Enter defines what the expression lacks and goes on in a blank row below', () => {
  const calculator = makeCalculator([row('a', '', 'y=mx+b'), row('z')]);
  const { controller, answer } = calculator;
  controller.dispatch({ type: 'move-focus-to-item', id: 'a' });
  // The names to define come from this answer and not from the latex, which is why b_0 gets a row
  // although the text says b.
  answer('a', { variables: ['m', 'b_0'] });
  controller.dispatch({ type: 'on-special-key-pressed', key: 'Enter' });
  const latex = controller.getAllItemModels().map((item) => 'latex' in item && item.latex);
  expect(latex).toEqual(['y=mx+b', 'm=1', 'b_{0}=1', '', 'x']);
  expect(controller.getFocusedItem()).toBe(controller.getItemModelByIndex(3));
});

test('Enter before the engine has read the expression defines what it lacks in the end', () => {
  const { controller, evaluator, answer } = makeCalculator([row('a', '', 'y=2\\pi r')]);
  controller.dispatch({ type: 'move-focus-to-item', id: 'a' });
  answer('a', { variables: ['p'] });
  // Makes Enter wait: p belongs to an earlier text and must get no slider. The blank row appears
  // at once, and the sliders follow on sync.
  evaluator.isUpToDate = false;
  controller.dispatch({ type: 'on-special-key-pressed', key: 'Enter' });
  // Taken before the sync, because the slider for r goes in at index 1 and pushes this row to
  // index 2. The focus must stay with it.
  const below = controller.getItemModelByIndex(1);
  answer('a', { variables: ['r'] });
  evaluator.sync();
  const latex = controller.getAllItemModels().map((item) => 'latex' in item && item.latex);
  expect(latex).toEqual(['y=2\\pi r', 'r=1', '']);
  expect(controller.getFocusedItem()).toBe(below);
  // The slider and the blank row form one step, so a single undo goes from three rows back to one.
  controller.dispatch({ type: 'undo' });
  expect(controller.getItemCount()).toBe(1);
});

const listLatex = ({ controller }: Calculator) =>
  controller.getAllItemModels().map((item) => 'latex' in item && item.latex);

test('Enter defines no parameter, no index and nothing that has a definition, be it with a mistake', () => {
  const texts = ['s\\left(t\\right)=gt^{2}', '\\sum_{n=1}^{5}n', 'm=5', 'p=0,5', "s'(t)+mn+k+p"];
  const calculator = makeCalculator(texts.map((latex, index) => row(String(index), '', latex)));
  // Row 0 takes t as a parameter, row 1 takes n as an index, and rows 2 and 3 define m and p. That
  // leaves k.
  calculator.answer('4', { variables: ['t', 'm', 'n', 'k', 'p'] });
  calculator.controller.dispatch({ type: 'move-focus-to-item', id: '4' });
  calculator.controller.dispatch({ type: 'on-special-key-pressed', key: 'Enter' });
  expect(listLatex(calculator).slice(5)).toEqual(['k=1', '']);
});

test('a typed definition takes the place of a slider that was never used', () => {
  const calculator = makeCalculator([row('a', '', 'F=ma')]);
  const { controller } = calculator;
  calculator.answer('a', { variables: ['m', 'a'] });
  controller.dispatch({ type: 'move-focus-to-item', id: 'a' });
  controller.dispatch({ type: 'on-special-key-pressed', key: 'Enter' });
  const [, m, a, blank] = controller.getAllItemModels().map(({ id }) => id);
  // From here on the slider for a differs from what was recorded when it was made, so it counts as
  // used.
  controller.dispatch({ type: 'set-item-latex', id: a, latex: 'a=3' });
  for (const latex of ['m', 'm=', 'm=5']) {
    controller.dispatch({ type: 'set-item-latex', id: blank, latex });
  }
  expect(listLatex(calculator)).toEqual(['F=ma', 'a=3', 'm=5']);
  controller.dispatch({ type: 'undo' });
  // Undo brings the slider back under its old id. Its record in madeSliders was not deleted, so
  // the function m(x) below can still replace it.
  expect(controller.getItemModel(m)).toBeDefined();
  controller.dispatch({ type: 'set-item-latex', id: blank, latex: 'a=5' });
  expect(controller.getItemModel(a)).toBeDefined();
  controller.dispatch({ type: 'set-item-latex', id: blank, latex: 'm\\left(x\\right)=x' });
  expect(controller.getItemModel(m)).toBeUndefined();
});

/**
 * Each column is given as its heading followed by its values. The rows around the table show on
 * which side the focus leaves it.
 */
function openTable(columns: string[][]) {
  const calculator = makeCalculator([
    row('above'),
    {
      type: 'table',
      id: 't',
      columns: columns.map(([latex, ...values], index) => ({ id: `c${index}`, latex, values })),
    },
    row('below'),
  ]);
  const { controller, get } = calculator;
  // Gives "row column" while the focus is in a table, and otherwise the id of the item that has
  // it.
  const pressIn = (cellRow: number, column: number, key: string) => {
    const location = { row: cellRow, column };
    const focus = { type: 'table', id: 't', location } as const;
    controller.dispatch({ type: 'set-focus-location', location: focus });
    controller.dispatch({ type: 'navigate-table-by-key', id: 't', key });
    const now = controller.getFocusLocation();
    return now?.type === 'table'
      ? `${now.location.row} ${now.location.column}`
      : now && 'id' in now && now.id;
  };
  // The comma at the end of each column stands for the blank last row, and a column of commas
  // alone is the blank last one.
  const read = () => get('table', 't').columns.map(({ values }) => values.join());
  return { ...calculator, pressIn, read };
}

const xy = [
  ['x', '1', '2', '3'],
  ['y', '4', '5', '6'],
];
const xyz = [...xy, ['z', '7', '8', '9']];

// Row 0 holds the headings, rows 1 to 3 the data and row 4 is blank; column 2 is the blank one.
// Left from [2, 0] gives column -1, which becomes the last column of row 1. Backspace in heading 1
// only moves, since y is the sole column of values beside the first.
test.for<[cell: [row: number, column: number], key: string, next: string]>([
  [[1, 1], 'Left', '1 0'],
  [[2, 0], 'Left', '1 2'],
  [[0, 0], 'Left', 'above'],
  [[1, 2], 'Right', '2 0'],
  [[4, 2], 'Right', 'below'],
  [[0, 1], 'Up', 'above'],
  [[4, 0], 'Down', 'below'],
  [[2, 1], 'Enter', '3 1'],
  [[2, 1], 'Backspace', '2 0'],
  [[4, 0], 'Backspace', '3 0'],
  [[0, 2], 'Backspace', '0 1'],
  [[0, 1], 'Backspace', '0 0'],
  [[0, 0], 'Backspace', '0 0'],
  [[0, 0], 'Delete', '0 0'],
  [[4, 1], 'Delete', '4 1'],
])('in a table of 3 rows, from cell %j, %s leads to %s', ([[cellRow, column], key, next]) => {
  const { pressIn, read } = openTable(xy);
  expect(pressIn(cellRow, column, key)).toBe(next);
  expect(read()).toEqual(['1,2,3,', '4,5,6,', ',,,']);
});

test.for([
  ['Backspace', 'above'],
  ['Delete', 'below'],
])('%s in the first heading of a table without values removes it and leads %s', ([key, next]) => {
  // The heading y does not keep the table: only values count.
  const { controller, pressIn } = openTable([
    ['', ''],
    ['y', ''],
  ]);
  expect(pressIn(0, 0, key)).toBe(next);
  expect(controller.getItemModel('t')).toBeUndefined();
});

// With z, the last column is 3, so a heading's column may go. Enter in row 3, the last with data,
// continues 1, 2, 3 with 4, while Enter in row 1 inserts a blank row. Delete removes the whole row
// from any column, but Backspace does so only from the first.
test.for<[cell: [row: number, column: number], key: string, next: string, values: string[]]>([
  [[3, 0], 'Enter', '4 0', ['1,2,3,4,', '4,5,6,,', '7,8,9,,', ',,,,']],
  [[1, 0], 'Enter', '2 0', ['1,,2,3,', '4,,5,6,', '7,,8,9,', ',,,,']],
  [[2, 0], 'Backspace', '1 0', ['1,3,', '4,6,', '7,9,', ',,']],
  [[2, 1], 'Delete', '2 1', ['1,3,', '4,6,', '7,9,', ',,']],
  [[0, 1], 'Backspace', '0 0', ['1,2,3,', '7,8,9,', ',,,']],
  [[0, 1], 'Delete', '0 1', ['1,2,3,', '7,8,9,', ',,,']],
])(
  'in a table, at cell %j, %s changes rows and columns',
  ([[cellRow, column], key, next, values]) => {
    const { pressIn, read } = openTable(xyz);
    // The array is evaluated from left to right, so the key is pressed before the values are read.
    expect([pressIn(cellRow, column, key), read()]).toEqual([next, values]);
  },
);

// One row of data makes the last row index 2, and removeRow acts only above that.
test('a table keeps its last row of data', () => {
  const { pressIn, read } = openTable([['x', '1']]);
  pressIn(1, 0, 'Backspace');
  pressIn(1, 0, 'Delete');
  expect(read()).toEqual(['1,', ',']);
});
