/**
 * Points, images and labels that the user moves. The graph paper only reports where the pointer
 * takes them; the calculator changes what defines them, and the graph follows.
 */
import * as Image from '#graphing-calc/models/image';
import { type KeyName, lookup, lookupChar } from '#keys';
import type { SliderStep } from '#main/controller/actions';
import type { TapEvent } from '#touchtracking';
import type { Grapher } from '../grapher';
import type { DraggedPoint, MovablePointInfo } from '../graphsketch';
import type { POIController } from '../poicontroller';
import { getDistance, type Point } from '../projection';
import type { GraphFeature } from './hit-test';
import { speakPointProperty } from './speak-point';

/** Marks the end of a tap that has moved something: it is no click. */
export const DRAGGED = 'dragged-clickable-object';

type MovableFeature = Extract<
  GraphFeature,
  { type: 'movable-point' | 'draggable-label' | 'image' }
>;

export function canBeMoved(feature: GraphFeature | undefined): feature is MovableFeature {
  return feature?.type === 'image'
    ? Image.isActuallyDraggable(feature.model)
    : feature?.type === 'movable-point' || feature?.type === 'draggable-label';
}

/** So far a finger may stray before it moves anything, in pixels: it trembles, or begins to pinch. */
const TREMBLE = 10;

/** An image moves with the expression that defines its centre. */
function getPointInfo(feature: MovableFeature): DraggedPoint {
  if (feature.type === 'movable-point') return feature.poi.getMovablePoint()!;
  if (feature.type === 'draggable-label') return { sketch: { id: feature.label.id } };
  return { sketch: { id: feature.model.formula?.center_reference_id ?? '' } };
}

function getAnchor(feature: MovableFeature): Point {
  if (feature.type === 'movable-point') return feature.poi;
  if (feature.type === 'draggable-label') return feature.label;
  const { x, y } = feature.model.formula!.dimensions!;
  return { x: x![0], y: y![0] };
}

/** Follows the tap to its end. However many events come between two frames, one move is reported. */
export function startMovingPoint(
  controller: POIController,
  feature: MovableFeature,
  startScreenPt: Point,
  device: TapEvent['device'],
) {
  const { manager: grapher } = controller;
  const anchor = grapher.getProjection().map_pt(getAnchor(feature));
  // What was grabbed beside its middle stays beside the pointer.
  const grip = { x: startScreenPt.x - anchor.x, y: startScreenPt.y - anchor.y };
  let isHeldStill = device === 'touch';
  let hasStarted = false;
  let hasMoved = false;
  let pointer: Point | undefined;

  const start = () => {
    if (hasStarted) return;
    hasStarted = true;
    grapher.controller.dispatch({ type: 'start-moving-point', pointInfo: getPointInfo(feature) });
  };
  const reportMove = () => {
    if (!pointer) return;
    const { x, y } = pointer;
    pointer = undefined;
    hasMoved = true;
    start();
    grapher.controller.dispatch({
      type: 'on-move-point',
      pointInfo: getPointInfo(feature),
      screenPt: { x: x - grip.x, y: y - grip.y },
      projection: grapher.getProjection(),
    });
  };

  // What can be clicked may only be about to be.
  if (feature.clickableId === undefined) start();
  if (feature.type === 'movable-point') {
    grapher.movablePointsLayer.setPressedId(feature.poi.getMovablePoint()?.id);
  }
  grapher.movablePointListener = reportMove;
  controller.followTap(
    (screenPt) => {
      if (isHeldStill && getDistance(screenPt, startScreenPt) < TREMBLE) return;
      isHeldStill = false;
      pointer = screenPt;
    },
    (event) => {
      reportMove();
      grapher.movablePointListener = undefined;
      grapher.movablePointsLayer.setPressedId(undefined);
      if (hasStarted) {
        event?.handle(DRAGGED);
        grapher.controller.dispatch({
          type: 'stop-moving-point',
          pointInfo: getPointInfo(feature),
        });
      }
      if (event && feature.type === 'movable-point' && !hasMoved) {
        const place = grapher.getProjection().map_pt(feature.poi);
        controller._togglePOIUnderPoint(place, controller.getToleranceByDevice(device));
      }
    },
  );
}

/** In pixels; Shift takes the big ones. */
const STEP = 2;
const BIG_STEP = 10;

/** The way on the paper, and whether the coordinate grows. */
const arrows = {
  Up: { dx: 0, dy: -1, step: 'up' },
  Down: { dx: 0, dy: 1, step: 'down' },
  Left: { dx: -1, dy: 0, step: 'down' },
  Right: { dx: 1, dy: 0, step: 'up' },
} as const;

const isArrow = (key: KeyName | undefined): key is keyof typeof arrows =>
  key !== undefined && Object.hasOwn(arrows, key);

/** Arrow keys move the focused point, and letters ask about it. */
export function handleKeyOnPoint(grapher: Grapher, event: JQuery.KeyDownEvent) {
  const point = grapher.movablePointsLayer.getFocusedPoint();
  if (!point) return;
  const key = lookup(event);
  if (!isArrow(key)) {
    speakPointProperty(grapher, point, lookupChar(event));
    return;
  }
  event.stopPropagation();
  event.preventDefault();
  if (point.type === 'movable-point') movePointFromKeyboard(grapher, point, key, event.shiftKey);
}

function movePointFromKeyboard(
  grapher: Grapher,
  point: MovablePointInfo,
  key: keyof typeof arrows,
  isBig: boolean,
) {
  const projection = grapher.getProjection();
  const { x, y } = projection.map_pt(point);
  const { dx, dy, step } = arrows[key];
  const distance = isBig ? BIG_STEP : STEP;
  const word: SliderStep = isBig ? `big${step}` : step;
  const isAlongX = dx !== 0 || hasNonlinearMoveStrategy(grapher, point);
  grapher.controller.dispatch({
    type: 'on-move-point',
    pointInfo: point,
    screenPt: { x: x + dx * distance, y: y + dy * distance },
    projection,
    keyboardDirection: isAlongX ? [word, ''] : ['', word],
  });
}

/** Such a point has one way to go: along its curve, forward or back. */
function hasNonlinearMoveStrategy({ controller }: Grapher, { sketch }: MovablePointInfo): boolean {
  const item = controller.getItemModel(sketch.id);
  const strategy = item?.type === 'expression' ? item.formula.move_strategy : undefined;
  return strategy?.[0].type === 'updateSliderNonlinear';
}
