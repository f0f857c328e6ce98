/*
 * Checks how pasted text becomes columns of numbers, kept as strings. `getCells` is given whole
 * texts, `getValue` and `getNumber` a single entry, and `readAmounts` the cells of one column. The
 * same characters can mean different things, so many cases come in pairs that differ only in the
 * origin or in the neighbouring cells. The last test takes its input from `Intl` instead of a
 * list.
 */
import { expect, test } from 'vitest';
import { withPlainShapes } from '#math-editor/characters';
import { getCells, getNumber, getValue } from './data_helpers';
import { ANYWHERE, IN_TABLES, readAmounts } from './pasted-numbers';
import type { Origin } from './pasted-rows';

/**
 * These signs are a preference that the column can overrule: `1.250` above `1.500` gives 1250 and
 * 1500, but beside `0.5` it stays 1.250.
 */
const german = { signs: { decimal: ',', group: '.' } };
/**
 * The group sign is a narrow no-break space, escaped because it looks like a blank.
 */
const french = { signs: { decimal: ',', group: '\u202f' } };

// An example maps each cell as written to the amount it holds. Keys that are whole numbers move to
// the front of an object, but `Object.keys` and `Object.values` share one order, so the pairs stay
// together.
test.for(Object.entries({ ...ANYWHERE, ...IN_TABLES }))('%s', ([, { examples }]) => {
  for (const column of examples) {
    // Each key becomes a row of its own, and the whole text must come out as a single column.
    const cells = getCells(Object.keys(column).join('\n'), { isSpreadsheet: true });
    expect(cells?.map(readAmounts)).toEqual([Object.values(column)]);
  }
});

// The expected cells are listed by column, not by row: `100,200` above `300,400` gives the columns
// 100, 300 and 200, 400. An empty string marks a missing value, such as `NA` or a lone dash. The
// origin can change the split: `1 100` above `2 200` is two columns when nothing is known, but one
// column with 1100 and 2200 in a spreadsheet or with French signs.
test.for<[what: string, text: string, origin: Origin, cells: string[][]]>([
  [
    'pairs',
    '100,200\n300,400',
    {},
    [
      ['100', '300'],
      ['200', '400'],
    ],
  ],
  ['cells of a spreadsheet', '10,20\n30,40', { isSpreadsheet: true }, [['10.20', '30.40']]],
  [
    'delimited text in the cells of a web page',
    'x,y\n0.5,1\n2,3',
    { isSpreadsheet: true },
    [
      ['0.5', '2'],
      ['1', '3'],
    ],
  ],
  ['commas that only one number has', '1.234,5\n2,7', {}, [['1234.5', '2.7']]],
  ['amounts of money', '1,250.50\n2,375.25', {}, [['1250.50', '2375.25']]],
  [
    'accounts',
    ' $ 1,250.50 \t1\n $ (5.00)\t−$2\n $ -   \t−',
    {},
    [
      ['1250.50', '-5.00', ''],
      ['1', '-2', ''],
    ],
  ],
  ['a list that looks like Indian groups', '25,50,100', {}, [['25'], ['50'], ['100']]],
  ['the same in a cell', '25,50,100', { isSpreadsheet: true }, [['25'], ['50'], ['100']]],
  ['thousands', '1,050.5\n12,000', {}, [['1050.5', '12000']]],
  ['Indian groups', '1,00,000\n12,34,567.5', {}, [['100000', '1234567.5']]],
  [
    'Indian groups in cells',
    '12,34,567\n8,90,123',
    { isSpreadsheet: true },
    [['1234567', '890123']],
  ],
  [
    'colours in cells, which are no Indian groups',
    '255,10,100\n120,20,200',
    { isSpreadsheet: true },
    [
      ['255', '120'],
      ['10', '20'],
      ['100', '200'],
    ],
  ],
  [
    'delimited text on a German page',
    '1,45.928\n2,46.125',
    german,
    [
      ['1', '2'],
      ['45.928', '46.125'],
    ],
  ],
  ['German numbers', '1.250\n0,5\n1,250', german, [['1250', '0.5', '1.250']]],
  ['German thousands', '1.250\n1.500', german, [['1250', '1500']]],
  ['German thousands below a unit', 'Weg, m\tx\n1.250\t3', german, [['1250'], ['3']]],
  [
    'numbers with a point on a German page',
    '1.250\t3\n0.5\t4',
    german,
    [
      ['1.250', '0.5'],
      ['3', '4'],
    ],
  ],
  [
    'pairs under names on a German page',
    'x, y\n1,2\n3,4',
    german,
    [
      ['1', '3'],
      ['2', '4'],
    ],
  ],
  [
    'numbers parted by blanks',
    't  v\n0,20 0,90\n0,40 1,80',
    {},
    [
      ['0.20', '0.40'],
      ['0.90', '1.80'],
    ],
  ],
  [
    'a report whose first number is missing',
    'NA 0.9\n0.4 1.8',
    {},
    [
      ['', '0.4'],
      ['0.9', '1.8'],
    ],
  ],
  [
    'percentages parted from numbers by blanks',
    '10% 5\n20% 6',
    {},
    [
      ['0.1', '0.2'],
      ['5', '6'],
    ],
  ],
  [
    'decimal commas and blanks on a German page',
    '1 4,177\n2 2,809',
    german,
    [
      ['1', '2'],
      ['4.177', '2.809'],
    ],
  ],
  [
    'what could be thousands in French',
    '1 100\n2 200',
    {},
    [
      ['1', '2'],
      ['100', '200'],
    ],
  ],
  [
    'constants on a German page',
    '1.602e-3\t−2\n6.626e+01\t3',
    german,
    [
      ['0.001602', '66.26'],
      ['-2', '3'],
    ],
  ],
  [
    'constants and an exercise on a German page',
    '6.674 30 × 10^−11\t1.602×10−19\t1.234 · 10²\n6.022·10²³\t2.998 × 10^8\t6',
    german,
    [
      ['6.674 30 × 10^-11', '6.022·10²³'],
      ['1.602×10-19', '2.998 × 10^8'],
      ['1.234 · 10²', '6'],
    ],
  ],
  ['constants with a comma', '1,6e3\n1,602e3', {}, [['1600', '1602']]],
  [
    'exercises with thousands',
    '1,250 × 10²\n2,400 × 10\n3,600 × 10^3',
    {},
    [['1250 × 10²', '2400 × 10', '3600 × 10^3']],
  ],
  ['decimals in groups on a German page', '3.141 592\t1', german, [['3.141 592'], ['1']]],
  [
    'footnotes of a web page',
    'Year\tPeople[1]\n1990[a]\t37,413,000[2][note 3]\n2000\t5',
    { isSpreadsheet: true },
    [
      ['1990', '2000'],
      ['37413000', '5'],
    ],
  ],
  [
    'a column of a Russian spreadsheet',
    't, с\n1,5\n2,5',
    { ...german, isSpreadsheet: true },
    [['1.5', '2.5']],
  ],
  ['Indian groups on a German page', '1,00,000', german, [['100000']]],
  [
    'what could be thousands, in German',
    '100 200\n300 400',
    german,
    [
      ['100', '300'],
      ['200', '400'],
    ],
  ],
  [
    'delimited text that could be thousands on a German page',
    '1,150,200\n2,160,210',
    german,
    [
      ['1', '2'],
      ['150', '160'],
      ['200', '210'],
    ],
  ],
  [
    'the same in the cells of a spreadsheet',
    '1 100\n2 200',
    { isSpreadsheet: true },
    [['1100', '2200']],
  ],
  [
    'billions, which alone could be a list',
    '150,162,171,180\n3,123,456,789',
    { isSpreadsheet: true },
    [['150162171180', '3123456789']],
  ],
  ['thousands in French', '1 100\n2 200', french, [['1100', '2200']]],
  [
    'a table in Markdown',
    '| x | y |\n|---|---|\n| 1 | 2 |\n| 3 | 4 |',
    {},
    [
      ['1', '3'],
      ['2', '4'],
    ],
  ],
  [
    'a framed table with decimal commas',
    '| 1 | 2,5 |\n| ,3 | 4,5 |',
    {},
    [
      ['1', '.3'],
      ['2.5', '4.5'],
    ],
  ],
  [
    'rows that are counted, and deviations',
    '1)\t(1)\t(0.05)\n2)\t(2)\t0.52',
    {},
    [
      ['1', '2'],
      ['(1)', '(2)'],
      ['(0.05)', '0.52'],
    ],
  ],
  ['percentages with notes', '5% (3)\t12% ± 1%\t7%²', {}, [['0.05 (3)'], ['0.12 ± 1%'], ['0.07²']]],
  ['percentages of something', '5% of 10\t5%x', {}, [['5% of 10'], ['5%x']]],
  [
    'a value that is missing behind a comma',
    '1,-\n2,5',
    {},
    [
      ['1', '2'],
      ['', '5'],
    ],
  ],
  ['units with digits', '1,5 m/s2\n2,5 m/s2', {}, [['1.5 m/s2', '2.5 m/s2']]],
  ['a currency', 'R$ 1.234,50\n-R$ 2,0', {}, [['1234.50', '-2.0']]],
  [
    'letters of currencies',
    'CHF 5\t1 kr\t5 zł\nCHF 6\t2 kr\t6 zł',
    {},
    [
      ['5', '6'],
      ['1', '2'],
      ['5', '6'],
    ],
  ],
  [
    'names that end in a number',
    'GDP 2019\t数据1\n5\t6\n7\t8',
    {},
    [
      ['5', '7'],
      ['6', '8'],
    ],
  ],
  [
    'prices in delimited text',
    '2019,$500\n2020,$600',
    german,
    [
      ['2019', '2020'],
      ['500', '600'],
    ],
  ],
  [
    'prices before years',
    '$5,2019\n$6,2020',
    {},
    [
      ['5', '6'],
      ['2019', '2020'],
    ],
  ],
  ['German groups of blanks', '1 234,50\n12,30', german, [['1234.50', '12.30']]],
  ['two currencies', '$5\n5 kr', {}, [['5', '5 kr']]],
  ['letters that are not the same', 'Price\n5 kr\n6 zł', {}, [['5 kr', '6 zł']]],
  [
    'millions among plain numbers',
    '9800\t5 млн\n6 MIO\t3',
    {},
    [
      ['9800', '6 MIO'],
      ['5 млн', '3'],
    ],
  ],
  ['prices with decimal commas', '1,50 €\n12,50 €', {}, [['1.50', '12.50']]],
  [
    'names and values with commas in the cells of a web page',
    'x,y\n1,5\n2,3',
    { isSpreadsheet: true },
    [
      ['1', '2'],
      ['5', '3'],
    ],
  ],
])('%s: %j with %o gives the cells %j', ([, text, origin, cells]) => {
  // The comparison is between strings, so `1,250.50` must keep its last zero, and the long minus
  // of `−$2` must become a plain hyphen.
  expect(getCells(text, origin)).toEqual(cells);
});

// An empty string means that the text stands for a missing value, undefined that it is not taken
// as one value at all, as with two rows or a unit. Dates come back with a non-breaking hyphen
// (U+2011) or a division slash (U+2215), so they no longer contain the plain signs of a difference
// or a quotient.
test.for<[text: string, value: string | undefined]>([
  ['5\r\n', '5'],
  ['2,5\n', undefined],
  ['1.234,5', '1234.5'],
  ['1,234', '1234'],
  ['$1,234.50', '1234.50'],
  ['1.234,50 €', '1234.50'],
  ["1'234", '1234'],
  ['12.3%', '0.123'],
  ['2024-01-05', '2024\u201101\u201105'],
  ['2024-01', '2024\u201101'],
  ['1.5.2024 12:30', '1.5.2024 12:30'],
  ['03/2024', '03\u22152024'],
  ['N/A', ''],
  ['5 kg', undefined],
  ['3/4', undefined],
  ['5\n6', undefined],
  ['x\n5', undefined],
])('the value of %j is %j', ([text, value]) => {
  expect(getValue(text)).toBe(value);
});

// Undefined means that the text is not replaced by a number. That holds for `2000-10`, which is
// also a difference, and for `150,162,171,180`, which is also a list, while `12 345 678 901` can
// only be one grouped number.
test.for([
  ['–1,5', '-1.5'],
  ['1,602E-3', '0.001602'],
  ['2000-10', undefined],
  ['2e5', undefined],
  ['5,', undefined],
  ['R$ 1.234,50', '1234.50'],
  ['5,50 €', '5.50'],
  ['12 345 678 901', '12345678901'],
  ['150,162,171,180', undefined],
])('a formula that is %j on a German page is the number %j', ([text, number]) => {
  // The rows mix strings with undefined, so the type of `text` includes undefined although each
  // row has a text.
  expect(getNumber(text!, german)).toBe(number);
});

// Close pairs mark the borders between the readings. `1998/1999` names neighbouring years and gets
// the division slash, `1850/2000` stays a quotient; `12/2020` has a possible month, `15/2000` has
// not. `3.00×108` is read as a power of ten that lost its raised exponent, but `2.5×100` is left
// alone. Uncertainties in brackets are dropped, as in `1.234(5)e-3`, yet `2(3)+1` keeps its
// factor. The cell with forty repeats ends in `x`, so it must come back unchanged, and a pattern
// that backtracks over the repeats would show here as a very slow test.
test.for([
  ['-10 - -5.5', '-10 \u02d7 -5.5'],
  ['555-12-34', '555\u02d712\u02d734'],
  ['3-1 (2-0)', '3\u02d71'],
  ['1999/00', '1999\u221500'],
  ['1998/1999', '1998\u22151999'],
  ['1850/2000', '1850/2000'],
  ['1/2048', '1/2048'],
  ['2019/2020', '2019\u22152020'],
  ['12/2020', '12\u22152020'],
  ['9/2020', '9\u22152020'],
  ['15/2000', '15/2000'],
  ['6.674 30(15) × 10^-11', '6.674 30 × 10^-11'],
  ['1.234(5)e-3', '1.234e-3'],
  ['12 (±15.3%)', '12'],
  ['45(2019)', '45'],
  ['2019/20 (3)', '2019\u221520'],
  [`5${' ± 1**'.repeat(40)}x`, `5${' ± 1**'.repeat(40)}x`],
  ['2(3)+1', '2(3)+1'],
  ['5 x 10-3', '5 x 10^(-3)'],
  ['3.00×108', '3.00×10^(8)'],
  ['12.50×104', '12.50×104'],
  ['2.5×100', '2.5×100'],
])('the cell %j holds the amount %j', ([cell, amount]) => {
  // The cell is a column by itself, so no neighbours can influence how it is read.
  expect(readAmounts([cell])).toEqual([amount]);
});

// Here the neighbours decide whether a raised digit is a footnote or an exponent. `12²` among 38,
// 41 and 44 is 12 with a note, but `1.05²` between 1.05 and `1.05³` belongs to a series of powers.
// `10²` and `5²` keep their exponents, too.
test.for([
  ['a footnote', ['45.2^(2)', '', '38'], ['45.2', '', '38']],
  ['the same twice', ['12²', '12²', '38', '41', '44'], ['12', '12', '38', '41', '44']],
  ['powers of ten', ['10²', '5', '7', '8'], ['10²', '5', '7', '8']],
  ['powers', ['1', '1.05', '1.05²', '1.05³'], ['1', '1.05', '1.05²', '1.05³']],
  ['a power of one digit', ['5²', '6', '7', '8'], ['5²', '6', '7', '8']],
  ['months behind years', ['2000/09', '2000/10'], ['2000\u221509', '2000\u221510']],
] as const)('a column with %s: %j holds the amounts %j', ([, column, amounts]) => {
  // `as const` makes the columns readonly, and the spread turns them into ordinary arrays.
  expect(readAmounts([...column])).toEqual(amounts);
});

// If such a word were dropped like a currency, a cell with 5 thousand would silently become 5.
// `Intl` supplies the words, so they need not be listed for each language.
test.for('ar cs fr hu is ja ka ko pl pt ru th uk vi zh zh-TW'.split(' '))(
  'no word that makes a number larger in "%s" is taken for a currency',
  (language) => {
    for (const compactDisplay of ['short', 'long'] as const) {
      // Latin digits are requested because `\D` below treats all others as non-digits and would
      // remove them.
      const options = { notation: 'compact', numberingSystem: 'latn', compactDisplay } as const;
      const format = new Intl.NumberFormat(language, options);
      // Ten values from 5000 to 5e12, which takes each language through its words for the larger
      // powers of ten.
      for (let value = 5000; value < 1e13; value *= 10) {
        const cell = withPlainShapes(format.format(value));
        // True if the first cell is nothing but the digits, which means that whatever stood beside
        // them was dropped.
        const isAmount = getCells(cell)?.[0][0] === cell.replace(/\D/g, '');
        // Digits alone are right exactly when the cell has no letter; with a letter, the word must
        // not have vanished. The second argument names the failing cell.
        expect(isAmount, cell).toBe(!/\p{L}/u.test(cell));
      }
    }
  },
);
