/** What the layers of the graph paper and its gestures have in common. Lengths are pixels. */

import { LineWidth, Opacity, PointOpacity } from '#core/types/styles';

export const FILL_ALPHA = Opacity.DEFAULT;
export const POINT_ALPHA = PointOpacity.DEFAULT;
export const LINE_WIDTH = LineWidth.DEFAULT;

/** The milliseconds that a zoom is spread over. */
export const ANIMATE_ZOOM_DURATION = 500;
export const DOUBLETAP_ZOOM = 2;
/** One step of the wheel. */
export const ZOOM_FACTOR = 1.0625;

/** How many dashes or dots a stretch of a curve gets at most. */
export const MAX_DOTTED_SEGMENTS = 1000;
export const POLAR_ALPHA = 0.2;
/** Of the point in a list whose hidden label is shown for a moment. */
export const HIGHLIGHTED_POINT_ALPHA = 0.6;

/** How far beside the paper movable points and labels are still looked after. */
export const OFFSCREEN_RENDER_MARGIN = 20;
