/** Says where a point is, for those who do not see it. */
import { getColorName } from '#core/lib/color-helpers';
import { value as numberLabel } from '#core/lib/label';
import { alert } from '#lib/aria';
import type { Grapher } from '../grapher';
import type { MovablePointInfo, StaticLabeledPoint } from '../graphsketch';
import type { POI } from '../poi';
import type { Point } from '../projection';

/** An opened or traced point, with its kind when it has one. */
export function speakPoint(grapher: Grapher, point: POI | Point) {
  grapher.audioGraph.queueCoordinates(point, undefined, true);
}

/** The keys that ask about the focused point. */
export function isPointProperty(key: string | undefined): key is 'X' | 'Y' | 'L' | 'C' {
  return key === 'X' || key === 'Y' || key === 'L' || key === 'C';
}

export function speakPointProperty(
  grapher: Grapher,
  point: MovablePointInfo | StaticLabeledPoint,
  property: 'X' | 'Y' | 'L' | 'C',
) {
  const { controller } = grapher;
  const { width, height } = grapher.getProjection().viewport;
  const texts = {
    X: () => `X: ${numberLabel(point.x, width).ariaString}`,
    Y: () => `Y: ${numberLabel(point.y, height).ariaString}`,
    L: () => point.ariaLabel ?? controller.s('graphing-calculator-narration-poi-graph-point'),
    C: () => getColorName(controller, String(point.sketch.color)),
  };
  alert(texts[property]());
}
