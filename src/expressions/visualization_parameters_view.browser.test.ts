/*
 * Opens lists with a single plot expression and feeds in results through answer, as the settings
 * appear only for a plot type that such a result names. The tests then click or type in the
 * settings and compare the labels on the page with the vizProps of the model.
 */
import { afterEach, expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { closeList, openList } from './test-list';

afterEach(closeList);

const plot = (name: string) => `\\operatorname{${name}}\\left(\\left[1,2\\right]\\right)`;

test('the bars of a histogram are counts around whole numbers until the user chooses', async () => {
  const { answer, findAll, get } = openList([plot('histogram')], { distributions: true });
  answer('1', { expression_type: 'HISTOGRAM' });
  const pressed = () => findAll('[aria-pressed="true"]').map((option) => option.ariaLabel);
  expect(pressed()).toEqual(['Bar Heights: Count', 'Bin Alignment: Center']);
  // The options count through both groups in page order: 0 to 2 are the bar heights, 3 and 4 the
  // alignments, so 2 is density and 4 is left.
  await userEvent.click(findAll('.lmr-toggle-option')[2]);
  await userEvent.click(findAll('.lmr-toggle-option')[4]);
  expect(pressed()).toEqual(['Bar Heights: Density', 'Bin Alignment: Left']);
  const { histogramMode, binAlignment } = get('expression', '1').vizProps;
  expect([histogramMode, binAlignment]).toEqual(['density', 'left']);
  // A result without a plot type takes the settings away, so no option is left pressed.
  answer('1', {});
  expect(pressed()).toEqual([]);
});

test('a box plot is placed and sized across its axis, and shows outliers on request', async () => {
  const { answer, controller, find, findAll, get } = openList([plot('boxplot')], {
    distributions: true,
  });
  const valids = { axisOffset: true, breadth: true };
  answer('1', { expression_type: 'BOXPLOT', viz_valids: valids });
  const names = () => findAll('.lmr-boxplot-number').map((field) => field.textContent);
  // The 1 is only a placeholder: the stored axisOffset is still empty at the end.
  expect(names()).toEqual(['Offset:1', 'Height:1']);
  controller.dispatch({ type: 'set-visualization-prop', id: '1', prop: 'alignedAxis', value: 'y' });
  expect(names()).toEqual(['Offset:1', 'Width:1']);
  await userEvent.click(findAll('.lmr-boxplot-number .lmr-math-field')[1]);
  await userEvent.keyboard('-');
  answer('1', { expression_type: 'BOXPLOT', viz_valids: { ...valids, breadth: false } });
  expect(findAll('.lmr-boxplot-number .lmr-invalid')).toHaveLength(1);
  await userEvent.click(find('.lmr-boxplot-settings [role="checkbox"]'));
  expect(get('expression', '1').vizProps).toMatchObject({
    axisOffset: '',
    breadth: '-',
    showBoxplotOutliers: false,
  });
});
