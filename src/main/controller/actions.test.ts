/*
 * Sends actions to a test calculator and reads the item models to see what came of them. Most
 * tests follow one path: build a list of item states, let `answer` supply what the engine would
 * say of a row where that matters, dispatch, then compare the models. Some check a single step,
 * others a sequence in which focus, undo or a host's change decides the result. The timer hooks in
 * the middle apply to all tests of the file, including those above them.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { ItemState } from '#core/graphing-calc/json/state';
import { colors } from '#core/lib/color-helpers';
import type { Action } from './actions';
import { makeCalculator } from './test-calculator';

/**
 * `fields` is spread last, so a test can override the defaults. The fixed colour gives the case
 * that empties a row a known value to compare with.
 */
const expression = (id: string, fields: object = {}): ItemState => ({
  type: 'expression',
  id,
  color: colors.RED,
  ...fields,
});

// `on` and `off` are the item types expected with the option set to true and to false. The word
// `table` depends on no option, so its row names 'none' and expects a table both times.
test.for<[latex: string, option: string, on: string, off: string]>([
  ['"', 'notes', 'text', 'expression'],
  ['folder', 'folders', 'folder', 'expression'],
  ['table', 'none', 'table', 'table'],
])('typing %s makes another item, where the option %s allows it', ([latex, option, on, off]) => {
  for (const [isOn, type] of [
    [true, on],
    [false, off],
  ] as const) {
    const { controller } = makeCalculator([expression('1')], { [option]: isOn });
    controller.dispatch({ type: 'set-item-latex', id: '1', latex });
    const item = controller.getItemModelByIndex(0)!;
    expect([item.type, controller.getItemCount()]).toEqual([type, 1]);
    // A row that stays an expression keeps the typed word as its text. One that was converted must
    // have the focus, so that the user can go on typing in the new item.
    if (item.type === 'expression') expect(item.latex).toBe(latex);
    else expect(controller.getFocusedItem()).toBe(item);
  }
});

// The subscripts of x and y count together: `y_{1}` and `x_2` are taken, so both new headers get
// 3, although `x_{1}` and `y_{2}` are free. The third header is an empty column.
test('a new table takes the next free subscript', () => {
  const { controller } = makeCalculator([expression('1'), expression('2', { latex: 'y_{1}=x_2' })]);
  controller.dispatch({ type: 'set-item-latex', id: '1', latex: 'table' });
  const table = controller.getItemModelByIndex(0)!;
  const headers = table.type === 'table' && table.columnModels.map((column) => column.latex);
  expect(headers).toEqual(['x_{3}', 'y_{3}', '']);
});

test('a secret word is told to the page and not stored', () => {
  const { controller, get } = makeCalculator([expression('1', { latex: 'prid' })]);
  // The mock dispatches `render`, which may not wait for a running dispatch but throws. The test
  // therefore also fails if the word is told before the dispatch has ended.
  controller.triggerEasterEgg = vi.fn(() => controller.dispatch({ type: 'render' }));
  controller.dispatch({ type: 'set-item-latex', id: '1', latex: 'pride' });
  expect(controller.triggerEasterEgg).toHaveBeenCalledExactlyOnceWith('pride');
  expect(get('expression', '1').latex).toBe('prid');
});

// Each case gives the fields of the row before, an action without its id, and the fields expected
// after. The comparison is partial, so fields that a case does not list may change unnoticed.
test.for<[what: string, before: object, action: object, after: object]>([
  [
    'switching off all that is drawn hides the expression',
    { points: false, fill: false },
    { type: 'set-item-lines', lines: false },
    { hidden: true },
  ],
  [
    'a new style shows it',
    { hidden: true },
    { type: 'set-item-linewidth', lineWidth: '3' },
    { hidden: false, lineWidth: '3' },
  ],
  [
    'without its points nothing can be dragged',
    { dragMode: 'XY' },
    { type: 'set-item-points', points: false },
    { dragMode: 'NONE' },
  ],
  [
    'a label of another kind starts empty',
    { label: '`a`', editableLabelMode: 'MATH', interactiveLabel: true },
    { type: 'set-item-editable-label-mode', editableLabelMode: 'TEXT' },
    { label: '', editableLabelMode: 'TEXT', interactiveLabel: false },
  ],
  [
    'a label that becomes editable keeps its text',
    { label: 'a' },
    { type: 'set-item-editable-label-mode', editableLabelMode: 'MATH' },
    { label: 'a' },
  ],
  [
    'a hidden label is neither a button nor editable',
    { showLabel: true, interactiveLabel: true, editableLabelMode: 'TEXT' },
    { type: 'set-item-showlabel', showLabel: false },
    { interactiveLabel: false, editableLabelMode: 'NONE' },
  ],
  [
    'emptying the text brings back the standard style',
    { latex: 'x', lineWidth: '9', showLabel: true, label: 'a' },
    { type: 'set-item-latex', latex: '' },
    { latex: '', lineWidth: '', showLabel: false, label: '', color: colors.RED },
  ],
])('%s', ([, before, action, after]) => {
  const { controller, get, answer } = makeCalculator([expression('1', before)]);
  answer('1', { expression_type: 'X_OR_Y' } as object);
  // The cases leave out the id because all of them act on the one row '1'. The cast is needed
  // since they are typed as plain objects, so a misspelt action type would not be caught here.
  controller.dispatch({ id: '1', ...action } as Action);
  expect(get('expression', '1')).toMatchObject(after);
});

test('showing a member of a hidden folder shows the folder', () => {
  const { controller, get } = makeCalculator([
    { type: 'folder', id: '1', hidden: true },
    expression('2', { folderId: '1' }),
    { type: 'table', id: '3', folderId: '1', columns: [{ id: '4', latex: 'x', points: false }] },
  ]);
  // The expression's own flag is false from the start; it is out of sight because of its folder.
  // The toggle must therefore clear the folder's flag and not set the expression's.
  controller.dispatch({ type: 'toggle-item-hidden', id: '2' });
  expect([get('folder', '1').hidden, get('expression', '2').hidden]).toEqual([false, false]);
  // Hides the folder again, so that the column's toggle has something to show.
  controller.dispatch({ type: 'toggle-item-hidden', id: '1' });
  controller.dispatch({ type: 'toggle-tablecolumn-hidden', tableId: '3', columnId: '4' });
  expect(get('folder', '1').hidden).toBe(false);
  // The column began with its points off, so making it visible must switch them on as well.
  expect(get('table', '3').columnModels[0]).toMatchObject({ hidden: false, points: true });
});

test('a copy follows its original, in the same folder, without the focus', () => {
  const { controller } = makeCalculator([
    { type: 'folder', id: '1' },
    expression('2', { folderId: '1', latex: 'a', lineWidth: '4' }),
    expression('3', { folderId: '1' }),
  ]);
  controller.dispatch({ type: 'move-focus-to-item', id: '3' });
  controller.dispatch({ type: 'duplicate-expression', id: '2' });
  // Index 2 lies right after the original at 1, ahead of row '3', which had the focus and keeps
  // it.
  expect(controller.getItemModelByIndex(2)).toMatchObject({
    folderId: '1',
    latex: 'a',
    lineWidth: '4',
  });
  expect(controller.getFocusedItem()?.id).toBe('3');
});

test('new ids keep clear of those that the host chose', () => {
  const { controller } = makeCalculator([expression('41'), expression('a99')]);
  controller.dispatch({ type: 'add-item-to-end-from-api', state: expression('45') });
  for (let count = 0; count < 5; count++) controller.dispatch({ type: 'new-expression-at-end' });
  const ids = controller.getAllItemModels().map((item) => item.id);
  // The empty last row 'a99' has given way to the host's '45'. Counting goes on after 41 and gives
  // 42, 43 and 44, skips 45 because it is in use, then gives 46 and 47.
  expect(ids).toEqual(['41', '45', '42', '43', '44', '46', '47']);
});

// Rules '1' and '3' lead to '4': the gap at 2 is not filled.
test('a new rule takes the id after the largest', () => {
  const rules = ['1', '3'].map((id) => ({ id, assignment: '', expression: '' }));
  const clickableInfo = { enabled: true, description: '', rules };
  const { controller, get } = makeCalculator([expression('1', { clickableInfo })]);
  controller.dispatch({ type: 'add-clickableinfo-rule', id: '1' });
  expect(get('expression', '1').clickableInfo.rules.map((rule) => rule.id)).toEqual([
    '1',
    '3',
    '4',
  ]);
});

test('sliders and simulations never play together', () => {
  const { controller, get, answer } = makeCalculator([
    expression('1', { latex: 'a=1' }),
    { type: 'simulation', id: '2' },
    { type: 'simulation', id: '3' },
  ]);
  // Row '1' can play only as a slider, and it is the engine's answer that makes it one.
  answer('1', { is_slider: true, constant_value: 1 });
  const getPlaying = () => [
    get('expression', '1').slider.isPlaying,
    get('simulation', '2').isPlaying,
    get('simulation', '3').isPlaying,
  ];
  controller.dispatch({ type: 'set-slider-isplaying', id: '1', isPlaying: true });
  controller.dispatch({ type: 'set-simulation-isplaying', id: '2', isPlaying: true });
  expect(getPlaying()).toEqual([false, true, false]);
  controller.dispatch({ type: 'set-simulation-isplaying', id: '3', isPlaying: true });
  expect(getPlaying()).toEqual([false, false, true]);
  controller.dispatch({ type: 'set-slider-isplaying', id: '1', isPlaying: true });
  expect(getPlaying()).toEqual([true, false, false]);
});

// Fake timers also replace `Date`, so the retry test can measure waiting times without waiting.
// `afterEach` gives the real clock back even when a test fails.
beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test('failed pictures are tried again later and later, without ticks', () => {
  const { controller, get } = makeCalculator([{ type: 'image', id: '1', image_url: 'data:,' }]);
  const tries: number[] = [];
  const start = Date.now();
  controller.subToChanges(() => {
    expect(controller.shouldDispatchTickNextFrame()).toBe(false);
    // Views are also updated when a picture has failed, and those updates are no new try.
    if (get('image', '1').loadStatus !== 'loading') return;
    tries.push(Math.round((Date.now() - start) / 1000));
    // The failure has to come from a timer: this callback runs inside a dispatch, where
    // `image-load-error` would throw.
    setTimeout(() => controller.dispatch({ type: 'image-load-error', id: '1' }), 10);
  });
  controller.dispatch({ type: 'image-load-error', id: '1' });
  vi.advanceTimersByTime(30_000);
  // In whole seconds the gaps are 2, 4, 8 and 16, each twice the one before. Rounding hides the 10
  // milliseconds that a failure takes.
  expect(tries).toEqual([0, 2, 6, 14, 30]);
});

test('an emptied row keeps its rules and its label until the user leaves it', () => {
  const rules = [{ id: '1', assignment: 'a', expression: '5' }];
  const clickableInfo = { enabled: true, description: '', rules };
  const { controller, get } = makeCalculator([
    { type: 'expression', id: '1' },
    { type: 'expression', id: '2', latex: '(0,0)', label: 'P', clickableInfo },
  ]);
  const type = (latex: string) => controller.dispatch({ type: 'set-item-latex', id: '2', latex });
  // Fetched once and compared to the end, so the checks after an undo also require that undo
  // writes into the same model instead of replacing it.
  const point = get('expression', '2');
  const kept = { label: 'P', clickableInfo };
  controller.dispatch({ type: 'move-focus-to-item', id: '2' });
  type('');
  type('7');
  controller.dispatch({ type: 'undo' });
  type('(2,3)');
  // Emptying, typing, undoing and typing again all happen with the focus in the row, so nothing
  // has been dropped yet.
  expect(point).toMatchObject(kept);
  type('');
  controller.dispatch({ type: 'move-focus-to-item', id: '1' });
  expect(point).toMatchObject({ label: '', clickableInfo: { enabled: false } });
  // To leave the row is no step.
  controller.dispatch({ type: 'undo' });
  // A single undo takes back the emptying, and with it the loss of label and rules that leaving
  // the row caused.
  expect(point).toMatchObject({ latex: '(2,3)', ...kept });
  controller.dispatch({ type: 'move-focus-to-item', id: '2' });
  type('');
  const properties = { latex: '(4,5)' };
  // The host fills the row before the user leaves it. It is no longer empty at that moment, so
  // label and rules stay.
  controller.dispatch({ type: 'set-expression-properties-from-api', id: '2', properties });
  controller.dispatch({ type: 'move-focus-to-item', id: '1' });
  expect(point).toMatchObject({ latex: '(4,5)', ...kept });
});

test('what a host sets in an emptied row holds for what is typed there next', () => {
  const { controller, get } = makeCalculator([
    expression('1', { latex: 'y=x', lineWidth: '4', lineStyle: 'DASHED' }),
  ]);
  controller.dispatch({ type: 'move-focus-to-item', id: '1' });
  controller.dispatch({ type: 'set-item-latex', id: '1', latex: '' });
  const properties = { lineStyle: 'DOTTED', hidden: true };
  controller.dispatch({ type: 'set-expression-properties-from-api', id: '1', properties });
  controller.dispatch({ type: 'set-item-latex', id: '1', latex: 'y=2' });
  // The host's DOTTED wins over the earlier DASHED and the row stays hidden, while the width of 4,
  // which the host did not touch, comes back from before the emptying.
  expect(get('expression', '1')).toMatchObject({ ...properties, lineWidth: '4' });
});

test('what is typed into an emptied row is shown, whatever became of the graph before', () => {
  const hidden = { latex: 'y=x', lines: false, hidden: true, lineWidth: '4' };
  const { controller, get, answer } = makeCalculator([expression('1', hidden)]);
  answer('1', { expression_type: 'X_OR_Y' } as object);
  controller.dispatch({ type: 'move-focus-to-item', id: '1' });
  for (const latex of ['', 'y=2']) controller.dispatch({ type: 'set-item-latex', id: '1', latex });
  // Here `hidden` and `lines: false` date from before the emptying, so they do not carry over to
  // the new text, unlike the width. In the test above the host hid the row after it was emptied,
  // and there it stays hidden.
  const shown = { latex: 'y=2', hidden: false, lines: undefined, lineWidth: '4' };
  expect(get('expression', '1')).toMatchObject(shown);
});
