/**
 * Where boxes stand that belong to something on the page: tips, the bubbles of tours and popovers. All
 * lengths are in pixels.
 */

export const sides = ['s', 'n', 'e', 'w'] as const;
/** Of the target, on which the box stands. */
export type Side = (typeof sides)[number];

export interface Size {
  width: number;
  height: number;
}

/** The upper left corner of a box in the middle of that side. */
export function placeBeside(
  { width, height }: Size,
  target: DOMRect,
  side: Side,
  gap: number,
): { left: number; top: number } {
  const center = target.left + (target.width - width) / 2;
  const middle = target.top + (target.height - height) / 2;
  return {
    n: { left: center, top: target.top - gap - height },
    s: { left: center, top: target.bottom + gap },
    w: { left: target.left - gap - width, top: middle },
    e: { left: target.right + gap, top: middle },
  }[side];
}

/** How far something must move along one axis to lie within its room; the larger begins where that does. */
export function getShiftIntoRoom(
  start: number,
  size: number,
  roomStart: number,
  roomSize: number,
): number {
  return Math.max(roomStart, Math.min(start, roomStart + roomSize - size)) - start;
}
