/*
 * Puts text, HTML and files on a clipboard, pastes them into an open list and compares the rows,
 * cells or uploads that result. Most tests go through `paste`, which copies from a temporary field
 * and pastes with real key strokes; the one for pictures dispatches a paste event of its own,
 * which carries a file. Each test opens its list with the settings it needs, brings the focus to a
 * field or cell, pastes, and then reads the outcome from the list or the controller's state. The
 * large tables pair the input with the expected rows, so a new kind of content usually needs just
 * one more entry.
 */
import katex from 'katex';
import { afterEach, expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { site } from '#settings';
import { closeList, openList } from '../test-list';

afterEach(closeList);

/** Through the clipboard of the system; spreadsheets put their cells there as HTML, too. */
async function paste(text: string, target: Element, html = '') {
  // A copy takes what is selected, so there has to be a field with a selection first.
  const source = document.body.appendChild(document.createElement('textarea'));
  source.value = text;
  source.select();
  // The listener decides what lands on the clipboard. Without `preventDefault` the browser would
  // discard both entries and copy the selected text alone, so no HTML could be tested.
  source.addEventListener('copy', (event) => {
    event.clipboardData!.setData('text/plain', text);
    event.clipboardData!.setData('text/html', html);
    event.preventDefault();
  });
  await userEvent.copy();
  source.remove();
  // The click gives the target the focus, which matters beyond the place of the text:
  // `handlePaste` chooses by the focused field and the selected item.
  await userEvent.click(target);
  await userEvent.paste();
  // The math field takes the text when the event has passed everyone.
  await new Promise((resolve) => setTimeout(resolve));
}

/**
 * Built from the same `site.domain` as the pattern in `handlePaste`, which also wants at least one
 * character after `/calculator/`.
 */
const link = `https://www.${site.domain}/calculator/abc`;
/**
 * The first number has a typographic minus (U+2212), so the rows "-1,2" expected below also show
 * that it becomes a plain hyphen.
 */
const table = 'x\ty\n−1\t2\n3\t4';

// The list starts with a blank row above "b". Since "b" stays last in each result, the pasted rows
// must take the place of the blank one or follow it directly, not go to the end of the list. A
// table is given as "table" instead of its content.
test.for<[what: string, text: string, items: string[], options?: { pasteTableData: boolean }]>([
  ['cells of a spreadsheet', table, ['table', 'b']],
  ['the same without tables', table, ['x,y', '-1,2', '3,4', 'b'], { pasteTableData: false }],
  ['rows of a report', '٠٫٢ 0.90\n0.40 1.80', ['table', 'b']],
  ['pairs without tables', '10,20\n30,40', ['10,20', '30,40', 'b'], { pasteTableData: false }],
  ['tasks of a worksheet', '1. 15 + 27\n2. 30 - 4', ['15+27', '30-4', 'b']],
  ['a number that is no formula', '1.234,5 €', ['1234.5', 'b']],
  ['a difference that looks like a date', '2000-10', ['2000-10', 'b']],
  ['numbers below each other', '1,000\n2\n3', ['\\left[1000,2,3\\right]', 'b']],
  ['a list on three lines', '[1, 2,\n 3, 4,\n 5, 6]', ['\\left[1,2,3,4,5,6\\right]', 'b']],
  ['lines of math', 'y=sin(x)\n\n$a=\\frac12$', ['y=\\sin\\left(x\\right)', 'a=\\frac{1}{2}', 'b']],
  ['one formula between lines of its own', '\\[\nx^2\n\\]', ['x^{2}', 'b']],
  [
    'an answer that holds formulas',
    'The line $y=2x$ meets\n\\begin{align}\ny&=x^2\\\\\ny&=1\n\\end{align}',
    ['y=2x', 'y=x^{2}', 'y=1', 'b'],
  ],
  ['math', 'x+1', ['x+1', 'b']],
])('%s pasted into a blank row: %j gives the rows %j', async ([, text, items, options]) => {
  // `options` is spread last, so a case with `pasteTableData: false` overrides the default; cases
  // without options keep it on.
  const { find, latexes } = openList(['', 'b'], { pasteTableData: true, ...options });
  await paste(text, find('.lmr-expression-math-field'));
  expect(latexes()).toEqual(items);
});

test('a pasted table holds the cells, and the user goes on in it', async () => {
  const { controller, find } = openList([''], { pasteTableData: true });
  await paste('Year\tPeople\n1990\t1,234\n2000\t2,345', find('.lmr-expression-math-field'));
  const [item] = controller.getState().expressions.list;
  const columns = item.type === 'table' ? item.columns : [];
  // The headings "Year" and "People" are no values: each column holds just its two numbers,
  // "1,234" has lost its separator, and the names are x and y with an index.
  expect(columns?.map(({ latex, values }) => [latex, values])).toEqual([
    ['x_{1}', ['1990', '2000']],
    ['y_{1}', ['1234', '2345']],
  ]);
  expect(document.activeElement?.closest('.lmr-cell')).not.toBeNull();
});

test('a column with a gap pasted into a cell fills the cells from there down', async () => {
  const columns = [
    { id: '10', latex: 'x', values: ['1', '2'] },
    { id: '11', latex: 'y', values: ['3', '4'] },
  ];
  const { controller, find } = openList([{ type: 'table', columns }], { pasteTableData: true });
  // Row 2 is the second value, here "4". The paste puts 0.5 there, an empty cell below it and
  // -2.25 below that; the final line break adds no row, and the other column is filled up with
  // empty cells to the same length.
  const cell = { type: 'table', id: '1', location: { row: 2, column: 1 } } as const;
  controller.dispatch({ type: 'set-focus-location', location: cell });
  await paste(
    '0,5\r\n\r\n–2,25\r\n',
    find('.lmr-cell.lmr-selected'),
    '<table><td>0,5</td></table>',
  );
  const [item] = controller.getState().expressions.list;
  const values = item.type === 'table' ? item.columns?.map((column) => column.values) : [];
  expect(values).toEqual([
    ['1', '2', '', ''],
    ['3', '0.5', '', '-2.25'],
  ]);
});

test.for([
  ['a class of a spreadsheet', '<td>10–20</td>', '10\u02d720'],
  ['a difference', '', '10-20'],
])('%s pasted into a cell', async ([, html, value]) => {
  // `pasteTableData` isn't set here: with the focus in a table, cells are read without asking for
  // that setting. With the HTML of a cell, "10–20" is one amount and its dash becomes U+02D7,
  // which isn't a minus. Without it, a single cell may be math, so `asTable` skips `readAmounts`
  // and a difference remains.
  const columns = [{ id: '10', latex: 'x', values: ['1'] }];
  const { controller, find } = openList([{ type: 'table', columns }]);
  const cell = { type: 'table', id: '1', location: { row: 2, column: 0 } } as const;
  controller.dispatch({ type: 'set-focus-location', location: cell });
  await paste('10–20', find('.lmr-cell.lmr-selected'), html);
  expect(controller.getState().expressions.list).toMatchObject([
    { columns: [{ values: ['1', value] }] },
  ]);
});

/**
 * The heading and the paragraph show up in the plain text as "Towns\nText" before the cells, so
 * the cases that use this must tell the table from what surrounds it.
 */
const page = (table: string) => `<h1>Towns</h1><p>Text</p><table>${table}</table>`;

// In `items`, a string stands for one column of a table, its values joined by commas, while an
// object stands for a whole row of the list and names only the properties that matter. So
// "1990,1990,2000" is a column whose first cell spans two rows.
test.for<[what: string, text: string, html: string, items: (string | object)[]]>([
  [
    'a heading, merged cells and notes below each other',
    'Towns\nText\nYear\tPeople\n1990\t12\n14\n2000\t15\n16',
    page('<tr><th>Year<th>People<tr><td rowspan="2">1990<td>12<tr><td>14<tr><td>2000<td>15<br>16'),
    ['1990,1990,2000', '12,14,15;16'],
  ],
  [
    'merged cells and nothing around it',
    '1\t5\t7\n6\t8\n2\t9\t3',
    '<table><tr><td rowspan="2">1<td>5<td>7<tr><td>6<td>8<tr><td>2<td>9<td>3</table>',
    ['1,1,2', '5,6,9', '7,8,3'],
  ],
  [
    'paragraphs in its cells',
    '1\n\n2\n\n3\n\n4',
    '<table><tr><td><p>1</p><td><p>2</p><tr><td><p>3</p><td><p>4</p></table>',
    ['1,3', '2,4'],
  ],
  [
    'typeset numbers',
    'Towns\nText\n1\n1\n0.5',
    page(
      `<tr><td>1<td>${katex.renderToString('-2')}<tr><td>2<td>${katex.renderToString('\\frac{-1}2')}`,
    ),
    ['1,2', '-2,\\frac{-1}{2}'],
  ],
  [
    'powers and footnotes',
    'Towns\nText\n103\t51\n6\t4.52\n7%2\t8',
    page(
      '<tr><td>10<sup>3</sup><td>5<sup><a href="#1">1</a></sup><tr><td>6<td>4.5<sup>2</sup><tr><td>7%<sup>2</sup><td>8',
    ),
    ['10^{3},6,0.07', '5,4.5,8'],
  ],
  [
    'footnotes and nothing around it',
    '1\t7%2\n3\t5',
    '<table><tr><td>1<td>7%<sup>2</sup><tr><td>3<td>5</table>',
    ['1,3', '0.07,5'],
  ],
  [
    'arrows beside its numbers',
    'Towns\nText\n1\tUp 2\n3\tDown 4',
    page('<tr><td>1<td><img alt="Up"> 2<tr><td>3<td><img alt="Down"> 4'),
    ['1,3', '2,4'],
  ],
  [
    'a formula above it, which is wanted, too',
    'y=2x\n1\t2\n3\t4',
    '<p>y=2x</p><table><tr><td>1<td>2<tr><td>3<td>4</table>',
    [{ latex: 'y=2x' }, { latex: '1,2' }, { latex: '3,4' }],
  ],
  [
    'an exercise above it, whose formula is part of a sentence',
    'Is this y = 2x?\n1\t2\n3\t4',
    '<p>Is this y = 2x?</p><table><tr><td>1<td>2<tr><td>3<td>4</table>',
    ['1,3', '2,4'],
  ],
  [
    'equations in its cells',
    'Solve these.\n2x=6\t3x=6\n4x=8\t5x=5',
    '<p>Solve these.</p><table><tr><td>2x=6<td>3x=6<tr><td>4x=8<td>5x=5</table>',
    [{ latex: 'Solve\\space these.' }, { latex: '2x=6,3x=6' }, { latex: '4x=8,5x=5' }],
  ],
  [
    'exercises below it',
    '1\t2\n3\t4\n(1) −8 + 3\n(2) sqrt(9)',
    `${page('<tr><td>1<td>2<tr><td>3<td>4')}<p>(1) −8 + 3</p><p>(2) sqrt(9)</p>`,
    [{ latex: '1,2' }, { latex: '3,4' }, { latex: '-8+3' }, { latex: '\\sqrt{9}' }],
  ],
  [
    'cells that claim millions of places',
    '1\n2',
    page('<tr><td rowspan="65534" colspan="1000">1'.repeat(1000)),
    [{ latex: '\\left[1,2\\right]' }],
  ],
  [
    'fields, whose numbers only the text has',
    '3\n5\n4\n6',
    page('<tr><td><input value="1"><td>5<tr><td><input value="1"><td>6'),
    ['3,4', '5,6'],
  ],
])('a table of a web page with %s', async ([, text, html, wanted]) => {
  const { controller, find } = openList([''], { pasteTableData: true });
  await paste(text, find('.lmr-expression-math-field'), html);
  const items = controller.getState().expressions.list;
  // Flattening drops the border between a table and its neighbours: a table with two columns gives
  // two strings. `toMatchObject` still compares the length of the array, so surplus columns or
  // rows make a case fail.
  const found = items.flatMap((item): (string | object)[] =>
    item.type === 'table' ? item.columns!.map(({ values }) => String(values)) : [item],
  );
  expect(found).toMatchObject(wanted);
});

test.for([
  ['a screenshot', '', true, ['photo.png']],
  ['a photo from a folder', 'photo.png', true, ['photo.png']],
  ['cells with a picture of them', '1\t2', true, []],
  ['a screenshot without images', '', false, []],
] as const)('%s pasted into a row', ([, text, images, uploaded]) => {
  // Collects the names handed to the upload callback. It stays empty if the paste is taken for
  // something other than pictures, as when the text is "1\t2", which doesn't end with the name of
  // the file.
  const uploads: string[] = [];
  const imageUploadCallback = ({ name }: File) => uploads.push(name);
  const { find } = openList([''], { images, imageUploadCallback });
  const clipboardData = new DataTransfer();
  clipboardData.items.add(new File([], 'photo.png', { type: 'image/png' }));
  clipboardData.setData('text/plain', text);
  // It has to bubble to reach listeners on outer elements, and to be cancelable for
  // `preventDefault` to have an effect. Listeners run before `dispatchEvent` returns.
  const paste = new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true });
  find('.lmr-expression-math-field').dispatchEvent(paste);
  expect(uploads).toEqual(uploaded);
});

test('a link to a graph is no formula, though it is written in capitals', async () => {
  const { find, latexes } = openList([''], { pasteGraphLink: true });
  // Capitals reach the scheme, the host and "/CALCULATOR/", so the pattern matches only because it
  // ignores case. The blank row shows that the text wasn't written as math.
  await paste(link.toUpperCase(), find('.lmr-expression-math-field'));
  expect(latexes()).toEqual(['']);
});

test('notes, titles and the names of images take everything as text', async () => {
  // Both settings are on, so it is the kind of the selected row that keeps tables and links from
  // being recognized: `isWriting` ends the search before the cells are looked at.
  const { find, latexes, controller } = openList([{ type: 'text' }, { type: 'folder' }], {
    pasteGraphLink: true,
    pasteTableData: true,
  });
  await paste(table, find('[expr-id="1"] textarea'));
  await paste('1\n2', find('[expr-id="2"] textarea'));
  expect(latexes()).toEqual(['text', 'folder']);
  expect(controller.getItemModel('1')).toMatchObject({ text: table });
  expect(controller.getItemModel('2')).toMatchObject({ title: '1\n2' });
  // The folder has a title by now, so even a link is text.
  await paste(link, find('[expr-id="2"] textarea'));
  // The title already holds "1\n2" from the paste before, hence the check for a part of it.
  expect(controller.getItemModel('2')).toMatchObject({ title: expect.stringContaining(link) });
  // The plain text has lost the exponents, as in "2x+1", so the expected result can come only from
  // the HTML: the MathML gives `x^{2}`, and the `sup` element gives raised characters.
  const typeset = 'So <math><msup><mi>x</mi><mn>2</mn></msup></math>, 2<sup>x+1</sup>';
  await paste('So \nx\n2, 2x+1', find('[expr-id="1"] textarea'), typeset);
  expect(controller.getItemModel('1')).toMatchObject({
    text: expect.stringContaining('So x^{2}, 2ˣ⁺¹'),
  });
});
