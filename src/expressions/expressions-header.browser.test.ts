/*
 * Drives the bar over the expression list with real clicks and key presses, then compares what the
 * controller and the page report. openList gives each test a list and a controller, and closeList
 * runs after each one, so no state carries over. Tests mostly prepare their state by dispatching
 * actions, while the behaviour being checked goes through the mouse or the keyboard, because
 * handlers can act differently by device.
 */
import { afterEach, expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { closeList, openList } from './test-list';

afterEach(closeList);

test('undo and redo can be pressed while there is something to undo and to redo', async () => {
  const { controller, find, latexes } = openList(['x']);
  // Yields the text of the attribute, so the expectations compare with 'true' and 'false' as
  // strings.
  const isOff = (name: string) => find(`.lmr-action-${name}`).getAttribute('aria-disabled');
  expect([isOff('undo'), isOff('redo')]).toEqual(['true', 'true']);
  controller.dispatch({ type: 'set-item-latex', id: '1', latex: 'y' });
  await userEvent.click(find('.lmr-action-undo'));
  expect(latexes()).toEqual(['x']);
  // The one change has been taken back: nothing is left to undo, but it can now be redone.
  expect([isOff('undo'), isOff('redo')]).toEqual(['true', 'false']);
});

test('a tap on the bar ends the selection, one on its buttons does not', async () => {
  const { controller, find } = openList(['x']);
  controller.dispatch({ type: 'set-selected-id', id: '1' });
  await userEvent.click(find('.lmr-add-expression-btn'));
  expect(controller.getSelectedItem()?.id).toBe('1');
  // The click aims at a bare spot of the bar, since a tap that a button has handled leaves the
  // selection alone.
  await userEvent.click(find('.lmr-expression-top-bar'), { position: { x: 60, y: 20 } });
  expect(controller.getSelectedItem()).toBeUndefined();
});

test('edit-list mode exchanges the buttons, and keys keep the focus on the toggle', async () => {
  const { controller, find, findAll } = openList(['x']);
  controller.dispatch({ type: 'set-edit-list-mode', isEditListMode: true });
  const texts = findAll('.lmr-expression-top-bar [class*="lmr-btn-"]').map((it) => it.textContent);
  expect(texts).toEqual(['Delete All', 'Done']);
  expect(find('.lmr-add-expression-btn')).toBeNull();
  // This assignment is not an action, so the render dispatched next is what makes the view read
  // it.
  controller.graphSettings.defaultState = {} as never;
  controller.dispatch({ type: 'render' });
  expect(find('.lmr-btn-red').textContent).toBe('Reset');
  find('.lmr-action-toggle-edit').focus();
  await userEvent.keyboard('{Enter}');
  expect(controller.isInEditListMode()).toBe(false);
  expect(controller.getFocusLocation()).toEqual({ type: 'edit-list-toggle' });
});

test('the menu of new items opens and closes by keys, and the focus goes around in it', async () => {
  // Without notes, folders and images the menu holds two entries, so Tab goes from expression to
  // table and then to the button that opened the menu.
  const { controller, find, latexes } = openList(['x'], {
    notes: false,
    folders: false,
    images: false,
  });
  const focused = () => document.activeElement?.getAttribute('aria-label');
  find('.lmr-add-expression-btn').focus();
  await userEvent.keyboard('{Enter}');
  expect(focused()).toBe('Add expression');
  await userEvent.keyboard('{Tab}');
  expect(focused()).toBe('Add table');
  await userEvent.keyboard('{Tab}');
  expect(focused()).toBe('Add Item');
  await userEvent.keyboard('{Shift>}{Tab}{/Shift}');
  expect(focused()).toBe('Add table');
  await userEvent.keyboard('{Escape}');
  expect(focused()).toBe('Add Item');
  expect(controller.isAddExpressionOpen()).toBe(false);

  await userEvent.click(find('.lmr-add-expression-btn'));
  await userEvent.click(find('.lmr-expressionlist'), { position: { x: 100, y: 400 } });
  expect(controller.isAddExpressionOpen()).toBe(false);
  await userEvent.click(find('.lmr-add-expression-btn'));
  await userEvent.click(find('.lmr-action-newexpression'));
  expect(latexes()).toEqual(['', 'x']);
  expect(controller.isAddExpressionOpen()).toBe(false);
});
