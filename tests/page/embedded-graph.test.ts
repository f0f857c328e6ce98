/** Graphs and calculators in the pages of another site. */
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { afterAll, beforeAll, expect, inject, test } from 'vitest';
import { openPage } from './browser';

const site = inject('site');
/**
 * The graph is saved under the hash `embedded00`, so this address serves twice: as the source of
 * the frame and as the target that the link in it must have.
 */
const address = new URL('/calculator/embedded00', site).href;

// A real one, because browsers keep made-up sites away from local servers.
const elsewhere = createServer((request, response) => {
  response.setHeader('content-type', 'text/html');
  // With this header the browser loads frames and files from other origins only if their responses
  // opt in. The frame and the script from `site` need matching headers, or nothing would appear
  // here.
  response.setHeader('cross-origin-embedder-policy', 'require-corp');
  if (request.url === '/module') {
    response.end(`<link rel="icon" href="data:,">
      <div id="graphing" style="height: 300px"></div><div id="scientific" style="height: 300px"></div>
      <script type="module">
        import '${site}/api/calculator.js';
        const [graphing, scientific] = document.querySelectorAll('div');
        const options = { language: 'es-MX' };
        await Lumaro.GraphingCalculator(graphing, options).fetchLanguage('es-MX');
        Lumaro.ScientificCalculator(scientific, options);
      </script>`);
  } else if (request.url === '/picture') {
    response.setHeader('content-type', 'image/svg+xml');
    response.setHeader('access-control-allow-origin', '*');
    response.end('<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"/>');
  } else {
    response.end(`<iframe src="${address}?embed" width="800" height="400"></iframe>`);
  }
});
// Port 0 lets the system pick a free port, which is known only once the server listens. The hook
// waits for that, and both tests then ask `address()` for the number.
beforeAll(() => new Promise<void>((resolve) => elsewhere.listen(0, '127.0.0.1', resolve)));
afterAll(() => void elsewhere.close());

test('another site shows a graph whose logo leads to its page here', async () => {
  const { port } = elsewhere.address() as AddressInfo;
  const list = [
    { type: 'expression', id: '1', latex: 'y=2x+1' },
    { type: 'image', id: '2', image_url: `http://127.0.0.1:${port}/picture` },
  ];
  const viewport = { xmin: 100, xmax: 120, ymin: -10, ymax: 10 };
  const state = JSON.stringify({ version: 8, graph: { viewport }, expressions: { list } });
  const body = new URLSearchParams({ graph_hash: 'embedded00', calc_state: state });
  const headers = { 'x-requested-with': 'XMLHttpRequest' };
  // The graph has to be stored before the page opens, because the frame asks for it by its hash as
  // soon as it loads.
  await fetch(new URL('/api/v1/calculator/save', site), { method: 'POST', headers, body });

  const page = await openPage(`http://127.0.0.1:${port}`);
  const link = page.frameLocator('iframe').getByRole('link', { name: 'Edit graph on Lumaro' });
  expect(await link.getAttribute('href')).toBe(address);
  // Frame 0 is the outer page and frame 1 the embedded one, so this runs where the calculator's
  // own `Calc` is the global.
  const expressions = await page.frames()[1].evaluate(() => globalThis.Calc!.getExpressions());
  expect(expressions).toMatchObject([{ latex: 'y=2x+1' }, { type: 'image' }]);

  // The frame is wider than the paper was: circles stay round.
  const readView = () =>
    page.frames()[1].evaluate(() => {
      const { left, right, top, bottom } = globalThis.Calc!.graphpaperBounds.mathCoordinates;
      return [left, right, bottom, top].map((bound) => bound.toFixed(3)).join();
    });
  const home = page.frameLocator('iframe').getByLabel('Restore Default Zoom');
  // The saved view is 20 by 20 units, the frame 800 by 400 pixels. Keeping the width gives 40
  // pixels to a unit, so the height shows 400 / 40 = 10 units around the old middle, from -5 to 5.
  const loaded = '100.000,120.000,-5.000,5.000';
  expect([await readView(), await home.isDisabled()]).toEqual([loaded, true]);
  await page
    .frames()[1]
    .evaluate(() => globalThis.Calc!.setMathBounds({ left: 0, right: 1, bottom: 0, top: 9 }));
  await home.click();
  await expect.poll(readView).toBe(loaded);

  // Its list shows pictures of any site: a refused one would be an error of the page.
  const shown = page.waitForEvent('requestfinished', (request) =>
    request.url().endsWith('/picture'),
  );
  // The wait is set up before the list opens, so a quick load cannot be missed. `requestfinished`
  // comes when the picture has arrived, while a failed load would let the wait time out.
  await page
    .frames()[1]
    .evaluate(() => globalThis.Calc!.updateSettings({ expressionsCollapsed: false }));
  await shown;
});

test('calculators that another site loads as a module have their languages from their own server', async () => {
  const { port } = elsewhere.address() as AddressInfo;
  const page = await openPage('about:blank');
  // The request for `es-MX` is expected to ask for the file of `es`. Starting from a blank page
  // lets the wait begin before the module can run.
  const asked = page.waitForRequest(/es\.ftl/);
  await page.goto(`http://127.0.0.1:${port}/module`);
  expect(new URL((await asked).url()).origin).toBe(site);
  for (const kind of ['gráfica', 'científica']) {
    await page.getByLabel(`Calculadora ${kind} Lumaro`).first().waitFor();
  }
});
