/*
 * Sends real keydown events to a calculator with InstanceHotkeys attached and checks which actions
 * are dispatched, what is announced and whether the browser keeps the key. open builds a fresh
 * calculator in its own root element and returns press, which turns a written chord into an event
 * and collects the three results. The tables cover chords that need no preparation, and the single
 * tests cover those that depend on focus, on open menus or on an earlier key. The calculator's
 * state carries over from one press to the next within a test, so the order of presses matters
 * there.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { makeCalculator } from './controller/test-calculator';
import InstanceHotkeys from './instancehotkeys';

// Lookups such as the one for the announcements go through the whole document, so a root left
// behind could disturb the next test.
afterEach(() => document.querySelector('.test-root')?.remove());

/**
 * The given options are spread last and win over the defaults: { brailleControls: false } turns
 * off just that one.
 */
function open(options?: object) {
  const calculator = makeCalculator([{ type: 'expression', id: '1', latex: '0.5' }], {
    ...{ brailleControls: true, sixKeyInput: false, images: true },
    ...options,
  });
  const { controller } = calculator;
  const root = document.createElement('div');
  root.className = 'test-root';
  document.body.append(root);
  controller.setRootElt(root);
  const hotkeys = new InstanceHotkeys(controller);
  root.addEventListener('keydown', (event) => hotkeys.handleKeydown(event));
  // The spy still calls the real dispatch, so each action takes effect and a later press meets the
  // changed state.
  const dispatch = vi.spyOn(controller, 'dispatch');

  /** Keys are written as "Ctrl+Alt+E". Gives the actions, what is said, and who keeps the key. */
  const press = (chord: string) => {
    // The last part is the key and the rest are modifiers: "Ctrl+Alt+E" leaves ['Ctrl', 'Alt'] and
    // the key "E". The case of the key is kept, and a capital does not set shiftKey.
    const names = chord.split('+');
    const key = names.pop()!;
    const [ctrlKey, altKey, metaKey, shiftKey] = ['Ctrl', 'Alt', 'Cmd', 'Shift'].map((name) =>
      names.includes(name),
    );
    const modifiers = { ctrlKey, altKey, metaKey, shiftKey, bubbles: true, cancelable: true };
    const region = document.querySelector('.lmr-aria-alert')!;
    // Emptied before the event, together with the recorded calls, so that only this press is
    // measured.
    region.textContent = '';
    dispatch.mockClear();
    // dispatchEvent gives false once a handler has called preventDefault, which needs cancelable:
    // true. So isLeft is true only while the browser may still act on the key.
    const isLeft = root.dispatchEvent(new KeyboardEvent('keydown', { key, ...modifiers }));
    const actions = dispatch.mock.calls.map(([action]) => action.type).join();
    return [actions, region.textContent, isLeft ? 'browser' : 'calculator'];
  };
  return { ...calculator, root, press };
}

// An impossible addition can still use up the key: with notes switched off, Ctrl+Alt+o dispatches
// nothing, yet it is announced and kept from the browser. The rows with Alt alone expect a
// platform where IS_APPLE is false, because Apple devices take Ctrl for these.
test.for<[chord: string, actions: string, spoken: string, options?: object]>([
  ['Ctrl+z', 'undo', ''],
  ['Ctrl+Z', 'undo', ''],
  ['Cmd+Shift+z', 'redo', ''],
  ['Ctrl+Shift+Z', 'redo', ''],
  ['Ctrl+Y', 'redo', ''],
  ['Shift+Alt+E', 'hide-expressions-list', 'Hide expression list'],
  ['Ctrl+Alt+e', 'move-focus-to-item', 'Expression list'],
  ['Ctrl+Alt+x', 'new-expression', 'Add expression'],
  ['Ctrl+Alt+o', 'new-text', 'Add note'],
  ['Ctrl+Alt+o', '', 'Unable to add note', { notes: false }],
  ['Ctrl+Cmd+f', 'new-folder', 'Add folder'],
  ['Ctrl+Alt+t', '', 'Unable to add table', { expressions: false }],
  ['Ctrl+Alt+p', '', 'No interactive points on screen'],
  ['Ctrl+Alt+g', 'toggle-graph-settings', ''],
  ['Ctrl+Alt+d', 'set-edit-list-mode', ''],
  ['Alt+n', 'set-braille-mode', 'Braille mode Nemeth'],
  ['Alt+x', 'set-braille-mode', 'Braille mode off'],
  ['Alt+6', 'set-six-key-input', 'Six Key Braille Input on'],
])('%s sends "%s" and says "%s"', ([chord, actions, spoken, options]) => {
  expect(open(options).press(chord)).toEqual([actions, spoken, 'calculator']);
});

// Here the refusal is silent. A new expression needs the list itself, so with expressions off its
// chord is passed on, while the one for a table above says that it is unable.
test.for<[chord: string, options?: object]>([
  ['Ctrl+f'],
  ['Ctrl+Alt+x', { expressions: false }],
  ['Ctrl+Alt+f', { folders: false }],
  ['Alt+n', { brailleControls: false }],
  ['Ctrl+n'],
  ['Escape'],
  ['a'],
])('%s, with the options %j, is left to the browser', ([chord, options]) => {
  expect(open(options).press(chord)).toEqual(['', '', 'browser']);
});

// The first press finds an undoable toast and runs its callback. That closes the toast, so the
// second press reaches the history.
test('undo takes back what a notice tells of before it goes back in history', () => {
  const { controller, press } = open();
  const undoCallback = vi.fn();
  controller.dispatch({ type: 'toast/show', toast: { message: 'Gone.', undoCallback } });
  expect(press('Ctrl+z')[0]).toBe('toast/close');
  expect(undoCallback).toHaveBeenCalledOnce();
  expect(press('Ctrl+z')[0]).toBe('undo');
});

test('the search opens from the list, and a fraction is read out as it shows then', () => {
  const { controller, get, press } = open();
  // Both chords depend on this: the fraction needs a selected expression, and the search needs the
  // focus in the list. Without it, Ctrl+f would be left to the browser.
  controller.dispatch({ type: 'move-focus-to-item', id: '1' });
  expect(press('Shift+Alt+F')).toEqual([
    ...['toggle-fraction-evaluation', 'Show as Fraction', 'calculator'],
  ]);
  expect(get('expression', '1').displayEvaluationAsFraction).toBe(true);
  expect(press('Ctrl+f')[0]).toBe('open-expression-search');
});

test.for([
  ['Shift+Alt+E', 'move-focus-to-item', 'Show expression list'],
  ['Ctrl+Alt+e', 'move-focus-to-item', 'Expression list'],
  ['Ctrl+Alt+t', 'new-table', 'Add table'],
])('%s brings a hidden list back, with the focus in it', ([chord, action, spoken]) => {
  const { controller, press } = open();
  // Hides the list, which starts out visible. The next press must show it before its own action,
  // hence the two action types in this order.
  press('Shift+Alt+E');
  expect(press(chord).slice(0, 2)).toEqual([`show-expressions-list,${action}`, spoken]);
  expect(controller.getFocusedItem()).toBeDefined();
});

test('a new image is chosen in the file dialog, whether or not its menu is open', () => {
  const { controller, root, press } = open();
  root.innerHTML = '<div class="lmr-add-expression-container"><input type="file"></div>';
  const input = root.querySelector('input')!;
  // Replaced by an empty function so that no file dialog opens during the test.
  const click = vi.spyOn(input, 'click').mockImplementation(() => {});
  // The first press opens the menu of new items. The second finds it open and must not toggle it
  // shut, so there are two clicks and the menu is still open.
  press('Ctrl+Alt+i');
  press('Ctrl+Alt+i');
  expect([click.mock.calls.length, controller.isAddExpressionOpen()]).toEqual([2, true]);
});

test('points of the graph are reached before labels', () => {
  const { root, press } = open();
  root.innerHTML = `
    <span class="lmr-editable-label-border"><input></span>
    <button class="lmr-tabbable-point" tabindex="-1"></button>
    <button class="lmr-tabbable-point" tabindex="0"></button>`;
  // Skips the point with tabindex -1, which the chord must pass over although it comes earlier in
  // the document.
  const [input, , point] = root.querySelectorAll<HTMLElement>('input, button');
  expect(press('Ctrl+Alt+p')[1]).toBe('');
  expect(document.activeElement).toBe(point);
  // With the only reachable point gone, the same chord falls back to the input of the label.
  point.remove();
  press('Ctrl+Alt+p');
  expect(document.activeElement).toBe(input);
});

test('Backspace leaves no page, and Escape ends the editing of the list unless a menu is open', () => {
  const { controller, root, press } = open();
  root.innerHTML = '<button></button><input>';
  const [button, input] = root.querySelectorAll<HTMLElement>('button, input');
  button.focus();
  // The calculator prevents the default here without dispatching or saying anything. In a text
  // field the key has to stay with the browser, or nothing could be deleted.
  expect(press('Backspace')).toEqual(['', '', 'calculator']);
  input.focus();
  expect(press('Backspace')).toEqual(['', '', 'browser']);

  // Turns the editing mode on. The first Escape belongs to the open options menu and leaves the
  // mode alone; once the menu is gone, the second one ends it.
  press('Ctrl+Alt+d');
  root.innerHTML = '<div class="lmr-options-menu"></div>';
  press('Escape');
  expect(controller.isInEditListMode()).toBe(true);
  root.innerHTML = '';
  press('Escape');
  expect(controller.isInEditListMode()).toBe(false);
});
