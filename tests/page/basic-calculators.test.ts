/** The four-function and the scientific calculator side by side on the page of a host. */
import { devices } from 'playwright';
import { expect, test } from 'vitest';
import type ScientificCalculator from '#api/scientific';
import { openPage } from './browser';

declare global {
  // Only `var` makes a global that is also a property of `globalThis`. Both entries have the
  // scientific type here, although the first is the four-function calculator.
  var basics: InstanceType<typeof ScientificCalculator>[];
}

/**
 * The containers stand before the scripts, since the calculators are built as soon as the last
 * script runs. One is made with `new` and one by a plain call, so both ways are covered. Index 0
 * is the four-function calculator, index 1 the scientific one in degrees.
 */
const host = `
<meta name="viewport" content="width=device-width">
<style>body { margin: 0 } div[id] { height: 420px }</style>
<div id="four"></div><div id="scientific"></div>
<script src="/api/calculator.js"></script>
<script>
  var basics = [
    new Lumaro.FourFunctionCalculator(document.getElementById('four')),
    Lumaro.ScientificCalculator(document.getElementById('scientific'), { degreeMode: true }),
  ];
</script>`;

test.for([
  ['a mouse', { viewport: { width: 1000, height: 850 } }],
  ['a finger', { ...devices['Pixel 7'], defaultBrowserType: undefined }],
] as const)('%s on the keys of both calculators gives their results', async ([, options]) => {
  const page = await openPage('/host', { host, ...options });
  // A key that cannot be found or pressed then fails after five seconds instead of Playwright's
  // default of thirty.
  page.setDefaultTimeout(5000);
  // The commands are separated by spaces, so `a^2` is one key while `3 0` are two.
  const press = async (calculator: string, keys: string) => {
    for (const key of keys.split(' ')) {
      const target = page.locator(`#${calculator} [lmr-command="${key}"]`);
      // The presence of `hasTouch` decides, not its value. Only the phone's options have it.
      await ('hasTouch' in options ? target.tap() : target.click());
    }
  };
  const readResults = (calculator: string) =>
    page
      .locator(`#${calculator} .lmr-basic-expression-value .lmr-mf`)
      .allTextContents()
      .then((texts) => texts.map((text) => text.replace(/\s/g, '')).join());

  // 12 / 8 gives 1.5, and `ans * 4` below makes 6 of it. In degrees, sin 30 is 0.5, where `right`
  // leaves the brackets of the function, and its square is 0.25.
  await press('four', '1 2 / 8 enter');
  await press('scientific', 'sin 3 0 right enter ans a^2');
  await press('four', 'ans * 4');
  await expect.poll(() => readResults('four')).toBe('=1.5,=6');
  await expect.poll(() => readResults('scientific')).toBe('=0.5,=0.25');
  // Emptying one calculator must leave the other alone, so the results of the scientific one are
  // read once more at the end.
  await press('four', 'undo clearall');
  await expect.poll(() => readResults('four')).toBe('');
  expect(await readResults('scientific')).toBe('=0.5,=0.25');
});

test('the delete button above the keys goes on deleting while it is held', async () => {
  const page = await openPage('/host', { host });
  await page.click('#four .lmr-basic-math');
  await page.keyboard.type('123456789');
  await page.hover('#four [lmr-command="backspace"]');
  await page.mouse.down();
  const read = () => page.evaluate(() => basics[0].getState().expressions.list[0].latex);
  // The button is pressed once and not released. A single deletion would leave eight of the nine
  // digits, so only a repeated one reaches the empty text.
  await expect.poll(read).toBe('');
  await page.mouse.up();
});

test('on a small phone, the words above the keys stand apart in a language with long ones', async () => {
  const page = await openPage('/host', { host, viewport: { width: 320, height: 850 } });
  const places = await page.evaluate(async () => {
    const { GraphingCalculator, ScientificCalculator } =
      globalThis.Lumaro as unknown as typeof import('#api/calculator');
    // Fetching needs a calculator, so one is made in an element outside the document. The language
    // has to be there before the next calculator is built with it.
    await new GraphingCalculator(document.createElement('div')).fetchLanguage('ru');
    const place = document.body.appendChild(document.createElement('div'));
    place.id = 'russian';
    new ScientificCalculator(place, { language: 'ru' });
    return [...place.querySelectorAll('.lmr-keypad-control-btn > *')].map((word) => {
      const { left, right } = word.getBoundingClientRect();
      return [left, right];
    });
  });
  expect(places).toHaveLength(7);
  const edges = places.flat();
  // The list runs left, right, left, right. It is in order only if each word ends before the next
  // begins: [5, 40, 38, 70] would fail, as the second word starts inside the first.
  expect(edges).toEqual([...edges].sort((a, b) => a - b));
  expect(edges[0]).toBeGreaterThan(0);
});

test('a small calculator has a line to type in, and shows the longest results whole', async () => {
  const page = await openPage('/host', { host, viewport: { width: 320, height: 850 } });
  await page.evaluate(() => {
    const scientific = basics[1];
    scientific.updateSettings({ projectorMode: true });
    scientific.setState({ expressions: { list: [{ latex: '-\\frac{123456789^{9}}{7}' }] } });
  });
  const result = await page.locator('#scientific .lmr-basic-expression-value').boundingBox();
  expect(result!.x).toBeGreaterThan(0);
  expect(result!.x + result!.width).toBeLessThan(320);
  await page.evaluate(() => basics[1].updateSettings({ brailleMode: 'ueb' }));
  // The difference is the width of the braille text that does not fit its field. Up to one pixel
  // is allowed for rounding.
  const hidden = await page
    .locator('#scientific .lmr-braille-evaluation input')
    .evaluate((braille) => braille.scrollWidth - braille.clientWidth);
  expect(hidden).toBeLessThan(2);
  // The braille line is taken away again before the list is measured at the smaller height.
  await page.evaluate(() => basics[1].updateSettings({ brailleMode: 'none' }));
  await page.addStyleTag({ content: '#scientific { height: 240px }' });
  const lines = page.locator('#scientific .lmr-basic-list-container');
  // The new height takes effect only after a layout, so this waits for the list to shrink before
  // its lower limit is checked.
  await expect.poll(async () => (await lines.boundingBox())!.height).toBeLessThan(100);
  expect((await lines.boundingBox())!.height).toBeGreaterThan(64);
});

test('a list that shows whole does not scroll, however high its last line is', async () => {
  const page = await openPage('/host', { host });
  await page.evaluate(() =>
    basics[1].setState({ expressions: { list: [{ latex: '\\frac{1}{2}' }] } }),
  );
  // An empty list would not scroll either, so the fraction has to be drawn before anything is
  // measured.
  await page.locator('#scientific .lmr-basic-expression .lmr-mf-frac').first().waitFor();
  const list = page.locator('#scientific .lmr-basic-list-container');
  expect(await list.evaluate((it) => it.scrollHeight - it.clientHeight)).toBe(0);
});

// Line breaks of three kinds separate the lines, and neither the empty line nor the one with just
// a zero-width space becomes an expression. In the second case the point groups thousands and the
// comma is the decimal sign, so 1.234,5 becomes 1234.5.
test.for([
  ['each line of a text', '1+2\r\n\r\n3*4\v√16\n\u200b', ['1+2', '3\\cdot4', '\\sqrt{16}']],
  ['a number with a decimal comma', '1.234,5', ['1234.5']],
] as const)('%s, pasted, becomes a line of the calculator', async ([, text, latexes]) => {
  const page = await openPage('/host', { host });
  await page.click('#scientific .lmr-basic-expression .lmr-mf');
  await page.evaluate((it) => {
    // An event made by hand carries its own text, so the system's clipboard is not touched. It
    // bubbles to reach listeners further up, and goes to the element that the click has focused.
    const clipboardData = new DataTransfer();
    clipboardData.setData('text/plain', it);
    const paste = new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true });
    document.activeElement!.dispatchEvent(paste);
  }, text);
  const { list } = await page.evaluate(() => basics[1].getState().expressions);
  expect(list.map(({ latex }) => latex)).toEqual(latexes);
});
