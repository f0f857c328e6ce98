/*
 * Opens the functions popover under several options, clicks through its tabs and counts the keys
 * on each. Comparing the whole record also proves which tabs exist: distTab appears only with
 * distributions.
 */
import { afterEach, expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { closeKeypad, openKeypad } from './test-keypad';

afterEach(closeKeypad);

test.for([
  [{}, { trigTab: 18, statsTab: 18, miscTab: 21 }],
  [{ distributions: true }, { trigTab: 18, statsTab: 21, distTab: 12, miscTab: 21 }],
  [{ restrictedFunctions: true }, { trigTab: 9, statsTab: 16, miscTab: 21 }],
  [{ forceEnableGeometryFunctions: true }, { trigTab: 18, statsTab: 18, miscTab: 21 }],
  [
    { restrictedFunctions: true, forceEnableGeometryFunctions: true },
    { trigTab: 9, statsTab: 16, miscTab: 23 },
  ],
] as const)('with the options %o the tabs have %o keys', async ([options, counts]) => {
  const { find, findKey } = openKeypad(options);
  await userEvent.click(findKey('functions')!);
  const tabs = [...find('.lmr-popover-header')!.querySelectorAll('.lmr-heading')];
  const found: [string, number][] = [];
  for (const tab of tabs) {
    // Only the selected tab has its keys on the page, so each must be clicked before counting.
    await userEvent.click(tab);
    expect(tab.className).toContain('lmr-selected');
    const keys = find('.lmr-interior-buttons')!.querySelectorAll('.lmr-keypad-btn');
    found.push([tab.getAttribute('lmr-command')!, keys.length]);
    const { scrollHeight, clientHeight } = find('.lmr-popover-interior')!;
    // Equal heights mean that nothing has to be scrolled, even with the 23 keys of the fullest
    // tab.
    expect(scrollHeight, 'room for all keys').toBe(clientHeight);
  }
  expect(Object.fromEntries(found)).toEqual(counts);
});
