/*
 * Drives the history through its public methods and compares the state it ends on, with what can
 * still be undone or redone.
 */
import { expect, test } from 'vitest';
import StateStack from './state-stack';

test('the oldest states are forgotten beyond the limit', () => {
  const stack = new StateStack<number>();
  // With the default limit of 20, states 1 to 5 drop out. The pointer stands at place 19, so 19
  // undos lead from 25 to 6.
  for (let state = 1; state <= 25; state++) stack.addState(state);
  let steps = 0;
  for (; stack.canUndo(); steps++) stack.undo();
  expect([steps, stack.getState()]).toEqual([19, 6]);
});

test('a new state takes the place of what was undone', () => {
  const stack = new StateStack<string>();
  for (const state of ['a', 'b', 'c']) stack.addState(state);
  stack.undo();
  stack.undo();
  stack.redo();
  expect([stack.getState(), stack.canRedo()]).toEqual(['b', true]);
  stack.addState('d');
  expect([stack.getState(), stack.canRedo()]).toEqual(['d', false]);
  stack.undo();
  // The undo left d ahead of b. Replacing b cuts off d too, so the stack is a, e and nothing can
  // be redone.
  stack.replaceState('e');
  expect([stack.getState(), stack.canUndo(), stack.canRedo()]).toEqual(['e', true, false]);
});

test('a report survives states that have no text form', () => {
  const circle: { self?: object } = {};
  circle.self = circle;
  const stack = new StateStack<object>();
  stack.addState({ a: 1 });
  stack.addState(circle);
  // JSON.stringify throws on the circle and returns undefined for the empty place after it; both
  // must end as this text.
  const missing = '[[could not jsonify]]';
  expect(stack.serializeForCrashReport()).toEqual({
    currentState: missing,
    undoState: '{\n  "a": 1\n}',
    redoState: missing,
  });
});
