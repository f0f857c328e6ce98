/** Text from other programs, pasted with real keys on the built site. */
import katex from 'katex';
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import copiedPages from '../reference/copied-pages.json';
import { openPage, readItems, setItems } from './browser';

/**
 * Lets the page use `navigator.clipboard` without a prompt.
 */
const permissions = ['clipboard-read', 'clipboard-write'];
/**
 * The lists are columns, not rows. Other properties of the table and its columns are ignored, but
 * the number of columns and their values must match exactly.
 */
const table = (values: string[][]) =>
  expect.objectContaining({
    type: 'table',
    columns: values.map((column) => expect.objectContaining({ values: column })),
  });

/** Spreadsheets end each row like Windows, and put their cells on the clipboard as HTML, too. */
function copy(page: Page, text: string) {
  return page.evaluate((plain) => {
    // Each row counts only with its line end, as the part after the last one is dropped: `5\r\n`
    // gives one cell. Text without `\r\n`, such as `25,50,100\n`, gives no rows and therefore
    // empty HTML, like text from a plain editor.
    const rows = plain.split('\r\n').slice(0, -1);
    const cells = rows.map((row) => `<tr><td>${row.replaceAll('\t', '</td><td>')}</td></tr>`);
    const html = rows.length > 0 ? `<table>${cells.join('')}</table>` : '';
    return navigator.clipboard.write([
      new ClipboardItem({ 'text/plain': plain, 'text/html': html }),
    ]);
  }, text);
}

/**
 * Fits an item without a `latex`. A row that was set with an empty formula has to come back
 * without the property.
 */
const blank = expect.not.objectContaining({ latex: expect.anything() });
const slider = expect.objectContaining({ latex: 'a=1' });
const before = table([
  ['1', '2'],
  ['3', '4'],
]);

// Each case gives its name, the text, the element clicked before pasting, and all items
// afterwards. Pasting into the blank row turns it into a table, while pasting into cells changes
// the table above and leaves the row blank. The words `Zeit` and `Weg` do not become values,
// brackets as in `(7.50)` mean a negative amount, and `NA` leaves an empty cell. When four rows go
// into the second column, the first is filled up with empty cells to the same length.
test.for<[what: string, text: string, target: string, items: unknown[]]>([
  [
    'a spreadsheet with decimal commas',
    'Zeit\tWeg\n0,125\t2,1\n0,25\t1.234,5',
    '[expr-id="2"] .lmr-expression-math-field',
    [
      before,
      table([
        ['0.125', '0.25'],
        ['2.1', '1234.5'],
      ]),
      slider,
    ],
  ],
  [
    'a ranking with changes and accounts',
    '1.\t+20\t- 5.00\r\n2.\t−3\t(7.50)\r\n3.\t+1\t−$2.50\r\n',
    '[expr-id="2"] .lmr-expression-math-field',
    [
      before,
      table([
        ['1.', '2.', '3.'],
        ['+20', '-3', '+1'],
        ['-5.00', '-7.50', '-2.50'],
      ]),
      slider,
    ],
  ],
  [
    'a short list',
    '25,50,100\n',
    '[expr-id="2"] .lmr-expression-math-field',
    [before, expect.objectContaining({ latex: '25,50,100' }), slider],
  ],
  [
    'amounts of money for the cells of a table',
    '1,250.50\n2,375.25',
    '.lmr-cell >> nth=4',
    [
      table([
        ['1', '2'],
        ['1250.50', '2375.25'],
      ]),
      blank,
      slider,
    ],
  ],
  [
    'numbers and a gap for the cells of a table',
    '7\r\n8,5\r\nNA\r\n9\r\n',
    '.lmr-cell >> nth=4',
    [
      table([
        ['1', '2', '', ''],
        ['7', '8.5', '', '9'],
      ]),
      blank,
      slider,
    ],
  ],
  [
    'numbers for a new column',
    '7\r\n8\r\n',
    '.lmr-cell >> nth=5',
    [
      table([
        ['1', '2'],
        ['3', '4'],
        ['7', '8'],
      ]),
      blank,
      slider,
    ],
  ],
  [
    'one cell for the limit of a slider',
    '-2,5\r\n',
    '.lmr-minLabel',
    [
      before,
      blank,
      expect.objectContaining({ latex: 'a=1', slider: { hardMin: true, min: '-2.5' } }),
    ],
  ],
  [
    'one cell for a formula',
    '5\r\n',
    '[expr-id="3"] .lmr-expression-math-field',
    [before, blank, expect.objectContaining({ latex: 'a=15' })],
  ],
])('%s', async ([, text, target, items]) => {
  const page = await openPage('/calculator', { permissions });
  const columns = [
    { id: '10', latex: 'x', values: ['1', '2'] },
    { id: '11', latex: 'y', values: ['3', '4'] },
  ];
  // The items get the ids 1, 2 and 3 in this order, which the targets above rely on.
  await setItems(page, [{ type: 'table', columns }, { latex: '' }, { latex: 'a=1' }]);
  await copy(page, text);
  // Only a selected table shows its blank column.
  await page.locator('.lmr-cell').first().click();
  // With the blank column, a row has three cells, and the headers are 0 to 2. So `nth=4` is the
  // first value of the second column, and `nth=5` is the blank column beside it.
  await page.locator(target).click();
  await page.keyboard.press('Control+v');
  await expect.poll(() => readItems(page)).toEqual(items);
  // One undo takes back the whole paste, however many cells it filled.
  await page.keyboard.press('Control+z');
  await expect.poll(() => readItems(page)).toEqual([before, blank, slider]);
});

test('a column of a spreadsheet fills the brackets that are typed', async () => {
  const page = await openPage('/calculator', { permissions });
  await copy(page, '0,5\r\n1,25\r\n');
  await page.click('.lmr-expression-math-field');
  // The closing bracket is not typed, yet the formula has it in the end. The two rows become two
  // elements, with their decimal commas turned into points.
  await page.keyboard.type('a=[');
  await page.keyboard.press('Control+v');
  const list = expect.objectContaining({ latex: 'a=\\left[0.5,1.25\\right]' });
  await expect.poll(() => readItems(page)).toEqual([list]);
});

test('a single cell and a lone sign go to the cursor', async () => {
  const page = await openPage('/calculator', { permissions });
  await setItems(page, [{ type: 'table', columns: [{ latex: 'x', values: ['5'] }] }]);
  await page.locator('.lmr-cell:not(.lmr-table-header)').first().click();
  // The sign goes before the 5 and the rest behind it: `5`, then `-5`, then `-5+2x`. The
  // typographic minus arrives as a plain one.
  for (const [key, text] of [
    ['Home', '−'],
    ['End', '+2x'],
  ]) {
    await copy(page, text);
    await page.keyboard.press(key);
    await page.keyboard.press('Control+v');
  }
  await expect.poll(() => readItems(page)).toEqual([table([['-5+2x']])]);
});

test('on a German page 1.250 is 1250, unless it was copied from a cell', async () => {
  const page = await openPage('/calculator?lang=de', { permissions });
  const columns = [
    { latex: 'x', values: ['1.250', ''] },
    { latex: 'y', values: ['', ''] },
  ];
  await setItems(page, [{ type: 'table', columns }]);
  await page.locator('.lmr-cell').first().click();
  // `all` does not wait and numbers the cells as they are now, so the table is selected first.
  // Each row then has three cells, and the gap skips the blank one, which makes the fourth cell
  // the second value of x.
  const [x1, y1, , x2] = await page.locator('.lmr-cell:not(.lmr-table-header)').all();
  await x1.click();
  await page.keyboard.press('Control+a');
  await page.keyboard.press('Control+c');
  await y1.click();
  await page.keyboard.press('Control+v');
  await expect
    .poll(() => readItems(page))
    .toEqual([
      table([
        ['1.250', ''],
        ['1.250', ''],
      ]),
    ]);
  // The same characters, now as bare text from elsewhere: the point separates thousands in German,
  // so 1250 arrives. The cell copied above kept its `1.250`.
  await copy(page, '1.250');
  await x2.click();
  await page.keyboard.press('Control+v');
  await expect
    .poll(() => readItems(page))
    .toEqual([
      table([
        ['1.250', '1250'],
        ['1.250', ''],
      ]),
    ]);
});

/**
 * The same kinds of formulas in different markup: raised text, the output of KaTeX, a number
 * inside an input, and sentences from the stored pages.
 */
const exercises = `
<meta charset="utf-8">
<ol><li>3·10<sup>5</sup><li>(x−3)<sup>2</sup> + (y+2)<sup>2</sup> = 16</ol>
<div><p>y = 2<sup>x</sup></p>${katex.renderToString('y=\\frac{x^2}{3}')}</div>
<form>${katex.renderToString('y=\\sqrt{x}')}<p>y = <input value="2">x<sup>3</sup></p></form>
<section>${Object.values(copiedPages)
  .map((it) => `<p>${it.sentence.html}</p>`)
  .join('')}</section>`;

// Each part is a selector, of which the first match is copied, with the formulas expected from it,
// one per row. In the form, the value 2 of the input has to become part of `y=2x^{3}`. Each stored
// sentence gives two formulas, so the list for `section` is twice as long as the number of pages.
test.for<[part: string, latexes: string[]]>([
  ['p', ['y=2^{x}']],
  ['ol', ['3\\cdot10^{5}', '\\left(x-3\\right)^{2}+\\left(y+2\\right)^{2}=16']],
  ['.katex-html', ['y=\\frac{x^{2}}{3}']],
  ['.mfrac', ['\\frac{x^{2}}{3}']],
  ['div', ['y=2^{x}', 'y=\\frac{x^{2}}{3}']],
  ['form', ['y=\\sqrt{x}', 'y=2x^{3}']],
  ['section', Object.keys(copiedPages).flatMap(() => ['y=3x-2', 'y=x^{2}'])],
])('the %s of a web page arrives as it looks', async ([part, latexes]) => {
  const page = await openPage('/exercises', { host: exercises });
  await page
    .locator(part)
    .first()
    .evaluate((it) => getSelection()!.selectAllChildren(it));
  await page.keyboard.press('Control+c');
  // The clipboard outlives the change of page, and the address of the site is taken from the page
  // that is open.
  await page.goto(new URL('/calculator', page.url()).href);
  await page.click('.lmr-expression-math-field');
  await page.keyboard.press('Control+v');
  const rows = latexes.map((latex) => expect.objectContaining({ latex }));
  await expect.poll(() => readItems(page)).toEqual(rows);
});

const checked = `<meta charset="utf-8">
<p>Is y = 2x + 1 right for these values?</p>
<table>
  <tr><th rowspan="2">Group<th rowspan="2">Season<th colspan="2">Size
  <tr><th>cm<th>kg
  <tr><td rowspan="2">7<td>2019/20<td>45.2<sup>2</sup><td>&lt;0.1
  <tr><td>2020/21<td>1.234(5)<td>5.6×10−3
</table>`;

// Selecting the body also copies the question above the table, whose formula must not become a row
// of its own: one table is all that may arrive.
test.for(['table', 'body'])('the table in the %s of a page keeps what people see', async (part) => {
  const page = await openPage('/exercises', { host: checked, permissions });
  await page.locator(part).evaluate((it) => getSelection()!.selectAllChildren(it));
  await page.keyboard.press('Control+c');
  await page.goto(new URL('/calculator', page.url()).href);
  await page.click('.lmr-expression-math-field');
  await page.keyboard.press('Control+v');
  // The 7 that spans two rows is repeated in both, and the two rows of headings are no values. The
  // raised 2 after 45.2 and the `(5)` after 1.234 are dropped, while `10−3`, which has lost its
  // raised exponent, becomes a power again. The years keep a slash, but as the character U+2215.
  const columns = [
    ['7', '7'],
    ['2019\u221520', '2020\u221521'],
    ['45.2', '1.234'],
    ['<0.1', '5.6\\times10^{-3}'],
  ];
  await expect.poll(() => readItems(page)).toEqual([table(columns)]);
});

test('a copied picture becomes an image', async () => {
  const page = await openPage('/calculator', { permissions });
  await page.evaluate(async () => {
    const canvas = new OffscreenCanvas(40, 20);
    // Chromium does not turn an offscreen canvas into a picture before it has a context. The
    // result is a PNG by default, which fits the type given to the clipboard.
    canvas.getContext('2d');
    const picture = await canvas.convertToBlob();
    await navigator.clipboard.write([new ClipboardItem({ 'image/png': picture })]);
  });
  await page.click('.lmr-expression-math-field');
  await page.keyboard.press('Control+v');
  const image = expect.objectContaining({ type: 'image', height: '5' });
  await expect.poll(() => readItems(page)).toEqual([image]);
});
