/*
 * Compares the rectangles of button, box and arrow in a real browser, after the popover's frame
 * loop has placed the box. The tests share one host element: they attach it, mount the calculator
 * into it, wait for `nextFrames` and then measure. The cleanup unmounts first, which ends the
 * popover's loop, and also resets the text direction, because that is set on the document and
 * would outlive the host.
 */
import { afterEach, expect, test } from 'vitest';
import type { Place } from '#lib/place-beside';
import { Class, mountToNode, unmountFromNode } from '#lmrview';

/** A calculator on a page that scrolls, with a button and the open popover that belongs to it. */
class Calculator extends Class<{ left: () => number; place: () => Place }> {
  template() {
    const { left, place } = this.props;
    let button: HTMLElement;
    return (
      <div class="lmr-container" style="position: relative; width: 400px; height: 900px">
        <button
          type="button"
          style={() =>
            `position: absolute; top: 400px; left: ${left()}px; width: 40px; height: 40px`
          }
          didMount={(element) => {
            // The `beside` getter reads this variable when it is called. Until it is set the
            // popover does not place itself, and it asks the getter again in the next frame.
            button = element;
          }}
        />
        <div class="lmr-popover" beside={() => ({ control: button, place: place() })}>
          <div class="lmr-popover-interior">
            <div style="width: 300px; height: 250px" />
          </div>
          <div class="lmr-arrow" />
        </div>
      </div>
    );
  }
}

const host = document.createElement('div');
host.className = 'lmr-calculator-api-container';
afterEach(() => {
  unmountFromNode(host);
  host.remove();
  document.documentElement.dir = '';
});

/**
 * Resolves in the second frame from now, which leaves the popover's own loop a whole frame to
 * react to a scroll or a mount.
 */
const nextFrames = () =>
  new Promise((resolve) => requestAnimationFrame(() => requestAnimationFrame(resolve)));

test.for<[Place, number, string]>([
  ['se', 4, 'ltr'],
  ['sw', 350, 'rtl'],
  ['n', 200, 'ltr'],
  ['es', 4, 'rtl'],
  ['ws', 356, 'ltr'],
])(
  'a popover at "%s" of a button stays in view and beside it while the page scrolls',
  async ([place, left, direction]) => {
    document.documentElement.dir = direction;
    host.style.cssText = 'margin: 300px auto 2000px; width: 400px';
    document.body.append(host);
    mountToNode(Calculator, host, { left: () => left, place: () => place });
    const find = (selector: string) => host.querySelector(selector)!.getBoundingClientRect();
    // Each round scrolls by the difference: a button at 700 that belongs at 300 scrolls the page
    // by 400.
    for (const buttonTop of [300, 310, -100]) {
      window.scrollBy(0, find('button').top - buttonTop);
      await nextFrames();
      const [button, box, arrow] = ['button', '.lmr-popover', '.lmr-arrow'].map(find);
      // With its top at -100 the button ends at -60, so the box must start above -40, out of view,
      // rather than cling to the window.
      if (buttonTop < 0) {
        expect(box.top, 'it goes with its button').toBeLessThan(button.bottom + 20);
        continue;
      }
      const room = find('.lmr-container');
      expect(box.left).toBeGreaterThanOrEqual(room.left);
      expect(box.right).toBeLessThanOrEqual(room.right);
      expect(box.top).toBeGreaterThanOrEqual(0);
      expect(box.bottom).toBeLessThanOrEqual(window.innerHeight);
      const isUpright = /^[ns]/.test(place);
      const middleOf = ({ x, y, width, height }: DOMRect) =>
        isUpright ? x + width / 2 : y + height / 2;
      expect(middleOf(arrow)).toBeCloseTo(middleOf(button), 0);
    }
  },
);

test.for([300, 100])(
  'a popover below a button with %i pixels below it covers no part of the button',
  async (roomBelow) => {
    window.scrollTo(0, 0);
    // The button's lower edge lies 440 pixels below the host's top, 400 of offset and 40 of
    // height, so exactly `roomBelow` pixels remain under it.
    const top = window.innerHeight - roomBelow - 440;
    host.style.cssText = `position: absolute; top: ${top}px; left: 0; width: 400px`;
    document.body.append(host);
    mountToNode(Calculator, host, { left: () => 20, place: () => 'se' });
    await nextFrames();
    const find = (selector: string) => host.querySelector(selector)!.getBoundingClientRect();
    const [button, box] = [find('button'), find('.lmr-popover')];
    expect(box.top > button.bottom || box.bottom < button.top).toBe(true);
    expect(box.bottom).toBeLessThanOrEqual(window.innerHeight);
    expect(box.height).toBeGreaterThan(250);
  },
);

test('in the corner of its room a popover points at the near part of its button', async () => {
  document.body.append(host);
  // The button spans 362 to 402 in a container of 400. The room ends at 396 and the arrow keeps 16
  // from the corner, so it reaches 380 at most, short of the middle at 382 but still over the
  // button.
  mountToNode(Calculator, host, { left: () => 362, place: () => 'nw' });
  const button = host.querySelector('button')!;
  window.scrollBy(0, button.getBoundingClientRect().top - 300);
  await nextFrames();
  const arrow = host.querySelector('.lmr-arrow')!;
  expect(getComputedStyle(arrow).visibility).toBe('visible');
  const { left, right } = arrow.getBoundingClientRect();
  expect((left + right) / 2).toBeGreaterThan(button.getBoundingClientRect().left);
  expect((left + right) / 2).toBeLessThan(button.getBoundingClientRect().right);
});
