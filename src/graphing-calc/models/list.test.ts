/*
 * Checks the list as a whole: numbering, removal, moving, selection, undo, search, and what it
 * keeps of the engine's answers and graphs. Each test builds a small list from plain item states,
 * calls the list's functions on `controller.list` and reads the models back in order. Ids serve as
 * short names for items, so expected orders and search results are written as ids. Some tests work
 * on one list in several steps, where each expectation depends on the calls before it.
 */
import { afterEach, expect, test, vi } from 'vitest';
import type { ItemState } from '#core/graphing-calc/json/state';
import { GraphMode } from '#core/types/graphmode';
import * as List from './list';
import { TestController } from './test-controller';

// Runs after a failed test too, so a silenced `console.warn` does not carry over to the next one.
afterEach(() => {
  vi.restoreAllMocks();
});

/**
 * `more` is spread last, so a test can replace the default LaTeX as well as add fields.
 */
const expression = (id: string, more: object = {}): ItemState => ({
  type: 'expression',
  id,
  latex: 'x',
  ...more,
});
const folder = (id: string, more: object = {}): ItemState => ({ type: 'folder', id, ...more });
const member = (id: string, folderId: string) => expression(id, { folderId });
const ids = (controller: TestController) =>
  List.getAllItemModels(controller.list).map((item) => item.id);

test('secret items use up no numbers where the user may not see them', () => {
  const controller = new TestController(
    ['1', '2', '3', '4', '5'].map((id) => expression(id, { secret: id === '4' })),
  );
  const numbers = () => List.getAllItemModels(controller.list).map((item) => item.displayIndex);
  // Item 4 is secret: it is given the number 4 but does not use it up, so item 5 gets 4 as well.
  // Once secrets are administered, each item counts.
  expect(numbers()).toEqual([1, 2, 3, 4, 4]);
  controller.administersSecrets = true;
  List.reindex(controller.list);
  expect(numbers()).toEqual([1, 2, 3, 4, 5]);
});

test('a list that would show nothing gets a blank expression of the first colour', () => {
  const controller = new TestController([folder('1', { secret: true }), member('2', '1')]);
  // The given items stay in the list although neither would be seen: the folder is secret and the
  // other item is its member. The blank expression is added after them.
  expect(ids(controller)).toEqual(['1', '2', '100']);
  expect(new TestController().get('expression', '100')).toMatchObject({
    latex: '',
    color: '#c74440',
  });
});

test('items of an unknown type are left out and the others load', () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  // Plain objects inherit a property of this name, so a bare lookup by type in such an object
  // would find something. The type has to count as unknown all the same.
  const alien = { type: 'constructor', id: '2' } as unknown as ItemState;
  expect(ids(new TestController([expression('1'), alien]))).toEqual(['1']);
  expect(warn).toHaveBeenCalledOnce();
});

test('a removed folder takes its members along, with all that is known of them', () => {
  // Item 5 names folder 1 but stands below folder 4. It stays when folder 1 is removed, since only
  // the run of members directly under the folder goes with it.
  const controller = new TestController([
    folder('1'),
    member('2', '1'),
    member('__proto__', '1'),
    folder('4'),
    member('5', '1'),
  ]);
  // On a plain object, assigning to `__proto__` sets the prototype instead of adding a key. The
  // entry must still be listed, found and removed like any other.
  controller.answer('__proto__', { is_graphable: true });
  List.setSelected(controller.list, controller.getItemModel('2'));
  expect(Object.entries(controller.list.expressionAnalysis)).toEqual([
    ['__proto__', { isGraphable: true, isError: false }],
  ]);
  List.removeItemById(controller.list, '1');
  expect(ids(controller)).toEqual(['4', '5']);
  expect(controller.getItemModel('__proto__')).toBeUndefined();
  expect(controller.getSelectedItem()).toBeUndefined();
  expect(Object.keys(controller.list.expressionAnalysis)).toEqual([]);
});

// Going down, `to` is the place where the last item of the run ends up: A and B moved to 3 take
// places 2 and 3, which gives CDABE. Going up, it is the place of the first: D moved to 1 gives
// ADBCE.
test.for<[from: number, to: number, count: number, order: string]>([
  [0, 3, 2, 'CDABE'],
  [3, 1, 1, 'ADBCE'],
  [2, 2, 2, 'ABCDE'],
])('moving from %i to %i a run of %i items gives %s', ([from, to, count, order]) => {
  const controller = new TestController([...'ABCDE'].map((id) => expression(id)));
  List.moveItemsTo(controller.list, from, to, count);
  expect(ids(controller).join('')).toBe(order);
  // E is last in each order, so its `index` shows that the numbering still fits after the move.
  expect(controller.getItemModel(order[4])?.index).toBe(4);
});

test('leaving an empty last expression upwards removes it', () => {
  const controller = new TestController([expression('1'), expression('2', { latex: '  ' })]);
  const { list } = controller;
  List.setSelected(list, controller.getItemModel('2'));
  // Spaces alone count as empty, so the step up removes item 2 and succeeds. Item 1 is then both
  // first and last: neither direction has anywhere to go, and it stays selected.
  expect([List.selectPrevItem(list), ids(controller)]).toEqual([true, ['1']]);
  expect([List.selectPrevItem(list), List.selectNextItem(list)]).toEqual([false, false]);
  expect(controller.getSelectedItem()?.id).toBe('1');
});

test('undo keeps the models whose items are still there', () => {
  const controller = new TestController([expression('1'), expression('2')]);
  const [first, second] = List.getAllItemModels(controller.list);
  const saved = List.getUndoRedoFullState(controller.list);
  List.removeItemById(controller.list, '2');
  controller.act(controller.get('expression', '1'), (item) => {
    item.latex = 'changed';
  });
  List.restoreListState(controller.list, saved);
  controller.update();
  const [first2, second2] = List.getAllItemModels(controller.list);
  // Item 1 was in the list all along, so its model is kept and only its content goes back to `x`.
  // Item 2 had been removed and therefore gets a new model.
  expect(first2).toBe(first);
  expect(first2).toMatchObject({ latex: 'x' });
  expect(second2).not.toBe(second);
  expect(List.getUndoRedoFullState(controller.list)).toEqual(saved);
});

// Notation does not matter: `x_{1}` finds `x_1^2`, and `Po\int_{}^{}`, where the letters `int`
// have become a command, finds the label `point`. A found member brings its folder along, as 4
// does with 3, but a folder found by its title is shown without its members. A command matches
// only as a whole, so `\le` does not find `\left`.
test.for<[search: string, shown: string[]]>([
  ['', ['1', '2', '3', '4', '5', '6', '7', '8']],
  ['x_{1}', ['3', '4']],
  ['Waves', ['3']],
  ['lab', ['5']],
  ['note', ['6']],
  ['photo', ['7']],
  ['Po\\int_{}^{}', ['5']],
  ['nothing', []],
  // Not for medium, \left and \frac.
  ['e', ['3', '6']],
  ['\\le', []],
  ['sumi=1', ['8']],
  ['\\sum_{i=1}^{}', ['8']],
  ['sum\\space k\\space +1', ['8']],
])('a search for "%s" shows %s', ([search, shown]) => {
  const controller = new TestController([
    expression('1', { latex: 'y=\\left(a\\right)' }),
    expression('2', { latex: 'y=b', label: 'hidden label' }),
    folder('3', { title: 'Waves', collapsed: true }),
    expression('4', { latex: 'x_1^2', folderId: '3' }),
    expression('5', { latex: 'c', label: 'point', showLabel: true }),
    { type: 'text', id: '6', text: 'A Note' },
    { type: 'image', id: '7', name: 'Photo.png', image_url: '' },
    expression('8', { latex: '\\sum_{i=1}^{5}k\\cdot k+\\space1' }),
  ]);
  controller.search = search;
  List.filterItemsBySearch(controller.list, search);
  const found = List.getAllItemModels(controller.list).filter((item) => !item.filteredBySearch);
  expect(found.map((item) => item.id)).toEqual(shown);
  // Item 4 lies in a collapsed folder. An empty search filters nothing out, yet the folder still
  // hides the item; only a search that finds it makes it selectable.
  const isSelectable = List.isItemSelectable(controller.getItemModel('4'));
  expect(isSelectable).toBe(search === 'x_{1}');
});

test('the host learns the single value of an expression', () => {
  const controller = new TestController(['1', '2', '3', '4'].map((id) => expression(id)));
  // For 1 the list in `zero_values` wins over the constant 3 and counts as displayed. For 2 the
  // constant alone gives a value that is not displayed. The booleans of 4 give no evaluation, and
  // an id that is not in the list leaves no entry.
  List.onEvaluatorFormulaUpdates(controller.list, {
    1: { zero_values: [{ val: [1, 2] as never }], constant_value: 3 },
    2: { constant_value: 3 },
    3: { error: { key: 'wrong' } },
    4: { zero_values: [{ val: true }], constant_value: true },
    unknown: { constant_value: 3 },
  });
  expect(controller.list.expressionAnalysis).toEqual({
    1: {
      isGraphable: false,
      isError: false,
      evaluation: { type: 'ListOfNumber', value: [1, 2] },
      evaluationDisplayed: true,
    },
    2: {
      isGraphable: false,
      isError: false,
      evaluation: { type: 'Number', value: 3 },
      evaluationDisplayed: false,
    },
    3: { isGraphable: false, isError: true, errorMessage: 'wrong' },
    4: { isGraphable: false, isError: false },
  });
});

test('the domain that a polar curve was sampled over lasts until another kind of graph comes', () => {
  const controller = new TestController([expression('1')]);
  const item = controller.get('expression', '1');
  const polar = (min: number, max: number, segments = [[0, 1, 2, 1]]) => ({
    graphMode: GraphMode.POLAR,
    segments,
    sampledDomain: { min, max, step: 1 },
  });
  const domain = () => [item.__workerSampledDomainMin, item.__workerSampledDomainMax];
  // The domain spans all the polar graphs that have segments: 0 to 12 and -1 to 6 give -1 to 12.
  // The third has none, so its 99 is left out.
  List.onGraphComputed(controller.list, '1', [polar(0, 12), polar(-1, 6), polar(0, 99, [])]);
  expect(domain()).toEqual([-1, 12]);
  List.onGraphComputed(controller.list, '1', [{ graphMode: GraphMode.PARAMETRIC }]);
  expect(domain()).toEqual([undefined, undefined]);
});

test('new columns get the first subscript that is free', () => {
  const latexes = ['x_1', 'y_{2}', 'z_{ 4 }', 'u_{3}\\sim a'];
  const controller = new TestController(
    latexes.map((latex, index) => expression(String(index), { latex })),
  );
  // The columns use 1, 2 and 4, with braces and spaces making no difference. The `u_{3}` before
  // `\sim` does not take its number, so 3 is free.
  expect(List.findAvailableColumnSubscript(controller.list)).toBe(3);
});

test('colours of every notation become the nearest of the palette where that is asked for', () => {
  const { list } = new TestController();
  // An hsl colour, a short hex colour that stands for `#2266bb`, and a palette colour, which has
  // to come out as it went in.
  const colors = ['hsl(0, 60%, 50%)', '#26b', '#388c46'];
  const items = colors.map((color, index) => expression(String(index), { color }));
  List.setListState(list, { list: items }, { remapColors: true });
  const shown = List.getAllItemModels(list).map((item) => 'color' in item && item.color);
  expect(shown).toEqual(['#c74440', '#2d70b3', '#388c46']);
});

test('ids are counted on from the largest number that is safe to count from', () => {
  const huge = '9'.repeat(400);
  const table: ItemState = { type: 'table', id: 'a7', columns: [{ id: '20' }] };
  const last = String(Number.MAX_SAFE_INTEGER);
  const list = [expression('3'), expression(huge), expression(last), expression('12'), table];
  // The 400 digits exceed what a number can hold, and one more than the largest safe integer is no
  // longer safe, so both are passed over. `a7` is not a number, but column ids count too, so the
  // table's 20 beats 12.
  expect(List.getLargestIntegerId({ list })).toBe(20);
});

test('the colours of new items never are orange and start again at the end', () => {
  const { list } = new TestController([expression('1', { color: '#123456' })]);
  // Seven colours are asked for and six differ, so the seventh begins the round again. The item's
  // own colour outside the palette does not disturb this.
  const colors = Array.from({ length: 7 }, () => List.getNextColor(list));
  expect(new Set(colors).size).toBe(6);
  expect(colors).not.toContain('#fa7e19');
  expect(colors[6]).toBe(colors[0]);
});

test('a row tells of missing detail as long as its graph has any', () => {
  const controller = new TestController([expression('1')]);
  const item = controller.get('expression', '1');
  const takeGraph = (resolved: boolean) =>
    List.onGraphComputed(controller.list, '1', [{ graphMode: GraphMode.IMPLICIT, resolved }]);
  // The steps build on each other. The second answer says nothing of detail and must leave the
  // flag set; only a resolved graph or the removal of the graph clears it.
  const steps = [
    () => takeGraph(false),
    // The rest of the same answer.
    () => controller.answer('1', { is_graphable: true }),
    () => takeGraph(true),
    () => takeGraph(false),
    () => List.onGraphRemoved(controller.list, '1'),
  ];
  const isUnresolved = steps.map((step) => {
    step();
    return item.unresolved;
  });
  expect(isUnresolved).toEqual([true, true, false, true, false]);
});
