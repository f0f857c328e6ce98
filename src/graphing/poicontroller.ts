/**
 * What the user means by pointing at the graph paper: to look at a point or a curve, to select it, to
 * follow it, to move it, or to click an object that reacts to clicks.
 *
 * All of that is decided by what lies under the pointer. What was hovered, opened, pressed or traced
 * is kept by the layers that show it. A tap that means something here is marked as handled, so that
 * it does not move the paper as well.
 */
import $ from 'jquery';
import type { ConfigOptions } from '#graphing-calc/json/config-options';
import { isItemSelected } from '#graphing-calc/models/list/visibility';
import conditionalBlur from '#lib/conditional_blur';
import { followFinger, type TapEvent } from '#touchtracking';
import { Fingers } from './fingers';
import type { GraphSettings } from './graph-settings';
import type { Grapher } from './grapher';
import type { PaperController } from './paper-controller';
import type { POI } from './poi';
import { CurveTrace } from './poicontroller/curve-trace';
import {
  type GraphFeature,
  getFeatureUnderPoint,
  type SketchFeature,
} from './poicontroller/hit-test';
import {
  canBeMoved,
  DRAGGED,
  handleKeyOnPoint,
  startMovingPoint,
} from './poicontroller/moving-point';
import { speakPoint } from './poicontroller/speak-point';
import type { Point } from './projection';

/** How near to a thing the pointer must be, in pixels. */
const TOLERANCE = 10;
const TOUCH_TOLERANCE = 20;

let controllerCount = 0;

export class POIController {
  readonly controller: PaperController;
  private readonly _namespace = `.lmr-poiController-${controllerCount++}`;
  private readonly _trace: CurveTrace;
  /** What follows the tap under way: how to stop it, and what it does at the end. */
  private readonly _followers = new Map<() => void, () => void>();
  private readonly _fingers: Fingers;
  /** The one that began the tap under way. */
  private _finger?: number;

  constructor(
    readonly manager: Grapher,
    readonly graphSettings: GraphSettings,
  ) {
    this.controller = manager.controller;
    this._trace = new CurveTrace(this);
    const paper = manager.$;
    this._fingers = new Fingers(paper);
    // Hosts turn the paper and its pointer on and off at any time.
    const listen = (type: string, handler: (event: never) => void) =>
      paper.on(type, (event) => this._takesInput() && handler(event as never));
    listen('dblclick', (event) => this._onDoubleClick(event));
    listen('lmr-tapstart', (event) => this._onTapStart(event));
    listen('lmr-tapmove', (event) => this._onHover(event));
    listen('keydown', (event) => handleKeyOnPoint(manager, event));
    // The browser must know that this listener may keep it from scrolling.
    paper[0].addEventListener('touchstart', (event) => this._onTouchStart(event), {
      passive: false,
    });
    paper.on('mouseleave', () => this._hover(undefined));
    $(window).on(`blur${this._namespace}`, () => this._hover(undefined));
  }

  remove() {
    $(window).off(this._namespace);
    for (const stop of [...this._followers.keys()]) stop();
  }

  /** The traced curve may have changed. */
  handleTraceUpdate() {
    this._trace.update();
  }

  /**
   * Follows the tap that is under way, wherever on the page it goes. It ends without an event when a
   * second finger makes it a pinch. Returns how to stop that.
   */
  followTap(onMove: (screenPt: Point) => void, onEnd: (event?: TapEvent) => void): () => void {
    const unfollow = followFinger(this._finger, {
      move: (touch) => onMove(this.manager.getMouseRelativeToGrapher(touch)),
      end: (_, event) => {
        stop();
        onEnd(event);
      },
    });
    const stop = () => {
      unfollow();
      this._followers.delete(stop);
    };
    this._followers.set(stop, onEnd);
    return stop;
  }

  getToleranceByDevice(device: TapEvent['device']): number {
    return device === 'touch' ? TOUCH_TOLERANCE : TOLERANCE;
  }

  /** Opens or closes the label of the point of interest at the place. Tells whether there is one. */
  _togglePOIUnderPoint(screenPt: Point, tolerance: number): boolean {
    if (!this._isOn('trace')) return false;
    const feature = getFeatureUnderPoint(this.manager, screenPt, tolerance);
    if (!feature || !('poi' in feature) || feature.clickableId !== undefined) return false;
    const { poi } = feature;
    const { traceLayer } = this.manager;
    if (traceLayer.isOpenPOI(poi)) {
      traceLayer.closePOI(poi);
      traceLayer.hoveredPOI = undefined;
    } else {
      traceLayer.openPOI(poi);
      speakPoint(this.manager, poi);
    }
    this.manager.redrawAllLayers();
    return true;
  }

  private _isOn(option: keyof ConfigOptions): boolean {
    return Boolean(this.graphSettings.config.getProperty(option));
  }

  private _takesInput(): boolean {
    return this._isOn('graphpaper') && !this._isOn('disableMouseInteractions');
  }

  // Hovering

  /** Mice report their moves also while nothing is pressed. */
  private _onHover(event: TapEvent) {
    if (event.device === 'touch') return;
    const [pointer] = event.touches;
    // A button may lie over the paper.
    const above = document.elementFromPoint(pointer.clientX, pointer.clientY);
    const isOnPaper = above?.closest('.lmr-grapher');
    const place = this.manager.getMouseRelativeToGrapher(pointer);
    const tolerance = this.getToleranceByDevice(event.device);
    this._hover(isOnPaper ? getFeatureUnderPoint(this.manager, place, tolerance) : undefined);
  }

  private _hover(feature: GraphFeature | undefined) {
    const { manager } = this;
    const { clickableObjectsLayer, movablePointsLayer, traceLayer } = manager;
    const isBusy = movablePointsLayer.pressedId !== undefined || traceLayer.traceInfo !== undefined;
    clickableObjectsLayer.setHoveredId(isBusy ? undefined : feature?.clickableId);

    const poi = this._isOn('trace') ? getLabelledPoint(feature) : undefined;
    if (poi !== traceLayer.hoveredPOI) {
      traceLayer.hoveredPOI = poi;
      manager.redrawAllLayers();
    }

    const movablePoint = feature?.type === 'movable-point' ? feature.poi : undefined;
    movablePointsLayer.setHoveredId(movablePoint?.getMovablePoint()?.id);
    const isGrip = !movablePoint && canBeMoved(feature) && feature.clickableId === undefined;
    const cursorClass = isGrip ? 'lmr-mouse-over-movable-point' : undefined;
    manager.setLayerClass('extraMoveCursor', cursorClass);
  }

  // Taps

  private _onDoubleClick(event: JQuery.DoubleClickEvent) {
    const place = this.manager.getMouseRelativeToGrapher(event);
    if (!getFeatureUnderPoint(this.manager, place, TOLERANCE)) return;
    event.preventDefault();
    event.handle();
  }

  /** Decides whether the finger may scroll the page. */
  private _onTouchStart(event: TouchEvent) {
    if (!this._takesInput()) return;
    if (!this._isOn('lockViewport')) {
      const takesText = (event.target as Element).matches('input, textarea');
      if (!takesText) event.preventDefault();
      return;
    }
    const place = this.manager.getMouseRelativeToGrapher(event.changedTouches[0]);
    const feature = getFeatureUnderPoint(this.manager, place, TOUCH_TOLERANCE);
    if (feature && this._canBeHeld(feature)) event.preventDefault();
  }

  private _canBeHeld(feature: GraphFeature): boolean {
    if (feature.type === 'image') return isItemSelected(feature.model) || canBeMoved(feature);
    if (feature.type !== 'sketch-branch') return true;
    return feature.sketch.selected || !this._isOn('onlyTraceSelected');
  }

  private _onTapStart(event: TapEvent) {
    const { device } = event;
    const [touch, ...others] = this._fingers.select(event);
    const isPinch = others.length > 0;
    if (isPinch) {
      for (const [stop, onEnd] of [...this._followers]) {
        stop();
        onEnd();
      }
    }
    // Keys have no place on the paper.
    if (device === 'keyboard' || isPinch) return;
    this._finger = touch.identifier;
    const startScreenPt = this.manager.getMouseRelativeToGrapher(touch);
    const tolerance = this.getToleranceByDevice(device);
    const feature = getFeatureUnderPoint(this.manager, startScreenPt, tolerance);
    this.manager.clickableObjectsLayer.setPressedId(feature?.clickableId);
    if (feature?.type === 'editable-label') {
      event.handle();
      return;
    }
    conditionalBlur();
    if (canBeMoved(feature)) {
      startMovingPoint(this, feature, startScreenPt, device);
      // An image that stays may still be clicked.
      if (feature.clickableId === undefined) {
        if (feature.type === 'movable-point') takeTap(event);
        else event.handle();
        return;
      }
    }
    if (this._togglePOIUnderPoint(startScreenPt, tolerance)) {
      this._takeBackOnPinch(() => this._togglePOIUnderPoint(startScreenPt, tolerance));
      takeTap(event);
      return;
    }
    const isCurve = feature?.type === 'sketch-branch' && feature.clickableId === undefined;
    if (isCurve && this._pressCurve(event, feature, startScreenPt)) return;
    if (feature?.type !== 'image') this.controller.dispatch({ type: 'set-none-selected' });
    this._awaitRelease(startScreenPt, tolerance);
  }

  /** Selects the curve and follows it, as far as the options allow. False when the release decides. */
  private _pressCurve(event: TapEvent, { branch, sketch }: SketchFeature, screenPt: Point) {
    const isTraceOn = this._isOn('trace');
    if (this._isOn('onlyTraceSelected')) {
      if (!isTraceOn || !sketch.selected) return false;
    } else if (isTraceOn || this._isOn('expressions')) {
      const before = this.controller.getSelectedItem();
      this.controller.dispatch({ type: 'set-selected-id', id: sketch.id });
      this._takeBackOnPinch(() => {
        if (before) this.controller.dispatch({ type: 'set-selected-id', id: before.id });
        else this.controller.dispatch({ type: 'set-none-selected' });
      });
    }
    if (isTraceOn) {
      this._trace.startTracingBranch({ sketch, branch }, screenPt, event.device);
      takeTap(event);
    }
    return true;
  }

  private _takeBackOnPinch(takeBack: () => void) {
    this.followTap(
      () => {},
      (event) => {
        if (!event) takeBack();
      },
    );
  }

  /** A press that stays where it is becomes a click or selects; an object may be left and found again. */
  private _awaitRelease(startScreenPt: Point, tolerance: number) {
    const { clickableObjectsLayer } = this.manager;
    let place = startScreenPt;
    const stop = this.followTap(
      (screenPt) => {
        if (clickableObjectsLayer.pressedId !== undefined) place = screenPt;
        else stop();
      },
      (event) => {
        const { pressedId } = clickableObjectsLayer;
        clickableObjectsLayer.setPressedId(undefined);
        if (event?.type !== 'lmr-tapend' || event.wasHandled(DRAGGED)) return;
        const feature = getFeatureUnderPoint(this.manager, place, tolerance);
        const clickedId = feature?.clickableId;
        // An object that was pressed, or is one now, takes a click or nothing.
        if (pressedId !== undefined || clickedId !== undefined) {
          const isClick = clickedId !== undefined && clickedId === pressedId;
          if (isClick) this.controller.dispatch({ type: 'clickable-item-clicked', id: clickedId });
          return;
        }
        const isCurve = feature?.type === 'sketch-branch' && !feature.sketch.selected;
        const found = isCurve ? feature.sketch : feature?.type === 'image' && feature.model;
        if (found) this.controller.dispatch({ type: 'set-selected-id', id: found.id });
      },
    );
  }
}

/** Keeps the paper where it is, and the labels open that the calculator closes on other taps. */
function takeTap(event: TapEvent) {
  event.handle();
  event.handle('do-not-clear-poi-labels');
}

/** The point whose label shows while the pointer is near. Plotted points show theirs only if asked. */
function getLabelledPoint(feature: GraphFeature | undefined): POI | undefined {
  if (feature?.type !== 'poi') return undefined;
  const { poi } = feature;
  return poi.isAttachedToPlottedPoint() && !poi.hasInteractiveLabel() ? undefined : poi;
}
