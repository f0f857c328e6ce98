import { expect, test } from 'vitest';
import type { ItemState } from '#core/graphing-calc/json/state';
import type GraphingController from '#main/controller';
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

test('a reset that is undone at once is no more than undone', () => {
  const { controller, get } = makeCalculator([{ type: 'expression', id: '1' }]);
  controller.dispatch({ type: 'set-item-latex', id: '1', latex: 'mine' });
  controller.dispatch({ type: 'clear-unsaved-changes' });
  controller.dispatch({ type: 'reset-graph' });
  controller.dispatch({ type: 'toast/undo' });
  expect([get('expression', '1').latex, controller.hasUnsavedChanges()]).toEqual(['mine', false]);
  controller.dispatch({ type: 'undo' });
  expect(get('expression', '1').latex).toBe('');
});

function undoAll(controller: GraphingController): number {
  let steps = 0;
  for (; controller.canUndo(); steps++) controller.dispatch({ type: 'undo' });
  return steps;
}

test('the replaced graph stays behind the oldest step', () => {
  const { controller, get } = makeCalculator([{ type: 'expression', id: '1', latex: 'old' }]);
  controller.dispatch({ type: 'set-item-latex', id: '1', latex: 'mine' });
  controller.dispatch({ type: 'reset-graph' });
  for (let step = 0; step < 300; step++) controller.dispatch({ type: 're-randomize' });
  expect([undoAll(controller), get('expression', '1').latex]).toEqual([199, 'mine']);
  controller.dispatch({ type: 'redo' });
  expect(get('expression', '1').latex).toBe('');
});

test('what is typed into one field pushes out no older step', () => {
  const { controller, get } = makeCalculator([
    { type: 'expression', id: '1' },
    { type: 'expression', id: '2', latex: 'deleted by mistake' },
  ]);
  controller.dispatch({ type: 'remove-item-by-id', id: '2' });
  const location = { type: 'expression', id: '1' } as const;
  controller.dispatch({ type: 'set-focus-location', location });
  for (let length = 1; length <= 300; length++) {
    controller.dispatch({ type: 'set-item-latex', id: '1', latex: 'x'.repeat(length) });
  }
  controller.dispatch({ type: 'undo' });
  expect(get('expression', '1').latex).toHaveLength(299);
  undoAll(controller);
  expect(get('expression', '2').latex).toBe('deleted by mistake');
});

test('what the engine changes is no step, what an animation held back is one', () => {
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
  // The rows that only the other text needed are gone again.
  grow(4);
  expect([get('expression', '1').latex, get('table', '2').rowModels.length]).toEqual(['a=b', 6]);
});
