/*
 * Checks that an equals sign typed to ask for a result is dropped, while equations and definitions
 * stay what they are, in rows and in table cells.
 */
import { expect, test } from 'vitest';
import { evaluate } from './test-calculator';

test.for([
  ['5+3=', 8],
  ['5+3\\space=\\space', 8],
  ['\\sin\\left(0\\right)+1=?', 1],
  ['=5+3', 8],
  ['\\ln\\left(e\\right)=', 1],
  ['\\int_{0}^{2}x\\space dx=', 2],
  ['a+b=', 5],
  ['f(3)=', 9],
  ['x+3=', undefined],
  ['y=', undefined],
  ['a=', undefined],
  ['g(t)=', undefined],
])('%s gives %s, as on a pocket calculator', ([latex, value]) => {
  const rows = ['a=2', 'b=3', 'f(x)=x^2', String(latex)];
  expect(evaluate(rows)[3].constant_value).toBe(value);
});

test('a cell may begin like that of a spreadsheet', () => {
  // The blank last cell is left out, hence two values from three texts.
  const columns = [{ id: '2', latex: 'x_1', values: ['=1+2', '5=', ''] }];
  const [{ column_data }] = evaluate([{ type: 'table', id: '1', columns } as never]);
  expect(column_data?.[0].values).toEqual([3, 5]);
});
