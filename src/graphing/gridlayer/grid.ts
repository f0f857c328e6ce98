/** Grid lines: squares, or circles and rays around the origin. */
import type { GraphSettings } from '#main/graph_settings';
import { type CartesianSteps, getStepValues, type PolarSteps } from '../computestepsizes';
import type { DrawingContext } from '../drawing-context';
import type { Point, Projection } from '../projection';
import * as SvgClasses from '../svg-classes';

const MINOR = 'lmr-svg-minor-gridline';
const MAJOR = 'lmr-svg-major-gridline';

export function drawCartesianGrid(
  ctx: DrawingContext,
  projection: Projection,
  steps: CartesianSteps,
) {
  const { settings } = projection;
  ctx.save();
  ctx.lineWidth = 1;
  startLines(ctx, settings, MINOR);
  drawSquares(ctx, projection, steps.minorStepX, steps.minorStepY);
  SvgClasses.restore(ctx);
  startLines(ctx, settings, MAJOR);
  drawSquares(ctx, projection, steps.majorStepX, steps.majorStepY);
  SvgClasses.restore(ctx);
  ctx.restore();
}

function drawSquares(ctx: DrawingContext, projection: Projection, stepX: number, stepY: number) {
  const { settings, viewport, screen } = projection;
  const { width, height } = screen;
  const isQuadrant = settings.restrictGridToFirstQuadrant;
  const bottom = isQuadrant ? projection.mapy(0) : height;
  const left = isQuadrant ? projection.mapx(0) : 0;
  for (const x of getStepValues(isQuadrant ? 0 : viewport.xmin, viewport.xmax, stepX)) {
    const pixel = Math.round(projection.mapx(x));
    if ((x === 0 && settings.showYAxis) || pixel === width) continue;
    drawLine(ctx, { x: pixel - 0.5, y: 0 }, { x: pixel - 0.5, y: bottom });
  }
  for (const y of getStepValues(isQuadrant ? 0 : viewport.ymin, viewport.ymax, stepY)) {
    const pixel = Math.round(projection.mapy(y));
    if ((y === 0 && settings.showXAxis) || pixel === height) continue;
    drawLine(ctx, { x: left, y: pixel - 0.5 }, { x: width, y: pixel - 0.5 });
  }
}

export function drawPolarGrid(
  ctx: DrawingContext,
  projection: Projection,
  { majorStepR, minorStepR }: PolarSteps,
) {
  ctx.save();
  ctx.lineWidth = 1;
  startLines(ctx, projection.settings, MINOR);
  drawCircles(ctx, projection, minorStepR);
  drawRays(ctx, projection);
  SvgClasses.restore(ctx);
  startLines(ctx, projection.settings, MAJOR);
  drawCircles(ctx, projection, majorStepR);
  SvgClasses.restore(ctx);
  ctx.restore();
}

function drawCircles(ctx: DrawingContext, projection: Projection, step: number) {
  const { viewport, mathToPixels } = projection;
  const center = toPixelCenter(projection, { x: 0, y: 0 });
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
  const center = toPixelCenter(projection, { x: 0, y: 0 });
  const radius = viewport.largestR();
  const step = viewport.smallestR() === 0 ? 15 : 5;
  for (let degrees = 0; degrees < 360; degrees += step) {
    const isCovered = degrees % 180 === 0 ? settings.showXAxis : settings.showYAxis;
    if (degrees % 90 === 0 && isCovered) continue;
    const angle = (degrees * Math.PI) / 180;
    const end = { x: radius * Math.cos(angle), y: radius * Math.sin(angle) };
    drawLine(ctx, center, toPixelCenter(projection, end));
  }
}

function toPixelCenter(projection: Projection, point: Point): Point {
  const { x, y } = projection.map_pt(point);
  return { x: Math.round(x) - 0.5, y: Math.round(y) - 0.5 };
}

/** Every line is a path of its own, so that crossings are darker. */
function drawLine(ctx: DrawingContext, from: Point, to: Point) {
  ctx.beginPath();
  ctx.moveTo(from.x, from.y);
  ctx.lineTo(to.x, to.y);
  ctx.stroke();
}

/** Major lines lie on minor ones, and both together show the opacity of the major ones. */
function startLines(ctx: DrawingContext, settings: GraphSettings, className: string) {
  const { minorAxisOpacity: minor, majorAxisOpacity: major } = settings;
  const opacity = className === MINOR ? minor : 1 - (1 - major) / (1 - minor);
  ctx.strokeStyle = `rgba(0, 0 , 0, ${opacity})`;
  SvgClasses.save(ctx, className);
}
