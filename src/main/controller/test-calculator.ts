/** For tests: a controller whose engine and graph paper only note what they are told. */
import type { ItemState, ViewportState } from '#core/graphing-calc/json/state';
import { colors } from '#core/lib/color-helpers';
import type { EvaluationState } from '#core/math/evaluation-state-record';
import type { Grapher } from '#graphing/grapher';
import type { Viewport } from '#graphing/viewport';
import type { ConfigOptions } from '#graphing-calc/json/config-options';
import type { ItemModel } from '#graphing-calc/models/abstract-item';
import GraphingController from '#main/controller';
import type { Evaluator } from '#main/evaluator';
import { GraphSettings } from '#main/graph_settings';
import type { SentStatement } from './fields';

export class FakeEvaluator {
  /** What was asked for since the last look, such as "add 1". */
  log: string[] = [];
  statements = new Map<string, SentStatement>();
  private _waiting: (() => void)[] = [];

  addStatement(statement: SentStatement) {
    this.log.push(`add ${statement.id}`);
    this.statements.set(statement.id, statement);
  }

  removeStatement(id: string) {
    this.log.push(`remove ${id}`);
    this.statements.delete(id);
  }

  clearStatementsAndStartCompleteState() {
    this.log.push('start anew');
    this.statements.clear();
  }

  markUndoRedoState() {
    this.log.push('undo or redo');
  }

  /** The ids of statements whose changes have no answer yet. */
  unanswered = new Set<string>();
  hasAnswered = (id: string) => !this.unanswered.has(id);

  /** Set to false while the engine has not answered yet. */
  isUpToDate = true;
  isSynced = () => this.isUpToDate;

  notifyWhenSynced(callback: () => void) {
    this._waiting.push(callback);
  }

  /** The engine has caught up. */
  sync() {
    for (const callback of this._waiting.splice(0)) callback();
  }

  takeLog(): string[] {
    return this.log.splice(0);
  }
}

export class FakeGrapher {
  type = '2d';
  viewport: ViewportState = { xmin: -10, ymin: -10, xmax: 10, ymax: 10 };
  graphSketches = new Map<string, unknown>();
  graphImages = new Map<string, ItemModel>();
  poiController = { handleTraceUpdate() {} };
  audioGraph = { checkIfSelectedItemChanged() {}, exitAudioTrace() {} };
  private _settings: GraphSettings;

  constructor(settings: GraphSettings) {
    this._settings = settings;
  }

  getState = () => ({ viewport: this.viewport, degreeMode: this._settings.degreeMode });
  getUndoRedoState = () => ({ ...this.getState(), squareAxes: this._settings.squareAxes });
  getCurrentViewport = () => this.viewport;
  getProjection = () => ({ screen: { width: 400, height: 400 } });
  screenshot = ({ width = 400, height = 400 }) => `${width} by ${height}`;
  viewportController = {
    setViewport: (viewport: Viewport) => {
      this.viewport = viewport.toObject();
    },
  };

  clear() {
    this.graphSketches.clear();
    this.graphImages.clear();
  }

  setGrapherState(
    state: { viewport?: ViewportState; degreeMode?: boolean },
    { doNotClear = false } = {},
  ) {
    if (!doNotClear) this.clear();
    if (state.viewport) this.viewport = state.viewport;
    this._settings.setProperty('degreeMode', state.degreeMode ?? false);
  }

  setUserRequestedViewport(viewport: ViewportState) {
    this.viewport = viewport;
  }
  settleUserRequestedViewport() {}

  updateSketch = (id: string, branches: unknown) => void this.graphSketches.set(id, branches);
  removeGraphSketch = (id: string) => void this.graphSketches.delete(id);
  hide = (id: string) => void this.graphSketches.delete(id);
  addGraphImage = (image: ItemModel) => void this.graphImages.set(image.id, image);
  removeGraphImage = (id: string) => void this.graphImages.delete(id);
  setSketchOrder() {}
  select() {}
  updateIntersections() {}
  markLabelsDirty() {}
}

const defaultOptions: Partial<ConfigOptions> = {
  ...{ colors, expressions: true, notes: true, folders: true, sliders: true, images: true },
  ...{ keypad: true, decimalToFraction: true, brailleMode: 'none' },
};

export function makeCalculator(items: ItemState[] = [], options: object = {}) {
  const settings = new GraphSettings();
  settings.config.setProperties({ ...defaultOptions, ...options });
  const controller = new GraphingController(settings);
  const evaluator = new FakeEvaluator();
  const grapher = new FakeGrapher(settings);
  controller.setEvaluator(evaluator as unknown as Evaluator);
  controller.setGrapher(grapher as unknown as Grapher);
  controller.initStateStack();
  const state = { version: 9, randomSeed: 'a', graph: {}, expressions: { list: items } };
  controller.dispatch({ type: 'set-state', state });
  evaluator.sync();
  evaluator.takeLog();

  /** The item, which must be of that kind. */
  const get = <Type extends ItemModel['type']>(type: Type, id: string) => {
    const item = controller.getItemModel(id);
    if (item?.type !== type) throw new Error(`There is no ${type} of id ${id}`);
    return item as Extract<ItemModel, { type: Type }>;
  };
  /** What the engine answers for one item. */
  const answer = (id: string, state: EvaluationState) =>
    controller.dispatch({ type: 'on-evaluator-changes', changes: { [id]: state } });
  return { controller, evaluator, grapher, get, answer };
}
