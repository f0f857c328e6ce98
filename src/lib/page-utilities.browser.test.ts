/*
 * Tries the helpers that work on the page itself in a real browser, since they depend on layout,
 * focus, touch and parsed style sheets. Before each test the body is emptied down to the
 * announcement region, so the tests share that one element but no other content of the body. The
 * scroll and touch tests build their lists with the same helper, whose fixed row height makes the
 * expected positions easy to work out.
 */
import $ from 'jquery';
import { beforeEach, expect, test } from 'vitest';
import { cdp } from 'vitest/browser';
import { limitScrollOnElement } from '#ipad.scrollfix';
import { alert, clear, queue } from '#lib/aria';
import conditionalBlur from '#lib/conditional_blur';
import defocusMobile from '#lib/defocus-mobile';
import injectCss from '#lib/inject-css';
import prefixCss from '#lib/prefix-css';
import { scrollVisible } from '#scroll_helpers';

/**
 * Looked up once, when the imports have run. The same element must go back into the body each
 * time, because the announcements are read from it.
 */
const region = document.querySelector('.lmr-aria-alert')!;
beforeEach(() => {
  document.body.replaceChildren(region);
});

/**
 * Rows are 50 pixels high, so row n begins at 50n: 20 rows in a height of 200 can scroll by up to
 * 800.
 */
function addList(height: number, rows: number): HTMLElement {
  const list = document.createElement('div');
  list.style.cssText = `height:${height}px;overflow:auto`;
  list.innerHTML = '<div style="height:50px">row</div>'.repeat(rows);
  document.body.append(list);
  return list;
}

test('queued texts are spoken together with the next announcement, once', () => {
  // The two blanks come out as one in the announcement.
  queue('a  b');
  expect(region.textContent).toBe('');
  alert('c');
  expect(region.textContent).toBe('a b c');
  clear();
  alert();
  expect(region.textContent).toBe('');
});

test.for([conditionalBlur, defocusMobile])('%o takes the focus from texts only', (blur) => {
  document.body.insertAdjacentHTML('beforeend', '<input id="text"><button>button</button>');
  const [input, button] = [document.querySelector('input')!, document.querySelector('button')!];
  input.focus();
  blur();
  expect(document.activeElement).toBe(document.body);
  button.focus();
  blur();
  expect(document.activeElement).toBe(button);
  // Neither way of taking the focus may leave a field of its own behind.
  expect(document.querySelectorAll('input')).toHaveLength(1);
});

test('a list scrolls just as far as its element needs to show with its margins', () => {
  const list = addList(200, 20);
  const show = (row: number, margin: number) => {
    const moved = scrollVisible(list.children[row], $(list), margin);
    return [moved, list.scrollTop];
  };
  // Row 2 with its margins spans 90 to 160, which already lies within the visible 0 to 200.
  expect(show(2, 10)).toEqual([false, 0]);
  // Row 5 ends at 300, or 310 with its margin, so the list moves by 310 - 200 = 110. Going back to
  // row 2, its upper edge at 90 decides instead.
  expect(show(5, 10)).toEqual([true, 110]);
  expect(show(2, 10)).toEqual([true, 90]);
  // The margin would ask for -10, but a list cannot scroll above 0.
  expect(show(0, 10)).toEqual([true, 0]);
  expect(show(0, 10)).toEqual([false, 0]);
  // With these margins the row does not fit: it comes to the middle.
  expect(show(10, 100)).toEqual([true, 425]);
  list.remove();
  // A list that is out of the page has no layout, so nothing moves.
  expect(show(1, 0)).toEqual([false, 0]);
});

test('a touch scrolls a list where it can still move, and the page beside it', async () => {
  const calculator = document.createElement('div');
  calculator.style.height = '3000px';
  document.body.append(calculator);
  const list = addList(200, 20);
  calculator.append(list);
  limitScrollOnElement(calculator);
  const input = cdp() as unknown as { send(method: string, params: object): Promise<void> };
  const drag = async (from: number, to: number) => {
    // The touches are sent in coordinates of the outer page, while the test runs in a frame that
    // may be drawn at another scale.
    const frame = window.frameElement!.getBoundingClientRect();
    const scale = frame.width / window.innerWidth;
    const touch = (type: string, ...y: number[]) =>
      input.send('Input.dispatchTouchEvent', {
        type,
        touchPoints: y.map((at) => ({ x: frame.left + 20, y: frame.top + at * scale })),
      });
    await touch('touchStart', from);
    // The finger moves in ten steps, as a single jump would be unlike a real drag.
    for (let step = 1; step <= 10; step += 1) {
      await touch('touchMove', from + ((to - from) * step) / 10);
    }
    await touch('touchEnd');
    return [list.scrollTop > 0, window.scrollY];
  };
  // A finger that moves down pulls towards the start, where both the list and the page already
  // are.
  expect(await drag(50, 150)).toEqual([false, 0]);
  list.setAttribute('disablescroll', 'true');
  expect(await drag(150, 50)).toEqual([false, 0]);
  list.removeAttribute('disablescroll');
  expect(await drag(150, 50)).toEqual([true, 0]);
  // This drag begins at 400, below the list, and so moves the page. How far is left open; the next
  // check only asks that it moved.
  expect(await drag(400, 250)).toEqual([true, expect.any(Number)]);
  expect(window.scrollY).toBeGreaterThan(0);
  calculator.remove();
});

test('styles get a class in front of every selector and stand in the order of their keys', () => {
  const text = prefixCss(
    '.a, :is(b, i) { color: red } html body .c { top: 0 } @media print { d { top: 0 } }',
    'own',
  );
  // Takes what stands before each opening brace, which includes the condition of a media rule.
  const selectors = text.match(/[^{};\s][^{};]*(?= \{)/g);
  expect(selectors).toEqual([
    '.own .a, .own :is(b, i)',
    'html.own body .c, html body .own .c',
    '@media print',
    '.own d',
  ]);
  expect(() => prefixCss('html.x {}', 'own')).toThrow('Cannot correctly prefix selector html.x');
  expect(() => prefixCss('a {}', '1 2')).toThrow('Illegal css selector prefix .1 2');

  // The second text for b replaces the first, and a goes before b although it came later.
  injectCss('b', 'b {}');
  injectCss('a', 'a {}');
  injectCss('b', 'c {}');
  const styles = [...document.head.querySelectorAll('[data-css-key]')];
  expect(styles.map((style) => style.textContent)).toEqual(['a {}', 'c {}']);
});
