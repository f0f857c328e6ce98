/*
 * Drives the whole list in a real browser: typing and moving between rows, selection without
 * focus, rows built only in view, dragging, hiding, resizing and search. Keys go through
 * `userEvent`, while `mouse` and `touch` dispatch events at exact coordinates where a threshold or
 * a width depends on them. Tests about delays use fake timers, and the scrolling tests step
 * through frames by hand. Rows made by `openList` have the ids '1', '2' and so on, which the tests
 * use to find them.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { closeList, openList, sliderState } from './test-list';

// Real timers come back even after a test that failed halfway, so the next test does not wait on a
// clock that stands still.
afterEach(() => {
  closeList();
  vi.useRealTimers();
});

const nextFrame = () => new Promise(requestAnimationFrame);

function mouse(type: string, target: Element, clientX: number, clientY: number) {
  target.dispatchEvent(
    new MouseEvent(type, { bubbles: true, cancelable: true, clientX, clientY, button: 0 }),
  );
}

test('Enter, arrows and Backspace make, visit and remove rows while the user types', async () => {
  const { controller, latexes, row, find } = openList(['']);
  // Looks the row up by its present index, since ids stay with their rows as others are removed.
  const isTypingIn = (index: number) =>
    row(controller.getItemModelByIndex(index)!.id).contains(document.activeElement);
  await userEvent.click(find('.lmr-expression-math-field'));
  await userEvent.keyboard('a{Enter}b{Enter}c');
  expect(latexes()).toEqual(['a', 'b', 'c']);
  await userEvent.keyboard('{ArrowUp}{ArrowUp}');
  expect(isTypingIn(0)).toBe(true);
  // The first Backspace erases 'b', the second removes the empty row and puts the cursor into the
  // row above.
  await userEvent.keyboard('{ArrowDown}{Backspace}{Backspace}');
  expect(latexes()).toEqual(['a', 'c']);
  expect(isTypingIn(0)).toBe(true);
  // In a fraction, the arrow has a way to go before it leaves the row.
  await userEvent.keyboard('/2{ArrowUp}');
  expect(isTypingIn(0)).toBe(true);
  // The first arrow goes from the numerator back to the denominator, the second leaves for the row
  // 'c'.
  await userEvent.keyboard('{ArrowDown}{ArrowDown}d');
  expect(latexes()).toEqual(['\\frac{a}{2}', 'cd']);
});

test('with nothing focused, keys move the selection and find their way into the selected row', async () => {
  const { controller, answer, latexes, takeActions } = openList(['x', 'a=1', 'z']);
  answer('2', sliderState('a=1'));
  const getPlace = () => [controller.getSelectedItem()?.id, controller.getFocusLocation()?.type];
  controller.dispatch({ type: 'set-selected-id', id: '1' });
  await userEvent.keyboard('{ArrowDown}');
  expect(getPlace()).toEqual(['2', undefined]);
  // The arrow enters the slider and moves it in one press, from 1 to 2.
  await userEvent.keyboard('{ArrowRight}');
  expect(getPlace()).toEqual(['2', 'slider-thumb']);
  expect(latexes()[1]).toBe('a=2');
  // Escape leaves the thumb but keeps row 2 selected, so the arrow goes on to row 3. The letter
  // then enters that row and is typed at its end.
  await userEvent.keyboard('{Escape}{ArrowDown}y');
  expect(getPlace()).toEqual(['3', 'expression']);
  expect(latexes()[2]).toBe('zy');
  // Out of the field again, Backspace deletes the selected row as a whole and not its last letter.
  await userEvent.keyboard('{Escape}{Backspace}');
  expect(latexes()).toEqual(['x', 'a=2']);
  await userEvent.keyboard('{Escape}');
  takeActions();
  await userEvent.keyboard('{ArrowUp}{Enter}y');
  // After the last Escape the keys find no row to act on, so not one action is recorded.
  expect(takeActions()).toEqual([]);
});

test('where the list is edited, Tab goes from the toggle to the first row and back, also out of view', async () => {
  const { controller, find, runFrame } = openList(Array(100).fill('x'));
  // Scrolls row 1 far out of view, where it is a mere placeholder. Tab has to reach it all the
  // same.
  find('.lmr-exppanel').scrollTop = 3000;
  for (let frame = 0; frame < 3; frame++) runFrame();
  find('.lmr-action-toggle-edit').focus();
  await userEvent.keyboard('{Enter}{Tab}');
  expect(controller.getFocusLocation()).toEqual({ type: 'readonly-expression', id: '1' });
  await userEvent.keyboard('{Shift>}{Tab}{/Shift}');
  expect(controller.getFocusLocation()).toEqual({ type: 'edit-list-toggle' });
});

test('of 500 rows only those in view are built, and none jumps while the list scrolls', async () => {
  const { answer, find, findAll, host, row, runFrame } = openList(Array(500).fill('1+1'));
  expect(findAll('.lmr-mathitem').length).toBeLessThan(20);
  const panel = find('.lmr-exppanel');
  panel.scrollTop = 15000;
  for (let frame = 0; frame < 3; frame++) runFrame();
  // The rows above have become higher since they were last measured.
  for (let id = 200; id < 300; id++)
    answer(`${id}`, { is_evaluable: true, zero_values: [{ val: 2 }] });
  // The rows 200 to 299 now have a result to show, but those out of view still hold the height
  // from before. Scrolling up replaces them by taller rows, which would push down everything
  // below.
  runFrame();
  for (let step = 0; step < 40; step++) {
    // Takes the first row more than 150 px below the top of the host as a mark, leaving room above
    // it for rows that are newly built.
    const { id, top } = findAll('.lmr-mathitem')
      .map((item) => ({ id: item.getAttribute('expr-id')!, top: item.getBoundingClientRect().top }))
      .find(({ top }) => top > host.getBoundingClientRect().top + 150)!;
    panel.scrollTop -= 10;
    for (let frame = 0; frame < 2; frame++) {
      // The browser first delivers the scroll event, then the list answers it in its own frame.
      await nextFrame();
      runFrame();
    }
    // Scrolling up by 10 px must move the mark down by 10 px, to within half a pixel, whatever was
    // built above it.
    expect(row(id).getBoundingClientRect().top).toBeCloseTo(top + 10, 0);
  }
  expect(findAll('.lmr-mathitem').length).toBeLessThan(20);
});

test.for([
  { way: 3, delay: 0, isDrag: false },
  { way: 4, delay: 0, isDrag: true },
  { way: 0, delay: 499, isDrag: false },
  { way: 0, delay: 500, isDrag: true },
])('a press that moves $way px in $delay ms drags the row: $isDrag', ({ way, delay, isDrag }) => {
  // Has to precede the press, or the delay of the hold would run on the real clock.
  vi.useFakeTimers();
  const { controller, find } = openList(['x', 'y']);
  const tab = find('[expr-id="1"] .lmr-tab');
  mouse('mousedown', tab, 5, 60);
  mouse('mousemove', tab, 5, 60 + way);
  vi.advanceTimersByTime(delay);
  // The cases lie on both sides of each limit: 4 px start a drag at once where 3 do not, and
  // without movement 500 ms do where 499 do not.
  expect(controller.getDraggedItemId()).toBe(isDrag ? '1' : undefined);
  expect(find('.lmr-drag-container') !== null).toBe(isDrag);
  mouse('mouseup', tab, 5, 60);
  // Gives the dropped row time to settle before its container must be gone.
  vi.advanceTimersByTime(1000);
  expect(find('.lmr-drag-container')).toBeNull();
});

test('a hidden list slides out before it is taken apart, and comes back where it was', () => {
  vi.useFakeTimers();
  const { controller, find } = openList(Array.from({ length: 30 }, () => 'x'));
  find('.lmr-exppanel').scrollTop = 200;
  controller.dispatch({ type: 'hide-expressions-list' });
  expect(find('.lmr-exppanel-container').style.transform).toBe('translate(-100%, 0px)');
  // At 500 ms the panel must outlast even a render. At 600 ms it is gone.
  vi.advanceTimersByTime(500);
  controller.dispatch({ type: 'render' });
  expect(find('.lmr-exppanel')).not.toBeNull();
  vi.advanceTimersByTime(100);
  expect(find('.lmr-exppanel')).toBeNull();
  controller.dispatch({ type: 'show-expressions-list' });
  expect(find('.lmr-exppanel-container').style.transform).toBe('none');
  expect(find('[expr-id="1"]')).not.toBeNull();
  // The position comes from the old panel, read just before it was removed, and is set on the new
  // one.
  expect(find('.lmr-exppanel').scrollTop).toBe(200);
});

test('the handle at the edge makes the list as wide as the pointer says', () => {
  const { controller, find } = openList(['x']);
  const outer = find('.lmr-exppanel-outer');
  const { width } = outer.getBoundingClientRect();
  mouse('mousedown', find('.lmr-exp-list-resizer'), 300, 100);
  mouse('mousemove', document.body, 350, 100);
  expect(outer.getBoundingClientRect().width).toBe(width + 50);
  mouse('mousemove', document.body, 10, 100);
  // A pointer at 10 px would leave almost nothing of the list, so the width stops at 280 px.
  expect(outer.getBoundingClientRect().width).toBe(280);
  mouse('mouseup', document.body, 10, 100);
  // After the release, moves no longer count.
  mouse('mousemove', document.body, 350, 100);
  expect(controller.getExpListWidth()).toBe(280);

  const touch = (type: string, pointerId: number, target: Element, clientX: number) => {
    const finger = { pointerId, pointerType: 'touch', clientX, clientY: 100, bubbles: true };
    target.dispatchEvent(new PointerEvent(type, finger));
  };
  touch('pointerdown', 5, find('.lmr-exp-list-resizer'), 280);
  // A second finger elsewhere moves and lifts without effect. The first one still holds the
  // handle, and its 50 px take the width from 280 to 330.
  touch('pointerdown', 6, document.body, 700);
  touch('pointermove', 6, document.body, 750);
  touch('pointerup', 6, document.body, 750);
  expect(controller.getExpListWidth()).toBe(280);
  touch('pointermove', 5, document.body, 330);
  expect(controller.getExpListWidth()).toBe(330);
  touch('pointerup', 5, document.body, 330);
});

test('a search hides the rows that do not match until it is closed', async () => {
  const { controller, findAll } = openList(['x^2', 'a', 'b+x']);
  const shown = () => findAll('[expr-id]').map((item) => item.getAttribute('expr-id'));
  controller.dispatch({ type: 'open-expression-search' });
  await userEvent.keyboard('x');
  expect(shown()).toEqual(['1', '3']);
  await userEvent.keyboard('{Backspace}');
  expect(shown()).toEqual(['1', '2', '3']);
  await userEvent.keyboard('transform point');
  // The text of the search is LaTeX, so the typed space becomes a command.
  expect(controller.getExpressionSearchStr()).toBe('transform\\space point');
  await userEvent.keyboard('a{Escape}');
  expect(shown()).toEqual(['1', '2', '3']);
  expect(findAll('.lmr-expression-search-bar')).toEqual([]);
});
