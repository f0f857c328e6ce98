/** Text from other programs, pasted with real keys on the built site. */
import { expect, test } from 'vitest';
import { openPage, readItems, setItems } from './browser';

const permissions = ['clipboard-read', 'clipboard-write'];
const table = (values: string[][]) =>
  expect.objectContaining({
    type: 'table',
    columns: values.map((column) => expect.objectContaining({ values: column })),
  });

test.for<[what: string, text: string, selector: string, items: unknown[]]>([
  [
    'a spreadsheet with decimal commas',
    'Zeit\tWeg\n0,125\t2,1\n0,25\t1.234,5',
    '.lmr-expression-math-field',
    [
      expect.anything(),
      table([
        ['0.125', '0.25'],
        ['2.1', '1234.5'],
      ]),
    ],
  ],
  [
    'numbers for the cells of a table',
    '7\n8,5\n9',
    '.lmr-cell >> nth=4',
    [
      table([
        ['1', '2', ''],
        ['7', '8.5', '9'],
      ]),
      expect.anything(),
    ],
  ],
])('%s', async ([, text, selector, items]) => {
  const page = await openPage('/calculator', { permissions });
  const columns = [
    { id: '10', latex: 'x', values: ['1', '2'] },
    { id: '11', latex: 'y', values: ['3', '4'] },
  ];
  await setItems(page, [{ type: 'table', columns }, { latex: '' }]);
  await page.evaluate((it) => navigator.clipboard.writeText(it), text);
  await page.locator(selector).click();
  await page.keyboard.press('Control+v');
  await expect.poll(() => readItems(page)).toEqual(items);
});
