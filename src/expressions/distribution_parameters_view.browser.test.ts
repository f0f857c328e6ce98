/*
 * Checks the footer of a distribution inside a whole expression list. The table of cases covers
 * the suggested parameters and what a click on them writes into the expression. The last test
 * covers the probability between two ends, with the engine's verdict on those ends supplied by
 * `answer`.
 */
import { afterEach, expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { closeList, openList } from './test-list';

afterEach(closeList);

function call(name: string, args: string): string {
  return `\\operatorname{${name}}\\left(${args}\\right)`;
}

// A case without a third entry has nothing to fill in and ends before the click. In `binomialdist`
// without arguments the first one has no default, so it stays blank and the comma keeps 0.5 in
// second place.
test.for<[latex: string, suggestion: string, filledIn?: string]>([
  [call('normaldist', ''), 'Mean= 0Standard Deviation= 1', call('normaldist', '0,1')],
  [call('binomialdist', '5'), 'TrialsSuccess Probability= 0.5', call('binomialdist', '5,0.5')],
  [call('binomialdist', ''), 'TrialsSuccess Probability= 0.5', call('binomialdist', ',0.5')],
  [`D=${call('normaldist', '7')}`, 'MeanStandard Deviation= 1', `D=${call('normaldist', '7,1')}`],
  [call('normaldist', '2,3'), 'MeanStandard Deviation'],
  [call('tdist', ''), 'Enter the Degrees of Freedom.'],
  [call('tdist', '3'), ''],
])('%s is told of %s', async ([latex, suggestion, filledIn]) => {
  const { answer, find, latexes } = openList([latex], { distributions: true });
  answer('1', { expression_type: 'X_OR_Y', is_graphable: true });
  const container = find('.lmr-parameter-suggestion-container');
  // The container may be missing altogether, which counts as an empty suggestion.
  expect(container?.textContent ?? '').toBe(suggestion);
  if (!filledIn) return;
  await userEvent.click(container);
  expect(latexes()).toEqual([filledIn]);
  // The next character goes behind the last argument.
  await userEvent.keyboard('2');
  // The 2 lands just before the closing bracket, so the arguments 0,1 become 0,12.
  expect(latexes()).toEqual([filledIn.replace('\\right)', '2\\right)')]);
});

test('the probability between two ends is asked for, and hidden while an end is invalid', async () => {
  const { answer, find, findAll, get } = openList([call('normaldist', '')], {
    distributions: true,
  });
  // Says nothing about the validity of the ends, and the result is still expected below, so an end
  // counts as valid until it is reported otherwise.
  const state = { expression_type: 'X_OR_Y', cdf_evaluation: 0.75 } as const;
  answer('1', state);
  await userEvent.click(find('.lmr-cdf-footer-container [role="checkbox"]'));
  const placeholders = findAll('.lmr-math-field-placeholder').map((it) => it.textContent);
  expect(placeholders).toEqual(['−∞', '∞']);
  await userEvent.click(findAll('.lmr-cdf-limits .lmr-math-field')[1]);
  await userEvent.keyboard('2');
  expect(get('expression', '1').cdf).toEqual({ show: true, min: '', max: '2' });
  expect(find('.lmr-evaluation').textContent).toContain('0.75');
  answer('1', { ...state, cdf_max_valid: false });
  expect(find('.lmr-evaluation')).toBeNull();
  expect(findAll('.lmr-cdf-limits .lmr-invalid')).toHaveLength(1);
  // A list of distributions has no single probability.
  answer('1', { ...state, is_concrete_list: true });
  expect(find('.lmr-cdf-limits')).toBeNull();
  find('.lmr-cdf-footer-container [role="checkbox"]').focus();
  await userEvent.keyboard('{Enter}');
  // The checkbox is disabled for a list, so Enter changes nothing. The earlier choice stays in the
  // model although the limits are hidden.
  expect(get('expression', '1').cdf.show).toBe(true);
});
