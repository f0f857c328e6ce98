/** The two axes with their arrowheads. */
import type { DrawingContext } from '../drawing-context';
import type { ScaleAxis } from '../grapher';
import type { Point, Projection } from '../projection';
import * as SvgClasses from '../svg-classes';
import * as SvgGroups from '../svg-groups';
import { getDots } from './dots';

/** Where the lines of the axes and their ticks are sharp, and how wide they are. */
export function getAxisLines(ctx: DrawingContext, projection: Projection) {
  const { axisLineOffset, axisLineWidth } = projection.settings;
  const { thin, snap } = getDots(ctx);
  // Also returned to callers, so that ticks get the same snapping and shift as the axes
  // themselves.
  const place = (pixel: number) => snap(pixel) - axisLineOffset * thin;
  const axes: Point = { x: place(projection.mapx(0)), y: place(projection.mapy(0)) };
  return { axes, place, width: axisLineWidth * thin };
}

export function getAxisColor({ settings }: Projection): string {
  return settings.getLineColor(settings.axisOpacity);
}

export function drawAxes(ctx: DrawingContext, projection: Projection, scaleAxis?: ScaleAxis) {
  const { settings, screen } = projection;
  const { width, height } = screen;
  const { axes, width: lineWidth } = getAxisLines(ctx, projection);
  const { x, y } = axes;
  const isQuadrant = settings.restrictGridToFirstQuadrant;
  // Set before `drawAxis`, which reads it back from the context to make room for the arrowheads.
  ctx.lineWidth = lineWidth;
  if (settings.showYAxis) {
    // Pixels count downwards, so the positive end is at 0 and the line starts at the lower edge,
    // or at the origin when only the first quadrant is shown.
    const end = { x, y: isQuadrant ? y : height };
    setAxisColor(ctx, projection, scaleAxis === 'y');
    // An empty label also falls back to the general title.
    startAxis(ctx, projection, 'yaxis', settings.yAxisLabel || 'Y axis');
    drawAxis(ctx, projection, settings.yAxisArrowMode, end, { x, y: 0 });
    endAxis(ctx);
  }
  if (settings.showXAxis) {
    const start = { x: isQuadrant ? x : 0, y };
    setAxisColor(ctx, projection, scaleAxis === 'x');
    startAxis(ctx, projection, 'xaxis', settings.xAxisLabel || 'X axis');
    drawAxis(ctx, projection, settings.xAxisArrowMode, start, { x: width, y });
    endAxis(ctx);
  }
}

/** The positive end is the one at `to`. */
function drawAxis(
  ctx: DrawingContext,
  projection: Projection,
  arrowMode: Projection['settings']['xAxisArrowMode'],
  from: Point,
  to: Point,
) {
  const { settings } = projection;
  // Equal x means the y axis, whose positive direction is up: a negative angle, as y grows
  // downwards.
  const angle = from.x === to.x ? -Math.PI / 2 : 0;
  const hasEndArrow = arrowMode !== 'NONE';
  // In the first quadrant the line starts at the origin, where no arrow belongs.
  const hasStartArrow = arrowMode === 'BOTH' && !settings.restrictGridToFirstQuadrant;
  const width = ctx.lineWidth;
  /** A place on the axis, so far from the border. */
  const inside = ({ x, y }: Point, distance: number) => ({
    x: x + distance * Math.cos(angle),
    y: y + distance * Math.sin(angle),
  });
  // The line stops short of the tip, or its blunt end would show beside the point. With a width of
  // 2 on 400 pixels it ends at 396 and the tip is at 398; the outline of the head adds 1 more,
  // which still fits.
  const lineStart = hasStartArrow ? inside(from, 2 * width) : from;
  const lineEnd = hasEndArrow ? inside(to, -2 * width) : to;
  ctx.beginPath();
  ctx.moveTo(lineStart.x, lineStart.y);
  ctx.lineTo(lineEnd.x, lineEnd.y);
  ctx.stroke();
  if (hasStartArrow) drawArrowhead(ctx, projection, inside(from, width), angle + Math.PI);
  if (hasEndArrow) drawArrowhead(ctx, projection, inside(to, -width), angle);
}

function drawArrowhead(ctx: DrawingContext, projection: Projection, tip: Point, direction: number) {
  // Taken from the settings and not from the width in dots, so it is the same on every screen: 12
  // pixels for a width of 1, 16 for 2.
  const length = 8 * Math.max(projection.settings.axisLineWidth, 1.5);
  ctx.save();
  ctx.fillStyle = getAxisColor(projection);
  ctx.strokeStyle = getAxisColor(projection);
  ctx.lineJoin = 'round';
  ctx.beginPath();
  ctx.moveTo(tip.x, tip.y);
  // The two back corners lie 15 degrees to either side of the way back; at a length of 12 that is
  // 11.6 pixels behind the tip and 3.1 aside.
  for (const side of [-Math.PI / 12, Math.PI / 12]) {
    const angle = direction + Math.PI + side;
    ctx.lineTo(tip.x + length * Math.cos(angle), tip.y + length * Math.sin(angle));
  }
  ctx.closePath();
  ctx.fill();
  ctx.stroke();
  ctx.restore();
}

function setAxisColor(ctx: DrawingContext, projection: Projection, isScaled: boolean) {
  const { axisOpacity } = projection.settings;
  ctx.strokeStyle = isScaled ? `rgba(127,205,230,${axisOpacity})` : getAxisColor(projection);
}

function startAxis(ctx: DrawingContext, projection: Projection, name: string, title: string) {
  SvgGroups.save(ctx, name);
  // Comes after the group is opened, as the title is meant for that group.
  if (projection.settings.takingScreenshot) SvgGroups.setTitle(ctx, title);
  SvgClasses.save(ctx, 'lmr-svg-axis-line');
}

/**
 * Closes in the reverse order of `startAxis`: the class first, then the group around it.
 */
function endAxis(ctx: DrawingContext) {
  SvgClasses.restore(ctx);
  SvgGroups.restore(ctx);
}
