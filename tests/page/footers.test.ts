/** What stands below the math of expressions, with the real engine, keys, pointer and keypad. */
import type { Locator, Page } from 'playwright';
import { expect, test } from 'vitest';
import type { EvaluationState } from '#core/math/evaluation-state-record';
import { openPage, setItems } from './browser';

async function open(items: object[]): Promise<Page> {
  const page = await openPage('/calculator', { viewport: { width: 1000, height: 1000 } });
  // The setting comes before the items, so that an item with `clickableInfo` is loaded with it
  // already on.
  await page.evaluate(() => globalThis.Calc!.updateSettings({ clickableObjects: true } as never));
  await setItems(page, items);
  return page;
}

test('a typed regression is fitted, and its residuals go into the table', async () => {
  const columns = [
    { id: 'x', latex: 'x_1', values: ['1', '2', '3', '4'] },
    { id: 'y', latex: 'y_1', values: ['3', '5', '7', '10'] },
  ];
  const page = await open([{ type: 'table', columns }, { latex: '' }]);
  // The items carry no ids of their own, and the selectors here count on numbers from 1 in the
  // order of the list.
  await page.locator('[expr-id="2"] .lmr-expression-math-field').click();
  await page.keyboard.type('y1~mx1+b');
  const read = async (selector: string) =>
    (await page.locator(selector).allInnerTexts()).map((text) => text.replace(/\s+/g, ''));
  // Least squares by hand: the means are 2.5 and 6.25, the products of the deviations add up to
  // 11.5 and the squares of x to 5. So m = 11.5 / 5 = 2.3 and b = 6.25 - 2.3 * 2.5 = 0.5.
  await expect.poll(() => read('.lmr-parameter')).toEqual(['m=2.3', 'b=0.5']);
  await page.locator('.lmr-action-plot-residual').click();
  // The selector keeps computed cells that hold something, which leaves out the typed columns. A
  // residual is the y of the table minus the fitted one, as in 3 - (2.3 + 0.5) = 0.2. The minus is
  // the typographic sign, not a hyphen.
  await expect
    .poll(() => read('.lmr-cell.lmr-non-editable:not(.lmr-empty)'))
    .toEqual(['0.2', '−0.1', '−0.4', '0.3']);
});

test('keys and the on-screen keypad type into all fields, and the engine takes what they say', async () => {
  const rules = [{ id: '1', assignment: 'a', expression: '' }];
  const page = await open([
    { latex: 'r=\\theta' },
    {
      latex: '\\operatorname{uniformdist}\\left(0,20\\right)',
      cdf: { show: true, min: '', max: '' },
    },
    { latex: '\\operatorname{boxplot}\\left(\\left[1,2,3\\right]\\right)' },
    { latex: 'y=x', clickableInfo: { enabled: true, description: '', rules } },
    { latex: 'a=5' },
  ]);
  // A field must have the focus before the keypad is opened; afterwards the keypad stays up while
  // the loop goes from field to field.
  await page.locator('[expr-id="5"] .lmr-expression-math-field').click();
  await page.locator('.lmr-show-keypad').click();
  for (const field of [
    '[data-lmr-limit="slidermax"]',
    '[data-lmr-label="domain-max"]',
    '.lmr-cdf-limits .lmr-math-field >> nth=1',
    '.lmr-boxplot-number .lmr-math-field >> nth=0',
    '.lmr-clickable-property .lmr-math-field >> nth=1',
  ]) {
    await page.locator(field).click();
    // One digit comes from the keyboard and the other from the keypad, so a field holds 12 only if
    // both ways of typing reach the same place.
    await page.keyboard.type('1');
    await page.locator('.lmr-keypad-btn[aria-label="2"]').click();
  }
  const read = () =>
    page.evaluate(() =>
      globalThis.Calc!.controller.getAllItemModels().map((item) => {
        const { formula = {} } = item as { formula?: EvaluationState };
        const { domain_max_number, cdf_evaluation, viz_values, slider_max_number } = formula;
        const rule = formula.clickableinfo_data?.[1].latex;
        // This picks the first value that is defined, so an item that has several is judged by the
        // more specific one. The domain comes last for that reason.
        return (
          rule ?? slider_max_number ?? viz_values?.axisOffset ?? cdf_evaluation ?? domain_max_number
        );
      }),
    );
  // The results follow the order of the items, not that of the clicks. The second is the share of
  // a uniform distribution on 0 to 20 that lies below 12, which is 12 / 20 = 0.6.
  await expect.poll(read).toEqual([12, 0.6, 12, 'a=12', 12]);
});

test('a graph out of sight is brought into view by its button, which then goes', async () => {
  const page = await open([{ latex: '\\operatorname{normaldist}\\left(50,1\\right)' }]);
  const button = page.locator('.lmr-suggested-zoom-view i');
  await button.click();
  await expect.poll(() => button.count()).toBe(0);
  const { left, right } = await page.evaluate(
    () => globalThis.Calc!.graphpaperBounds.mathCoordinates,
  );
  // The bell is symmetric about its mean of 50, so a view fitted to it has its middle there,
  // whatever its width.
  expect((left + right) / 2).toBeCloseTo(50);
});

test('numbers show to their end beside names that are too long for the row', async () => {
  const page = await openPage('/calculator', { viewport: { width: 700, height: 600 } });
  const name = 'v_{AnfangsgeschwindigkeitDesWagens}';
  const columns = ['x', 'y'].map((id) => ({ id, latex: `${id}_1`, values: ['1', '2', '4'] }));
  // Both numbers are long on purpose: 10^11 / 7 has endless decimals, and the fit gives (21 - 0.1
  // * 7) / 21 = 0.9666… for the slope. Without the added 0.1 it would be a plain 1.
  await setItems(page, [
    { latex: `${name}=\\frac{10^{11}}{7}` },
    {
      latex: `y_1\\sim ${name.replace('v', 'a')}x_1+0.1`,
      residualVariable: name.replace('v', 'e'),
    },
    { type: 'table', columns },
  ]);
  const rightOf = async (part: string) => {
    const box = await page.locator(part).boundingBox();
    return box!.x + box!.width;
  };
  expect(await rightOf('.lmr-evaluation-html')).toBeLessThan(await rightOf('.lmr-evaluation'));
  const parameter = '.lmr-parameter .lmr-static-math-view';
  expect(await rightOf(parameter)).toBeLessThan(await rightOf('[expr-id="2"]'));

  // Where not even the number has room it scrolls, and nothing lies on its first digit.
  await page.evaluate(() => globalThis.Calc!.updateSettings({ fontSize: 30 }));
  const box = page.locator('.lmr-evaluation');
  // A scroll width above the client width means that the content overflows its box. Polling gives
  // the new font size time to take effect before the places are measured.
  await expect.poll(() => box.evaluate((it) => it.scrollWidth - it.clientWidth)).toBeGreaterThan(9);
  const number = await page.locator('.lmr-evaluation-html').boundingBox();
  expect(await rightOf('.lmr-equals')).toBeLessThanOrEqual(number!.x);
});

test('in a narrow list, long words leave a histogram its default and all its choices', async () => {
  const page = await openPage('/calculator?lang=pt-BR', { viewport: { width: 640, height: 800 } });
  await setItems(page, [{ latex: '\\operatorname{histogram}\\left(\\left[1,2\\right]\\right)' }]);
  const row = page.locator('[expr-id="1"]');
  // The choices belong to the selected row, so it is clicked before their texts are looked for.
  await row.click();
  const getEnd = async (part: Locator) => {
    const { x, width } = (await part.boundingBox())!;
    return x + width;
  };
  const end = await getEnd(row);
  for (const text of ['= 1', 'Densidade']) {
    // The text goes along as the message, so that a failure tells which of the two sticks out past
    // the row.
    expect(await getEnd(row.getByText(text, { exact: true })), text).toBeLessThan(end);
  }
});
