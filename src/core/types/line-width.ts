/** Widths of strokes in pixels. */
export const THIN = 1;
export const DEFAULT = 2.5;
export const THICK = 5;
