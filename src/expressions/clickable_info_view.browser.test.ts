/*
 * Works the rule fields inside a whole expression list, with `answer` standing in for the results
 * of the engine. The first test is one long session in which every step needs the state left by
 * the one before, from adding a second rule to removing them. The second checks what a simulation
 * shows differently.
 */
import { afterEach, expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { closeList, openList } from './test-list';

afterEach(closeList);

test('rules are added, written, explained and removed; without any the object is no longer clickable', async () => {
  const clickableInfo = {
    enabled: true,
    description: '',
    rules: [{ id: '1', assignment: 'a', expression: 'a+1' }],
  };
  const { answer, find, findAll, get } = openList(
    [{ type: 'expression', latex: 'y=x', clickableInfo }],
    { clickableObjects: true },
  );
  const state = { expression_type: 'X_OR_Y', is_graphable: true } as const;
  answer('1', state);
  const rules = () => get('expression', '1').clickableInfo.rules;
  await userEvent.click(find('.lmr-add-new-rule'));
  // Typed without a click, which shows that adding a rule puts the cursor into its first field.
  await userEvent.keyboard('b');
  // Two rules with two fields each make indices 0 to 3, so 3 is the expression of the second rule.
  await userEvent.click(findAll('.lmr-clickable-property-row .lmr-math-field')[3]);
  await userEvent.keyboard('2');
  expect(rules()).toEqual([
    { id: '1', assignment: 'a', expression: 'a+1' },
    { id: '2', assignment: 'b', expression: '2' },
  ]);

  const error = { key: 'shared-calculator-error-parse-error' };
  // The error is filed under the id of the rule, here 2, and so only the second row may show it.
  answer('1', { ...state, clickableinfo_data: { 2: { error } } });
  const failing = findAll('.lmr-clickable-property-row').map(
    (row) => row.querySelector('.lmr-tooltipped-error') !== null,
  );
  expect(failing).toEqual([false, true]);

  await userEvent.click(find('.lmr-clickable-description'));
  await userEvent.keyboard('Go');
  expect(get('expression', '1').clickableInfo.description).toBe('Go');
  // The keyboard goes on in the next rule, and at last in the row.
  for (const [left, place] of [
    [['2'], '.lmr-clickable-property'],
    [['1'], '.lmr-expression-math-field'],
  ] as const) {
    // The first button belongs to the first remaining rule. Enter is used because only a removal
    // by keyboard asks for the focus to be moved.
    find('.lmr-remove-rule').focus();
    await userEvent.keyboard('{Enter}');
    expect(rules().map(({ id }) => id)).toEqual(left);
    expect(document.activeElement!.closest(place)).not.toBeNull();
  }
  expect(find('.lmr-clickable-info-container')).toBeNull();
});

test('a simulation has the same rules, and nothing that could be clicked', () => {
  const { find } = openList([{ type: 'simulation' }]);
  expect(find('.lmr-footer-label').textContent).toBe('On Every Update:');
  expect(find('.lmr-clickable-description')).toBeNull();
});
