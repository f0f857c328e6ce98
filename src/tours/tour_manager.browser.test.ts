/*
 * Runs the tour manager and its bubble on a real page with fake time. The tour under test hands
 * out whatever the shared step variable holds, so a test changes that variable, lets time pass and
 * looks at the bubble. The manager asks again every 200 ms, which is why the clock often advances
 * by that much.
 */
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import '#styles/main.css';
import { s } from '#lib/i18n';
import { TourManager, type TourStep } from './tour_manager';

let manager: TourManager;
let target: HTMLElement;
/** What the tour asks for. */
let step: TourStep | undefined;
const tour = { update: () => step };

beforeAll(() => page.viewport(1000, 600));
beforeEach(() => {
  // Set before the manager starts a tour, so that its timers and its reading of the clock both
  // follow the fake time.
  vi.useFakeTimers();
  document.documentElement.className = 'lmr-calculator-api-container';
  target = document.createElement('div');
  target.id = 'target';
  target.style.cssText = 'position: absolute; left: 100px; top: 150px; width: 40px; height: 20px';
  document.body.append(target);
  manager = new TourManager(s);
});
afterEach(() => {
  manager.destroy();
  target.remove();
  // Destroying the manager must take the bubble out of the page, or the next test would find the
  // old one.
  expect(document.querySelector('.trip-block')).toBeNull();
  vi.useRealTimers();
});

const block = () => document.querySelector<HTMLElement>('.trip-block')!;
const text = () => block().querySelector('.trip-content')!.textContent;
const isShown = () => block().classList.contains('trip-is-loaded');
const ask = (content: string, more: TourStep = {}): TourStep => ({
  content,
  sel: '#target',
  ...more,
});
/** The frame of an element without the growing of the bubble. */
function measure(selector: string) {
  block().style.transition = 'none';
  block().style.transform = 'none';
  return document.querySelector(selector)!.getBoundingClientRect();
}
/** The text after each of the next turns of the loop. */
function follow(turns: number): string[] {
  return Array.from({ length: turns }, () => {
    vi.advanceTimersByTime(200);
    return text() ?? '';
  });
}

test('a tour that is stopped at once leaves no bubble', () => {
  step = ask('a');
  manager.startTour(tour);
  manager.stopTour();
  // The bubble becomes visible in a timeout of 0 ms, which the stop has to cancel.
  vi.advanceTimersByTime(1000);
  expect(isShown()).toBe(false);
});

test('a step gives way and appears only after its delays', () => {
  step = ask('a', { delayBeforeExit: 600 });
  manager.startTour(tour);
  vi.advanceTimersByTime(0);
  expect([text(), isShown()]).toEqual(['a', true]);

  // After three turns only 400 of the 600 ms have passed, so "a" stays; asking for "a" again then
  // drops the wait.
  step = ask('b', { delayBeforeEnter: 400 });
  expect(follow(3)).toEqual(['a', 'a', 'a']);
  step = ask('a', { delayBeforeExit: 600 });
  follow(1);
  // The first turn starts the exit delay, the fourth ends it and starts the enter delay, and the
  // sixth shows "b".
  step = ask('b', { delayBeforeEnter: 400 });
  // 600 ms to leave, counted anew, and 400 ms to enter.
  expect(follow(7)).toEqual(['a', 'a', 'a', 'a', 'a', 'b', 'b']);

  step = ask('c');
  expect(follow(1)).toEqual(['c']);
  step = undefined;
  expect(follow(1)).toEqual(['c']);
});

test('the bubble follows its target, 10 pixels away on each side', () => {
  step = ask('a', { position: 'e' });
  manager.startTour(tour);
  // The target spans 100 to 140 px, and 10 px more give 150.
  expect(measure('.trip-block').left).toBe(150);
  target.style.left = '400px';
  vi.advanceTimersByTime(200);
  expect(measure('.trip-block').left).toBe(450);

  const middle = (rect: DOMRect) => [rect.left + rect.width / 2, rect.top + rect.height / 2];
  const gaps = {
    w: () => 400 - measure('.trip-block').right,
    n: () => 150 - measure('.trip-block').bottom,
  };
  for (const position of ['w', 'n'] as const) {
    step = ask(position, { position });
    vi.advanceTimersByTime(200);
    expect(gaps[position]()).toBeCloseTo(10, 0);
    // Beside the target the vertical middles agree (150 + 10 = 160), above it the horizontal ones
    // (400 + 20 = 420).
    const along = position === 'w' ? 1 : 0;
    expect(middle(measure('.trip-block'))[along]).toBeCloseTo([420, 160][along], 0);
  }
});

test('a bubble below its target stays within the window, and its arrow on the target', () => {
  step = ask('a', { position: 's' });
  manager.startTour(tour);
  for (const [left, getGap] of [
    [2, () => measure('.trip-interior').left],
    [
      window.innerWidth - 42,
      () => document.documentElement.clientWidth - measure('.trip-interior').right,
    ],
  ] as const) {
    target.style.left = `${left}px`;
    vi.advanceTimersByTime(200);
    expect(getGap()).toBeCloseTo(1);
    // Only the inner box is shifted inwards, so the arrow keeps to the middle of the 40 px wide
    // target.
    const arrow = measure('.trip-arrow');
    expect(arrow.left + arrow.width / 2).toBeCloseTo(left + 20);
    expect(measure('.trip-block').top).toBeCloseTo(180);
  }
});

test('the last step counts down and closes; a tour started meanwhile is left alone', () => {
  step = ask('', { final: true, endingMsg: 'Well done' });
  manager.startTour(tour);
  const seen = [text()];
  for (let i = 0; i < 5; i++) {
    vi.advanceTimersByTime(1000);
    seen.push(text());
  }
  expect(seen).toEqual(
    [5, 4, 3, 2, 1, 0].map((n) => `Well doneThis message will self-destruct in ${n}...`),
  );
  expect(isShown()).toBe(true);
  // The 0 stays for a full second as well, so the tour closes six seconds after the first 5.
  vi.advanceTimersByTime(1000);
  expect([isShown(), manager.currentTour]).toEqual([false, undefined]);

  manager.startTour(tour);
  vi.advanceTimersByTime(2000);
  step = ask('next');
  // The stop has to end the countdown too; a timer left over from it would close the new tour
  // within the next ten seconds.
  manager.stopTour();
  manager.startTour(tour);
  vi.advanceTimersByTime(10_000);
  expect([text(), isShown(), manager.running]).toEqual(['next', true, true]);
});

test('the close cross, Escape and a target that stays away end the tour', () => {
  const cross = () => block().querySelector('.trip-close')!;
  const leave = [
    () => cross().dispatchEvent(new CustomEvent('lmr-tap', { bubbles: true, cancelable: true })),
    () =>
      document.body.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true })),
    () => {
      target.style.display = 'none';
      // The target is first missed at 200 ms. At 1200 ms exactly 1000 ms have passed, which is
      // still allowed, so the turn at 1400 ms ends the tour.
      vi.advanceTimersByTime(1000);
      expect(isShown()).toBe(true);
      vi.advanceTimersByTime(400);
    },
  ];
  for (const end of leave) {
    step = ask('a');
    manager.startTour(tour);
    vi.advanceTimersByTime(0);
    expect(isShown()).toBe(true);
    end();
    expect([isShown(), manager.running]).toEqual([false, false]);
  }
});
