/** Opacities of strokes. */
export const LOW = 0.5;
export const DEFAULT = 0.7;
export const HIGH = 0.9;
