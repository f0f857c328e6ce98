/**
 * Both presses of a double click mean one control. When another one has come under the pointer between
 * them, as rows move up or a menu closes, the second press goes nowhere.
 */
import { getChain, isInScope, toElement } from '#touchtracking/regions';

/** A finger that comes down so soon and so close to its last tap taps twice: milliseconds, pixels. */
const DOUBLE_TAP_TIME = 350;
const DOUBLE_TAP_DISTANCE = 20;

const controls = '[ontap], [role], [tabindex], a, button, input, textarea, select';

let isFinger = false;
let lastPressed: readonly Node[] = [];
let lastControl: Element | undefined;
let lastTap: { x: number; y: number; time: number } | undefined;
/** The press at hand is a second one, and misses the control of the first. */
let isStray = false;

/** What the user pressed last and everything around it; nothing once a key was used. */
export function getLastPressed(): readonly Node[] {
  return lastPressed;
}

/** To be called first: nothing on the page hears of a stray press. */
export function install(): void {
  listen('pointerdown', (event) => {
    isFinger = event.pointerType === 'touch';
    isStray = false;
    if (isFinger) press(event, isNearLastTap(event));
  });
  // Here the system tells how often the mouse was clicked.
  listen('mousedown', (event) => {
    if (!isFinger) press(event, event.detail > 1);
  });
  listen('keydown', () => {
    lastPressed = [];
  });
  listen('pointerup', ({ clientX: x, clientY: y, timeStamp: time }) => {
    lastTap = isFinger ? { x, y, time } : undefined;
  });
  // The finger may still scroll: what it does natively is only kept from the end of the touch on.
  for (const type of [
    'pointerdown',
    'pointermove',
    'pointerup',
    'touchstart',
    'touchmove',
  ] as const) {
    listen(type, (event) => {
      if (isStray) event.stopImmediatePropagation();
    });
  }
  for (const type of ['touchend', 'mousedown', 'mouseup', 'click', 'dblclick'] as const) {
    listen(type, (event) => {
      if (!isStray) return;
      event.stopImmediatePropagation();
      event.preventDefault();
    });
  }
}

function press({ target }: MouseEvent, isSecond: boolean) {
  const control = toElement(target)?.closest(controls) ?? undefined;
  isStray = isSecond && control !== lastControl && isInScope(target) && !isKey(control);
  lastControl = control;
  if (!isStray) lastPressed = getChain(target);
}

/** Keys stay where they are, and are pressed fast. */
function isKey(control: Element | undefined): boolean {
  const keypad = control?.closest('[multitap]');
  return Boolean(keypad?.contains(lastControl ?? null));
}

function isNearLastTap({ clientX, clientY, timeStamp }: PointerEvent): boolean {
  if (!lastTap || timeStamp - lastTap.time > DOUBLE_TAP_TIME) return false;
  return Math.hypot(clientX - lastTap.x, clientY - lastTap.y) < DOUBLE_TAP_DISTANCE;
}

function listen<Type extends keyof WindowEventMap>(
  type: Type,
  handler: (event: WindowEventMap[Type]) => void,
) {
  window.addEventListener(type, handler, { capture: true, passive: false });
}
