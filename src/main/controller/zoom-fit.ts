/** Zooms the graph paper to the graph of one item. */
import type { ItemModel } from '#graphing-calc/models/abstract-item';
import { isGraphable } from '#graphing-calc/models/expression';
import type GraphingController from '#main/controller';
import * as ZoomHelpers from '#main/expression-zoom-helpers';

/** The regions that the graph takes; none where there is no zooming to it. */
function getBoundingBoxes(controller: GraphingController, item: ItemModel | undefined) {
  const canZoom = controller.isZoomFitEnabled() && !controller.isViewLocked();
  if (!canZoom || !controller.isGrapherEnabled()) return [];
  if (item?.type !== 'expression' && item?.type !== 'table') return [];
  return item.boundingBoxes ?? [];
}

/** Whether the graph of the item would be seen better in another viewport. */
export function shouldExpressionZoomFit(controller: GraphingController, item: ItemModel): boolean {
  const { grapher } = controller;
  if (!grapher) return false;
  const isExpression = item.type === 'expression';
  if (isExpression && (item.error || !item.shouldGraph || !isGraphable(item))) return false;
  const boxes = getBoundingBoxes(controller, item);
  return ZoomHelpers.shouldExpressionZoomFit(boxes, grapher.getProjection());
}

export function expressionZoomFit(controller: GraphingController, id: string) {
  const { grapher } = controller;
  if (!grapher) return;
  const boxes = getBoundingBoxes(controller, controller.getItemModel(id));
  const viewport = ZoomHelpers.getRecommendedViewportForExpression(boxes, grapher.getProjection());
  if (viewport) grapher.viewportController.zoomCustom(viewport);
}
