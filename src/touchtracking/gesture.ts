/**
 * One press from its start to its end, whatever the device, and the decision whether it was a tap.
 *
 *         begin              dispatch …            end
 *   idle ───────▶ pressed ─────────────▶ pressed ───────▶ (lmr-tap) ▶ idle
 *
 * A tap has one start and one end, no cancel and no scrolling between them. It goes to the
 * innermost element around the start that also holds the end point.
 *
 * Each finger has a gesture of its own, and `resume` goes back to it.
 */
import $ from 'jquery';
import { findHandlingElement } from '#lib/handled-event';
import { log } from '#touchtracking/debug-panel';
import { isGhost } from '#touchtracking/ghosts';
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

export interface Gesture {
  /** The element pressed and everything around it. */
  startChain: readonly Node[];
  keepsFocus: boolean;
  scrollOffsets: ReadonlyMap<Node, string>;
  /** By the type of event. */
  counts: Map<TapEventType, number>;
  /** The time stamp of its first event. */
  startTime?: number;
  isCancelled: boolean;
}

const longHoldDelay = 500;
/** A finger that moves less than this is still. */
const touchTolerance = 2;

let mode: Mode = 'idle';
let gesture = createGesture([]);
let lastPosition: { type: TapEventType; x: number; y: number } | undefined;
let longHoldTimer: ReturnType<typeof setTimeout> | undefined;
/** The element that was tapped and everything around it. */
let lastTapped: readonly Element[] = [];
/** To be told when nothing is pressed any more. */
const waiting = new Set<() => void>();

export function getMode(): Mode {
  return mode;
}

/** The element pressed and everything around it, while something is pressed. */
export function getPressedChain(): readonly Node[] | undefined {
  return mode === 'idle' ? undefined : gesture.startChain;
}

/** Calls back once nothing is pressed any more, after the tap itself. */
export function runAfterPress(callback: () => void): void {
  if (mode === 'idle') callback();
  else waiting.add(callback);
}

/** Whether the mouse event at hand may come from a touch of just now. Beside a finger none counts. */
export function mayBeGhost(): boolean {
  return isTouched() || isGhost();
}

export function getLastTapTarget(): Element | undefined {
  return lastTapped[0];
}

/** Whether something else has come over what was tapped, such as a dialog that the tap has opened. */
export function isLastTapCovered({ clientX, clientY }: MouseEvent): boolean {
  const tapped = lastTapped.find((element) => element.isConnected);
  const found = document.elementFromPoint(clientX, clientY);
  return Boolean(tapped && found && !tapped.contains(found) && !found.contains(tapped));
}

/** Whether the press leaves the focus where it is. Its handlers may have removed the target. */
export function keepsFocusDuringPress(target: EventTarget | null): boolean {
  return target instanceof Node && !target.isConnected ? gesture.keepsFocus : keepsFocus(target);
}

export function begin(newMode: Mode, target: EventTarget | null): Gesture {
  log(`beginMode:${modes[newMode]}`);
  mode = newMode;
  lastTapped = [];
  for (const element of getTrackedChain(target)) {
    element.classList.add('lmr-depressed');
    if (takesFocusByTap(element)) element.classList.add('lmr-focus-by-tap');
  }
  gesture = createGesture(getChain(target), keepsFocus(target));
  return gesture;
}

/** What comes next belongs to that gesture. */
export function resume(other: Gesture): void {
  gesture = other;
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
  const count = current.counts.get(type) ?? 0;
  current.counts.set(type, count + Math.max(1, source.changedTouches.length));
  const device = getDevice();
  const wasLongheld = device !== 'keyboard' && current.counts.has('lmr-longhold');
  const { timeStamp } = source.event;
  current.startTime ??= timeStamp;
  const tapEvent = new $.Event(source.event as unknown as string, {
    type,
    device,
    touches: source.touches,
    changedTouches: source.changedTouches,
    target,
    handlingElement: findHandlingElement(target),
    wasLongheld: () => wasLongheld,
    isSlow: device !== 'keyboard' && timeStamp - current.startTime >= longHoldDelay,
    preventTap: () => {
      current.isCancelled = true;
    },
  } satisfies Partial<TapEvent>);

  clearTimeout(longHoldTimer);
  const isAlone = current.counts.get('lmr-tapstart') === 1 && !current.isCancelled;
  if (type === 'lmr-tapstart' && device !== 'keyboard' && isAlone) {
    longHoldTimer = setTimeout(() => {
      resume(current);
      dispatch('lmr-longhold', source, target);
    }, longHoldDelay);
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
  lastTapped = [];
  removeClass('lmr-depressed', source);
  const focused = document.activeElement as HTMLElement | null;
  if (focused && !keepsFocusDuringPress(source.target) && takesFocusByTap(focused)) {
    blurBesideSelection(focused);
  }
  removeClass('lmr-focus-by-tap', source);
  const tapped = findTapped(source);
  const [target] = tapped;
  log(target ? `tap on <${target.localName} class="${target.className}">` : 'no tap');
  try {
    if (target) {
      lastTapped = tapped;
      dispatch('lmr-tap', source, target);
    }
  } finally {
    if (source.touches.length === 0) becomeIdle();
  }
}

function becomeIdle() {
  mode = 'idle';
  gesture = createGesture([]);
  const callbacks = [...waiting];
  waiting.clear();
  for (const callback of callbacks) callback();
}

/** Safari forgets with the focus what the press has selected. */
function blurBesideSelection(focused: HTMLElement) {
  const selection = document.getSelection();
  const range = selection?.isCollapsed ? undefined : selection?.getRangeAt(0);
  focused.blur();
  if (range && selection?.isCollapsed) selection.addRange(range);
}

function createGesture(startChain: readonly Node[], isFocusKept = false): Gesture {
  return {
    startChain,
    keepsFocus: isFocusKept,
    scrollOffsets: new Map(startChain.map((node) => [node, getScrollOffset(node)])),
    counts: new Map(),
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

/** The element that is tapped and everything around it; nothing when the press was no tap. */
function findTapped({ target, changedTouches }: Source): readonly Element[] {
  const { counts, isCancelled, startChain, scrollOffsets } = gesture;
  if (counts.get('lmr-tapstart') !== 1 || counts.get('lmr-tapend') !== 1) return [];
  if (counts.has('lmr-tapcancel') || isCancelled) return [];
  if (startChain.some((node) => getScrollOffset(node) !== scrollOffsets.get(node))) return [];
  const elements = startChain.filter((node) => node instanceof Element);
  if (mode === 'keyboard') return elements;

  const { x, y } = getEndPoint(target, changedTouches[0]);
  const found = document.elementFromPoint(x, y);
  for (const [index, element] of elements.entries()) {
    const { left, right, top, bottom } = element.getBoundingClientRect();
    const isInside = left <= x && x <= right && top <= y && y <= bottom;
    // Small controls have an unseen edge for fingers.
    if (isInside || element.contains(found)) return elements.slice(index);
    if (element.getAttribute('tapboundary') === 'true') return [];
  }
  return [];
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

/** Other fingers that are still down go on pressing theirs. */
function removeClass(name: string, { touches }: Source) {
  for (const element of [...document.getElementsByClassName(name)]) {
    if (touches.length === 0 || gesture.startChain.includes(element))
      element.classList.remove(name);
  }
}
