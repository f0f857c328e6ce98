/** Opacities of fills: the three that the menu offers. */
export const LOW = 0.2;
export const DEFAULT = 0.4;
export const HIGH = 0.8;
