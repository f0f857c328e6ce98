import { expect, test } from 'vitest';
import { getColumn, getExpressions, parse } from './data_helpers';

test.for<[what: string, text: string, columns: string[][] | undefined]>([
  [
    'spreadsheet cells under names, with thousands and a last line break',
    'Year\tPeople\tArea\r\n1990\t1,234,567\t"2,500"\r\n2000\t1,300,000\t\r\n',
    [
      ['1990', '2000'],
      ['1234567', '1300000'],
      ['2500', ''],
    ],
  ],
  [
    'decimal commas between tabs',
    '1,500\t0,125\n1.234,5\t12,5000',
    [
      ['1.500', '1234.5'],
      ['0.125', '12.5000'],
    ],
  ],
  [
    'decimal commas between semicolons',
    'a;b\n1;2,1\n3;4',
    [
      ['1', '3'],
      ['2.1', '4'],
    ],
  ],
  [
    'thousands that could be decimals',
    '1,500\t2\n1,234.5\t3',
    [
      ['1500', '1234.5'],
      ['2', '3'],
    ],
  ],
  [
    'commas',
    '1,2\n3,4',
    [
      ['1', '3'],
      ['2', '4'],
    ],
  ],
  [
    'quoted fields',
    '"1","-2.5"\n"3","4"',
    [
      ['1', '3'],
      ['-2.5', '4'],
    ],
  ],
  [
    'semicolons',
    '1;2\n3;4\n5;6',
    [
      ['1', '3', '5'],
      ['2', '4', '6'],
    ],
  ],
  [
    'numbers with exponents',
    '1.5E+03\t2e-4\n+1\t3',
    [
      ['1500', '+1'],
      ['0.0002', '3'],
    ],
  ],
  [
    'a blank row and a longer one',
    '1\t2\n\t\n3\t4\t5',
    [
      ['1', '3'],
      ['2', '4'],
    ],
  ],
  ['names and one row of numbers', 'x\ty\n1\t2', undefined],
  ['a word in a row', '1\t2\n3\tfour', undefined],
  ['a row of one cell', '1\t2\n3', undefined],
  ['lines of math', 'y=x\ny=x^2', undefined],
  ['a column', '1\n2\n3', undefined],
  ['white space', ' \n\t\n ', undefined],
])('%s: %j gives the columns %j', ([, text, columns]) => {
  expect(parse(text)).toEqual(columns);
});

test('of a long table the first thousand rows are taken', () => {
  const columns = parse(Array.from({ length: 1500 }, (_, index) => `${index}\t1`).join('\n'));
  expect(columns?.map((column) => column.length)).toEqual([1000, 1000]);
  expect(columns?.[0].at(-1)).toBe('999');
});

test.for<[text: string, contents: string[] | undefined, isList?: true]>([
  ['x\n2,000\r\n15\n', ['\\left[2000,15\\right]'], true],
  ['1\n\n-2.5\n 3 ', ['\\left[1,-2.5, 3 \\right]'], true],
  ['y=x\n\n  a=1\r\n', ['y=x', '  a=1']],
  ['1\n2\nthree', ['1', '2', 'three']],
  ['1\n1e5', ['1', '1e5']],
  ['y=x', undefined],
  // Nothing but a name: no list would come of it.
  ['y=x\n', undefined],
  ['\n\n', undefined],
])('the lines %j become %j', ([text, contents, isList]) => {
  const lines = getExpressions(text);
  expect(lines?.map(({ content }) => content)).toEqual(contents);
  expect(lines?.[0].numberList).toBe(isList);
});

test.for<[text: string, numbers: string[] | undefined]>([
  ['Year\n1,990\n\n2e3\r\n', ['1990', '', '2000']],
  ['0,5\n1,25', ['0.5', '1.25']],
  ['5\n', ['5']],
  ['5', undefined],
  ['1\nx\n', undefined],
])('%j is the column %j', ([text, numbers]) => {
  expect(getColumn(text)).toEqual(numbers);
});
