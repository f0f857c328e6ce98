/*
 * Runs placeBubble for a bubble of 275 by 100 that is always wanted on the right. The rooms and
 * targets vary, so that it stays there or has to go below or above.
 */
import { expect, test } from 'vitest';
import type { Side } from '#lib/place-beside';
import { placeBubble } from './place-bubble';

const makeRect = (left: number, top: number, width: number, height: number) =>
  ({ left, top, width, height, right: left + width, bottom: top + height }) as DOMRect;
const size = { width: 275, height: 100 };

test.for<[string, DOMRect, DOMRect, Side]>([
  ['beside it', makeRect(0, 0, 844, 390), makeRect(0, 100, 300, 50), 'e'],
  ['below it', makeRect(0, 0, 390, 844), makeRect(0, 400, 390, 50), 's'],
  ['above it', makeRect(0, 0, 390, 600), makeRect(0, 480, 390, 50), 'n'],
  ['beside it in a low window', makeRect(0, 0, 667, 150), makeRect(0, 10, 300, 50), 'e'],
])(
  'a bubble for the right side of its target stands %s, all in view',
  ([, room, target, expected]) => {
    const { side, left, top, shift } = placeBubble(size, target, room, 'e');
    expect(side).toBe(expected);
    // Strict comparisons: touching an edge of the room would fail.
    expect(left + shift.x).toBeGreaterThan(room.left);
    expect(top + shift.y).toBeGreaterThan(room.top);
    expect(left + shift.x + size.width).toBeLessThan(room.right);
    expect(top + shift.y + size.height).toBeLessThan(room.bottom);
  },
);
