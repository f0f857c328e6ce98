/** The main road on the built site, played with real keys, pointer and wheel. */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { openPage } from './browser';

const hostPage = `
<body style="margin: 0"><div id="calculator" style="width: 1000px; height: 600px"></div>
<script src="/api/calculator.js"></script>
<script>
  var Calc = Lumaro.GraphingCalculator(document.getElementById('calculator'));
</script>`;

/** The colour of the paper at a point of the graph, as red, green and blue. */
function colorAt(page: Page, x: number, y: number): Promise<number[]> {
  return page.evaluate(
    ([mathX, mathY]) => {
      const { grapher } = globalThis.Calc!._calc;
      const projection = grapher.getProjection();
      const [column, row] = [projection.mapx(mathX), projection.mapy(mathY)].map((pixel) =>
        Math.round(pixel * window.devicePixelRatio),
      );
      return Array.from(grapher.getImageData(column, row, 1, 1).data.slice(0, 3));
    },
    [x, y],
  );
}

async function isRed(page: Page, x: number, y: number): Promise<boolean> {
  const [red, green, blue] = await colorAt(page, x, y);
  return red > green + 60 && red > blue + 60;
}

const bounds = (page: Page) =>
  page.evaluate(() => globalThis.Calc!.graphpaperBounds.mathCoordinates);

test.for([
  ['the site', undefined],
  ['a host page', hostPage],
])('type, see, slide, pan, zoom, undo and reload on %s', async ([, host]) => {
  const page = await openPage('/', { host });

  // A slider appears for the letter that nothing defines, and with it the curve.
  await page.locator('.lmr-expressionitem').first().click();
  await page.keyboard.type('y=ax^2');
  await page.getByText('add slider').waitFor();
  await page.keyboard.press('Enter');
  await expect.poll(() => isRed(page, 2, 4)).toBe(true);

  // Dragging the thumb from 1 to 5 moves the curve.
  const thumb = await page.locator('.lmr-thumb').first().boundingBox();
  const track = await page.locator('.lmr-track').first().boundingBox();
  const y = thumb!.y + thumb!.height / 2;
  await page.mouse.move(thumb!.x + thumb!.width / 2, y);
  await page.mouse.down();
  await page.mouse.move(track!.x + track!.width * 0.75, y, { steps: 5 });
  await page.mouse.up();
  await expect.poll(() => isRed(page, 2, 4)).toBe(false);

  // The whole drag is one step to undo and redo.
  await page.locator('.lmr-expressionitem').first().click();
  await page.keyboard.press('Control+z');
  await expect.poll(() => isRed(page, 2, 4)).toBe(true);
  await page.keyboard.press('Control+Shift+z');
  await expect.poll(() => isRed(page, 2, 4)).toBe(false);
  await page.keyboard.press('Control+z');

  // Dragging the paper pans, the wheel zooms at the pointer.
  const start = await bounds(page);
  await page.mouse.move(700, 500);
  await page.mouse.down();
  await page.mouse.move(600, 500, { steps: 5 });
  await page.mouse.up();
  await expect.poll(async () => (await bounds(page)).left).toBeGreaterThan(start.left + 1);
  expect((await bounds(page)).width).toBeCloseTo(start.width, 6);
  await page.mouse.wheel(0, -300);
  await expect.poll(async () => (await bounds(page)).width).toBeLessThan(start.width - 1);

  // The state brings everything back.
  const state = await page.evaluate(() => JSON.stringify(globalThis.Calc!.getState()));
  await page.evaluate(() => globalThis.Calc!.setBlank());
  await expect.poll(() => isRed(page, 2, 4)).toBe(false);
  await page.evaluate((saved) => globalThis.Calc!.setState(saved), state);
  await expect.poll(() => isRed(page, 2, 4)).toBe(true);
  expect(await page.evaluate(() => JSON.stringify(globalThis.Calc!.getState()))).toBe(state);
});
