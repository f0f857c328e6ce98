/**
 * What marks the selected graph: the graph once more, strong and wide, and dots where it crosses
 * the axes, turns or meets others.
 */
import { colors } from '#core/lib/color-helpers';
import type { Frame } from './frame';
import { drawPointToCtx, mapPointToScreen } from './graphslayer/points';
import { drawSketchToCtx } from './graphslayer/sketch';
import type { POI } from './poi';

export class POIDotsLayer {
  /** The points of interest on the paper, which the pointer can find. */
  savedPOI: POI[] = [];

  redrawToCtx(frame: Frame) {
    const { projection, sketches } = frame;
    const found: POI[] = [];
    for (const sketch of sketches.values()) {
      if (!sketch.visible) continue;
      if (sketch.selected) {
        const { settings } = projection;
        settings.setProperty('highlight', true);
        drawSketchToCtx(sketch, frame);
        settings.setProperty('highlight', false);
      }
      const points = sketch.getPOI();
      const isPlotted = points[0]?.isAttachedToPlottedPoint() ?? false;
      if (isPlotted) {
        found.push(...points.filter(({ x, y }) => mapPointToScreen(projection, x, y)));
      } else if (sketch.showPOI) {
        found.push(...drawPOIs(frame, points));
      }
    }
    this.savedPOI = found;
  }
}

/** Gives those that are on the paper. */
function drawPOIs({ ctx, projection }: Frame, points: POI[]): POI[] {
  ctx.save();
  ctx.lineJoin = 'round';
  ctx.lineCap = 'round';
  const drawn = points.filter(({ x, y }) =>
    drawPointToCtx(ctx, projection, x, y, { color: colors.GRAY }),
  );
  ctx.restore();
  return drawn;
}
