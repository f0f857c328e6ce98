/** The menus of item options and the graph settings of the built site, with real pointer and keys. */
import { type Browser, type BrowserContextOptions, chromium, type Page } from 'playwright';
import { afterAll, beforeAll, expect, inject, test } from 'vitest';
import { chromiumFlags, findChromium } from '../../tools/chromium.mjs';

const site = inject('site');
let browser: Browser;
beforeAll(async () => {
  browser = await chromium.launch({ executablePath: findChromium(), args: chromiumFlags });
});
afterAll(() => browser.close());

const size = { width: 1000, height: 700 };
const phone = { viewport: { width: 375, height: 667 }, hasTouch: true, isMobile: true };

async function open(list: object[], options: BrowserContextOptions = { viewport: size }) {
  const page = await browser.newPage(options);
  await page.goto(site);
  await page.evaluate((expressions) => {
    globalThis.Calc!.setState({
      version: 9,
      graph: {},
      expressions: { list: expressions },
    } as never);
  }, list);
  await page.locator('[model-id]').first().waitFor();
  return page;
}

async function holdIcon(page: Page, id: string) {
  await page.locator(`[model-id="${id}"]`).hover();
  await page.mouse.down();
  await page.locator('.lmr-options-menu').waitFor();
  await page.mouse.up();
}

const getFirstItem = (page: Page) =>
  page.evaluate(() => globalThis.Calc!.getState().expressions.list[0]);

test('a long hold on the icon opens the menu, and a curve follows what is typed there', async () => {
  const page = await open([{ type: 'expression', id: '1', latex: 'y=x', color: '#c74440' }]);
  await holdIcon(page, '1');
  await page.click('[data-lmr-label="line-width"]');
  await page.keyboard.type('2*');
  await expect.poll(() => page.locator('.lmr-options-menu .lmr-invalid').count()).toBe(1);
  await page.keyboard.type('4');
  await expect.poll(() => page.locator('.lmr-options-menu .lmr-invalid').count()).toBe(0);
  await page.click('[aria-label="blue"]');
  expect(await getFirstItem(page)).toMatchObject({ lineWidth: '2\\cdot4', color: '#2d70b3' });
  await page.mouse.click(800, 500);
  await expect.poll(() => page.locator('.lmr-options-menu').count()).toBe(0);
  await page.close();
});

test('on a phone, a tapped field gets the focus although the menu makes room for the keypad', async () => {
  const point = { type: 'expression', id: '1', latex: '(1,2)', showLabel: true, label: 'P' };
  const page = await open([{ type: 'text', id: '2', text: 'a\nb\nc\nd' }, point], phone);
  await page.tap('.lmr-action-toggle-edit');
  await page.tap('[model-id="1"]');
  for (const label of ['point-opacity', 'label-size', 'label-angle']) {
    await page.tap(`[data-lmr-label="${label}"]`);
    // The browser sends its own mouse events for the touch some time later.
    await page.waitForTimeout(100);
    const focused = page.locator('[data-lmr-label]:focus-within');
    expect(await focused.getAttribute('data-lmr-label')).toBe(label);
  }
  await page.close();
});

test('the graph paper shows the range that is typed in the settings', async () => {
  const page = await open([{ type: 'expression', id: '1', latex: 'y=x' }]);
  await page.click('.lmr-action-settings');
  await page.click('[data-lmr-limit="xmax"]');
  await page.keyboard.type('2pi');
  await page.keyboard.press('Tab');
  await page.keyboard.type('pi/2');
  const getX = () => page.evaluate(() => globalThis.Calc!.graphpaperBounds.mathCoordinates.right);
  expect(await getX()).toBeCloseTo(2 * Math.PI, 9);
  await page.keyboard.press('Escape');
  // What was typed comes back as the graph paper has it.
  await page.keyboard.press('Enter');
  const limits = page.locator('[data-lmr-limit^="x"]');
  expect(await limits.allTextContents()).toEqual(['−10', '2π', 'π2']);
  await page.close();
});
