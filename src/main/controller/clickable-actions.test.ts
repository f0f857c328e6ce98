import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { companions } from './companions';
import { makeCalculator } from './test-calculator';

const { clickableObjects } = companions;
let applied: string[];

beforeEach(() => {
  vi.useFakeTimers();
  applied = [];
  companions.clickableObjects = {
    handleClickableItemClicked(controller, id) {
      applied.push(id);
      controller.clickableObjectQueueInfo.didDispatchTripLockout = true;
    },
    applySimulationUpateRules() {},
    tickPlayingSimulationIfAppropriate: () => ({ canEnqueue: false }),
  };
});
afterEach(() => {
  vi.useRealTimers();
  companions.clickableObjects = clickableObjects;
});

test('a click waits until the engine has answered the one before, but not for long', () => {
  const { controller, evaluator } = makeCalculator([{ type: 'expression', id: '1' }]);
  const click = (id: string) => controller.dispatch({ type: 'clickable-item-clicked', id });
  for (const id of ['a', 'b', 'c']) click(id);
  expect(applied).toEqual(['a']);
  vi.advanceTimersByTime(400);
  evaluator.sync();
  expect(applied).toEqual(['a', 'b']);
  click('d');
  vi.advanceTimersByTime(200);
  evaluator.sync();
  expect(applied).toEqual(['a', 'b', 'd']);
  evaluator.sync();
  expect(controller.areClickableObjectsTemporarilyDisabled()).toBe(false);
});

test('a loaded graph gets no click that was meant for the old one', () => {
  const { controller, evaluator } = makeCalculator([{ type: 'expression', id: '1' }]);
  for (const id of ['a', 'b']) controller.dispatch({ type: 'clickable-item-clicked', id });
  controller.dispatch({ type: 'set-blank' });
  evaluator.sync();
  expect(applied).toEqual(['a']);
});
