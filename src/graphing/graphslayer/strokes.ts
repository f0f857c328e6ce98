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

/** In pixels. The halves of a circle differ a little in length, and so do their patterns. */
const SAME_DASH = 0.001;

/** The soft, wider line under a graph that can be clicked and is pointed at. */
const GLOW_WIDTH = 4.5;

/** Lines that look the same, in pixels. */
interface Stroke {
  color: string;
  width: number;
  alpha: number;
  /** So many pixels drawn, so many left out, and so on; none for solid lines. */
  dashes: readonly number[];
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
    const strokes = branches.flatMap((branch) => {
      const color = getColor(branch);
      const style = getLineStyle(branch, sketchStyle);
      return getStrokes(projection, branch, style, color, extraWidth);
    });
    for (const stroke of joinAlike(strokes)) drawStroke(ctx, projection, stroke, strength);
  };
  if (glow > 0) strokeAll(GLOW_WIDTH, glow);
  strokeAll(0, 1);
}

/** One for each segment that is seen. */
function getStrokes(
  { settings, viewport, screen }: Projection,
  { graphMode, operator, segments = [], lineWidth, lineOpacity }: SketchBranch,
  style: LineStyle,
  color: string,
  extraWidth: number,
): Stroke[] {
  const isHidden = lineWidth !== undefined && !(lineWidth > 0 && lineWidth < Infinity);
  if (isHidden) return [];
  const isWidened = style === LineStyle.DOTTED && lineWidth !== undefined;
  const ownWidth = (lineWidth ?? LINE_WIDTH) * (isWidened ? 2 : 1);
  const width = (ownWidth * settings.graphLineWidth) / LINE_WIDTH + extraWidth;
  const opacity = settings.curveOpacity === 1 ? 1 : lineOpacity;
  const alpha = _clampedOpacity(opacity, LineOpacity.DEFAULT);
  const type = getClippingGraphType(graphMode, operator !== '=', settings);
  const surroundings = getSurroundings(screen, MARGIN + width);
  return (segments as Polyline[]).flatMap((segment) => {
    const points = mapSegmentToCanvas(segment, viewport, screen, type);
    const line = clipStrokeEdges(points, surroundings);
    if (line.length === 0) return [];
    if (style === LineStyle.SOLID && width === 1) sharpen(line);
    const isWhole = line.length === points.length;
    const dashes = getDashes(style, width, settings, line, isWhole);
    return { color, width, alpha, dashes, lines: [line] };
  });
}

/** Lines that look the same become one path, so that they are no darker where they meet, as the halves of a circle do. */
function joinAlike(strokes: readonly Stroke[]): Stroke[] {
  const joined: Stroke[] = [];
  for (const stroke of strokes) {
    const last = joined.at(-1);
    if (last && isAlike(last, stroke)) last.lines.push(...stroke.lines);
    else joined.push(stroke);
  }
  return joined;
}

function isAlike(a: Stroke, b: Stroke): boolean {
  return (
    a.color === b.color &&
    a.width === b.width &&
    a.alpha === b.alpha &&
    a.dashes.length === b.dashes.length &&
    a.dashes.every((dash, index) => Math.abs(dash - b.dashes[index]) < SAME_DASH)
  );
}

/** Whether the border belongs to a region shows in its line; other lines have the user's style. */
function getLineStyle({ operator = '', style }: SketchBranch, sketchStyle: string): LineStyle {
  if (['<', '>', '!='].includes(operator)) return LineStyle.DASHED;
  if (['<=', '>='].includes(operator)) return LineStyle.SOLID;
  const styles = [sketchStyle, style];
  if (styles.includes(LineStyle.DASHED)) return LineStyle.DASHED;
  return styles.includes(LineStyle.DOTTED) ? LineStyle.DOTTED : LineStyle.SOLID;
}

function getDashes(
  style: LineStyle,
  width: number,
  { config, highlight }: Projection['settings'],
  line: readonly number[],
  isWhole: boolean,
): number[] {
  if (style === LineStyle.SOLID) return [];
  const isHighlighted = highlight === true;
  const pattern =
    style === LineStyle.DASHED
      ? getDashedPattern(width, isHighlighted)
      : getDottedPattern(width, Boolean(config.getProperty('projectorMode')), isHighlighted);
  const [drawn, skipped] = fitPattern(pattern, line, isWhole);
  // A line begins in the middle of a dash, so that it goes on evenly where another one begins.
  return [drawn / 2, skipped, drawn / 2, 0];
}

function drawStroke(
  ctx: DrawingContext,
  { screen }: Projection,
  { color, width, alpha, dashes, lines }: Stroke,
  strength: number,
) {
  SvgClasses.save(ctx, 'lmr-svg-curve');
  ctx.strokeStyle = color;
  ctx.lineWidth = width;
  ctx.globalAlpha = alpha * strength;
  ctx.setLineDash([...dashes]);
  ctx.beginPath();
  const length = lines.reduce((sum, line) => sum + trace(ctx, line), 0);
  // A recorder of pictures keeps the lines whole.
  if (ctx instanceof CanvasRenderingContext2D && isDense(length, screen)) {
    strokeInPieces(ctx, lines);
  } else {
    ctx.stroke();
  }
  ctx.setLineDash([]);
  SvgClasses.restore(ctx);
}

/** Adds the line to the path of the context, and tells its length along the axes. */
function trace(ctx: DrawingContext, points: readonly number[]): number {
  let length = 0;
  let [x, y] = points;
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
