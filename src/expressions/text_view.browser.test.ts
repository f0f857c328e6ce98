/*
 * Checks the row of a note in a real browser, since hit testing, measured heights and caret moves
 * need one. A test opens its own list through openList, may act on it by keys, clicks or
 * dispatched actions, and then looks at the controller's models or at the elements on the page.
 * Items are addressed by ids that follow their place in the opened list, from '1'. The list is
 * closed after each test, so the next one starts with its own.
 */
import { afterEach, expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { closeList, openList } from './test-list';

afterEach(closeList);

/**
 * Uses the first client rectangle, as text that wraps has one for each line, and goes 5 pixels in
 * from its corner to stay off the border.
 */
function elementAt(target: Element): Element | null {
  const { left, top } = target.getClientRects()[0];
  return document.elementFromPoint(left + 5, top + 5);
}

test('a note shows its text as typed, and only its web addresses are links', () => {
  const text = '<img src=x onerror=a>  &amp;\nhttps://a.org/?b="<i>".\n';
  const { controller, find } = openList([{ type: 'text', text }], { links: true });
  const display = find('.lmr-displayTextarea');
  expect(display.textContent).toBe(text);
  // Selects every descendant, so an empty rest shows that the typed img tag did not become an
  // element.
  const [link, ...others] = display.querySelectorAll<HTMLAnchorElement>('*');
  expect(others).toEqual([]);
  // The address stops before the double quote, so the quote, the tag and the full stop after it
  // stay plain text.
  expect([link.tagName, link.getAttribute('href')]).toEqual(['A', 'https://a.org/?b=']);
  expect([link.target, link.rel]).toEqual(['_blank', 'noopener noreferrer']);

  // The link can be reached until the row is selected, and is text like any other from then on.
  expect(elementAt(link)).toBe(link);
  expect(elementAt(display)).toBe(find('textarea'));
  controller.dispatch({ type: 'set-selected-id', id: '1' });
  expect(elementAt(link)).toBe(find('textarea'));

  controller.graphSettings.config.setProperty('links', false);
  controller.dispatch({ type: 'render' });
  expect([display.childElementCount, display.textContent]).toEqual([0, text]);
});

test('of a very long note the beginning is shown, and none of it gets lost', () => {
  // A million characters: the field holds fewer than 100,000 of them, while the model must keep
  // them all.
  const text = 'a '.repeat(500_000);
  const { controller, find } = openList([{ type: 'text', text }]);
  const field = find('textarea') as HTMLTextAreaElement;
  expect([field.readOnly, field.value.length < 100_000]).toEqual([true, true]);
  expect(find('.lmr-displayTextarea').textContent).toBe(field.value);
  expect(controller.getItemModel('1')).toMatchObject({ text });
});

test('the field is as high as its text, also with an empty line at its end', async () => {
  const { find } = openList([{ type: 'text', text: 'a' }]);
  const field = find('textarea') as HTMLTextAreaElement;
  await userEvent.fill(field, `${'word '.repeat(60)}\n\nb\n`);
  // scrollHeight exceeds clientHeight as soon as a line is cut off, which the final line break
  // would cause if it were not counted.
  expect(field.scrollHeight).toBe(field.clientHeight);
  expect(field.scrollWidth).toBe(field.clientWidth);
});

test('keys leave a note where its text ends, and remove it when it is empty', async () => {
  const { controller, find, latexes } = openList(['x', { type: 'text', text: 'ab' }, 'y']);
  const focused = () => controller.getFocusedItem()?.id;
  const field = () => find('[expr-id="2"] textarea');
  await userEvent.click(field());
  // Typing c after the second letter gives 'abc'. ArrowLeft at the start changes nothing, so
  // Delete takes the a and leaves 'bc'.
  await userEvent.keyboard('{Home}{ArrowRight}{ArrowRight}c{Home}{ArrowLeft}{Delete}');
  expect(controller.getItemModel('2')).toMatchObject({ text: 'bc' });
  await userEvent.keyboard('{ArrowRight}{ArrowUp}');
  expect(focused()).toBe('2');
  await userEvent.keyboard('{Home}{ArrowUp}');
  expect(focused()).toBe('1');
  // The d lands behind 'bc', so coming from above puts the caret at the end.
  await userEvent.keyboard('{ArrowDown}d');
  expect(controller.getItemModel('2')).toMatchObject({ text: 'bcd' });
  await userEvent.keyboard('{ArrowDown}');
  expect(focused()).toBe('3');

  await userEvent.click(field());
  await userEvent.keyboard('{End}{Enter}z');
  expect(latexes()).toEqual(['x', 'text', 'z', 'y']);
  // Three Backspaces empty 'bcd' and the fourth removes the note, which moves the focus to the row
  // above.
  await userEvent.keyboard('{ArrowUp}{Backspace}{Backspace}{Backspace}{Backspace}');
  expect(latexes()).toEqual(['x', 'z', 'y']);
  expect(focused()).toBe('1');
});

test('while the list is edited a note is read only, and Enter goes back to writing', async () => {
  const { controller, find } = openList([{ type: 'text', text: 'ab' }]);
  await userEvent.click(find('textarea'));
  controller.dispatch({
    type: 'set-edit-list-mode',
    isEditListMode: true,
    focusExpressionList: true,
  });
  await userEvent.keyboard('c{Backspace}');
  expect(controller.isInEditListMode()).toBe(true);
  // Enter only ends the mode: a line break from it would make the text differ from 'abc'.
  await userEvent.keyboard('{Enter}c');
  expect(controller.isInEditListMode()).toBe(false);
  expect(controller.getItemModel('1')).toMatchObject({ text: 'abc' });
});
