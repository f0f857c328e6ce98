/** Strokes and point glyphs, as saved in graph states, and what holds unless an item says otherwise. */
export const PointStyle = { POINT: 'POINT', OPEN: 'OPEN', CROSS: 'CROSS' } as const;
export type PointStyle = keyof typeof PointStyle;

export const LineStyle = { SOLID: 'SOLID', DASHED: 'DASHED', DOTTED: 'DOTTED' } as const;
export type LineStyle = keyof typeof LineStyle;

export const DEFAULT_FILL_OPACITY = 0.4;
export const DEFAULT_LINE_OPACITY = 0.7;
export const DEFAULT_POINT_OPACITY = 0.9;
// In pixels
export const DEFAULT_LINE_WIDTH = 2.5;
export const DEFAULT_POINT_SIZE = 9;
/** Of dot plots. */
export const DEFAULT_DOT_SIZE = 14;
