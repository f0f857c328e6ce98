/*
 * Checks the row of a folder from the outside: folding by mouse and by keys, and the label that
 * the title gives to a screen reader. After each input the tests look at which member rows are
 * rendered, what was announced and what the model holds. The key presses assume a platform where
 * Alt is the folding modifier.
 */
import { afterEach, expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { closeList, openList } from './test-list';

afterEach(closeList);

const folder = { type: 'folder', id: 'f', title: 'Curves' } as const;
const spoken = () => document.querySelector('.lmr-aria-alert')?.textContent;

test('a folder folds by its caret and by Alt+Up, which does not leave the title', async () => {
  const { controller, find, row } = openList([
    'x',
    folder,
    { latex: 'y', folderId: 'f' },
    { type: 'text', text: 'z', folderId: 'f' },
  ]);
  // Rows without an id are numbered by position, so the members after 'x' and the folder are 3 and
  // 4. A row that is folded away is null.
  const isShown = () => [row('3'), row('4')].map((member) => member !== null);
  await userEvent.click(find('.lmr-caret-container'));
  expect(isShown()).toEqual([false, false]);
  expect(controller.getSelectedItem()).toBeUndefined();

  await userEvent.click(find('[expr-id="f"] textarea'));
  // Home puts the cursor at the start of the title, where a plain Up could leave the field.
  await userEvent.keyboard('{Home}{Alt>}{ArrowUp}{/Alt}');
  expect([isShown(), spoken()]).toEqual([[true, true], 'folder expanded']);
  await userEvent.keyboard('{Alt>}{ArrowUp}{/Alt}');
  expect([isShown(), spoken()]).toEqual([[false, false], 'folder collapsed']);
  // A second modifier makes the shortcut void, so the folder stays collapsed.
  await userEvent.keyboard('{Control>}{Alt>}{ArrowUp}{/Alt}{/Control}');
  expect(isShown()).toEqual([false, false]);
  await userEvent.click(find('[expr-id="f"] textarea'));
  await userEvent.keyboard('{End}!');
  expect(controller.getItemModel('f')).toMatchObject({ title: 'Curves!' });
});

test('the title tells a screen reader what state the folder is in', async () => {
  const { controller, find } = openList([folder, { latex: 'y=x', folderId: 'f' }], {
    administerSecretFolders: true,
  });
  const label = () => find('[expr-id="f"] textarea').getAttribute('aria-label');
  expect(label()).toBe('Folder has 1 items');
  await userEvent.click(find('[expr-id="f"] .lmr-circular-icon-container'));
  expect(label()).toBe('Hidden Folder has 1 items');
  // Hiding the folder reaches its members: the expression in it is no longer to be graphed.
  expect(controller.getItemModel('2')).toMatchObject({ shouldGraph: false });
  await userEvent.click(find('.lmr-caret-container'));
  await userEvent.click(find('[role="checkbox"]'));
  expect(label()).toBe('Hidden Collapsed Secret Folder has 1 items');
  controller.dispatch({ type: 'remove-item-by-id', id: '2' });
  // With the last member gone, the count is dropped from the label.
  expect(label()).toBe('Hidden Collapsed Secret Folder');
});
