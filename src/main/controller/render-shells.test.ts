/*
 * Checks which rows of a list are built in full as the view, the selection and print mode change.
 * There is no real page: stubs say which rows are in view and how high each one is, and the tests
 * read `renderShell` off the items after a dispatch or a direct update.
 */
import { expect, test } from 'vitest';
import type { ItemState } from '#core/graphing-calc/json/state';
import { makeCalculator } from './test-calculator';

/** Ten rows, of which the panel shows a few. */
function makeList(first: string, last: string) {
  const items = Array.from({ length: 10 }, (_, index): ItemState => {
    return { type: 'expression', id: String(index + 1) };
  });
  const calculator = makeCalculator(items);
  const { controller, get } = calculator;
  const showRows = (from: string, to: string) => {
    controller.findFirstVisibleItem = () => get('expression', from);
    controller.findLastVisibleItem = () => get('expression', to);
  };
  for (const item of controller.getAllItemModels()) {
    // Made once per item, because `updateRenderShells` compares the rows in view by identity.
    const row = { getBoundingClientRect: () => ({ height: 40 + item.index }) };
    item.lmrView = { findRootNode: () => row } as unknown as typeof item.lmrView;
  }
  controller.find$ = () => ({ first: () => [] }) as unknown as JQuery;
  // An empty object is enough to get past the check for a root element, and no row counts as in
  // use.
  controller.rootElt = {} as HTMLElement;
  showRows(first, last);
  const getFullRows = () => {
    const full = controller.getAllItemModels().filter((item) => !item.renderShell);
    return full.map((item) => item.id).join(' ');
  };
  return { ...calculator, showRows, getFullRows };
}

test('the rows in view and the selected one are drawn in full', () => {
  const { controller, get, showRows, getFullRows } = makeList('3', '5');
  controller.dispatch({ type: 'set-selected-id', id: '1' });
  expect(getFullRows()).toBe('1 3 4 5');
  showRows('6', '8');
  // Scrolling dispatches nothing, so the update is called directly.
  controller.updateRenderShellsAfterDispatch();
  expect(getFullRows()).toBe('1 6 7 8');
  // Row 4 has index 3, hence 40 + 3, measured just before it became a shell.
  expect(get('expression', '4').cachedRenderHeight).toBe(43);
});

test('the list comes to rest, also with the selected row out of view', () => {
  const { controller } = makeList('3', '5');
  controller.dispatch({ type: 'set-selected-id', id: '1' });
  expect(controller.shouldDispatchTickNextFrame()).toBe(true);
  // The first pass changed rows and so asked for a tick. This one finds nothing to change, as the
  // selected row counts as full wherever it stands.
  controller.dispatch({ type: 'tick', time: 0 });
  expect(controller.shouldDispatchTickNextFrame()).toBe(false);
});

test('paper gets every row', () => {
  const { controller, getFullRows } = makeList('3', '5');
  controller.dispatch({ type: 'enter-printmode' });
  controller.updateRenderShellsAfterDispatch();
  expect(getFullRows()).toBe('1 2 3 4 5 6 7 8 9 10');
  // Nothing is selected, so only the rows in view stay full.
  controller.dispatch({ type: 'exit-printmode' });
  expect(getFullRows()).toBe('3 4 5');
});
