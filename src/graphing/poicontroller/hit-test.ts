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
import type { Grapher } from '../grapher';
import type { GraphSketch } from '../graphsketch';
import type { POI } from '../poi';
import type { Point, Projection } from '../projection';
import type { BranchInfo } from '../trace-info';
import { calculateDistanceFromBranch } from './branch-distance';

/** The label of a hidden point, which moves with it. */
export interface DraggableLabel extends Point {
  model: Expression.ExpressionModel;
}

/** `isClickable` tells that the item runs its rules when it is clicked. */
export type GraphFeature =
  | { type: 'editable-label'; model: Expression.ExpressionModel }
  | { type: 'draggable-label'; label: DraggableLabel }
  | { type: 'movable-point'; poi: POI }
  | { type: 'poi'; poi: POI; isClickable: false }
  | { type: 'poi'; poi: POI; isClickable: true; model: Expression.ExpressionModel }
  | SketchFeature
  | { type: 'image'; model: Image.ImageModel; isClickable: boolean };

export interface SketchFeature {
  type: 'sketch-branch';
  branchInfo: BranchInfo;
  sketch: GraphSketch;
  model: Expression.ExpressionModel;
  isClickable: boolean;
}

/** The item that a click on the feature would run. */
export function getClickableId(feature: GraphFeature | undefined): string | undefined {
  return feature && 'isClickable' in feature && feature.isClickable ? feature.model.id : undefined;
}

/** The tolerance is in pixels. */
export function getFeatureUnderPoint(
  grapher: Grapher,
  screenPt: Point,
  tolerance: number,
): GraphFeature | undefined {
  if (grapher.scaleAxis) return undefined;
  const label = grapher.poiLabelsLayer.getInteractiveLabelUnderPoint(screenPt);
  if (label?.type === 'editable') return { type: 'editable-label', model: label.model };
  if (label) return { type: 'draggable-label', label: label.label };

  const projection = grapher.getProjection();
  const { levels, best } = findHighestGraph(grapher, screenPt, tolerance);
  const isInReach = (poi: POI) => {
    const level = levels.get(poi.sketch?.id ?? '');
    return level !== undefined && (!best || level <= best.level);
  };
  const movable: POI[] = [];
  const plotted: POI[] = [];
  const others: POI[] = [];
  for (const poi of grapher.poiDotsLayer.getDrawnPOI()) {
    if (poi.isBareLabel()) continue;
    if (poi.isMovable()) movable.push(poi);
    else if (!poi.isAttachedToPlottedPoint()) others.push(poi);
    else if (isInReach(poi)) plotted.push(poi);
  }
  const findClosest = (points: POI[]) => _getClosestPoint(points, screenPt, tolerance, projection);
  const movablePoint = findClosest(movable);
  if (movablePoint) return { type: 'movable-point', poi: movablePoint };
  const otherPoint = findClosest(others);
  if (otherPoint) return { type: 'poi', poi: otherPoint, isClickable: false };
  const plottedPoint = findClosest(plotted);
  if (plottedPoint) return describePlottedPoint(grapher, plottedPoint);
  return best?.feature;
}

function describePlottedPoint(grapher: Grapher, poi: POI): GraphFeature {
  const model = grapher.controller.getItemModel(poi.sketch?.id ?? '');
  return model?.type === 'expression' && Expression.isClickableObject(model)
    ? { type: 'poi', poi, isClickable: true, model }
    : { type: 'poi', poi, isClickable: false };
}

/** The point nearest to the place; the first of several. */
export function _getClosestPoint<P extends Point>(
  points: readonly P[],
  screenPt: Point,
  tolerance: number,
  projection: Projection,
): P | undefined {
  let closest: P | undefined;
  let smallest = tolerance;
  for (const point of points) {
    const dx = projection.mapx(point.x) - screenPt.x;
    const dy = projection.mapy(point.y) - screenPt.y;
    const distance = Math.sqrt(dx * dx + dy * dy);
    if (distance >= smallest) continue;
    smallest = distance;
    closest = point;
  }
  return closest;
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
  const projection = grapher.getProjection();
  const mathPt = projection.reverse_map_pt(screenPt);
  const levels = new Map<string, number>();
  let best: Candidate | undefined;
  let nextLevel = 1;
  const order = grapher.getSketchOrder();
  for (let position = order.length - 1; position >= 0; position--) {
    const id = order[position];
    const item = grapher.controller.getItemModel(id);
    let level = nextLevel;
    if (item?.type === 'expression') {
      const sketch = grapher.getGraphSketch(id);
      if (sketch?.showHighlight) level = Number.NEGATIVE_INFINITY;
      if (sketch?.visible && (!best || level <= best.level)) {
        const limit = level === best?.level ? best.distance : tolerance;
        const found = findClosestBranch(sketch, item, mathPt, projection, limit);
        if (found) best = { ...found, level };
      }
    } else if (item?.type === 'image') {
      const image = grapher.getGraphImage(id);
      if (image && isImageUnderMouse(image, mathPt)) {
        level = image.foreground ? nextLevel + 1 : Number.POSITIVE_INFINITY;
        if (image.foreground) nextLevel += 2;
        const isClickable = Image.isClickableObject(image) && !isItemSecret(image);
        const feature = { type: 'image', model: image, isClickable } as const;
        if (!best || level < best.level) best = { feature, level, distance: 0 };
      }
    }
    levels.set(id, level);
  }
  return { levels, best };
}

/** Only a branch that is nearer than the limit, in pixels. */
function findClosestBranch(
  sketch: GraphSketch,
  model: Expression.ExpressionModel,
  mathPt: Point,
  projection: Projection,
  limit: number,
): Omit<Candidate, 'level'> | undefined {
  const isClickable = Expression.isClickableObject(model);
  let distance = limit;
  let branch = -1;
  for (let index = 0; index < sketch.branches.length; index++) {
    const candidate = sketch.branches[index];
    const away = calculateDistanceFromBranch(candidate, mathPt, projection, isClickable);
    if (away >= distance) continue;
    distance = away;
    branch = index;
  }
  if (branch < 0) return undefined;
  const branchInfo = { id: sketch.id, branch, sketch };
  return { feature: { type: 'sketch-branch', branchInfo, sketch, model, isClickable }, distance };
}

/** Whether the point of the graph lies in any copy of the image. */
export function isImageUnderMouse(image: Image.ImageModel, { x, y }: Point): boolean {
  if (!image.shouldGraph || (isItemSecret(image) && !Image.isActuallyDraggable(image)))
    return false;
  const { x: centersX, y: centersY, width, height, radianAngle } = image.formula?.dimensions ?? {};
  if (!centersX || !centersY || !width || !height) return false;
  return centersX.some((centerX, copy) => {
    const [dx, dy] = [x - centerX, y - centersY[copy]];
    const angle = radianAngle?.[copy] ?? 0;
    const along = Math.cos(angle) * dx - Math.sin(angle) * dy;
    const up = Math.sin(angle) * dx + Math.cos(angle) * dy;
    return Math.abs(along) < Math.abs(width[copy]) / 2 && Math.abs(up) < Math.abs(height[copy]) / 2;
  });
}
