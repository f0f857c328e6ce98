/**
 * Draws the small pictures of the example graphs into server/examples. Run it after a change of an
 * example, while the calculator runs: node tools/dev/example-pictures.mjs [ADDRESS]
 */
import { readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { chromium } from 'playwright';
import { chromiumFlags, findChromium } from '../chromium.mjs';

const FOLDER = 'server/examples';
// The drawer shows them in 40 pixels, on fine screens in 80. At half the scale, lines stay thin.
const size = { width: 200, height: 200, targetPixelRatio: 0.5 };
const [address = 'http://localhost:8080'] = process.argv.slice(2);

const browser = await chromium.launch({ executablePath: findChromium(), args: chromiumFlags });
const page = await browser.newPage();
await page.goto(`${address}/calculator`);
await page.waitForFunction(() => globalThis.Calc);
for (const file of readdirSync(FOLDER).filter((name) => name.endsWith('.json'))) {
  const state = JSON.parse(readFileSync(`${FOLDER}/${file}`, 'utf8'));
  // Moving graphs are drawn as they start.
  for (const { slider } of state.expressions.list) delete slider?.isPlaying;
  const picture = await page.evaluate(
    ([graph, options]) => {
      Calc.setState(graph);
      return new Promise((resolve) => Calc.asyncScreenshot(options, resolve));
    },
    [state, size],
  );
  const bytes = Buffer.from(picture.split(',')[1], 'base64');
  writeFileSync(`${FOLDER}/${file.replace('.json', '.png')}`, bytes);
}
await browser.close();
