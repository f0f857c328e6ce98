/*
 * Sends LaTeX through both parsers and checks how many written numbers the resulting tree holds,
 * in all or of one value. Text that cannot be parsed must make the count throw, not return 0.
 */
import { expect, test } from 'vitest';
import { parse as parseExpression } from '../parser/expression-parser';
import { parse as parseLatex } from '../parser/latex-parser';
import { countNumbers } from './count-numbers';

const read = (latex: string) => parseExpression(parseLatex(latex));

// The sum has five: 1, 5, 1, 2 and 3.
test.for<[string, number | undefined, number]>([
  ['2x+3.5', undefined, 2],
  ['2x+3.5', 3.5, 1],
  ['1\\frac{2}{3}', undefined, 3],
  ['1\\frac{2}{3}', 2, 1],
  ['a_1+\\alpha', undefined, 0],
  ['0<x<2<3', undefined, 3],
  ['\\sum_{n=1}^{5}n\\left\\{x>1:2,3\\right\\}', undefined, 5],
  ['L[1...]', undefined, 1],
])('%s: of the numbers %s there are %s', ([latex, value, count]) => {
  expect(countNumbers(read(latex), value)).toBe(count);
});

test('an error has no numbers to count', () => {
  expect(() => countNumbers(read('1+'))).toThrow('Unexpected surface node Err.');
});
