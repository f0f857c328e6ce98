/** Undo and redo on the built site, with the real engine answering in between. */
import { isDeepStrictEqual } from 'node:util';
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { openPage, readItems, setItems } from './browser';

const history = (page: Page) =>
  page.evaluate(() => {
    const { controller } = globalThis.Calc!;
    return [controller.canUndo(), controller.canRedo(), controller.hasUnsavedChanges()];
  });

/** The graph once the engine has answered everything so far. */
async function settledItems(page: Page) {
  await page.evaluate(
    () =>
      new Promise<void>((resolve) => globalThis.Calc!._calc.evaluator.notifyWhenSynced(resolve)),
  );
  return readItems(page);
}

const table = {
  type: 'table',
  columns: [
    { id: '10', latex: 'x_1', values: ['1', '2'] },
    { id: '11', latex: '', values: [] },
  ],
};

test.for<[what: string, item: object, field: string, keys: string[], result: string]>([
  [
    'a column that grows the table',
    table,
    '.lmr-table-header >> nth=1',
    [...'[1...6'],
    '["1","2","","","",""]',
  ],
  [
    'a point that can be dragged, whose label then takes no clicks',
    { latex: 'P=(\\sin2,2\\cdot3)', showLabel: true, interactiveLabel: true },
    '.lmr-expression-math-field',
    ['Control+End', 'ArrowLeft', 'Backspace', 'Backspace'],
    '2\\\\right)","showLabel":true}',
  ],
])('undo and redo go step by step through %s', async ([, item, field, keys, result]) => {
  const page = await openPage();
  await setItems(page, [item]);
  const steps = [await settledItems(page)];
  expect(await history(page)).toEqual([false, false, false]);
  await page.locator(field).click();
  for (const key of keys) {
    await page.keyboard.press(key);
    const items = await settledItems(page);
    if (!isDeepStrictEqual(items, steps.at(-1))) steps.push(items);
  }
  expect(JSON.stringify(steps.at(-1))).toContain(result);
  for (const step of steps.slice(0, -1).reverse()) {
    await page.keyboard.press('Control+z');
    expect(await settledItems(page)).toEqual(step);
  }
  for (const step of steps.slice(1)) {
    await page.keyboard.press('Control+Shift+z');
    expect(await settledItems(page)).toEqual(step);
  }
});

test('another language leaves the history and the saved graph alone', async () => {
  const page = await openPage();
  await setItems(page, [{ latex: 'y=x' }, table]);
  await settledItems(page);
  for (const language of ['fr', 'en']) {
    await page.evaluate((code) => globalThis.Calc!.updateSettings({ language: code }), language);
    await settledItems(page);
    expect(await history(page)).toEqual([false, false, false]);
  }
});

test('undoing what follows a pasted table keeps the view of its points', async () => {
  const page = await openPage('/calculator', {
    permissions: ['clipboard-read', 'clipboard-write'],
  });
  const readView = () => page.evaluate(() => globalThis.Calc!.graphpaperBounds.mathCoordinates);
  const before = await readView();
  await page.evaluate(() => navigator.clipboard.writeText('1\t100\n2\t200'));
  await page.locator('.lmr-expression-math-field').click();
  await page.keyboard.press('Control+v');
  await page.getByText('We zoomed to fit your data.').waitFor();
  const view = await readView();
  await page.keyboard.type('7');
  await page.keyboard.press('Control+z');
  expect([await readView(), await history(page)]).toEqual([view, [true, true, true]]);
  await page.keyboard.press('Control+z');
  expect(await readView()).toEqual(before);
});
