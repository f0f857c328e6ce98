/**
 * The points that can be dragged, drawn over the graphs, and the way to them for the keyboard and
 * for screen readers: an invisible element lies over every movable and every labelled point.
 */
import { translateRule } from '#browser';
import { EditableLabelMode } from '#core/graphing-calc/json/expression';
import { value as numberLabel } from '#core/lib/label';
import { GraphMode } from '#core/types/graphmode';
import { alert } from '#lib/aria';
import { Class, For } from '#lmrview';
import { OFFSCREEN_RENDER_MARGIN } from './constants';
import type { Frame } from './frame';
import type { Grapher } from './grapher';
import type { MovablePointInfo, StaticLabeledPoint } from './graphsketch';
import { _clampedOpacity } from './graphslayer/opacity';
import type { Projection } from './projection';
import type { Viewport } from './viewport';

interface Place {
  id: string;
  /** What it was placed with. */
  projection: Projection;
  pointOnScreen: boolean;
  /** In pixels. */
  screenX: number;
  screenY: number;
}

interface RenderedMovablePoint extends Place, HoverState {
  type: 'movable';
  poi: MovablePointInfo;
}

interface RenderedStaticPoint extends Place {
  type: 'static';
  poi: StaticLabeledPoint;
}

type RenderedPoint = RenderedMovablePoint | RenderedStaticPoint;

/** How far the core of a point has grown towards its full size. */
interface HoverState {
  pointIsHovered: boolean;
  /** In milliseconds. */
  lastHoverActionTime: number;
  /** From 0 to 1. */
  animationPercent: number;
}

/** What was last said of a point. */
interface Description {
  id: string;
  coordX: number;
  coordY: number;
  label?: string;
  completeMessage: string;
}

const cursorClasses = {
  any: 'lmr-mouse-over-movable-point',
  x: 'lmr-mouse-over-movable-point-ew',
  y: 'lmr-mouse-over-movable-point-ns',
};

/** How much a point grows in a millisecond, for each millisecond since the pointer came. */
const GROWTH = 0.004;

export class MovablePointsLayer extends Class<{ grapher: () => Grapher }> {
  grapher!: Grapher;
  renderedPoints!: Map<string, RenderedPoint>;
  renderedPointsIdOrder!: string[];
  hoveredPointId?: string;
  pressedPointId?: string;
  lastAriaAlert?: Description;
  rootNode?: HTMLElement;

  override init() {
    this.grapher = this.props.grapher();
    this.renderedPoints = new Map();
    this.renderedPointsIdOrder = [];
  }

  template() {
    const redraw = () => this.requestRedrawNextFrame();
    return (
      <For each={() => this.renderedPointsIdOrder}>
        <div
          class="lmr-graph-outer"
          style={{ 'z-index': '0' }}
          onFocusin={redraw}
          onFocusout={redraw}
          didMount={(node) => {
            this.rootNode = node;
          }}
        >
          {(id: string) => this._renderTabStop(id)}
        </div>
      </For>
    );
  }

  private _renderTabStop(id: string) {
    const isMovable = () => this.renderedPoints.get(id)?.type === 'movable';
    return (
      <div
        class={() => ({ 'lmr-tabbable-point': true, 'lmr-movable-point': isMovable() })}
        style={() => ({ transform: this.getTransform(id) })}
        role="button"
        aria-roledescription={() => (isMovable() ? 'movable point' : 'point')}
        lmr-mp-id={id}
        tabindex={() => this.getTabIndex(id)}
        aria-label={() => this.getAriaLabel(id)}
        aria-hidden={() => this.getAriaHidden()}
      />
    );
  }

  /** Draws the points, adds the room that they take to the obstacles, and speaks of the focused one. */
  redraw(frame: Frame) {
    const { projection, sketches } = frame;
    const focusedId = this.getFocusedPointId();
    const previousPoints = this.renderedPoints;
    this.renderedPoints = new Map();
    for (const sketch of sketches.values()) {
      if (!sketch.visible) continue;
      for (const poi of [...sketch.getMovablePoints(), ...sketch.getStaticLabeledPoints()]) {
        const place = placePoint(poi, projection);
        if (!place.pointOnScreen && poi.id !== focusedId) continue;
        const point = this._render(place, poi, previousPoints.get(poi.id));
        this.renderedPoints.set(poi.id, point);
        if (point.type === 'movable') this._draw(frame, point);
      }
    }
    this.renderedPointsIdOrder = [...this.renderedPoints.keys()];
    if (!this._getPoint(this.hoveredPointId)) this.setHoveredPointId(undefined);
    if (!this._getPoint(this.pressedPointId)) this.setPressedPointId(undefined);
    this.grapher.setLayerClass('movablePoints', this._getCursorClass());
    this.update();
    this._speak();
  }

  /** Draws every movable point at rest, wherever it is, but no handles of images. */
  drawForScreenshot(frame: Frame) {
    const { projection, sketches } = frame;
    const radius = getRadius(projection);
    for (const sketch of sketches.values()) {
      if (!sketch.visible) continue;
      const [branch] = sketch.branches;
      const isMovable = branch?.graphMode === GraphMode.XYPOINT_MOVABLE;
      for (const { x, y, scaleFactor } of sketch.getMovablePoints()) {
        if (scaleFactor) continue;
        const center = projection.map_pt({ x, y });
        const opacity = isMovable ? branch.pointOpacity : 1;
        drawDiscs(frame, { ...center, radius, color: sketch.color, opacity, progress: 0 });
      }
    }
  }

  getFocusedPointId(): string | undefined {
    const focused = document.activeElement;
    if (!focused || !this.rootNode?.contains(focused)) return undefined;
    return focused.getAttribute('lmr-mp-id') ?? undefined;
  }

  getFocusedPoint(): MovablePointInfo | StaticLabeledPoint | undefined {
    return this._getPoint(this.getFocusedPointId())?.poi;
  }

  setHoveredPointId(id: string | undefined) {
    if (id === this.hoveredPointId) return;
    this.hoveredPointId = id;
    this.requestRedrawNextFrame();
  }

  setPressedPointId(id: string | undefined) {
    if (id === this.pressedPointId) return;
    this.pressedPointId = id;
    this.requestRedrawNextFrame();
  }

  isMovingPoint(): boolean {
    return this.pressedPointId !== undefined;
  }

  /** A point whose label is edited on the paper is reached through that label. */
  getTabIndex(id: string): number {
    const point = this._getPoint(id);
    if (!point) return -1;
    const mode = this.grapher.controller.getItemEditableLabelMode(point.poi.sketch.id);
    const hasField = mode !== undefined && mode !== EditableLabelMode.None;
    if (point.type === 'static' && hasField) return -1;
    const { config } = this.grapher.settings;
    return config.getProperty('graphpaper') && config.getProperty('enableTabindex') ? 0 : -1;
  }

  getAriaLabel(id: string): string {
    return this._describe(id, undefined, false)?.completeMessage ?? '';
  }

  getAriaHidden(): boolean {
    return !this.grapher.settings.config.getProperty('graphpaper');
  }

  getTransform(id: string): string | undefined {
    const point = this._getPoint(id);
    return point && translateRule(point.screenX, point.screenY);
  }

  requestRedrawNextFrame() {
    this.grapher.redrawAllLayers();
  }

  private _getPoint(id: string | undefined): RenderedPoint | undefined {
    return id === undefined ? undefined : this.renderedPoints.get(id);
  }

  private _render(
    place: Place,
    poi: MovablePointInfo | StaticLabeledPoint,
    previous: RenderedPoint | undefined,
  ): RenderedPoint {
    if (poi.type === 'static-labeled-point') return { ...place, type: 'static', poi };
    const state = previous?.type === 'movable' ? previous : undefined;
    return { ...place, type: 'movable', poi, ...this._advanceAnimation(poi.id, state) };
  }

  private _advanceAnimation(id: string, previous?: HoverState): HoverState {
    const now = Date.now();
    const isHovered = id === this.hoveredPointId;
    const hasChanged = isHovered !== (previous?.pointIsHovered ?? false);
    const start = hasChanged ? now : (previous?.lastHoverActionTime ?? 0);
    const step = GROWTH * (now - start);
    const reached = previous?.animationPercent ?? 0;
    let percent = isHovered ? Math.min(1, reached + step) : Math.max(0, reached - step);
    if (id === this.pressedPointId) percent = 1;
    else if (percent !== Number(isHovered)) this.requestRedrawNextFrame();
    return { pointIsHovered: isHovered, lastHoverActionTime: start, animationPercent: percent };
  }

  private _draw(frame: Frame, point: RenderedMovablePoint) {
    const { poi, screenX: x, screenY: y, projection, animationPercent: progress } = point;
    const row = poi.tableInfo?.rowIndex;
    const color = pickRow(poi.color, row);
    const opacity = pickRow(poi.pointOpacity, row);
    const radius = getRadius(projection);
    drawDiscs(frame, { x, y, radius, color, opacity, progress });
  }

  /** Points of tables may be movable along one axis only. */
  private _getCursorClass(): string | undefined {
    const point = this._getPoint(this.pressedPointId) ?? this._getPoint(this.hoveredPointId);
    if (point?.type !== 'movable') return undefined;
    const { dragX, dragY } = point.poi.tableInfo ?? {};
    if (Boolean(dragX) === Boolean(dragY)) return cursorClasses.any;
    return dragX ? cursorClasses.x : cursorClasses.y;
  }

  /** A focused movable point is introduced once; then only what changes is said. */
  private _speak() {
    const id = this.getFocusedPointId();
    if (id !== undefined && this._getPoint(id)?.type !== 'movable') return;
    this.lastAriaAlert = this._describe(id, this.lastAriaAlert, true);
    const message = this.lastAriaAlert?.completeMessage;
    if (message) alert(message);
  }

  private _describe(
    id: string | undefined,
    last: Description | undefined,
    hasUsage: boolean,
  ): Description | undefined {
    const point = this._getPoint(id);
    if (!point) return undefined;
    const { controller } = this.grapher;
    const { x, y, ariaLabel } = point.poi;
    const before = last?.id === point.id ? last : undefined;
    const prefix = ariaLabel ?? controller.s('graphing-calculator-narration-movable-point-prefix');
    const coordinates = `${getCoordsString(x, y, point.projection.viewport)}.`;
    const usage =
      hasUsage && point.type === 'movable'
        ? controller.s('graphing-calculator-narration-movable-point-suffix-usage-instructions')
        : '';
    const offScreen = point.pointOnScreen
      ? ''
      : controller.s('graphing-calculator-narration-movable-point-off-screen-prompt');
    let completeMessage = '';
    if (!before) completeMessage = `${prefix}. ${coordinates}${usage}${offScreen}`;
    else if (before.label !== ariaLabel) completeMessage = prefix + offScreen;
    else if (before.coordX !== x || before.coordY !== y) completeMessage = coordinates + offScreen;
    return { id: point.id, coordX: x, coordY: y, label: ariaLabel, completeMessage };
  }
}

/** The spoken coordinates of a point, as exact as the viewport shows them. */
export function getCoordsString(x: number, y: number, viewport: Viewport): string {
  const { xmin, xmax, ymin, ymax } = viewport;
  const spokenX = numberLabel(x, xmax - xmin).ariaString;
  const spokenY = numberLabel(y, ymax - ymin).ariaString;
  return `X: ${spokenX}. Y: ${spokenY}`;
}

function placePoint(
  { id, x, y }: MovablePointInfo | StaticLabeledPoint,
  projection: Projection,
): Place {
  const screenX = projection.mapx(x);
  const screenY = projection.mapy(y);
  const pointOnScreen = projection.coordsAreOnscreen(screenX, screenY, OFFSCREEN_RENDER_MARGIN);
  return { id, projection, pointOnScreen, screenX, screenY };
}

function getRadius({ settings }: Projection): number {
  return settings.config.getProperty('projectorMode') ? 13.5 : 10.5;
}

/** Lists belong to table columns, by row. */
function pickRow<T>(values: T | T[], row: number | undefined): T | T[] {
  return Array.isArray(values) && row !== undefined ? values[row] : values;
}

interface Disc {
  x: number;
  y: number;
  radius: number;
  color: string | string[];
  opacity: unknown;
  progress: number;
}

/** A pale disc with a strong core, which grows under the pointer. */
function drawDiscs({ ctx, obstacles }: Frame, { x, y, radius, color, opacity, progress }: Disc) {
  obstacles.push({ left: x - radius, right: x + radius, top: y - radius, bottom: y + radius });
  const alpha = _clampedOpacity(Number.isFinite(opacity) ? (opacity as number) : undefined, 1);
  ctx.save();
  ctx.fillStyle = [color].flat()[0];
  fillDisc(ctx, x, y, radius, 0.35 * alpha);
  fillDisc(ctx, x, y, radius * (0.3 + 0.7 * progress), alpha);
  ctx.restore();
}

function fillDisc(ctx: Frame['ctx'], x: number, y: number, radius: number, alpha: number) {
  ctx.globalAlpha = alpha;
  ctx.beginPath();
  ctx.arc(x, y, radius, 0, 2 * Math.PI);
  ctx.fill();
}
