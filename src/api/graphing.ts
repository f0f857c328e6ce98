/**
 * The object that a host page holds for one graphing calculator. Its properties tell what is
 * selected and focused, and can be observed; it triggers an event for what the user does.
 */
import { isGraphSetting, publicGraphSettings } from '#core/graphing-calc/json/graph-settings';
import type { GraphState } from '#core/graphing-calc/json/state';
import { generateRandomSeed } from '#core/lib/random-seed';
import withoutUndefined from '#core/lib/without-undefined';
import { RT } from '#core/math/recttransformation';
import {
  type GivenOptions,
  isConfigOption,
  publicConfigOptions,
  validateConfigOptions,
} from '#graphing-calc/json/config-options';
import { warn } from '#lib/console';
import DOMChangeDetector, { type DOMChange } from '#lib/dom-change-detector';
import { fetchLanguage } from '#lib/i18n';
import { ObservableModelShim } from '#lib/observable-model-shim';
import { MathFieldProxy } from '#lmrview-helpers/math-field-proxy';
import MathFieldView from '#lmrview-helpers/math-field-view';
import CalcEmbed from '#main/calc_embed';
import { readState } from '#main/controller/graph-states';
import type { EnqueuedEvents } from '#main/controller/records';
import type { GraphpaperBounds } from '#main/graphpaper-bounds';
import { subscribe, unsubscribe } from '#main/shared-clock-bus';
import sharedWorkerPool from '#main/shared-worker-pool';
import { ObservableModel } from '#observable_model';
import { requestScreenshot, type ScreenshotCallback } from './async-screenshot';
import { withGraph } from './expressions';
import { keepFromLabel, retire, warnIfUnreadable, withOptionalNew } from './public-object';
import { completeOptions, type ScreenshotOptions, validateScreenshot } from './screenshot-options';
import { isElement, readNumber } from './util';

/** Options and graph settings in one record. */
type Settings = GivenOptions & Record<string, unknown>;

interface MathBounds {
  left: number;
  right: number;
  bottom: number;
  top: number;
}

export class GraphingCalculator extends withGraph(ObservableModelShim) {
  _destroyed = false;
  /** The host element is out of sight. */
  isOffscreen = false;
  _calc: CalcEmbed;
  /** The palette that the calculator was made with. */
  colors: Record<string, string>;
  /** The present values of all public options and graph settings, to be observed. */
  settings = new ObservableModel();
  graphSettings = this.settings;
  domChangeDetector: DOMChangeDetector;
  _sharedClockBusToken: number;

  // Set after every dispatch
  declare isAnyExpressionSelected: boolean;
  declare selectedExpressionId: string | undefined;
  declare expressionAnalysis: object;
  declare focusedMathField: MathFieldProxy | undefined;
  declare graphpaperBounds: GraphpaperBounds;

  constructor(
    element?: HTMLElement,
    settings?: Settings | null,
    onReady?: (calculator: GraphingCalculator) => void,
  ) {
    super();
    const { options, graphSettings } = splitSettings(settings);
    const config = validateConfigOptions(options);
    if (element !== undefined && !isElement(element)) {
      warn(`Expected the element to show the calculator in. Got ${element}.`);
    }
    const given = isElement(element) ? element : undefined;
    this._calc = new CalcEmbed(given, sharedWorkerPool, config);
    this._calc.interceptTouch();
    keepFromLabel(this._calc.rootElt);
    this.controller = this._calc.controller;
    this.colors = config.colors;

    this.model.setPropertyComparator('focusedMathField', isSameField);
    this.controller.onEventsEmitted = (events) => this._followDispatch(events);
    this._followBounds();
    this._followSettings();
    this.updateSettings(graphSettings);
    // The host's settings are where the user starts from, not a change to save or to undo.
    this.controller.dispatch({ type: 'clear-undoredo-history' });
    this.controller.dispatch({ type: 'clear-unsaved-changes' });

    this._sharedClockBusToken = subscribe((time) => {
      const pauses = this._calc.graphSettings.config.getProperty('pauseWhenOffscreen');
      this._calc.tick(time, pauses && this.isOffscreen);
    });
    const host = this._calc.rootElt.parentElement!;
    this.domChangeDetector = new DOMChangeDetector(host, (change) => this._followHost(change));
    this.domChangeDetector.checkForChanges();
    this._calc.graphSettings.config.observeAndSync('autosize', () => this._followAutosize());
    if (typeof onReady === 'function') onReady(this);
  }

  destroy() {
    this._calc.destroy();
    this.controller.onEventsEmitted = undefined;
    unsubscribe(this._sharedClockBusToken);
    this.domChangeDetector.destroy();
    retire(this);
    this._destroyed = true;
  }

  // Settings

  updateSettings(settings: Settings) {
    const { options, graphSettings, unknown } = splitSettings(settings);
    for (const name of unknown) warn(`Unrecognized setting: ${name}. Ignoring.`);
    if (Object.keys(options).length > 0) this._calc.setOptions(options);
    if (Object.keys(graphSettings).length > 0) {
      this._calc.graphSettings.setGraphSettings(graphSettings);
    }
    this.notifyControllerOfAPICall();
  }

  setGraphSettings(settings: Settings) {
    warn(
      "As of API v0.8 the 'setGraphSettings' method is deprecated and has been renamed 'updateSettings.'",
    );
    this.setGraphSettings = this.updateSettings;
    this.updateSettings(settings);
  }

  /** Takes options only. Returns the first key that is none; those after it are not applied. */
  setOptions(options: GivenOptions): string | undefined {
    const unknown = this._calc.setOptions(options ?? {});
    this.notifyControllerOfAPICall();
    return unknown;
  }

  /** Loads the texts of a language. The option `language` makes the calculator use them. */
  async fetchLanguage(language: string): Promise<true> {
    await fetchLanguage(language);
    // It may have been waiting for them.
    if (!this._destroyed) this.notifyControllerOfAPICall();
    return true;
  }

  /** Updates all views. */
  notifyControllerOfAPICall() {
    this.controller.dispatch({ type: 'render' });
  }

  // The graph

  /** What the reset button brings back. */
  setDefaultState(state: GraphState | string) {
    warnIfUnreadable(() => {
      readState(this.controller, state);
      this._calc.graphSettings.setProperty('defaultState', state);
    });
    this.notifyControllerOfAPICall();
  }

  undo() {
    this.controller.dispatch({ type: 'undo' });
  }

  redo() {
    this.controller.dispatch({ type: 'redo' });
  }

  clearHistory() {
    this.controller.dispatch({ type: 'clear-undoredo-history' });
  }

  newRandomSeed() {
    this.updateSettings({ randomSeed: generateRandomSeed() });
  }

  removeSelected(): string | undefined {
    const id = this.controller.getSelectedItem()?.id;
    if (id === undefined) return undefined;
    // The user has chosen it, and can have it back.
    this.controller.changedByHost.clear();
    this.controller.dispatch({ type: 'remove-item-by-id', id });
    return id;
  }

  focusFirstExpression() {
    const id = this.controller.getItemModelByIndex(0)?.id;
    if (id !== undefined) {
      this.controller.dispatch({ type: 'move-focus-to-item', id, where: 'end' });
    }
  }

  // The graph paper

  setMathBounds(bounds: MathBounds) {
    const { left, right, bottom, top } = bounds ?? {};
    const viewport = readViewport([left, right, bottom, top]);
    if (viewport) this._showLimits(viewport);
    else {
      warn(
        `Invalid bounds argument. Expected a bounds object with bounds.bottom < bounds.top, and bounds.left < bounds.right. Got ${JSON.stringify(bounds)}`,
      );
    }
    this.notifyControllerOfAPICall();
  }

  setViewport(viewport: number[]) {
    const valid = Array.isArray(viewport) && readViewport(viewport);
    if (valid) this._showLimits(valid);
    else warn(`Invalid viewport.  Expected [xmin, xmax, ymin, ymax].  Got ${viewport}`);
    this.notifyControllerOfAPICall();
  }

  private _showLimits(viewport: number[]) {
    // The host may have changed the size just now.
    if (this._calc.graphSettings.config.getProperty('autosize')) this.resize();
    this._calc.setViewport(viewport);
  }

  /** Whether both axes have the same scale. */
  isProjectionUniform(): boolean {
    return this._calc.grapher.getProjection().settings.squareAxes;
  }

  /** To be called when the host element has changed its size, where `autosize` is off. */
  resize() {
    this.domChangeDetector.checkForChanges();
  }

  /** Pixels are counted from the top left corner of the calculator. */
  mathToPixels(point: { x?: number; y?: number }) {
    const { mathCoordinates, pixelCoordinates } = this.graphpaperBounds;
    return mapPoint(RT.fromRects(mathCoordinates, pixelCoordinates), point);
  }

  pixelsToMath(point: { x?: number; y?: number }) {
    const { mathCoordinates, pixelCoordinates } = this.graphpaperBounds;
    return mapPoint(RT.fromRects(pixelCoordinates, mathCoordinates), point);
  }

  // Pictures

  /** The data address of a PNG of what the graph paper shows, made at once. */
  screenshot(options?: ScreenshotOptions): string {
    const { grapher } = this._calc;
    return grapher.screenshot(validateScreenshot(options ?? {}, grapher.getProjection().screen));
  }

  /** The options may be left out. The callback gets the data address of a PNG or the text of an SVG. */
  asyncScreenshot(
    ...args: [ScreenshotCallback] | [ScreenshotOptions | undefined, ScreenshotCallback]
  ) {
    const [given, callback] = args.length === 1 ? [undefined, args[0]] : args;
    if (typeof callback !== 'function') {
      warn('asyncScreenshot expects a callback');
      return;
    }
    const { controller, _calc: calc } = this;
    const projection = calc.grapher.getProjection();
    const valid = validateScreenshot(given ?? {}, projection.screen);
    const request = completeOptions(valid, this.graphpaperBounds, projection);
    const settings = calc.graphSettings;
    const state = this.getState();
    requestScreenshot(
      { requester: this, controller, settings, state, callback, ...request },
      () =>
        // Nothing moves in a calculator that is out of sight: sliders stay where the request found them.
        new GraphingCalculator(undefined, { pauseWhenOffscreen: true }),
    );
  }

  // What the calculator tells

  private _followDispatch(events: EnqueuedEvents) {
    const { controller } = this;
    const { rootElt } = this._calc;
    const properties = {
      isAnyExpressionSelected: () => controller.getSelectedItem() !== undefined,
      selectedExpressionId: () => controller.getSelectedItem()?.id,
      expressionAnalysis: () => controller.getExpressionAnalysis(),
      focusedMathField: () => {
        const field = MathFieldView.getFocusedMathField();
        return field && rootElt.contains(field.el()) ? new MathFieldProxy(field) : undefined;
      },
    };
    // Each observer may change the graph, or destroy the calculator.
    for (const [name, read] of Object.entries(properties)) {
      if (!this._destroyed) this.setProperty(name, read());
    }
    for (const [name, isRaised] of Object.entries(events)) {
      if (isRaised && !this._destroyed) this.triggerEvent(name);
    }
  }

  private _followBounds() {
    const { graphpaperBounds } = this._calc;
    const copy = () => {
      const { mathCoordinates, pixelCoordinates } = graphpaperBounds;
      this.setProperty('graphpaperBounds', { mathCoordinates, pixelCoordinates });
    };
    graphpaperBounds.observeAndSync('mathCoordinates pixelCoordinates', () =>
      this.controller.runAfterDispatch(copy),
    );
  }

  private _followSettings() {
    const follow = (model: ObservableModel, names: readonly string[]) => {
      model.observeAndSync(names.join(' '), (name) =>
        this.controller.runAfterDispatch(() =>
          this.settings.setProperty(name, model.getProperty(name)),
        ),
      );
    };
    follow(this._calc.graphSettings as unknown as ObservableModel, publicGraphSettings);
    follow(this._calc.graphSettings.config, publicConfigOptions);
  }

  private _followAutosize() {
    if (this._calc.graphSettings.config.getProperty('autosize')) {
      this.domChangeDetector.startWatching();
    } else {
      this.domChangeDetector.stopWatching();
    }
  }

  private _followHost({ isOffscreen, size }: DOMChange) {
    this.isOffscreen = isOffscreen;
    this._calc.resize(size);
  }
}

export default withOptionalNew(GraphingCalculator);

function splitSettings(settings?: Settings | null) {
  const options: GivenOptions = {};
  const graphSettings: Record<string, unknown> = {};
  const unknown: string[] = [];
  for (const [name, value] of Object.entries(withoutUndefined(settings ?? {}))) {
    if (isConfigOption(name)) Object.assign(options, { [name]: value });
    else if (isGraphSetting(name)) graphSettings[name] = value;
    else unknown.push(name);
  }
  return { options, graphSettings, unknown };
}

/** The least and the greatest x and y, if there is room between them. */
function readViewport(given: unknown[]): number[] | undefined {
  const viewport = given.map(readNumber) as number[];
  const [xmin, xmax, ymin, ymax] = viewport;
  const isValid = viewport.length === 4 && viewport.every(Number.isFinite);
  return isValid && xmin < xmax && ymin < ymax ? viewport : undefined;
}

/** Fields know their place in the page: they are not to be compared in depth. */
function isSameField(a: unknown, b: unknown): boolean {
  const [one, other] = [a, b] as (MathFieldProxy | undefined)[];
  return one?.mathField === other?.mathField;
}

/** The result has the coordinates that the point has. */
function mapPoint(map: RT, given: { x?: number; y?: number }): { x?: number; y?: number } {
  const point = given ?? {};
  return {
    ...(Object.hasOwn(point, 'x') && { x: map.mapX(point.x!) }),
    ...(Object.hasOwn(point, 'y') && { y: map.mapY(point.y!) }),
  };
}
