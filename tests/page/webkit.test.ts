/** The main roads in the engine of Safari and of every browser on an iPhone. */
import { afterAll, afterEach, beforeAll, expect, inject, test } from 'vitest';
import { hasWebKit, openInWebKit, type WebKitPage } from './webkit';

// The tests are skipped then, not failed, so this line is the one hint that they did not run.
if (!hasWebKit) {
  console.log('No tests in WebKit: install webkit2gtk-driver and xvfb (Debian).');
}

declare global {
  // Lets the functions that run in the page use the list that beforeAll puts on its window.
  interface Window {
    faults: string[];
  }
}

/**
 * One page serves all tests in turn, so each begins with setBlank, and settings such as braille
 * last into the next. Without WebKit it stays undefined.
 */
let page: WebKitPage;
beforeAll(async () => {
  if (!hasWebKit) return;
  page = await openInWebKit(new URL('/calculator', inject('site')).href);
  await page.evaluate(() => {
    window.faults = [];
    // Keeps just the message, because what evaluate returns has to pass through JSON.
    addEventListener('error', ({ message }) => window.faults.push(message));
  });
});
afterEach(async () => {
  // splice(0) empties the list as it reads it, so an error counts against the test in which it
  // arose and not again after the next.
  if (hasWebKit) expect(await page.evaluate(() => window.faults.splice(0))).toEqual([]);
});
afterAll(() => page?.close());

/**
 * A row without a formula gives false here, not a string.
 */
const readLatex = () =>
  page.evaluate(() =>
    globalThis.Calc!.getExpressions().map((item) => 'latex' in item && item.latex),
  );
const isThere = (selector: string) =>
  page.evaluate((wanted) => document.querySelector(wanted) !== null, selector);
/** The middle of an element on the screen. */
const findMiddle = (selector: string) =>
  page.evaluate((wanted): [number, number] => {
    // Measured anew at each call, in the coordinates of the window that drag expects.
    const box = document.querySelector(wanted)!.getBoundingClientRect();
    return [box.x + box.width / 2, box.y + box.height / 2];
  }, selector);

/**
 * The keys are also the names of the fields in the form, which the loop below fills one by one.
 */
const account = { email: 'safira@example.org', name: 'Safira', password: 'a long password' };

test.skipIf(!hasWebKit)('type, slide, pan, undo and save in WebKit', async () => {
  await page.evaluate(() => globalThis.Calc!.setBlank());
  await page.click('.lmr-expressionitem');
  await page.type('y=ax^2');
  await expect.poll(() => isThere('.lmr-msg')).toBe(true);
  // Enter accepts the offer of a slider for the unknown a, which adds a=1 and an empty row.
  await page.press('Enter');
  await expect.poll(readLatex).toEqual(['y=ax^{2}', 'a=1', '']);

  // The thumb finds its place a frame later.
  await expect.poll(async () => (await findMiddle('.lmr-thumb'))[0]).toBeGreaterThan(100);
  const [x, y] = await findMiddle('.lmr-thumb');
  // Forty pixels to the right must bring a to a value whose first digit is 2 to 9.
  await page.drag([x, y], [x + 20, y], [x + 40, y]);
  await expect.poll(async () => (await readLatex())[1]).toMatch(/^a=[2-9]/);
  // A single undo has to take back the whole drag, not just its last move.
  await page.press('Control+z');
  await expect.poll(async () => (await readLatex())[1]).toBe('a=1');

  const getLeft = () => page.evaluate(() => globalThis.Calc!.graphpaperBounds.mathCoordinates.left);
  const left = await getLeft();
  // Pulling the paper to the left uncovers what lies to the right, so the left edge grows.
  await page.drag([800, 500], [750, 500], [700, 500]);
  await expect.poll(getLeft).toBeGreaterThan(left + 1);

  // Saving asks a visitor to sign up first.
  await page.press('Control+s');
  await page.click('.lmr-shared-tab:last-child');
  for (const [name, text] of Object.entries(account)) {
    await page.click(`input[name="${name}"]`);
    await page.type(text);
  }
  for (const place of ['first', 'last']) {
    await page.click(`.lmr-shared-component-checkbox:${place}-child .lmr-shared-checkbox`);
  }
  await page.click('button[type="submit"]');
  // The second save must wait until the dialog has closed, as it would otherwise still be in the
  // way.
  await expect.poll(() => isThere('[role="dialog"]')).toBe(false);
  await page.press('Control+s');
  await expect
    .poll(() => page.evaluate(() => location.pathname))
    .toMatch(/^\/calculator\/[a-z0-9]{10}$/);
});

test.skipIf(!hasWebKit)('a result in braille is as wide as its text', async () => {
  await page.evaluate(() => {
    const Calc = globalThis.Calc!;
    Calc.setBlank();
    Calc.setExpressions([{ latex: '1+2' }, { latex: '10^{6}+\\frac{1}{7}' }]);
    Calc.updateSettings({ brailleMode: 'nemeth' });
  });
  const measure = () =>
    page.evaluate(() =>
      [...document.querySelectorAll<HTMLInputElement>('.lmr-evaluation input')].map((result) =>
        Math.round(result.clientWidth / result.value.length),
      ),
    );
  // Of both the short and the long one, each cell takes the same room.
  await expect.poll(measure).toEqual([15, 15]);
});

test.skipIf(!hasWebKit)('a result that is dragged across is copied as its value', async () => {
  await page.evaluate(() => {
    const Calc = globalThis.Calc!;
    Calc.setBlank();
    // The test before leaves braille on in the shared page. This one needs the result as ordinary
    // HTML.
    Calc.updateSettings({ brailleMode: 'none' });
    Calc.setExpressions([{ latex: '10^{-9}' }, { id: 'blank', latex: '' }]);
  });
  await expect.poll(() => isThere('.lmr-evaluation-html')).toBe(true);
  const [x, y] = await findMiddle('.lmr-evaluation-html');
  // Starts left of the middle and ends right of it, so that the drag selects across the result.
  await page.drag([x - 25, y], [x, y], [x + 25, y]);
  await page.press('Control+c');
  await page.click('[expr-id="blank"]');
  await page.press('Control+v');
  // The pasted text must become a formula again, with a real product and power, and not loose
  // characters from the screen.
  await expect.poll(readLatex).toEqual(['10^{-9}', '1\\cdot10^{-9}']);
});
