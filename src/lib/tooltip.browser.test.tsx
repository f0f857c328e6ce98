/*
 * Runs the tooltip in a real browser, since its placement depends on measured boxes. Each test
 * mounts into a fresh host at a known position, sends hover, tap or press events, and moves a fake
 * clock past the delays for showing and hiding. Visibility is read from the page: the message
 * element exists only while the bubble is shown.
 */
import $ from 'jquery';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { createClass, type LMRElement, type LMRView, mountToNode, unmountFromNode } from '#lmrview';
import { TooltippedError } from '#lmrview-helpers/tooltipped-error';
import { monitor } from '#touchtracking';
import { Tooltip } from './tooltip';

let host: HTMLElement;
beforeEach(() => {
  vi.useFakeTimers();
  host = document.body.appendChild(document.createElement('div'));
  host.className = 'lmr-calculator-api-container';
  host.style.cssText = 'position: absolute; left: 150px; top: 100px; width: 20px; height: 20px';
  monitor(host);
});
afterEach(() => {
  vi.useRealTimers();
  host.remove();
});

function mount(build: () => LMRElement | LMRView): LMRView {
  return mountToNode(createClass({ template: build }), host);
}
const hitArea = () => host.querySelector<HTMLElement>('.lmr-tooltip-hit-area-container')!;
const mountPoint = () => host.querySelector<HTMLElement>('.lmr-tooltip-mount-pt')!;
const message = () => host.querySelector<HTMLElement>('.lmr-tooltip-message');
/**
 * Undefined while there is no bubble, which is how the tests assert that it is hidden.
 */
const shown = () => message()?.textContent;
const color = () => getComputedStyle(message()!).backgroundColor;
/**
 * Hover and tap go through jQuery because the tooltip subscribes to them with its on method.
 */
const enter = (element: Element) => $(element).trigger('hovershow');
const leave = (element: Element) => $(element).trigger('hoverhide');
const tap = (element: Element) => $(element).trigger('lmr-tap');
/**
 * A native event, since presses elsewhere are caught by addEventListener on the document; it must
 * bubble to get there.
 */
const press = (element: Element) =>
  element.dispatchEvent(new MouseEvent('mousedown', { bubbles: true }));

test('the bubble shows when the pointer has rested, and stays while it is on the bubble', () => {
  mount(() => <Tooltip tooltip="Home">H</Tooltip>);
  enter(hitArea());
  // One millisecond short of the default delay of 500.
  vi.advanceTimersByTime(499);
  expect(shown()).toBeUndefined();
  vi.advanceTimersByTime(1);
  expect(shown()).toBe('Home');
  leave(hitArea());
  vi.advanceTimersByTime(149);
  // Entering the bubble 1 ms before the hide delay of 150 ends cancels the pending hide. The show
  // timer that replaces it finds a bubble and does nothing.
  enter(mountPoint());
  vi.advanceTimersByTime(1000);
  expect(shown()).toBe('Home');
  leave(mountPoint());
  vi.advanceTimersByTime(150);
  expect(shown()).toBeUndefined();
  enter(hitArea());
  // Both events share one timer, so leaving replaces the pending show with a hide that has nothing
  // to remove.
  leave(hitArea());
  vi.advanceTimersByTime(1000);
  expect(shown()).toBeUndefined();
});

test('a tap pins an error text until the next tap or a press elsewhere', () => {
  mount(() => <TooltippedError error="Too many variables" />);
  enter(hitArea());
  vi.advanceTimersByTime(500);
  // Grey (#666) means a tap would pin the bubble; black (#000) below means it is pinned.
  expect(color()).toBe('rgb(102, 102, 102)');
  tap(message()!);
  expect(color()).toBe('rgb(0, 0, 0)');
  // Once pinned, the bubble ignores the pointer leaving, so no hide timer starts.
  leave(hitArea());
  vi.advanceTimersByTime(1000);
  press(message()!);
  expect(shown()).toBe('Too many variables');
  press(document.body);
  expect(shown()).toBeUndefined();
  tap(hitArea());
  expect(color()).toBe('rgb(0, 0, 0)');
  // A tap on the hit area of a pinned bubble hides it, where the tap before showed and pinned it
  // at once.
  tap(hitArea());
  expect(shown()).toBeUndefined();
});

test('an error text goes along where the tap takes the keypad away and the rows move', () => {
  mount(() => <TooltippedError error="Too many variables" />);
  const move = (pixels: number) => {
    hitArea().style.marginTop = `${pixels}px`;
    window.dispatchEvent(new Event('scroll'));
  };
  tap(hitArea());
  const { top } = message()!.getBoundingClientRect();
  // The target moves 70 px, far over the tolerance of 3, but within 300 ms of the tap. The bubble
  // is therefore taken down, shown at the new place and pinned again.
  move(70);
  expect(message()?.getBoundingClientRect().top).toBeCloseTo(top + 70);
  // Past the 300 ms after the tap, the same move hides the bubble for good.
  vi.advanceTimersByTime(1000);
  move(0);
  expect(shown()).toBeUndefined();
});

test('Escape, an empty text, a moved target and unmounting hide the bubble', () => {
  let text = 'Home';
  const view = mount(() => (
    <Tooltip tooltip={() => text} targetClickBehavior="show" disabled={true}>
      H
    </Tooltip>
  ));
  // Disabled blocks hovering only; the taps below still show the bubble.
  enter(hitArea());
  vi.advanceTimersByTime(1000);
  expect(shown()).toBeUndefined();
  const isHiddenBy = (change: () => void) => {
    // If the bubble is still there from the step before, this tap leaves it as it is, with the
    // position remembered when it was shown.
    tap(hitArea());
    expect(shown()).toBe('Home');
    change();
    return shown() === undefined;
  };
  const move = (pixels: number) => () => {
    hitArea().style.marginTop = `${pixels}px`;
    window.dispatchEvent(new Event('scroll'));
  };
  // 2 px lie within the tolerance of 3. The next move is measured from the original place, so it
  // counts as 6 px and hides the bubble.
  expect(isHiddenBy(move(2))).toBe(false);
  expect(isHiddenBy(move(6))).toBe(true);
  const escapeKey = new KeyboardEvent('keydown', { key: 'Escape', bubbles: true });
  expect(isHiddenBy(() => document.body.dispatchEvent(escapeKey))).toBe(true);
  const empty = () => {
    text = '';
    // The new text is noticed only on an update, when the tooltip refreshes its bubble and hides
    // it for an empty text.
    view.update();
  };
  expect(isHiddenBy(empty)).toBe(true);
  text = 'Home';
  expect(isHiddenBy(() => unmountFromNode(host))).toBe(true);
  expect(host.childElementCount).toBe(0);
});

test('the bubble lies on its side of the target, with the arrow between them', () => {
  for (const gravity of ['n', 's', 'e', 'w', 'ne', 'nw', 'se', 'sw'] as const) {
    mount(() => (
      <Tooltip tooltip="Tip" gravity={gravity} targetClickBehavior="show">
        <div style="height: 20px" />
      </Tooltip>
    ));
    tap(hitArea());
    const target = hitArea().getBoundingClientRect();
    const box = message()!.getBoundingClientRect();
    // Only the entry for the gravity's first letter is read; each is the distance from the target
    // to the facing edge of the bubble.
    const gaps: Record<string, number> = {
      s: box.top - target.bottom,
      n: target.top - box.bottom,
      e: box.left - target.right,
      w: target.left - box.right,
    };
    expect(gaps[gravity[0]], gravity).toBeCloseTo(5, 1);
    const arrow = host.querySelector('.lmr-tooltip-arrow')!.getBoundingClientRect();
    const between = { x: (arrow.left + arrow.right) / 2, y: (arrow.top + arrow.bottom) / 2 };
    const isVertical = gravity[0] === 'n' || gravity[0] === 's';
    const [place, edge] = isVertical
      ? [between.y, gravity[0] === 's' ? target.bottom : target.top]
      : [between.x, gravity[0] === 'e' ? target.right : target.left];
    // The half of it that shows reaches from the bubble to the target.
    expect(Math.abs(place - edge), gravity).toBeCloseTo(5, 0);
    if (gravity.length === 2) {
      // A second letter e lines up the left edges, so that the bubble reaches right; w lines up
      // the right edges.
      const side = gravity[1] === 'e' ? 'left' : 'right';
      expect(box[side], gravity).toBeCloseTo(target[side], 1);
    }
    unmountFromNode(host);
  }
});

test('at the edge of the window the bubble moves in, and its arrow stays', () => {
  // Must be set before the tap, as the position is measured when the bubble is shown.
  host.style.left = '10px';
  mount(() => (
    <Tooltip tooltip="A text that is much wider than its target" targetClickBehavior="show">
      <div style="width: 20px; height: 20px" />
    </Tooltip>
  ));
  tap(hitArea());
  expect(message()!.getBoundingClientRect().left).toBeGreaterThan(0);
  const arrow = host.querySelector('.lmr-tooltip-arrow')!.getBoundingClientRect();
  // The target spans 10 to 30, so its middle is 20. A bubble 200 wide would start at -80 and is
  // moved by 85 to 5; its arrow goes from 100 to 15 within it, which is 20 again.
  expect((arrow.left + arrow.right) / 2).toBeCloseTo(20, 0);
});
