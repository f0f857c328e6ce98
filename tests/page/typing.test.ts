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
  ]) {
    await page.keyboard.type(keys);
    expect(await latexes(page)).toEqual([latex]);
    await page.keyboard.press('Control+a');
    await page.keyboard.press('Backspace');
  }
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
