/** Opacity of points whose item sets none. */
export const DEFAULT = 0.9;
