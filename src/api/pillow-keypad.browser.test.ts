/*
 * Clicks the keys of a mounted keypad in a real browser and checks what lands in the math fields
 * of a host page and which events that host hears. Before a test runs, a new keypad is put on a
 * new element and its events are gathered in `events`; `press` empties that list, clicks, and
 * returns what came in. Fields are made apart from the keypad and reach it through
 * `setActiveMathField`, so until that call the keys have no target.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import 'virtual:icons.css';
import '#styles/main.css';
import { type MathField, MathFieldInterface } from '#lib/math-field';
import PillowKeypad from './pillow-keypad';

let host: HTMLElement;
let keypad: InstanceType<typeof PillowKeypad>;
/** What the host heard since the last look. */
let events: string[];
beforeEach(() => {
  host = document.body.appendChild(document.createElement('div'));
  host.style.cssText = 'width: 600px; height: 220px';
  keypad = PillowKeypad(host);
  events = [];
  for (const name of ['render', 'enter', 'hide-keypad']) {
    keypad.observeEvent(name, () => events.push(name));
  }
});
afterEach(() => {
  keypad.destroy();
  document.body.replaceChildren();
});

async function press(...commands: string[]): Promise<string[]> {
  events = [];
  for (const command of commands) {
    await userEvent.click(host.querySelector(`[lmr-command="${command}"]`)!);
  }
  return events;
}

function makeField(): MathField {
  return MathFieldInterface.makeField(document.body.appendChild(document.createElement('div')), {});
}

test('the keys type into the field that the host names, which keeps the focus', async () => {
  const [first, second] = [makeField(), makeField()];
  await press('7', 'enter');
  keypad.setActiveMathField(first);
  first.focus();
  await press('x', 'a^2', '+', '1', 'backspace', 'ABC', 'shift', 'B', 'shift', 'p', 'i');
  keypad.setActiveMathField(second);
  await press('functions', 'sin');
  // Backspace erases the 1, the two shifts enclose the capital B, and p followed by i becomes the
  // symbol.
  expect([first.latex(), second.latex()]).toEqual(['x^{2}+B\\pi', '\\sin\\left(\\right)']);
  expect(first.el().contains(document.activeElement)).toBe(true);
});

test('enter and hiding are left to the host, which hears of them after the update', async () => {
  expect(await press('enter')).toEqual(['render']);
  const field = makeField();
  keypad.setActiveMathField(field);
  expect(await press('enter')).toEqual(['render', 'enter']);
  expect(await press('hide-keypad')).toEqual(['render', 'hide-keypad']);
  expect(field.latex()).toBe('');
  // The host may answer at once.
  const next = makeField();
  // This listener swaps the field while Enter is still being handled, so the 7 must land in
  // `next`.
  keypad.observeEvent('enter', () => keypad.setActiveMathField(next));
  await press('enter', '7');
  expect([field.latex(), next.latex()]).toEqual(['', '7']);
});

test('a keypad that comes back to the page shows the keys that it had', async () => {
  await press('ABC', 'shift');
  host.remove();
  // The view goes some time after the removal; putting the host back earlier would test no
  // rebuilding.
  await expect.poll(() => host.childElementCount).toBe(0);
  document.body.append(host);
  await expect.poll(() => host.querySelector('[lmr-command=Q]')).not.toBeNull();
  expect(host.querySelector('.lmr-selected')!.getAttribute('lmr-command')).toBe('ABC');
});
