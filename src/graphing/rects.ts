/** What rectangles have in common. */
import type { Rect } from '#core/math/recttransformation';

/** The rectangle around both. */
export function getUnion(a: Rect, b: Rect): Rect {
  return {
    left: Math.min(a.left, b.left),
    right: Math.max(a.right, b.right),
    top: Math.min(a.top, b.top),
    bottom: Math.max(a.bottom, b.bottom),
  };
}

/** The box in whole pixels. */
export function toPixels(box: Rect) {
  const left = Math.round(box.left);
  const right = Math.round(box.right);
  const top = Math.round(box.top);
  const bottom = Math.round(box.bottom);
  return { left, right, top, bottom, width: right - left, height: bottom - top };
}

/** The area. Most boxes lie apart: this is called often enough for that to matter. */
export function getOverlap(a: Rect, b: Rect): number {
  if (a.left >= b.right || b.left >= a.right || a.top >= b.bottom || b.top >= a.bottom) return 0;
  const width = Math.min(a.right, b.right) - Math.max(a.left, b.left);
  return width * (Math.min(a.bottom, b.bottom) - Math.max(a.top, b.top));
}
