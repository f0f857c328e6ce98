/**
 * The points that can be dragged, drawn over the graphs, and the way to them for the keyboard and
 * for screen readers: an invisible element lies over every movable and every labelled point.
 */
import { translateRule } from '#browser';
import { EditableLabelMode } from '#core/graphing-calc/json/expression';
import { clamp } from '#core/lib/clamp';
import { coordinate } from '#core/lib/label';
import { alert } from '#lib/aria';
import { OFFSCREEN_RENDER_MARGIN } from './constants';
import type { Frame } from './frame';
import type { MovablePointInfo, StaticLabeledPoint } from './graphsketch';
import { _clampedOpacity } from './graphslayer/opacity';
import { TabStopsLayer } from './tab-stops-layer';
import type { Viewport } from './viewport';

/** A point where it was drawn last. */
interface RenderedPoint {
  poi: MovablePointInfo | StaticLabeledPoint;
  /** In pixels. */
  x: number;
  y: number;
  isOnScreen: boolean;
  hover: HoverState;
}

/** How far the core of a point has grown towards its full size. */
interface HoverState {
  isHovered: boolean;
  /** When the pointer came or went, in milliseconds. */
  since: number;
  /** From 0 to 1. */
  progress: number;
}

const usage = 'graphing-calculator-narration-movable-point-suffix-usage-instructions';
const cursorClasses = {
  any: 'lmr-mouse-over-movable-point',
  x: 'lmr-mouse-over-movable-point-ew',
  y: 'lmr-mouse-over-movable-point-ns',
};

/** How much a point grows in a millisecond, for each millisecond since the pointer came. */
const GROWTH = 0.004;

export class MovablePointsLayer extends TabStopsLayer {
  renderedPoints!: Map<string, RenderedPoint>;
  /** The focused point as it was last spoken of. */
  private _lastSpoken?: RenderedPoint['poi'];

  override init() {
    super.init();
    this.renderedPoints = new Map();
  }

  /** Draws the points, adds the room that they take to the obstacles, and speaks of the focused one. */
  redraw(frame: Frame) {
    const { projection, sketches } = frame;
    const focusedId = this.getFocusedId();
    const previousPoints = this.renderedPoints;
    this.renderedPoints = new Map();
    for (const sketch of sketches.values()) {
      if (!sketch.visible) continue;
      for (const poi of [...sketch.getMovablePoints(), ...sketch.getStaticLabeledPoints()]) {
        const { x, y } = projection.map_pt(poi);
        const isOnScreen = projection.coordsAreOnscreen(x, y, OFFSCREEN_RENDER_MARGIN);
        if (!isOnScreen && poi.id !== focusedId) continue;
        const hover = this._advanceAnimation(poi.id, previousPoints.get(poi.id)?.hover);
        this.renderedPoints.set(poi.id, { poi, x, y, isOnScreen, hover });
        if (poi.type === 'movable-point') drawPoint(frame, poi, hover.progress);
      }
    }
    this.showStops(this.renderedPoints);
    this.grapher.setLayerClass('movablePoints', this._getCursorClass());
    this._speak();
  }

  /** Draws every movable point at rest, wherever it is, but no handles of images. */
  drawForScreenshot(frame: Frame) {
    for (const sketch of frame.sketches.values()) {
      if (!sketch.visible) continue;
      for (const poi of sketch.getMovablePoints()) if (!poi.scaleFactor) drawPoint(frame, poi, 0);
    }
  }

  getFocusedPoint(): MovablePointInfo | StaticLabeledPoint | undefined {
    return this._getPoint(this.getFocusedId())?.poi;
  }

  protected get idAttribute() {
    return 'lmr-mp-id';
  }

  protected getAttributes(id: string) {
    const isMovable = () => this._getPoint(id)?.poi.type === 'movable-point';
    return {
      class: () => ({ 'lmr-tabbable-point': true, 'lmr-movable-point': isMovable() }),
      style: () => {
        const point = this._getPoint(id);
        return { transform: point && translateRule(point.x, point.y) };
      },
      'aria-roledescription': () => (isMovable() ? 'movable point' : 'point'),
      'aria-description': () => (isMovable() ? this.grapher.controller.s(usage).trim() : undefined),
    };
  }

  /** A point whose label is edited on the paper is reached through that label. */
  protected override canBeFocused(id: string): boolean {
    const poi = this._getPoint(id)?.poi;
    if (!poi) return false;
    const mode = this.grapher.controller.getItemEditableLabelMode(poi.sketch.id);
    const hasField = mode !== undefined && mode !== EditableLabelMode.None;
    return !(poi.type === 'static-labeled-point' && hasField) && super.canBeFocused(id);
  }

  protected getAriaLabel(id: string): string {
    const point = this._getPoint(id);
    return point ? this._describe(point) : '';
  }

  private _getPoint(id: string | undefined): RenderedPoint | undefined {
    return id === undefined ? undefined : this.renderedPoints.get(id);
  }

  private _advanceAnimation(id: string, previous?: HoverState): HoverState {
    const now = Date.now();
    const isHovered = id === this.hoveredId;
    const hasChanged = isHovered !== (previous?.isHovered ?? false);
    const since = hasChanged ? now : (previous?.since ?? 0);
    const step = GROWTH * (now - since);
    const reached = previous?.progress ?? 0;
    let progress = clamp(reached + (isHovered ? step : -step), 0, 1);
    if (id === this.pressedId) progress = 1;
    else if (progress !== Number(isHovered)) this.grapher.redrawAllLayers();
    return { isHovered, since, progress };
  }

  /** Points of tables may be movable along one axis only. */
  private _getCursorClass(): string | undefined {
    const poi = (this._getPoint(this.pressedId) ?? this._getPoint(this.hoveredId))?.poi;
    if (poi?.type !== 'movable-point') return undefined;
    const { dragX, dragY } = poi.tableInfo ?? {};
    if (Boolean(dragX) === Boolean(dragY)) return cursorClasses.any;
    return dragX ? cursorClasses.x : cursorClasses.y;
  }

  /** The focus itself introduces a movable point; what changes from then on is said here. */
  private _speak() {
    const id = this.getFocusedId();
    const point = this._getPoint(id);
    if (id !== undefined && point?.poi.type !== 'movable-point') return;
    const last = this._lastSpoken;
    this._lastSpoken = point?.poi;
    if (!point || last?.id !== id) return;
    const message = this._describe(point, last);
    if (message) alert(message);
  }

  private _describe({ poi, isOnScreen }: RenderedPoint, before?: RenderedPoint['poi']): string {
    const { controller } = this.grapher;
    const { x, y, ariaLabel } = poi;
    const name = ariaLabel ?? controller.s('graphing-calculator-narration-movable-point-prefix');
    const coordinates = `${getCoordsString(x, y, this.grapher.getProjection().viewport)}.`;
    const offScreen = isOnScreen
      ? ''
      : controller.s('graphing-calculator-narration-movable-point-off-screen-prompt');
    if (!before) return `${name}. ${coordinates}${offScreen}`;
    if (before.ariaLabel !== ariaLabel) return name + offScreen;
    return before.x === x && before.y === y ? '' : coordinates + offScreen;
  }
}

/** The spoken coordinates of a point, as exact as the viewport shows them. */
export function getCoordsString(x: number, y: number, viewport: Viewport): string {
  const spokenX = coordinate(x, viewport.width).ariaString;
  const spokenY = coordinate(y, viewport.height).ariaString;
  return `X: ${spokenX}. Y: ${spokenY}`;
}

/** A pale disc with a strong core, which grows under the pointer. */
function drawPoint({ ctx, projection, obstacles }: Frame, poi: MovablePointInfo, progress: number) {
  const { x, y } = projection.map_pt(poi);
  const radius = projection.settings.config.getProperty('projectorMode') ? 13.5 : 10.5;
  obstacles.push({ left: x - radius, right: x + radius, top: y - radius, bottom: y + radius });
  const row = poi.tableInfo?.rowIndex;
  const opacity = pickRow(poi.pointOpacity, row);
  const alpha = _clampedOpacity(Number.isFinite(opacity) ? (opacity as number) : undefined, 1);
  ctx.save();
  ctx.fillStyle = [pickRow(poi.color, row)].flat()[0];
  fillDisc(ctx, x, y, radius, 0.35 * alpha);
  fillDisc(ctx, x, y, radius * (0.3 + 0.7 * progress), alpha);
  ctx.restore();
}

/** Lists belong to table columns, by row. */
function pickRow<T>(values: T | T[], row: number | undefined): T | T[] {
  return Array.isArray(values) && row !== undefined ? values[row] : values;
}

function fillDisc(ctx: Frame['ctx'], x: number, y: number, radius: number, alpha: number) {
  ctx.globalAlpha = alpha;
  ctx.beginPath();
  ctx.arc(x, y, radius, 0, 2 * Math.PI);
  ctx.fill();
}
