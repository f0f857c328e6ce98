/** Draws the tiles that fill regions in plaid into src/assets: node tools/dev/plaid-pictures.mjs */
import { mkdirSync, writeFileSync } from 'node:fs';
import { chromium } from 'playwright';
import { chromiumFlags, findChromium } from '../chromium.mjs';

const FOLDER = 'src/assets/img/april-fools';
/**
 * The keys become the file names, such as red.png.
 */
const colors = {
  ...{ red: '#c74440', blue: '#2d70b3', green: '#388c46' },
  ...{ purple: '#6042a6', orange: '#fa7e19', black: '#000000' },
};

const browser = await chromium.launch({ executablePath: findChromium(), args: chromiumFlags });
const page = await browser.newPage();
mkdirSync(FOLDER, { recursive: true });
for (const [name, color] of Object.entries(colors)) {
  // This function runs inside the page and can't see variables of this script, so the colour is
  // handed over as an argument.
  const picture = await page.evaluate((paint) => {
    const canvas = Object.assign(document.createElement('canvas'), { width: 24, height: 24 });
    const ctx = canvas.getContext('2d');
    // Paints a column and a row, so where they cross the paint lies twice: at alpha 0.5 the
    // crossing covers 1 - 0.5 × 0.5 = 0.75.
    const stripe = (style, alpha, start, width) => {
      ctx.fillStyle = style;
      ctx.globalAlpha = alpha;
      ctx.fillRect(start, 0, width, 24);
      ctx.fillRect(0, start, 24, width);
    };
    // As wide as the tile, column and row both fill it, which gives an even ground of 1 - 0.65² ≈
    // 0.58.
    stripe(paint, 0.35, 0, 24);
    stripe(paint, 0.5, 0, 10);
    stripe('#ffffff', 0.8, 16, 2);
    return canvas.toDataURL();
  }, color);
  writeFileSync(`${FOLDER}/${name}.png`, Buffer.from(picture.split(',')[1], 'base64'));
}
await browser.close();
