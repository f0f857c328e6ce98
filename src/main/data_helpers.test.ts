/*
 * Runs pasted texts through the four readers of data_helpers and compares what comes out, with no
 * state between the cases. The readers share one path: getCells splits a text into columns, drops
 * names above the numbers and rewrites each number with a decimal point. The other three build on
 * its result, so a change to getCells can move cases in all the tables below. One text may pass
 * one reader and fail another, since parse asks for two columns and two rows where getCells takes
 * a single cell.
 */
import { expect, test } from 'vitest';
import { getCells, getExpressions, holdsTable, parse } from './data_helpers';

// Texts are written row by row, but the expected arrays are columns: '1,2\n3,4' becomes ['1', '3']
// and ['2', '4']. The cells are read together, so one clear number settles the others: "1,234.5"
// makes "1,500" mean 1500, while "1,500" beside "0,125" means 1.500. The undefined cases fail at
// different steps. Names over one row leave columns of length 1, which parse turns down; '1\t2\n3'
// mixes rows of one and of several cells; and "≤ 6" over "≤ 9" is a column of formulas.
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
    'blank rows, as a browser puts one before a table, and a longer one',
    '\n1\t2\n\t\n3\t4\t5',
    [
      ['1', '3'],
      ['2', '4'],
    ],
  ],
  [
    'missing values',
    'NA\t5\n1\t-\n2\t#DIV/0!\n\t7',
    [
      ['', '1', '2', ''],
      ['5', '', '', '7'],
    ],
  ],
  [
    'dates, under merged cells and a name of two lines',
    'Trip\t\n"Day\n(UTC)"\tKm\n2024-01-05\t3,5\n1/6/2024\t4',
    [
      ['2024\u201101\u201105', '1\u22156\u22152024'],
      ['3.5', '4'],
    ],
  ],
  [
    'thousands with points, below a title',
    'Towns\t\n\t\nYear\tPeople\n1990\t12.500\n2000\t1.234.567',
    [
      ['1990', '2000'],
      ['12500', '1234567'],
    ],
  ],
  ['names and one row of numbers', 'x\ty\n1\t2', undefined],
  ['a word in a row', '1\t2\n3\tfour', undefined],
  ['a word in the first row', '3\tfour\n1\t2\n3\t4', undefined],
  ['a row of one cell', '1\t2\n3', undefined],
  ['a title over all columns', 'Towns\n1\t2\n3\t4', undefined],
  ['absolute values', '|-7|\n|5|', undefined],
  [
    'a measurement with units below its names, and nothing at the end of a line',
    't;U\ns;V\n0;1,5\n1;\n2;2,5',
    [
      ['0', '1', '2'],
      ['1.5', '', '2.5'],
    ],
  ],
  [
    'a report with a remark, names and missing values',
    '# Run 3\nt U\n0 -3\n1 NaN\n2 N/A',
    [
      ['0', '1', '2'],
      ['-3', '', ''],
    ],
  ],
  [
    'a remark, a missing value and a comma behind each row',
    '#Run 3\n#N/A,1,\n2,3,',
    [
      ['', '2'],
      ['1', '3'],
    ],
  ],
  ['thousands with blanks', '1 050 2 300\n1 060 2 400', undefined],
  ['differences', '3 - 4\n5 - 2', undefined],
  ['products', '(2) (3)\n(4) (5)', undefined],
  [
    'a report with padded numbers',
    '001 2.5 001\n002 3 0021',
    [
      ['001', '002'],
      ['2.5', '3'],
      ['001', '0021'],
    ],
  ],
  [
    'amounts below or near a number, and fractions',
    '\\frac{1}{2}\t<0.1\n≥10\t~3\n½\t5',
    [
      ['\\frac{1}{2}', '≥10', '½'],
      ['<0.1', '~3', '5'],
    ],
  ],
  ['inequalities in two cells each', '2x\t≤ 6\n3x\t≤ 9', undefined],
  [
    'names that end like prices',
    'Größe\tUSD\n1\t2\n3\t4',
    [
      ['1', '3'],
      ['2', '4'],
    ],
  ],
  ['lines of math', 'y=x\ny=x^2', undefined],
  ['commas in math', '\\frac{1}{2}\\max(x,3)\n\\frac{3}{2}\\max(x,4)', undefined],
  ['a column', '1\n2\n3', undefined],
  ['a column with units and decimal commas', '1,5 V\n2,5 V', undefined],
  ['white space', ' \n\t\n ', undefined],
])('%s: %j gives the columns %j', ([, text, columns]) => {
  // No origin is passed, so the signs of the numbers must be found from the text alone.
  expect(parse(text)).toEqual(columns);
});

// A list is one line of LaTeX, with its names and missing values left out. Otherwise each filled
// line stays an expression, and cells are matched to lines from the end: with 'U' above three
// measurements there are four lines and three cells, so 'U' finds no cell and keeps its own text,
// while '1,5 V' becomes '1.5 V'.
test.for<[text: string, contents: string[] | undefined, isList?: true]>([
  ['x\n2,000\r\n15\n', ['\\left[2000,15\\right]'], true],
  ['1\n\n-2.5\n 3 ', ['\\left[1,-2.5,3\\right]'], true],
  ['7\n8,5\nNA\n1e5', ['\\left[7,8.5,100000\\right]'], true],
  ['0.5,\n1.5,\n2.5', ['\\left[0.5,1.5,2.5\\right]'], true],
  ['1,5\t2,5\r\n', ['\\left[1.5,2.5\\right]'], true],
  ['; 7; 8', ['\\left[7,8\\right]'], true],
  ['Height, cm\n150\n160', ['\\left[150,160\\right]'], true],
  ['(1, 2)\n150\n160', ['(1, 2)', '150', '160']],
  ['"Height\n(cm)"\r\n150\r\n160', ['\\left[150,160\\right]'], true],
  ['−5\n- 7.50\n+2\n(3)', ['\\left[-5,-7.50,+2,(3)\\right]'], true],
  ['y=x\n\n  a=1\r\n', ['y=x', '  a=1']],
  ['U\n1,5 V\n\n-2 V\n2,5 V', ['U', '1.5 V', '-2 V', '2.5 V']],
  ['1\n2\nthree', ['1', '2', 'three']],
  ['25,50,100\n5', ['25,50,100', '5']],
  ['a\nb\n1\n2', ['a', 'b', '1', '2']],
  ['|-7|\n|5|', ['|-7|', '|5|']],
  ['|-7|/|5|\n-----\n2', ['|-7|/|5|', '-----', '2']],
  ['3\n,', ['3', ',']],
  // A formula is no name.
  ['y=x\n1\n2', ['y=x', '1', '2']],
  ['y=x', undefined],
  ['1,2', undefined],
  ['y=x\n', undefined],
  ['5\r\n', undefined],
  ['\n\n', undefined],
])('the lines %j become %j', ([text, contents, isList]) => {
  const lines = getExpressions(text);
  expect(lines?.map(({ content }) => content)).toEqual(contents);
  // Looking at the first line is enough, because a list is returned as a single line. Cases
  // without the third element expect undefined, be it for plain lines or for no lines.
  expect(lines?.[0].numberList).toBe(isList);
});

// A lone column keeps its blank rows as '', so that values stay in their rows, but the last line
// break adds none. A name with nothing below it gives undefined, as does a word below a number.
test.for<[text: string, cells: string[][] | undefined]>([
  ['Year\n1,990\n\n2e3\r\n', [['1990', '', '2000']]],
  ['7\t8\r\n', [['7'], ['8']]],
  [
    'x,y\n0.5,1\n2,3\n',
    [
      ['0.5', '2'],
      ['1', '3'],
    ],
  ],
  ['1,5 V\n2,5 V\nNA\n3', [['1.5 V', '2.5 V', '', '3']]],
  ['Weg\n1,234.5 km\n', [['1234.5 km']]],
  ['1,2,3 m', [['1'], ['2'], ['3 m']]],
  [
    '3,\n4,5',
    [
      ['3', '4'],
      ['', '5'],
    ],
  ],
  ['12 300\n1 200 300', [['12300', '1200300']]],
  ['1\nx\n', undefined],
  ['x\ty\n', undefined],
])('%j pasted into a table gives the cells %j', ([text, cells]) => {
  expect(getCells(text)).toEqual(cells);
});

// After the text come the isSpreadsheet flag and the expected answer. "15 : 3" can be read as a
// cell but is no plain value, so one tab in a line is not enough and the flag decides. Two tabs in
// a line are enough without it, which lets "34 kg" pass. The flag does not help where a cell
// cannot be read or no tab is there.
test.for([
  ['1.\t$34\n2.\tNA', false, true],
  ['(1)\t34\n(2)\t35', false, true],
  ['1.\t34 kg\t+20\n2.\t35 kg\t-3', false, true],
  ['1.\t15 : 3\n2.\t30 : 4', false, false],
  ['1.\t15 : 3\n2.\t30 : 4', true, true],
  ['•\ty=2x\n•\ty=3x', true, false],
  ['1. 15\n2. 30', true, false],
] as const)(
  '%j with cells in its HTML (%j) holds a table and no list: %j',
  ([text, isSpreadsheet, isTable]) => {
    expect(holdsTable(text, isSpreadsheet)).toBe(isTable);
  },
);
