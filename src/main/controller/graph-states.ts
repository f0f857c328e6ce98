/** Reads and replaces the whole graph. */
import type { GrapherState, GraphState } from '#core/graphing-calc/json/state';
import {
  currentVersion,
  migrateToLatest,
  migrateToPersisted,
  persistedVersion,
} from '#core/graphing-calc/migrate-state';
import deepCopy from '#core/lib/deepCopy';
import { generateRandomSeed } from '#core/lib/random-seed';
import { showItem, updateExpressionSearchStr } from '#graphing-calc/actions/list-operations';
import * as List from '#graphing-calc/models/list';
import { BLANK_STATE } from '#main/blank_state';
import type GraphingController from '#main/controller';
import { defaultLayoutModel } from '#main/layout-model';
import { defaultSettingsViewModel } from '#main/settings-view-model';
import type { SetStateOptions } from './actions';
import type { UndoRedoState } from './records';

export interface GetStateOptions {
  /** True unless given: fields equal to their default are left out. */
  stripDefaults?: boolean;
  /** The state in the form that is kept in memory. */
  avoidBackMigration?: boolean;
}

export function getState(
  { graphSettings, grapher, listModel, unseenGraph }: GraphingController,
  { stripDefaults = true, avoidBackMigration = false }: GetStateOptions = {},
): GraphState {
  const state = deepCopy({
    version: currentVersion,
    randomSeed: graphSettings.randomSeed,
    graph: grapher?.getState({ stripDefaults }) ?? unseenGraph,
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

  const { layoutModel: earlier } = controller;
  setStateOrKeepGraph(controller, readState(controller, given, options), options);
  const { keypadMinimized, keypadLayout, keypadFunctionsTab, keypadFunctionsOpen } = earlier;
  const isListWanted = earlier.expressionsVisible || Boolean(options.forceExpressionsOpen);
  controller.layoutModel = {
    ...defaultLayoutModel(controller.graphSettings.config),
    keypadMinimized,
    keypadLayout,
    keypadFunctionsTab,
    keypadFunctionsOpen,
    expressionsVisible: controller.canUserAddExpressions() && isListWanted,
  };
  controller.settingsViewModel = defaultSettingsViewModel();
  controller.focusLocation = undefined;
  if (!options.isReload) {
    controller.expressionSearchOpen = false;
    updateExpressionSearchStr(controller, '');
    showItem(controller, controller.getItemModelByIndex(0));
  }
  controller.enqueueEvent(options.forceUnsavedChanges ? 'change' : 'clearUnsavedChanges');
}

/**
 * The state in the present layout, or else the blank one. A list alone, or the same graph again, leaves the paper
 * as it is. Throws when the state cannot be read.
 */
export function readState(
  controller: GraphingController,
  given: GraphState | string | undefined,
  { isReload }: SetStateOptions = {},
): Partial<GraphState> {
  const state =
    typeof given === 'string' ? JSON.parse(given) : (given ?? getBlankState(controller));
  if (state?.graph && !isReload) return migrateToLatest(state);
  // Hosts write the list in the layout that they get. What its angles mean depends on the paper.
  const version = state?.version ?? persistedVersion;
  const latest = migrateToLatest({ ...state, version, graph: getGraph(controller) });
  return { ...latest, graph: undefined };
}

/** When a state turns out to be broken halfway, the graph from before comes back. */
function setStateOrKeepGraph(
  controller: GraphingController,
  state: Partial<GraphState>,
  options: SetStateOptions,
) {
  const expressions = List.getState(controller.listModel, { stripDefaults: false });
  const before = { ...getUndoRedoState(controller), expressions };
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
export function setState(
  controller: GraphingController,
  state: AnyState,
  options: SetStateOptions,
) {
  const { listModel } = controller;
  controller.isCurrentlyDoingSetState = true;
  controller.madeSliders.clear();
  controller.invalidatePlayingSimulationCache();
  if (state.graph) setGraph(controller, state.graph);
  else controller.grapher?.clear();
  if (state.expressions) {
    List.setSelected(listModel, undefined);
    List.setDragState(listModel, undefined);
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
export function updateToState(controller: GraphingController, state: UndoRedoState) {
  controller.isCurrentlyDoingRestoreState = true;
  controller.invalidatePlayingSimulationCache();
  setGraph(controller, state.graph, { doNotClear: true });
  List.restoreListState(controller.listModel, state.expressions);
  takePanels(controller, state);
  controller.graphSettings.setProperty('randomSeed', state.randomSeed);
}

function takePanels(controller: GraphingController, state: AnyState) {
  if (state.layoutModel) controller.layoutModel = state.layoutModel;
  if (state.settingsViewModel) controller.settingsViewModel = state.settingsViewModel;
}

/** The settings of the graph and the view that was asked for. */
export function getGraph({ grapher, unseenGraph }: GraphingController): GrapherState {
  return grapher ? grapher.getUndoRedoState() : unseenGraph;
}

function setGraph(
  controller: GraphingController,
  graph: GrapherState,
  options?: { doNotClear: boolean },
) {
  const { grapher, graphSettings } = controller;
  if (grapher) return grapher.setGrapherState(graph, options);
  controller.unseenGraph = { viewport: controller.unseenGraph.viewport, ...graph };
  // The engine asks for this one.
  graphSettings.setProperty('degreeMode', Boolean(graph.degreeMode));
}

/** What undo brings back. */
export function getUndoRedoState(controller: GraphingController): UndoRedoState {
  return {
    randomSeed: controller.graphSettings.randomSeed,
    layoutModel: controller.layoutModel,
    settingsViewModel: controller.settingsViewModel,
    graph: getGraph(controller),
    expressions: List.getUndoRedoFullState(controller.listModel),
    wasCompleteSetState: controller.isCurrentlyDoingSetState,
  };
}
