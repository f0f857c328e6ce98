/** The numbers along the axes. Where an axis is off the paper, its numbers hang at the border. */
import { value as numberLabel } from '#core/lib/label';
import type { Rect } from '#core/math/recttransformation';
import { type CartesianSteps, getStepValues } from '../computestepsizes';
import type { DrawingContext } from '../drawing-context';
import type { Point, Projection } from '../projection';
import { StepNumber } from '../stepnumber';
import * as SvgClasses from '../svg-classes';
import { getAxisColor, getAxisLines } from './axes';
import { addTextShadow, type Bands, getEdgeRect, getEmptyBands, getUnion } from './texts';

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
        number: new StepNumber(numberLabel(value, max - min), labelSize),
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
    const zero = new StepNumber(numberLabel(0, 1), labelSize);
    const { right, top } = zero.getRect();
    ctx.fillStyle = settings.getTextColor();
    const center = { x: originX - right - GAP, y: originY - top + GAP };
    zero.drawCenteredAt(ctx, center, 'lmr-svg-axis-value');
  }
  const bands = getEmptyBands(projection);
  for (const { value, number } of xNumbers) {
    // The digits stand on the value, not the digits with their sign.
    const x = projection.mapx(value) - number.getMinusWidth() / 2;
    const center = { x, y: originY - number.getRect().top + GAP };
    bands.x = getUnion(bands.x, drawNumber(ctx, projection, number, center, 'x'));
  }
  for (const { value, number } of yNumbers) {
    const center = { x: originX - GAP - number.getRect().right, y: projection.mapy(value) };
    bands.y = getUnion(bands.y, drawNumber(ctx, projection, number, center, 'y'));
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
  ctx.fillStyle = isHanging ? settings.labelHangingColor : settings.getTextColor();
  const className = isShifted
    ? 'lmr-svg-axis-value lmr-svg-offcenter-axis-value'
    : 'lmr-svg-axis-value';
  number.drawCenteredAt(ctx, center, className);
  return number.getRectWhenCenteredAt(center);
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
