/** The rectangle of graph coordinates that the graph paper shows. A viewport never changes. */
import type { ViewportState } from '#core/graphing-calc/json/state';
import type { Screen } from './screen';

export class Viewport {
  constructor(
    readonly xmin = -10,
    readonly xmax = 10,
    readonly ymin = -10,
    readonly ymax = 10,
  ) {}

  static fromObject({ xmin, xmax, ymin, ymax }: ViewportState): Viewport {
    return new Viewport(xmin, xmax, ymin, ymax);
  }

  toObject(): ViewportState {
    return { xmin: this.xmin, ymin: this.ymin, xmax: this.xmax, ymax: this.ymax };
  }

  equals(other: ViewportState): boolean {
    return (
      this.xmin === other.xmin &&
      this.xmax === other.xmax &&
      this.ymin === other.ymin &&
      this.ymax === other.ymax
    );
  }

  /** Apart from roundings, such as come of squaring for one screen after another. */
  looksLike({ xmin, xmax, ymin, ymax }: ViewportState): boolean {
    const shifts = [
      ...[this.xmin - xmin, this.xmax - xmax].map((shift) => shift / this.width),
      ...[this.ymin - ymin, this.ymax - ymax].map((shift) => shift / this.height),
    ];
    return shifts.every((shift) => Math.abs(shift) < 1e-6);
  }

  isXValid(): boolean {
    return isRangeValid(this.xmin, this.xmax);
  }

  isYValid(): boolean {
    return isRangeValid(this.ymin, this.ymax);
  }

  isValid(): boolean {
    return this.isXValid() && this.isYValid();
  }

  /** In graph units, as the height. */
  get width(): number {
    return this.xmax - this.xmin;
  }

  get height(): number {
    return this.ymax - this.ymin;
  }

  aspectRatio(): number {
    return this.height / this.width;
  }

  /** Whether a graph unit covers as many pixels on both axes, to within a pixel of the height. */
  isSquare(screen: Screen): boolean {
    return Math.abs(screen.height - screen.width * this.aspectRatio()) < 1;
  }

  squareXAxis(screen: Screen): Viewport {
    const half = ((this.height / screen.height) * screen.width) / 2;
    const center = (this.xmin + this.xmax) / 2;
    return new Viewport(center - half, center + half, this.ymin, this.ymax);
  }

  squareYAxis(screen: Screen): Viewport {
    const half = ((this.width / screen.width) * screen.height) / 2;
    const center = (this.ymin + this.ymax) / 2;
    return new Viewport(this.xmin, this.xmax, center - half, center + half);
  }

  /** Squares the axes within the old rectangle. */
  squareCrop(screen: Screen): Viewport {
    return this.aspectRatio() > screen.height / screen.width
      ? this.squareYAxis(screen)
      : this.squareXAxis(screen);
  }

  /** How far out a polar inequality is shaded. */
  polarDiameter(): number {
    const { xmin, xmax, ymin, ymax } = this;
    return 1.5 * Math.max(Math.abs(xmin), Math.abs(xmax), Math.abs(ymin), Math.abs(ymax));
  }

  /** The distance from the origin to the farthest corner. */
  largestR(): number {
    return Math.hypot(Math.max(-this.xmin, this.xmax), Math.max(-this.ymin, this.ymax));
  }

  /** The distance from the origin to the nearest point of the rectangle. */
  smallestR(): number {
    return Math.hypot(Math.max(this.xmin, -this.xmax, 0), Math.max(this.ymin, -this.ymax, 0));
  }
}

/** Asks, beyond the order of the bounds, for a span that still counts beside their size. */
function isRangeValid(min: number, max: number): boolean {
  const span = max - min;
  return min < min * (1 - 1e-8) + 1e-8 * max && 1e-300 < span && span < 1e300;
}
