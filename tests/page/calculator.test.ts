/** The built programs in a browser: the calculator's own page, and one of a host. */
import { expect, test } from 'vitest';
import { openPage, setItems } from './browser';

test('an idle calculator dispatches, draws and sends nothing', async () => {
  const page = await openPage();
  await page.locator('.lmr-expressionitem').first().click();
  await page.keyboard.type('y=sinx');
  // Gives the work caused by typing time to end, so that only idle time is counted.
  await page.waitForTimeout(1500);
  const work = await page.evaluate(async () => {
    const calls = { dispatch: 0, clearRect: 0, postMessage: 0 };
    // Puts a counting function in place of the method and passes `this` and the arguments on, so
    // the page works as before. On a prototype it also catches the canvases and workers that exist
    // already, as they look the method up there at each call.
    const count = (owner: object, name: keyof typeof calls) => {
      const methods = owner as Record<string, (...values: unknown[]) => unknown>;
      const original = methods[name];
      methods[name] = function (...values) {
        calls[name]++;
        return original.apply(this, values);
      };
    };
    count(globalThis.Calc!.controller, 'dispatch');
    count(CanvasRenderingContext2D.prototype, 'clearRect');
    count(Worker.prototype, 'postMessage');
    await new Promise((resolve) => setTimeout(resolve, 1000));
    return calls;
  });
  expect(work).toEqual({ dispatch: 0, clearRect: 0, postMessage: 0 });
});

test('the calculators of a host page share four threads', async () => {
  const page = await openPage('/host', {
    host: '<body><script src="/api/calculator.js"></script>',
  });
  const values = await page.evaluate(() => {
    const { GraphingCalculator } = globalThis.Lumaro as unknown as typeof import('#api/calculator');
    // There are more calculators than threads, so some have to share. Each evaluates a square of
    // its own, which would show a result that reached the wrong calculator.
    const results = [1, 2, 3, 4, 5, 6].map((number) => {
      const host = document.body.appendChild(document.createElement('div'));
      host.style.cssText = 'width: 400px; height: 300px';
      const calculator = GraphingCalculator(host);
      const helper = calculator.HelperExpression({ latex: `${number}^2` });
      // The promise settles at the first change of the value; later calls of `resolve` have no
      // effect.
      return new Promise((resolve) =>
        helper.observe('numericValue', () => resolve(helper.numericValue)),
      );
    });
    return Promise.all(results);
  });
  expect(values).toEqual([1, 4, 9, 16, 25, 36]);
  expect(page.workers()).toHaveLength(4);
});

test('the Tab key goes through all controls and out of the page', async () => {
  const page = await openPage();
  await setItems(page, [{ type: 'expression', latex: 'y=x^2' }]);
  // The graph can be reached by Tab only once it has this attribute.
  await page.waitForSelector('.lmr-graph-outer[tabindex="0"]');
  const names: (string | null)[] = [];
  // It goes on from the row that had the focus, and then back from there.
  for (const key of ['Tab', 'Shift+Tab']) {
    // The name is pushed after each round, so the `null` for the body, where the focus is out of
    // the page, becomes the last entry. The limit of 40 counts both directions together and ends
    // the loop if the focus never gets out. The last name is then not `null`, and the check below
    // fails.
    for (let name: string | null = ''; name !== null && names.length < 40; names.push(name)) {
      await page.keyboard.press(key);
      name = await page.evaluate(() => {
        const { activeElement, body } = document;
        return activeElement === body ? null : activeElement!.getAttribute('aria-label');
      });
    }
    expect(names.at(-1)).toBeNull();
  }
  const expected = [/^Add Item/, /^Expression 1/, /^Graph Settings/, /^Zoom Out/, /^Graph paper/];
  for (const name of expected) expect(names).toContainEqual(expect.stringMatching(name));
});

test('on a phone, notices of the page and of the calculator stand below each other', async () => {
  // The first one takes two lines.
  const viewport = { width: 280, height: 600 };
  const page = await openPage('/calculator?maintenance', { viewport });
  await setItems(page, [{ latex: 'y=x' }]);
  await page.keyboard.press('Control+o');
  await page.getByText('New Blank Graph').click();
  await page.getByText('Graph cleared').waitFor();
  const measure = async (text: string) =>
    (await page.locator('.lmr-toast', { hasText: text }).boundingBox())!;
  const first = await measure('Maintenance Mode');
  // The top of the second notice less the bottom of the first: with tops at 20 and 82 and a height
  // of 50, the gap is 12. With 0 digits, `toBeCloseTo` allows a difference below half a pixel.
  const gap = (await measure('Graph cleared')).y - first.y - first.height;
  expect(gap).toBeCloseTo(12, 0);
});
