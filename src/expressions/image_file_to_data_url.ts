/**
 * Turns an image file into an address that holds the whole picture, small enough to live inside a
 * saved graph. Photographs lose quality, drawings and transparent pictures lose resolution.
 */

/** A target, in characters: a picture that stays longer after every step is still used. */
const maxLength = 200_000;
const maxSide = 1600;
/** Vector drawings are painted at least so large: new pictures take half the width of the graph paper. */
const minSideOfDrawings = 800;
const qualities = [0.92, 0.86, 0.8, 0.7, 0.6, 0.5, 0.4, 0.3, 0.2, 0.1];
/** A PNG that needs more than this many characters per pixel is a photograph. */
const photographDensity = 0.75;

/** Calls back once: with the address, or with true alone when the file is no image. */
export function imageFileToDataURL(
  file: Blob,
  callback: (error: true | undefined, dataURL?: string) => void,
): void {
  decode(file).then(
    (image) => callback(undefined, encode(image, file.type)),
    () => callback(true),
  );
}

/** Draws the picture upright, no larger than allowed, and small vector drawings larger than they are. */
async function decode(file: Blob): Promise<HTMLCanvasElement> {
  const image = new Image();
  image.src = URL.createObjectURL(file);
  try {
    await image.decode();
    const { naturalWidth: width, naturalHeight: height } = image;
    const side = Math.max(width, height, 1);
    const wanted = (await isScalable(file)) ? Math.max(side, minSideOfDrawings) : side;
    const scale = Math.min(wanted, maxSide) / side;
    return draw(image, width * scale, height * scale);
  } finally {
    URL.revokeObjectURL(image.src);
  }
}

/** Without a size or a view box, the shapes of a vector drawing do not grow with the place that it is given. */
async function isScalable(file: Blob): Promise<boolean> {
  if (file.type !== 'image/svg+xml') return false;
  const drawing = new DOMParser().parseFromString(await file.text(), 'image/svg+xml');
  const sizes = '[width][height]:not([width$="%"], [height$="%"])';
  return drawing.querySelector(`:root:is([viewBox], ${sizes})`) !== null;
}

function encode(canvas: HTMLCanvasElement, type: string): string {
  if (type === 'image/jpeg') return encodeJpeg(canvas);
  const png = canvas.toDataURL('image/png');
  if (png.length <= maxLength) return png;
  const density = png.length / (canvas.width * canvas.height);
  return density > photographDensity && isOpaque(canvas) ? encodeJpeg(canvas) : shrink(canvas, png);
}

function encodeJpeg(canvas: HTMLCanvasElement): string {
  let jpeg = '';
  for (const quality of qualities) {
    jpeg = canvas.toDataURL('image/jpeg', quality);
    if (jpeg.length < maxLength) break;
  }
  return jpeg;
}

function shrink(canvas: HTMLCanvasElement, fullPng: string): string {
  let { width, height } = canvas;
  let png = fullPng;
  for (let pass = 0; pass < 2 && png.length >= maxLength; pass += 1) {
    const scale = Math.sqrt(maxLength / png.length);
    width *= scale;
    height *= scale;
    png = draw(canvas, width, height).toDataURL('image/png');
  }
  return png;
}

function draw(picture: CanvasImageSource, width: number, height: number): HTMLCanvasElement {
  const canvas = document.createElement('canvas');
  canvas.width = Math.max(1, Math.round(width));
  canvas.height = Math.max(1, Math.round(height));
  getContext(canvas).drawImage(picture, 0, 0, canvas.width, canvas.height);
  return canvas;
}

function isOpaque(canvas: HTMLCanvasElement): boolean {
  const { data } = getContext(canvas).getImageData(0, 0, canvas.width, canvas.height);
  for (let alpha = 3; alpha < data.length; alpha += 4) {
    if (data[alpha] !== 255) return false;
  }
  return true;
}

function getContext(canvas: HTMLCanvasElement): CanvasRenderingContext2D {
  return canvas.getContext('2d')!;
}
