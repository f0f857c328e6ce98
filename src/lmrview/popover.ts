/**
 * Popovers: boxes beside the control that opened them, with an arrow that points at it. Each says on
 * its root which control that is and where the box stands:
 *
 *     <div class="lmr-popover" beside={() => ({ control, place: 'se' })}>
 *       <div class="lmr-popover-interior">…</div>
 *       <div class="lmr-arrow" />
 *     </div>
 *
 * With `close`, Escape and a press on anything else close it, too.
 *
 * A box never leaves what the user sees of its calculator, or of the page when it belongs to none; what
 * is larger scrolls inside. An open popover is measured in every frame. So it follows whatever scrolls,
 * slides or grows, and nobody has to tell it. The getter is only read when the view is updated.
 */
import '#styles/popover.css';
import { clamp } from '#core/lib/clamp';
import { cancelAnimationFrame, requestAnimationFrame } from '#lib/animation-frame';
import {
  getShiftIntoRoom,
  type Place,
  placeBeside,
  pointArrow,
  type Side,
} from '#lib/place-beside';
import { scrollVisible } from '#scroll_helpers';
import { addCustomAttribute, type Getter } from '#submodules/lmrview/lmrview';
import { type Closing, closeFromOutside } from './close-from-outside';

export interface Beside extends Closing {
  place: Place;
  /** Of the upper part of the calculator that nothing covers; without it all of the calculator. */
  roomHeight?: number;
}

declare module '#submodules/lmrview/src/element-attributes' {
  interface ElementAttributes {
    /** On the root of a popover. */
    beside?: Getter<Beside>;
  }
}

/** Between the box and its control, in pixels as all lengths here. */
const GAP = 8;
/** What stays free between a box and the edges of its room. */
const MARGIN = 4;
/** From the arrow to the next corner of the box, where the control is not wider. */
const INSET = 22;
/** The arrow needs so much of a straight edge on either side of it. */
const ARROW_ROOM = 16;
/** A box covers its control where less room is left beside it. */
const LEAST_SIZE = 200;
/** What shows above and below the focused field. */
const MARGIN_OF_FIELD = 12;
/** How long a box waits before it takes more room, in milliseconds. */
const PATIENCE = 300;

addCustomAttribute('beside', (getBeside: Getter<Beside>) => {
  let beside: Beside | undefined;
  let frame = 0;
  let stopClosing: (() => void) | undefined;
  return {
    bindings: {
      onUpdate() {
        beside = getBeside();
      },
      onMount(node) {
        const popover = new Popover(node as HTMLElement);
        const follow = () => {
          // The control may come, or be made anew, after the popover was updated.
          if (!beside?.control?.isConnected) beside = getBeside();
          popover.stand(beside);
          frame = requestAnimationFrame(follow);
        };
        follow();
        if (beside?.close) stopClosing = closeFromOutside(node as Element, () => beside);
      },
      willUnmount: () => {
        cancelAnimationFrame(frame);
        stopClosing?.();
      },
    },
  };
});

class Popover {
  private _roomHeight = Number.POSITIVE_INFINITY;
  /** When the room was last no higher than it is taken to be. */
  private _lastFit = 0;
  private _asked: Place | undefined;
  private _place!: Place;

  constructor(private readonly _root: HTMLElement) {}

  stand({ control, place, roomHeight }: Beside): void {
    if (!control?.isConnected) return;
    const root = this._root;
    const target = control.getBoundingClientRect();
    const isLower = this._takeHeight(roomHeight);
    const room = this._findRoom(target);
    const lengths = {
      n: target.top - room.top - GAP,
      s: room.bottom - target.bottom - GAP,
      w: target.left - room.left - GAP,
      e: room.right - target.right - GAP,
    };
    // It stays there when it grows: what is pressed in it must not leap to the other side.
    if (place !== this._asked) {
      this._asked = place;
      this._place = findPlace(place, lengths, root.getBoundingClientRect());
    }
    const side = this._place[0] as Side;
    const isUpright = isAboveOrBelow(side);
    const length = lengths[side] < LEAST_SIZE ? Number.POSITIVE_INFINITY : lengths[side];
    const [maxWidth, maxHeight] = isUpright
      ? [room.width, Math.min(room.height, length)]
      : [Math.min(room.width, length), room.height];
    root.style.setProperty('--lmr-room-width', `${maxWidth}px`);
    root.style.setProperty('--lmr-room-height', `${maxHeight}px`);
    if (isLower) showFocusedField(root);

    const box = root.getBoundingClientRect();
    const inset = Math.max(INSET, (isUpright ? target.width : target.height) / 2);
    const { left, top } = placeBeside(box, target, this._place, GAP, inset);
    const shiftX = getShiftIntoRoom(left, box.width, room.left, room.width);
    const shiftY = getShiftIntoRoom(top, box.height, room.top, room.height);
    // A host page may show its calculator smaller or larger.
    const scale = box.width / root.offsetWidth || 1;
    move(root, 'left', (left + shiftX - box.left) / scale);
    move(root, 'top', (top + shiftY - box.top) / scale);

    const arrow = root.querySelector<HTMLElement>('.lmr-arrow, .lmr-triangle')!;
    const [middle, reach, size, shift] = isUpright
      ? [target.left + target.width / 2 - left - shiftX, target.width / 2, box.width, shiftY]
      : [target.top + target.height / 2 - top - shiftY, target.height / 2, box.height, shiftX];
    const along = clamp(middle, ARROW_ROOM, size - ARROW_ROOM);
    pointArrow(arrow, side, `${along / scale}px`);
    const isBeside = shift === 0 && Math.abs(along - middle) <= reach;
    arrow.style.visibility = isBeside ? '' : 'hidden';
  }

  /**
   * Says whether the room has become lower.
   *
   * A press in the box closes the keypad, perhaps only until another field has the focus. What is
   * pressed must stay under the finger, so the box takes more room later.
   */
  private _takeHeight(height = Number.POSITIVE_INFINITY): boolean {
    const now = performance.now();
    const isLower = height < this._roomHeight;
    if (height <= this._roomHeight) this._lastFit = now;
    else if (now < this._lastFit + PATIENCE || this._root.querySelector('.lmr-depressed'))
      return false;
    this._roomHeight = height;
    return isLower;
  }

  /** What the user sees of the calculator; a popover goes out of view with its control. */
  private _findRoom(target: DOMRect): DOMRect {
    const { clientWidth, clientHeight } = document.documentElement;
    const page = new DOMRect(0, 0, clientWidth, clientHeight);
    const all = this._root.closest('.lmr-container')?.getBoundingClientRect() ?? page;
    const left = Math.max(all.left, Math.min(0, target.left)) + MARGIN;
    const top = Math.max(all.top, Math.min(0, target.top)) + MARGIN;
    const right = Math.min(all.right, Math.max(clientWidth, target.right)) - MARGIN;
    const end = Math.min(all.bottom, all.top + this._roomHeight);
    const bottom = Math.min(end, Math.max(clientHeight, target.bottom)) - MARGIN;
    return new DOMRect(left, top, right - left, bottom - top);
  }
}

const isAboveOrBelow = (side: Side) => side === 'n' || side === 's';

const opposite = { n: 's', s: 'n', w: 'e', e: 'w' } as const;

/** Where the whole box has room: as asked, on the other side, or before it covers its control, around the corner. */
function findPlace(place: Place, lengths: Record<Side, number>, box: DOMRect): Place {
  const [side, way] = place as unknown as [Side, Side | undefined];
  const places = [place, `${opposite[side]}${way ?? ''}`];
  if (way && lengths[side] < LEAST_SIZE) places.push(`${way}${side}`, `${opposite[way]}${side}`);
  const hasRoom = ([other]: string) =>
    lengths[other as Side] >= (isAboveOrBelow(other as Side) ? box.height : box.width);
  return (places.find(hasRoom) as Place | undefined) ?? place;
}

/** Parts of a pixel are errors of rounding. */
function move(root: HTMLElement, edge: 'left' | 'top', distance: number): void {
  if (Math.abs(distance) < 0.5) return;
  root.style[edge] = `${(Number.parseFloat(root.style[edge]) || 0) + distance}px`;
}

/** The browser has scrolled to the field when it got the focus; the keypad may have come since. */
function showFocusedField(root: HTMLElement): void {
  const focused = document.activeElement;
  if (!focused || !root.contains(focused)) return;
  const box = focused.closest('.lmr-popover-interior, .lmr-options-menu')!;
  // What has the focus in a math field is a dot at its upper edge.
  scrollVisible(focused.closest('.lmr-math-field') ?? focused, box, MARGIN_OF_FIELD);
}
