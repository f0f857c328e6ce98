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
import {
  type DashedLines,
  getDashedPattern,
  getDashScale,
  getDottedPattern,
  layPattern,
} from '../dasheddrawer';
import type { DrawingContext } from '../drawing-context';
import type { Projection } from '../projection';
import * as SvgClasses from '../svg-classes';
import { isDense, strokeInPieces } from './dense-lines';
import { _clampedOpacity } from './opacity';

/** Lines end so many pixels outside the paper, and their width farther out. */
const MARGIN = 3;

/** The soft, wider line under a graph that can be clicked and is pointed at. */
const GLOW_WIDTH = 4.5;

/** Lines that look the same, in pixels. */
interface Stroke {
  color: string;
  width: number;
  alpha: number;
  style: LineStyle;
  lines: number[][];
}

/** Strokes the curves of a graph. */
export function strokeBranches(
  ctx: DrawingContext,
  projection: Projection,
  branches: readonly SketchBranch[],
  sketchStyle: string,
  getColor: (branch: SketchBranch) => string,
  /** The strength of the glow; 0 for none. */
  glow: number,
) {
  const strokeAll = (extraWidth: number, strength: number) => {
    const strokes = branches.map((branch) => {
      const style = getLineStyle(branch, sketchStyle);
      return getStroke(projection, branch, style, getColor(branch), extraWidth);
    });
    for (const stroke of joinAlike(strokes))
      drawGraphStrokeToCtx(ctx, projection, stroke, strength);
  };
  if (glow > 0) strokeAll(GLOW_WIDTH, glow);
  strokeAll(0, 1);
}

function getStroke(
  { settings, viewport, screen }: Projection,
  { graphMode, operator, segments = [], lineWidth, lineOpacity }: SketchBranch,
  style: LineStyle,
  color: string,
  extraWidth: number,
): Stroke {
  const isWidened = style === LineStyle.DOTTED && lineWidth !== undefined;
  const ownWidth = (lineWidth ?? LINE_WIDTH) * (isWidened ? 2 : 1);
  const width = (ownWidth * settings.graphLineWidth) / LINE_WIDTH + extraWidth;
  const opacity = settings.curveOpacity === 1 ? 1 : lineOpacity;
  const alpha = _clampedOpacity(opacity, LineOpacity.DEFAULT);
  const isSeen = ownWidth > 0 && ownWidth < Infinity;
  const type = getClippingGraphType(graphMode, operator !== '=', settings);
  // A highlighted line ends where it does without: so its dashes stay where they are.
  const plainWidth = LINE_WIDTH * getDashScale(width, settings.highlight === true);
  const surroundings = getSurroundings(screen, MARGIN + plainWidth);
  const lines = (isSeen ? (segments as Polyline[]) : [])
    .map((segment) =>
      clipStrokeEdges(mapSegmentToCanvas(segment, viewport, screen, type), surroundings),
    )
    .filter(hasLength);
  return { color, width, alpha, style, lines };
}

/**
 * A negative base has single powers, with lines shorter than the digits of a canvas. Alone they would not show, but
 * beside others in a path they are dots.
 */
function hasLength(line: readonly number[]): boolean {
  return line.some((value, index) => Math.fround(value) !== Math.fround(line[index % 2]));
}

/** Lines that look the same become one path: so the halves of a circle are no darker where they meet. */
function joinAlike(strokes: readonly Stroke[]): Stroke[] {
  const joined: Stroke[] = [];
  for (const stroke of strokes) {
    if (stroke.lines.length === 0) continue;
    const last = joined.at(-1);
    if (last && isAlike(last, stroke)) last.lines.push(...stroke.lines);
    else joined.push(stroke);
  }
  return joined;
}

function isAlike(a: Stroke, b: Stroke): boolean {
  return a.color === b.color && a.width === b.width && a.alpha === b.alpha && a.style === b.style;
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
  { settings, screen }: Projection,
  { color, width, alpha, style, lines }: Stroke,
  strength: number,
) {
  SvgClasses.save(ctx, 'lmr-svg-curve');
  ctx.strokeStyle = color;
  ctx.lineWidth = width;
  ctx.globalAlpha = alpha * strength;
  if (style === LineStyle.SOLID && width === 1) lines.forEach(sharpen);
  const dashedLines = addDashes(lines, style, width, settings);
  // A recorder of pictures keeps the lines whole.
  if (ctx instanceof CanvasRenderingContext2D && isDense(lines, screen)) {
    strokeInPieces(ctx, dashedLines);
  } else {
    for (const path of dashedLines) {
      ctx.setLineDash(path.dashes);
      ctx.beginPath();
      for (const line of path.lines) trace(ctx, line);
      ctx.stroke();
    }
  }
  ctx.setLineDash([]);
  SvgClasses.restore(ctx);
}

function addDashes(
  lines: number[][],
  style: LineStyle,
  width: number,
  { config, highlight }: Projection['settings'],
): DashedLines[] {
  if (style === LineStyle.SOLID) return [{ lines, dashes: [] }];
  const isHighlighted = highlight === true;
  const pattern =
    style === LineStyle.DASHED
      ? getDashedPattern(width, isHighlighted)
      : getDottedPattern(width, Boolean(config.getProperty('projectorMode')), isHighlighted);
  return layPattern(pattern, lines);
}

function trace(ctx: DrawingContext, points: readonly number[]) {
  ctx.moveTo(points[0], points[1]);
  for (let i = 2; i < points.length; i += 2) ctx.lineTo(points[i], points[i + 1]);
}

/** A single straight line along an axis is put on the middle of its pixels. */
function sharpen(points: number[]) {
  const [x1, y1, x2, y2] = points;
  if (points.length !== 4 || (x1 !== x2 && y1 !== y2)) return;
  for (const [index, value] of points.entries()) points[index] = Math.round(value - 0.5) + 0.5;
}
