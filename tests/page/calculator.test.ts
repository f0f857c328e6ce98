/** The built programs in a browser: the calculator's own page, and one of a host. */
import { type Browser, chromium, type Page } from 'playwright';
import { afterAll, beforeAll, expect, inject, test } from 'vitest';
import { chromiumFlags, findChromium } from '../../tools/chromium.mjs';

const site = inject('site');
const hostPage =
  '<!doctype html><link rel="icon" href="data:,"><body><script src="/api/calculator.js"></script>';
let browser: Browser;
beforeAll(async () => {
  browser = await chromium.launch({ executablePath: findChromium(), args: chromiumFlags });
});
afterAll(() => browser.close());

/** What goes wrong on the page ends up in `faults`. */
async function open(address: string): Promise<{ page: Page; faults: string[] }> {
  const page = await browser.newPage({ viewport: { width: 1000, height: 600 } });
  await page.route('**/host', (route) =>
    route.fulfill({ contentType: 'text/html', body: hostPage }),
  );
  const faults: string[] = [];
  page.on('pageerror', (error) => faults.push(String(error)));
  page.on('console', (message) => message.type() === 'error' && faults.push(message.text()));
  await page.goto(address);
  return { page, faults };
}

test('what is typed is drawn, and undo takes it back', async () => {
  const { page, faults } = await open(site);
  const isRed = (x: number, y: number) =>
    page.evaluate(
      ([mathX, mathY]) => {
        const { grapher } = globalThis.Calc!._calc;
        const projection = grapher.getProjection();
        const ratio = window.devicePixelRatio;
        const pixels = [projection.mapx(mathX), projection.mapy(mathY)];
        const [column, row] = pixels.map((pixel) => Math.round(pixel * ratio));
        const [red, green, blue] = grapher.getImageData(column, row, 1, 1).data;
        return red > green + 60 && red > blue + 60;
      },
      [x, y],
    );
  await page.locator('.lmr-expressionitem').first().click();
  await page.keyboard.type('y=x/2');
  await expect.poll(() => isRed(4, 2)).toBe(true);
  await page.locator('.lmr-action-undo').click();
  await expect.poll(() => isRed(4, 2)).toBe(false);
  expect(faults).toEqual([]);
});

test('the calculators of a host page share four threads', async () => {
  const { page, faults } = await open(new URL('/host', site).href);
  const values = await page.evaluate(() => {
    const { GraphingCalculator } = globalThis.Lumaro as unknown as typeof import('#api/calculator');
    const results = [1, 2, 3, 4, 5, 6].map((number) => {
      const host = document.body.appendChild(document.createElement('div'));
      host.style.cssText = 'width: 400px; height: 300px';
      const calculator = GraphingCalculator(host);
      const helper = calculator.HelperExpression({ latex: `${number}^2` });
      return new Promise((resolve) =>
        helper.observe('numericValue', () => resolve(helper.numericValue)),
      );
    });
    return Promise.all(results);
  });
  expect(values).toEqual([1, 4, 9, 16, 25, 36]);
  expect(page.workers()).toHaveLength(4);
  expect(faults).toEqual([]);
});
