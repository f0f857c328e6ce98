/** Measures texts on a surface of its own, since not everything that draws can measure. */

let surface: CanvasRenderingContext2D | undefined;

/** The width in pixels. */
export function measureText(text: string, font: string): number {
  surface ??= document.createElement('canvas').getContext('2d')!;
  surface.font = font;
  return surface.measureText(text).width;
}
