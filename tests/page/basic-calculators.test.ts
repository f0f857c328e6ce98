/** The four-function and the scientific calculator side by side on the page of a host. */
import { devices } from 'playwright';
import { expect, test } from 'vitest';
import { openPage } from './browser';

const host = `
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

test.for([
  ['a mouse', { viewport: { width: 1000, height: 850 } }],
  ['a finger', { ...devices['Pixel 7'], defaultBrowserType: undefined }],
] as const)('%s on the keys of both calculators gives their results', async ([, options]) => {
  const page = await openPage('/host', { host, ...options });
  page.setDefaultTimeout(5000);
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
});

test('on a small phone, the words above the keys stand apart in a language with long ones', async () => {
  const page = await openPage('/host', { host, viewport: { width: 320, height: 850 } });
  const places = await page.evaluate(async () => {
    const { GraphingCalculator, ScientificCalculator } =
      globalThis.Lumaro as unknown as typeof import('#api/calculator');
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
  expect(edges).toEqual([...edges].sort((a, b) => a - b));
  expect(edges[0]).toBeGreaterThan(0);
});
