/*
 * Drives a calculator from `makeCalculator` through `dispatch` and checks what the audio trace
 * does to sounds, events, subscribers and the keypad. Where calls on the audio graph matter,
 * `Object.assign` puts logging functions over its methods. Elsewhere it sets only
 * `audioTraceActive`, so the keypad reacts to a trace that was never really entered.
 */
import { expect, test, vi } from 'vitest';
import { makeCalculator } from './test-calculator';

test('the trace moves once the action is over, and changes its sound at once', () => {
  const { controller, grapher } = makeCalculator();
  const order: string[] = [];
  const log = (name: string) => (argument: unknown) => void order.push(`${name} ${argument}`);
  Object.assign(grapher.audioGraph, {
    ...{ adjustVolume: log('volume'), adjustPlaybackSpeed: log('speed') },
    reportMove: (move: (navigator: object) => void) => move({ moveToPoint: log('move') }),
  });
  controller.subToChanges(() => order.push('views'));
  controller.dispatch({ type: 'keypad/audio-trace', command: 'volume-up' });
  controller.dispatch({ type: 'keypad/audio-trace', command: 'next-point' });
  controller.dispatch({ type: 'set-audio-trace-speed', speed: 3 });
  // Volume and speed are logged before the 'views' of their own dispatch, and the move after it: a
  // point must be sought on the graph as the action leaves it.
  expect(order).toEqual(['volume up', 'views', 'views', 'move 1', 'speed 3', 'views']);
});

test('the owner shows the shortcuts, where there is a graph to trace', () => {
  const { controller, grapher } = makeCalculator();
  const shows: boolean[] = [];
  controller.onEventsEmitted = vi.fn((events) => void shows.push(events.showHotkeysModal));
  const press = (command: string) => controller.dispatch({ type: 'keypad/audio-trace', command });
  press('keyboard-shortcuts');
  // No command has this name, but a plain object would find its inherited method under it. The
  // lookup must come back empty, and no event be raised.
  press('toString');
  grapher.type = '3d';
  press('keyboard-shortcuts');
  expect(shows).toEqual([true, false, false]);
});

test.for<[height: number, isOpen: boolean]>([
  [600, true],
  [200, false],
])(
  'in a calculator of height %i, the keypad comes with the trace: %s; it goes with it',
  ([height, isOpen]) => {
    const { controller, grapher } = makeCalculator([{ type: 'expression', id: '1' }]);
    controller.dispatch({ type: 'ui/container-resized', size: { width: 320, height } });
    Object.assign(grapher.audioGraph, { audioTraceActive: true });
    controller.dispatch({ type: 'keypad/audio' });
    expect(controller.isKeypadOpen()).toBe(isOpen);
    // With the trace off, even a wide container and a focused item must leave the keypad closed.
    Object.assign(grapher.audioGraph, { audioTraceActive: false });
    controller.dispatch({ type: 'keypad/123' });
    controller.dispatch({ type: 'ui/container-resized', size: { width: 1000, height } });
    controller.dispatch({ type: 'move-focus-to-item', id: '1' });
    expect([controller.needsFakeKeypad(), controller.isKeypadOpen()]).toEqual([true, false]);
  },
);

test.for([400, 1000])('at a width of %i the keys of the trace hide and come back', (width) => {
  const { controller, grapher } = makeCalculator();
  controller.dispatch({ type: 'ui/container-resized', size: { width, height: 600 } });
  Object.assign(grapher.audioGraph, { audioTraceActive: true });
  controller.dispatch({ type: 'keypad/audio' });
  controller.dispatch({ type: 'keypad/set-minimized', minimized: true });
  expect(controller.isKeypadOpen()).toBe(false);
  controller.dispatch({ type: 'keypad/set-minimized', minimized: false });
  // Minimizing keeps the layout, so the keys that come back are those of the trace and not the
  // ordinary ones.
  expect([controller.isKeypadOpen(), controller.getKeypadLayout()]).toEqual([true, 'audio']);
});
