/** The numbers along the axes. Where an axis is off the paper, its numbers hang at the border. */
import { axisValue } from '#core/lib/label';
import type { Rect } from '#core/math/recttransformation';
import { type CartesianSteps, getStepValues } from '../computestepsizes';
import type { DrawingContext } from '../drawing-context';
import type { Point, Projection } from '../projection';
import { getOverlap, getUnion } from '../rects';
import { StepNumber } from '../stepnumber';
import * as SvgClasses from '../svg-classes';
import { getAxisColor, getAxisLines } from './axes';
import { addTextShadow, type Bands, getEdgeRect, getEmptyBands } from './texts';

/** Between an axis and its numbers. */
const GAP = 5;
/** Between two numbers side by side. */
const SPACE = 6;

interface AxisNumber {
  value: number;
  number: StepNumber;
}

/** Where a number stands, which may not be where it wants to stand. */
interface Place {
  number: StepNumber;
  wanted: Point;
  center: Point;
  rect: Rect;
}

export function drawCartesianStepNumbers(
  ctx: DrawingContext,
  projection: Projection,
  { majorStepX, majorStepY }: CartesianSteps,
  { hasTicks, covered }: { hasTicks: boolean; covered: readonly Rect[] },
): Bands {
  const { settings, viewport } = projection;
  const { showXAxis, showYAxis, xAxisNumbers, yAxisNumbers, labelSize } = settings;
  const isQuadrant = settings.restrictGridToFirstQuadrant;
  const hasZero = showXAxis && showYAxis && (xAxisNumbers || yAxisNumbers);
  const listNumbers = (axis: 'x' | 'y', step: number): AxisNumber[] => {
    const min = isQuadrant ? 0 : viewport[`${axis}min`];
    const max = viewport[`${axis}max`];
    return getStepValues(min, max, step)
      .map((value) => ({
        value,
        number: new StepNumber(axisValue(value, max - min, step), labelSize),
      }))
      .filter(({ number }) => !hasZero || number.getString() !== '0');
  };
  const xNumbers = showXAxis && xAxisNumbers ? listNumbers('x', majorStepX) : [];
  const yNumbers = showYAxis && yAxisNumbers ? listNumbers('y', majorStepY) : [];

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
  const place = (number: StepNumber, wanted: Point): Place => {
    const center = number.clampBoundsWithinRect(wanted, getEdgeRect(projection));
    return { number, wanted, center, rect: number.getRectWhenCenteredAt(center) };
  };
  const xPlaces = thinOut(xNumbers, projection, majorStepX).map(({ value, number }) => {
    // The digits stand on the value, not the digits with their sign.
    const x = projection.mapx(value) - number.getMinusWidth() / 2;
    return place(number, { x, y: originY - number.getRect().top + GAP });
  });
  const yPlaces = yNumbers.map(({ value, number }) => {
    const x = originX - GAP - number.getRect().right;
    return place(number, { x, y: projection.mapy(value) });
  });
  const bands = getEmptyBands(projection);
  const isFree = ({ rect }: Place) => covered.every((it) => getOverlap(rect, it) === 0);
  const taken = dropCrowded(xPlaces).filter(isFree);
  for (const number of taken) {
    drawNumber(ctx, projection, number, 'x');
    bands.x = getUnion(bands.x, number.rect);
  }
  for (const number of dropCrowded(yPlaces).filter(isFree)) {
    // With both axes off the paper, their numbers meet in a corner.
    if (taken.some(({ rect }) => getOverlap(number.rect, rect) > 0)) continue;
    drawNumber(ctx, projection, number, 'y');
    bands.y = getUnion(bands.y, number.rect);
  }
  ctx.restore();
  return bands;
}

/**
 * Leaves out all but every second, fifth or tenth of the numbers along the x axis where they would
 * touch. The same ones stay while the paper is moved.
 */
function thinOut(numbers: AxisNumber[], { mathToPixels }: Projection, step: number): AxisNumber[] {
  const widest = Math.max(0, ...numbers.map(({ number }) => number.getWidth()));
  const distance = step * mathToPixels.sx;
  const stride = [1, 2, 5].find((count) => count * distance >= widest + SPACE) ?? 10;
  return numbers.filter(({ value }) => Math.round(value / step) % stride === 0);
}

/** The first and the last number of an axis may have been moved onto the paper: they give way to the others. */
function dropCrowded(places: readonly Place[]): Place[] {
  const inner = places.slice(1, -1);
  const touches = ({ rect }: Place, { left, right, top, bottom }: Rect) =>
    getOverlap(rect, { left: left - SPACE, right: right + SPACE, top, bottom }) > 0;
  return places.filter(
    (place) => inner.includes(place) || !inner.some((other) => touches(other, place.rect)),
  );
}

/** What was moved across its axis hangs at the border. */
function drawNumber(
  ctx: DrawingContext,
  projection: Projection,
  { number, wanted, center, rect }: Place,
  axis: 'x' | 'y',
) {
  const { settings, screen } = projection;
  const across = axis === 'x' ? 'y' : 'x';
  const isHanging = center[across] !== wanted[across];
  const isShifted = center[axis] !== wanted[axis];
  const [start, end, size] =
    axis === 'x' ? [rect.top, rect.bottom, screen.height] : [rect.left, rect.right, screen.width];
  if (isHanging) {
    const isAtStart = wanted[across] < size / 2;
    coverGridLine(ctx, projection, wanted, axis, isAtStart ? 0 : start, isAtStart ? end : size);
  } else if (axis === 'y') {
    coverGridLine(ctx, projection, wanted, axis, start - settings.labelSize / 3, end + GAP);
  }
  ctx.fillStyle = isHanging ? settings.getHangingColor() : settings.getTextColor();
  const className = isShifted
    ? 'lmr-svg-axis-value lmr-svg-offcenter-axis-value'
    : 'lmr-svg-axis-value';
  number.drawCenteredAt(ctx, center, className);
}

/**
 * Takes the grid line away below and beside a number, but not the axis across it. What would be left of
 * the line looks like a minus sign.
 */
function coverGridLine(
  ctx: DrawingContext,
  projection: Projection,
  { x, y }: Point,
  axis: 'x' | 'y',
  from: number,
  to: number,
) {
  const { axes, width } = getAxisLines(ctx, projection);
  const crossing = axis === 'x' ? axes.y : axes.x;
  ctx.beginPath();
  for (const [start, end] of [
    [from, Math.min(to, crossing - width)],
    [Math.max(from, crossing + width), to],
  ]) {
    if (start >= end) continue;
    ctx.moveTo(axis === 'x' ? x : start, axis === 'x' ? start : y);
    ctx.lineTo(axis === 'x' ? x : end, axis === 'x' ? end : y);
  }
  ctx.stroke();
}

function drawTicks(
  ctx: DrawingContext,
  projection: Projection,
  xNumbers: AxisNumber[],
  yNumbers: AxisNumber[],
) {
  const { axisLineWidth, axisLineOffset } = projection.settings;
  const half = Math.round(2 * axisLineWidth) - axisLineOffset;
  const { axes, place, width } = getAxisLines(ctx, projection);
  SvgClasses.save(ctx, 'lmr-svg-tickmark');
  ctx.strokeStyle = getAxisColor(projection);
  ctx.lineWidth = width;
  ctx.beginPath();
  for (const { value } of xNumbers) {
    const x = place(projection.mapx(value));
    ctx.moveTo(x, axes.y - half);
    ctx.lineTo(x, axes.y + half);
  }
  for (const { value } of yNumbers) {
    const y = place(projection.mapy(value));
    ctx.moveTo(axes.x - half, y);
    ctx.lineTo(axes.x + half, y);
  }
  ctx.stroke();
  SvgClasses.restore(ctx);
}
