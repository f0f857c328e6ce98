/*
 * Types texts into calculators of two languages: a comma becomes a point just where it is the
 * decimal sign and the text is one plain number.
 */
import { expect, test } from 'vitest';
import { makeCalculator } from '#main/controller/test-calculator';
import { withDecimalPoint } from './decimal-sign';

test.for([
  ['de', '0,5', '0.5'],
  ['de', '-2,', '-2.'],
  ['de', '1,5+1', '1,5+1'],
  ['de', '(1,5)', '(1,5)'],
  ['en', '1,234', '1,234'],
])('in %s, %s typed for a number is %s', ([language, typed, expected]) => {
  const { controller } = makeCalculator([], { language });
  expect(withDecimalPoint(controller, typed)).toBe(expected);
});
