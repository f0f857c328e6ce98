/**
 * Both presses of a double click mean one control. When another one has come under the pointer between
 * them, as rows move up or a menu closes, the second press goes nowhere. Who goes on pressing means what
 * comes, as when deleting one row after another.
 */
import { isGhost } from '#touchtracking/ghosts';
import { getChain, isInScope, toElement } from '#touchtracking/regions';

/** A finger that comes down so soon and so close to its last tap taps twice: milliseconds, pixels. */
const DOUBLE_TAP_TIME = 350;
const DOUBLE_TAP_DISTANCE = 20;

/** The pointer that was pressed last. */
let pointerId = 0;
let lastPressed: readonly Node[] = [];
/** The press before: what it hit, its number in a quick row, and when the finger, if it was one, left. */
let last: { x: number; y: number; control: Element | null; count: number; end: number } | undefined;
/** The press at hand is a second one, and misses the control of the first. */
let isStray = false;

/** What the user pressed last and everything around it; nothing once a key was used. */
export function getLastPressed(): readonly Node[] {
  return lastPressed;
}

/** To be called first: nothing on the page hears of a stray press. */
export function install(): void {
  listen('pointerdown', (event) => {
    pointerId = event.pointerId;
    isStray = false;
    // Some pens touch as fingers do, and no real mouse event follows.
    if (event.pointerType === 'pen') lastPressed = getChain(event.target);
    if (event.pointerType !== 'touch') return;
    press(event, findTouched(event), isNearLast(event) ? last!.count + 1 : 1);
  });
  // Here the system tells how often the mouse was clicked.
  listen('mousedown', (event) => {
    if (!isGhost()) press(event, event.target, event.detail);
  });
  listen('keydown', () => {
    lastPressed = [];
  });
  listen('pointerup', ({ timeStamp, pointerType }) => {
    if (last && pointerType === 'touch') last.end = timeStamp;
  });
  for (const type of [
    'pointerdown',
    'pointermove',
    'pointerup',
    'touchstart',
    'touchmove',
    'touchend',
    'mousedown',
    'mouseup',
    'click',
    'dblclick',
  ] as const) {
    listen(type, (event) => {
      // Keys and programs click, too, another finger may be at work, and the mouse moves on unpressed.
      const isOther =
        (type === 'click' && event.detail === 0) ||
        (type === 'pointermove' && (event as PointerEvent).buttons === 0) ||
        (type.startsWith('pointer') && (event as PointerEvent).pointerId !== pointerId);
      if (!isStray || isOther) return;
      event.stopImmediatePropagation();
      // The finger may still scroll.
      if (type !== 'touchstart' && type !== 'touchmove') event.preventDefault();
    });
  }
}

/**
 * Chromium guesses what a finger means from all that lies near it, which helps beside a small icon. But at
 * the edge of a control it may guess the next one, below the window nothing but the document, and
 * elsewhere what is there for the mouse only.
 */
function findTouched({ target, clientX, clientY }: PointerEvent): EventTarget | null {
  const isMissed = (element: unknown) =>
    element === document.documentElement ||
    (element instanceof Element && element.closest('[mouseonly]') !== null);
  const found = document.elementsFromPoint(clientX, clientY).find((it) => !isMissed(it));
  if (!found || isMissed(target)) return found ?? target;
  const control = isInScope(found) ? findControl(found) : null;
  return control && !control.contains(target as Node) ? found : target;
}

function press({ clientX: x, clientY: y }: MouseEvent, target: EventTarget | null, count: number) {
  const control = findControl(target);
  const isSecondOfTwo = count === 2 && isInScope(target) && !!last && control !== last.control;
  isStray = isSecondOfTwo && !isInPlace(last!) && !(isKey(control) && isKey(last!.control));
  last = { x, y, control, count, end: Number.NEGATIVE_INFINITY };
  if (!isStray) lastPressed = getChain(target);
}

/** One types faster than one taps twice, also on keys that change their place. */
function isKey(control: Element | null): boolean {
  return control?.hasAttribute('lmr-command') === true;
}

/** Who presses beside a control that is still there means another one, as on a keypad. */
function isInPlace({ x, y, control }: NonNullable<typeof last>): boolean {
  return findControl(document.elementFromPoint(x, y)) === control;
}

function findControl(target: EventTarget | null): Element | null {
  const controls =
    '[ontap], [role]:not([role=heading]), [tabindex], a, button, input, textarea, select';
  return toElement(target)?.closest(controls) ?? null;
}

function isNearLast({ clientX, clientY, timeStamp }: PointerEvent): boolean {
  if (!last || timeStamp - last.end > DOUBLE_TAP_TIME) return false;
  return Math.hypot(clientX - last.x, clientY - last.y) < DOUBLE_TAP_DISTANCE;
}

function listen<Type extends keyof WindowEventMap>(
  type: Type,
  handler: (event: WindowEventMap[Type]) => void,
) {
  window.addEventListener(type, handler, { capture: true, passive: false });
}
