/** The lines of curves: solid, dashed or dotted. */
import type { Polyline, SketchBranch } from '#core/math/sketch-branch';
import { LineOpacity, LineStyle } from '#core/types/styles';
import {
  clipStrokeEdges,
  getClippingGraphType,
  getSurroundings,
  mapSegmentToCanvas,
} from '../clipping';
import { LINE_WIDTH } from '../constants';
import { fitPattern, getDashedPattern, getDottedPattern } from '../dasheddrawer';
import type { DrawingContext } from '../drawing-context';
import type { Projection } from '../projection';
import * as SvgClasses from '../svg-classes';
import { isDense, strokeInPieces } from './dense-lines';
import { _clampedOpacity } from './opacity';

/** Lines end so many pixels outside the paper, and their width farther out. */
const MARGIN = 3;

/** The soft, wider line under a graph that can be clicked and is pointed at. */
const GLOW_WIDTH = 4.5;

/** Strokes the curves of a branch in the colour of the context. */
export function strokeBranch(
  ctx: DrawingContext,
  projection: Projection,
  branch: SketchBranch,
  sketchStyle: string,
  /** The strength of the glow; 0 for none. */
  glow: number,
) {
  const { settings } = projection;
  const { lineWidth } = branch;
  const isHidden = lineWidth !== undefined && !(lineWidth > 0 && lineWidth < Infinity);
  if (isHidden) return;
  const style = getLineStyle(branch, sketchStyle);
  const isWidened = style === LineStyle.DOTTED && lineWidth !== undefined;
  const width =
    ((lineWidth ?? LINE_WIDTH) * (isWidened ? 2 : 1) * settings.graphLineWidth) / LINE_WIDTH;
  const opacity = settings.curveOpacity === 1 ? 1 : branch.lineOpacity;
  const alpha = _clampedOpacity(opacity, LineOpacity.DEFAULT);
  for (const segment of (branch.segments ?? []) as Polyline[]) {
    if (glow > 0) {
      ctx.lineWidth = width + GLOW_WIDTH;
      ctx.globalAlpha = alpha * glow;
      drawGraphStrokeToCtx(ctx, projection, branch, segment, style);
    }
    ctx.lineWidth = width;
    ctx.globalAlpha = alpha;
    drawGraphStrokeToCtx(ctx, projection, branch, segment, style);
  }
}

/** Whether the border belongs to a region shows in its line; other lines have the user's style. */
function getLineStyle({ operator = '', style }: SketchBranch, sketchStyle: string): LineStyle {
  if (['<', '>', '!='].includes(operator)) return LineStyle.DASHED;
  if (['<=', '>='].includes(operator)) return LineStyle.SOLID;
  const styles = [sketchStyle, style];
  if (styles.includes(LineStyle.DASHED)) return LineStyle.DASHED;
  return styles.includes(LineStyle.DOTTED) ? LineStyle.DOTTED : LineStyle.SOLID;
}

function drawGraphStrokeToCtx(
  ctx: DrawingContext,
  { settings, viewport, screen }: Projection,
  { graphMode, operator }: SketchBranch,
  segment: Polyline,
  style: LineStyle,
) {
  const { lineWidth } = ctx;
  const type = getClippingGraphType(graphMode, operator !== '=', settings);
  const points = clipStrokeEdges(
    mapSegmentToCanvas(segment, viewport, screen, type),
    getSurroundings(screen, MARGIN + lineWidth),
  );
  if (points.length === 0) return;
  if (style === LineStyle.SOLID && lineWidth === 1) sharpen(points);
  SvgClasses.save(ctx, 'lmr-svg-curve');
  const isHighlighted = settings.highlight === true;
  if (style === LineStyle.DASHED) {
    ctx.setLineDash([...fitPattern(getDashedPattern(lineWidth, isHighlighted), points)]);
  } else if (style === LineStyle.DOTTED) {
    const isProjectorMode = Boolean(settings.config.getProperty('projectorMode'));
    const pattern = getDottedPattern(lineWidth, isProjectorMode, isHighlighted);
    ctx.setLineDash([...fitPattern(pattern, points)]);
  }
  const length = trace(ctx, points);
  // A recorder of pictures keeps the line whole.
  if (ctx instanceof CanvasRenderingContext2D && isDense(length, screen)) {
    strokeInPieces(ctx, points);
  } else {
    ctx.stroke();
  }
  if (style !== LineStyle.SOLID) ctx.setLineDash([]);
  SvgClasses.restore(ctx);
}

/** Makes the line the path of the context, and tells its length along the axes. */
function trace(ctx: DrawingContext, points: readonly number[]): number {
  let length = 0;
  let [x, y] = points;
  ctx.beginPath();
  ctx.moveTo(x, y);
  for (let i = 2; i < points.length; i += 2) {
    length += Math.abs(points[i] - x) + Math.abs(points[i + 1] - y);
    x = points[i];
    y = points[i + 1];
    ctx.lineTo(x, y);
  }
  return length;
}

/** A single straight line along an axis is put on the middle of its pixels. */
function sharpen(points: number[]) {
  const [x1, y1, x2, y2] = points;
  if (points.length !== 4 || (x1 !== x2 && y1 !== y2)) return;
  for (const [index, value] of points.entries()) points[index] = Math.round(value - 0.5) + 0.5;
}
