/**
 * Keeps popovers within reach.
 *
 * A popover is a box beside the control that opened it, and an arrow that stays at that control. The
 * box is never higher or wider than the part of the calculator that no keypad covers, moves off its
 * edges and scrolls inside. Style sheets say where it stands by nature, and move it by the two shifts.
 */
import { getShiftIntoRoom } from '#lib/place-beside';
import { scrollVisible } from '#scroll_helpers';

/** What stays free between a box and the edges of its room, as all sizes here in pixels. */
const MARGIN = 2;
/** What shows above and below the focused field. */
const MARGIN_OF_FIELD = 12;
/** An arrow so far from the side of its box points from nowhere. */
const TOLERANCE = 4;
/** How long a box waits before it takes more room, in milliseconds. */
const PATIENCE = 300;

/** The boxes that wait for more room, with what they will get. */
const waiting = new Map<HTMLElement, number>();

/**
 * To be called whenever the box, its place or its calculator may have changed. Without a height, the
 * room is the whole calculator.
 *
 * A press in the box closes the keypad, perhaps only until another field has the focus. What is
 * pressed must stay under the finger, so the box takes its new room later.
 */
export function fitPopover(box: HTMLElement, roomHeight?: number): void {
  const height = roomHeight ?? findCalculator(box).height;
  const earlierHeight = Number.parseFloat(box.style.getPropertyValue('--lmr-room-height'));
  if (height - 2 * MARGIN > earlierHeight) {
    if (!waiting.has(box)) setTimeout(() => takeRoom(box), PATIENCE);
    waiting.set(box, height);
  } else {
    waiting.delete(box);
    place(box, height);
    if (height - 2 * MARGIN !== earlierHeight) showFocusedField(box);
  }
}

function takeRoom(box: HTMLElement): void {
  const height = waiting.get(box);
  if (height !== undefined && box.isConnected && box.querySelector('.lmr-depressed')) {
    setTimeout(() => takeRoom(box), PATIENCE);
    return;
  }
  waiting.delete(box);
  if (height !== undefined && box.isConnected) place(box, height);
}

function place(box: HTMLElement, roomHeight: number): void {
  const { left, top, width } = findCalculator(box);
  const room = { width: width - 2 * MARGIN, height: roomHeight - 2 * MARGIN };
  const setSize = (name: string, size: number) =>
    box.style.setProperty(`--lmr-${name}`, `${size}px`);
  setSize('room-width', room.width);
  setSize('room-height', room.height);
  setSize('shift-x', 0);
  setSize('shift-y', 0);
  const natural = box.getBoundingClientRect();
  setSize('shift-x', getShiftIntoRoom(natural.left, natural.width, left + MARGIN, room.width));
  setSize('shift-y', getShiftIntoRoom(natural.top, natural.height, top + MARGIN, room.height));

  const arrow = box.parentElement!.querySelector<HTMLElement>('.lmr-arrow, .lmr-triangle');
  if (arrow) arrow.style.visibility = isBeside(arrow, box) ? '' : 'hidden';
}

const findCalculator = (box: HTMLElement) => box.closest('.lmr-container')!.getBoundingClientRect();

/** The browser has scrolled to the field when it got the focus; the keypad may have come since. */
function showFocusedField(box: HTMLElement): void {
  const focused = document.activeElement;
  if (focused && box.contains(focused)) scrollVisible(focused, box, MARGIN_OF_FIELD);
}

function isBeside(arrow: HTMLElement, box: HTMLElement): boolean {
  const a = arrow.getBoundingClientRect();
  const b = box.getBoundingClientRect();
  const meets = (...sides: [number, number][]) =>
    sides.some(([one, other]) => Math.abs(one - other) <= TOLERANCE);
  const isLevel = a.top >= b.top && a.bottom <= b.bottom;
  const isInLine = a.left >= b.left && a.right <= b.right;
  return (
    (isLevel && meets([a.right, b.left], [a.left, b.right])) ||
    (isInLine && meets([a.bottom, b.top], [a.top, b.bottom]))
  );
}
