/**
 * One press from its start to its end, whatever the device, and the decision whether it was a tap.
 *
 *         begin              dispatch …            end
 *   idle ───────▶ pressed ─────────────▶ pressed ───────▶ (lmr-tap) ▶ idle
 *
 * A tap has one start and one end, no cancel and no scrolling between them. It goes to the
 * innermost element around the start that also holds the end point.
 */
import $ from 'jquery';
import { findHandlingElement } from '#lib/handled-event';
import { log } from '#touchtracking/debug-panel';
import { getChain, getTrackedChain, isInScope, keepsFocus } from '#touchtracking/regions';
import type { TapEvent, TapEventType, TapPoint } from '#touchtracking/tap-event';
import { elIsFocusable } from '#touchtracking/text-taking';

/** The numbers stand in the log. */
const modes = { idle: 0, touch: 1, mouse: 2, keyboard: 3, pointer: 4 };
export type Mode = keyof typeof modes;

/** A browser event with what is down after it and what it changed. */
export interface Source {
  event: Event;
  target: EventTarget | null;
  touches: readonly TapPoint[];
  changedTouches: readonly TapPoint[];
}

interface Gesture {
  /** The element pressed and everything around it. */
  startChain: readonly Node[];
  keepsFocus: boolean;
  scrollOffsets: ReadonlyMap<Node, string>;
  counts: Record<TapEventType, number>;
  isCancelled: boolean;
}

const longHoldDelay = 500;
/**
 * So long after a touch, browsers may still send mouse events for it. The first part is a timer: on a
 * page that is busy it ends late, as those events come late.
 */
const ghostDelay = 1000;
const lateGhostDelay = 500;
/** A finger that moves less than this is still. */
const touchTolerance = 2;

let mode: Mode = 'idle';
let gesture = createGesture([]);
let lastPosition: { type: TapEventType; x: number; y: number } | undefined;
let longHoldTimer: ReturnType<typeof setTimeout> | undefined;
let ghostTimer: ReturnType<typeof setTimeout> | undefined;
let ghostsEnd = Number.NEGATIVE_INFINITY;
let lastTapTarget: Element | undefined;

export function getMode(): Mode {
  return mode;
}

/** The element pressed and everything around it, while something is pressed. */
export function getPressedChain(): readonly Node[] | undefined {
  return mode === 'idle' ? undefined : gesture.startChain;
}

/** Whether mouse events may come from a touch of just now. */
export function mayBeGhost(): boolean {
  return isTouched() || ghostTimer !== undefined || performance.now() < ghostsEnd;
}

export function getLastTapTarget(): Element | undefined {
  return lastTapTarget;
}

/** Whether the press leaves the focus where it is. Its handlers may have removed the target. */
export function keepsFocusDuringPress(target: EventTarget | null): boolean {
  return target instanceof Node && !target.isConnected ? gesture.keepsFocus : keepsFocus(target);
}

export function begin(newMode: Mode, target: EventTarget | null): void {
  log(`beginMode:${modes[newMode]}`);
  mode = newMode;
  lastTapTarget = undefined;
  for (const element of getTrackedChain(target)) {
    element.classList.add('lmr-depressed');
    if (takesFocusByTap(element)) element.classList.add('lmr-focus-by-tap');
  }
  gesture = createGesture(getChain(target), keepsFocus(target));
}

/** The gesture under way ends without a tap. */
export function preventTap(): void {
  gesture.isCancelled = true;
}

export function dispatch(
  type: TapEventType,
  source: Source,
  target = source.target as Element,
): void {
  log(`dispatchEvent:${type}`);
  if (!recordPosition(type, source.changedTouches[0])) return;
  const current = gesture;
  current.counts[type] += Math.max(1, source.changedTouches.length);
  const device = getDevice();
  const wasLongheld = device !== 'keyboard' && current.counts['lmr-longhold'] > 0;
  const tapEvent = new $.Event(source.event as unknown as string, {
    type,
    device,
    touches: source.touches,
    changedTouches: source.changedTouches,
    target,
    handlingElement: findHandlingElement(target),
    wasLongheld: () => wasLongheld,
    preventTap: () => {
      current.isCancelled = true;
    },
  } satisfies Partial<TapEvent>);

  clearTimeout(longHoldTimer);
  if (type === 'lmr-tapstart' && device !== 'keyboard' && source.touches.length === 1) {
    longHoldTimer = setTimeout(() => dispatch('lmr-longhold', source, target), longHoldDelay);
  }
  if (type === 'lmr-tap' && device === 'keyboard' && target instanceof HTMLAnchorElement) {
    target.click();
  }
  log(`trigger event:${type}`);
  $(target).trigger(tapEvent);
}

/** Dispatches the end or the cancel, and ends the gesture even if a handler fails. */
export function dispatchLast(type: 'lmr-tapend' | 'lmr-tapcancel', source: Source): void {
  try {
    dispatch(type, source);
  } finally {
    end(source);
  }
}

function end(source: Source) {
  log(`endMode:${modes[mode]}`);
  lastTapTarget = undefined;
  removeClass('lmr-depressed');
  const focused = document.activeElement as HTMLElement | null;
  if (focused && !keepsFocusDuringPress(source.target) && takesFocusByTap(focused)) focused.blur();
  removeClass('lmr-focus-by-tap');
  const target = findTapTarget(source);
  log(target ? `tap on <${target.localName} class="${target.className}">` : 'no tap');
  try {
    if (target) {
      lastTapTarget = target;
      dispatch('lmr-tap', source, target);
    }
  } finally {
    if (isTouched()) expectGhosts();
    mode = 'idle';
    gesture = createGesture([]);
  }
}

function createGesture(startChain: readonly Node[], isFocusKept = false): Gesture {
  return {
    startChain,
    keepsFocus: isFocusKept,
    scrollOffsets: new Map(startChain.map((node) => [node, getScrollOffset(node)])),
    counts: {
      'lmr-tapstart': 0,
      'lmr-tapmove': 0,
      'lmr-tapend': 0,
      'lmr-tapcancel': 0,
      'lmr-tap': 0,
      'lmr-longhold': 0,
    },
    isCancelled: false,
  };
}

/** False for a move that does not count as one. */
function recordPosition(type: TapEventType, { pageX: x, pageY: y }: TapPoint): boolean {
  if (type === 'lmr-tapmove' && lastPosition) {
    const distance = Math.abs(x - lastPosition.x) + Math.abs(y - lastPosition.y);
    const isResting = getDevice() === 'touch' && lastPosition.type === 'lmr-tapstart';
    if (distance === 0 || (isResting && distance < touchTolerance)) return false;
  }
  if (type === 'lmr-tapstart' || type === 'lmr-tapmove') lastPosition = { type, x, y };
  return true;
}

function getDevice(): TapEvent['device'] {
  if (mode === 'keyboard') return 'keyboard';
  return isTouched() ? 'touch' : 'mouse';
}

function isTouched(): boolean {
  return mode === 'touch' || mode === 'pointer';
}

function expectGhosts() {
  clearTimeout(ghostTimer);
  ghostTimer = setTimeout(() => {
    ghostTimer = undefined;
    ghostsEnd = performance.now() + lateGhostDelay;
  }, ghostDelay);
}

function findTapTarget({ target, changedTouches }: Source): Element | undefined {
  const { counts, isCancelled, startChain, scrollOffsets } = gesture;
  if (counts['lmr-tapstart'] !== 1 || counts['lmr-tapend'] !== 1) return undefined;
  if (counts['lmr-tapcancel'] > 0 || isCancelled) return undefined;
  if (startChain.some((node) => getScrollOffset(node) !== scrollOffsets.get(node))) {
    return undefined;
  }
  const elements = startChain.filter((node) => node instanceof Element);
  if (mode === 'keyboard') return elements[0];

  const { x, y } = getEndPoint(target, changedTouches[0]);
  for (const element of elements) {
    const { left, right, top, bottom } = element.getBoundingClientRect();
    if (left <= x && x <= right && top <= y && y <= bottom) return element;
    if (element.getAttribute('tapboundary') === 'true') return undefined;
  }
  return undefined;
}

/** Clicks made by programs, such as screen readers, have no position: they mean the middle. */
function getEndPoint(target: EventTarget | null, { clientX: x, clientY: y }: TapPoint) {
  if (x !== 0 || y !== 0 || !(target instanceof Element)) return { x, y };
  const { left, top, width, height } = target.getBoundingClientRect();
  return { x: left + width / 2, y: top + height / 2 };
}

function getScrollOffset(node: Node): string {
  if (node === document) return `${window.scrollX} ${window.scrollY}`;
  return node instanceof Element ? `${node.scrollLeft} ${node.scrollTop}` : '';
}

/** Texts keep a focus that a tap gave them, and keys never take one away. */
function takesFocusByTap(element: Element): boolean {
  return mode !== 'keyboard' && !elIsFocusable(element) && isInScope(element);
}

function removeClass(name: string) {
  for (const element of [...document.getElementsByClassName(name)]) element.classList.remove(name);
}
