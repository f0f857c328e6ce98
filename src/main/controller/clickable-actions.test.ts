/*
 * Checks how clicks and simulation steps wait for the engine, when they are dropped, and how undo,
 * loading and the user's own edits affect them. `open` builds a graph in which a point and a
 * simulation both write `a`, and the engine answers only when a test calls `evaluate`. Fake timers
 * make the age of a click and the pace of a simulation exact. A typical test clicks or ticks,
 * moves the clock, lets the engine answer, and reads `a` back.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { ItemState } from '#core/graphing-calc/json/state';
import { makeCalculator } from './test-calculator';

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
});

/**
 * The hard limits 0 to 3 let a test see whether a rule that passes them changes them. The id and
 * the variable name are separate, so two rows can define the same variable.
 */
const slider = (id: string, name: string): ItemState => ({
  ...{ type: 'expression', id, latex: `${name}=0` },
  slider: { hardMin: true, min: '0', hardMax: true, max: '3' },
});

/** A clickable point and a simulation, each with a rule that writes `a`, and an engine in the test's hand. */
function open(...more: ItemState[]) {
  const clickableInfo = {
    ...{ enabled: true, description: '' },
    rules: [{ id: '1', assignment: 'a', expression: 'a+1' }],
  };
  const calculator = makeCalculator([
    slider('a', 'a'),
    { type: 'expression', id: 'point', latex: '(1,2)', clickableInfo },
    { type: 'simulation', id: 'clock', clickableInfo },
    ...more,
  ]);
  const { controller, evaluator, get, answer } = calculator;
  // Every slider is reported as assigning `a`, also the extra ones. An extra slider thus makes `a`
  // defined twice, and a rule can no longer write it.
  for (const item of [slider('a', 'a'), ...more])
    answer(item.id, { assignment: 'a', is_slider: true });
  // Cuts off the two characters `a=`, so that `a=12` gives 12.
  const readValue = () => Number(get('expression', 'a').latex.slice(2));
  /** The engine works out the rules with the value that it knows now. */
  const evaluate = () => {
    // The rule's result is fixed here, from the value at this moment: with `a=1` it becomes `a=2`.
    // Until the next call, a rule that runs still writes that same result.
    const rule = { identifier: 'a', latex: `a=${readValue() + 1}` };
    for (const id of ['point', 'clock']) {
      answer(id, { fps: 10, expression_type: 'SINGLE_POINT', clickableinfo_data: { 1: rule } });
    }
    // Comes after all the answers, so that whatever waits in the queue runs with the new results.
    evaluator.sync();
  };
  evaluate();
  const click = () => controller.dispatch({ type: 'clickable-item-clicked', id: 'point' });
  const tick = () => controller.dispatch({ type: 'tick', time: 0 });
  return { ...calculator, readValue, evaluate, click, tick };
}

test('a click waits until the engine has answered the one before, but not for long', () => {
  const { click, readValue, evaluate } = open();
  for (let i = 0; i < 3; i++) click();
  // The first click runs at once and writes 1; the other two wait, as the engine has not yet
  // worked out the rule for the new value.
  expect(readValue()).toBe(1);
  vi.advanceTimersByTime(400);
  // The second click has waited 400 ms and still counts. The third stays in the queue, because the
  // second has made the engine busy again.
  evaluate();
  expect(readValue()).toBe(2);
  click();
  vi.advanceTimersByTime(200);
  // The third click is 600 ms old by now; the fourth has its turn.
  evaluate();
  expect(readValue()).toBe(3);
  // Shows that the queue is empty: a third click merely put off would now make this 4.
  evaluate();
  expect(readValue()).toBe(3);
});

test('a rule keeps the limits of the slider that it writes, and the host hears of the click', () => {
  const { controller, click, get, evaluate, readValue } = open();
  let clicks = 0;
  controller.onEventsEmitted = (events) => {
    if (events.userClickedObject) clicks++;
  };
  for (let i = 0; i < 4; i++) {
    click();
    evaluate();
  }
  // The fourth click takes `a` to 4, past the slider's hard maximum of 3. The value is not held
  // back, and the limit does not move to make room for it.
  expect([readValue(), clicks]).toEqual([4, 4]);
  expect(get('expression', 'a').slider).toMatchObject({ hardMax: true, max: '3' });
});

test('a rule for a variable that is defined twice changes neither definition', () => {
  const { click, get } = open(slider('b', 'a'));
  click();
  expect([get('expression', 'a').latex, get('expression', 'b').latex]).toEqual(['a=0', 'a=0']);
});

test('what a host answers to a click that changes nothing is undone by itself', () => {
  const { controller, click, get } = open(slider('b', 'a'));
  controller.onEventsEmitted = ({ userClickedObject }) => {
    const properties = { latex: 'a=5' };
    if (!userClickedObject) return;
    controller.dispatch({ type: 'set-expression-properties-from-api', id: 'b', properties });
  };
  // An edit of the user before the click. If the host's answer did not get an undo step of its
  // own, undoing it would take this edit back as well.
  controller.dispatch({ type: 'set-item-latex', id: 'a', latex: 'a=2' });
  click();
  expect(get('expression', 'b').latex).toBe('a=5');
  controller.dispatch({ type: 'undo' });
  expect([get('expression', 'a').latex, get('expression', 'b').latex]).toEqual(['a=2', 'a=0']);
});

test('a loaded graph gets no click that was meant for the old one', () => {
  const { controller, click, evaluate, readValue } = open();
  const state = controller.getState();
  // The first click runs and the second is still waiting when the graph is replaced. Run after the
  // load, it would make `a` 1.
  for (let i = 0; i < 2; i++) click();
  controller.dispatch({ type: 'set-state', state });
  evaluate();
  expect(readValue()).toBe(0);
});

test('a simulation keeps its pace and makes up for half a second at most', () => {
  const { controller, evaluate, readValue, tick } = open();
  controller.dispatch({ type: 'set-simulation-isplaying', id: 'clock', isPlaying: true });
  // A frame lasts 20 ms and the engine answers within it, so no step is held up by a busy engine.
  // At 10 steps a second, one is due every 100 ms: the 51 frames fall at 0 to 1000 ms, which makes
  // 11 steps.
  const run = (frames: number) => {
    for (let frame = 0; frame < frames; frame++) {
      tick();
      evaluate();
      vi.advanceTimersByTime(20);
    }
    return readValue();
  };
  // One step at once, then one every five frames.
  expect(run(51)).toBe(11);
  vi.advanceTimersByTime(2000);
  // Four steps belong to the 400 ms that follow, and five to the half second before.
  expect(run(20)).toBe(11 + 9);
});

test('a simulation makes up for no time in which it stood, and needs no true clock', () => {
  const { controller, evaluate, answer, readValue, tick } = open();
  controller.dispatch({ type: 'set-simulation-isplaying', id: 'clock', isPlaying: true });
  const run = (milliseconds: number) => {
    vi.advanceTimersByTime(milliseconds);
    tick();
    evaluate();
    return readValue();
  };
  expect([run(0), run(100)]).toEqual([1, 2]);
  // A rate of 0 stops the steps for the next tick only, since `evaluate` reports 10 again. The
  // first tick after the pause steps at once, and the next step comes 100 ms later; the two
  // seconds between are not made up.
  answer('clock', { fps: 0 });
  run(2000);
  expect([run(20), run(20), run(80)]).toEqual([3, 3, 4]);
  // Sets the clock far back. The pace must not hang on the time of day, or the simulation would
  // stand still until the clock had caught up.
  vi.setSystemTime(0);
  expect(run(100)).toBe(5);
});

test('what others set stays, and rules go on from there', () => {
  const { controller, evaluator, click, evaluate, get, readValue, tick } = open();
  controller.dispatch({ type: 'set-simulation-isplaying', id: 'clock', isPlaying: true });
  const set = (latex: string) => {
    const properties = { latex };
    controller.dispatch({ type: 'set-expression-properties-from-api', id: 'a', properties });
    // Marks the new value as one that the engine has not worked out yet; `answerAll` clears the
    // mark before it evaluates.
    evaluator.unanswered.add('a');
  };
  const answerAll = () => {
    evaluator.unanswered.clear();
    evaluate();
  };
  set('a=50');
  // The rule still holds `a=1` from before the host's change, so a step now would write 1 over the
  // 50.
  tick();
  expect(readValue()).toBe(50);
  answerAll();
  vi.advanceTimersByTime(100);
  tick();
  expect(readValue()).toBe(51);
  answerAll();

  set('a=70');
  click();
  // The click is kept rather than lost: once the engine has answered for 70, it runs and gives 71.
  expect(readValue()).toBe(70);
  answerAll();
  expect(readValue()).toBe(71);
  answerAll();
  // Live data beside the rules need not be waited for.
  controller.dispatch({ type: 'new-expression-at-end' });
  const data = controller.getAllItemModels().at(-1)!.id;
  controller.dispatch({ type: 'set-item-latex', id: data, latex: 'L=[1]' });
  // No rule uses this row, so its missing answer must not hold the click back.
  evaluator.unanswered.add(data);
  click();
  expect([readValue(), get('expression', data).latex]).toEqual([72, 'L=[1]']);
});

test('a simulation rests while the user changes what it writes', () => {
  const { controller, evaluate, get, readValue, tick } = open();
  controller.dispatch({ type: 'set-simulation-isplaying', id: 'clock', isPlaying: true });
  const step = () => {
    vi.advanceTimersByTime(100);
    tick();
    evaluate();
    return readValue();
  };
  expect(step()).toBe(1);
  // Dragging on the graph paper and, further down, focus in the row each count as the user
  // changing `a`. Either one alone is enough to stop the steps.
  get('expression', 'a').draggingOnGraphpaper = true;
  expect(step()).toBe(1);
  get('expression', 'a').draggingOnGraphpaper = false;
  const location = { type: 'expression', id: 'a' } as const;
  controller.dispatch({ type: 'set-focus-location', location });
  expect(step()).toBe(1);
  controller.dispatch({ type: 'blur-focus-location', location });
  expect(step()).toBe(2);
});

test('while the engine is busy a simulation has one step waiting', () => {
  const { controller, click, tick } = open();
  controller.dispatch({ type: 'set-simulation-isplaying', id: 'clock', isPlaying: true });
  // Runs at once and leaves the engine busy, as nothing is evaluated afterwards. In the 500 ms
  // that follow five steps fall due, but only one may wait, or they would pile up behind a slow
  // engine.
  click();
  for (let frame = 0; frame < 5; frame++) {
    vi.advanceTimersByTime(100);
    tick();
  }
  const { queuedItems } = controller.clickableObjectQueueInfo;
  expect(queuedItems.map((item) => item.type)).toEqual(['simulation-tick']);
});
