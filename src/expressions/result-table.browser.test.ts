/*
 * Feeds evaluation results of a test and of a data summary to a list with one row and compares the
 * labels that a screen reader gets for the values.
 */
import { afterEach, expect, test } from 'vitest';
import { closeList, openList } from './test-list';

afterEach(closeList);

test('tests and summaries of data are read out row by row, in plain digits', () => {
  const { answer, findAll } = openList(['x']);
  const spoken = () => findAll('.lmr-value').map((value) => value.ariaLabel);
  // The eleventh decimal of the first value is 6, yet its label ends in 5: digits past the tenth
  // are cut off, not rounded.
  const ttest_results = { lessThan: 0.9999912345678, greaterThan: 8.7654321e-6, notEqual: 0.5 };
  answer('1', { expression_type: 'TTEST', ttest_results });
  expect(spoken()).toEqual([
    'Less than: 0.9999912345',
    'Greater than: 0.0000087654',
    'Not equal: 0.5',
  ]);
  // In floating point 0.1 + 0.2 is 0.30000000000000004, so the label 0.3 shows that the tail is
  // gone.
  const stats_results = { min: -1e21, q1: 0.1 + 0.2, median: 1, q3: 2, max: 3 };
  answer('1', { expression_type: 'STATS', stats_results });
  expect(spoken().slice(0, 2)).toEqual([
    'Min: negative 1 times 10 superscript 21 baseline',
    'Q1: 0.3',
  ]);
  // Without results the rows stay, with their names and no values.
  answer('1', { expression_type: 'STATS' });
  expect(spoken()).toEqual(['Min: ', 'Q1: ', 'Median: ', 'Q3: ', 'Max: ']);
});
