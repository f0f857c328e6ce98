/*
 * Feeds generated pictures to `imageFileToDataURL` and measures what comes back. `makeFile` paints
 * noise that hardly compresses, so that the limit on length is really reached, and `convert` turns
 * the callback into a promise and decodes the result to learn its size. The cases cover a picture
 * that fits, one that loses quality or resolution, a huge one, vector drawings, and a file that is
 * no image.
 */
import { expect, test } from 'vitest';
import { imageFileToDataURL } from './image_file_to_data_url';

/** A picture of noise, which no format makes small, painted by a fixed rule. */
async function makeFile(width: number, height: number, type: string, alpha = 255): Promise<Blob> {
  const canvas = document.createElement('canvas');
  Object.assign(canvas, { width, height });
  const ctx = canvas.getContext('2d')!;
  const picture = ctx.createImageData(width, height);
  let seed = 1;
  for (let at = 0; at < picture.data.length; at += 1) {
    // The same numbers come out on each run. The product stays near 10^14, below the 2^53 up to
    // which whole numbers are exact. The first seed is 48271, which gives the byte 143.
    seed = (seed * 48271) % 2147483647;
    // Each fourth byte is the alpha of a pixel and stays at 255, so that the noise is opaque.
    picture.data[at] = at % 4 === 3 ? 255 : seed % 256;
  }
  // Changes the first pixel alone: with 0, a single hole makes the whole picture count as
  // transparent.
  picture.data[3] = alpha;
  ctx.putImageData(picture, 0, 0);
  return new Promise((resolve) => canvas.toBlob((blob) => resolve(blob!), type));
}

async function convert(file: Blob) {
  // After an error there is no address, so `url` becomes an empty string, nothing is decoded and
  // the sizes stay 0.
  const [error, url = ''] = await new Promise<[true | undefined, string?]>((resolve) => {
    imageFileToDataURL(file, (...result) => resolve(result));
  });
  const image = new Image();
  image.src = url;
  if (url) await image.decode();
  const [, type] = /^data:(.*?);/.exec(url) ?? [];
  return { error, type, length: url.length, width: image.width, height: image.height };
}

test('a small picture keeps its format and size', async () => {
  const small = await convert(await makeFile(40, 30, 'image/png'));
  expect(small).toMatchObject({ error: undefined, type: 'image/png', width: 40, height: 30 });
  expect(await convert(await makeFile(40, 30, 'image/jpeg'))).toMatchObject({ type: 'image/jpeg' });
});

// Noise takes about 3 bytes a pixel, so 200,000 pixels give about 800,000 characters, or 4 per
// pixel, far above the density of a photograph. The opaque one becomes a JPEG of full size. The
// one with a hole must stay a PNG and shrinks by √(200,000 / 800,000) = 0.5, to a width of about
// 250.
test('a large photograph loses quality, a large picture with a hole loses resolution', async () => {
  const photograph = await convert(await makeFile(500, 400, 'image/png'));
  expect(photograph).toMatchObject({ type: 'image/jpeg', width: 500, height: 400 });
  const drawing = await convert(await makeFile(500, 400, 'image/png', 0));
  expect(drawing.type).toBe('image/png');
  expect(drawing.width).toBeLessThan(300);
  expect(Math.max(photograph.length, drawing.length)).toBeLessThan(200_000);
});

// The longer side sets the scale: 1600 / 4000 = 0.4, so 3000 becomes 1200. Nearly empty, the PNG
// stays short and is not shrunk further.
test('a huge picture is scaled into the allowed square', async () => {
  const canvas = document.createElement('canvas');
  Object.assign(canvas, { width: 4000, height: 3000 });
  canvas.getContext('2d')!.fillRect(0, 0, 9, 9);
  const file = await new Promise<Blob>((resolve) => canvas.toBlob((blob) => resolve(blob!)));
  expect(await convert(file)).toMatchObject({ type: 'image/png', width: 1600, height: 1200 });
});

// In the first two cases the longer side grows to 800 and the ratio of 4 to 3 gives 600. In the
// last, a width in percent gives no fixed size, so the browser's 300 by 18 is kept.
test.for([
  ['width="24" height="18"', 800, 600],
  ['viewBox="0 0 24 18"', 800, 600],
  // Its square would stay as large as it is.
  ['width="100%" height="18"', 300, 18],
] as const)(
  'a small drawing with %s is painted large where it grows',
  async ([size, ...painted]) => {
    const drawing = `<svg xmlns="http://www.w3.org/2000/svg" ${size}><path d="M0 0h9v9"/></svg>`;
    const file = new Blob([drawing], { type: 'image/svg+xml' });
    const [width, height] = painted;
    expect(await convert(file)).toMatchObject({ type: 'image/png', width, height });
  },
);

// The type claims a PNG but the bytes are text, so decoding fails. Comparing the whole list of
// arguments shows that no second one is passed.
test('a file that is no image gives an error and nothing else', async () => {
  const result = await new Promise((resolve) => {
    imageFileToDataURL(new Blob(['text'], { type: 'image/png' }), (...all) => resolve(all));
  });
  expect(result).toEqual([true]);
});
