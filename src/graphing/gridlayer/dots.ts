/**
 * The dots of the screen under the pixels of the paper: there may be one and a quarter to each. A line is
 * sharp when it begins between two dots and is whole dots wide.
 */
import type { DrawingContext } from '../drawing-context';

export interface Dots {
  /** The width of a thin line, in pixels of the paper: about one. */
  thin: number;
  /** The nearest place between two dots. */
  snap(place: number): number;
}

export function getDots(ctx: DrawingContext): Dots {
  const { a: ratio } = ctx.getTransform();
  return {
    thin: Math.max(1, Math.round(ratio)) / ratio,
    snap: (place) => Math.round(place * ratio) / ratio,
  };
}
