/** The numbers along the axes. Where an axis is off the paper, its numbers hang at the border. */
import { axisValue } from '#core/lib/label';
import type { Rect } from '#core/math/recttransformation';
import { type CartesianSteps, getStepValues } from '../computestepsizes';
import type { DrawingContext } from '../drawing-context';
import type { Point, Projection } from '../projection';
import { StepNumber } from '../stepnumber';
import * as SvgClasses from '../svg-classes';
import { getAxisColor, getAxisLines } from './axes';
import { addTextShadow, type Bands, getEdgeRect, getEmptyBands, getUnion, overlaps } from './texts';

/** Between an axis and its numbers. */
const GAP = 5;

interface PlacedNumber {
  value: number;
  number: StepNumber;
}

export function drawCartesianStepNumbers(
  ctx: DrawingContext,
  projection: Projection,
  { majorStepX, majorStepY }: CartesianSteps,
  hasTicks: boolean,
): Bands {
  const { settings, viewport } = projection;
  const { showXAxis, showYAxis, xAxisNumbers, yAxisNumbers, labelSize } = settings;
  const isQuadrant = settings.restrictGridToFirstQuadrant;
  const hasZero = showXAxis && showYAxis && (xAxisNumbers || yAxisNumbers);
  const listNumbers = (min: number, max: number, step: number): PlacedNumber[] =>
    getStepValues(min, max, step)
      .map((value) => ({
        value,
        number: new StepNumber(axisValue(value, max - min, step), labelSize),
      }))
      .filter(({ number }) => !hasZero || number.getString() !== '0');
  const xNumbers =
    showXAxis && xAxisNumbers
      ? listNumbers(isQuadrant ? 0 : viewport.xmin, viewport.xmax, majorStepX)
      : [];
  const yNumbers =
    showYAxis && yAxisNumbers
      ? listNumbers(isQuadrant ? 0 : viewport.ymin, viewport.ymax, majorStepY)
      : [];

  ctx.save();
  if (hasTicks) drawTicks(ctx, projection, xNumbers, yNumbers);
  addTextShadow(ctx, projection);
  const originX = projection.mapx(0);
  const originY = projection.mapy(0);
  if (hasZero) {
    const zero = new StepNumber(axisValue(0, 1, 1), labelSize);
    const { right, top } = zero.getRect();
    ctx.fillStyle = settings.getTextColor();
    const center = { x: originX - right - GAP, y: originY - top + GAP };
    zero.drawCenteredAt(ctx, center, 'lmr-svg-axis-value');
  }
  const bands = getEmptyBands(projection);
  const taken: Rect[] = [];
  for (const { value, number } of xNumbers) {
    // The digits stand on the value, not the digits with their sign.
    const x = projection.mapx(value) - number.getMinusWidth() / 2;
    const center = { x, y: originY - number.getRect().top + GAP };
    const place = drawNumber(ctx, projection, number, center, 'x');
    bands.x = getUnion(bands.x, place);
    taken.push(place);
  }
  for (const { value, number } of yNumbers) {
    const wanted = { x: originX - GAP - number.getRect().right, y: projection.mapy(value) };
    const center = number.clampBoundsWithinRect(wanted, getEdgeRect(projection));
    const place = number.getRectWhenCenteredAt(center);
    // With both axes off the paper, their numbers meet in a corner.
    if (taken.some((other) => overlaps(place, other))) continue;
    bands.y = getUnion(bands.y, drawNumber(ctx, projection, number, wanted, 'y'));
  }
  ctx.restore();
  return bands;
}

/** Moves the number onto the paper, draws it and gives its place. */
function drawNumber(
  ctx: DrawingContext,
  projection: Projection,
  number: StepNumber,
  wanted: Point,
  axis: 'x' | 'y',
): Rect {
  const { settings } = projection;
  const center = number.clampBoundsWithinRect(wanted, getEdgeRect(projection));
  const across = axis === 'x' ? 'y' : 'x';
  const isHanging = center[across] !== wanted[across];
  const isShifted = center[axis] !== wanted[axis];
  if (isHanging) coverGridLine(ctx, projection, number.getRectWhenCenteredAt(center), wanted, axis);
  ctx.fillStyle = isHanging ? settings.labelHangingColor : settings.getTextColor();
  const className = isShifted
    ? 'lmr-svg-axis-value lmr-svg-offcenter-axis-value'
    : 'lmr-svg-axis-value';
  number.drawCenteredAt(ctx, center, className);
  return number.getRectWhenCenteredAt(center);
}

/**
 * Takes the grid line away below a number at the border. What would be left of it looks like a minus
 * sign.
 */
function coverGridLine(
  ctx: DrawingContext,
  { screen }: Projection,
  number: Rect,
  { x, y }: Point,
  axis: 'x' | 'y',
) {
  ctx.beginPath();
  if (axis === 'y') {
    const isLeft = x < screen.width / 2;
    ctx.moveTo(isLeft ? 0 : number.left, y);
    ctx.lineTo(isLeft ? number.right : screen.width, y);
  } else {
    const isAbove = y < screen.height / 2;
    ctx.moveTo(x, isAbove ? 0 : number.top);
    ctx.lineTo(x, isAbove ? number.bottom : screen.height);
  }
  ctx.stroke();
}

function drawTicks(
  ctx: DrawingContext,
  projection: Projection,
  xNumbers: PlacedNumber[],
  yNumbers: PlacedNumber[],
) {
  const { axisLineWidth, axisLineOffset } = projection.settings;
  const half = Math.round(2 * axisLineWidth) - axisLineOffset;
  const axes = getAxisLines(projection);
  SvgClasses.save(ctx, 'lmr-svg-tickmark');
  ctx.strokeStyle = getAxisColor(projection);
  ctx.lineWidth = axisLineWidth;
  ctx.beginPath();
  for (const { value } of xNumbers) {
    const x = Math.round(projection.mapx(value)) - axisLineOffset;
    ctx.moveTo(x, axes.y - half);
    ctx.lineTo(x, axes.y + half);
  }
  for (const { value } of yNumbers) {
    const y = Math.round(projection.mapy(value)) - axisLineOffset;
    ctx.moveTo(axes.x - half, y);
    ctx.lineTo(axes.x + half, y);
  }
  ctx.stroke();
  SvgClasses.restore(ctx);
}
