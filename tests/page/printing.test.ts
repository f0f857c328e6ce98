/** What comes out of the printer. */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { openPage, setItems } from './browser';

const rows = Array.from({ length: 40 }, (_, index) => ({ latex: `y=x+${index}` }));

async function countPages(page: Page, options: object) {
  // Options come last, so a caller can replace the margins.
  const pdf = await page.pdf({ margin: { top: '1cm', bottom: '1cm' }, ...options });
  // Latin-1 turns each byte into one character, so the binary file can be searched as text. The
  // `\b` keeps out `/Type /Pages`, the node that holds the pages together.
  return pdf.toString('latin1').match(/\/Type \/Page\b/g)?.length;
}

test('the whole graph and every row are printed, and the page is then as it was', async () => {
  const page = await openPage();
  await setItems(page, rows);
  const readBounds = () => page.evaluate(() => globalThis.Calc!.graphpaperBounds.mathCoordinates);
  const bounds = await readBounds();

  // A row takes half an inch, and the graph the larger half of an upright page.
  expect(await countPages(page, { format: 'A4' })).toBe(3);
  // Letter across is 8.5 inches high, about 7.7 without the margins, which is room for fifteen
  // rows. Forty rows need three such pages, and the graph brings the fourth.
  expect(await countPages(page, { format: 'Letter', landscape: true })).toBe(4);

  // The PDF tells no more than the number of pages, so the layout for print is also put on the
  // screen, where it can be measured.
  await page.emulateMedia({ media: 'print' });
  // The page hears of it with the next frame.
  const formulas = page.locator('.lmr-expressionitem .lmr-mf');
  await expect.poll(() => formulas.count()).toBe(rows.length);
  const paper = await page.evaluate(() => {
    const measure = (selector: string) =>
      [...document.querySelectorAll(selector)].map((it) => it.getBoundingClientRect());
    return {
      graph: measure('.lmr-printed-graph')[0],
      rows: measure('.lmr-expressionitem .lmr-mf'),
      height: document.documentElement.scrollHeight,
      masked: [...document.querySelectorAll('.lmr-container *')].filter(
        (it) => getComputedStyle(it).maskImage !== 'none',
      ).length,
    };
  });
  expect(paper.masked, 'some printers leave out what has a mask').toBe(0);
  // Upright A4 is 794 pixels wide, with its margins.
  expect(paper.graph.width).toBeLessThan(700);
  expect(paper.graph.height, 'the graph does not grow with its page').toBeLessThan(700);
  // The window is 1000 pixels wide, and left and right add up to that when the picture is in the
  // middle, as 200 and 800 do.
  expect(paper.graph.left + paper.graph.right).toBeCloseTo(1000);
  expect(paper.rows[0].top).toBeGreaterThan(paper.graph.bottom);
  expect(paper.rows.at(-1)!.bottom).toBeLessThanOrEqual(paper.height);

  // Upright A5 and across, without the margins.
  for (const [width, height] of [
    [483, 718],
    [718, 483],
  ]) {
    await page.setViewportSize({ width, height });
    const graph = await page.locator('.lmr-printed-graph').evaluate((element) => {
      const { left, right, height } = element.getBoundingClientRect();
      // For a canvas these are the dots of its drawing, which are independent of the size it is
      // shown in.
      const { width: dots, height: dotsUp } = element as HTMLCanvasElement;
      // Compares the shape on the paper with the shape of the drawing. A canvas of 800 × 600 dots
      // shown at 400 × 300 gives 1; squeezed into 400 × 400 it would give 0.75.
      return { left, right, height, ratio: (right - left) / height / (dots / dotsUp) };
    });
    expect(graph.left).toBeGreaterThanOrEqual(0);
    expect(graph.right).toBeLessThanOrEqual(width);
    expect(graph.height).toBeLessThanOrEqual(height);
    expect(graph.ratio).toBeCloseTo(1, 2);
  }
  // The window gets its old size back before the media changes, since the bounds of the graph are
  // compared with those from the start.
  await page.setViewportSize({ width: 1000, height: 600 });

  await page.emulateMedia({ media: 'screen' });
  expect(await readBounds()).toEqual(bounds);
});

test('a formula that is wider than the paper goes on below', async () => {
  const page = await openPage();
  await setItems(page, [{ latex: `y=${'x^{2}+'.repeat(40)}1` }]);
  await page.setViewportSize({ width: 700, height: 900 });
  await page.emulateMedia({ media: 'print' });
  // Positive as long as the formula sticks out of its block; it may take a moment until the lines
  // are broken, hence the polling.
  const measure = () =>
    page
      .locator('.lmr-expressionitem .lmr-mf > .lmr-mf-block')
      .first()
      .evaluate((it) => it.scrollWidth - it.clientWidth);
  await expect.poll(measure).toBeLessThanOrEqual(0);
});

/**
 * Both columns share the values 0 to `rows` − 1, so a table of 38 rows ends with 37.
 */
function makeTable(rows: number): object {
  const values = Array.from({ length: rows }, (_, index) => String(index));
  const columns = ['x', 'y'].map((latex) => ({ id: latex, latex, values }));
  return { type: 'table', columns };
}

test('a table goes on over the pages with all its rows, and ends with the last one', async () => {
  const page = await openPage('/calculator', { viewport: { width: 1366, height: 768 } });
  await setItems(page, [makeTable(38)]);
  expect(await countPages(page, { format: 'A4' })).toBe(2);
  await page.emulateMedia({ media: 'print' });
  // The last cell in view has to hold the last value, so no blank row for typing may follow it on
  // paper.
  await expect.poll(() => page.locator('.lmr-cell:visible').last().textContent()).toContain('37');
  // Below ten rows there is just no room for another one.
  await setItems(page, [{ latex: 'y=1' }, { latex: 'y=2' }, makeTable(10)]);
  expect(await countPages(page, { format: 'A4' })).toBe(1);
});

test('a calculator in a page of someone else is printed whole, and smaller', async () => {
  // The bare `host` in the script is the element with that id, which browsers offer as a global
  // variable.
  const host = `<div id="host" style="width: 100%; height: 500px"></div>
    <script src="/api/calculator.js"></script><script>Lumaro.GraphingCalculator(host)</script>`;
  const page = await openPage('/host', { host, viewport: { width: 1400, height: 800 } });
  await page.emulateMedia({ media: 'print' });
  await page.locator('.lmr-printed-graph').waitFor();
  // Paper is narrower, and printed before the page's scripts go on.
  const { left, right, width } = await page.evaluate(() => {
    const element = document.getElementById('host')!;
    // The width changes and the picture is measured within one call, so no observer or timer of
    // the page can run in between. The styles alone have to make the picture fit.
    element.style.width = '700px';
    const { left } = element.getBoundingClientRect();
    const picture = document.querySelector('.lmr-printed-graph')!.getBoundingClientRect();
    return { left: picture.left - left, right: picture.right - left, width: picture.width };
  });
  expect(left).toBeGreaterThan(100);
  // A precision of −1 allows less than 5 pixels of difference, so the picture ends at the right
  // edge of the host.
  expect(right).toBeCloseTo(700, -1);
  expect(width).toBeGreaterThan(400);
});

// The second value is the call that builds the calculator in a dark host page. An empty one stands
// for the site's own page, where the drawer is opened instead.
test.for([
  ['beside the open drawer', ''],
  ['in reverse contrast', 'GraphingCalculator(host, { invertedColors: true })'],
  [
    'in colours of a host',
    "GraphingCalculator(host, { backgroundColor: '#223', textColor: '#eee' })",
  ],
  ['with keys, in reverse contrast', 'ScientificCalculator(host, { invertedColors: true })'],
])('a calculator %s is printed black on white', async ([, make]) => {
  const host = `<body style="background: #223"><div id="host" style="width: 600px; height: 500px"></div>
    <script src="/api/calculator.js"></script><script>Lumaro.${make}</script>`;
  const page = await (make ? openPage('/host', { host }) : openPage());
  const formula = page.locator('.lmr-mf').first();
  await formula.click();
  await page.keyboard.type('88');
  if (!make) {
    await page.keyboard.press('Control+o');
    // The drawer pushes the formula to the right; past 250 pixels it counts as open.
    await expect.poll(async () => (await formula.boundingBox())!.x).toBeGreaterThan(250);
  }
  await page.emulateMedia({ media: 'print' });
  const picture = (await formula.screenshot()).toString('base64');
  const [darkest, middle] = await page.evaluate(async (data) => {
    const image = new Image();
    image.src = `data:image/png;base64,${data}`;
    await image.decode();
    const ctx = new OffscreenCanvas(image.width, image.height).getContext('2d')!;
    ctx.drawImage(image, 0, 0);
    const colors = ctx.getImageData(0, 0, image.width, image.height).data;
    // The data has four bytes for each pixel, and the second is green. Typed arrays sort by
    // number, unlike ordinary ones, so the darkest value comes first.
    const greens = colors.filter((_, index) => index % 4 === 1).sort();
    return [greens[0], greens[greens.length >> 1]];
  }, picture);
  expect(darkest).toBeLessThan(60);
  // With the median at 255, at least half of the pixels are fully white in green, which a dark
  // ground could not give; the digits supply the dark value above.
  expect(middle).toBe(255);
});
