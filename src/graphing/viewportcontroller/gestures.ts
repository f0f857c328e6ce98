/**
 * The gestures that move and zoom the graph paper: wheel, drag, pinch, drag with Shift, double
 * click. Positions are pixels from the top left corner of the paper.
 *
 * Shift alone turns on the scaling of one axis, or of both: the wheel and a drag then stretch the
 * axis that the pointer is near. A pinch along an axis does the same.
 */
import $ from 'jquery';
import { RT } from '#core/math/recttransformation';
import { lookup, SHIFT } from '#keys';
import type { TapEvent } from '#touchtracking';
import '#touchtracking';
import { DOUBLETAP_ZOOM } from '../constants';
import { Fingers } from '../fingers';
import type { Grapher, ScaleAxis } from '../grapher';
import type { Point } from '../projection';
import type { ViewportController } from '../viewportcontroller';
import { choosePinchedAxis, chooseScaleAxis, getAxisPositions, getScaling } from './scaling';
import { followTrackpadPinch } from './trackpad-pinch';
import { WheelZoom } from './wheel-zoom';

/** How near to the other axis a drag with Shift may come. */
const CROSSING_MARGIN = 5;

const cursorClasses = {
  x: 'lmr-scale-horizontal',
  y: 'lmr-scale-vertical',
  both: 'lmr-scale-both',
};

/** The side of the axes where a drag began. */
interface Sides {
  isRight: boolean;
  isBelow: boolean;
}

interface Drag {
  points: Point[];
  sides: Sides;
}

let gestureCount = 0;

export class ViewportGestures {
  /** Where the pointer was last. */
  mousePt: Point = { x: 0, y: 0 };
  /** Shift alone is held. */
  private _isScalingEnabled = false;
  private _drag?: Drag;
  private readonly _fingers: Fingers;
  private readonly _grapher: Grapher;
  private readonly _wheel: WheelZoom;
  private readonly _namespace = `.viewportcontroller-${gestureCount++}`;
  private readonly _dragNamespace = `${this._namespace}-drag`;

  constructor(private readonly _viewports: ViewportController) {
    this._grapher = _viewports.grapher;
    this._fingers = new Fingers(this._grapher.$);
    this._wheel = new WheelZoom(_viewports, this);
    followTrackpadPinch(_viewports, this);
    this._grapher.$.on('lmr-tapstart', (event) => this._startDrag(event));
    this._grapher.$.on('dblclick', (event) => this._zoomInOnDoubleClick(event));
    this._bindPage('mousemove', (event) => this._followPointer(event));
    this._bindPage('keydown', (event) => this._watchKey(event));
    this._bindPage('keyup blur', () => this._stopScaling());
    this._bindPage('wheel', (event) =>
      this._wheel.recordPosition(event.originalEvent as WheelEvent),
    );
    this._bindPage('scroll', () => this._wheel.onPageScroll());
  }

  remove() {
    $(window).off(this._namespace).off(this._dragNamespace);
  }

  isLocked(): boolean {
    const { config } = this._grapher.settings;
    return Boolean(
      config.getProperty('lockViewport') || config.getProperty('disableMouseInteractions'),
    );
  }

  private _bindPage(
    types: string,
    handler: (event: JQuery.TriggeredEvent<Window & typeof globalThis>) => void,
  ) {
    const names = types.split(' ').map((type) => type + this._namespace);
    $(window).on(names.join(' '), handler);
  }

  // Dragging and pinching

  private _startDrag(event: TapEvent) {
    if (event.device === 'keyboard' || event.wasHandled() || this.isLocked() || this._drag) return;
    [this.mousePt] = this._locate(event);
    this._drag = { points: [], sides: this._getSides(this.mousePt, 0) };
    this._grapher.isDragging = true;
    this._viewports.controller.dispatch({ type: 'grapher/drag-start' });
    const namespace = this._dragNamespace;
    // The window hears of this very start, too.
    const changes = ['lmr-tapstart', 'lmr-tapend', 'lmr-tapcancel'].map((type) => type + namespace);
    $(window)
      .on(`lmr-tapmove${namespace}`, (move) => this._moveDrag(move as unknown as TapEvent))
      .on(changes.join(' '), (change) => this._changeTouches(change as unknown as TapEvent));
  }

  /** Where the fingers or the mouse are on the paper. */
  private _locate(event: TapEvent): Point[] {
    return this._fingers
      .select(event)
      .map((touch) => this._grapher.getMouseRelativeToGrapher(touch));
  }

  private _changeTouches(event: TapEvent) {
    this._viewports.cancelAnimation();
    const points = this._locate(event);
    this._drag!.points = points;
    if (points.length === 0) this._endDrag();
    if (points.length === 0 || (points.length === 1 && !this._isScalingEnabled)) {
      this._setScaleAxis(undefined);
    }
  }

  private _endDrag() {
    this._drag = undefined;
    this._grapher.isDragging = false;
    $(window).off(this._dragNamespace);
    this._grapher.debounceUserRequestedViewportChange();
    this._viewports.controller.dispatch({ type: 'grapher/drag-end' });
  }

  private _moveDrag(event: TapEvent) {
    if (this.isLocked() || this._grapher.clickableObjectsLayer.pressedId !== undefined) return;
    const { points: previous, sides } = this._drag!;
    const current = this._locate(event);
    if (previous.length === 2 && current.length === 2) {
      const projection = this._viewports.getProjection();
      if (!this._grapher.scaleAxis) this._setScaleAxis(choosePinchedAxis(projection, current));
      this._scale(previous, current);
    } else if (previous.length === 1 && this._isScalingEnabled) {
      this.mousePt = current[0];
      if (this._hasCrossedAxis(sides)) return;
      this._scale(previous, current);
    } else {
      this._setScaleAxis(undefined);
      if (previous.length === 1) this._transform(RT.translate(previous[0], current[0]));
    }
    this._viewports.controller.dispatch({ type: 'grapher/drag-move' });
    if (this._drag) this._drag.points = current;
  }

  private _scale(previous: Point[], current: Point[]) {
    const { scaleAxis } = this._grapher;
    const scaling = getScaling(this._viewports.getProjection(), previous, current, scaleAxis);
    if (scaling) this._transform(scaling);
  }

  private _transform(map: RT) {
    this._viewports.transformViewport(map);
    this._grapher.debounceUserRequestedViewportChange();
  }

  /** Past the fixed axis, a drag would turn stretching into shrinking. */
  private _hasCrossedAxis(start: Sides): boolean {
    const { isRight, isBelow } = this._getSides(this.mousePt, CROSSING_MARGIN, start);
    const hasCrossedX = isRight !== start.isRight;
    const hasCrossedY = isBelow !== start.isBelow;
    const { scaleAxis } = this._grapher;
    if (scaleAxis === 'x') return hasCrossedX;
    if (scaleAxis === 'y') return hasCrossedY;
    return scaleAxis === 'both' && hasCrossedX && hasCrossedY;
  }

  /** Whoever is on a side has to stay away from the axis by the margin. */
  private _getSides(point: Point, margin: number, start?: Sides): Sides {
    const { origin } = getAxisPositions(this._viewports.getProjection());
    return {
      isRight: point.x > origin.x + (start?.isRight === false ? -margin : margin),
      isBelow: point.y > origin.y + (start?.isBelow === false ? -margin : margin),
    };
  }

  private _zoomInOnDoubleClick(event: JQuery.DoubleClickEvent) {
    if (this.isLocked() || event.wasHandled()) return;
    event.preventDefault();
    const pointer = this._grapher.getMouseRelativeToGrapher(event);
    this._viewports.animateTransformation(RT.scaleAtPoint(pointer, DOUBLETAP_ZOOM));
  }

  // Scaling by axis

  private _followPointer(event: JQuery.TriggeredEvent) {
    this._wheel.onPointerMove(event.originalEvent as MouseEvent);
    if (this._drag || this.isLocked()) return;
    this.mousePt = this._grapher.getMouseRelativeToGrapher(event.originalEvent as MouseEvent);
    if (this._isScalingEnabled) this._updateScaleAxis();
  }

  private _watchKey(event: JQuery.TriggeredEvent) {
    const { altKey, ctrlKey, metaKey } = event;
    if (lookup(event) !== SHIFT || altKey || ctrlKey || metaKey) {
      this._stopScaling();
    } else if (!this.isLocked()) {
      this._isScalingEnabled = true;
      if (!this._grapher.scaleAxis) this._updateScaleAxis();
    }
  }

  private _stopScaling() {
    // The wheel may still be turning: it must not go on to zoom both axes.
    if (this._isScalingEnabled) this._wheel.waitForPause();
    this._isScalingEnabled = false;
    this._setScaleAxis(undefined);
  }

  private _updateScaleAxis() {
    const axis = chooseScaleAxis(this._viewports.getProjection(), this.mousePt);
    if (axis) this._setScaleAxis(axis);
  }

  private _setScaleAxis(axis: ScaleAxis) {
    if (axis === this._grapher.scaleAxis) return;
    this._grapher.scaleAxis = axis;
    this._grapher.setLayerClass('scaleAxis', axis && cursorClasses[axis]);
    this._grapher.redrawAllLayers();
  }
}
