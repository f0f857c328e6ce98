/*
 * Mounts a button for each row of a table, compares its attributes and then counts the taps that
 * get through. A row gives the props set to true, the attributes to compare and the expected
 * number of taps. Attributes that a row leaves out are not checked.
 */
import $ from 'jquery';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { createClass, mountToNode } from '#lmrview';
import { KeypadControlButton } from './control-btn';

let host: HTMLElement;
beforeEach(() => {
  host = document.body.appendChild(document.createElement('div'));
});
afterEach(() => host.remove());

/**
 * Here null is what getAttribute returns for a missing attribute, so an enabled button must have
 * no aria-disabled at all, not even "false".
 */
const enabled = { 'aria-disabled': null, tabindex: '0' };
const disabled = { 'aria-disabled': 'true', tabindex: null };

test.for<[given: string[], attributes: Record<string, string | null>, taps: number]>([
  [[], { ...enabled, 'aria-pressed': null, 'aria-expanded': null }, 1],
  [['selectable'], { ...enabled, 'aria-pressed': 'false', 'aria-expanded': null }, 1],
  [['selectable', 'selected'], { ...enabled, 'aria-pressed': 'true' }, 1],
  [['selectable', 'selected', 'disabled'], { ...disabled, 'aria-pressed': null }, 0],
  [['ariaPopup', 'selected'], { ...enabled, 'aria-pressed': null, 'aria-expanded': 'true' }, 1],
  [['ariaPopup', 'disabled'], { ...disabled, 'aria-expanded': null }, 0],
  [['selectable', 'ignoreInTabOrder'], { tabindex: '-1' }, 1],
])('a button that is [%s] tells assistive technology so', ([given, attributes, taps]) => {
  const props = Object.fromEntries(given.map((name) => [name, true]));
  let count = 0;
  const template = () => <KeypadControlButton command="undo" onTap={() => count++} {...props} />;
  mountToNode(createClass({ template }), host);
  const button = host.firstElementChild!;
  const names = Object.keys(attributes);
  expect(Object.fromEntries(names.map((name) => [name, button.getAttribute(name)]))).toEqual(
    attributes,
  );
  // The tap count doubles as the enabled state: selected with disabled expects 0 taps, and so no
  // lmr-selected class.
  expect(button.matches('.lmr-selected')).toBe(given.includes('selected') && taps === 1);
  $(button).trigger('lmr-tap');
  expect(count).toBe(taps);
});
