/** Grid lines: squares, or circles and rays around the origin. */
import { type CartesianSteps, getStepValues, type PolarSteps } from '../computestepsizes';
import type { DrawingContext } from '../drawing-context';
import type { Point, Projection } from '../projection';
import * as SvgClasses from '../svg-classes';
import { getDots } from './dots';

export function drawCartesianGrid(
  ctx: DrawingContext,
  projection: Projection,
  { minorStepX, minorStepY, majorStepX, majorStepY }: CartesianSteps,
) {
  const drawMinor = () => drawSquares(ctx, projection, minorStepX, minorStepY);
  const drawMajor = () => drawSquares(ctx, projection, majorStepX, majorStepY);
  drawLines(ctx, projection, drawMinor, drawMajor);
}

function drawSquares(ctx: DrawingContext, projection: Projection, stepX: number, stepY: number) {
  const { settings, viewport, screen } = projection;
  const { thin, snap } = getDots(ctx);
  const { width, height } = screen;
  const isQuadrant = settings.restrictGridToFirstQuadrant;
  const bottom = isQuadrant ? projection.mapy(0) : height;
  const left = isQuadrant ? projection.mapx(0) : 0;
  for (const x of getStepValues(isQuadrant ? 0 : viewport.xmin, viewport.xmax, stepX)) {
    const place = snap(projection.mapx(x));
    if ((x === 0 && settings.showYAxis) || place === width) continue;
    drawLine(ctx, { x: place - thin / 2, y: 0 }, { x: place - thin / 2, y: bottom });
  }
  for (const y of getStepValues(isQuadrant ? 0 : viewport.ymin, viewport.ymax, stepY)) {
    const place = snap(projection.mapy(y));
    if ((y === 0 && settings.showXAxis) || place === height) continue;
    drawLine(ctx, { x: left, y: place - thin / 2 }, { x: width, y: place - thin / 2 });
  }
}

export function drawPolarGrid(
  ctx: DrawingContext,
  projection: Projection,
  { majorStepR, minorStepR }: PolarSteps,
) {
  const drawMinor = () => {
    drawCircles(ctx, projection, minorStepR);
    drawRays(ctx, projection);
  };
  drawLines(ctx, projection, drawMinor, () => drawCircles(ctx, projection, majorStepR));
}

function drawCircles(ctx: DrawingContext, projection: Projection, step: number) {
  const { viewport, mathToPixels } = projection;
  const center = toSharpPlace(ctx, projection, { x: 0, y: 0 });
  const first = step * Math.max(1, Math.floor(viewport.smallestR() / step));
  for (const r of getStepValues(first, viewport.largestR(), step)) {
    ctx.beginPath();
    // The path is stretched to the scales of the axes, the line is not.
    ctx.save();
    ctx.translate(center.x, center.y);
    ctx.scale(1, Math.abs(mathToPixels.sy / mathToPixels.sx));
    ctx.arc(0, 0, projection.mapx(r) - center.x, 0, 2 * Math.PI);
    ctx.restore();
    ctx.stroke();
  }
}

function drawRays(ctx: DrawingContext, projection: Projection) {
  const { settings, viewport } = projection;
  const center = toSharpPlace(ctx, projection, { x: 0, y: 0 });
  const radius = viewport.largestR();
  const step = viewport.smallestR() === 0 ? 15 : 5;
  for (let degrees = 0; degrees < 360; degrees += step) {
    const isCovered = degrees % 180 === 0 ? settings.showXAxis : settings.showYAxis;
    if (degrees % 90 === 0 && isCovered) continue;
    const angle = (degrees * Math.PI) / 180;
    const end = { x: radius * Math.cos(angle), y: radius * Math.sin(angle) };
    drawLine(ctx, center, toSharpPlace(ctx, projection, end));
  }
}

function toSharpPlace(ctx: DrawingContext, projection: Projection, point: Point): Point {
  const { thin, snap } = getDots(ctx);
  const { x, y } = projection.map_pt(point);
  return { x: snap(x) - thin / 2, y: snap(y) - thin / 2 };
}

/** Every line is a path of its own, so that crossings are darker. */
function drawLine(ctx: DrawingContext, from: Point, to: Point) {
  ctx.beginPath();
  ctx.moveTo(from.x, from.y);
  ctx.lineTo(to.x, to.y);
  ctx.stroke();
}

/** Major lines lie on minor ones, and both together show the opacity of the major ones. */
function drawLines(
  ctx: DrawingContext,
  { settings }: Projection,
  drawMinor: () => void,
  drawMajor: () => void,
) {
  const { minorAxisOpacity: minor, majorAxisOpacity: major } = settings;
  const draw = (opacity: number, className: string, drawAll: () => void) => {
    ctx.strokeStyle = settings.getLineColor(opacity);
    SvgClasses.save(ctx, className);
    drawAll();
    SvgClasses.restore(ctx);
  };
  ctx.save();
  ctx.lineWidth = getDots(ctx).thin;
  draw(minor, 'lmr-svg-minor-gridline', drawMinor);
  draw(1 - (1 - major) / (1 - minor), 'lmr-svg-major-gridline', drawMajor);
  ctx.restore();
}
