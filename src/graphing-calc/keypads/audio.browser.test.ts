/*
 * Checks the audio keypad in a real browser: which keys are disabled, which texts show at which
 * width, and what a click sets off. The tests change the audio object or the controller that
 * openKeypad returns, dispatch a render action and then read the page again. Without that action
 * the views would still show the former state.
 */
import { afterEach, expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { closeKeypad, openKeypad } from './test-keypad';

afterEach(closeKeypad);

/**
 * Switches the opened keypad to its audio layout. The helpers are functions, not values, because
 * each render can change what they find.
 */
function openAudioKeypad(width = 1000) {
  const keypad = openKeypad({}, { width, height: 600 });
  const { controller, host } = keypad;
  controller.dispatch({ type: 'keypad/audio' });
  const findDisabled = () =>
    [...host.querySelectorAll('.lmr-disabled [lmr-command]')].map((key) =>
      key.getAttribute('lmr-command'),
    );
  // In page order: volume, speed, then the three labels of the navigation. Hence the tests take
  // the first two.
  const readTitles = () =>
    [...host.querySelectorAll('.lmr-key-nav-section .lmr-value')].map((it) => it.textContent);
  return { ...keypad, findDisabled, readTitles };
}

/**
 * The six commands in the order in which the keypad draws them, since toEqual compares the order
 * too.
 */
const navigation = ['point', 'poi', 'curve'].flatMap((name) => [
  `previous-${name}`,
  `next-${name}`,
]);

test('keys that would change nothing are disabled', () => {
  const { audio, controller, findDisabled, readTitles } = openAudioKeypad();
  // The answers stay on the audio object, so a later call keeps whatever it does not set itself.
  const show = (answers: Partial<typeof audio>) => {
    Object.assign(audio, answers);
    controller.dispatch({ type: 'render' });
    return [readTitles().slice(0, 2), findDisabled()];
  };
  // The speed is an index into the list of speeds, not a factor: 2 shows as 1 x and 0 as 1/4 x.
  expect(show({ volume: 0.5, speed: 2 })).toEqual([['50%', '1 x'], []]);
  expect(show({ volume: 0, speed: 0 })).toEqual([
    ['0%', '1/4 x'],
    ['volume-down', 'speed-down'],
  ]);
  expect(show({ volume: 1, speed: 4 })).toEqual([
    ['100%', '4 x'],
    ['volume-up', 'speed-up'],
  ]);
  expect(show({ volume: 0.7, speed: 3, canMove: false })).toEqual([['70%', '2 x'], navigation]);
});

test('without a plane there is nothing to hear', () => {
  const { controller, grapher, findDisabled, readTitles } = openAudioKeypad();
  grapher.type = '3d';
  controller.dispatch({ type: 'render' });
  expect(readTitles().slice(0, 2)).toEqual(['', '']);
  // Two keys for the volume, two for the speed and six for the navigation. The large buttons are
  // not disabled by this.
  expect(findDisabled()).toHaveLength(10);
});

test('the key that plays a graph stops it, too', async () => {
  const { audio, controller, findKey } = openAudioKeypad();
  const commands: string[] = [];
  Object.assign(controller.getAudioGraph()!, {
    hearGraph: () => commands.push('hear'),
    stopGraph: () => commands.push('stop'),
  });
  await userEvent.click(findKey('hear-graph')!);
  // The replaced hearGraph only notes its call, so tracing has to be switched on by hand.
  audio.isTracing = true;
  controller.dispatch({ type: 'render' });
  expect(findKey('hear-graph')).toBeNull();
  await userEvent.click(findKey('stop-graph')!);
  expect(commands).toEqual(['hear', 'stop']);
});

test('the link to the shortcuts shows only where the page has them', async () => {
  // 700 is not wider than 700, which gives the short text.
  const { controller, findKey } = openAudioKeypad(700);
  expect(findKey('keyboard-shortcuts')).toBeNull();
  controller.setCanShowKeyboardShortcuts(true);
  controller.dispatch({ type: 'render' });
  const events: object[] = [];
  controller.onEventsEmitted = (event) => events.push(event);
  expect(findKey('keyboard-shortcuts')!.textContent).toBe('Shortcuts');
  await userEvent.click(findKey('keyboard-shortcuts')!);
  expect(events).toContainEqual(expect.objectContaining({ showHotkeysModal: true }));
});

// The two sides of the limit: 460 still has the short texts, 461 the long ones.
test.for([
  [460, 'Point', 'Curve'],
  [461, 'Describe Point', 'Describe Curve'],
] as const)('at a width of %i the texts are "%s" and "%s"', ([width, point, curve]) => {
  const { findKey } = openAudioKeypad(width);
  expect(findKey('describe-point')!.textContent).toBe(point);
  expect(findKey('describe-curve')!.textContent).toBe(curve);
});
