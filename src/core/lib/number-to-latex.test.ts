/*
 * Pins how numbers are written as LaTeX, as plain decimals and shortened among statistics, and
 * which decimal is picked from a range. The cases are tables of input and exact expected text.
 */
import { expect, test } from 'vitest';
import { shortestDecimalBetween } from '#lib/rounding';
import numberToLatex, {
  numberToDecimalString,
  numberToStatsConfidenceLatex,
} from './number-to-latex';

// String(-1.5e21) is "-1.5e+21": the LaTeX drops the plus, and the decimal text appends 21 - 1 =
// 20 zeros to "15".
test.for([
  [123, '123', '123'],
  [12.5, '12.5', '12.5'],
  [2.1e-7, '2.1\\cdot 10^{-7}', '0.00000021'],
  [-1e-7, '-10^{-7}', '-0.0000001'],
  [1e21, '10^{21}', '1000000000000000000000'],
  [-1.5e21, '-1.5\\cdot 10^{21}', '-1500000000000000000000'],
] as const)('%d is written as %s and as %s', ([value, latex, decimal]) => {
  expect(numberToLatex(value)).toBe(latex);
  expect(numberToDecimalString(value)).toBe(decimal);
});

// Digits are cut, not rounded. 1.99995678 has four nines behind the point, so 4 + 2 = 6 decimals
// stay.
test.for([
  [12, '12'],
  [0.123456, '0.1234'],
  [1.99995678, '1.999956'],
  [0.000123456, '0.00012'],
  [0.5, '0.5'],
] as const)('%d is shown as %s among statistics', ([value, text]) => {
  expect(numberToStatsConfidenceLatex(value)).toBe(text);
});

test.for([
  [0.9, 1.1, 1],
  [1.23, 1.29, 1.26],
  [-3, -1, -2],
  [-1, 2, 0],
  [2, 3, 3],
  [Number.POSITIVE_INFINITY, 1, Number.POSITIVE_INFINITY],
] as const)('between %d and %d the shortest decimal is %d', ([a, b, between]) => {
  expect(shortestDecimalBetween(a, b)).toBe(between);
});
