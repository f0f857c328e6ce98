/*
 * Runs each drawing program twice, on a real canvas and on an `SvgContext`, and compares the
 * pixels. The vector picture is serialized, loaded as an image and drawn on a second canvas, so
 * that both results can be read in the same way. The programs use a picture and a font that are
 * made here first.
 */
import { beforeAll, expect, test } from 'vitest';
import type { DrawingContext } from './drawing-context';
import { SvgContext } from './svg-context';

const SIZE = 120;

async function makePicture(): Promise<HTMLImageElement> {
  const canvas = document.createElement('canvas');
  Object.assign(canvas, { width: 12, height: 8 });
  const ctx = canvas.getContext('2d')!;
  // Red fills the left half, blue only the middle rows of the right one. The rest stays clear, so
  // a shifted, mirrored or opaque copy shows.
  ctx.fillStyle = '#c74440';
  ctx.fillRect(0, 0, 6, 8);
  ctx.fillStyle = '#2d70b3';
  ctx.fillRect(6, 2, 6, 4);
  const picture = new Image();
  picture.src = canvas.toDataURL();
  await picture.decode();
  return picture;
}

type Program = (ctx: DrawingContext, picture: HTMLImageElement) => void;

beforeAll(async () => {
  const font = await fetch(new URL('../math-editor/fonts/math-upright.woff2', import.meta.url));
  const data = btoa(String.fromCharCode(...new Uint8Array(await font.arrayBuffer())));
  const style = document.head.appendChild(document.createElement('style'));
  style.textContent = `@font-face { font-family: "Test Math"; src: url(data:font/woff2;base64,${data}) }`;
  // A declared font is loaded only when something needs it; until then a canvas would draw with
  // the fallback.
  await document.fonts.load('40px "Test Math"');
});

test.for<[what: string, draw: Program]>([
  [
    'arcs that are stretched, turned and mirrored',
    (ctx) => {
      ctx.translate(60, 60);
      for (const [angle, scale] of [
        [0.7, 0.5],
        [2, -0.8],
      ]) {
        ctx.beginPath();
        ctx.save();
        ctx.rotate(angle);
        ctx.scale(1, scale);
        ctx.rotate(0.4);
        ctx.ellipse(5, 0, 45, 25, 0.3, 0.2, 4);
        ctx.arc(0, 0, 10, 1, 5, true);
        // The path outlives the state: its points keep the turned and mirrored places, while the
        // line is stroked without the scale and stays equally wide all round.
        ctx.restore();
        ctx.lineWidth = 4;
        ctx.stroke();
      }
    },
  ],
  [
    'a whole circle, and lines with every kind of dash, cap and join',
    (ctx) => {
      ctx.beginPath();
      ctx.arc(60, 60, 40, 0, 2 * Math.PI);
      ctx.fillStyle = 'rgba(45, 112 , 179, 0.5)';
      ctx.fill();
      ctx.lineWidth = 8;
      ctx.lineJoin = 'round';
      ctx.lineCap = 'round';
      ctx.strokeStyle = '#388c46';
      ctx.setLineDash([10, 12]);
      ctx.beginPath();
      // On an empty path the first `lineTo` only sets the start.
      ctx.lineTo(10, 100);
      ctx.lineTo(60, 20);
      ctx.lineTo(110, 100);
      ctx.stroke();
    },
  ],
  [
    'states that come back, and values that are impossible',
    (ctx) => {
      ctx.globalAlpha = 0.5;
      ctx.lineWidth = 6;
      ctx.save();
      ctx.globalAlpha = 0.9;
      ctx.scale(2, 2);
      ctx.fillRect(5, 5, 20, 20);
      ctx.restore();
      // Neither value is taken, so the restored 0.5 and 6 still hold. The point with NaN is
      // skipped too, which leaves one line from 10, 70 to 110, 110.
      ctx.globalAlpha = -3;
      ctx.lineWidth = 0;
      ctx.beginPath();
      ctx.moveTo(10, 70);
      ctx.lineTo(Number.NaN, 0);
      ctx.lineTo(110, 110);
      ctx.stroke();
      ctx.fillRect(70, 10, 40, 40);
    },
  ],
  [
    'pictures, and regions filled with them',
    (ctx, picture) => {
      ctx.fillStyle = ctx.createPattern(picture, 'repeat')!;
      ctx.beginPath();
      ctx.rect(10, 10, 100, 40);
      ctx.fill();
      ctx.globalAlpha = 0.6;
      ctx.rotate(0.2);
      ctx.drawImage(picture, 40, 50, 60, 40);
    },
  ],
  [
    'texts with their blanks, in the middle or at the end',
    (ctx) => {
      ctx.font = 'italic 20px Times';
      // Blanks at the start, in a row and from the line break all have to survive, though SVG
      // collapses them by default.
      ctx.fillText('  a  b\n', 5, 30);
      ctx.textAlign = 'center';
      ctx.font = '18px Arial';
      ctx.fillText('<&> "1"', 60, 60);
      ctx.textAlign = 'right';
      ctx.strokeText('end', 110, 100);
    },
  ],
  [
    "texts in the page's own fonts",
    (ctx) => {
      ctx.font = 'normal 40px "Test Math", "Times New Roman"';
      ctx.fillText('π√∫', 5, 60);
    },
  ],
])('a vector picture shows %s as a canvas does', async ([, draw]) => {
  const picture = await makePicture();
  const contexts = [0, 1].map(() => {
    const canvas = document.createElement('canvas');
    Object.assign(canvas, { width: SIZE, height: SIZE });
    return canvas.getContext('2d')!;
  });
  draw(contexts[0], picture);
  const svg = new SvgContext(SIZE, SIZE);
  draw(svg, picture);
  const image = new Image();
  // Without the encoding, the # of a colour would end the address.
  image.src = `data:image/svg+xml,${encodeURIComponent(svg.getSerializedSvg())}`;
  await image.decode();
  contexts[1].drawImage(image, 0, 0);
  const [a, b] = contexts.map((ctx) => ctx.getImageData(0, 0, SIZE, SIZE).data);
  let inked = 0;
  let different = 0;
  for (let i = 0; i < a.length; i += 4) {
    if (a[i + 3] > 100) inked += 1;
    // Channels are weighted by alpha, so the colour of clear pixels doesn't matter. Between opaque
    // pixels, a channel has to differ by more than 80 of 255; the fourth value tells black from
    // clear.
    if ([0, 1, 2, 3].some((k) => Math.abs(a[i + k] * a[i + 3] - b[i + k] * b[i + 3]) > 80 * 255)) {
      different += 1;
    }
  }
  // An almost empty drawing would prove little. With 1000 inked pixels, fewer than 40 may differ.
  expect(inked).toBeGreaterThan(100);
  // Edges are smoothed in two ways.
  expect(different).toBeLessThan(inked / 25);
});
