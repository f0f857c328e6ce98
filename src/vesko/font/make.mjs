/** Draws the braille font: every character of Braille ASCII, in either case, as its six-dot cell. */
import { writeFileSync } from 'node:fs';
import opentype from 'opentype.js';
import wawoff2 from 'wawoff2';

/** The characters in the order of their dots. */
const brailleAscii = ' A1B\'K2L@CIF/MSP"E3H9O6R^DJG>NTQ,*5<-U8V.%[$+X!&;:4\\0Z7(_?W]#Y)=';
const [cellWidth, pitch, radius] = [660, 270, 82];
/** How far the handles of a curve reach that is a quarter of a circle. */
const handle = radius * 0.5523;

function drawDot(path, x, y) {
  path.moveTo(x + radius, y);
  path.curveTo(x + radius, y + handle, x + handle, y + radius, x, y + radius);
  path.curveTo(x - handle, y + radius, x - radius, y + handle, x - radius, y);
  path.curveTo(x - radius, y - handle, x - handle, y - radius, x, y - radius);
  path.curveTo(x + handle, y - radius, x + radius, y - handle, x + radius, y);
  path.close();
}

function drawCell(character, dots) {
  const path = new opentype.Path();
  for (let dot = 0; dot < 6; dot++) {
    if (!(dots & (1 << dot))) continue;
    const x = cellWidth / 2 + (dot < 3 ? -pitch / 2 : pitch / 2);
    drawDot(path, x, 90 + (2 - (dot % 3)) * pitch);
  }
  const code = character.charCodeAt(0);
  const unicodes = code >= 64 && code < 95 ? [code, code + 32] : [code];
  const name = `cell${dots}`;
  return new opentype.Glyph({ name, unicode: code, unicodes, advanceWidth: cellWidth, path });
}

const notdef = { name: '.notdef', advanceWidth: cellWidth, path: new opentype.Path() };
const font = new opentype.Font({
  familyName: 'Vesko',
  styleName: 'Regular',
  unitsPerEm: 1000,
  ascender: 800,
  descender: -200,
  glyphs: [new opentype.Glyph(notdef), ...Array.from(brailleAscii, drawCell)],
});
const woff2 = await wawoff2.compress(new Uint8Array(font.toArrayBuffer()));
writeFileSync(new URL('Vesko.woff2', import.meta.url), woff2);
