/** Draws one image of the list: at its place, turned, mirrored, hovered, pressed or selected. */
import type { ImageModel } from '#graphing-calc/models/image';
import { isItemSelected } from '#graphing-calc/models/list/visibility';
import { saveWithClass } from './drawing-context';
import type { Frame } from './frame';

const SELECTION_COLOR = '#6993C7';

type ImageFrame = Pick<Frame, 'ctx' | 'projection' | 'clickables'>;

export function drawImageToCtx(image: ImageModel, frame: ImageFrame) {
  const {
    x = [],
    y = [],
    width = [],
    height = [],
    radianAngle = [],
    opacity = [],
  } = image.formula?.dimensions ?? {};
  for (let i = 0; i < x.length; i++) {
    const place = [x[i], y[i], width[i], height[i], radianAngle[i]] as const;
    if (isCopyShown(image, i)) drawCopy(image, frame, place, opacity[i]);
  }
}

/** Where a number of it is undefined, such as the opacity, there is no picture. */
export function isCopyShown({ formula }: ImageModel, copy: number): boolean {
  return Object.values(formula?.dimensions ?? {}).every((values) => Number.isFinite(values[copy]));
}

function drawCopy(
  image: ImageModel,
  frame: ImageFrame,
  [x, y, width, height, angle]: readonly [number, number, number, number, number],
  opacity: number,
) {
  const { ctx, projection } = frame;
  saveWithClass(ctx, 'lmr-svg-image');
  ctx.globalAlpha = opacity;

  const centerX = projection.mapx(x);
  const centerY = projection.mapy(y);
  const pixelWidth = projection.mapx(width) - projection.mapx(0);
  const pixelHeight = projection.mapy(height) - projection.mapy(0);
  const mirrorX = width < 0 ? -1 : 1;
  const mirrorY = height < 0 ? -1 : 1;
  let aspect = 1;
  if (angle !== 0) {
    // Turned in a frame where both axes have the scale of x: the picture is stretched, not sheared.
    aspect = Math.abs(pixelWidth / width / (pixelHeight / height));
    ctx.translate(centerX, centerY);
    ctx.scale(1, 1 / aspect);
    ctx.rotate(angle);
    ctx.translate(-centerX, -centerY);
  }
  ctx.scale(mirrorX, mirrorY);
  const left = (centerX - pixelWidth / 2) * mirrorX;
  const top = (centerY + (pixelHeight * aspect) / 2) * mirrorY;
  const box = [left, top, Math.abs(pixelWidth), Math.abs(pixelHeight) * aspect] as const;
  drawPicture(image, frame, box);

  if (isItemSelected(image) && !projection.settings.takingScreenshot) {
    ctx.beginPath();
    ctx.rect(...box);
    // The outline turns with the picture, but keeps its width and colour.
    ctx.restore();
    ctx.save();
    ctx.strokeStyle = SELECTION_COLOR;
    ctx.lineWidth = 2;
    ctx.stroke();
  }
  ctx.restore();
}

/** With the look of a clickable image under the pointer. */
function drawPicture(
  image: ImageModel,
  { ctx, projection, clickables }: ImageFrame,
  [left, top, width, height]: readonly [number, number, number, number],
) {
  const { id, imageObj, hoveredImageObj, depressedImageObj } = image;
  let picture = imageObj;
  let shift = 0;
  if (clickables?.shouldDrawPressed(id)) {
    picture = depressedImageObj ?? imageObj;
    if (!depressedImageObj) shift = 1;
  } else if (clickables?.shouldDrawHovered(id)) {
    picture = hoveredImageObj ?? imageObj;
    if (!hoveredImageObj) ctx.globalAlpha *= 0.8;
  }
  if (!picture) return;
  const isInverted = projection.settings.config.getProperty('invertedColors');
  const drawn = isInverted ? getNegative(picture) : picture;
  ctx.drawImage(drawn, left, top + shift, width, height);
}

const negatives = new WeakMap<HTMLImageElement, HTMLCanvasElement>();

/**
 * Where the page inverts the whole paper, it turns this back into the picture. The filters of a canvas
 * could do the same, but not in every browser.
 */
function getNegative(picture: HTMLImageElement): HTMLImageElement | HTMLCanvasElement {
  const { complete, width, height } = picture;
  const known = negatives.get(picture);
  if (known || !complete || width === 0) return known ?? picture;
  const canvas = document.createElement('canvas');
  canvas.width = width;
  canvas.height = height;
  const ctx = canvas.getContext('2d', { willReadFrequently: true })!;
  ctx.drawImage(picture, 0, 0, width, height);
  const pixels = ctx.getImageData(0, 0, width, height);
  // The highest byte is the opacity.
  const colors = new Uint32Array(pixels.data.buffer);
  for (let i = 0; i < colors.length; i++) colors[i] ^= 0xffffff;
  ctx.putImageData(pixels, 0, 0);
  negatives.set(picture, canvas);
  return canvas;
}
