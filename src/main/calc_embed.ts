/**
 * One graphing calculator on an element of the page, put together from its parts.
 *
 * The owner calls `tick` on every frame: nothing is drawn, and nothing sent to the engine, at any
 * other time.
 */
import $ from 'jquery';
import type { GraphState } from '#core/graphing-calc/json/state';
import { Grapher } from '#graphing/grapher';
import { Viewport } from '#graphing/viewport';
import {
  type ConfigOptions,
  type GivenOptions,
  isConfigOption,
  isStoredOption,
} from '#graphing-calc/json/config-options';
import { validateOptionChanges } from '#graphing-calc/json/option-changes';
import GraphingCalculatorView from '#graphing-calc/views/main';
import defocusMobile from '#lib/defocus-mobile';
import { FocusKeeper } from '#lib/focus-keeper';
import { mountToNode, unmountFromNode } from '#lmrview';
import { getEvaluatorConfig } from '#main/calc_headless';
import GraphingController from '#main/controller';
import type { SetStateOptions } from '#main/controller/actions';
import type { GetStateOptions } from '#main/controller/graph-states';
import type { Size } from '#main/controller/records';
import { beginDeedOfHost, undoLoad } from '#main/controller/undo-history';
import { Evaluator, type EvaluatorConfig, type EvaluatorResults } from '#main/evaluator';
import { GraphSettings } from '#main/graph_settings';
import InstanceHotkeys from '#main/instancehotkeys';
import { ObservableModel } from '#observable_model';
import { runAfterPress, type TapEvent } from '#touchtracking';
import { TourManager } from '#tours/tour_manager';
import type { WorkerPool } from '#worker/workerpool';
import { emptyBounds, type GraphpaperBounds } from './graphpaper-bounds';
import './simulation-fps';

type Press = JQuery.TriggeredEvent & { device?: TapEvent['device'] };

/** Browsers wait this long for a second tap before they send the mouse events of the first, in milliseconds. */
const MOUSE_DELAY = 350;

let instanceCount = 0;

export default class CalcEmbed {
  /** The bindings of this calculator on the page carry its number. */
  readonly __id = instanceCount++;
  readonly graphSettings = new GraphSettings();
  readonly controller: GraphingController;
  readonly rootElt = document.createElement('div');
  readonly view: GraphingCalculatorView;
  readonly grapher: Grapher;
  readonly evaluator: Evaluator;
  readonly instanceHotkeys: InstanceHotkeys;
  /** Shows the guided tours of this calculator. */
  readonly tourManager: TourManager;
  /** Where the graph paper is on the screen, and which part of the plane it shows. */
  readonly graphpaperBounds =
    new ObservableModel<GraphpaperBounds>() as ObservableModel<GraphpaperBounds> & GraphpaperBounds;
  readonly unsubFunc: () => void;

  private readonly _redrawsSlowly: boolean;
  /** The chords of the calculator need the focus inside it. */
  private readonly _focusKeeper: FocusKeeper;
  /** Graphs have arrived; the values that belong to them follow, and the views show both at once. */
  private _isAwaitingValues = false;

  /** Without a host the calculator works on an element of its own that is in no document. */
  constructor(
    host: HTMLElement | undefined,
    workerPool: WorkerPool,
    options: ConfigOptions,
    size?: Size,
  ) {
    this.rootElt.className = 'lmr-wrapper';
    this.rootElt.style.cssText = 'width: 100%; height: 100%';
    this._focusKeeper = new FocusKeeper(this.rootElt);
    (host ?? document.createElement('div')).append(this.rootElt);
    for (const name of Object.keys(options) as (keyof ConfigOptions)[]) {
      this.setOption(name, options[name]);
    }
    this.controller = new GraphingController(this.graphSettings);
    this.resize(size);
    this.view = mountToNode(GraphingCalculatorView, this.rootElt, {
      controller: () => this.controller,
    });

    this.evaluator = new Evaluator(workerPool);
    this.controller.setEvaluator(this.evaluator);
    this.controller.setRootElt(this.rootElt);
    const paper = this.rootElt.querySelector<HTMLElement>('.lmr-grapher')!;
    this.grapher = new Grapher(paper, this.graphSettings, this.controller, this.evaluator);
    this.controller.setGrapher(this.grapher);
    this.graphSettings.registerCallbacks(this.grapher);
    this.controller.initStateStack();
    this._redrawsSlowly = options.redrawSlowly;
    this.evaluator.readEvaluatorConfig = () => this._getEvaluatorConfig();
    this.evaluator.onEvaluatorResults = (results) => this._takeResults(results);

    this.graphpaperBounds.setProperties(emptyBounds());
    this.unsubFunc = this.controller.subToChanges(() => this._afterDispatch());
    this.instanceHotkeys = new InstanceHotkeys(this.controller);
    this.tourManager = new TourManager((id, vars) => this.controller.s(id, vars));
    this._listenToPage();

    this.setBlank();
    this.graphSettings.setGraphSettings({ degreeMode: options.degreeMode });
    if (options.expressionsCollapsed) this.setOptions({ expressionsCollapsed: true });
    this.graphSettings.config.observe('language', () => this._reloadTexts());
  }

  destroy() {
    const { controller } = this;
    $(window).off(this._namespace);
    $(this.rootElt).off(this._namespace);
    this.unsubFunc();
    this._focusKeeper.destroy();
    this.graphSettings.unobserveAll();
    this.graphSettings.config.unobserveAll();
    clearTimeout(controller.toastTimer);
    clearTimeout(controller.hidingTimer);
    clearTimeout(controller.imageRetryTimer);
    this.tourManager.destroy();
    this.evaluator.destroy();
    this.grapher.remove();
    unmountFromNode(this.rootElt);
    this.rootElt.remove();
  }

  /** The work of one frame. A paused calculator still takes results and draws them. */
  tick(time: number, isPaused = false) {
    if (!isPaused) {
      if (this.controller.shouldDispatchTickNextFrame()) {
        this.controller.dispatch({ type: 'tick', time });
      }
      this.controller.updateRenderShellsAfterDispatch();
    }
    this.evaluator.tick();
    this.grapher.tick(time);
  }

  resize(size?: Size) {
    if (size) this.controller.dispatch({ type: 'ui/container-resized', size });
  }

  setViewport([xmin, xmax, ymin, ymax]: readonly number[]) {
    const { grapher } = this;
    // While the paper has no place on the page, its shape says nothing of what is wanted.
    const hasPlace = grapher.isVisible && this.rootElt.offsetWidth > 0;
    const viewport = new Viewport(xmin, xmax, ymin, ymax);
    grapher.viewportController.setViewport(viewport, hasPlace ? undefined : false);
    grapher.setUserRequestedViewport(grapher.getCurrentViewport());
  }

  // State

  getState(options?: GetStateOptions): GraphState {
    return this.controller.getState(options);
  }

  setState(state: GraphState | string | undefined, opts: SetStateOptions = {}) {
    this.controller.dispatch({ type: 'set-state', state, opts });
  }

  /** Takes back the loading of a graph if nothing has changed since. Tells whether it was so. */
  undoLoad(): boolean {
    return undoLoad(this.controller);
  }

  setBlank(opts: SetStateOptions = {}) {
    this.controller.dispatch({ type: 'set-blank', opts });
  }

  // Options

  setOption<Name extends keyof ConfigOptions>(name: Name, value: ConfigOptions[Name]) {
    this.graphSettings.config.setProperty(name, value);
  }

  /** Stops at the first key that is no option, and returns it. */
  setOptions(given: GivenOptions): string | undefined {
    const current = this.graphSettings.config as unknown as ConfigOptions;
    const changes = validateOptionChanges(given, current);
    for (const name of Object.keys(changes)) {
      if (!isConfigOption(name)) return name;
      if (isStoredOption(name)) this._applyOption(name, changes[name]);
    }
    return undefined;
  }

  private _applyOption(name: keyof ConfigOptions, value: unknown) {
    const { controller } = this;
    const isOn = Boolean(value);
    switch (name) {
      case 'expressions': {
        const wasEnabled = controller.canUserAddExpressions();
        if (!isOn) controller.dispatch({ type: 'hide-expressions-list', focusShowIcon: false });
        this.setOption(name, value as never);
        const isCollapsed = this.graphSettings.config.getProperty('expressionsCollapsed');
        if (isOn && !wasEnabled && !isCollapsed) {
          controller.dispatch({ type: 'show-expressions-list', focusHideIcon: false });
        }
        break;
      }
      case 'expressionsCollapsed':
        this.setOption(name, isOn);
        if (isOn) controller.dispatch({ type: 'hide-expressions-list', focusShowIcon: false });
        else controller.dispatch({ type: 'show-expressions-list', focusHideIcon: false });
        break;
      case 'qwertyKeyboard':
        this.setOption(name, isOn);
        if (controller.isLetterKeypadOpen()) controller.dispatch({ type: 'keypad/abc' });
        break;
      case 'degreeMode':
        this.setOption(name, isOn);
        this.graphSettings.setGraphSettings({ degreeMode: isOn });
        break;
      default:
        this.setOption(name, value as never);
    }
  }

  /** Texts that were made when the graph was loaded are made anew in the language chosen now. */
  private _reloadTexts() {
    const forceUnsavedChanges = this.controller.hasUnsavedChanges();
    this.setState(this.getState(), { allowUndo: true, forceUnsavedChanges, isReload: true });
  }

  // The engine

  private _getEvaluatorConfig(): EvaluatorConfig {
    const { controller, graphSettings } = this;
    return {
      ...getEvaluatorConfig(graphSettings),
      viewState: controller.getViewState(),
      intersectId: controller.getIntersectId(),
      forceEnableGeometryFunctions: controller.areGeometryFunctionsForceEnabled(),
    };
  }

  private _takeResults(results: EvaluatorResults) {
    const { evaluationStates, graphData, renderSlowly, timing } = results;
    const { controller, grapher } = this;
    const isPaperAffected = renderSlowly || this._changesPaper(results);
    this._isAwaitingValues = true;
    try {
      controller.dispatch({ type: 'process-graph-data', graphData });
    } finally {
      this._isAwaitingValues = false;
    }
    controller.dispatch({ type: 'on-evaluator-changes', changes: evaluationStates, timing });
    if (renderSlowly && this._redrawsSlowly) grapher.redrawSlowly();
    else if (isPaperAffected) grapher.redrawAllLayers();
  }

  /** Many answers are values only. */
  private _changesPaper({ evaluationStates, graphData }: EvaluatorResults): boolean {
    const { addedGraphs, removedGraphs, intersections } = graphData;
    const { graphImages } = this.grapher;
    return (
      Object.keys(addedGraphs).length + Object.keys(intersections).length > 0 ||
      Object.keys(removedGraphs).some((id) => this.grapher.getGraphSketch(id)?.visible) ||
      Object.keys(evaluationStates).some((id) => graphImages.has(id))
    );
  }

  // The screen

  private _afterDispatch() {
    if (this._isAwaitingValues) return;
    const { controller, grapher, graphSettings, view } = this;
    if (controller.doesDOMHaveSize()) {
      view.update();
      grapher.update();
    }
    this._updateBounds();
    const wasZoomedDefault = graphSettings.zoomedDefault;
    graphSettings.setProperty('zoomedDefault', grapher.viewportController.isZoomRestored());
    // The button for the default zoom comes and goes with it.
    const hasChanged = graphSettings.zoomedDefault !== wasZoomedDefault;
    if (hasChanged && controller.doesDOMHaveSize()) view.update();
    this._focusKeeper.update();
  }

  private _updateBounds() {
    const { left, top, width, height } = this.controller.computeMajorLayout().grapher;
    const { xmin, xmax, ymin, ymax } = this.grapher.getCurrentViewport();
    this.graphpaperBounds.setProperty('mathCoordinates', {
      top: ymax,
      bottom: ymin,
      left: xmin,
      right: xmax,
      width: xmax - xmin,
      height: ymax - ymin,
    });
    if (width <= 0 || height <= 0) return;
    this.graphpaperBounds.setProperty('pixelCoordinates', {
      top,
      bottom: top + height,
      left,
      right: left + width,
      width,
      height,
    });
  }

  // The page

  private get _namespace(): string {
    return `.calculator-${this.__id}`;
  }

  private _listenToPage() {
    $(this.rootElt).on(`keydown${this._namespace}`, (event) => {
      this.grapher.audioGraph.handleKeydown(event);
      this.instanceHotkeys.handleKeydown(event);
    });
    // Where a selection of the page lies over us, browsers would drag its text instead of what is pressed.
    $(this.rootElt).on(`dragstart${this._namespace}`, (event) => {
      const ownText = $(event.target).closest('input, textarea, .lmr-text-selectable');
      if (ownText.length === 0) event.preventDefault();
    });
    $(window).on(`lmr-tapstart${this._namespace}`, (event) => this._onTapStart(event));
    const presses = `lmr-tapstart${this._namespace} keydown${this._namespace}`;
    $(window).on(presses, ({ originalEvent }) => {
      const isInside = originalEvent?.composedPath().includes(this.rootElt);
      if (!isInside) beginDeedOfHost(this.controller);
    });
  }

  /** Taps anywhere on the page: those outside end what is under way inside. */
  private _onTapStart(event: Press) {
    const { controller, grapher, rootElt } = this;
    const target = event.target instanceof Element ? event.target : undefined;
    // Those inside may have replaced what was pressed.
    const isInside =
      (target !== undefined && rootElt.contains(target)) ||
      event.originalEvent?.composedPath().includes(rootElt);
    const keepsSelection =
      isInside ||
      // Whoever has looked up the keys of the audio trace goes on with it.
      (controller.inAudioTraceMode() && target?.closest('[aria-modal]')) ||
      target?.closest('.lmr-api-shared-keypad-root') ||
      target?.classList.contains('lmr-shell') ||
      event.wasHandled('create-expression-with-keyboard');
    const endSelection = () => controller.dispatch({ type: 'set-none-selected' });
    if (!keepsSelection) {
      if (target?.closest('.lmr-tap-container')) endSelection();
      else this._unlessFocusIsKept(event, endSelection);
    }

    if (!event.wasHandled('do-not-clear-poi-labels')) {
      grapher.traceLayer.clearOpenedPOI();
      grapher.redrawAllLayers();
    }

    const keepsEditing = isInside && target?.closest(editingPanels);
    if (controller.isInEditListMode() && !keepsEditing) {
      controller.dispatch({
        type: 'set-edit-list-mode',
        isEditListMode: false,
        focusExpressionList: false,
      });
    }
  }

  /**
   * Keys of the host's own type into our field when they prevent that a press takes the focus away. A tap
   * of a finger sends several events, and the host may act on the last ones: we have to be done before.
   */
  private _unlessFocusIsKept({ device, originalEvent }: Press, callback: () => void) {
    const events = [originalEvent];
    const watch = new AbortController();
    const finish = () => {
      if (watch.signal.aborted) return;
      watch.abort();
      const isKept = events.some((event) => event?.defaultPrevented);
      if (!isKept && this.rootElt.isConnected) callback();
    };
    if (device !== 'touch') return finish();
    const options = { capture: true, passive: true, signal: watch.signal };
    for (const type of ['touchstart', 'touchend', 'mousedown']) {
      window.addEventListener(type, (event) => void events.push(event), options);
    }
    for (const type of ['mouseup', 'pointerdown']) window.addEventListener(type, finish, options);
    // The finger scrolls the host's page, perhaps to our keypad.
    window.addEventListener('pointercancel', () => watch.abort(), options);
    runAfterPress(() => setTimeout(finish, MOUSE_DELAY));
  }

  /** Keeps touches of the list's top bar from moving the focus. The finger may still scroll the page. */
  interceptTouch() {
    $(this.rootElt).on(`touchend${this._namespace}`, '.lmr-expression-top-bar', (event) => {
      const target = event.target as Element;
      // The mouse events that would follow take the focus away.
      if (!target.matches('input, textarea') && event.cancelable) event.preventDefault();
      if (!target.closest('.lmr-do-not-blur')) defocusMobile();
    });
  }
}

/** A tap on one of these does not end the editing of the list. */
const editingPanels = '.lmr-exppanel, .lmr-options-menu, .lmr-expression-top-bar, .lmr-keypad';
