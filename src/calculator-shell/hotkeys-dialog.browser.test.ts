/*
 * Mounts the dialog in a real page, because what a reader sees depends on layout. Each test gets a
 * fresh host, which is emptied and removed afterwards. The state is passed in from outside, so a
 * test can close the dialog and open it again with what it remembered.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { s } from '#lib/i18n';
import { mountToNode, unmountFromNode } from '#lmrview';
import type { HeaderController } from './controller';
import { HotkeysDialog } from './hotkeys-dialog';

let host: HTMLElement;
beforeEach(() => {
  host = document.body.appendChild(document.createElement('div'));
});
afterEach(() => {
  unmountFromNode(host);
  host.remove();
});

/**
 * The controller has just what the dialog uses here, hence the cast. Without a state given, each
 * call starts with a new empty one.
 */
function open(state: HeaderController['state'] = {}, isDecimalToFractionEnabled = true) {
  const controller = {
    ...{ state, s, getOpenModal: () => 'hotkeys' },
    isDecimalToFractionEnabled: () => isDecimalToFractionEnabled,
  };
  mountToNode(HotkeysDialog, host, { controller: () => controller as unknown as HeaderController });
}
const rows = () => [...host.querySelectorAll('tbody tr')];
/** What is seen of the row: its label and the keys of one platform. */
const read = (label: string) => {
  const row = rows().find((it) => it.textContent!.startsWith(label))!;
  // A cell with display none has no rectangles, so the keys of the other platform drop out.
  const cells = [...row.children].filter((cell) => cell.getClientRects().length > 0);
  return cells.map((cell) => cell.textContent);
};

test('shows the keys of one platform, and the last choice again when it reopens', () => {
  const state: HeaderController['state'] = { hotkeysDialog: { shortcutOS: 'windows' } };
  open(state);
  expect(read('Open a Graph')).toEqual(['Open a Graph', 'CTRL + O']);
  // The Windows button comes first, so the second one is for the Mac.
  const [, mac] = host.querySelectorAll('.lmr-toggle-button');
  mac.dispatchEvent(new CustomEvent('lmr-tap', { bubbles: true }));
  expect(mac.getAttribute('aria-pressed')).toBe('true');
  expect(read('Open a Graph')).toEqual(['Open a Graph', 'COMMAND + O']);
  // The same state object goes into the second opening, and the choice made above is stored in it.
  unmountFromNode(host);
  open(state);
  expect(read('Previous Point of Interest')[1]).toBe('Fn + Up Arrow, SHIFT + Tab, or K');
});

test('lists all 126 shortcuts, or those that the page has', () => {
  open();
  expect(rows().length).toBe(126);
  expect(rows().filter((row) => row.textContent!.includes('(usually')).length).toBe(2);
  unmountFromNode(host);
  open({}, false);
  // One row depends on the setting: 126 − 1 = 125.
  expect(rows().length).toBe(125);
});
