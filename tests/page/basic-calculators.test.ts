/** The four-function and the scientific calculator side by side on the page of a host. */
import { type Browser, chromium, devices } from 'playwright';
import { afterAll, beforeAll, expect, inject, test } from 'vitest';
import { chromiumFlags, findChromium } from '../../tools/chromium.mjs';

const hostPage = `<!doctype html><link rel="icon" href="data:,">
<meta name="viewport" content="width=device-width">
<style>body { margin: 0 } div[id] { height: 420px }</style>
<div id="four"></div><div id="scientific"></div>
<script src="/api/calculator.js"></script>
<script>
  var calculators = [
    new Lumaro.FourFunctionCalculator(document.getElementById('four')),
    Lumaro.ScientificCalculator(document.getElementById('scientific'), { degreeMode: true }),
  ];
</script>`;

let browser: Browser;
beforeAll(async () => {
  browser = await chromium.launch({ executablePath: findChromium(), args: chromiumFlags });
});
afterAll(() => browser.close());

test.for([
  ['a mouse', { viewport: { width: 1000, height: 850 } }],
  ['a finger', { ...devices['Pixel 7'], defaultBrowserType: undefined }],
] as const)('%s on the keys of both calculators gives their results', async ([, options]) => {
  const context = await browser.newContext(options);
  const page = await context.newPage();
  page.setDefaultTimeout(5000);
  const faults: string[] = [];
  page.on('pageerror', (error) => faults.push(String(error)));
  page.on('console', (message) => message.type() === 'error' && faults.push(message.text()));
  await page.route('**/host', (route) =>
    route.fulfill({ contentType: 'text/html', body: hostPage }),
  );
  await page.goto(new URL('/host', inject('site')).href);
  const press = async (calculator: string, keys: string) => {
    for (const key of keys.split(' ')) {
      const target = page.locator(`#${calculator} [lmr-command="${key}"]`);
      await ('hasTouch' in options ? target.tap() : target.click());
    }
  };
  const readResults = (calculator: string) =>
    page
      .locator(`#${calculator} .lmr-basic-expression-value .lmr-mf`)
      .allTextContents()
      .then((texts) => texts.map((text) => text.replace(/\s/g, '')).join());

  await press('four', '1 2 / 8 enter');
  await press('scientific', 'sin 3 0 right enter ans a^2');
  await press('four', 'ans * 4');
  await expect.poll(() => readResults('four')).toBe('=1.5,=6');
  await expect.poll(() => readResults('scientific')).toBe('=0.5,=0.25');
  await press('four', 'undo clearall');
  await expect.poll(() => readResults('four')).toBe('');
  expect(await readResults('scientific')).toBe('=0.5,=0.25');
  expect(faults).toEqual([]);
  await context.close();
});
