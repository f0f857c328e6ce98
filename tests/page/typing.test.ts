/** Formulas typed with real keys on the built site, undone and clicked into. */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { openPage, readItems, setItems } from './browser';

const latexes = async (page: Page) =>
  (await readItems(page)).map((item) => (item.type === 'expression' ? item.latex : item.type));
const field = (page: Page, row = 0) => page.locator('.lmr-expression-math-field').nth(row);

test('what stands on paper can be typed at speed', async () => {
  const page = await openPage();
  await field(page).click();
  for (const [keys, latex] of [
    ['f(x) = sin^2(x) / 2', 'f\\left(x\\right)\\space=\\space\\frac{\\sin^{2}\\left(x\\right)}{2}'],
    ['g(x)=d/dx x^2', 'g\\left(x\\right)=\\frac{d}{dx}\\space x^{2}'],
    ['int_0^1 2x dx', '\\int_{0}^{1}\\space2x\\space dx'],
    ['2\\pi', '2\\pi'],
    [
      'y = 1/2 x + sqrt(x)/2',
      'y\\space=\\space\\frac{1}{2}\\space x\\space+\\space\\frac{\\sqrt{x}}{2}',
    ],
    ['(1/2,3/4)', '\\left(\\frac{1}{2},\\frac{3}{4}\\right)'],
    ['ｙ＝x₁＋log2(8)', 'y=x_{1}+\\log_{2}\\left(8\\right)'],
    ['f(x)=sen(x)', 'f\\left(x\\right)=\\operatorname{sen}\\left(x\\right)'],
    ['m_1v_1+N_0e^-t', 'm_{1}v_{1}+N_{0}e^{-t}'],
    ['int_0^xf(t)dt', '\\int_{0}^{x}f\\left(t\\right)dt'],
    ['sum k=1^5 k', '\\sum_{k=1}^{5}\\space k'],
    ['P(3|4)', 'P\\left(3|4\\right)'],
  ]) {
    await page.keyboard.type(keys);
    expect(await latexes(page)).toEqual([latex]);
    await page.keyboard.press('Control+a');
    await page.keyboard.press('Backspace');
  }
});

test('sums and functions typed as on a pocket calculator show their values', async () => {
  const page = await openPage();
  await field(page).click();
  for (const keys of ['5+3=', 'Lg 100', '3x10^2']) {
    await page.keyboard.type(keys);
    await page.keyboard.press('Enter');
  }
  const results = page.locator('.lmr-evaluation-html');
  await expect.poll(() => results.allTextContents()).toEqual(['8', '2', '300']);
});

test('names that rows define stay what they are in other rows and in tables', async () => {
  const page = await openPage();
  const definitions = ['v_{0}=2', 'v_{0y}=3', 'g\\left(x\\right)=x'].map((latex) => ({ latex }));
  const columns = [{ id: '9', latex: 'x_{1}' }, { id: '8' }];
  await setItems(page, [...definitions, { latex: '' }, { type: 'table', columns }]);
  await field(page, 3).click();
  await page.keyboard.type('v_0y^2-v_0x^2+v_0x');
  expect((await latexes(page))[3]).toBe('v_{0y}^{2}-v_{0}x^{2}+v_{0}x');
  await page.locator('.lmr-table-header').nth(1).click();
  await page.keyboard.type('v_0y^2tg(x_1)');
  await page.locator('.lmr-table-header').nth(2).click();
  await page.keyboard.type('x_1fit');
  expect((await readItems(page))[4]).toMatchObject({
    columns: [{}, { latex: 'v_{0y}^{2tg\\left(x_{1}\\right)}' }, { latex: 'x_{1fit}' }],
  });
});

test('what a click selects in a cell is replaced, also by a bracket', async () => {
  const page = await openPage();
  await setItems(page, [{ type: 'table', columns: [{ id: '9', latex: 'x', values: ['12'] }] }]);
  await page.locator('td.lmr-cell').first().click();
  await page.keyboard.type('(1+2)/3');
  expect(await readItems(page)).toMatchObject([
    { columns: [{ values: ['\\frac{\\left(1+2\\right)}{3}'] }] },
  ]);
});

test('Enter at once after a formula gives its sliders and a blank row in view', async () => {
  const page = await openPage('/calculator', { viewport: { width: 1000, height: 500 } });
  await setItems(
    page,
    ['y=1', 'y=2', 'y=3', ''].map((latex) => ({ latex })),
  );
  await field(page, 3).click();
  await page.keyboard.type('y=asin(bx+c)+d+2\\pi');
  await page.keyboard.press('Enter');
  const formulas = ['y=1', 'y=2', 'y=3', 'y=a\\sin\\left(bx+c\\right)+d+2\\pi'];
  await expect
    .poll(() => latexes(page))
    .toEqual([...formulas, 'a=1', 'b=1', 'c=1', 'd=1', undefined]);
  const bottom = () =>
    page.evaluate(
      () => document.activeElement!.closest('[expr-id]')!.getBoundingClientRect().bottom,
    );
  await expect.poll(bottom).toBeLessThan(500);
  await page.keyboard.press('Control+z');
  expect(await latexes(page)).toEqual(formulas);
});

test('after undo typing goes on where the formula changed, and in the row above one that went', async () => {
  const page = await openPage();
  await setItems(page, [{ latex: 'y=x^{2}+1' }]);
  const { keyboard } = page;
  await field(page).click();
  for (const key of ['Home', 'ArrowRight', 'z', 'Control+z', 'w']) await keyboard.press(key);
  expect(await latexes(page)).toEqual(['yw=x^{2}+1']);
  for (const key of ['Control+z', 'End', 'Enter', 'a', 'Control+z', 'Control+z', '0']) {
    await keyboard.press(key);
  }
  expect(await latexes(page)).toEqual(['y=x^{2}+10']);
});

test.for<[what: string, keys: string[], latex: string]>([
  ['in limits after an undo', ['sum_n=1^12', 'Control+z', '0 n'], '\\sum_{n=1}^{10}\\space n'],
  ['in a denominator that moved', ['sin x/x', 'Control+z', '2'], '\\sin\\space\\frac{x}{2}'],
  ['behind a power after End', ['y=x^2', 'End', '+1'], 'y=x^{2}+1'],
  ['over a selection by a blank', ['x+12', 'Shift+ArrowLeft', ' ', '3'], 'x+1\\space3'],
])('typing goes on %s', async ([, keys, latex]) => {
  const page = await openPage();
  await field(page).click();
  for (const key of keys) {
    if (/\+[A-Za-z]|^End$/.test(key)) await page.keyboard.press(key);
    else await page.keyboard.type(key);
  }
  expect(await latexes(page)).toEqual([latex]);
});

test('the decimal key of a number pad types a point, whatever its layout says', async () => {
  const page = await openPage();
  await field(page).click();
  await page.keyboard.type('1');
  const devtools = await page.context().newCDPSession(page);
  const key = { key: ',', text: ',', code: 'NumpadDecimal', windowsVirtualKeyCode: 110 };
  await devtools.send('Input.dispatchKeyEvent', { type: 'keyDown', ...key });
  await devtools.send('Input.dispatchKeyEvent', { type: 'keyUp', ...key });
  await page.keyboard.type('5,2');
  expect(await latexes(page)).toEqual(['1.5,2']);
});

test('in a formula scrolled by hand, presses mean what lies under the mouse', async () => {
  const page = await openPage();
  const letters = 'xyzuvwXYZUVWabcABC'.repeat(3);
  await setItems(page, [{ latex: letters }]);
  await field(page).click();
  const block = field(page).locator('.lmr-mf-block');
  const { x, y, height } = (await block.boundingBox())!;
  await page.mouse.wheel(200, 0);
  await expect.poll(() => block.evaluate((it) => it.scrollLeft)).toBe(200);
  for (const way of [8, 100]) {
    const point = [x + way, y + height / 2] as const;
    const place = await page.evaluate(([left, top]) => {
      const sign = document.elementsFromPoint(left, top).find((it) => it.matches('.lmr-mf-i'))!;
      return [...sign.parentElement!.querySelectorAll('.lmr-mf-i')].indexOf(sign);
    }, point);
    await page.mouse.dblclick(...point);
    await page.keyboard.type('!');
    expect(await latexes(page)).toEqual([`${letters.slice(0, place)}!${letters.slice(place + 1)}`]);
    await page.keyboard.press('Control+z');
  }
});

test('results, computed cells and parameters of fits are copied as their numbers', async () => {
  const permissions = ['clipboard-read', 'clipboard-write'];
  const page = await openPage('/calculator', { permissions });
  const columns = [
    { id: '10', latex: 'x_1', values: ['1', '2', '4'] },
    { id: '11', latex: 'y_1', values: ['3', '5', '9'] },
    { id: '12', latex: 'x_1\\cdot10^{-9}', values: [] },
  ];
  const latexes = ['2^{100}', 'y_1\\sim mx_1+b'].map((latex) => ({ latex }));
  await setItems(page, [...latexes, { type: 'table', columns }]);
  const copied = () => page.evaluate(() => navigator.clipboard.readText());
  await page.locator('.lmr-equals').first().click();
  await page.keyboard.press('Control+c');
  expect(await copied()).toBe('1.2676506002e30');
  await page.locator('.lmr-parameter').first().focus();
  await page.keyboard.press('Control+c');
  expect(await copied()).toBe('2');
  await page.locator('.lmr-non-editable', { hasText: '2' }).click();
  await page.keyboard.press('Control+c');
  expect(await copied()).toBe('2e-9');
});

test('a result that is dragged across is copied as its value, wherever the drag begins and ends', async () => {
  const permissions = ['clipboard-read', 'clipboard-write'];
  const page = await openPage('/calculator', { permissions });
  const fraction = { latex: '\\frac{7}{3}', displayEvaluationAsFraction: true };
  const others = ['1+2', '[1,2]', '2+2'].map((latex) => ({ latex }));
  await setItems(page, [{ latex: '10^{-9}' }, fraction, ...others]);
  const results = page.locator('.lmr-evaluation-html');
  await expect.poll(() => results.count()).toBe(5);
  const list = (await page.locator('.lmr-evaluation-content').nth(3).boundingBox())!;
  const last = (await results.last().boundingBox())!;
  const [first, second] = await Promise.all([0, 1].map((at) => results.nth(at).boundingBox()));
  const [left, right] = [first!.x + 1, first!.x + first!.width - 1];
  const middle = first!.y + first!.height / 2;
  const below = second!.y + second!.height - 3;
  for (const [from, to, copied] of [
    [[left, middle], [right + 300, middle], '1e-9'],
    [[left, middle], [right, middle + 35], '1e-9'],
    [[left - 14, middle], [right + 300, middle], '1e-9'],
    [[right, middle], [left - 12, middle], '1e-9'],
    [[second!.x + 1, below], [right + 300, below], '\\frac{7}{3}'],
    [[left, middle], [right - 1, below], '1e-9\n\\frac{7}{3}'],
    [
      [list.x + 2, list.y + list.height / 2],
      [last.x + last.width - 1, last.y + last.height / 2],
      '2 element list\n4',
    ],
  ] as const) {
    await page.evaluate(() => getSelection()!.removeAllRanges());
    await page.mouse.move(...from);
    await page.mouse.down();
    await page.mouse.move(...to, { steps: 20 });
    await page.mouse.up();
    await page.keyboard.press('Control+c');
    expect(await page.evaluate(() => navigator.clipboard.readText())).toBe(copied);
  }
});

test('signs are pasted as if they were typed, and a product is copied as one', async () => {
  const page = await openPage('/calculator', {
    permissions: ['clipboard-read', 'clipboard-write'],
  });
  const { keyboard } = page;
  const press = async (...keys: string[]) => {
    for (const key of keys) await keyboard.press(key);
  };
  await field(page).click();
  for (const [keys, sign, latex] of [
    ['x', '²', 'x^{2}'],
    ['+', '√', 'x^{2}+\\sqrt{}'],
  ]) {
    await keyboard.type(keys);
    await page.evaluate((text) => navigator.clipboard.writeText(text), sign);
    await press('Control+v');
    await expect.poll(() => latexes(page)).toEqual([latex]);
  }
  await keyboard.type('a+7');
  await press('ArrowLeft', 'Backspace', 'End', 'Shift+Home', 'Control+c', 'End', 'Tab', '=');
  await press('Control+v');
  await expect.poll(() => latexes(page)).toEqual(['x^{2}+\\sqrt{a7}=a\\cdot7']);
  await press('Control+a');
  await keyboard.type('b_mx2');
  await press('Shift+ArrowLeft', 'Shift+ArrowLeft', 'Control+c', 'End', 'End');
  await keyboard.type('+c_');
  await press('Control+v');
  await expect.poll(() => latexes(page)).toEqual(['b_{mx2}+c_{x2}']);
});

test('a click in the white around a formula puts the cursor by its column', async () => {
  const page = await openPage();
  await setItems(page, [{ latex: 'abcd' }]);
  const box = (await field(page).locator('.lmr-mf-block > span').nth(2).boundingBox())!;
  const first = (await field(page).locator('.lmr-mf-block > span').first().boundingBox())!;
  await page.mouse.click(box.x + 1, box.y - 10);
  await page.keyboard.press('1');
  await page.mouse.click(first.x - 3, first.y + first.height + 10);
  await page.keyboard.press('2');
  expect(await latexes(page)).toEqual(['2ab_{1}cd']);
});

test('the key that speaks the answer leaves the graph as it is', async () => {
  const page = await openPage();
  await field(page).click();
  await page.keyboard.type('1+2');
  const isZooming = () =>
    page.evaluate(() => globalThis.Calc!.graphpaperBounds.mathCoordinates.width);
  const before = await isZooming();
  await page.keyboard.press('Control+Alt+=');
  await expect.poll(() => page.locator('[aria-live]').allTextContents()).toContain('equals 3');
  expect(await isZooming()).toBe(before);
});
