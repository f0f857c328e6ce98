/**
 * What marks the selected graph: the graph once more, strong and wide, and dots where it crosses
 * the axes, turns or meets others.
 */
import { colors } from '#core/lib/color-helpers';
import type { ClickableObjectsLayer } from './clickableobject-layer';
import type { DrawingContext } from './drawing-context';
import type { GraphSketch } from './graphsketch';
import { drawPointToCtx, mapPointToScreen } from './graphslayer/points';
import { drawSketchToCtx } from './graphslayer/sketch';
import type { POI } from './poi';
import type { POILabelsLayer } from './poilabelslayer';
import type { Projection } from './projection';

export class POIDotsLayer {
  /** The points of interest on the paper, which the pointer can find. */
  savedPOI: POI[] = [];

  redrawToCtx(
    ctx: DrawingContext,
    projection: Projection,
    sketches: ReadonlyMap<string, GraphSketch>,
    labels: POILabelsLayer,
    clickables: ClickableObjectsLayer,
  ) {
    const found: POI[] = [];
    for (const sketch of sketches.values()) {
      if (!sketch.visible) continue;
      if (sketch.showHighlight) {
        const { settings } = projection;
        settings.setProperty('highlight', true);
        drawSketchToCtx(sketch, ctx, projection, labels, clickables);
        settings.setProperty('highlight', false);
      }
      const points = sketch.getPOI();
      const isPlotted = points[0]?.isAttachedToPlottedPoint() ?? false;
      if (isPlotted) {
        found.push(...points.filter(({ x, y }) => mapPointToScreen(projection, x, y)));
      } else if (sketch.showPOI) {
        found.push(...drawPOIs(ctx, projection, points));
      }
    }
    this.savedPOI = found;
  }

  getDrawnPOI(): POI[] {
    return this.savedPOI;
  }
}

/** Gives those that are on the paper. */
function drawPOIs(ctx: DrawingContext, projection: Projection, points: POI[]): POI[] {
  ctx.save();
  ctx.lineJoin = 'round';
  ctx.lineCap = 'round';
  const drawn = points.filter(({ x, y }) =>
    drawPointToCtx(ctx, projection, x, y, { color: colors.GRAY }),
  );
  ctx.restore();
  return drawn;
}
