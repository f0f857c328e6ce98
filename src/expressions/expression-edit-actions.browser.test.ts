/*
 * Checks the buttons that rows offer in edit mode and what they do to the list. Nothing is
 * computed here: the tests feed in evaluation results by hand, since these decide which buttons a
 * row gets and what a new table contains. The actions are then started by real clicks, and the
 * outcome is read from the controller, the page and the spoken messages.
 */
import { afterEach, expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import type { EvaluationState, TableInfo } from '#core/math/evaluation-state-record';
import { getState } from '#graphing-calc/models/table';
import { clear } from '#lib/aria';
import { closeList, openList, sliderState } from './test-list';

afterEach(closeList);

const spoken = () => document.querySelector('.lmr-aria-alert')?.textContent;

function openEditedList(...given: Parameters<typeof openList>) {
  const list = openList(...given);
  const editList = () =>
    list.controller.dispatch({ type: 'set-edit-list-mode', isEditListMode: true });
  // Reads the spoken names in page order, so a test covers which buttons exist, their labels and
  // their sequence.
  const getButtons = (id: string) =>
    [...list.row(id).querySelectorAll('.lmr-exp-action-button')].map((button) => button.ariaLabel);
  return { ...list, editList, getButtons };
}

test('a list being edited offers for each row what can be done with it', async () => {
  const { answer, controller, editList, find, getButtons, latexes, row } = openEditedList([
    'y=x',
    'a=1',
    { type: 'text', text: 'note' },
    'y=3',
  ]);
  answer('1', { is_tableable: true });
  answer('2', sliderState('a=1'));
  answer('4', sliderState('y=3', { is_graphable: true }));
  expect(getButtons('1')).toEqual([]);
  editList();
  expect(spoken()).toBe('Edit list mode on.');
  // Only the first row was reported as fit for a table. The slider of row 2 rules out a copy, the
  // one of the graphable row 4 does not, and a note can only be deleted.
  expect(['1', '2', '3', '4'].map(getButtons)).toEqual([
    ['Convert to Table', 'Duplicate', 'Delete'],
    ['Delete'],
    ['Delete'],
    ['Duplicate', 'Delete'],
  ]);
  // Empties the spoken text, so that the check for silence below does not find the earlier
  // message.
  clear();
  await userEvent.click(row('1').querySelector('.lmr-duplicate-btn')!);
  expect(latexes()).toEqual(['y=x', 'y=x', 'a=1', 'text', 'y=3']);
  // The mode is spoken once, not with each row that comes later.
  expect(spoken()).toBe('');
  await userEvent.click(find('.lmr-action-toggle-edit'));
  expect(controller.isInEditListMode()).toBe(false);
  expect(spoken()).toBe('Edit list mode off.');
});

const info: TableInfo = {
  independent_variable: 'x',
  dependent_column: 'x^{2}',
  by_reference: false,
};

// Each case gives the expression, its evaluation, the list afterwards and the table's columns,
// header first. Without a reference the table replaces the expression; with one it follows it. In
// the last case NaN becomes an empty cell.
test.for<[string, EvaluationState & { table_info: TableInfo }, string[], string[][]]>([
  [
    'y=x^{2}',
    { table_info: info },
    ['x_{1}', 'table'],
    [
      ['x', '-2', '-1', '0', '1', '2'],
      ['x^{2}', '', '', '', '', ''],
    ],
  ],
  [
    'f\\left(t\\right)=t^{2}',
    {
      table_info: {
        independent_variable: 't',
        dependent_column: 'f\\left(t\\right)',
        by_reference: true,
      },
    },
    ['x_{1}', 'f\\left(t\\right)=t^{2}', 'table'],
    [
      ['x_{2}', '-2', '-1', '0', '1', '2'],
      ['f\\left(x_{2}\\right)', '', '', '', '', ''],
    ],
  ],
  [
    'p',
    {
      expression_type: 'POINT_LIST',
      table_info: {
        ...info,
        dependent_column: 'y',
        values: [
          [1, Number.NaN],
          [1e-7, 2],
        ],
      },
    },
    ['x_{1}', 'table'],
    [
      ['x', '1', '10^{-7}'],
      ['y', '', '2'],
    ],
  ],
])('%s becomes a table, and comes back', async ([latex, state, latexes, columns]) => {
  // The first row occupies the name x_{1}, so the table made by reference has to take x_{2}.
  const list = openEditedList(['x_{1}', latex]);
  list.answer('2', { is_tableable: true, ...state });
  list.editList();
  await userEvent.click(list.row('2').querySelector('.lmr-action-createtable')!);
  expect(list.latexes()).toEqual(latexes);
  // Replaced or inserted after the last row, the table is the last item either way.
  const table = list.controller.getAllItemModels().at(-1);
  if (table?.type !== 'table') throw new Error('There is no table');
  const saved = getState(table, { stripDefaults: false });
  expect(saved.columns?.map((column) => [column.latex, ...(column.values ?? [])])).toEqual(columns);
  expect(list.controller.getFocusLocation()).toMatchObject({ type: 'table', id: table.id });
  list.controller.toastUndo();
  expect(list.latexes()).toEqual(['x_{1}', latex]);
  // The conversion had switched edit mode off, so undoing has to restore the mode as well as the
  // rows.
  expect(list.controller.isInEditListMode()).toBe(true);
});
