/*
 * Mounts one toast view over a mutable object and leads it through a run of notices: none, a plain
 * one, one with undo, one with a link, and none again. The props are closures over that object, so
 * each step changes it, updates the view and compares the texts then on the page. The steps build
 * on each other, because a field left out of a change keeps its former value.
 */
import $ from 'jquery';
import { expect, test } from 'vitest';
import { s } from '#lib/i18n';
import { mountToNode } from '#lmrview';
import { ToastView } from '#main/toast-view';

test('a notice comes with what can be done about it, and goes at once', () => {
  const toast = {
    message: '',
    showUndo: false,
    showClose: true,
    link: undefined as undefined | { url: string; text: string },
  };
  const done: string[] = [];
  const host = document.body.appendChild(document.createElement('div'));
  const view = mountToNode(ToastView, host, {
    message: () => toast.message,
    link: () => toast.link,
    showUndo: () => toast.showUndo,
    showLearnMore: () => false,
    showClose: () => toast.showClose,
    noAria: () => false,
    s,
    onUndo: () => done.push('undo'),
    onClose: () => done.push('close'),
  });
  const show = (change: Partial<typeof toast>) => {
    Object.assign(toast, change);
    view.update();
    // The cross has no text and is listed by its aria-label; the error icon and an empty live
    // region have neither and drop out.
    return [...host.querySelectorAll('.lmr-toast > *')]
      .map((element) => element.textContent || element.getAttribute('aria-label'))
      .filter((text) => text);
  };
  expect(host.textContent).toBe('');
  const region = host.querySelector('[aria-live="assertive"]')!;

  expect(show({ message: 'Saved' })).toEqual(['Dismiss Notice', 'Saved']);
  const message = host.querySelector('.lmr-msg')!;
  // Screen readers speak what comes into a region that is already there.
  expect(region.contains(message)).toBe(true);
  $(host).find('.lmr-icon-remove').trigger('lmr-tap');
  // showClose is still true here, yet the cross is gone, since undo takes its place. The tags must
  // appear as plain text.
  expect(show({ message: '<b>Reset</b>', showUndo: true })).toEqual(['<b>Reset</b>', 'Undo']);
  $(host).find('.lmr-undo').trigger('lmr-tap');
  expect(done).toEqual(['close', 'undo']);
  // Screen readers speak the change of a message that stays.
  expect(host.querySelector('.lmr-msg')).toBe(message);

  const link = { url: 'javascript:alert(1)', text: 'More' };
  expect(show({ showUndo: false, showClose: false, link })).toEqual(['<b>Reset</b>', 'More']);
  // With undo off the link is the only anchor. Its text shows, but a script address must not
  // become an href.
  expect(host.querySelector('a')?.getAttribute('href')).toBeNull();
  expect(show({ message: '' })).toEqual([]);
});
