/*
 * Drives a folder and its member through collapsing and opening, and checks which item ends up
 * selected. Each test builds its own controller with folder 1, its member 2, which starts out
 * selected, and expression 3 outside the folder. The selection changes hands in the folder's
 * update, not in the setter, so `collapse` runs an update before it reads the selected id.
 */
import { expect, test } from 'vitest';
import * as Folder from './folder';
import * as List from './list';
import { TestController } from './test-controller';

function start() {
  const controller = new TestController([
    { type: 'folder', id: '1' },
    { type: 'expression', id: '2', folderId: '1' },
    { type: 'expression', id: '3' },
  ]);
  const folder = controller.get('folder', '1');
  List.setSelected(controller.list, controller.getItemModel('2'));
  const collapse = (collapsed: boolean) => {
    controller.act(folder, () => Folder.setCollapsed(folder, collapsed));
    controller.update();
    return controller.getSelectedItem()?.id;
  };
  return { controller, folder, collapse };
}

test('a collapsed folder takes over the selection of its member and gives it back', () => {
  const { folder, collapse } = start();
  expect(collapse(true)).toBe('1');
  expect(folder.selectedHiddenChild?.id).toBe('2');
  expect(collapse(false)).toBe('2');
});

test('a member that a search shows in its collapsed folder stays selected', () => {
  const { controller, collapse } = start();
  controller.search = 'x';
  expect(collapse(true)).toBe('2');
});

test('a folder forgets the member when another item is selected or the member is gone', () => {
  const other = start();
  other.collapse(true);
  List.setSelected(other.controller.list, other.controller.getItemModel('3'));
  expect(other.collapse(false)).toBe('3');
  const gone = start();
  gone.collapse(true);
  // The folder compares the remembered model with what the list now holds under its id, so it
  // keeps the selection rather than pass it to a removed item.
  List.removeItemById(gone.controller.list, '2');
  expect(gone.collapse(false)).toBe('1');
});
