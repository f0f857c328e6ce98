/*
 * Dispatches item actions against a live document to check what depends on focus, timers or form
 * submission. The first two tests give item models a lmrView whose findRootNode returns a plain
 * element, through which the handlers reach a row. The third catches the form at the moment it
 * would be sent. Elements that must be in the page hang under one root, which is removed after
 * each test.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { site } from '#settings';
import { makeCalculator } from './test-calculator';

afterEach(() => {
  vi.restoreAllMocks();
  document.querySelector('.test-root')?.remove();
});

function addRoot(): HTMLElement {
  const root = document.createElement('div');
  root.className = 'test-root';
  document.body.append(root);
  return root;
}

test.for<[focused: string, next: string | undefined]>([
  ['2', '1'],
  ['3', undefined],
])('with the focus in row %s, deleting row 2 moves it to %s', ([focused, next]) => {
  const items = ['1', '2', '3'].map((id) => ({ type: 'expression', id }) as const);
  const { controller, get } = makeCalculator(items);
  const root = addRoot();
  for (const { id } of items) {
    const row = root.appendChild(document.createElement('button'));
    // An element takes focus only once it is in the document, hence the append first.
    if (id === focused) row.focus();
    get('expression', id).lmrView = { findRootNode: () => row } as never;
  }
  const type = 'finish-deleting-item-after-animation';
  // With the focus in row 2, it moves to the row before, 1. Row 3 is not deleted, so no item gets
  // the focus and the id is undefined.
  controller.dispatch({ type, id: '2', setFocusAfterDelete: true });
  expect([controller.getItemCount(), controller.getFocusedItem()?.id]).toEqual([2, next]);
  // A repeated finish no longer finds item 2, so the count stays at 2.
  controller.dispatch({ type, id: '2', setFocusAfterDelete: true });
  expect(controller.getItemCount()).toBe(2);
});

test('an undo while a deleted row fades out brings the row back', () => {
  vi.useFakeTimers();
  const { controller, get } = makeCalculator([{ type: 'expression', id: '1', latex: 'y=x' }]);
  const row = document.createElement('div');
  get('expression', '1').lmrView = { findRootNode: () => row } as never;
  controller.dispatch({ type: 'delete-item-and-animate-out', id: '1' });
  controller.dispatch({ type: 'undo' });
  vi.advanceTimersByTime(1000);
  expect(get('expression', '1').latex).toBe('y=x');
  vi.useRealTimers();
});

test('the graph is posted to the site in a new window, with a picture', () => {
  const { controller } = makeCalculator([{ type: 'expression', id: '1', latex: 'y="<x>' }]);
  const root = addRoot();
  controller.setRootElt(root);
  const forms: HTMLFormElement[] = [];
  vi.spyOn(HTMLFormElement.prototype, 'submit').mockImplementation(function (
    this: HTMLFormElement,
  ) {
    // Checked inside the stub, because the form is taken out again right after submit returns.
    expect(this.isConnected).toBe(true);
    forms.push(this);
  });
  controller.dispatch({ type: 'open-on-web' });
  const [form] = forms;
  expect([form.method, form.target, root.childElementCount]).toEqual(['post', '_blank', 0]);
  expect(form.action).toBe(`${site.address}/api/v1/calculator/cross_origin_save`);
  const { calc_state, ...others } = Object.fromEntries(new FormData(form));
  expect(others).toEqual({
    ...{ is_open_on_web: 'true', my_graphs: 'false', is_update: 'false' },
    thumb_data: '100 by 100',
  });
  expect(JSON.parse(String(calc_state)).expressions.list[0].latex).toBe('y="<x>');
});
