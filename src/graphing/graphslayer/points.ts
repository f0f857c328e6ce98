/** Single points: dots, open circles and crosses. */
import type { SketchBranch } from '#core/math/sketch-branch';
import { PointSize, PointStyle } from '#core/types/styles';
import { OFFSCREEN_RENDER_MARGIN, POINT_ALPHA } from '../constants';
import type { DrawingContext } from '../drawing-context';
import type { Point, Projection } from '../projection';
import * as SvgClasses from '../svg-classes';

export interface PointLook {
  color: string;
  alpha?: number;
  /** A `PointStyle`; anything else is a dot. */
  style?: string;
  /** Times the size that the settings give. */
  sizeFactor?: number;
  /** The label of the point is open or looked at. */
  isEnlarged?: boolean;
}

/** The place of a point in pixels, unless it is well outside the paper. */
export function mapPointToScreen(projection: Projection, x: number, y: number): Point | undefined {
  const pixel = projection.map_pt({ x, y });
  const isNear = projection.coordsAreOnscreen(pixel.x, pixel.y, OFFSCREEN_RENDER_MARGIN);
  return isNear ? { x: pixel.x - 0.5, y: pixel.y - 0.5 } : undefined;
}

/** Tells whether there was anything to draw. Joins and caps of the context must be round. */
export function drawPointToCtx(
  ctx: DrawingContext,
  projection: Projection,
  x: number,
  y: number,
  { color, alpha = POINT_ALPHA, style, sizeFactor = 1, isEnlarged }: PointLook,
): boolean {
  const place = mapPointToScreen(projection, x, y);
  if (!place || !(sizeFactor > 0 && sizeFactor < Infinity)) return false;
  const size = getDiameter(projection, isEnlarged) * sizeFactor;
  SvgClasses.save(ctx, 'lmr-svg-point');
  ctx.globalAlpha = alpha;
  ctx.strokeStyle = color;
  ctx.beginPath();
  if (style === PointStyle.CROSS) {
    traceCross(ctx, place, 0.4 * size);
    ctx.lineWidth = 0.3 * size;
  } else if (style === PointStyle.OPEN) {
    ctx.arc(place.x, place.y, 0.42 * size, 0, 2 * Math.PI);
    ctx.closePath();
    ctx.fillStyle = 'white';
    ctx.fill();
    ctx.lineWidth = 0.25 * size;
  } else {
    traceSpeck(ctx, place);
    ctx.lineWidth = size;
  }
  ctx.stroke();
  SvgClasses.restore(ctx);
  return true;
}

/** How large a point of a branch is beside one of the default size. */
export function getSizeFactor(size: SketchBranch['pointSize'], index: number): number {
  if (size === 'medium') return 1.5;
  if (size === 'large') return 2.25;
  return (pickOwn(size, index) ?? PointSize.DEFAULT) / PointSize.DEFAULT;
}

/** One value for all points of a branch, or the entry of one. */
export function pickOwn(values: number | number[] | undefined, index: number): number | undefined {
  return Array.isArray(values) ? values[index] : values;
}

function getDiameter({ settings }: Projection, isEnlarged: boolean | undefined): number {
  if (!isEnlarged) return settings.pointLineWidth;
  return settings.config.getProperty('projectorMode') ? 17 : 11;
}

function traceCross(ctx: DrawingContext, { x, y }: Point, half: number) {
  ctx.moveTo(x - half, y - half);
  ctx.lineTo(x + half, y + half);
  ctx.moveTo(x + half, y - half);
  ctx.lineTo(x - half, y + half);
}

/** So small that a round, wide line makes it a disc. */
function traceSpeck(ctx: DrawingContext, { x, y }: Point) {
  ctx.moveTo(x - 0.1, y - 0.1);
  ctx.lineTo(x - 0.1, y + 0.1);
  ctx.lineTo(x + 0.1, y + 0.1);
  ctx.lineTo(x + 0.1, y - 0.1);
}
