/*
 * Checks the dispatch rules of the controller: what may be asked for while a dispatch runs, what
 * an action without effect leaves alone, and when ticks are wanted. The tests step into a running
 * dispatch through `subToChanges`, whose callbacks run while the views are updated.
 */
import { expect, test, vi } from 'vitest';
import type { ActionType } from './controller/actions';
import { makeCalculator } from './controller/test-calculator';

test('focus changes and ticks wait for the end of a dispatch, after the owner heard of it', () => {
  const { controller } = makeCalculator([{ type: 'expression', id: '1' }]);
  const order: string[] = [];
  controller.onEventsEmitted = () => order.push('heard');
  const unsubscribe = controller.subToChanges(() => {
    // Must come first: the waiting actions update the views again, and a live subscriber would
    // queue them anew without end.
    unsubscribe();
    controller.dispatch({ type: 'set-focus-location', location: { type: 'expression', id: '1' } });
    controller.dispatch({ type: 'tick', time: 0 });
    controller.runAfterDispatch(() => order.push('callback'));
    expect(controller.getFocusLocation()).toBeUndefined();
  });
  controller.dispatch({ type: 'render' });
  // One 'heard' each for `render`, the focus change and the tick. Each waiting dispatch empties
  // the rest of the queue before it returns, so the plain callback still comes last.
  expect(order).toEqual(['heard', 'heard', 'heard', 'callback']);
  expect(controller.getSelectedItem()?.id).toBe('1');
});

test('any other action inside a dispatch ends both, and the next one works', () => {
  const { controller, get } = makeCalculator([{ type: 'expression', id: '1' }]);
  const typing = { type: 'set-item-latex', id: '1', latex: 'y=x' } as const;
  const unsubscribe = controller.subToChanges(() => controller.dispatch(typing));
  // The error passes through the outer `render` too, and names the inner action.
  expect(() => controller.dispatch({ type: 'render' })).toThrow('set-item-latex');
  expect(get('expression', '1').latex).toBe('');
  unsubscribe();
  controller.dispatch(typing);
  expect(get('expression', '1').latex).toBe('y=x');
});

// 'toString' is a name that plain objects inherit, so it must not pass for a known action.
test.for(['render', 'no such action', 'toString'])('"%s" only updates the views', (type) => {
  const { controller, evaluator } = makeCalculator([{ type: 'expression', id: '1', latex: 'x' }]);
  const update = vi.fn();
  controller.subToChanges(update);
  controller.dispatch({ type: type as ActionType } as { type: 'render' });
  expect(update).toHaveBeenCalledOnce();
  expect(evaluator.takeLog()).toEqual([]);
  expect(controller.canUndo()).toBe(false);
  expect(controller.hasUnsavedChanges()).toBe(false);
});

test('a calculator asks for ticks only while something moves', () => {
  const { controller, answer } = makeCalculator([{ type: 'expression', id: '1', latex: 'a=1' }]);
  answer('1', { is_slider: true, assignment: 'a', constant_value: 1 });
  controller.dispatch({ type: 'tick', time: 0 });
  expect(controller.shouldDispatchTickNextFrame()).toBe(false);

  controller.dispatch({ type: 'set-slider-isplaying', id: '1', isPlaying: true });
  for (const time of [0, 20, 40]) {
    // Asked before each tick: those at 0 and 20 must have requested their successor.
    expect(controller.shouldDispatchTickNextFrame()).toBe(true);
    controller.dispatch({ type: 'tick', time });
  }
  controller.dispatch({ type: 'set-slider-isplaying', id: '1', isPlaying: false });
  controller.dispatch({ type: 'tick', time: 60 });
  expect(controller.shouldDispatchTickNextFrame()).toBe(false);
});
