/** Strokes and point glyphs, as saved in graph states, and what holds unless an item says otherwise. */
export const PointStyle = { POINT: 'POINT', OPEN: 'OPEN', CROSS: 'CROSS' } as const;
export type PointStyle = keyof typeof PointStyle;

export const LineStyle = { SOLID: 'SOLID', DASHED: 'DASHED', DOTTED: 'DOTTED' } as const;
export type LineStyle = keyof typeof LineStyle;

export const Opacity = { DEFAULT: 0.4 } as const;
export const LineOpacity = { DEFAULT: 0.7 } as const;
export const PointOpacity = { DEFAULT: 0.9 } as const;
// In pixels
export const LineWidth = { DEFAULT: 2.5 } as const;
export const PointSize = { DEFAULT: 9, DOTPLOT_DEFAULT: 14 } as const;
