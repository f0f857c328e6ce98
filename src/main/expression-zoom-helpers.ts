/** Finds the viewport that shows the whole of a graph, with room around it. */
import type { ViewportState } from '#core/graphing-calc/json/state';
import type { BranchBoundingBox } from '#core/math/sketch-branch';
import type { Projection } from '#graphing/projection';

/** A branch whose type does not matter has none. */
type Box = ViewportState & Partial<Pick<BranchBoundingBox, 'type' | 'binWidth'>>;

/** Nearer to an axis than so many of its own widths, a graph is shown together with the axis. */
const AXIS_DISTANCE = 1.2;
const PIXELS_PER_BIN = 80;
/** In pixels; a viewport that fits so well needs no zoom. */
const FIT_TOLERANCE = 10;

export function conditionalExpandViewport<B extends ViewportState>(box: B): B {
  const [xmin, xmax] = expandToZero(box.xmin, box.xmax);
  const [ymin, ymax] = expandToZero(box.ymin, box.ymax);
  return { ...box, xmin, xmax, ymin, ymax };
}

function expandToZero(min: number, max: number): [min: number, max: number] {
  const reach = AXIS_DISTANCE * (max - min);
  if (max < 0 && -max < reach) return [min, 0];
  if (min > 0 && min < reach) return [0, max];
  return [min, max];
}

export function padViewport(box: Box, { screen }: Projection): ViewportState {
  const isStatistical =
    box.type === 'boxplot' || box.type === 'dotplot' || box.type === 'histogram';
  const isBoxPlot = box.type === 'boxplot';
  const [left, right] = widenPoint(box.xmin, box.xmax);
  const [bottom, top] = widenPoint(box.ymin, box.ymax);
  const marginX = getHorizontalFraction(box, screen.width) * (right - left);
  const marginY = (isBoxPlot ? 3 : 0.5) * (top - bottom);
  const padded = {
    xmin: left - marginX,
    xmax: right + marginX,
    ymin: bottom - marginY,
    ymax: top + marginY,
  };
  // Bins and boxes look best with both axes in the same scale, unless that makes them tiny.
  const height = top - bottom;
  const equalHeight = ((padded.xmax - padded.xmin) * screen.height) / screen.width;
  const isEqualFine = height < equalHeight && equalHeight < (isBoxPlot ? 40 : 12) * height;
  if (!isStatistical || !isEqualFine) return padded;
  const middle = (bottom + top) / 2;
  return { ...padded, ymin: middle - equalHeight / 2, ymax: middle + equalHeight / 2 };
}

function widenPoint(min: number, max: number): [min: number, max: number] {
  return min === max ? [min - 0.5, max + 0.5] : [min, max];
}

/** The margin on each side as a part of the width. Bins are made wide enough to see. */
function getHorizontalFraction({ type, xmin, xmax, binWidth }: Box, screenWidth: number): number {
  if (type !== 'dotplot' && type !== 'histogram') return 0.5;
  const wanted = (PIXELS_PER_BIN * Math.max(1, xmax - xmin)) / (binWidth ?? 1);
  return Math.max(0.2, (0.5 * (screenWidth - wanted)) / wanted);
}

/** Absent when no branch has an extent that can be shown. */
export function getRecommendedViewportForExpression(
  boxes: readonly Box[],
  projection: Projection,
): ViewportState | undefined {
  const shown = boxes
    .map(conditionalExpandViewport)
    .filter(
      ({ xmin, xmax, ymin, ymax }) => Number.isFinite(xmax - xmin) && Number.isFinite(ymax - ymin),
    )
    .map((box) => padViewport(box, projection));
  if (shown.length === 0) return undefined;
  return {
    xmin: Math.min(...shown.map((box) => box.xmin)),
    xmax: Math.max(...shown.map((box) => box.xmax)),
    ymin: Math.min(...shown.map((box) => box.ymin)),
    ymax: Math.max(...shown.map((box) => box.ymax)),
  };
}

/** Whether the paper shows anything else than the recommended viewport. */
export function shouldExpressionZoomFit(boxes: readonly Box[], projection: Projection): boolean {
  const viewport = getRecommendedViewportForExpression(boxes, projection);
  if (!viewport) return false;
  const { width, height } = projection.screen;
  const distances = [
    projection.mapx(viewport.xmin),
    projection.mapx(viewport.xmax) - width,
    projection.mapy(viewport.ymax),
    projection.mapy(viewport.ymin) - height,
  ];
  return distances.some((distance) => Math.abs(distance) > FIT_TOLERANCE);
}
