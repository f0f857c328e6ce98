/** The calculator without a screen, where there is no page at all. */
import { afterEach, expect, test, vi } from 'vitest';
import type { TableState } from '#core/graphing-calc/json/table';
import HeadlessGraphingCalculator from './headless';

// Some tests silence `console.warn`. Undoing that after each test lets warnings show again in the
// next.
afterEach(() => vi.restoreAllMocks());

test('expressions evaluate and tell their observers', async () => {
  const calculator = HeadlessGraphingCalculator();
  // Both helpers refer to `a` before any expression defines it, so their values can only come
  // after `setExpressions` below.
  const sum = calculator.HelperExpression({ latex: 'a+1' });
  const list = calculator.HelperExpression({ latex: '[a,2a]' });
  const seen: unknown[] = [];
  sum.observe('numericValue', () => seen.push(sum.numericValue));
  calculator.setExpressions([
    { id: 'a', latex: 'a=2' },
    { id: 'picture', type: 'image' },
    // Helpers are no items, and have none of their ids.
    ...['1', '2', '3'].map((id) => ({ id, latex: '100' })),
  ]);
  // Values arrive some time after the call, so they are polled for. With a=2, `[a,2a]` gives [2,
  // 4] and `a+1` gives 3.
  await vi.waitFor(() => expect(list.listValue).toEqual([2, 4]), 10_000);
  // `seen.at(-1)` leaves open how often the observer was told before. A helper that holds a list
  // has NaN as its `numericValue`, which `toEqual` takes as equal to NaN.
  expect([sum.numericValue, seen.at(-1), list.numericValue]).toEqual([3, 3, Number.NaN]);
  calculator.setExpression({ id: 'a', latex: 'a=5' });
  await vi.waitFor(() => expect(seen.at(-1)).toBe(6));
  expect(calculator.getExpressions()[0]).toMatchObject({ id: 'a', latex: 'a=5' });
  expect(calculator.getState().expressions.list[0]).toMatchObject({ id: 'a', latex: 'a=5' });
  calculator.resize();
  calculator.destroy();
});

test('what a host gives back as it got it stays as it is', () => {
  vi.spyOn(console, 'warn').mockReturnValue();
  const calculator = HeadlessGraphingCalculator();
  const label = { label: 'A', showLabel: true, labelOrientation: 'above_left' };
  calculator.setExpression({ id: '1', latex: '(1,2)', points: false, ...label });
  const given = calculator.getExpressions();
  expect(given).toMatchObject([{ points: false, ...label }]);
  // Feeding the output back in must lose nothing and add nothing, including the explicit `points:
  // false`.
  calculator.setExpressions(given as never);
  expect(calculator.getExpressions()).toEqual(given);
  calculator.destroy();
});

test('a graph in degrees is computed in degrees, and keeps its settings', async () => {
  const calculator = HeadlessGraphingCalculator();
  const graph = { viewport: { xmin: 0, ymin: 0, xmax: 360, ymax: 2 }, degreeMode: true };
  calculator.setState({ version: 9, randomSeed: '', graph, expressions: { list: [] } });
  const sine = calculator.HelperExpression({ latex: '\\sin30' });
  // Exactly 0.5 shows that degrees are in use: the sine of 30 radians is about -0.99.
  await vi.waitFor(() => expect(sine.numericValue).toBe(0.5), 10_000);
  // `allowUndo` keeps this step in the history, so that the undo below can bring back the whole
  // graph.
  calculator.setBlank({ allowUndo: true });
  expect(calculator.getState().graph.degreeMode).toBeUndefined();
  calculator.controller.dispatch({ type: 'undo' });
  expect(calculator.getState().graph).toEqual(graph);
  calculator.destroy();
});

const [x, y, z] = ['x', 'y', 'z'].map((id, index) => ({
  id,
  latex: `${id}_1`,
  values: [String(index)],
}));
const added = { latex: 'w_1', values: ['9'] };

// `test.for` passes each row as one array, and `%s` takes its first entry. A column without an id
// stands for the one at the same place, if there is one: `[{}, {}, {}, added]` keeps x, y, z and
// appends w.
test.for<[deed: string, columns: object[], result: string]>([
  [
    'puts one between others',
    [{ id: 'x' }, added, { id: 'y' }, { id: 'z' }],
    'x_1=0 w_1=9 y_1=1 z_1=2',
  ],
  ['adds one at the end', [{}, {}, {}, added], 'x_1=0 y_1=1 z_1=2 w_1=9'],
  ['drops one', [{ id: 'x' }, { id: 'z' }], 'x_1=0 z_1=2'],
  ['moves the first one', [{ id: 'z' }, { id: 'x' }, { id: 'y' }], 'z_1=2 x_1=0 y_1=1'],
  ['gives one another id', [{}, { id: 'new' }, {}], 'x_1=0 y_1=1 z_1=2'],
  ['names one like another item', [{}, { id: 'item' }, {}], 'x_1=0 y_1=1 z_1=2'],
  ['names two alike', [{}, { id: 'y' }, { id: 'y', ...added }], 'x_1=0 y_1=1 w_1=9'],
])('a host that %s keeps the columns of its table', ([, columns, result]) => {
  const calculator = new HeadlessGraphingCalculator();
  const read = (id: string) =>
    (calculator.getExpressions() as TableState[]).find((item) => item.id === id)!.columns!;
  calculator.setExpressions([
    { id: 'item', latex: '1' },
    { id: 'table', type: 'table', columns: [x, y, z] },
    { id: 'twin', type: 'table', columns: [x, y, z] },
  ]);
  // Both tables were given the column ids x, y and z. The host's ids must still find the right
  // columns in the second one.
  for (const table of ['table', 'twin']) {
    calculator.setExpression({ id: table, type: 'table', columns });
    expect(
      read(table)
        .map(({ latex, values }) => `${latex}=${values}`)
        .join(' '),
    ).toBe(result);
    // The last hidden column being at index 0 means that the first is hidden and no other is, also
    // when z has moved to the front.
    expect(
      read(table)
        .map(({ hidden }) => hidden)
        .lastIndexOf(true),
    ).toBe(0);
  }
  // Column ids must differ across both tables, even where the host repeats `y` or uses the same
  // ids in each.
  const ids = [...read('table'), ...read('twin')].map(({ id }) => id);
  expect(new Set(ids).size).toBe(ids.length);
  calculator.destroy();
});

test('a destroyed calculator only warns', () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const calculator = new HeadlessGraphingCalculator();
  calculator.destroy();
  calculator.destroy();
  expect(calculator.getExpressions()).toBeUndefined();
  // Comparing the whole list of calls also shows that the second `destroy` gives no warning.
  expect(warn.mock.calls).toEqual([
    ["You've destroyed this API instance. You can no longer call .getExpressions()"],
  ]);
});
