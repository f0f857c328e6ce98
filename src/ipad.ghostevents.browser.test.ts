/*
 * Clicks the second of two inputs twice, first with predicates that call the event a ghost and
 * then with ones that do not, and compares the listeners reached and the focused element.
 */
import { expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { install } from '#ipad.ghostevents';

test('a ghost click reaches nobody and leaves the focus where it was', async () => {
  document.body.innerHTML = '<input id="one"><input id="two">';
  const [one, two] = document.querySelectorAll('input');
  const reached: string[] = [];
  for (const type of ['mousedown', 'mouseup', 'click', 'focus']) {
    two.addEventListener(type, () => reached.push(type));
  }
  one.focus();
  install({ isGhostEvent: () => true, evtInScope: () => true });
  await userEvent.click(two);
  expect([reached, document.activeElement]).toEqual([[], one]);

  // The array is not emptied in between, so 4 also needs nothing added by the first click.
  install({ isGhostEvent: () => false, evtInScope: () => true });
  await userEvent.click(two);
  expect([reached.length, document.activeElement]).toEqual([4, two]);
});
