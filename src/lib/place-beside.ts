/**
 * Where boxes stand that belong to something on the page: tips, the bubbles of tours and popovers. All
 * lengths are in pixels.
 */

export const sides = ['s', 'n', 'e', 'w'] as const;
/** Of the target, on which the box stands. */
export type Side = (typeof sides)[number];
/** The side and, where the box is not in its middle, the way that it reaches: "se" is below, to the right. */
export type Place = Side | `${'n' | 's'}${'e' | 'w'}` | `${'e' | 'w'}${'n' | 's'}`;

export interface Size {
  width: number;
  height: number;
}

/** The upper left corner of the box; one that reaches begins that far before the middle of its target. */
export function placeBeside(
  { width, height }: Size,
  target: DOMRect,
  place: Place,
  gap: number,
  inset = 0,
): { left: number; top: number } {
  const [side, way] = place as unknown as [Side, Side | undefined];
  const center = target.left + target.width / 2;
  const middle = target.top + target.height / 2;
  const start = (size: number) => {
    if (way === undefined) return -size / 2;
    return way === 'e' || way === 's' ? -inset : inset - size;
  };
  return {
    n: { left: center + start(width), top: target.top - gap - height },
    s: { left: center + start(width), top: target.bottom + gap },
    w: { left: target.left - gap - width, top: middle + start(height) },
    e: { left: target.right + gap, top: middle + start(height) },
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

/**
 * Lets the arrow of a box point at the target from a place along that side. Its sheet draws it as the
 * upper left half of a square, whose middle stands where it is put.
 */
export function pointArrow(arrow: HTMLElement, side: Side, along: string): void {
  const [left, top, turn] = {
    s: [along, '0', 45],
    w: ['100%', along, 135],
    n: [along, '100%', 225],
    e: ['0', along, 315],
  }[side];
  Object.assign(arrow.style, { left, top, rotate: `${turn}deg` });
}
