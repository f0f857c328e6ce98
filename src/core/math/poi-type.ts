/** The kinds of points of interest. Curves are summed up aloud in this order. */
export const POIType = {
  ZERO: 0,
  INTERCEPT: 1,
  EXTREMUM: 2,
  INTERSECTION: 3,
  /** A point that the statement defines. */
  DEFINITION: 4,
  /** A defined point that shows a label. */
  LABEL: 5,
  /** The point that follows the pointer along a curve. */
  TRACE: 6,
} as const;
export type POIType = (typeof POIType)[keyof typeof POIType];
