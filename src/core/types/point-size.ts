/** Sizes of points in pixels. */
export const DEFAULT = 9;
export const DOTPLOT_DEFAULT = 14;
