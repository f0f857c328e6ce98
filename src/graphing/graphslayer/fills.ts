/** Shaded regions: the sides of inequalities, polygons, areas between curves. */
import type { Polyline, SketchBranch } from '#core/math/sketch-branch';
import { GraphMode } from '#core/types/graphmode';
import {
  clipFillEdges,
  computeCartesianFill,
  computePolarFill,
  Edge,
  getClippingGraphType,
  getSurroundings,
  mapSegmentToCanvas,
} from '../clipping';
import { FILL_ALPHA, POLAR_ALPHA } from '../constants';
import type { DrawingContext } from '../drawing-context';
import type { Projection } from '../projection';
import * as SvgClasses from '../svg-classes';
import { _clampedOpacity } from './opacity';

/** Regions end so many pixels outside the paper. */
const MARGIN = 3;

const towardsMinimum = new Set(['<', '<=', '\\le', '\\leq']);
const towardsMaximum = new Set(['>', '>=', '\\ge', '\\geq']);

/**
 * The branches that are filled together. What lies around a circle is one region: the sides of its
 * borders and the fill that follows them. Filled one by one, they would show light lines where they meet.
 */
export function groupFills(branches: readonly SketchBranch[]): SketchBranch[][] {
  const groups: SketchBranch[][] = [[]];
  for (const branch of branches) {
    groups.at(-1)!.push(branch);
    const isSide = branch.graphMode === GraphMode.X || branch.graphMode === GraphMode.Y;
    if (!isSide) groups.push([]);
  }
  return groups.filter((group) => group.length > 0);
}

/**
 * Fills the regions of branches in the colour of the context. They form one path, so that places
 * where they overlap are no darker. Only the turns of a polar curve are filled one by one.
 */
export function fillBranches(
  ctx: DrawingContext,
  projection: Projection,
  branches: readonly SketchBranch[],
  emphasis: number,
) {
  const branch = branches.at(-1)!;
  const outlines = branches
    .flatMap((it) =>
      ((it.segments ?? []) as Polyline[]).flatMap((segment) =>
        getOutlines(projection, it, segment),
      ),
    )
    .filter((outline) => outline.length >= 6);
  if (outlines.length === 0) return;
  SvgClasses.save(ctx, 'lmr-svg-region');
  if (branch.graphMode === GraphMode.POLAR) {
    ctx.globalAlpha = POLAR_ALPHA;
    for (const outline of outlines) fillOutlines(ctx, [outline]);
  } else {
    ctx.globalAlpha = _clampedOpacity((branch.fillOpacity ?? Number.NaN) * emphasis, FILL_ALPHA);
    fillOutlines(ctx, outlines);
  }
  SvgClasses.restore(ctx);
}

function fillOutlines(ctx: DrawingContext, outlines: number[][]) {
  ctx.beginPath();
  for (const outline of outlines) {
    ctx.moveTo(outline[0], outline[1]);
    for (let i = 2; i < outline.length; i += 2) ctx.lineTo(outline[i], outline[i + 1]);
    ctx.closePath();
  }
  ctx.fill();
}

/** In pixels, cut off outside the paper. */
function getOutlines(
  projection: Projection,
  { graphMode, operator = '' }: SketchBranch,
  segment: Polyline,
): number[][] {
  const { settings, viewport } = projection;
  if (graphMode === GraphMode.POLYGONFILL) {
    return [toPixels(projection, segment, GraphMode.Y, Edge.ALL)];
  }
  const isTowardsMinimum = towardsMinimum.has(operator);
  if (!isTowardsMinimum && !towardsMaximum.has(operator)) return [];
  switch (graphMode) {
    case GraphMode.POLAR: {
      const radius = isTowardsMinimum ? 0 : viewport.polarDiameter();
      return computePolarFill(segment, radius, settings.degreeMode ? 180 : 2 * Math.PI).map(
        (outline) => toPixels(projection, outline, graphMode, Edge.ALL),
      );
    }
    case GraphMode.Y:
    case GraphMode.X: {
      const axis = graphMode === GraphMode.Y ? 'y' : 'x';
      const bound = viewport[`${axis}${isTowardsMinimum ? 'min' : 'max'}`];
      const edges = graphMode === GraphMode.Y ? Edge.Y : Edge.X;
      return computeCartesianFill(segment, bound).map((outline) =>
        toPixels(projection, outline, graphMode, edges),
      );
    }
    default:
      return [];
  }
}

function toPixels(
  { settings, viewport, screen }: Projection,
  outline: readonly number[],
  graphMode: GraphMode,
  edges: number,
): number[] {
  const type = getClippingGraphType(graphMode, true, settings);
  const pixels = mapSegmentToCanvas(outline, viewport, screen, type);
  const clipped = clipFillEdges(pixels, getSurroundings(screen, MARGIN), edges, false);
  return goBeyondEdge(goBeyondEdge(clipped, 0, screen.width), 1, screen.height);
}

/**
 * The right and the lower edge of a view lie half a pixel inside the paper, and the last dots of a screen may reach
 * beyond it. So an outline that runs along such an edge makes a detour outside; its other parts stay as they are.
 */
function goBeyondEdge(outline: readonly number[], axis: 0 | 1, size: number): number[] {
  const longer: number[] = [];
  const { length } = outline;
  for (let i = 0; i < length; i += 2) {
    const next = (i + 2) % length;
    longer.push(outline[i], outline[i + 1]);
    if (outline[i + axis] < size - 0.6 || outline[next + axis] < size - 0.6) continue;
    for (const point of [i, next]) {
      const across = outline[point + 1 - axis];
      longer.push(...(axis === 0 ? [size + MARGIN, across] : [across, size + MARGIN]));
    }
  }
  return longer;
}
