/*
 * Runs the list handlers through a whole controller: a test builds a calculator from a few items,
 * dispatches actions as the views would, and reads the outcome from the controller and the item
 * models. State carries over from one dispatch to the next within a test, so the order of the
 * steps matters. Nothing is measured on a real page; the drag test supplies the position of the
 * row and the target of the drag itself.
 */
import { expect, test } from 'vitest';
import { makeCalculator } from './test-calculator';

test('a drag through the list is one undo step, for which an open folder folds', () => {
  const { controller, get } = makeCalculator([
    { type: 'folder', id: '1' },
    { type: 'expression', id: '2', folderId: '1' },
    { type: 'expression', id: '3' },
    { type: 'expression', id: '4' },
  ]);
  const getOrder = () => controller.getAllItemModels().map((item) => item.id);
  const row = { getBoundingClientRect: () => ({ top: 10 }) };
  get('folder', '1').lmrView = { findRootNode: () => row } as never;
  // applyDrag reads this variable at each call, so a new target has to be assigned before the
  // dispatch that shall use it.
  let newIndex = 0;
  controller.dragdrop_expressions = {
    startDragging() {},
    applyDrag: () => ({ dragState: controller.getRawDragState(), folderId: '', newIndex }),
  } as never;

  controller.dispatch({ type: 'start-dragdrop', id: '1', grabY: 15, mouseY: 15 });
  expect(get('folder', '1').collapsed).toBe(true);
  // The folder and its one member make 2 items, and the pointer at 15 grabbed the row 5 below its
  // top at 10.
  expect(controller.getRawDragState()).toMatchObject({ numberOfItems: 2, grabOffset: 5 });
  newIndex = 2;
  controller.dispatch({ type: 'update-dragdrop', mouseY: 60 });
  // The folder and its member move as one block, whose last item lands on newIndex: '2' is at
  // index 2 here, and at index 3 after the next move.
  expect(getOrder()).toEqual(['3', '1', '2', '4']);
  newIndex = 3;
  controller.dispatch({ type: 'update-dragdrop', mouseY: 90 });
  // The list has already changed, but no undo step may exist until the drag stops.
  expect(controller.canUndo()).toBe(false);
  controller.dispatch({ type: 'stop-dragdrop' });
  expect([getOrder(), get('folder', '1').collapsed]).toEqual([['3', '4', '1', '2'], false]);
  expect(controller.getSelectedItem()?.id).toBe('1');
  controller.dispatch({ type: 'undo' });
  // One undo goes back over both moves, and nothing is left to undo after it.
  expect([getOrder(), controller.canUndo()]).toEqual([['1', '2', '3', '4'], false]);
});

test('a long table unfolds for the focused cell and folds when the focus leaves it', () => {
  // Forty rows are enough for the table to fold some of them.
  const values = Array.from({ length: 40 }, (_, index) => String(index));
  const { controller, get } = makeCalculator([
    { type: 'table', id: '1', columns: [{ id: '2', latex: 'x', values }] },
    { type: 'expression', id: '3' },
  ]);
  const focusRow = (row: number) => {
    const location = { type: 'table', id: '1', location: { row, column: 0 } } as const;
    controller.dispatch({ type: 'set-focus-location', location });
    return get('table', '1').isExpanded;
  };
  // Row 3 shows in the folded table, row 20 does not and unfolds it. Going back to row 3 keeps it
  // unfolded, as the focus is still in the table.
  expect([focusRow(3), focusRow(20), focusRow(3)]).toEqual([false, true, true]);
  controller.dispatch({ type: 'move-focus-to-item', id: '3' });
  expect(get('table', '1').isExpanded).toBe(false);
  controller.dispatch({ type: 'table-show-more-rows', id: '1' });
  // Asking for more rows also moves the focus into the table, to row 8.
  expect(controller.getFocusLocation()).toMatchObject({ location: { row: 8, column: 0 } });
  // While the list is edited, its cells take no focus.
  controller.dispatch({ type: 'set-edit-list-mode', isEditListMode: true });
  controller.dispatch({ type: 'table-show-more-rows', id: '1' });
  expect(controller.getFocusLocation()).toEqual({ type: 'table-container', id: '1' });
  expect(get('table', '1').isExpanded).toBe(true);
});

test('a menu that the keyboard opened gives the focus back', () => {
  const { controller, get } = makeCalculator([{ type: 'expression', id: '1' }]);
  const previousFocusLocation = { type: 'expression-icon', id: '1' } as const;
  const menu = {
    ...({ type: 'expression', model: get('expression', '1') } as const),
    ...{ focusFirstOption: true, previousFocusLocation },
  };
  const toggle = () => controller.dispatch({ type: 'toggle-item-settings-menu', menu });
  // The first call opens the menu; the second finds the same model open and closes it.
  toggle();
  toggle();
  expect(controller.getOpenItemMenu()).toBeUndefined();
  expect(controller.getFocusLocation()).toEqual(previousFocusLocation);
  // A host may have moved the focus elsewhere.
  toggle();
  controller.dispatch({ type: 'set-focus-location', location: undefined });
  toggle();
  expect(controller.getFocusLocation()).toBeUndefined();
});

test('a folder that closes over the focused row is selected at once', () => {
  const { controller } = makeCalculator([
    { type: 'folder', id: '1' },
    { type: 'expression', id: '2', folderId: '1' },
  ]);
  controller.dispatch({ type: 'move-focus-to-item', id: '2' });
  controller.dispatch({ type: 'set-folder-collapsed', id: '1', isCollapsed: true });
  // The member cannot keep the focus inside a closed folder, so the selection passes to the folder
  // and no field has the focus.
  expect([controller.getSelectedItem()?.id, controller.getFocusLocation()]).toEqual([
    '1',
    undefined,
  ]);
});
