/** What a screen reader finds and hears while formulas are typed, in words and in both braille codes. */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { openPage, setItems } from './browser';

/** A window enlarged to 400%. */
const enlarged = { viewport: { width: 341, height: 256 }, deviceScaleFactor: 4 };
const spoken = (page: Page) => page.locator('.lmr-aria-alert').textContent();
const nameOfFocused = (page: Page) =>
  page.evaluate(() => document.activeElement?.getAttribute('aria-label'));
const firstField = (page: Page) => page.locator('.lmr-expression-math-field').first();

test('the name of a field tells its present formula, value and error', async () => {
  const page = await openPage('/calculator', enlarged);
  await firstField(page).click();
  for (const [keys, name] of [
    ['1/2', 'Expression 1, 1 over 2, equals 0.5'],
    ['7-2', 'Expression 1, 7 minus 2, equals 5'],
    ['7+', "Expression 1, 7 plus, You need something on both sides of the '+' symbol."],
    ['', 'Expression 1'],
  ]) {
    await page.keyboard.press('Control+a');
    await page.keyboard.press('Backspace');
    await page.keyboard.type(keys);
    await expect.poll(() => nameOfFocused(page), { timeout: 5000 }).toBe(name);
  }
});

test('Enter speaks the result of what was typed, and nothing when it was heard before', async () => {
  const page = await openPage();
  await page.keyboard.type('2+3');
  await page.keyboard.press('Enter');
  await expect.poll(() => spoken(page)).toBe('equals 5');
  await page.keyboard.type('7');
  await page.keyboard.press('ArrowUp');
  await expect.poll(() => nameOfFocused(page)).toContain('equals 5');
  const before = await spoken(page);
  await page.keyboard.press('Enter');
  await page.waitForTimeout(1500);
  expect(await spoken(page)).toBe(before);
});

test('what is cut and pasted is spoken', async () => {
  const page = await openPage('/calculator', {
    permissions: ['clipboard-read', 'clipboard-write'],
  });
  await page.keyboard.type('a+b');
  await page.keyboard.press('Shift+ArrowLeft');
  await page.keyboard.press('Control+x');
  await expect.poll(() => spoken(page)).toBe('b');
  for (const [text, words] of [
    ['1/2', '1 over 2'],
    ['3,000', '3000'],
  ]) {
    // As from a cell of a spreadsheet.
    await page.evaluate((it) => {
      const html = `<table><tr><td>${it}</td></tr></table>`;
      return navigator.clipboard.write([
        new ClipboardItem({ 'text/plain': it, 'text/html': html }),
      ]);
    }, text);
    await page.keyboard.press('Control+v');
    await expect.poll(() => spoken(page)).toBe(words);
  }
});

test('empty fields tell what holds without an entry', async () => {
  const page = await openPage();
  await setItems(page, [{ latex: 'a=1' }]);
  await firstField(page).click();
  await page.keyboard.press('Tab');
  await expect.poll(() => nameOfFocused(page)).toBe('Slider Minimum:, default negative 10');
  await page.keyboard.type('1+');
  await expect
    .poll(() => nameOfFocused(page), { timeout: 5000 })
    .toContain('1 plus, input has an error');
});

test('a search counts what it finds, not the folders around it', async () => {
  const page = await openPage();
  await setItems(page, [
    { latex: 'y=x' },
    { type: 'folder', title: 'Lines' },
    { latex: 'y=1', folderId: '2' },
    { latex: 'a=1', folderId: '2' },
  ]);
  await firstField(page).click();
  await page.keyboard.press('Control+f');
  await page.keyboard.type('y');
  await expect.poll(() => spoken(page), { timeout: 5000 }).toBe('Items found: 2');
});

test('arrows that leave a table cell say nothing of the cell that is left', async () => {
  const page = await openPage();
  const columns = [
    { id: '2', latex: 'x_1', values: ['1'] },
    { id: '3', latex: 'y_1', values: ['2'] },
  ];
  await setItems(page, [{ type: 'table', columns }]);
  await page.locator('.lmr-cell .lmr-math-field').first().click();
  await page.keyboard.press('ArrowDown');
  await page.keyboard.press('ArrowUp');
  await expect.poll(() => nameOfFocused(page)).toContain('x sub 1');
  await page.keyboard.press('ArrowDown');
  await expect.poll(() => nameOfFocused(page)).toBe('Row 1 Col 1, 1');
  await page.keyboard.press('ArrowRight');
  await page.keyboard.press('ArrowRight');
  await expect.poll(() => nameOfFocused(page)).toBe('Row 1 Col 2, 2');
  expect(await spoken(page)).toBe('');
});

test.for([
  ['n', '#1+1', '+'],
  ['u', '#a"6#a', '"6'],
])(
  'braille rows in the mode of Alt+%s say their value and error, also when asked',
  async ([mode, sum, plus]) => {
    const page = await openPage('/calculator', enlarged);
    await firstField(page).click();
    await page.keyboard.press(`Alt+${mode}`);
    await page.keyboard.type(sum);
    await expect.poll(() => spoken(page)).toBe('equals 2');
    const readView = () => page.evaluate(() => globalThis.Calc!.graphpaperBounds.mathCoordinates);
    const view = await readView();
    await page.keyboard.type(plus);
    const field = page.locator('.lmr-braille-input[aria-invalid="true"]');
    await field.waitFor();
    await page.keyboard.press('Control+Alt+=');
    expect(await spoken(page)).toContain('both sides');
    // As long as zooming would take to begin.
    await page.waitForTimeout(300);
    expect(await readView()).toEqual(view);
  },
);
