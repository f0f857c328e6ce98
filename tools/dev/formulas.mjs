/**
 * Bundles the sheet of formulas into build/dev and prints its address, to which "?size=40&editable" may
 * be added. With a size in pixels and a file name it takes a picture instead:
 * node tools/dev/formulas.mjs 40 sheet.png
 */
import { mkdirSync, writeFileSync } from 'node:fs';
import { resolve } from 'node:path';
import { pathToFileURL } from 'node:url';
import { build } from 'esbuild';
import { chromium } from 'playwright';
import { chromiumFlags, findChromium } from '../chromium.mjs';

const folder = resolve('build/dev');
const page = pathToFileURL(`${folder}/formulas.html`).href;
mkdirSync(folder, { recursive: true });
await build({
  entryPoints: ['tools/dev/formulas.ts'],
  outdir: folder,
  bundle: true,
  format: 'iife',
  loader: { '.woff2': 'dataurl' },
});
writeFileSync(
  `${folder}/formulas.html`,
  '<!doctype html><meta charset="utf-8"><link rel="stylesheet" href="formulas.css"><body><script src="formulas.js"></script>',
);
const [size, picture] = process.argv.slice(2);
if (picture) {
  const browser = await chromium.launch({ executablePath: findChromium(), args: chromiumFlags });
  const tab = await browser.newPage({ viewport: { width: 1100, height: 800 } });
  await tab.goto(`${page}?size=${size}`);
  await tab.evaluate(() => document.fonts.ready);
  await tab.screenshot({ path: picture, fullPage: true });
  await browser.close();
} else console.log(page);
