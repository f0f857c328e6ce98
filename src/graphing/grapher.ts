/**
 * The graph paper of one graphing calculator: its canvas with the layers that draw on it, the
 * elements that lie over it, and what the user does to it.
 *
 * Nothing is drawn at once. A change asks for a redraw, and the next tick of the page's clock does
 * it, in one of two ways: everything (a full redraw), or, after a new state, a few sketches a tick (a
 * slow redraw, which a full one closes).
 */
import './grapher.css';
import $ from 'jquery';
import {
  DefaultGraphSettings,
  type GraphSettingsState,
} from '#core/graphing-calc/json/graph-settings';
import type { GrapherState, ViewportState } from '#core/graphing-calc/json/state';
import { populateDefaults, stripDefaults } from '#core/lib/default-spec';
import type { BranchIntersections, SketchBranch } from '#core/math/sketch-branch';
import type { ImageModel } from '#graphing-calc/models/image';
import { debounce } from '#lib/debounce';
import { mountToNode, type ViewClass } from '#lmrview';
import { ObservableModel } from '#observable_model';
import { AudioGraph } from './audiograph';
import { CanvasLayer } from './canvaslayer';
import { ClickableObjectsLayer } from './clickableobject-layer';
import type { Frame } from './frame';
import type { GraphSettings } from './graph-settings';
import { getCoveredRects } from './grapher/covered-rects';
import { followPrinting } from './grapher/printing';
import { RequestedViewport } from './grapher/requested-viewport';
import * as Screenshots from './grapher/screenshots';
import { GraphSketch } from './graphsketch';
import { GraphsLayer } from './graphslayer';
import { GridLayer } from './gridlayer';
import { ImageLayer } from './imagelayer';
import { MovablePointsLayer } from './movablepointslayer';
import type { PaperController, PaperEvaluator } from './paper-controller';
import { POIController } from './poicontroller';
import { POIDotsLayer } from './poidotslayer';
import { POILabelsLayer } from './poilabelslayer';
import { type Point, Projection } from './projection';
import { Screen } from './screen';
import { canPlaySketch } from './tonegenerator';
import { Viewport } from './viewport';
import { ViewportController } from './viewportcontroller';

/** The axes that a pinch or a drag with Shift scales. */
export type ScaleAxis = 'x' | 'y' | 'both' | undefined;

type LayerSlot =
  | 'movablePoints'
  | 'clickableObjects'
  | 'extraMoveCursor'
  | 'hoveredPOI'
  | 'interactiveLabel'
  | 'scaleAxis';

/** Of each frame, in milliseconds, while a new state is drawn bit by bit. */
const SLOW_REDRAW_SHARE = 8;
/** In milliseconds after the last change. */
const LABEL_REFRESH_DELAY = 300;

export class Grapher {
  readonly type = '2d';
  readonly $: JQuery<HTMLElement>;
  /** By the id of the statement or table column. A removed graph stays, invisible. */
  graphSketches = new Map<string, GraphSketch>();
  /** The images whose picture has loaded, by id. */
  graphImages = new Map<string, ImageModel>();
  selectedId?: string;
  scaleAxis: ScaleAxis;
  /** A pan or a pinch is under way. */
  isDragging = false;
  /** Runs on every tick, while something is dragged. */
  movablePointListener?: () => void;
  /** Absent until the first layout. */
  isVisible?: boolean;
  /** What a paper has room for, in pixels. Without it, the graph is as large as on the screen. */
  largestPrint?: { width: number; height: number };
  /** Set before a picture is taken that is larger than the paper, or finer than the screen. */
  pictureDotsPerPixel?: number;
  /** Triggers "redraw" after each full redraw. */
  readonly events = new ObservableModel();

  readonly poiController: POIController;
  readonly viewportController: ViewportController;
  readonly audioGraph: AudioGraph;
  readonly canvasLayer: CanvasLayer;
  readonly imageLayer = new ImageLayer();
  readonly gridLayer = new GridLayer();
  readonly graphsLayer: GraphsLayer;
  readonly poiDotsLayer = new POIDotsLayer();
  readonly clickableObjectsLayer: ClickableObjectsLayer;
  readonly movablePointsLayer: MovablePointsLayer;
  readonly poiLabelsLayer: POILabelsLayer;
  /** Holds the point that a trace has reached. */
  readonly traceLayer: POILabelsLayer;

  private readonly _requestedViewport: RequestedViewport;
  private __projection: Projection;
  private __sketchOrder: readonly string[] = [];
  private __redrawRequested = false;
  private __isRedrawingSlowly = false;
  private __redrawSlowlyIndex = 0;
  private _awaitingRedraw: (() => void)[] = [];
  private _layerClasses = new Map<LayerSlot, string | undefined>();
  private readonly _stopPrinting: () => void;

  constructor(
    element: HTMLElement | JQuery<HTMLElement>,
    readonly settings: GraphSettings,
    readonly controller: PaperController,
    readonly evaluator: PaperEvaluator,
  ) {
    this.$ = $(element as HTMLElement);
    const screen = new Screen(1024, 768);
    const viewport = new Viewport().squareYAxis(screen);
    this._requestedViewport = new RequestedViewport(this, viewport);
    this.__projection = new Projection(screen, viewport, settings);

    // Bound first, so that a tap on a point or a curve never pans the paper.
    this.poiController = new POIController(this, settings);
    this.viewportController = new ViewportController(this, controller);
    this.$.css('overflow', 'clip');
    this.audioGraph = new AudioGraph(controller, this);
    this.canvasLayer = new CanvasLayer(this);
    this.$.append(this.canvasLayer.$);
    this.graphsLayer = new GraphsLayer(settings, (id) =>
      this.audioGraph.getExpressionAriaLabel(id),
    );
    this.clickableObjectsLayer = this._mountOver(ClickableObjectsLayer);
    this.movablePointsLayer = this._mountOver(MovablePointsLayer);
    this.poiLabelsLayer = this._mountOver(POILabelsLayer);
    this.traceLayer = this.poiLabelsLayer;
    this._stopPrinting = followPrinting(this);
  }

  remove() {
    this._stopPrinting();
    this.$.remove();
    this.markLabelsDirty.cancel();
    this._requestedViewport.cancelCommit();
    this.poiController.remove();
    this.viewportController.remove();
    this.audioGraph.remove();
  }

  /** The one place where anything is drawn, called once a frame. */
  tick(_time: number) {
    if (this.canvasLayer.isBlurred()) this.redrawAllLayers();
    if (this.__isRedrawingSlowly) this._redrawNextSlowly();
    else if (this.__redrawRequested) this._redrawFully();
    this.movablePointListener?.();
  }

  /** How finely curves can show: on the screen, or in a picture that is to be taken. */
  get dotsPerPixel(): number {
    return this.pictureDotsPerPixel ?? this.canvasLayer.devicePixelRatio;
  }

  // Redrawing

  redrawAllLayers() {
    this.__isRedrawingSlowly = false;
    this.__redrawRequested = true;
  }

  redrawSlowly() {
    if (this.__isRedrawingSlowly) return;
    this.__redrawSlowlyIndex = 0;
    this.__isRedrawingSlowly = true;
    this.audioGraph.recomputePoints();
  }

  /** Calls back once everything asked for so far is drawn. A slow redraw ends with a full one. */
  notifyAfterRedraw(callback: () => void) {
    if (this.__isRedrawingSlowly || this.__redrawRequested) this._awaitingRedraw.push(callback);
    else callback();
  }

  /** The labels may choose new places, once the graph has settled. */
  markLabelsDirty = debounce(() => {
    const refresh = () => {
      this.poiLabelsLayer.markLabelsDirty();
      this.redrawAllLayers();
    };
    this.evaluator.notifyWhenSynced(() => this.notifyAfterRedraw(refresh));
  }, LABEL_REFRESH_DELAY);

  // Graphs and images

  setSketchOrder(order: readonly string[]) {
    const isSame =
      order.length === this.__sketchOrder.length &&
      order.every((id, index) => id === this.__sketchOrder[index]);
    if (isSame) return;
    this.__sketchOrder = order;
    this.redrawAllLayers();
  }

  /** The ids of the drawn items, the lowest first. */
  getSketchOrder(): readonly string[] {
    return this.__sketchOrder;
  }

  clear() {
    this.graphSketches.clear();
    this.graphImages.clear();
    this.redrawAllLayers();
  }

  getGraphSketch(id: string): GraphSketch | undefined {
    return this.graphSketches.get(id);
  }

  removeGraphSketch(id: string) {
    if (this.graphSketches.delete(id)) this.redrawAllLayers();
  }

  /** Takes the branches that the engine has found; its caller asks for the redraw. */
  updateSketch(id: string, branches: SketchBranch[]) {
    if (branches.length === 0) {
      this.hide(id);
      return;
    }
    const sketch = new GraphSketch(id, branches);
    const [{ color, style }] = branches;
    if (color !== undefined) sketch.color = color;
    if (style) sketch.style = style;
    this.addGraphSketch(sketch);
  }

  /** Takes the place of the graph that the item had before. */
  addGraphSketch(sketch: GraphSketch) {
    sketch.updateFrom(this.getGraphSketch(sketch.id));
    this._markSelected(sketch, sketch.id === this.selectedId);
    this.graphSketches.set(sketch.id, sketch);
  }

  updateIntersections(id: string, intersections: BranchIntersections) {
    this.getGraphSketch(id)?.updateIntersections(intersections);
  }

  hide(id: string) {
    const sketch = this.getGraphSketch(id);
    if (sketch) sketch.visible = false;
  }

  select(id: string | undefined) {
    this._markSelected(this._getSelectedSketch(), false);
    this.selectedId = id === undefined ? undefined : String(id);
    this._markSelected(this._getSelectedSketch(), true);
    this.redrawAllLayers();
  }

  /** Waits for the picture when it has not loaded yet. */
  addGraphImage(image: ImageModel) {
    const picture = image.imageObj;
    if (!picture) return;
    if (picture.width > 0 && picture.height > 0) {
      this.graphImages.set(image.id, image);
      this.redrawAllLayers();
    } else {
      $(picture).on('load.calc_load', () => {
        const isStillThere = image.controller.getItemModel(image.id) === image;
        if (isStillThere) this.addGraphImage(image);
      });
    }
  }

  removeGraphImage(id: string) {
    const picture = this.graphImages.get(id)?.imageObj;
    if (picture) $(picture).off('load.calc_load');
    this.graphImages.delete(id);
    this.redrawAllLayers();
  }

  // Viewport, layout and state

  getProjection(): Projection {
    return this.__projection;
  }

  /** For the viewport controller alone. */
  _setProjection(projection: Projection) {
    this.__projection = projection;
    this.redrawAllLayers();
  }

  getDefaultViewport(): Viewport {
    return new Viewport().squareYAxis(this.__projection.screen);
  }

  getCurrentViewport(): ViewportState {
    return this.viewportController.getViewport().toObject();
  }

  getUserRequestedViewport(): ViewportState {
    return this._requestedViewport.get();
  }

  setUserRequestedViewport(viewport: ViewportState) {
    this._requestedViewport.set(viewport);
  }

  /** Each settled gesture becomes one undo step. */
  debounceUserRequestedViewportChange() {
    this._requestedViewport.commitSoon();
  }

  settleUserRequestedViewport() {
    this._requestedViewport.settle();
  }

  /** From the window to the paper, in pixels from its corner. */
  getMouseRelativeToGrapher({ clientX, clientY }: { clientX: number; clientY: number }): Point {
    const { left, top } = this.$[0].getBoundingClientRect();
    return { x: clientX - left, y: clientY - top };
  }

  /** Square axes may ask for more or less of the y axis than the user did. */
  computeConcreteViewport(viewport: Viewport): Viewport {
    const { screen } = this.__projection;
    const isFine = !this.settings.squareAxes || viewport.isSquare(screen);
    return isFine ? viewport : viewport.squareYAxis(screen);
  }

  /** Takes the place that the calculator's layout gives the paper. */
  update() {
    const { left, top, width, height } = this.controller.computeMajorLayout().grapher;
    if (width <= 0 || height <= 0) {
      if (this.isVisible) this.canvasLayer.resize(0, 0);
      this.isVisible = false;
      // Its points and curves would still take the focus.
      this.$.css('visibility', 'hidden');
      return;
    }
    if (!this.isVisible) {
      this.isVisible = true;
      this.redrawAllLayers();
    }
    const { screen } = this.__projection;
    if (screen.width !== width || screen.height !== height) {
      this.viewportController.setScreen(new Screen(width, height));
    }
    this.$.css({ visibility: '', position: 'absolute', left, top, width, height });
  }

  /** The part of the saved state that the paper holds. */
  getState(options: { stripDefaults?: boolean } = {}): GrapherState {
    const { randomSeed, ...settings } = this._getSettings();
    return {
      viewport: this.getCurrentViewport(),
      ...(options.stripDefaults ? stripDefaults(DefaultGraphSettings, settings) : settings),
    };
  }

  getUndoRedoState(): GrapherState & { randomSeed: string } {
    const { squareAxes } = this._requestedViewport;
    return { ...this._getSettings(), squareAxes, viewport: this.getUserRequestedViewport() };
  }

  setGrapherState(
    state: GrapherState & { randomSeed?: string },
    options: { doNotClear?: boolean } = {},
  ) {
    const filled = populateDefaults(DefaultGraphSettings, state);
    if (!options.doNotClear) this.clear();
    for (const name of this.settings.stateProperties) {
      this.settings.setProperty(name, filled[name]);
    }
    const viewport = Viewport.fromObject(state.viewport ?? this.getCurrentViewport());
    this.setUserRequestedViewport(viewport);
    const shown = this.computeConcreteViewport(viewport);
    this.viewportController.setViewport(shown, filled.squareAxes);
    this.redrawAllLayers();
  }

  getImageData(x: number, y: number, width: number, height: number): ImageData {
    return this.canvasLayer.ctx.getImageData(x, y, width, height);
  }

  /** Each slot holds one class of the paper, which chooses its cursor. */
  setLayerClass(slot: LayerSlot, name: string | undefined) {
    const previous = this._layerClasses.get(slot);
    if (name === previous) return;
    this._layerClasses.set(slot, name);
    // Two slots may ask for the same class.
    this.$.removeClass(previous).addClass([...this._layerClasses.values()].join(' '));
  }

  // Pictures

  /** The data address of a PNG, made at once. */
  screenshot(options?: Screenshots.ScreenshotOptions): string {
    return Screenshots.screenshot(this, options);
  }

  /** Also gives vector pictures, and labels. */
  asyncScreenshot(options: Screenshots.ScreenshotOptions, callback: (picture: string) => void) {
    Screenshots.asyncScreenshot(this, options, callback);
  }

  screenshotToCanvas(
    target: Screenshots.ScreenshotTarget,
    options?: Screenshots.ScreenshotOptions,
  ) {
    Screenshots.screenshotToCanvas(this, target, options);
  }

  private _redrawFully() {
    if (!this.isVisible) return;
    this.__redrawRequested = false;
    this._clearCanvas();
    const frame = this._makeFrame();
    this.audioGraph.recomputePoints();
    this.clickableObjectsLayer.redraw();
    this.imageLayer.redrawToCtx(frame);
    this.gridLayer.redrawToCtx(frame);
    this.graphsLayer.redrawToCtx(frame);
    this.movablePointsLayer.redraw(frame);
    this.poiDotsLayer.redrawToCtx(frame);
    this.poiLabelsLayer.redraw(frame, this.canvasLayer.ctx);

    const sketches = [...this.graphSketches.values()];
    const playable = sketches.filter((sketch) => sketch.visible && canPlaySketch(sketch));
    this.canvasLayer.updateAria(this.isVisible, playable.length);
    this.events.triggerEvent('redraw');
    for (const callback of this._awaitingRedraw.splice(0)) callback();
  }

  /** Draws graphs until this frame's share of time is spent. */
  private _redrawNextSlowly() {
    const end = performance.now() + SLOW_REDRAW_SHARE;
    const isFirst = this.isVisible && this.__redrawSlowlyIndex === 0;
    if (isFirst) this._clearCanvas();
    const frame = this._makeFrame();
    if (isFirst) this.gridLayer.redrawToCtx(frame);
    do {
      if (!this.isVisible || this.__redrawSlowlyIndex >= this.__sketchOrder.length) {
        this.redrawAllLayers();
        return;
      }
      const order = [this.__sketchOrder[this.__redrawSlowlyIndex++]];
      this.graphsLayer.redrawToCtx({ ...frame, order });
    } while (performance.now() < end);
  }

  private _clearCanvas() {
    const { width, height } = this.__projection.screen;
    this.canvasLayer.resize(width, height);
    // The canvas may be larger by a fraction, to end with a whole pixel of the screen.
    this.canvasLayer.ctx.clearRect(0, 0, width + 1, height + 1);
  }

  private _makeFrame(): Frame {
    return {
      ctx: this.canvasLayer.ctx,
      projection: this.__projection,
      sketches: this.graphSketches,
      images: this.graphImages,
      order: this.__sketchOrder,
      showMovablePoints: true,
      obstacles: getCoveredRects(this),
      scaleAxis: this.scaleAxis,
      labels: this.poiLabelsLayer,
      clickables: this.clickableObjectsLayer,
    };
  }

  private _mountOver<View extends { props: { grapher: () => Grapher } }>(
    view: ViewClass<View & InstanceType<ViewClass>>,
  ): View {
    const host = document.createElement('div');
    this.$.append(host);
    return mountToNode(view, host, { grapher: () => this });
  }

  private _getSelectedSketch(): GraphSketch | undefined {
    return this.selectedId === undefined ? undefined : this.getGraphSketch(this.selectedId);
  }

  private _markSelected(sketch: GraphSketch | undefined, isSelected: boolean) {
    if (!sketch) return;
    sketch.selected = isSelected;
    sketch.showPOI = isSelected && this.controller.isTraceEnabled();
  }

  private _getSettings(): GraphSettingsState {
    const names = this.settings.stateProperties;
    return Object.fromEntries(
      names.map((name) => [name, this.settings.getProperty(name) ?? DefaultGraphSettings[name]]),
    ) as unknown as GraphSettingsState;
  }
}
