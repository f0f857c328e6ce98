/*
 * Drives the tips with fake timers and hover events triggered by hand, in a real browser because
 * positions are measured with the page's styles. One test follows a tip from its delay to its
 * removal, the others end it early in different ways.
 */
import '#styles/main.css';
import $ from 'jquery';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import './hover-tips';

let button: HTMLElement;
beforeEach(() => {
  vi.useFakeTimers();
  document.documentElement.classList.add('lmr-calculator-api-container');
  document.body.innerHTML =
    '<button style="position: fixed; top: 10px; right: 0; width: 40px; height: 40px" tooltip=" <b>Save</b> " title="old"></button>';
  button = document.querySelector('button')!;
  $(button).hoverTips({ fade: false });
});
afterEach(() => vi.useRealTimers());

const findTip = () => document.querySelector<HTMLElement>('.hovertip');

test('a tip shows once the pointer has rested, and stays while it rests on the tip', () => {
  $(button).trigger('hovershow');
  vi.advanceTimersByTime(499);
  expect(findTip()).toBeNull();
  vi.advanceTimersByTime(1);
  // The attribute is trimmed and shown as text, so its tags appear literally. The emptied `title`
  // keeps the browser from showing a second tip.
  expect(findTip()!.textContent).toBe('<b>Save</b>');
  expect(button.title).toBe('');

  // It keeps to the window, and its arrow to the button.
  const box = findTip()!.getBoundingClientRect();
  const arrow = findTip()!.querySelector('.hovertip-arrow')!.getBoundingClientRect();
  expect(box.right).toBeCloseTo(window.innerWidth, 0);
  // The button starts at 10 and is 40 high, so the tip begins at 50. Its arrow points at the
  // middle of the button, 20 from the window's edge.
  expect(box.top).toBeCloseTo(50, 0);
  expect(arrow.left + arrow.width / 2).toBeCloseTo(window.innerWidth - 20, 0);

  $(button).trigger('hoverhide');
  // Entering the tip within the grace period must cancel the hiding that leaving the button began.
  $(findTip()!).trigger('hovershow');
  vi.advanceTimersByTime(1000);
  expect(findTip()).not.toBeNull();
  $(findTip()!).trigger('hoverhide');
  vi.advanceTimersByTime(100);
  expect(findTip()).toBeNull();
});

// These are functions because `button` is made anew before each test and does not exist yet when
// the table is built.
test.for([
  ['a press', () => $(button).trigger('lmr-tapstart')],
  ['Escape', () => document.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape' }))],
  ['scrolling', () => document.dispatchEvent(new Event('scroll'))],
  ['the end of its element', () => button.remove()],
] as const)('%s takes the tip away', ([, end]) => {
  $(button).trigger('hovershow');
  vi.advanceTimersByTime(500);
  expect(findTip()).not.toBeNull();
  end();
  vi.advanceTimersByTime(100);
  expect(findTip()).toBeNull();
  // A timer left running would go on working for a tip that is gone.
  expect(vi.getTimerCount()).toBe(0);
});
