/**
 * How one screen shows one viewport. A projection never changes: panning, zooming and resizing
 * replace it.
 */
import { clamp } from '#core/lib/clamp';
import { type Rect, RT } from '#core/math/recttransformation';
import type { GraphSettings } from './graph-settings';
import type { Screen } from './screen';
import type { Viewport } from './viewport';

/**
 * In graph units or in pixels: the type doesn't tell which, so a mix-up goes unnoticed.
 */
export interface Point {
  x: number;
  y: number;
}

/**
 * In the unit of the two points, which has to be the same.
 */
export function getDistance(a: Point, b: Point): number {
  return Math.hypot(a.x - b.x, a.y - b.y);
}

export class Projection {
  readonly pixelCoordinates: Rect;
  readonly mathCoordinates: Rect;
  readonly mathToPixels: RT;
  readonly pixelsToMath: RT;

  constructor(
    readonly screen: Screen,
    readonly viewport: Viewport,
    readonly settings: GraphSettings,
  ) {
    const { xmin, xmax, ymin, ymax } = viewport;
    this.pixelCoordinates = { left: 0, right: screen.width, top: 0, bottom: screen.height };
    // Here the top is the larger y, while in pixels it is 0. Matching the edges by name turns the
    // y axis over: with y from -5 to 10 on 300 pixels, 10 lands at 0 and -5 at 300.
    this.mathCoordinates = { left: xmin, right: xmax, bottom: ymin, top: ymax };
    this.mathToPixels = RT.fromRects(this.mathCoordinates, this.pixelCoordinates);
    this.pixelsToMath = RT.fromRects(this.pixelCoordinates, this.mathCoordinates);
  }

  mapx(x: number): number {
    return this.mathToPixels.mapX(x);
  }

  mapy(y: number): number {
    return this.mathToPixels.mapY(y);
  }

  map_pt(point: Point): Point {
    return this.mathToPixels.mapPoint(point);
  }

  reverse_map_pt(pixel: Point): Point {
    return this.pixelsToMath.mapPoint(pixel);
  }

  /** Whether a pixel lies on the screen, or at most so many pixels beside it. */
  coordsAreOnscreen(x: number, y: number, margin: number): boolean {
    // The edges themselves count as inside, and NaN fails the comparisons, so it is never on the
    // screen.
    const { width, height } = this.screen;
    return -margin <= x && x <= width + margin && -margin <= y && y <= height + margin;
  }

  /**
   * Each coordinate is clamped by itself, so a pixel beyond two edges ends up in the corner.
   */
  closestPointOnScreen({ x, y }: Point): Point {
    const { width, height } = this.screen;
    return { x: clamp(x, 0, width), y: clamp(y, 0, height) };
  }
}
