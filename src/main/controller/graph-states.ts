/** Reads and replaces the whole graph, and takes it through its undo history. */
import type {
  GrapherState,
  GraphState,
  ItemState,
  ListState,
} from '#core/graphing-calc/json/state';
import {
  currentVersion,
  migrateToLatest,
  migrateToPersisted,
} from '#core/graphing-calc/migrate-state';
import { deepEqual } from '#core/lib/deep-equal';
import deepCopy from '#core/lib/deepCopy';
import { generateRandomSeed } from '#core/lib/random-seed';
import * as List from '#graphing-calc/models/list';
import StateStack from '#lib/state-stack';
import { BLANK_STATE } from '#main/blank_state';
import type GraphingController from '#main/controller';
import { defaultLayoutModel } from '#main/layout-model';
import { defaultSettingsViewModel } from '#main/settings-view-model';
import type { SetStateOptions } from './actions';
import { keepingFocus } from './kept-focus';
import { removeExpressionSynchronously, updateExpressionSearchStr } from './list-operations';
import type { UndoEntry, UndoRedoState } from './records';

export interface GetStateOptions {
  /** True unless given: fields equal to their default are left out. */
  stripDefaults?: boolean;
  /** The state in the form that is kept in memory. */
  avoidBackMigration?: boolean;
}

export function getState(
  { graphSettings, grapher, listModel }: GraphingController,
  { stripDefaults = true, avoidBackMigration = false }: GetStateOptions = {},
): GraphState {
  const state = deepCopy({
    version: currentVersion,
    randomSeed: graphSettings.randomSeed,
    graph: grapher?.getState({ stripDefaults }) ?? BLANK_STATE.graph,
    expressions: List.getState(listModel, { stripDefaults }),
  });
  return avoidBackMigration ? state : migrateToPersisted(state);
}

export function getBlankState({ graphSettings }: GraphingController): GraphState {
  if (!graphSettings.config.getProperty('clearIntoDegreeMode')) return BLANK_STATE;
  return { ...BLANK_STATE, graph: { ...BLANK_STATE.graph, degreeMode: true } };
}

// Loading

/** Replaces the graph by one from outside. A state that cannot be read leaves the graph alone. */
export function externalSetState(
  controller: GraphingController,
  given: GraphState | string | undefined,
  options: SetStateOptions = {},
) {
  if (!options.isReload) controller.__pendingImageUploads.clear();
  const { rootElt } = controller;
  if (rootElt?.contains(document.activeElement)) (document.activeElement as HTMLElement).blur();

  const state =
    typeof given === 'string' ? JSON.parse(given) : (given ?? getBlankState(controller));
  const { layoutModel: earlier, grapher } = controller;
  const latest = migrateToLatest(state);
  // The same graph again also keeps the view that was asked for, not the one that came of it.
  if (options.isReload && grapher) latest.graph = grapher.getUndoRedoState();
  setStateOrKeepGraph(controller, latest, options);
  const { keypadMinimized, keypadLayout, keypadFunctionsTab, keypadFunctionsOpen } = earlier;
  const isListWanted = earlier.expressionsVisible || Boolean(options.forceExpressionsOpen);
  controller.layoutModel = {
    ...defaultLayoutModel(controller.graphSettings.config),
    ...{ keypadMinimized, keypadLayout, keypadFunctionsTab, keypadFunctionsOpen },
    expressionsVisible: controller.canUserAddExpressions() && isListWanted,
  };
  controller.settingsViewModel = defaultSettingsViewModel();
  controller.focusLocation = undefined;
  if (!options.isReload) {
    controller.expressionSearchOpen = false;
    updateExpressionSearchStr(controller, '');
  }
  controller.enqueueEvent(options.forceUnsavedChanges ? 'change' : 'clearUnsavedChanges');
}

/** When a state turns out to be broken halfway, the graph from before comes back. */
function setStateOrKeepGraph(
  controller: GraphingController,
  state: GraphState,
  options: SetStateOptions,
) {
  const before = getUndoRedoFullState(controller);
  try {
    setState(controller, state, options);
  } catch (error) {
    setState(controller, before, { allowUndo: true, isReload: true });
    // The error ends this action. The engine's answer to the empty state starts the next one,
    // which sends all items.
    controller.lastParsableObjects = new Map();
    controller.evaluator?.clearStatementsAndStartCompleteState();
    throw error;
  }
}

/** A saved state, or one of the undo history, which also knows the layout. */
type AnyState = Partial<Omit<UndoRedoState, 'wasCompleteSetState'>>;

/** Makes every item anew. */
function setState(controller: GraphingController, state: AnyState, options: SetStateOptions) {
  const { grapher, listModel } = controller;
  controller.isCurrentlyDoingSetState = true;
  controller.invalidatePlayingSimulationCache();
  if (state.graph) grapher?.setGrapherState(state.graph);
  if (state.expressions) {
    List.setSelected(listModel, undefined);
    const largestId = List.getLargestIntegerId(state.expressions);
    if (largestId >= controller.__nextItemId) controller.__nextItemId = largestId + 1;
    const helpers = listModel.__helperIdToModel;
    List.setListState(listModel, state.expressions, options);
    if (options.isReload) listModel.__helperIdToModel = helpers;
    List.filterItemsBySearch(listModel, controller.getExpressionSearchStr());
  }
  takePanels(controller, state);
  if (!options.allowUndo) controller.stateStack.clear();
  controller.graphSettings.setProperty('randomSeed', state.randomSeed || generateRandomSeed());
}

/** Brings back a step in place: items that are still there stay themselves. */
function updateToState(controller: GraphingController, state: UndoRedoState) {
  controller.isCurrentlyDoingRestoreState = true;
  controller.invalidatePlayingSimulationCache();
  if (state.graph) controller.grapher?.setGrapherState(state.graph, { doNotClear: true });
  List.restoreListState(controller.listModel, state.expressions);
  takePanels(controller, state);
  controller.graphSettings.setProperty('randomSeed', state.randomSeed);
}

function takePanels(controller: GraphingController, state: AnyState) {
  if (state.layoutModel) controller.layoutModel = state.layoutModel;
  if (state.settingsViewModel) controller.settingsViewModel = state.settingsViewModel;
}

// The undo history

type Fields = Record<string, unknown>;

function getUndoRedoState<List>(controller: GraphingController, expressions: List) {
  return {
    randomSeed: controller.graphSettings.randomSeed,
    layoutModel: controller.layoutModel,
    settingsViewModel: controller.settingsViewModel,
    graph: controller.grapher?.getUndoRedoState(),
    expressions,
    wasCompleteSetState: controller.isCurrentlyDoingSetState,
  };
}

function getUndoRedoDiffState(controller: GraphingController): UndoEntry['diffState'] {
  return getUndoRedoState(controller, List.getUndoRedoDiffState(controller.listModel));
}

function getUndoRedoFullState(controller: GraphingController): UndoRedoState<ListState> {
  return getUndoRedoState(controller, List.getUndoRedoFullState(controller.listModel));
}

export function initStateStack(controller: GraphingController) {
  controller.stateStack = new StateStack();
  addStep(controller, getUndoRedoDiffState(controller));
}

function addStep(controller: GraphingController, diffState: UndoEntry['diffState']) {
  controller.stateStack.addState({ diffState, fullState: getUndoRedoFullState(controller) });
}

/** Makes a step when the last action changed the graph. Panels alone make none. */
export function commitUndoRedoSynchronously(controller: GraphingController) {
  const last = controller.stateStack.getState()?.diffState;
  const state = getUndoRedoDiffState(controller);
  const isUnchanged =
    last !== undefined &&
    last.randomSeed === state.randomSeed &&
    // Unchanged items keep their record, so this is quick on every frame and every move.
    deepEqual(last.expressions.list, state.expressions.list) &&
    isSameGraph(last.graph, state.graph);
  if (isUnchanged) return;
  addStep(controller, state);
  controller.enqueueEvent('change');
}

/** Whether the axes are square follows from the viewport and the screen. */
function isSameGraph(a: GrapherState | undefined, b: GrapherState | undefined): boolean {
  if (!a || !b) return a === b;
  const { squareAxes: _a, viewport: left, ...settings } = a;
  const { squareAxes: _b, viewport: right, ...others } = b;
  const isSameViewport =
    left?.xmin === right?.xmin &&
    left?.xmax === right?.xmax &&
    left?.ymin === right?.ymin &&
    left?.ymax === right?.ymax;
  return isSameViewport && deepEqual(settings, others);
}

/** The saved forms of all items after the last action. */
export function getSavedItems({ listModel }: GraphingController): ItemState[] {
  return List.getUndoRedoFullState(listModel).list;
}

/**
 * What an answer of the engine changes belongs to the step that it answers, such as the rows that a
 * table grows for computed values: undo must not stop there, and redo must go on behind it.
 */
export function joinAnswerToStep(controller: GraphingController, itemsBefore: ItemState[]) {
  const step = controller.stateStack.getState();
  if (!step) return;
  const savedItems = step.fullState.expressions.list;
  const comparedItems = step.diffState.expressions.list;
  for (const [index, item] of controller.getAllItemModels().entries()) {
    if (item.cachedUndoRedoFullState === itemsBefore[index]) continue;
    const before = { ...itemsBefore[index] } as Fields;
    const saved = { ...item.cachedUndoRedoFullState } as Fields;
    const place = savedItems.findIndex(({ id }) => id === item.id);
    if (place === -1) continue;
    const isChanged = ([name]: [string, unknown]) => saved[name] !== before[name];
    // While the item is dragged or animated, these are the values from before.
    const compared = Object.entries(item.cachedUndoRedoDiffState!).filter(isChanged);
    const all = [...Object.entries(saved).filter(isChanged), ...compared];
    savedItems[place] = { ...savedItems[place], ...Object.fromEntries(all) };
    comparedItems[place] = { ...comparedItems[place], ...Object.fromEntries(compared) };
  }
}

/**
 * Later changes are told from the graph as undo or redo brought it back, where a slider that plays
 * again starts anew.
 */
export function settleRestoredStep(controller: GraphingController) {
  const step = controller.stateStack.getState();
  const { isCurrentlyDoingRestoreState, isCurrentlyDoingSetState } = controller;
  if (!step || !(isCurrentlyDoingRestoreState || isCurrentlyDoingSetState)) return;
  step.diffState = getUndoRedoDiffState(controller);
}

/** Makes a view that the host chose part of the present step, so that undo does not lose it. */
export function keepViewInHistory({ grapher, stateStack }: GraphingController) {
  const { viewport, screen } = grapher!.getProjection();
  const view = { viewport: viewport.toObject(), squareAxes: viewport.isSquare(screen) };
  grapher!.setUserRequestedViewport(view.viewport);
  const step = stateStack.getState();
  for (const state of step ? [step.diffState, step.fullState] : []) {
    state.graph = { ...state.graph, ...view };
  }
}

export function undo(controller: GraphingController) {
  // What the user takes back is the deletion, also while its row still fades out.
  for (const item of controller.itemsFadingOut) removeExpressionSynchronously(controller, item);
  controller.itemsFadingOut.clear();
  // A zoom or a drag of the paper becomes a step only after a while.
  controller.grapher?.settleUserRequestedViewport();
  commitUndoRedoSynchronously(controller);
  if (!controller.canUndo()) return;
  const isLoad = controller.stateStack.getState()!.fullState.wasCompleteSetState;
  controller.stateStack.undo();
  // Within one loaded graph all items stay themselves.
  applyCurrentStep(controller, isLoad);
}

export function redo(controller: GraphingController) {
  if (!controller.canRedo()) return;
  controller.stateStack.redo();
  applyCurrentStep(controller, true);
}

function applyCurrentStep(controller: GraphingController, isLoad: boolean) {
  const { fullState } = controller.stateStack.getState()!;
  keepingFocus(controller, () => {
    if (isLoad && fullState.wasCompleteSetState) {
      setState(controller, fullState, { allowUndo: true, isReload: true });
    } else {
      updateToState(controller, fullState);
    }
  });
  controller.enqueueEvent('change');
}

/** The running action records the present state as the first step of the new history. */
export function clearUndoRedoHistory(controller: GraphingController) {
  controller.stateStack.clear();
}
