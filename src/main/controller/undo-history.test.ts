import { afterEach, expect, test, vi } from 'vitest';
import type { ItemState } from '#core/graphing-calc/json/state';
import * as Table from '#graphing-calc/models/table';
import type GraphingController from '#main/controller';
import { makeCalculator } from './test-calculator';
import { beginDeedOfHost } from './undo-history';

afterEach(() => void vi.useRealTimers());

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

test('a zoom that settles while a point of a table is dragged does not split the drag', () => {
  const columns = ['1', '2'].map((value) => ({ id: `c${value}`, latex: '', values: [value] }));
  const { controller, get } = makeCalculator([{ type: 'table', id: '1', columns }]);
  const table = get('table', '1');
  const drag = (value: string, isDragging: boolean) => {
    Table.setIsDraggingOnGrapher(table, isDragging);
    Table.setCellLatex(table, { row: 1, column: 1 }, value);
    controller.dispatch({ type: 'tick', time: 0 });
  };
  drag('3', true);
  const viewport = { xmin: -1, xmax: 1, ymin: -1, ymax: 1 };
  controller.dispatch({ type: 'commit-user-requested-viewport', viewport });
  drag('4', true);
  drag('4', false);
  controller.dispatch({ type: 'undo' });
  expect(table.columns[1].values[0]).toBe('2');
});

test('undo goes back to before a run, and starts nothing', () => {
  const { controller, get, answer } = makeCalculator([
    { type: 'expression', id: '1', latex: 'a=1' },
    { type: 'expression', id: '2' },
  ]);
  answer('1', slider);
  let time = 0;
  const run = () => {
    for (let frame = 0; frame < 10; frame++)
      controller.dispatch({ type: 'tick', time: time++ * 16 });
    return read();
  };
  const read = () => [get('expression', '1').latex, get('expression', '2').latex].join();
  const play = (isPlaying: boolean) =>
    controller.dispatch({ type: 'set-slider-isplaying', id: '1', isPlaying });

  play(true);
  const end = run();
  play(false);
  controller.dispatch({ type: 'undo' });
  expect([run(), controller.canUndo()]).toEqual(['a=1,', false]);
  controller.dispatch({ type: 'redo' });
  expect(run()).toBe(end);
  controller.dispatch({ type: 'undo' });

  // What is typed meanwhile is taken back first, and the run goes on.
  play(true);
  run();
  controller.dispatch({ type: 'set-item-latex', id: '2', latex: 'x' });
  const typed = run();
  controller.dispatch({ type: 'undo' });
  expect(read()).toBe(typed.replace('x', ''));
  expect(run()).not.toBe(typed.replace('x', ''));
  controller.dispatch({ type: 'undo' });
  expect([run(), controller.canUndo(), controller.canRedo()]).toEqual(['a=1,', false, true]);
});

test('what a host changes again and again takes no step from the user', () => {
  vi.useFakeTimers({ toFake: ['performance'] });
  const { controller, get } = makeCalculator([
    { type: 'expression', id: '1', latex: 'a=0' },
    { type: 'expression', id: '2', latex: 'typed' },
  ]);
  const set = (latex: string) =>
    controller.dispatch({
      type: 'set-expression-properties-from-api',
      id: '1',
      properties: { latex },
    });
  const go = (type: 'undo' | 'redo') => {
    controller.dispatch({ type });
    return [get('expression', '1').latex, get('expression', '2').latex];
  };
  vi.advanceTimersByTime(5000);
  set('a=1');
  controller.dispatch({ type: 'set-item-latex', id: '2', latex: '' });
  for (const latex of ['a=2', 'a=3', 'a=4']) set(latex);
  expect(go('undo')).toEqual(['a=1', 'typed']);
  set('a=5');
  expect(go('redo')).toEqual(['a=4', '']);
  expect(go('undo')).toEqual(['a=5', 'typed']);
  // The first change of the host can be undone, and so can one to what the user has changed since.
  expect(go('undo')).toEqual(['a=0', 'typed']);
  controller.dispatch({ type: 'set-item-latex', id: '1', latex: 'a=mine' });
  set('a=6');
  expect(go('undo')).toEqual(['a=mine', 'typed']);
});

test('undo takes back what the host did in one go, and nothing that the user did', () => {
  vi.useFakeTimers({ toFake: ['performance'] });
  const { controller, get } = makeCalculator([
    { type: 'expression', id: '1', latex: 'a=0' },
    { type: 'expression', id: '2', latex: 'b=0' },
    { type: 'expression', id: '3', latex: '' },
  ]);
  const set = (id: string, latex: string) =>
    controller.dispatch({
      type: 'set-expression-properties-from-api',
      id,
      properties: { latex },
    });
  const type = (latex: string) => controller.dispatch({ type: 'set-item-latex', id: '3', latex });
  const read = () => ['1', '2', '3'].map((id) => get('expression', id).latex).join(' ');
  const go = (name: 'undo' | 'redo') => {
    controller.dispatch({ type: name });
    return read();
  };
  const wait = () => vi.advanceTimersByTime(5000);
  set('1', 'a=1');
  type('x');
  wait();
  set('1', 'a=2');
  set('2', 'b=2');
  expect(go('undo')).toBe('a=1 b=0 x');
  go('redo');
  wait();
  set('1', 'a=3');
  expect([go('undo'), go('undo')]).toEqual(['a=2 b=2 x', 'a=1 b=0 x']);

  // Live data takes no step, whatever the user does meanwhile.
  type('xy');
  wait();
  for (let time = 0; time <= 100; time++) {
    if (time === 30) type('xyz');
    if (time === 50) beginDeedOfHost(controller);
    if (time === 60) expect(go('undo')).toMatch(/xy$/);
    if (time === 70) beginDeedOfHost(controller);
    set('1', `a=${time}`);
    vi.advanceTimersByTime(30);
  }
  expect(go('redo')).toMatch(/xyz$/);
  expect([go('undo'), go('undo'), go('undo')]).toEqual(['a=100 b=0 xy', 'a=1 b=0 xy', 'a=1 b=0 x']);

  // What comes less often takes none either while there is something to redo.
  wait();
  set('2', 'b=1');
  expect(go('redo')).toBe('a=1 b=0 xy');
});

test('what a host sets beside the graph that it loads is no step of its own', () => {
  const { controller } = makeCalculator([{ type: 'expression', id: '1' }]);
  const set = (randomSeed: string) => {
    controller.graphSettings.setProperty('randomSeed', randomSeed);
    controller.dispatch({ type: 'render' });
  };
  set('b');
  expect(controller.canUndo()).toBe(false);
  const state = controller.getBlankState();
  controller.dispatch({ type: 'set-state', state, opts: { allowUndo: true } });
  set('c');
  expect(undoAll(controller)).toBe(1);
});

test.for<[begin: string, seconds: number, end: string]>([
  ['', 0, 'a=1 y=ax'],
  ['', 10, 'a=1 y=ax'],
  ['y=x', 0, 'y=x a=1 y=ax'],
  ['y=x', 10, 'y=x'],
])('undo ends at what the host began with: "%s", and more after %i s', ([begin, seconds, end]) => {
  vi.useFakeTimers({ toFake: ['performance'] });
  const { controller } = makeCalculator([{ type: 'expression', id: '1', latex: begin }]);
  vi.advanceTimersByTime(1000 * seconds);
  for (const [id, latex] of Object.entries({ a: 'a=1', curve: 'y=ax' })) {
    const state = { type: 'expression', id, latex } as const;
    controller.dispatch({ type: 'add-item-to-end-from-api', state });
  }
  controller.dispatch({ type: 'set-item-latex', id: 'curve', latex: 'y=ax+1' });
  undoAll(controller);
  const rows = controller.getState().expressions!.list as { latex?: string }[];
  expect(rows.map(({ latex }) => latex).join(' ')).toBe(end);
});

test('what a host takes out of the graph that it has loaded can be had back', () => {
  const { controller, get } = makeCalculator([
    { type: 'expression', id: '1', latex: 'x' },
    { type: 'expression', id: '2' },
  ]);
  controller.dispatch({ type: 'remove-item-by-id', id: '1' });
  controller.dispatch({ type: 'undo' });
  expect(get('expression', '1').latex).toBe('x');
});

test('what comes late into a blank graph leaves what can be redone', () => {
  vi.useFakeTimers({ toFake: ['performance'] });
  const { controller, get } = makeCalculator([{ type: 'expression', id: '1' }]);
  controller.dispatch({ type: 'set-item-latex', id: '1', latex: 'mine' });
  controller.dispatch({ type: 'undo' });
  for (const id of ['a', 'b']) {
    vi.advanceTimersByTime(5000);
    const state = { type: 'expression', id, latex: `${id}=1` } as const;
    controller.dispatch({ type: 'add-item-to-end-from-api', state });
  }
  controller.dispatch({ type: 'redo' });
  expect(get('expression', '1').latex).toBe('mine');
});

test('a playing slider that the host takes away leaves what can be redone', () => {
  const { controller, get, answer } = makeCalculator([
    { type: 'expression', id: '1', latex: 'a=1' },
    { type: 'expression', id: '2' },
  ]);
  answer('1', slider);
  controller.dispatch({ type: 'set-item-latex', id: '2', latex: 'mine' });
  controller.dispatch({ type: 'undo' });
  controller.dispatch({ type: 'set-slider-isplaying', id: '1', isPlaying: true });
  for (const time of [0, 500]) controller.dispatch({ type: 'tick', time });
  expect(get('expression', '1').latex).not.toBe('a=1');
  controller.dispatch({ type: 'remove-item-by-id', id: '1' });
  controller.dispatch({ type: 'redo' });
  expect(get('expression', '2').latex).toBe('mine');
});

test('sliders that a host takes away while they play come back at once, as they were seen last', () => {
  vi.useFakeTimers({ toFake: ['performance'] });
  const { controller, get, answer } = makeCalculator([
    { type: 'expression', id: '1', latex: 'a=1' },
    { type: 'expression', id: '2', latex: 'b=1' },
    { type: 'expression', id: '3' },
  ]);
  answer('1', slider);
  answer('2', { ...slider, assignment: 'b', raw_slider_latex: 'b=1' });
  controller.dispatch({ type: 'set-item-latex', id: '3', latex: 'x' });
  vi.advanceTimersByTime(5000);
  const read = () => [get('expression', '1').latex, get('expression', '2').latex];
  for (const id of ['1', '2']) {
    controller.dispatch({ type: 'set-slider-isplaying', id, isPlaying: true });
  }
  for (const time of [0, 500]) controller.dispatch({ type: 'tick', time });
  const seen = read();
  expect(seen).not.toContain('b=1');
  for (const id of ['1', '2']) controller.dispatch({ type: 'remove-item-by-id', id });
  controller.dispatch({ type: 'undo' });
  expect(read()).toEqual(seen);
});

test.for(['at once', 'a moment later'])(
  'what a host answers %s is undone with the change',
  (when) => {
    vi.useFakeTimers({ toFake: ['performance'] });
    const { controller, get } = makeCalculator([
      { type: 'expression', id: '1' },
      { type: 'expression', id: '2' },
    ]);
    const set = (id: string, properties: object) =>
      controller.dispatch({ type: 'set-expression-properties-from-api', id, properties });
    const answer = () => {
      const { length } = get('expression', '1').latex;
      const latex = `b=${length}`;
      set('2', { latex });
      // It may also be about the very row.
      set('1', { color: `#00000${length}` });
      return latex;
    };
    if (when === 'at once') controller.onEventsEmitted = ({ change }) => void (change && answer());
    for (const latex of ['x', 'xx', 'xxx']) {
      controller.dispatch({ type: 'set-item-latex', id: '1', latex });
      vi.advanceTimersByTime(300);
      answer();
      vi.advanceTimersByTime(5000);
    }
    // Nor does an answer come between when the change was taken back before it, and made again.
    controller.dispatch({ type: 'set-item-latex', id: '1', latex: 'xxxx' });
    for (const type of ['undo', 'redo', 'undo'] as const) {
      controller.dispatch({ type });
      answer();
    }
    expect(get('expression', '1').latex).toBe('xxx');
    controller.dispatch({ type: 'undo' });
    expect([answer(), undoAll(controller)]).toEqual(['b=2', 2]);
  },
);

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
  // The paper decides it with every viewport.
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

test('the notice of a reset goes with the next change, and undo leads back behind both', () => {
  const { controller, get } = makeCalculator([{ type: 'expression', id: '1' }]);
  controller.dispatch({ type: 'set-item-latex', id: '1', latex: 'mine' });
  controller.dispatch({ type: 'reset-graph' });
  controller.dispatch({ type: 'render' });
  expect([controller.hasUnsavedChanges(), controller.hasVisibleAndUndoableToast()]).toEqual([
    false,
    true,
  ]);
  controller.dispatch({ type: 'set-item-latex', id: '1', latex: 'later' });
  expect(controller.getToastData()).toEqual({});
  controller.dispatch({ type: 'undo' });
  controller.dispatch({ type: 'undo' });
  expect([get('expression', '1').latex, controller.hasUnsavedChanges()]).toEqual(['mine', true]);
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
  controller.dispatch({ type: 'finish-deleting-item-after-animation', id: '2' });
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

test('what a host changes every few seconds pushes out no step of the user', () => {
  vi.useFakeTimers({ toFake: ['performance'] });
  const { controller, get } = makeCalculator([
    { type: 'expression', id: '1', latex: 'old' },
    { type: 'expression', id: '2' },
  ]);
  controller.dispatch({ type: 'set-item-latex', id: '1', latex: 'mine' });
  for (let time = 1; time <= 300; time++) {
    vi.advanceTimersByTime(5000);
    const properties = { latex: String(time) };
    controller.dispatch({ type: 'set-expression-properties-from-api', id: '2', properties });
  }
  undoAll(controller);
  expect(get('expression', '1').latex).toBe('old');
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
