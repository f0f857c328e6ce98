/**
 * What lies under a place of the graph paper. This one test decides what every hover, tap and drag
 * means.
 *
 * Labels come first, then points that can be moved, points of interest, plotted points, and last
 * curves and images. Among these the higher one wins, and between equals the nearer one.
 */
import * as Expression from '#graphing-calc/models/expression';
import * as Image from '#graphing-calc/models/image';
import { isItemSecret } from '#graphing-calc/models/list/visibility';
import { isCopyShown } from '../draw-image-to-ctx';
import type { Grapher } from '../grapher';
import type { POI } from '../poi';
import { getDistance, type Point } from '../projection';
import type { BranchInfo } from '../trace-info';
import { findClosestBranch } from './branch-distance';

/** `clickableId` names the item whose rules a click on the feature runs. */
export type GraphFeature = { clickableId?: string } & (
  | InteractiveLabel
  | { type: 'movable-point'; poi: POI }
  | { type: 'poi'; poi: POI }
  | SketchFeature
  | { type: 'image'; model: Image.ImageModel }
);

/** What a press on a label does: edit it, or drag the hidden point that it belongs to. */
export type InteractiveLabel =
  | { type: 'editable-label' }
  /** With the point in graph units, and the id of its statement. */
  | { type: 'draggable-label'; label: Point & { id: string } };

export interface SketchFeature extends BranchInfo {
  type: 'sketch-branch';
}

/** The tolerance is in pixels. */
export function getFeatureUnderPoint(
  grapher: Grapher,
  screenPt: Point,
  tolerance: number,
): GraphFeature | undefined {
  if (grapher.scaleAxis) return undefined;
  const label = grapher.poiLabelsLayer.getInteractiveLabelUnderPoint(screenPt);
  if (label) return label;

  const { levels, best } = findHighestGraph(grapher, screenPt, tolerance);
  const isInReach = (poi: POI) => {
    const level = levels.get(poi.sketch?.id ?? '');
    return level !== undefined && (!best || level <= best.level);
  };
  const points = listPointsNear(grapher, screenPt, tolerance);
  const poi =
    points.find((it) => it.isMovable()) ??
    points.find((it) => !it.isAttachedToPlottedPoint()) ??
    points.find(isInReach);
  if (!poi) return best?.feature;
  if (poi.isMovable()) return { type: 'movable-point', poi };
  const model = grapher.controller.getItemModel(poi.sketch?.id ?? '');
  const isPlotted = poi.isAttachedToPlottedPoint() && model?.type === 'expression';
  return { type: 'poi', poi, clickableId: isPlotted ? getClickableId(model) : undefined };
}

function getClickableId(model: Expression.ExpressionModel): string | undefined {
  return Expression.isClickableObject(model) ? model.id : undefined;
}

/** The nearest first. */
function listPointsNear(grapher: Grapher, screenPt: Point, tolerance: number): POI[] {
  const projection = grapher.getProjection();
  return grapher.poiDotsLayer.savedPOI
    .filter((poi) => !poi.bareLabel)
    .map((poi) => ({ poi, distance: getDistance(projection.map_pt(poi), screenPt) }))
    .filter(({ poi, distance }) => distance < Math.max(tolerance, getClickableRadius(grapher, poi)))
    .sort((a, b) => a.distance - b.distance)
    .map(({ poi }) => poi);
}

/** A point that reacts to clicks does so up to its edge. */
function getClickableRadius({ controller, settings }: Grapher, poi: POI): number {
  const item = controller.getItemModel(poi.sketch?.id ?? '');
  if (item?.type !== 'expression' || !poi.isAttachedToPlottedPoint()) return 0;
  return getClickableId(item) === undefined
    ? 0
    : (poi.getSizeFactor() * settings.pointLineWidth) / 2;
}

interface Candidate {
  feature: GraphFeature;
  level: number;
  distance: number;
}

/**
 * Goes down through the graphs and gives each a level, a small one for a high place. Curves share a
 * level until an image is under the pointer. The selected curve lies above all, and images in the
 * background below all.
 */
function findHighestGraph(grapher: Grapher, screenPt: Point, tolerance: number) {
  const mathPt = grapher.getProjection().reverse_map_pt(screenPt);
  const levels = new Map<string, number>();
  let best: Candidate | undefined;
  let nextLevel = 1;
  for (const id of [...grapher.getSketchOrder()].reverse()) {
    const item = grapher.controller.getItemModel(id);
    let level = nextLevel;
    let distance = tolerance;
    let feature: GraphFeature | undefined;
    if (item?.type === 'expression') {
      const sketch = grapher.getGraphSketch(id);
      if (sketch?.selected) level = Number.NEGATIVE_INFINITY;
      if (sketch?.visible && (!best || level <= best.level)) {
        const clickableId = getClickableId(item);
        const isClickable = clickableId !== undefined;
        const found = findClosestBranch(sketch, mathPt, grapher.getProjection(), isClickable);
        distance = found.distance;
        feature = { type: 'sketch-branch', sketch, branch: found.branch, clickableId };
      }
    } else if (item?.type === 'image') {
      const model = grapher.graphImages.get(id);
      if (model && isImageUnderMouse(model, mathPt)) {
        level = model.foreground ? nextLevel + 1 : Number.POSITIVE_INFINITY;
        if (model.foreground) nextLevel += 2;
        distance = 0;
        const clickableId = Image.isClickableObject(model) ? id : undefined;
        feature = { type: 'image', model, clickableId };
      }
    }
    levels.set(id, level);
    const isNearer = distance < (level === best?.level ? best.distance : tolerance);
    if (feature && isNearer && (!best || level <= best.level)) best = { feature, level, distance };
  }
  return { levels, best };
}

/** Whether the point of the graph lies in any copy of the image. */
export function isImageUnderMouse(image: Image.ImageModel, { x, y }: Point): boolean {
  const doesReact = Image.isActuallyDraggable(image) || Image.isClickableObject(image);
  if (!image.shouldGraph || (isItemSecret(image) && !doesReact)) return false;
  const { x: centersX, y: centersY, width, height, radianAngle } = image.formula?.dimensions ?? {};
  if (!centersX || !centersY || !width || !height) return false;
  return centersX.some((centerX, copy) => {
    if (!isCopyShown(image, copy)) return false;
    const [dx, dy] = [x - centerX, y - centersY[copy]];
    const angle = radianAngle?.[copy] ?? 0;
    const along = Math.cos(angle) * dx - Math.sin(angle) * dy;
    const up = Math.sin(angle) * dx + Math.cos(angle) * dy;
    return Math.abs(along) < Math.abs(width[copy]) / 2 && Math.abs(up) < Math.abs(height[copy]) / 2;
  });
}
