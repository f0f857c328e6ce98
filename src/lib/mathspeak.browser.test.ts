/*
 * Checks how labels are spoken: math between paired backticks goes through the hidden field, while
 * plain unsigned numbers and labels with an unpaired backtick stay as typed.
 */
import { expect, test } from 'vitest';
import { getMathspeakFromText } from './mathspeak';

test.for<[label: string | undefined, spoken: string]>([
  [undefined, ''],
  ['a_{1}=\\frac{1}{2}', 'a_{1}=\\frac{1}{2}'],
  ['one ` only', 'one ` only'],
  ['`x^2` and `y` or `z', '`x^2` and `y` or `z'],
  ['near `x^{2}`, not far', 'near x squared, not far'],
  ['`x``y^{3}`', 'xy cubed'],
  ['a``b` `c', 'ab c'],
  ['` 12.50 ` or `.5`', ' 12.50  or .5'],
  ['`-5`', 'negative 5'],
])('"%s" is read as "%s"', ([label, spoken]) => {
  expect(getMathspeakFromText(label)).toBe(spoken);
});
