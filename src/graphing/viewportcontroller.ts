/**
 * Decides what part of the plane the graph paper shows.
 *
 * Every gesture and every zoom is a map in pixel space: the new viewport is what the paper would
 * show if the picture on it were moved and stretched in that way.
 */
import type { ViewportState } from '#core/graphing-calc/json/state';
import { RT } from '#core/math/recttransformation';
import { cancelAnimationFrame, requestAnimationFrame } from '#lib/animation-frame';
import { alert } from '#lib/aria';
import { ANIMATE_ZOOM_DURATION } from './constants';
import type { Grapher } from './grapher';
import type { PaperController } from './paper-controller';
import { Projection } from './projection';
import type { Screen } from './screen';
import { Viewport } from './viewport';
import { ViewportGestures } from './viewportcontroller/gestures';

type ZoomDirection = 'in' | 'out' | 'default' | 'square';

export class ViewportController {
  private readonly _gestures: ViewportGestures;
  private __animationTimeout?: number;
  private _animationTarget?: Viewport;

  constructor(
    readonly grapher: Grapher,
    readonly controller: PaperController,
  ) {
    this._gestures = new ViewportGestures(this);
  }

  remove() {
    this.cancelAnimation();
    this._gestures.remove();
  }

  getViewport(): Viewport {
    return this.getProjection().viewport;
  }

  getProjection(): Projection {
    return this.grapher.getProjection();
  }

  /**
   * Ends a running zoom. An impossible viewport changes nothing. Whether the axes are to stay square can be told,
   * as by a saved graph.
   */
  setViewport(viewport: Viewport, squareAxes?: boolean) {
    this.cancelAnimation();
    this._showViewport(viewport, squareAxes);
  }

  /** Ends a running zoom where it leads to. */
  finishZoom() {
    if (!this._animationTarget) return;
    this.setViewport(this._animationTarget);
    this.grapher.debounceUserRequestedViewportChange();
  }

  /** Square axes stay so on a screen of any size. */
  setScreen(screen: Screen) {
    // It leads to a view of the old shape.
    this.finishZoom();
    const { settings } = this.grapher;
    const viewport = this.getViewportForScreen(this.getViewport(), screen, settings.squareAxes);
    this.grapher._setProjection(new Projection(screen, viewport, settings));
  }

  getTransformedViewport(map: RT): Viewport {
    const { pixelsToMath, pixelCoordinates } = this.getProjection();
    const { left, right, bottom, top } = pixelsToMath
      .compose(map.inverse())
      .mapRect(pixelCoordinates);
    return new Viewport(left, right, bottom, top);
  }

  transformViewport(map: RT) {
    this.setViewport(this.getTransformedViewport(map));
  }

  /**
   * Applies the map by and by, in powers that add up to one. Each frame adds the whole time since
   * the start, so that the zoom gains speed and is over long before its nominal duration. Where people
   * want less motion, it takes one step.
   */
  animateTransformation(map: RT, target = this.getTransformedViewport(map)) {
    this.cancelAnimation();
    let start: number | undefined;
    let progress = matchMedia('(prefers-reduced-motion: reduce)').matches ? 1 : 0;
    const showFrame = (time: number) => {
      start ??= time;
      const step = (time - start) / ANIMATE_ZOOM_DURATION;
      progress += step;
      if (progress < 1) {
        this.__animationTimeout = requestAnimationFrame(showFrame);
        this._showViewport(this.getTransformedViewport(map.pow(step)));
      } else {
        this.setViewport(target);
      }
      this.grapher.debounceUserRequestedViewportChange();
    };
    this.__animationTimeout = requestAnimationFrame(showFrame);
    this._animationTarget = target.isValid() ? target : undefined;
  }

  cancelAnimation() {
    this._animationTarget = undefined;
    if (this.__animationTimeout === undefined) return;
    cancelAnimationFrame(this.__animationTimeout);
    this.__animationTimeout = undefined;
  }

  zoom(direction: ZoomDirection) {
    const { width, height } = this.getProjection().screen;
    const center = { x: width / 2, y: height / 2 };
    const zooms: Record<ZoomDirection, () => void> = {
      in: () => this.animateTransformation(RT.scaleAtPoint(center, 2)),
      out: () => this.animateTransformation(RT.scaleAtPoint(center, 0.5)),
      default: () => this._animateTo(this.getDefaultViewport()),
      square: () => this._animateTo(this.getSquareViewport()),
    };
    if (!Object.hasOwn(zooms, direction)) return;
    zooms[direction]();
    alert(this.controller.s(`graphing-calculator-narration-viewport-zoom-${direction}`));
  }

  zoomCustom(viewport: ViewportState) {
    this._animateTo(viewport);
    alert(this.controller.s('graphing-calculator-narration-viewport-updated'));
  }

  /** The map that moves every point of the graph from where it is to where the viewport has it. */
  getCustomZoomTransformation(viewport: ViewportState): RT {
    const { mathToPixels, screen, settings } = this.getProjection();
    const target = new Projection(screen, Viewport.fromObject(viewport), settings);
    return target.mathToPixels.div(mathToPixels);
  }

  getDefaultViewport(): ViewportState {
    return this.controller.getDefaultStateViewport() ?? this.grapher.getDefaultViewport();
  }

  getSquareViewport(): Viewport {
    return this.getViewportForScreen(this.getViewport(), this.getProjection().screen, true);
  }

  getViewportForScreen(viewport: Viewport, screen: Screen, isSquare: boolean): Viewport {
    if (!isSquare) return viewport;
    return this.grapher.settings.lastChangedAxis === 'y'
      ? viewport.squareXAxis(screen)
      : viewport.squareYAxis(screen);
  }

  enforceSquareAxes() {
    const { screen, settings, viewport } = this.getProjection();
    if (settings.squareAxes && !viewport.isSquare(screen))
      this.setViewport(this.getSquareViewport(), true);
  }

  /** Whether the paper shows about what the home button would bring back. */
  isZoomRestored(): boolean {
    const current = this.getViewport();
    const standard = this.getDefaultViewport();
    const bounds = ['xmin', 'xmax', 'ymin', 'ymax'] as const;
    return (
      this.grapher.settings.squareAxes &&
      bounds.every((name) => Math.abs((current[name] - standard[name]) / current[name]) < 0.05)
    );
  }

  /** Ends at just this viewport, where the map alone would round. */
  private _animateTo(viewport: ViewportState) {
    const map = this.getCustomZoomTransformation(viewport);
    this.animateTransformation(map, Viewport.fromObject(viewport));
  }

  /**
   * Axes that are square in what is shown now are to stay so. That is decided here alone, and not when the paper
   * gets another shape: limits that look square for a moment would be lost with the next one.
   */
  private _showViewport(viewport: Viewport, squareAxes?: boolean) {
    if (!viewport.isValid()) return;
    const { settings } = this.grapher;
    const { screen } = this.getProjection();
    if (!viewport.equals(this.getViewport())) {
      this.grapher._setProjection(new Projection(screen, viewport, settings));
    }
    settings.setProperty('squareAxes', squareAxes ?? viewport.isSquare(screen));
  }
}
