/*
 * Selects cells, an expression and a folder one after another, and compares all calls that reach
 * the spied grapher with the expected ones.
 */
import { expect, test, vi } from 'vitest';
import { makeCalculator } from './controller/test-calculator';

test('the graph paper hears of each newly selected graph once', () => {
  const { controller, grapher } = makeCalculator([
    { type: 'folder', id: 'f' },
    { type: 'expression', id: 'a', folderId: 'f' },
    { type: 'table', id: 't', columns: [{ id: 'x' }, { id: 'y' }] },
  ]);
  const select = vi.spyOn(grapher, 'select');
  const focusCell = (row: number, column: number) =>
    controller.dispatch({
      type: 'set-focus-location',
      location: { type: 'table', id: 't', location: { row, column } },
    });
  focusCell(0, 1);
  // Another row of the same column is the same graph, so no second 'y' follows.
  focusCell(1, 1);
  focusCell(1, 0);
  controller.dispatch({ type: 'set-selected-id', id: 'a' });
  // The selection moves to the folder, which still stands for 'a'.
  controller.dispatch({ type: 'set-folder-collapsed', id: 'f', isCollapsed: true });
  controller.dispatch({ type: 'render' });
  expect(controller.getSelectedItem()?.id).toBe('f');
  // Neither this table without a selected cell nor the open folder has a graph: one undefined for
  // both.
  controller.dispatch({ type: 'set-selected-id', id: 't' });
  controller.dispatch({ type: 'set-selected-id', id: 'f' });
  expect(select.mock.calls).toEqual([['y'], ['x'], ['a'], [undefined]]);
});
