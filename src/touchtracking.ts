/**
 * Taps: one family of events for fingers, pointers, the mouse and the Enter and Space keys. Views
 * listen to these and never to clicks.
 *
 * The events reach every element of the page. What a press looks like, taps by key and where the
 * focus goes are looked after only inside monitored elements.
 *
 * Each press meets these questions, in this order. A new guard belongs where its question is asked:
 *
 * 1. Has somebody pressed, or has the browser made the event up after a touch? `isGhost` in ghosts.ts.
 * 2. Which control is meant? In double-press.ts, `findTouched` looks what is under a finger, and `press`
 *    drops the second press of a double click when another control has come under it, unless both are keys
 *    of a keypad (`isKey`).
 * 3. What if something is pressed already? The listeners below hear no mouse beside a finger, no finger beside
 *    the mouse, and tell several fingers apart. `letGo` ends a press whose release got lost.
 * 4. Was it a tap, and on what? `findTapped` in gesture.ts. A view that knows better calls `preventTap`.
 * 5. What may the browser still do with it? The listeners of `touchend`, `mousedown` and `click` below keep it
 *    from moving the focus and from pressing what the tap has opened.
 *
 * A press taps once at most, and always ends, even if a handler fails.
 */
import { install as installGhostTests } from '#ipad.ghostevents';
import { ENTER, lookup, SPACEBAR } from '#keys';
import { whenDocumentReady } from '#lib/document-ready';
import { log, showLogPanel } from '#touchtracking/debug-panel';
import { getLastPressed, install as installDoublePress } from '#touchtracking/double-press';
import {
  begin,
  dispatch,
  dispatchLast,
  type Gesture,
  getLastTapTarget,
  getMode,
  getPressedChain,
  isLastTapCovered,
  keepsFocusDuringPress,
  mayBeGhost,
  preventTap,
  resume,
  type Source,
} from '#touchtracking/gesture';
import { install as installGhosts } from '#touchtracking/ghosts';
import { clearHover, updateHover } from '#touchtracking/hover';
import { isInScope, markContainer, markIgnored, toElement } from '#touchtracking/regions';
import type { TapPoint } from '#touchtracking/tap-event';
import './touchtracking.css';

export { followFinger } from '#touchtracking/follow-finger';
export { runAfterPress } from '#touchtracking/gesture';
export type { TapEvent, TapEventType, TapPoint } from '#touchtracking/tap-event';
export { elIsFocusable } from '#touchtracking/text-taking';
export { getLastPressed };

/** Makes the element a tap container. */
export function monitor(element: Element): void {
  markContainer(element);
  showLogPanel(element);
}

/** Ends the tracked region for everything inside the element. */
export function ignore(element: Element): void {
  markIgnored(element);
}

/** Whether something is pressed right now. */
export function isTapActive(): boolean {
  return getMode() !== 'idle';
}

/** The fingers that are down, each with its latest event. */
const fingers = new Map<number, { event: PointerEvent; gesture: Gesture }>();
/** The latest event of the mouse since its press began. */
let lastMouse: MouseEvent;

if (typeof document !== 'undefined') {
  installGhosts();
  installDoublePress();
  listenToTouches();
  listenToPointers();
  listenToMouse();
  listenToKeys();
  installGhostTests({ isGhostEvent, evtInScope: (event) => isInScope(event.target) });
}

function listenToTouches() {
  on('touchstart', (event) => {
    if (getMode() === 'mouse' || getMode() === 'pointer') return;
    if (getMode() !== 'touch') begin('touch', event.touches[0].target);
    clearHover();
    dispatch('lmr-tapstart', fromTouch(event));
  });
  on('touchmove', (event) => {
    if (getMode() === 'touch') dispatch('lmr-tapmove', fromTouch(event));
  });
  on('touchend', (event) => {
    const [touched] = getLastPressed();
    // Mouse events on something else would take the focus away from it.
    if (touched && touched !== event.target && event.cancelable) event.preventDefault();
    finish(event, 'lmr-tapend');
  });
  on('touchcancel', (event) => finish(event, 'lmr-tapcancel'));

  function finish(event: TouchEvent, type: 'lmr-tapend' | 'lmr-tapcancel') {
    if (getMode() !== 'touch') return;
    if (event.touches.length === 0) dispatchLast(type, fromTouch(event));
    else dispatch(type, fromTouch(event));
  }
}

function listenToPointers() {
  on('pointerdown', (event) => {
    if (event.pointerType !== 'touch' || getMode() === 'mouse' || getMode() === 'touch') return;
    // It is the only one: nobody told that those before it have left.
    if (event.isPrimary) letGo();
    // On a keypad thumbs do not wait for each other.
    const pressed = getLastPressed();
    if (getKeypad(pressed)) {
      for (const earlier of [...fingers.values()]) {
        if (getKeypad(earlier.gesture.startChain)) lift(earlier.event, 'lmr-tapend');
      }
    }
    // The tap of an earlier one, such as on Shift, may have replaced the key.
    const isThere = pressed[0].isConnected;
    const touched = isThere ? pressed[0] : document.elementFromPoint(event.clientX, event.clientY);
    const gesture = begin('pointer', touched);
    for (const { gesture: other } of fingers.values()) {
      // Two fingers on one thing pinch it.
      if (other.startChain[0] === gesture.startChain[0]) {
        other.isCancelled = gesture.isCancelled = true;
      }
    }
    clearHover();
    fingers.set(event.pointerId, { event, gesture });
    dispatch('lmr-tapstart', fromPointer(event, gesture));
  });
  on('pointermove', (event) => {
    const finger = fingers.get(event.pointerId);
    if (!finger) return;
    finger.event = event;
    resume(finger.gesture);
    dispatch('lmr-tapmove', fromPointer(event, finger.gesture));
  });
  on('pointerup', (event) => lift(event, 'lmr-tapend'));
  on('pointercancel', (event) => lift(event, 'lmr-tapcancel'));
  // The click of a touch goes to what lies there by then.
  document.addEventListener(
    'click',
    (event) => {
      if ((event as PointerEvent).pointerType !== 'touch' || !isInScope(event.target)) return;
      if (!isLastTapCovered(event)) return;
      event.preventDefault();
      event.stopPropagation();
    },
    true,
  );

  function getKeypad([touched]: readonly Node[]) {
    return toElement(touched)?.closest('[multitap]');
  }
}

function lift(event: PointerEvent, type: 'lmr-tapend' | 'lmr-tapcancel') {
  const finger = fingers.get(event.pointerId);
  if (!finger) return;
  fingers.delete(event.pointerId);
  resume(finger.gesture);
  dispatchLast(type, fromPointer(event, finger.gesture));
}

/** What is pressed ends where it is, without a tap. */
function letGo() {
  preventTap();
  if (getMode() === 'mouse') dispatchLast('lmr-tapend', { ...fromMouse(lastMouse), touches: [] });
  for (const { event, gesture } of [...fingers.values()]) {
    gesture.isCancelled = true;
    lift(event, 'lmr-tapend');
  }
}

function listenToMouse() {
  on('mousedown', (event) => {
    if (event.button !== 0) return;
    if (mayBeGhost()) {
      log('ignored mousedown');
      const takesText = toElement(event.target)?.matches('input, textarea, select');
      // The tap may have moved another field to where the finger was.
      const isTapped = (getLastTapTarget() ?? event.target) === event.target;
      if (isInScope(event.target) && !(takesText && isTapped)) event.preventDefault();
      return;
    }
    lastMouse = event;
    begin('mouse', event.target);
    dispatch('lmr-tapstart', fromMouse(event));
  });
  on('mousemove', (event) => {
    if (mayBeGhost()) {
      log('ignored mousemove');
      return;
    }
    // Another program came to the front, and nobody told of the release.
    if (getMode() === 'mouse' && event.buttons === 0 && lastMouse.buttons > 0) letGo();
    lastMouse = event;
    updateHover(event.target, getPressedChain());
    dispatch('lmr-tapmove', fromMouse(event));
  });
  on('mouseup', (event) => {
    if (event.button !== 0 || getMode() !== 'mouse' || mayBeGhost()) return;
    dispatchLast('lmr-tapend', fromMouse(event));
  });
  document.documentElement.addEventListener('mouseleave', () => {
    if (!isTapActive() && !mayBeGhost()) clearHover();
  });
  whenDocumentReady(() => {
    on('mousedown', (event) => {
      if (event.button !== 0 || !keepsFocusDuringPress(event.target)) return;
      event.preventDefault();
      clearSelectedText();
    });
  });
}

function listenToKeys() {
  const nativelyActive =
    'a:not([ontap]), button, input, textarea, select, [role=textbox], [contenteditable=true]';
  on('keydown', (event) => {
    const key = lookup(event);
    if ((key !== ENTER && key !== SPACEBAR) || !isInScope(event.target)) return;
    if (toElement(event.target)?.matches(nativelyActive)) return;
    event.preventDefault();
    if (event.repeat) return;
    letGo();
    begin('keyboard', event.target);
    dispatch('lmr-tapstart', fromKey(event));
  });
  // Any key ends the press: the one that began it may have been released outside the page.
  on('keyup', (event) => {
    if (getMode() === 'keyboard') dispatchLast('lmr-tapend', fromKey(event));
  });
}

/** Handlers may prevent the default of touches, so the browser must not take them as passive. */
function on<K extends keyof DocumentEventMap>(
  type: K,
  handler: (event: DocumentEventMap[K]) => void,
) {
  document.addEventListener(
    type,
    (event) => {
      log(`document.on:${type}`);
      handler(event);
    },
    { passive: false },
  );
}

function fromTouch(event: TouchEvent): Source {
  const toPoints = (touches: TouchList) =>
    Array.from(touches, (touch) => toPoint(touch, touch.identifier));
  return {
    event,
    target: event.target,
    touches: toPoints(event.touches),
    changedTouches: toPoints(event.changedTouches),
  };
}

function fromPointer(event: PointerEvent, { startChain: [touched] }: Gesture): Source {
  return {
    event,
    // Its handlers may have replaced it.
    target: touched.isConnected ? touched : event.target,
    touches: Array.from(fingers, ([identifier, finger]) => toPoint(finger.event, identifier)),
    changedTouches: [toPoint(event, event.pointerId)],
  };
}

function fromMouse(event: MouseEvent): Source {
  const points = [toPoint(event)];
  const touches = event.type === 'mouseup' ? [] : points;
  return { event, target: event.target, touches, changedTouches: points };
}

function fromKey(event: KeyboardEvent): Source {
  const points = [toPoint({ pageX: 0, pageY: 0, clientX: 0, clientY: 0, screenX: 0, screenY: 0 })];
  const touches = event.type === 'keyup' ? [] : points;
  return { event, target: event.target, touches, changedTouches: points };
}

function toPoint(
  { pageX, pageY, clientX, clientY, screenX, screenY }: Omit<TapPoint, 'identifier' | 'x' | 'y'>,
  identifier?: number,
): TapPoint {
  return { identifier, x: pageX, y: pageY, pageX, pageY, clientX, clientY, screenX, screenY };
}

/** Where pointer events are missing, a touch is followed by mouse events on whatever is there by then. */
function isGhostEvent({ target }: Event): boolean {
  if ('PointerEvent' in window || !mayBeGhost()) return false;
  const tapped = getLastTapTarget();
  const element = toElement(target);
  const isRelated = tapped && element && (tapped.contains(element) || element.contains(tapped));
  if (!isRelated) log('found ghost event');
  return !isRelated;
}

function clearSelectedText() {
  const selection = window.getSelection();
  if (selection?.rangeCount !== 1) return;
  const { startContainer, endContainer } = selection.getRangeAt(0);
  if (startContainer !== endContainer) return;
  if (toElement(startContainer)?.closest('.lmr-text-selectable')) selection.removeAllRanges();
}
