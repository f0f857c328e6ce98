/*
 * Mounts the dropdown with a list of countries, each name serving as both id and label, and drives
 * it with input and key events. What the owner hears collects in `told`, while the helpers read
 * the shown options, the spoken text and the place of the focus from the page.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import countries from '#data/list-of-countries.json';
import { clear } from '#lib/aria';
import { mountToNode, unmountFromNode } from '#lmrview';
import { SearchableDropdown } from './searchable-dropdown';

let host: HTMLElement;
let told: unknown[];
const mount = (renderWithInput = true) =>
  mountToNode(SearchableDropdown, host, {
    options: () => countries.map((name) => ({ id: name, label: name })),
    onChange: (choice) => told.push(choice),
    onCancel: () => told.push('cancel'),
    renderWithInput: () => renderWithInput,
    placeholder: () => 'Country',
  });
beforeEach(() => {
  told = [];
  clear();
  host = document.body.appendChild(document.createElement('div'));
});
afterEach(() => {
  unmountFromNode(host);
  host.remove();
});

const input = () => host.querySelector('input')!;
const shown = () =>
  [...host.querySelectorAll('.lmr-searchable-dropdown-option')].map((it) => it.textContent);
const spoken = () => document.querySelector('.lmr-aria-alert')?.textContent;
const focused = () =>
  document.activeElement === input() ? 'filter' : document.activeElement?.textContent;
/**
 * Setting `value` from a script fires no event, so the input event has to be sent by hand.
 */
function type(text: string) {
  input().value = text;
  input().dispatchEvent(new Event('input', { bubbles: true }));
}
/** Gives whether the browser still acts on the key. */
const press = (key: string, shiftKey = false) =>
  (document.activeElement ?? document.body).dispatchEvent(
    new KeyboardEvent('keydown', { key, shiftKey, bubbles: true, cancelable: true }),
  );

test('typing narrows the list, and the number of results is spoken', () => {
  mount();
  // The field takes the focus when it is mounted, and the count goes from 0 to 246, so the full
  // number is spoken at once.
  expect([focused(), spoken(), shown().length]).toEqual(['filter', '246 results', 246]);
  type('guinea');
  expect([shown(), spoken()]).toEqual([
    ['Equatorial Guinea', 'Guinea', 'Papua New Guinea'],
    '3 results',
  ]);
  // Three options are left, so Enter in the field chooses none of them.
  press('Enter');
  expect(told).toEqual([]);
  type('nowhere');
  expect([host.textContent, spoken()]).toEqual(['No results.', 'No results']);
  // Case and outer spaces do not count: this searches for fra.
  type(' FRA ');
  expect([shown(), spoken()]).toEqual([['France'], '1 result']);
  press('Enter');
  expect(told).toEqual([{ value: 'France', fromKeyboard: true }]);
  expect(shown().length).toBe(246);
});

test('keys walk through the field and the options, and leave at the ends', () => {
  mount();
  type('guinea');
  const walk = (keys: [string, boolean?][]) =>
    keys.map(([key, shift]) => [press(key, shift) ? 'leaves' : 'moves', focused()].join(' '));
  expect(
    walk([['ArrowUp'], ['ArrowDown'], ['Tab'], ['End'], ['Tab'], ['Home'], ['Tab', true]]),
  ).toEqual([
    'leaves filter',
    'moves Equatorial Guinea',
    'moves Guinea',
    'moves Papua New Guinea',
    'leaves Papua New Guinea',
    'moves Equatorial Guinea',
    'moves filter',
  ]);
  // The dropdown only tells its owner about Escape and leaves the key to the browser.
  expect(press('Escape')).toBe(true);
  expect(told).toEqual(['cancel']);
  // Walking to the options kept the filter, but losing the focus altogether clears it.
  input().blur();
  expect([input().value, shown().length]).toEqual(['', 246]);
});
