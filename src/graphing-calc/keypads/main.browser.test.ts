/*
 * Checks the keypad as a whole in a real browser: the letter layouts, when it can be hidden or
 * shown, where the functions popover opens, and whether the keys fit at many widths. The tests
 * open a keypad with options and a size, bring it into a state by clicks or dispatched actions,
 * and then read or measure the page.
 */
import { afterEach, expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { Action, KeypadFunctionsTab, KeypadLayout } from '#main/controller/actions';
import { closeKeypad, openKeypad } from './test-keypad';

// Runs after a failed test too, so the next one does not find the old keypad on the page.
afterEach(closeKeypad);

test.for([
  [{ qwertyKeyboard: true }, 'qwertyuiop'],
  [{ qwertyKeyboard: false }, 'abcdefghij'],
] as const)('with %o the letters begin with %s', async ([options, letters]) => {
  const { find, findKey } = openKeypad(options);
  // Clicks a key and returns the joined texts of the first row, which is enough to tell the
  // layouts apart.
  const press = async (command: string) => {
    await userEvent.click(findKey(command)!);
    return [...find('.lmr-keypad-row')!.children].map((key) => key.textContent).join('');
  };
  expect(await press('ABC')).toBe(letters);
  expect(await press('shift')).toBe(letters.toUpperCase());
  expect(await press('shift')).toBe(letters);
  expect(await press('123')).toContain('789');
});

const hideTab = '.lmr-minimize-keypad';
const showButton = '.lmr-show-keypad';
const minimize: Action = { type: 'keypad/set-minimized', minimized: true };

// The last three cases minimize first. That alone would bring up the show button, as the second
// case proves, so its absence comes from the option or action added.
test.for<[name: string, shown: string[], options: object, width: number, actions: Action[]]>([
  ['an open keypad can be hidden', [hideTab], {}, 1000, []],
  ['a hidden keypad can be shown', [showButton], {}, 1000, [minimize]],
  ['a narrow calculator shows its keypad when needed', [], {}, 449, []],
  ['braille needs no keypad', [], { brailleMode: 'nemeth' }, 1000, [minimize]],
  [
    'while the list is edited nothing can be typed',
    [],
    {},
    1000,
    [minimize, { type: 'set-edit-list-mode', isEditListMode: true }],
  ],
  [
    'without a list there is nothing to type into',
    [],
    {},
    1000,
    [minimize, { type: 'hide-expressions-list', focusShowIcon: false }],
  ],
])('%s', ([, shown, options, width, actions]) => {
  const { controller, find } = openKeypad(options, { width, height: 600 });
  for (const action of actions) controller.dispatch(action);
  // Keeps the selectors that find something, so the test also fails if the control that is not
  // expected appears.
  expect([hideTab, showButton].filter(find)).toEqual(shown);
});

test.for([
  ['above the keys', 525, '.lmr-top'],
  ['beside its key', 524, '.lmr-left'],
] as const)('the functions open %s and point at their key', async ([, height, place]) => {
  // The height must be set before the popover opens, because it decides the side.
  await page.viewport(1000, height);
  const { find, findKey } = openKeypad();
  await userEvent.click(findKey('functions')!);
  const popover = find(`.lmr-functions-popover${place}`)!.getBoundingClientRect();
  const arrow = find('.lmr-functions-popover .lmr-arrow')!.getBoundingClientRect();
  const key = findKey('functions')!.getBoundingClientRect();
  if (place === '.lmr-top') {
    expect(popover.bottom).toBeLessThanOrEqual(key.top);
    // With -1 digits toBeCloseTo allows a difference of less than 5 pixels, with 0 digits less
    // than half a pixel.
    expect((arrow.left + arrow.right) / 2).toBeCloseTo((key.left + key.right) / 2, -1);
  } else {
    expect(popover.right).toBeLessThanOrEqual(key.left);
    expect(arrow.right).toBeCloseTo(key.left, -1);
    expect((arrow.top + arrow.bottom) / 2).toBeCloseTo((key.top + key.bottom) / 2, 0);
  }
  // Using one key is enough to close the popover.
  await userEvent.click(findKey('sin')!);
  expect(find('.lmr-functions-popover')).toBeNull();
});

const layouts: KeypadLayout[] = [
  ...(['mainNumbers', 'letters', 'capitalLetters'] as const),
  ...(['noQwertyLetters', 'noQwertyCapitalLetters', 'audio'] as const),
];
const tabs: KeypadFunctionsTab[] = ['trig', 'stats', 'dist', 'misc'];

test.for([330, 340, 375, 400, 430, 449, 450, 550, 600, 1000])(
  'at a width of %i every key lies inside the calculator and holds what it shows',
  async (width) => {
    await page.viewport(width, 600);
    const { controller, host } = openKeypad({ distributions: true });
    // Returns the commands of the keys that do not fit, so a failed comparison with the empty list
    // names them.
    const findFaults = () =>
      [...host.querySelectorAll<HTMLElement>('.lmr-keypad-btn')].flatMap((key) => {
        const box = key.getBoundingClientRect();
        const content = key.firstElementChild!.getBoundingClientRect();
        // Compares sizes only; where the content sits within its key is not checked.
        const fits = content.width <= box.width && content.height <= box.height;
        const isInside = box.left >= 0 && box.right <= width && box.bottom <= 600;
        return fits && isInside ? [] : [`${key.getAttribute('lmr-command')}`];
      });
    for (const layout of layouts) {
      controller.dispatch({ type: 'keypad/set-layout', layout });
      expect(findFaults(), layout).toEqual([]);
    }
    // The loop above ends on the audio layout, so the numbers have to come back before the
    // functions are opened.
    controller.dispatch({ type: 'keypad/123' });
    controller.dispatch({ type: 'keypad/functions' });
    for (const tab of tabs) {
      controller.dispatch({ type: 'keypad/set-functions-tab', tab });
      expect(findFaults(), tab).toEqual([]);
    }
  },
);
