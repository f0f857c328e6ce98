/** Draws one graph: first its regions, then its lines, then its points. */
import type { SketchBranch } from '#core/math/sketch-branch';
import { GraphMode } from '#core/types/graphmode';
import { HIGHLIGHTED_POINT_ALPHA, POINT_ALPHA } from '../constants';
import type { Frame } from '../frame';
import { type GraphSketch, isPointGraph } from '../graphsketch';
import type { POI } from '../poi';
import { fillBranches, groupFills } from './fills';
import { _clampedOpacity } from './opacity';
import { getPlaid } from './plaid';
import { drawPointToCtx, getSizeFactor, pickOwn } from './points';
import { strokeBranches } from './strokes';

/** How a graph answers the pointer when it can be clicked. */
interface Emphasis {
  /**
   * Handed to `fillBranches`: 1 for a graph that is left alone, 1.2 under the pointer, 1.4 when
   * pressed.
   */
  fill: number;
  /** The strength of what lies under lines and points; 0 for none. */
  glow: number;
}

export function drawSketchToCtx(sketch: GraphSketch, frame: Frame) {
  const { ctx, projection } = frame;
  const { branches } = sketch;
  if (branches.length === 0) return;
  const { globalCurveColor, disableFill } = projection.settings;
  // A sketch has one colour or a list of them; the first of a list serves branches without their
  // own.
  const color = [sketch.color].flat()[0];
  // The colour set for all graphs wins over that of the branch. A branch with a list of colours
  // gets the colour of the sketch here, and `drawPointsToCtx` picks from the list.
  const getColor = (branch: SketchBranch) =>
    globalCurveColor ?? (typeof branch.color === 'string' ? branch.color : color);
  const emphasis = getEmphasis(sketch.id, frame);
  const curves = branches.filter((branch) => !isPointGraph(branch));
  ctx.save();
  // `drawPointToCtx` relies on these two: a dot is a speck of 0.2 pixels that only a round, wide
  // line turns into a disc.
  ctx.lineJoin = 'round';
  ctx.lineCap = 'round';

  if (!disableFill) {
    // Undefined until the picture has loaded; then, as when `createPattern` gives null, the
    // regions get plain colours.
    const plaid = getPlaid(globalCurveColor ?? color);
    const pattern = plaid && ctx.createPattern(plaid, 'repeat');
    for (const group of groupFills(curves)) {
      // One colour for the whole group, that of its last branch; an empty group would fail here.
      ctx.fillStyle = pattern ?? getColor(group.at(-1)!);
      fillBranches(ctx, projection, group, emphasis.fill);
    }
  }

  strokeBranches(ctx, projection, curves, sketch.style, getColor, emphasis.glow);

  // Goes over all branches, not `curves`, because `getBranchPOI` takes the index within the
  // sketch.
  for (const [index, branch] of branches.entries()) {
    if (arePointsDrawnHere(branch, frame)) {
      const points = sketch.getBranchPOI(index);
      drawPointsToCtx(frame, points, branch, getColor(branch), emphasis.glow);
    }
  }
  ctx.restore();
}

function getEmphasis(id: string, { clickables }: Frame): Emphasis {
  // Pressed is asked first, so it wins where a graph is hovered as well.
  if (clickables?.shouldDrawPressed(id)) return { fill: 1.4, glow: 0.5 };
  if (clickables?.shouldDrawHovered(id)) return { fill: 1.2, glow: 0.3 };
  return { fill: 1, glow: 0 };
}

/** The handles of images are for the paper alone. */
function arePointsDrawnHere(
  { graphMode, showPoint, scaleFactors }: SketchBranch,
  { showMovablePoints }: Frame,
): boolean {
  if (graphMode === GraphMode.XYPOINT) return showPoint === true;
  return graphMode === GraphMode.XYPOINT_MOVABLE && !showMovablePoints && !scaleFactors;
}

function drawPointsToCtx(
  { ctx, projection, labels }: Frame,
  points: readonly POI[],
  branch: SketchBranch,
  color: string,
  glow: number,
) {
  const hasOwnColors = projection.settings.globalCurveColor === undefined;
  // Without its halo a movable point looks like any other.
  const isOpaqueCore = branch.graphMode === GraphMode.XYPOINT_MOVABLE && branch.pointOpacity === 1;
  // A list of opacities never equals 1, so it is kept and read point by point.
  const opacity = isOpaqueCore ? POINT_ALPHA : branch.pointOpacity;
  // Points whose hidden labels are open or looked at stand out.
  const hiddenLabels = branch.interactiveLabel ? labels : undefined;
  // At a glow of 0.3 a point of opacity 0.8 gets a halo 1.5 times its size with alpha 0.8 × 0.3 =
  // 0.24, then itself with 0.8.
  const drawAll = (sizeScale: number, alphaScale: number) => {
    for (const poi of points) {
      // Movable points of a table look as their rows say.
      const index = branch.movablePointInfo?.[poi.pointIdxOnBranch]?.index ?? poi.pointIdxOnBranch;
      const isOpen = hiddenLabels?.isOpenPOI(poi);
      const isHovered = hiddenLabels?.hoveredPOI?.id === poi.id;
      const alpha =
        isHovered && !isOpen
          ? HIGHLIGHTED_POINT_ALPHA
          : _clampedOpacity(pickOwn(opacity, index), POINT_ALPHA);
      drawPointToCtx(ctx, projection, poi.x, poi.y, {
        color: hasOwnColors && Array.isArray(branch.color) ? branch.color[index] : color,
        alpha: alpha * alphaScale,
        style: branch.style,
        sizeFactor: getSizeFactor(branch.pointSize, index) * sizeScale,
        isEnlarged: isOpen || isHovered,
      });
    }
  };
  // All halos come before the first point, so none covers a neighbour.
  if (glow > 0) drawAll(1.5, glow);
  drawAll(1, 1);
}
