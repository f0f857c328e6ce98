/**
 * Abilities that a calculator may lack. The controller calls them where they are present; where one
 * is absent, its queries say so and nothing on the screen offers it.
 */
import type { BranchBoundingBox } from '#core/math/sketch-branch';
import type { Grapher } from '#graphing/grapher';
import type { MovablePointInfo } from '#graphing/graphsketch';
import type { Projection } from '#graphing/projection';
import type { ItemModel } from '#graphing-calc/models/abstract-item';
import type { ListModel } from '#graphing-calc/models/list';
import type { SimulationModel } from '#graphing-calc/models/simulation';
import type GraphingController from '#main/controller';
import type { ActionOf } from './actions';

type PointMove = ActionOf<'on-move-point'>;

interface Companions {
  /** Rewrites what defines a point while it is dragged on the graph paper. */
  pointDragging?: {
    onStartMovingPoint(
      controller: GraphingController,
      list: ListModel,
      point: MovablePointInfo,
    ): void;
    /** Tells whether the move changed anything. */
    onMovePoint(
      controller: GraphingController,
      point: MovablePointInfo,
      screenPt: PointMove['screenPt'],
      projection: Projection,
      keyboardDirection: PointMove['keyboardDirection'],
    ): boolean;
    onStopMovingPoint(controller: GraphingController, point: MovablePointInfo): void;
  };
  /** Applies the rules of clickable objects and simulations. */
  clickableObjects?: {
    handleClickableItemClicked(controller: GraphingController, id: string): void;
    applySimulationUpateRules(controller: GraphingController, id: string): void;
    tickPlayingSimulationIfAppropriate(
      controller: GraphingController,
      simulation: SimulationModel,
    ): { canEnqueue: boolean };
  };
  /** Finds the viewport that shows the whole of a graph. */
  zoomToFit?: {
    shouldExpressionZoomFit(controller: GraphingController, item: ItemModel): boolean;
    expressionZoomFit(controller: GraphingController, id: string): void;
    getRecommendedViewportForExpression(
      boxes: readonly BranchBoundingBox[],
      projection: Projection,
    ): { xmin: number; xmax: number; ymin: number; ymax: number } | undefined;
  };
  /** Gives the data address of a picture of the graph paper; its size is in pixels. */
  screenshot?(grapher: Grapher, size: { width: number; height: number }): string;
}

export const companions: Companions = {};
