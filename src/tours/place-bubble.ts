/**
 * Finds the place of a tour's bubble: on the side of its target that the tour asks for, or else below
 * or above it, or wherever it fits.
 */
import { getShiftIntoRoom, placeBeside, type Side, type Size, sides } from '#lib/place-beside';

interface Place {
  side: Side;
  /** Of the bubble, whose arrow is in the middle of its side. */
  left: number;
  top: number;
  /** Moves the box, but not the arrow, into the room. */
  shift: { x: number; y: number };
}

/** Between the bubble and its target, in pixels. */
const GAP = 10;
/** What stays free between the box and the edges of the room, in pixels. */
const MARGIN = 1;

export function placeBubble(size: Size, target: DOMRect, room: DOMRect, wanted: Side): Place {
  /** What remains of the room when the bubble stands on that side. */
  const rest: Record<Side, number> = {
    n: target.top - room.top - GAP - size.height,
    s: room.bottom - target.bottom - GAP - size.height,
    w: target.left - room.left - GAP - size.width,
    e: room.right - target.right - GAP - size.width,
  };
  const side =
    [wanted, ...sides].find((name) => rest[name] >= 0) ??
    sides.reduce((best, name) => (rest[name] > rest[best] ? name : best));
  const { left, top } = placeBeside(size, target, side, GAP);
  const shift = {
    x: getShiftIntoRoom(left, size.width, room.left + MARGIN, room.width - 2 * MARGIN),
    y: getShiftIntoRoom(top, size.height, room.top + MARGIN, room.height - 2 * MARGIN),
  };
  return { side, left, top, shift };
}
