/** Says where a point is, for those who do not see it. */
import { getColorName } from '#core/lib/color-helpers';
import { coordinate } from '#core/lib/label';
import { alert } from '#lib/aria';
import type { Grapher } from '../grapher';
import type { MovablePointInfo, StaticLabeledPoint } from '../graphsketch';
import type { POI } from '../poi';
import type { Point } from '../projection';

/** An opened or traced point, with its kind when it has one. */
export function speakPoint(grapher: Grapher, point: POI | Point) {
  grapher.audioGraph.queueCoordinates(point, undefined, true);
}

/** What a key asks about the focused point; others ask nothing. */
export function speakPointProperty(
  grapher: Grapher,
  point: MovablePointInfo | StaticLabeledPoint,
  key: string | undefined,
) {
  const { controller } = grapher;
  const { width, height } = grapher.getProjection().viewport;
  const texts = new Map([
    ['X', () => `X: ${coordinate(point.x, width).ariaString}`],
    ['Y', () => `Y: ${coordinate(point.y, height).ariaString}`],
    ['L', () => point.ariaLabel ?? controller.s('graphing-calculator-narration-poi-graph-point')],
    ['C', () => getColorName(controller, String(point.sketch.color))],
  ]);
  const getText = texts.get(key ?? '');
  if (getText) alert(getText());
}
