/** What a sketch branch holds and how its samples are read. The numbers cross threads and are fixed. */
export const GraphMode = {
  /** A curve x = f(y); its samples are (y, x) pairs. */
  X: 1,
  /** A curve y = f(x). */
  Y: 2,
  XYPOINT: 3,
  /** Points that the user can drag. */
  XYPOINT_MOVABLE: 4,
  PARAMETRIC: 5,
  /** A curve r = f(θ); its samples are (θ, r) pairs. */
  POLAR: 6,
  POLYGONFILL: 7,
  IMPLICIT: 8,
  NONE: 10,
  /** A statistical plot: histogram, dot plot or box plot. */
  VISUALIZATION: 11,
  OBJECT3D: 12,
  Z_3D: 13,
  PARAMETRIC_CURVE_3D: 14,
} as const;
export type GraphMode = (typeof GraphMode)[keyof typeof GraphMode];
