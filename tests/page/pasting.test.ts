/** Text from other programs, pasted with real keys on the built site. */
import { expect, test } from 'vitest';
import { openPage, readItems, setItems } from './browser';

const permissions = ['clipboard-read', 'clipboard-write'];
const table = (values: string[][]) =>
  expect.objectContaining({
    type: 'table',
    columns: values.map((column) => expect.objectContaining({ values: column })),
  });

const blank = expect.not.objectContaining({ latex: expect.anything() });
const slider = expect.objectContaining({ latex: 'a=1' });
const before = table([
  ['1', '2'],
  ['3', '4'],
]);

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
  await setItems(page, [{ type: 'table', columns }, { latex: '' }, { latex: 'a=1' }]);
  await page.evaluate((it) => navigator.clipboard.writeText(it), text);
  // Only a selected table shows its blank column.
  await page.locator('.lmr-cell').first().click();
  await page.locator(target).click();
  await page.keyboard.press('Control+v');
  await expect.poll(() => readItems(page)).toEqual(items);
  await page.keyboard.press('Control+z');
  await expect.poll(() => readItems(page)).toEqual([before, blank, slider]);
});

test('a column of a spreadsheet fills the brackets that are typed', async () => {
  const page = await openPage('/calculator', { permissions });
  await page.evaluate(() => {
    const cells = '<table><tr><td>0,5</td></tr><tr><td>1,25</td></tr></table>';
    const data = { 'text/plain': '0,5\r\n1,25\r\n', 'text/html': cells };
    return navigator.clipboard.write([new ClipboardItem(data)]);
  });
  await page.click('.lmr-expression-math-field');
  await page.keyboard.type('a=[');
  await page.keyboard.press('Control+v');
  const list = expect.objectContaining({ latex: 'a=\\left[0.5,1.25\\right]' });
  await expect.poll(() => readItems(page)).toEqual([list]);
});

test('on a German page 1.250 is 1250, unless it was copied from a cell', async () => {
  const page = await openPage('/calculator?lang=de', { permissions });
  const columns = [
    { latex: 'x', values: ['1.250', ''] },
    { latex: 'y', values: ['', ''] },
  ];
  await setItems(page, [{ type: 'table', columns }]);
  await page.locator('.lmr-cell').first().click();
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
  await page.evaluate(() => navigator.clipboard.writeText('1.250'));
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
