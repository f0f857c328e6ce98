/**
 * Watches an element of the host page and tells when it enters the document, leaves it, changes its
 * size on the screen or goes out of sight.
 *
 * All detectors look in the same animation frame, and only then the first callback runs: callbacks
 * may change the page.
 */
import { requestAnimationFrame } from '#lib/animation-frame';
import { warn } from '#lib/console';

export interface ElementSize {
  width: number;
  height: number;
}

interface Change {
  target: HTMLElement;
  /** Wholly outside the window, or not in the document at all. */
  isOffscreen: boolean;
}
export type DOMChange =
  | (Change & { type: 'added' | 'resized'; size: ElementSize })
  | (Change & { type: 'removed' | 'offscreen-noop'; size?: undefined });

const watching = new Map<string, DOMChangeDetector>();
let isLoopRunning = false;
let lastId = 0;

export default class DOMChangeDetector {
  id: string;
  destroyed = false;
  lastOffscreen = false;
  lastSize?: ElementSize;
  /** The scale of the element that its content makes up for. */
  appliedScale = { x: 1, y: 1 };
  queuedEvent?: DOMChange;
  private _hasWarned = false;

  constructor(
    public elt: HTMLElement,
    public cb: (change: DOMChange) => void,
  ) {
    lastId += 1;
    this.id = String(lastId);
  }

  startWatching() {
    this.checkForChanges();
    if (this.destroyed) return;
    watching.set(this.id, this);
    if (isLoopRunning) return;
    isLoopRunning = true;
    requestAnimationFrame(checkAllWatchingDetectors);
  }

  stopWatching() {
    watching.delete(this.id);
  }

  checkForChanges() {
    this._detect();
    this._deliver();
  }

  destroy() {
    this.stopWatching();
    for (const field of Object.keys(this)) delete this[field as keyof this];
    this.destroyed = true;
  }

  _detect() {
    if (this.destroyed) return;
    const { elt: target } = this;
    const isInDocument = document.body?.contains(target) ?? false;
    const box = isInDocument ? target.getBoundingClientRect() : undefined;
    const isOffscreen = !box || isOutsideWindow(box);
    if (!box && !this._hasWarned && target.getRootNode() instanceof ShadowRoot) {
      this._hasWarned = true;
      warn('A calculator does not work in a shadow root. Put its element into the page itself.');
    }

    if (box) {
      this._compensateScale(box);
      const { width, height } = box;
      const { lastSize } = this;
      if (lastSize?.width !== width || lastSize.height !== height) {
        this.lastSize = { width, height };
        const type = lastSize ? 'resized' : 'added';
        this.queuedEvent = { type, target, size: { width, height }, isOffscreen };
      }
    } else if (this.lastSize) {
      this.lastSize = undefined;
      this.queuedEvent = { type: 'removed', target, isOffscreen };
    }
    if (isOffscreen !== this.lastOffscreen) {
      this.lastOffscreen = isOffscreen;
      this.queuedEvent ??= { type: 'offscreen-noop', target, isOffscreen };
    }
  }

  _deliver() {
    const event = this.queuedEvent;
    this.queuedEvent = undefined;
    if (event && !this.destroyed) this.cb(event);
  }

  /**
   * Where the page scales the element, the calculator inside is laid out at its size on the screen
   * and scaled back, so that it draws one pixel for each pixel that is seen.
   */
  private _compensateScale({ width, height }: DOMRect) {
    const { offsetWidth, offsetHeight } = this.elt;
    if (offsetWidth === 0 || offsetHeight === 0) return;
    const x = getScale(width, offsetWidth);
    const y = getScale(height, offsetHeight);
    if (x === this.appliedScale.x && y === this.appliedScale.y) return;
    const wrapper = this.elt.querySelector<HTMLElement>(':scope > .lmr-wrapper');
    if (!wrapper) return;
    this.appliedScale = { x, y };
    wrapper.style.transform = `scale(${1 / x}, ${1 / y})`;
    const { direction } = getComputedStyle(this.elt);
    wrapper.style.transformOrigin = direction === 'rtl' ? '100% 0' : '0 0';
    wrapper.style.width = `${100 * x}%`;
    wrapper.style.height = `${100 * y}%`;
  }
}

/** The step of each frame. The loop ends by itself when no detector watches any more. */
export function checkAllWatchingDetectors(): void {
  const detectors = [...watching.values()];
  isLoopRunning = detectors.length > 0;
  if (!isLoopRunning) return;
  requestAnimationFrame(checkAllWatchingDetectors);
  for (const detector of detectors) detector._detect();
  for (const detector of detectors) detector._deliver();
}

/** Layout sizes are whole pixels: less than one pixel between the two is rounding, not a scale. */
function getScale(seen: number, layout: number): number {
  return Math.abs(seen - layout) < 1 ? 1 : seen / layout;
}

function isOutsideWindow({ top, bottom, left, right }: DOMRect): boolean {
  return top > window.innerHeight || bottom < 0 || left > window.innerWidth || right < 0;
}
