import { expect, test, vi } from 'vitest';
import type { ItemState } from '#core/graphing-calc/json/state';
import type { HelperProxy } from '#graphing-calc/models/helper-expression';
import { ObservableModel } from '#observable_model';
import { makeCalculator } from './test-calculator';

const slider = { is_slider: true, assignment: 'a', raw_slider_latex: 'a=1', constant_value: 1 };

test('a drag is one undo step', () => {
  const { controller, get, answer } = makeCalculator([
    { type: 'expression', id: '1', latex: 'a=1' },
  ]);
  answer('1', slider);
  controller.dispatch({ type: 'set-slider-dragging', id: '1', dragging: true });
  for (const target of [2, 3, 4]) {
    controller.dispatch({ type: 'adjust-slider-by-dragging-thumb', id: '1', target });
  }
  expect(controller.canUndo()).toBe(false);
  controller.dispatch({ type: 'set-slider-dragging', id: '1', dragging: false });
  controller.dispatch({ type: 'undo' });
  expect([get('expression', '1').latex, controller.canUndo()]).toEqual(['a=1', false]);
  controller.dispatch({ type: 'redo' });
  expect(get('expression', '1').latex).toBe('a=4');
});

test('panels are no step, but undo brings them back as they were', () => {
  const { controller, get } = makeCalculator([{ type: 'expression', id: '1' }]);
  controller.dispatch({ type: 'toggle-graph-settings' });
  expect(controller.canUndo()).toBe(false);
  controller.dispatch({ type: 'set-item-latex', id: '1', latex: 'x' });
  controller.dispatch({ type: 'close-graph-settings' });
  controller.dispatch({ type: 'set-item-latex', id: '1', latex: 'xx' });
  controller.dispatch({ type: 'undo' });
  expect([get('expression', '1').latex, controller.isGraphSettingsOpen()]).toEqual(['x', true]);
});

test('only a real change ends redo', () => {
  const { controller } = makeCalculator([{ type: 'expression', id: '1' }]);
  controller.dispatch({ type: 'set-item-latex', id: '1', latex: 'x' });
  controller.dispatch({ type: 'undo' });
  controller.dispatch({ type: 'set-edit-list-mode', isEditListMode: true });
  // The owner follows the shape of the viewport.
  controller.graphSettings.setProperty('squareAxes', false);
  controller.dispatch({ type: 'render' });
  expect(controller.canRedo()).toBe(true);
  controller.dispatch({ type: 're-randomize' });
  expect([controller.canRedo(), controller.canUndo()]).toEqual([false, true]);
  controller.dispatch({ type: 'undo' });
  expect(controller.getRandomSeed()).toBe('a');
});

test('a loaded graph can be undone when its sender says so', () => {
  const { controller, get } = makeCalculator([{ type: 'expression', id: '1', latex: 'old' }]);
  const earlier = get('expression', '1');
  const list: ItemState[] = [{ type: 'expression', id: '1', latex: 'new' }];
  const state = { version: 9, randomSeed: 'b', graph: {}, expressions: { list } };
  controller.dispatch({ type: 'set-state', state, opts: { allowUndo: true } });
  expect(get('expression', '1')).not.toBe(earlier);
  controller.dispatch({ type: 'undo' });
  expect([get('expression', '1').latex, controller.getRandomSeed()]).toEqual(['old', 'a']);
  controller.dispatch({ type: 'redo' });
  expect([get('expression', '1').latex, controller.getRandomSeed()]).toEqual(['new', 'b']);
  controller.dispatch({ type: 'set-state', state });
  expect([controller.canUndo(), controller.canRedo()]).toEqual([false, false]);
});

test.for<[what: string, state: unknown]>([
  ['is no JSON', '{"version": 9,'],
  ['has no list', { version: 9, graph: {}, expressions: { list: null } }],
  ['fails halfway', { version: 9, graph: { xAxisLabel: 'broken' }, expressions: { list: [] } }],
])('a state that %s leaves the open graph alone', ([, state]) => {
  const { controller, evaluator, grapher } = makeCalculator([
    { type: 'expression', id: '1', latex: 'y=x' },
  ]);
  controller.dispatch({ type: 'set-item-latex', id: '1', latex: 'y=2x' });
  const setGrapherState = grapher.setGrapherState.bind(grapher);
  vi.spyOn(grapher, 'setGrapherState').mockImplementation((given, options) => {
    setGrapherState(given, options);
    if ('xAxisLabel' in given) throw new Error('broken');
  });
  const before = controller.getState();
  expect(() => controller.dispatch({ type: 'set-state', state: state as string })).toThrow();
  // The next answer of the engine is enough to have everything in order again.
  controller.dispatch({ type: 'on-evaluator-changes', changes: {} });
  expect(controller.getState()).toEqual(before);
  expect(evaluator.statements.get('1')).toMatchObject({ latex: 'y=2x' });
  controller.dispatch({ type: 'undo' });
  expect(evaluator.statements.get('1')).toMatchObject({ latex: 'y=x' });
});

test('undoing a reset brings back the graph, still unsaved, and can itself be undone', () => {
  const { controller, get } = makeCalculator([{ type: 'expression', id: '1' }]);
  controller.dispatch({ type: 'set-item-latex', id: '1', latex: 'mine' });
  controller.dispatch({ type: 'reset-graph' });
  expect(controller.hasUnsavedChanges()).toBe(false);
  controller.dispatch({ type: 'set-item-latex', id: '1', latex: 'later' });
  controller.dispatch({ type: 'toast/undo' });
  expect([get('expression', '1').latex, controller.hasUnsavedChanges()]).toEqual(['mine', true]);
  controller.dispatch({ type: 'undo' });
  expect(get('expression', '1').latex).toBe('later');
});

test('a search ends with the graph it searched, but goes on in another language', () => {
  const { controller, get } = makeCalculator([{ type: 'expression', id: '1', latex: 'x' }]);
  controller.dispatch({ type: 'open-expression-search' });
  controller.dispatch({ type: 'update-expression-search-str', str: 'y' });
  const state = controller.getState();
  controller.dispatch({ type: 'set-state', state, opts: { isReload: true } });
  expect(get('expression', '1').filteredBySearch).toBe(true);
  controller.dispatch({ type: 'set-state', state });
  expect(get('expression', '1').filteredBySearch).toBe(false);
  expect(controller.getExpressionSearchOpen()).toBe(false);
});

test("the host's helper expressions outlive undo and a change of language", () => {
  const { controller, evaluator } = makeCalculator([{ type: 'expression', id: '1' }]);
  const state = { version: 9, graph: {}, expressions: { list: [] } };
  controller.dispatch({ type: 'set-state', state, opts: { allowUndo: true } });
  const proxy = new ObservableModel() as HelperProxy;
  controller.dispatch({ type: 'add-helper-expression', state: { id: '7', latex: 'a', proxy } });
  controller.dispatch({ type: 'undo' });
  controller.dispatch({ type: 'redo' });
  controller.dispatch({ type: 'set-state', state, opts: { isReload: true } });
  expect(evaluator.statements.has('7')).toBe(true);
  controller.dispatch({ type: 'set-state', state });
  expect(evaluator.statements.has('7')).toBe(false);
});

test('what the engine changes joins the present step, what an animation held back makes one', () => {
  const { controller, get, answer } = makeCalculator([
    { type: 'expression', id: '1', latex: 'a=1' },
    { type: 'table', id: '2', columns: [{ id: '3', latex: 'L' }] },
  ]);
  const grow = (length: number) => {
    const values = Array.from({ length }, (_, index) => index);
    answer('2', { column_data: [{ dependent: true, discrete: false, values }] } as never);
  };
  answer('1', slider);
  grow(4);
  expect([controller.canUndo(), controller.hasUnsavedChanges()]).toEqual([false, false]);

  // The slider moves on while the user types elsewhere, and is typed over in the end.
  controller.dispatch({ type: 'set-slider-isplaying', id: '1', isPlaying: true });
  controller.dispatch({ type: 'set-item-latex', id: '1', latex: 'a=b' });
  answer('1', { operator: '=', variables: ['b'] });
  controller.dispatch({ type: 'undo' });
  grow(6);
  expect([get('expression', '1').latex, controller.canRedo()]).toEqual(['a=1', true]);
  controller.dispatch({ type: 'redo' });
  expect([get('expression', '1').latex, get('table', '2').rowModels.length]).toEqual(['a=b', 6]);
});
