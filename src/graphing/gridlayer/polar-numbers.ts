/**
 * The numbers of the polar grid: radii along the axes, or along the nearest border when no axis is
 * in view, and angles around a circle.
 */
import { axisValue, value as numberLabel } from '#core/lib/label';
import type { Rect } from '#core/math/recttransformation';
import { getStepValues, type PolarSteps } from '../computestepsizes';
import type { DrawingContext } from '../drawing-context';
import type { Point, Projection } from '../projection';
import { getOverlap, getUnion } from '../rects';
import { StepNumber } from '../stepnumber';
import type { Viewport } from '../viewport';
import { addTextShadow, type Bands, EDGE_MARGIN, GAP, getEdgeRect, getEmptyBands } from './texts';

const GAP_BELOW_AXIS = 3;

type Side = 'left' | 'right' | 'top' | 'bottom';

/** What is written on the polar grid. */
export interface PolarNumbers {
  places: { number: StepNumber; center: Point; color: string; className: string }[];
  /** The radii on the y axis. */
  y: Rect[];
  bands: Bands;
}

/** Numbers keep clear of what is covered. */
export function placePolarStepNumbers(
  projection: Projection,
  steps: PolarSteps,
  covered: readonly Rect[],
): PolarNumbers {
  const numbers: PolarNumbers = { places: [], y: [], bands: getEmptyBands(projection) };
  // An angle held at the border can meet a radius.
  const taken = [...covered];
  /** Gives the room that the number takes. */
  const place: PlaceNumber = (number, center, color, className) => {
    const rect = number.getRectWhenCenteredAt(center);
    if (taken.every((it) => getOverlap(rect, it) === 0)) {
      numbers.places.push({ number, center, color, className });
      taken.push(rect);
    }
    return rect;
  };
  placeRadii(projection, steps, numbers, place);
  if (projection.settings.polarNumbers) placeAngles(projection, steps, place);
  return numbers;
}

type PlaceNumber = (number: StepNumber, center: Point, color: string, className: string) => Rect;

export function drawPolarStepNumbers(
  ctx: DrawingContext,
  projection: Projection,
  { places, bands }: PolarNumbers,
): Bands {
  ctx.save();
  addTextShadow(ctx, projection);
  for (const { number, center, color, className } of places) {
    ctx.fillStyle = color;
    number.drawCenteredAt(ctx, center, className);
  }
  ctx.restore();
  return bands;
}

function placeRadii(
  projection: Projection,
  steps: PolarSteps,
  { y: onYAxis, bands }: PolarNumbers,
  placeNumber: PlaceNumber,
) {
  const { settings, viewport } = projection;
  const { xmin, xmax, ymin, ymax } = viewport;
  const hasXNumbers = settings.xAxisNumbers && settings.showXAxis;
  const hasYNumbers = settings.yAxisNumbers && settings.showYAxis;
  const isOnXAxis = hasXNumbers && isBetween(0, ymin, ymax);
  const isOnYAxis = hasYNumbers && isBetween(0, xmin, xmax);
  const side =
    isOnXAxis || isOnYAxis ? undefined : chooseSide(projection, hasXNumbers, hasYNumbers);
  const originX = projection.mapx(0);
  const originY = projection.mapy(0);
  // Smaller circles are out of view. Half a step keeps one that just touches the paper.
  const first = Math.max(0, viewport.smallestR() - steps.majorStepR / 2);
  for (const r of getStepValues(first, viewport.largestR(), steps.majorStepR)) {
    const number = new StepNumber(
      axisValue(r, viewport.largestR(), steps.majorStepR),
      settings.labelSize,
    );
    const place = (wanted: Point): Rect => {
      const center = number.clampBoundsWithinRect(wanted, getEdgeRect(projection));
      return placeNumber(number, center, settings.getTextColor(), 'lmr-svg-axis-value');
    };
    const { right, top } = number.getRect();
    const places = r === 0 ? [0] : [r, -r];
    // Where both axes have numbers, 0 is not numbered: it would stand there twice.
    if (isOnYAxis && (r > 0 || !hasXNumbers)) {
      for (const y of places.filter((it) => isBetween(it, ymin, ymax))) {
        const rect = place({ x: originX - right - GAP, y: projection.mapy(y) });
        onYAxis.push(rect);
        bands.y = getUnion(bands.y, rect);
      }
    }
    if (isOnXAxis && (r > 0 || !hasYNumbers)) {
      for (const x of places.filter((it) => isBetween(it, xmin, xmax))) {
        const rect = place({ x: projection.mapx(x), y: originY - top + GAP_BELOW_AXIS });
        bands.x = getUnion(bands.x, rect);
      }
    }
    if (side) {
      for (const point of getBorderCrossings(projection, side, r)) place(projection.map_pt(point));
    }
  }
}

/** The border nearest to the origin, among those that run along an axis with numbers. */
function chooseSide(
  projection: Projection,
  hasXNumbers: boolean,
  hasYNumbers: boolean,
): Side | undefined {
  const { width, height } = projection.screen;
  const { x, y } = projection.map_pt({ x: 0, y: 0 });
  const distances = new Map<Side, number>();
  if (hasYNumbers) distances.set('left', Math.abs(x)).set('right', Math.abs(x - width));
  if (hasXNumbers) distances.set('top', Math.abs(y)).set('bottom', Math.abs(y - height));
  const [nearest] = [...distances].sort(([, a], [, b]) => a - b);
  return nearest?.[0];
}

/** Where the circle of a radius meets the border, in graph units. */
function getBorderCrossings({ viewport }: Projection, side: Side, radius: number): Point[] {
  const { xmin, xmax, ymin, ymax } = viewport;
  const border = { left: xmin, right: xmax, top: ymax, bottom: ymin }[side];
  const offset = Math.sqrt(radius ** 2 - border ** 2);
  const isBeside = side === 'left' || side === 'right';
  return [offset, -offset]
    .map((it) => (isBeside ? { x: border, y: it } : { x: it, y: border }))
    .filter((point) => isInside(viewport, point));
}

function placeAngles(projection: Projection, { majorStepR }: PolarSteps, placeNumber: PlaceNumber) {
  const { settings, viewport } = projection;
  const { labelSize, degreeMode } = settings;
  const nearest = viewport.smallestR();
  const firstCircle = Math.ceil(nearest / majorStepR);
  const lastCircle = Math.floor(viewport.largestR() / majorStepR);
  const circle = Math.ceil((firstCircle + lastCircle) / 2) * majorStepR;
  // A small paper may have no numbered circle.
  const radius = (circle || viewport.largestR() / 2) / 1.05;
  const edge = getEdgeRect(projection);
  const borders = { ...edge, top: edge.top + labelSize / 2, bottom: edge.bottom - labelSize / 2 };
  for (let degrees = 0; degrees < 360; degrees += nearest === 0 ? 30 : 15) {
    const angle = (degrees * Math.PI) / 180;
    const text = degreeMode ? `${degrees}°` : numberLabel(angle, 2 * Math.PI).string;
    const point = { x: radius * Math.cos(angle), y: radius * Math.sin(angle) };
    if (!isInside(viewport, point)) continue;

    const number = new StepNumber({ string: text, ariaString: text, value: angle }, labelSize);
    const wanted = projection.map_pt(point);
    // Beside the axes, not on them.
    if (degrees % 180 === 0) wanted.y -= labelSize;
    else if (degrees % 90 === 0) wanted.x += EDGE_MARGIN + number.getWidth() / 2;
    const center = number.clampBoundsWithinRect(wanted, borders);
    placeNumber(number, center, settings.getHangingColor(), 'lmr-svg-polar-axis-value');
  }
}

function isInside({ xmin, xmax, ymin, ymax }: Viewport, { x, y }: Point): boolean {
  return isBetween(x, xmin, xmax) && isBetween(y, ymin, ymax);
}

/** Or just outside, where rounding may have left a number of the border. */
function isBetween(value: number, min: number, max: number): boolean {
  const slack = 1e-9 * (max - min);
  return min - slack <= value && value <= max + slack;
}
