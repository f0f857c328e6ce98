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
import { addTextShadow, type Bands, GAP, getEdgeRect, getEmptyBands } from './texts';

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

/** What is written along both axes. */
export interface AxisNumbers {
  x: Place[];
  y: Place[];
  /** The one at the origin, for both. */
  zero?: StepNumber;
  ticks: Record<'x' | 'y', AxisNumber[]>;
}

/** Numbers keep clear of what is covered. */
export function placeCartesianStepNumbers(
  projection: Projection,
  { majorStepX, majorStepY }: CartesianSteps,
  covered: readonly Rect[],
): AxisNumbers {
  const { settings, viewport } = projection;
  const { showXAxis, showYAxis, xAxisNumbers, yAxisNumbers, labelSize } = settings;
  const isQuadrant = settings.restrictGridToFirstQuadrant;
  const hasZero = showXAxis && showYAxis && (xAxisNumbers || yAxisNumbers);
  const listNumbers = (axis: 'x' | 'y', step: number): AxisNumber[] => {
    const start = viewport[`${axis}min`];
    const min = isQuadrant ? 0 : start;
    const max = viewport[`${axis}max`];
    // A quadrant counts its steps from 0, which may be off the paper.
    return getStepValues(min, max, step)
      .filter((value) => value >= start - step / 1e6)
      .map((value) => ({
        value,
        number: new StepNumber(axisValue(value, max - min, step), labelSize),
      }))
      .filter(({ number }) => !hasZero || number.getString() !== '0');
  };
  const ticks = {
    x: showXAxis && xAxisNumbers ? listNumbers('x', majorStepX) : [],
    y: showYAxis && yAxisNumbers ? listNumbers('y', majorStepY) : [],
  };

  const originX = projection.mapx(0);
  const originY = projection.mapy(0);
  const place = (number: StepNumber, wanted: Point): Place => {
    const center = number.clampBoundsWithinRect(wanted, getEdgeRect(projection));
    return { number, wanted, center, rect: number.getRectWhenCenteredAt(center) };
  };
  const xPlaces = thinOut(ticks.x, projection, majorStepX).map(({ value, number }) => {
    // The digits stand on the value, not the digits with their sign.
    const x = projection.mapx(value) - number.getMinusWidth() / 2;
    return place(number, { x, y: originY - number.getRect().top + GAP });
  });
  const yPlaces = ticks.y.map(({ value, number }) => {
    const x = originX - GAP - number.getRect().right;
    return place(number, { x, y: projection.mapy(value) });
  });
  const isFree = ({ rect }: Place, taken: readonly Rect[]) =>
    taken.every((it) => getOverlap(rect, it) === 0);
  const x = dropCrowded(xPlaces).filter((it) => isFree(it, covered));
  // With both axes off the paper, their numbers meet in a corner.
  const taken = [...covered, ...x.map(({ rect }) => rect)];
  const y = dropCrowded(yPlaces).filter((it) => isFree(it, taken));
  return { x, y, ticks, zero: hasZero ? new StepNumber(axisValue(0, 1, 1), labelSize) : undefined };
}

export function drawCartesianStepNumbers(
  ctx: DrawingContext,
  projection: Projection,
  { x, y, zero, ticks }: AxisNumbers,
): Bands {
  const { settings } = projection;
  ctx.save();
  if (!settings.showGrid) drawTicks(ctx, projection, ticks);
  addTextShadow(ctx, projection);
  if (zero) {
    const { right, top } = zero.getRect();
    ctx.fillStyle = settings.getTextColor();
    const center = { x: projection.mapx(0) - right - GAP, y: projection.mapy(0) - top + GAP };
    zero.drawCenteredAt(ctx, center, 'lmr-svg-axis-value');
  }
  const bands = getEmptyBands(projection);
  for (const place of x) {
    drawNumber(ctx, projection, place, 'x');
    bands.x = getUnion(bands.x, place.rect);
  }
  for (const place of y) {
    drawNumber(ctx, projection, place, 'y');
    bands.y = getUnion(bands.y, place.rect);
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
  { settings }: Projection,
  { number, wanted, center }: Place,
  axis: 'x' | 'y',
) {
  const across = axis === 'x' ? 'y' : 'x';
  const isHanging = center[across] !== wanted[across];
  const isShifted = center[axis] !== wanted[axis];
  ctx.fillStyle = isHanging ? settings.getHangingColor() : settings.getTextColor();
  const className = isShifted
    ? 'lmr-svg-axis-value lmr-svg-offcenter-axis-value'
    : 'lmr-svg-axis-value';
  number.drawCenteredAt(ctx, center, className);
}

function drawTicks(ctx: DrawingContext, projection: Projection, ticks: AxisNumbers['ticks']) {
  const { axisLineWidth, axisLineOffset } = projection.settings;
  const half = Math.round(2 * axisLineWidth) - axisLineOffset;
  const { axes, place, width } = getAxisLines(ctx, projection);
  SvgClasses.save(ctx, 'lmr-svg-tickmark');
  ctx.strokeStyle = getAxisColor(projection);
  ctx.lineWidth = width;
  ctx.beginPath();
  for (const { value } of ticks.x) {
    const x = place(projection.mapx(value));
    ctx.moveTo(x, axes.y - half);
    ctx.lineTo(x, axes.y + half);
  }
  for (const { value } of ticks.y) {
    const y = place(projection.mapy(value));
    ctx.moveTo(axes.x - half, y);
    ctx.lineTo(axes.x + half, y);
  }
  ctx.stroke();
  SvgClasses.restore(ctx);
}
