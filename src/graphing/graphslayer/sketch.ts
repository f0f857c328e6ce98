/** Draws one graph: first its regions, then its lines, then its points. */
import type { PointPairs, SketchBranch } from '#core/math/sketch-branch';
import { GraphMode } from '#core/types/graphmode';
import { HIGHLIGHTED_POINT_ALPHA, POINT_ALPHA } from '../constants';
import type { Frame } from '../frame';
import { type GraphSketch, isPointGraph } from '../graphsketch';
import type { POILabelsLayer } from '../poilabelslayer';
import { fillBranch } from './fills';
import { _clampedOpacity } from './opacity';
import { getPlaid } from './plaid';
import { drawPointToCtx, getSizeFactor, pickOwn } from './points';
import { strokeBranch } from './strokes';

/** How a graph answers the pointer when it can be clicked. */
interface Emphasis {
  fill: number;
  /** The strength of what lies under lines and points; 0 for none. */
  glow: number;
}

export function drawSketchToCtx(sketch: GraphSketch, frame: Frame) {
  const { ctx, projection } = frame;
  const { branches } = sketch;
  if (branches.length === 0) return;
  const { globalCurveColor, disableFill } = projection.settings;
  const color = [sketch.color].flat()[0];
  const getColor = (branch: SketchBranch) =>
    globalCurveColor ?? (typeof branch.color === 'string' ? branch.color : color);
  const emphasis = getEmphasis(sketch.id, frame);
  const curves = branches.filter((branch) => !isPointGraph(branch));
  ctx.save();
  ctx.lineJoin = 'round';
  ctx.lineCap = 'round';

  if (!disableFill) {
    const plaid = getPlaid(globalCurveColor ?? color);
    const pattern = plaid && ctx.createPattern(plaid, 'repeat');
    for (const branch of curves) {
      ctx.fillStyle = pattern ?? getColor(branch);
      fillBranch(ctx, projection, branch, emphasis.fill);
    }
  }

  for (const branch of curves) {
    ctx.strokeStyle = getColor(branch);
    strokeBranch(ctx, projection, branch, sketch.style, emphasis.glow);
  }

  for (const branch of branches) {
    if (arePointsDrawnHere(branch, frame)) {
      drawPointsToCtx(frame, sketch, branch, getColor(branch), emphasis.glow);
    }
  }
  ctx.restore();
}

function getEmphasis(id: string, { clickables }: Frame): Emphasis {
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
  sketch: GraphSketch,
  branch: SketchBranch,
  color: string,
  glow: number,
) {
  const looks = branch.interactiveLabel && labels ? getLabelStates(sketch, labels) : [];
  const hasOwnColors = projection.settings.globalCurveColor === undefined;
  // Without its halo a movable point looks like any other.
  const isOpaqueCore = branch.graphMode === GraphMode.XYPOINT_MOVABLE && branch.pointOpacity === 1;
  const opacity = isOpaqueCore ? POINT_ALPHA : branch.pointOpacity;
  const numbers = getNumbers(branch);
  const drawAll = (sizeScale: number, alphaScale: number) => {
    for (const segment of (branch.segments ?? []) as PointPairs[]) {
      for (const [place, [x, y]] of segment.entries()) {
        const index = numbers[place] ?? place;
        const state = looks[index];
        const alpha = state?.isPreview
          ? HIGHLIGHTED_POINT_ALPHA
          : _clampedOpacity(pickOwn(opacity, index), POINT_ALPHA);
        drawPointToCtx(ctx, projection, x, y, {
          color: hasOwnColors && Array.isArray(branch.color) ? branch.color[index] : color,
          alpha: alpha * alphaScale,
          style: branch.style,
          sizeFactor: getSizeFactor(branch.pointSize, index) * sizeScale,
          isEnlarged: state?.isEnlarged,
        });
      }
    }
  };
  if (glow > 0) drawAll(1.5, glow);
  drawAll(1, 1);
}

/** Where the drawn points stand in the list: those without a place are not drawn, but count. */
function getNumbers({ poi }: SketchBranch): number[] {
  const { x, y } = poi?.defined ?? { x: [], y: [] };
  return [...x.keys()].filter((index) => !Number.isNaN(x[index]) && !Number.isNaN(y[index]));
}

/** Points whose hidden labels are open or looked at stand out. */
function getLabelStates(sketch: GraphSketch, labels: POILabelsLayer) {
  const hoveredPOI = labels.hoveredPOI;
  return sketch.labels.map((label) => {
    const isOpen = labels.isOpenPOI(label);
    const isHovered = label === hoveredPOI;
    return { isEnlarged: isOpen || isHovered, isPreview: isHovered && !isOpen };
  });
}
