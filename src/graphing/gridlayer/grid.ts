/** Grid lines: squares, or circles and rays around the origin. */
import { type CartesianSteps, getStepValues, type PolarSteps } from '../computestepsizes';
import type { DrawingContext } from '../drawing-context';
import type { Point, Projection } from '../projection';
import * as SvgClasses from '../svg-classes';
import { getDots } from './dots';
import type { AxisNumbers } from './numbers';
import type { PolarNumbers } from './polar-numbers';
import { GAP } from './texts';

/**
 * Strokes the grid in two passes, minor steps first and major steps on top, for square and polar
 * paper alike. drawLines sets width, colour and class for both passes, and the callbacks handed to
 * it only trace and stroke. The numbers must have been placed before, because their rectangles
 * decide where lines are interrupted. All places are rounded to the dots of the screen, which
 * getDots reads from the current transform of the context.
 */
export function drawCartesianGrid(
  ctx: DrawingContext,
  projection: Projection,
  { minorStepX, minorStepY, majorStepX, majorStepY }: CartesianSteps,
  numbers: AxisNumbers,
) {
  const drawMinor = () => drawSquares(ctx, projection, minorStepX, minorStepY, numbers);
  const drawMajor = () => drawSquares(ctx, projection, majorStepX, majorStepY, numbers);
  drawLines(ctx, projection, drawMinor, drawMajor);
}

function drawSquares(
  ctx: DrawingContext,
  projection: Projection,
  stepX: number,
  stepY: number,
  numbers: AxisNumbers,
) {
  const { settings, viewport, screen } = projection;
  const { thin, snap } = getDots(ctx);
  const { width, height } = screen;
  const isQuadrant = settings.restrictGridToFirstQuadrant;
  // In the first quadrant the upright lines stop at the x axis and the level ones begin at the y
  // axis, instead of at the borders.
  const bottom = isQuadrant ? projection.mapy(0) : height;
  const left = isQuadrant ? projection.mapx(0) : 0;
  for (const value of getStepValues(isQuadrant ? 0 : viewport.xmin, viewport.xmax, stepX)) {
    const place = snap(projection.mapx(value));
    // An axis that is shown draws the line at 0 itself. A line on the far border is left out too.
    if ((value === 0 && settings.showYAxis) || place === width) continue;
    const number = numbers.x.find(({ rect }) => rect.left < place && place < rect.right)?.rect;
    // A stroke spreads to both sides of its path, so the path lies half a line before the snapped
    // place. With 1.25 dots to a pixel, thin is 0.8 and 100.3 snaps to 100: the path at 99.6
    // covers 99.2 to 100, exactly one dot.
    const x = place - thin / 2;
    drawAround(ctx, [0, bottom], (y) => ({ x, y }), number && [number.top, number.bottom]);
  }
  for (const value of getStepValues(isQuadrant ? 0 : viewport.ymin, viewport.ymax, stepY)) {
    const place = snap(projection.mapy(value));
    if ((value === 0 && settings.showXAxis) || place === height) continue;
    const number = numbers.y.find(({ rect }) => rect.top < place && place < rect.bottom)?.rect;
    const y = place - thin / 2;
    const gap: Stretch | undefined = number && [number.left - GAP, number.right + GAP];
    drawAround(ctx, [left, width], (x) => ({ x, y }), gap);
  }
}

type Stretch = [from: number, to: number];

/** Draws a line that ends at its number. Beside it or at the border, a short rest would look like a minus sign. */
function drawAround(
  ctx: DrawingContext,
  [start, end]: Stretch,
  toPoint: (place: number) => Point,
  [gapStart, gapEnd]: Stretch = [end, end],
) {
  ctx.beginPath();
  // Without a gap the first part is the whole line and the second is empty. The limits also keep a
  // number beyond the end from lengthening the line: for a line from 0 to 100 and a gap from 105
  // to 120, the parts are 0 to 100 and 120 to 100, and the second is dropped for its negative
  // length.
  const parts = [
    [start, Math.min(gapStart, end)],
    [Math.max(gapEnd, start), end],
  ];
  for (const part of parts) {
    if (part[1] - part[0] <= GAP) continue;
    const [from, to] = part.map(toPoint);
    ctx.moveTo(from.x, from.y);
    ctx.lineTo(to.x, to.y);
  }
  ctx.stroke();
}

export function drawPolarGrid(
  ctx: DrawingContext,
  projection: Projection,
  { majorStepR, minorStepR }: PolarSteps,
  numbers: PolarNumbers,
) {
  // Rays belong to the minor pass alone, so they are stroked once and keep the minor opacity.
  const drawMinor = () => {
    drawCircles(ctx, projection, minorStepR, numbers);
    drawRays(ctx, projection);
  };
  drawLines(ctx, projection, drawMinor, () => drawCircles(ctx, projection, majorStepR, numbers));
}

function drawCircles(
  ctx: DrawingContext,
  projection: Projection,
  step: number,
  numbers: PolarNumbers,
) {
  const { viewport, mathToPixels } = projection;
  const center = toSharpPlace(ctx, projection, { x: 0, y: 0 });
  const stretch = Math.abs(mathToPixels.sy / mathToPixels.sx);
  // Begins at the last multiple of the step that is not beyond the smallest radius, but never at
  // 0: a smallest radius of 7 with step 2 gives 6, and 0 gives 2.
  const first = step * Math.max(1, Math.floor(viewport.smallestR() / step));
  for (const r of getStepValues(first, viewport.largestR(), step)) {
    const radius = projection.mapx(r) - center.x;
    const ends = [center.y - stretch * radius, center.y + stretch * radius];
    // A number at either crossing with the y axis opens the left half at both ends. For radius
    // 100, no stretch and a number 12 high that reaches 30 to the left, asin(35 / 100) is 0.358
    // and acos(1 - 6 / 100) is 0.348, so the smaller, 0.348, is the gap. The limits of 0 and 1
    // keep small circles from yielding NaN.
    const number = numbers.y.find(({ top, bottom }) => ends.some((y) => top < y && y < bottom));
    // Left of the y axis the line ends at its number, or where it has left it behind.
    const gap = number
      ? Math.min(
          Math.asin(Math.min(1, (center.x - number.left + GAP) / radius)),
          Math.acos(Math.max(0, 1 - (number.bottom - number.top) / 2 / (stretch * radius))),
        )
      : 0;
    ctx.beginPath();
    // The path is stretched to the scales of the axes, the line is not.
    ctx.save();
    ctx.translate(center.x, center.y);
    ctx.scale(1, stretch);
    // Angles run clockwise from the right, as y points down: this is the left half, from the
    // bottom over the left to the top.
    ctx.arc(0, 0, radius, Math.PI / 2 + gap, 1.5 * Math.PI - gap);
    // Without this move, arc would join the two halves by a straight line across the gap.
    ctx.moveTo(0, -radius);
    ctx.arc(0, 0, radius, -Math.PI / 2, Math.PI / 2);
    ctx.restore();
    ctx.stroke();
  }
}

function drawRays(ctx: DrawingContext, projection: Projection) {
  const { settings, viewport } = projection;
  const center = toSharpPlace(ctx, projection, { x: 0, y: 0 });
  const radius = viewport.largestR();
  // Rays are 15 degrees apart when the smallest radius is 0, otherwise 5, since they spread with
  // the distance from the origin.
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
  // Opacities stack by multiplying what shines through. For minor 0.2 and major 0.6 this gives 1 -
  // 0.4 / 0.8 = 0.5, and both lines together let 0.8 * 0.5 = 0.4 through, which is 0.6 again. It
  // needs a minor opacity below 1 and a major one that is not smaller.
  draw(1 - (1 - major) / (1 - minor), 'lmr-svg-major-gridline', drawMajor);
  ctx.restore();
}
