/** What all texts of the paper have in common: a halo, and a place inside its borders. */
import type { Rect } from '#core/math/recttransformation';
import type { DrawingContext } from '../drawing-context';
import type { Projection } from '../projection';

/** What the numbers along each axis take up; the labels of the axes keep clear of it. */
export interface Bands {
  x: Rect;
  y: Rect;
}

export const EDGE_MARGIN = 3;
/** Between an axis and its numbers. */
export const GAP = 5;

/** Texts are stroked in the colour of the paper before they are filled. */
export function addTextShadow(ctx: DrawingContext, { settings }: Projection) {
  ctx.strokeStyle = settings.getBackgroundColor();
  ctx.lineWidth = 3;
  ctx.miterLimit = 2;
}

/** Where numbers have to stay. */
export function getEdgeRect({ screen }: Projection): Rect {
  return {
    left: EDGE_MARGIN,
    top: EDGE_MARGIN,
    right: screen.width - EDGE_MARGIN,
    bottom: screen.height - EDGE_MARGIN,
  };
}

/** The bands of axes without numbers. */
export function getEmptyBands(projection: Projection): Bands {
  const { width, height } = projection.screen;
  const x = projection.mapx(0);
  const y = projection.mapy(0);
  return {
    x: { left: 0, right: width, top: y - 1, bottom: y + 1 },
    y: { left: x - 1, right: x + 1, top: 0, bottom: height },
  };
}
