/** Where a graph paper is, in pixels of the calculator and in graph units. */
export interface Bounds {
  top: number;
  bottom: number;
  left: number;
  right: number;
  width: number;
  height: number;
}

export interface GraphpaperBounds {
  pixelCoordinates: Bounds;
  mathCoordinates: Bounds;
}

/** Of a calculator that has no size yet. */
export function emptyBounds(): GraphpaperBounds {
  const none = { top: 0, bottom: 0, left: 0, right: 0, width: 0, height: 0 };
  return { pixelCoordinates: none, mathCoordinates: none };
}
