/** The names of the axes, at their positive ends and clear of the numbers. */
import { type DrawingContext, saveWithClass } from '../drawing-context';
import { measureText } from '../measure-text';
import { keepDirection } from '../mirrored-text';
import type { Projection } from '../projection';
import { addTextShadow, type Bands } from './texts';

/** Between a label and the border that its axis runs to. */
const MARGIN = 15;

/**
 * Writes each label whose axis is shown and whose text is not empty. The bands tell how much room
 * the numbers took, so the numbers have to be drawn first. Each label is measured in the same font
 * that it is drawn in, because its place depends on its width.
 */
export function drawLabels(ctx: DrawingContext, projection: Projection, bands: Bands) {
  const { showXAxis, showYAxis, xAxisLabel, yAxisLabel } = projection.settings;
  if (showXAxis && xAxisLabel !== '') drawXLabel(ctx, projection, bands, xAxisLabel);
  if (showYAxis && yAxisLabel !== '') drawYLabel(ctx, projection, bands, yAxisLabel);
}

function drawXLabel(ctx: DrawingContext, projection: Projection, { x: band }: Bands, text: string) {
  const { labelSize } = projection.settings;
  const { width, height } = projection.screen;
  const font = getLabelFont(text, labelSize);
  const below = band.bottom + labelSize;
  startLabel(ctx, projection, font);
  const x = width - measureText(text, font) - MARGIN;
  // With height 400, size 14 and a band that ends at 395, the baseline would be at 409, so the
  // label goes above the band.
  drawText(ctx, text, x, below < height ? below : band.top - labelSize / 2);
  ctx.restore();
}

/** Names of functions and variables stand upright, longer texts read upwards. */
function drawYLabel(ctx: DrawingContext, projection: Projection, { y: band }: Bands, text: string) {
  const { labelSize } = projection.settings;
  const font = getLabelFont(text, labelSize);
  const width = measureText(text, font);
  startLabel(ctx, projection, font);
  if (isShortMathyLabel(text)) {
    const x = band.left - width > 0 ? band.left - width - 5 : band.right + width;
    drawText(ctx, text, x, MARGIN + labelSize);
  } else {
    const x = band.left - labelSize > 0 ? band.left - labelSize / 2 : band.right + labelSize;
    // The turned text runs upwards from here, so starting its own width lower lets it end at the
    // margin.
    ctx.translate(x, MARGIN + width);
    ctx.rotate(-Math.PI / 2);
    drawText(ctx, text, 0, 0);
  }
  ctx.restore();
}

/**
 * Leaves the context saved: the caller must restore it after drawing, which also undoes the turn
 * of a long y label.
 */
function startLabel(ctx: DrawingContext, projection: Projection, font: string) {
  saveWithClass(ctx, 'lmr-svg-axis-label');
  addTextShadow(ctx, projection);
  ctx.fillStyle = projection.settings.getTextColor();
  ctx.font = font;
  ctx.textAlign = 'left';
}

function drawText(ctx: DrawingContext, text: string, x: number, y: number) {
  const directed = keepDirection(text);
  ctx.strokeText(directed, x, y);
  ctx.fillText(directed, x, y);
}

function getLabelFont(text: string, labelSize: number): string {
  return isShortMathyLabel(text)
    ? `italic ${Math.round(1.4 * labelSize)}px Times`
    : `${Math.round(1.2 * labelSize)}px Arial`;
}

/** Such as y or f(x). */
export function isShortMathyLabel(text: string): boolean {
  // Every part is optional, so two letters such as "xy" and an empty text match as well, while
  // "abc" does not.
  return /^[a-z]?\(?[a-z]?\)?$/i.test(text.trim());
}
