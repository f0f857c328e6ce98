/** Strokes and point glyphs, as saved in graph states. */
export const PointStyle = { POINT: 'POINT', OPEN: 'OPEN', CROSS: 'CROSS' } as const;
export type PointStyle = keyof typeof PointStyle;

export const LineStyle = { SOLID: 'SOLID', DASHED: 'DASHED', DOTTED: 'DOTTED' } as const;
export type LineStyle = keyof typeof LineStyle;
