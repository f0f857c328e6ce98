/**
 * Turns the drag of a point on the graph paper back into what the user typed: the numbers of an
 * expression, a cell of a table, the place and size of an image, or a slider that a coordinate
 * follows. The point itself moves when the engine has evaluated that anew.
 */
import { DragMode } from '#core/lib/dragmode';
import { identifierToLatex } from '#core/lib/label';
import type { MoveStrategy } from '#core/math/evaluation-state-record';
import type { DraggedPoint, MovablePointInfo } from '#graphing/graphsketch';
import type { Point, Projection } from '#graphing/projection';
import type { ItemModel } from '#graphing-calc/models/abstract-item';
import * as Expression from '#graphing-calc/models/expression';
import * as Image from '#graphing-calc/models/image';
import * as List from '#graphing-calc/models/list';
import * as Table from '#graphing-calc/models/table';
import type GraphingController from '#main/controller';
import type { ActionOf } from '#main/controller/actions';
import { moveImage } from './list_move_controller/image';
import { getPixelWindow, writeNumberBetween } from './list_move_controller/pixel-window';
import {
  changeSlider,
  moveSliderAlongCurve,
  moveSliderLinearly,
  stepSlider,
} from './list_move_controller/sliders';

type KeyboardDirection = ActionOf<'on-move-point'>['keyboardDirection'];
type TableInfo = NonNullable<MovablePointInfo['tableInfo']>;

/** Until the drag ends, undo keeps to the values from before it. */
export function onStartMovingPoint(
  controller: GraphingController,
  list: List.ListModel,
  point: DraggedPoint,
) {
  const item = findItem(controller, point);
  // The handles of an image show only while it is selected.
  if (item?.type !== 'image') List.setSelected(list, undefined);
  markDragged(controller, item, true);
}

export function onStopMovingPoint(controller: GraphingController, point: DraggedPoint) {
  markDragged(controller, findItem(controller, point), false);
}

function findItem(controller: GraphingController, { tableInfo, sketch }: DraggedPoint) {
  return controller.getItemModel(tableInfo ? tableInfo.tableId : sketch.id);
}

/** Marks, or no longer marks, all that the drag changes. */
function markDragged(
  controller: GraphingController,
  item: ItemModel | undefined,
  isDragging: boolean,
) {
  if (item?.type === 'table') Table.setIsDraggingOnGrapher(item, isDragging);
  if (item?.type !== 'expression' && item?.type !== 'image') return;
  const strategy = item.formula?.move_strategy ?? [];
  if (!isDragging || isTyped(strategy)) {
    if (item.type === 'image') Image.setIsDraggingOnGrapher(item, isDragging);
    else Expression.setIsDraggingOnGrapher(item, isDragging);
  }
  for (const [coordinate, entry] of strategy.entries()) {
    if (!('id' in entry)) continue;
    if (isDragging && item.type === 'expression' && !canMove(item, coordinate)) continue;
    changeSlider(controller, entry.id, (slider) =>
      Expression.setSliderDragging(slider, isDragging),
    );
  }
}

function isTyped(strategy: MoveStrategy): boolean {
  return strategy.some(({ type }) => type === 'updateCoordinate');
}

/** Whether the user lets that coordinate move: 0 for x, 1 for y. */
function canMove({ reconciledDragMode: mode }: Expression.ExpressionModel, coordinate: number) {
  return mode === DragMode.XY || mode === (coordinate === 0 ? DragMode.X : DragMode.Y);
}

/** Tells whether the move changed anything. */
export function onMovePoint(
  controller: GraphingController,
  point: DraggedPoint,
  screenPt: Point,
  projection: Projection,
  keyboardDirection: KeyboardDirection,
): boolean {
  const item = findItem(controller, point);
  if (item?.type === 'expression') {
    return movePoint(controller, item, screenPt, projection, keyboardDirection);
  }
  if (item?.type === 'image') {
    return moveImage(controller, item, point.scaleFactor ?? [0, 0], screenPt, projection);
  }
  if (item?.type !== 'table' || !point.tableInfo) return false;
  return moveTablePoint(item, point.tableInfo, screenPt, projection, keyboardDirection);
}

/** An arrow key moves one coordinate. The other one stays as exact as it was typed. */
function isAskedToMove(direction: KeyboardDirection, coordinate: number): boolean {
  return direction?.[coordinate] !== '';
}

function moveTablePoint(
  table: Table.TableModel,
  { columnId, rowIndex, dragX, dragY }: TableInfo,
  screenPt: Point,
  projection: Projection,
  keyboardDirection: KeyboardDirection,
): boolean {
  const column = Table.getColumnModel(table, columnId);
  if (!column) return false;
  const { x, y } = getPixelWindow(screenPt, projection);
  // The header is row 0.
  const row = rowIndex + 1;
  if (dragX && isAskedToMove(keyboardDirection, 0)) {
    Table.setCellLatex(table, { row, column: 0 }, writeNumberBetween(x));
  }
  if (dragY && isAskedToMove(keyboardDirection, 1)) {
    Table.setCellLatex(table, { row, column: column.index }, writeNumberBetween(y));
  }
  return true;
}

function movePoint(
  controller: GraphingController,
  item: Expression.ExpressionModel,
  screenPt: Point,
  projection: Projection,
  keyboardDirection: KeyboardDirection,
): boolean {
  const strategy = item.formula.move_strategy;
  if (!strategy) return false;
  const { x, y } = getPixelWindow(screenPt, projection);
  const coordinates = [x, y].map((range, index) => {
    const isMoved = canMove(item, index) && isAskedToMove(keyboardDirection, index);
    return { range, isMoved, entry: strategy[index], step: keyboardDirection?.[index] };
  });
  if (isTyped(strategy)) {
    const [first, second] = coordinates.map(({ range, isMoved, entry }) =>
      isMoved && entry.type === 'updateCoordinate' ? writeNumberBetween(range) : entry.inputString,
    );
    const name = Expression.getAssignment(item);
    const definition = name === undefined ? '' : `${identifierToLatex(name)}=`;
    Expression.setLatex(item, `${definition}\\left(${first},${second}\\right)`);
  }
  const haveSlidersMoved = coordinates.map(({ range, isMoved, entry, step }) => {
    if (!isMoved || !('id' in entry)) return false;
    if (step) return stepSlider(controller, entry, step);
    return entry.type === 'updateSlider'
      ? moveSliderLinearly(controller, entry, range)
      : moveSliderAlongCurve(controller, entry, screenPt, projection);
  });
  return isTyped(strategy) || haveSlidersMoved.includes(true);
}
