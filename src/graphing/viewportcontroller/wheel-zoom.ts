/**
 * Zooms with the mouse wheel, one step a frame.
 *
 * A wheel that scrolls the page goes on to do so when the paper comes under the pointer, until the
 * pointer is moved.
 */
import { requestAnimationFrame } from '#lib/animation-frame';
import { ZOOM_FACTOR } from '../constants';
import type { Point } from '../projection';
import type { ViewportController } from '../viewportcontroller';
import type { ViewportGestures } from './gestures';
import { getAxisScaling, isNearOrigin } from './scaling';

/** So many milliseconds between two turns make a new turn. */
const PAUSE = 50;
/** A pointer that moves less than this while the wheel turns is at rest. */
const RESTING_DISTANCE = 10;

export class WheelZoom {
  private _isPageScrolling = false;
  /** Where the pointer was at the last turn, in the window. */
  private _turnPosition: Point = { x: 0, y: 0 };
  private _lastScrollZoom = performance.now();
  private _preventScrollZoom = false;
  private _hasZoomedThisFrame = false;

  constructor(
    private readonly _viewports: ViewportController,
    private readonly _gestures: ViewportGestures,
  ) {
    const [paper] = _viewports.grapher.$;
    paper.addEventListener('wheel', (event) => this._zoom(event), { passive: false });
  }

  onPageScroll() {
    this._isPageScrolling = true;
  }

  recordPosition({ clientX: x, clientY: y }: WheelEvent) {
    this._turnPosition = { x, y };
  }

  onPointerMove({ clientX, clientY }: MouseEvent) {
    const { x, y } = this._turnPosition;
    if (Math.hypot(clientX - x, clientY - y) >= RESTING_DISTANCE) this._isPageScrolling = false;
  }

  /** Ignores the wheel until it has come to rest. */
  waitForPause() {
    this._preventScrollZoom = true;
  }

  private _zoom(event: WheelEvent) {
    const now = performance.now();
    if (now - this._lastScrollZoom > PAUSE) this._preventScrollZoom = false;
    this._lastScrollZoom = now;
    if (this._gestures.isLocked()) return;
    // With Ctrl, as in a pinch on a trackpad, the browser would not scroll the page but zoom it.
    if (event.ctrlKey) event.preventDefault();
    if (this._preventScrollZoom || (this._isPageScrolling && !event.ctrlKey)) return;
    event.preventDefault();
    const pointer = this._viewports.grapher.getMouseRelativeToGrapher(event);
    this._gestures.mousePt = pointer;

    // With Shift held, browsers report the turn as a horizontal one.
    const turn = -(event.deltaY || (event.shiftKey ? event.deltaX : 0));
    if (turn === 0 || this._hasZoomedThisFrame) return;
    this._hasZoomedThisFrame = true;
    requestAnimationFrame(() => {
      this._hasZoomedThisFrame = false;
    });
    const { grapher } = this._viewports;
    const projection = this._viewports.getProjection();
    const center =
      turn > 0 && isNearOrigin(projection, pointer) ? projection.map_pt({ x: 0, y: 0 }) : pointer;
    const factor = turn > 0 ? ZOOM_FACTOR : 1 / ZOOM_FACTOR;
    this._viewports.transformViewport(getAxisScaling(center, factor, grapher.scaleAxis));
    grapher.debounceUserRequestedViewportChange();
  }
}
