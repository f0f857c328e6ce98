/*
 * Presses keys and dispatches actions on a real controller whose neighbours are mocks, then checks
 * which menu or dialog is open and which calls reached the mocks. The mocks also carry plain
 * values such as version, age and isUnsaved, which a test changes to imitate the user's work or
 * the passing of time. Drafts are driven by moving the fake clock forward in whole save intervals.
 */
import $ from 'jquery';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { createShell, user } from './test-shell';

const consenting = { ...user, privacyConsent: 'yes' };
let shell: ReturnType<typeof createShell>;
beforeEach(() => {
  // Must come before createShell: the controller sets its first draft timer in its constructor,
  // and a timer on the real clock would ignore advanceTimersByTime.
  vi.useFakeTimers();
  shell = createShell();
});
afterEach(() => vi.useRealTimers());

function press(key: string, modifiers: KeyboardEventInit = {}): KeyboardEvent {
  const event = new KeyboardEvent('keydown', {
    key,
    ctrlKey: true,
    bubbles: true,
    cancelable: true,
    ...modifiers,
  });
  // The controller listens on the document, so the event has to bubble up from the body.
  document.body.dispatchEvent(event);
  return event;
}

test('the keys for saving and opening are used up and do their work', () => {
  const { controller, userController, graphs, drawer } = shell;
  expect(press('s').defaultPrevented).toBe(true);
  expect(controller.getOpenModal()).toBe('signup');
  expect(controller.wasModalOpenedWithKeyboard()).toBe(true);

  userController.completeLogin(consenting);
  // The signup dialog is still open after the login, so the key is used up but saves nothing.
  press('s');
  expect(graphs.save).not.toHaveBeenCalled();
  controller.dispatch({ type: 'close-modal' });
  press('s');
  expect(graphs.save).toHaveBeenCalledWith({ newTitle: undefined, saveCopy: false });
  expect(controller.getOpenModal()).toBe('none');
  press('S', { shiftKey: true });
  expect(controller.getOpenModal()).toBe('save');
  press('o');
  expect(drawer.openMygraphs).not.toHaveBeenCalled();
  controller.dispatch({ type: 'close-modal' });
  press('o');
  expect(drawer.openMygraphs).toHaveBeenCalledOnce();

  // Each entry breaks one condition of the hotkey check: Alt is down, the other platform's key is
  // down, or the primary key is missing.
  for (const modifiers of [{ altKey: true }, { metaKey: true }, { ctrlKey: false }]) {
    expect(press('s', modifiers).defaultPrevented).toBe(false);
  }
  expect(graphs.save).toHaveBeenCalledOnce();
});

test('menus and dialogs replace one another', () => {
  const { controller } = shell;
  const toggle = (payload: 'help' | 'share') =>
    controller.dispatch({ type: 'toggle-menu', payload });
  toggle('help');
  toggle('share');
  expect(controller.getOpenMenu()).toBe('share');
  toggle('share');
  expect(controller.getOpenMenu()).toBe('none');
  toggle('help');
  controller.dispatch({ type: 'show-modal', modal: 'login', error: 'No.' });
  expect(controller.getOpenMenu()).toBe('none');
  expect(controller.getModalStartingError()).toBe('No.');
});

test('the question for consent comes back after every dialog until it is answered', () => {
  const { controller, userController } = shell;
  userController.completeLogin(user);
  expect(controller.getOpenModal()).toBe('consent');
  // Replaces the question for consent; closing this dialog checks again whether consent is missing
  // and brings the question back.
  controller.dispatch({ type: 'show-modal', modal: 'account-settings' });
  controller.dispatch({ type: 'close-modal' });
  expect(controller.getOpenModal()).toBe('consent');
  userController.completePrivacyConsent(consenting);
  expect(controller.getOpenModal()).toBe('none');
});

test('drafts of unsaved work go out now and then, none twice', () => {
  const { userController, graphs } = shell;
  const interval = 300_000;
  const countAfter = (milliseconds: number) => {
    vi.advanceTimersByTime(milliseconds);
    return graphs.saveRecoveryGraph.mock.calls.length;
  };
  // Nobody is logged in, so nothing is sent, yet the timer sets itself again.
  expect(countAfter(interval)).toBe(0);
  userController.completeLogin(consenting);
  expect(countAfter(interval)).toBe(1);
  // The work equals the last draft, so two more intervals add nothing.
  expect(countAfter(2 * interval)).toBe(1);
  graphs.version = 2;
  expect(countAfter(interval)).toBe(2);
  graphs.version = 3;
  graphs.saveRecoveryGraph.mockReturnValueOnce($.Deferred().reject({ status: 0 }).promise());
  // The first interval fails, which makes the controller forget this draft; the second sends it
  // again and the third finds nothing new, so the count goes from 2 to 4.
  expect(countAfter(3 * interval)).toBe(4);
  graphs.version = 4;
  graphs.isUnsaved = false;
  expect(countAfter(interval)).toBe(4);
});

test('work is kept for who logs out, and is no draft of who logs in after them', () => {
  const { userController, graphs } = shell;
  const countDrafts = () => graphs.saveRecoveryGraph.mock.calls.length;
  userController.completeLogin(consenting);
  userController.logout();
  expect([countDrafts(), graphs.deleteNow.mock.calls.length]).toEqual([1, 1]);
  userController.completeLogout();
  graphs.version = 2;
  // At login the controller then counts the work of version 2 as already kept, so only version 3
  // becomes a draft.
  graphs.isOfAnotherUser = () => true;
  userController.completeLogin({ ...consenting, userId: '8' });
  vi.advanceTimersByTime(300_000);
  expect(countDrafts()).toBe(1);
  graphs.version = 3;
  vi.advanceTimersByTime(300_000);
  expect(countDrafts()).toBe(2);
});

test('opening the drawer looks for new graphs when the list is old', () => {
  const { controller, userController, graphs } = shell;
  userController.completeLogin(consenting);
  // The login has already refreshed the list once.
  graphs.refreshGraphs.mockClear();
  // One second below the limit of 120,000 milliseconds; the second try is one second above it.
  graphs.age = 119_000;
  controller.dispatch({ type: 'open-mygraphs' });
  expect(graphs.refreshGraphs).not.toHaveBeenCalled();
  graphs.age = 121_000;
  controller.dispatch({ type: 'open-mygraphs' });
  expect(graphs.refreshGraphs).toHaveBeenCalledOnce();
});
