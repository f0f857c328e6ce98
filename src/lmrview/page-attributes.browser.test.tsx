/*
 * Checks in a real browser page how the added attributes treat links, taps and focus. Each test
 * mounts a small view into a fresh host; where the page has to follow a changed variable, the test
 * calls `update` so that the getters are read again. Taps are triggered through jQuery, while
 * clicks and focus moves use the elements' own methods.
 */
import $ from 'jquery';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { createClass, type LMRElement, type LMRView, mountToNode } from '#lmrview';

let host: HTMLElement;
beforeEach(() => {
  host = document.body.appendChild(document.createElement('div'));
});
afterEach(() => host.remove());
const mount = (build: () => LMRElement | LMRView) =>
  mountToNode(createClass({ template: build }), host);

test('links never hold an address that runs a program', () => {
  let address: string | undefined;
  const view = mount(() => <a href={() => address}>Guide</a>);
  const written = (next: string | undefined) => {
    address = next;
    view.update();
    return host.querySelector('a')!.getAttribute('href');
  };
  const harmless = [
    'https://example.org/a?b=javascript:1',
    'mailto:someone@example.org',
    'blob:https://example.org/1',
    'data:image/png;base64,AA==',
  ];
  expect(harmless.map(written)).toEqual(harmless);
  // The last harmless address is still set when the first of these is written, so null means that
  // the attribute was removed. Browsers ignore leading control characters, and tabs and line
  // breaks anywhere in an address, so the second entry would still count as a script.
  const harmful = [
    'javascript:alert(1)',
    ' \u0001JaVa\tScr\nipt:alert(1)',
    'vbscript:x',
    'data:text/html,<script>alert(1)</script>',
    'data:,x',
    undefined,
  ];
  expect(harmful.map(written)).toEqual(harmful.map(() => null));
});

test('only links have an address', () => {
  const build = () => <b href="/calculator">x</b>;
  expect(() => mount(build)).toThrow('Cannot have an href on a non-link element.');
});

test('tap handlers hear the taps of their element, and a click can be ignored', () => {
  const taps: string[] = [];
  let ignores = true;
  mount(() => (
    <a
      href="#clicked"
      ignoreRealClick={() => ignores}
      onTap={(event) => taps.push(event.type)}
      onLongHold={(event) => taps.push(event.type)}
    >
      Guide
    </a>
  ));
  const link = host.querySelector('a')!;
  $(link).trigger('lmr-tap').trigger('lmr-longhold').trigger('lmr-tapstart');
  expect([taps, link.getAttribute('ontap')]).toEqual([['lmr-tap', 'lmr-longhold'], '']);
  link.click();
  expect(location.hash).toBe('');
  // The getter is asked at the time of the click, so the view needs no update.
  ignores = false;
  link.click();
  expect(location.hash).toBe('#clicked');
  // Takes the fragment away without loading the page, so that it does not stay for later tests.
  history.replaceState(null, '', location.pathname + location.search);
});

test('a handler that ends in a false value does not keep the tap from those around it', () => {
  let isOpen = true;
  let outerTaps = 0;
  // jQuery stops an event when a handler returns `false`, and the inner handler returns the false
  // that it assigns.
  mount(() => (
    <div onTap={() => outerTaps++}>
      <b onTap={() => (isOpen = false)} />
    </div>
  ));
  $(host.querySelector('b')!).trigger('lmr-tap');
  expect([isOpen, outerTaps]).toEqual([false, 1]);
});

test('the focus follows its manager, and only moves against it are reported', () => {
  let wanted = 'a';
  const changes: string[] = [];
  const manager = (name: string) => ({
    shouldBeFocused: () => wanted === name,
    onFocusedChanged(focused: boolean) {
      changes.push(`${name} ${focused}`);
      wanted = focused ? name : '';
    },
  });
  const view = mount(() => (
    <p>
      <input id="a" manageFocus={manager('a')} />
      <input id="b" manageFocus={() => manager('b')} />
    </p>
  ));
  const focused = () => document.activeElement?.id;
  expect([focused(), changes]).toEqual(['a', []]);
  wanted = 'b';
  view.update();
  expect([focused(), changes]).toEqual(['b', []]);
  // The browser blurs `b` before it focuses `a`. The reports must keep that order, or `wanted`
  // would end up empty instead of `a`.
  host.querySelector<HTMLElement>('#a')!.focus();
  expect([focused(), changes]).toEqual(['a', ['b false', 'a true']]);
  wanted = '';
  view.update();
  expect(focused()).toBe('');
});
