/** What comes out of the printer. */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { openPage, setItems } from './browser';

const rows = Array.from({ length: 40 }, (_, index) => ({ latex: `y=x+${index}` }));

async function countPages(page: Page, options: object) {
  const pdf = await page.pdf({ margin: { top: '1cm', bottom: '1cm' }, ...options });
  return pdf.toString('latin1').match(/\/Type \/Page\b/g)?.length;
}

test('the whole graph and every row are printed, and the page is then as it was', async () => {
  const page = await openPage();
  await setItems(page, rows);
  const readBounds = () => page.evaluate(() => globalThis.Calc!.graphpaperBounds.mathCoordinates);
  const bounds = await readBounds();

  // A row takes half an inch, and the graph the larger half of an upright page.
  expect(await countPages(page, { format: 'A4' })).toBe(3);
  expect(await countPages(page, { format: 'Letter', landscape: true })).toBe(4);

  await page.emulateMedia({ media: 'print' });
  // The page hears of it with the next frame.
  const formulas = page.locator('.lmr-expressionitem .lmr-mf');
  await expect.poll(() => formulas.count()).toBe(rows.length);
  const paper = await page.evaluate(() => {
    const measure = (selector: string) =>
      [...document.querySelectorAll(selector)].map((it) => it.getBoundingClientRect());
    return {
      graph: measure('canvas.lmr-graph-inner')[0],
      rows: measure('.lmr-expressionitem .lmr-mf'),
      height: document.documentElement.scrollHeight,
    };
  });
  // Upright A4 is 794 pixels wide, with its margins.
  expect(paper.graph.width).toBeLessThan(700);
  expect(paper.graph.height, 'the graph does not grow with its page').toBeLessThan(700);
  expect(paper.graph.left + paper.graph.right).toBeCloseTo(1000);
  expect(paper.rows[0].top).toBeGreaterThan(paper.graph.bottom);
  expect(paper.rows.at(-1)!.bottom).toBeLessThanOrEqual(paper.height);

  await page.emulateMedia({ media: 'screen' });
  expect(await readBounds()).toEqual(bounds);
});

test('a long table begins below the graph and goes on over the pages with all its rows', async () => {
  const page = await openPage();
  const values = Array.from({ length: 38 }, (_, index) => String(index));
  const columns = [
    { id: '2', latex: 'x', values },
    { id: '3', latex: 'y', values },
  ];
  await setItems(page, [{ type: 'table', columns }]);
  expect(await countPages(page, { format: 'A4' })).toBe(2);
  await page.emulateMedia({ media: 'print' });
  await expect.poll(() => page.locator('.lmr-cell:visible').count()).toBeGreaterThanOrEqual(76);
});
