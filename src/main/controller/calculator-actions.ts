/** Handlers of the engine's answers, the clock, the graph paper, and the graph as a whole. */
import type { GraphState } from '#core/graphing-calc/json/state';
import { numberToDecimalString } from '#core/lib/number-to-latex';
import { generateRandomSeed } from '#core/lib/random-seed';
import {
  onMovePoint,
  onStartMovingPoint,
  onStopMovingPoint,
} from '#expressions/list_move_controller';
import * as Expression from '#graphing-calc/models/expression';
import { moveFocusToItem } from '#graphing-calc/models/focus';
import * as List from '#graphing-calc/models/list';
import type GraphingController from '#main/controller';
import type { SetStateOptions } from './actions';
import { setAxisLimitLatex } from './axis-limits';
import { queueClick } from './clickable-actions';
import { tickPlayingSimulationIfAppropriate } from './clickable-objects';
import { externalSetState } from './graph-states';
import type { Handlers } from './handlers';
import { openOnWeb } from './open-on-web';
import { showToast } from './toast';
import { clearUndoRedoHistory, redo, rememberGraph, settleRuns, undo } from './undo-history';

/** Puts another graph in place of the present one, which undo may bring back. */
function load(
  controller: GraphingController,
  state: GraphState | string | undefined,
  options?: SetStateOptions,
) {
  // Must come before the load, while the present graph is still in place. A reload, or a load that
  // undo may not take back, skips it.
  if (options?.allowUndo && !options.isReload) settleRuns(controller);
  externalSetState(controller, state, options);
}

/** Replaces the graph. The notice can bring the old one back, and so can undo. */
function replaceGraph(
  controller: GraphingController,
  state: GraphState | string | undefined,
  messageId: string,
) {
  // Has to be called before `load`, since afterwards the controller holds the new graph and the
  // callback could no longer bring back the old one.
  const undoCallback = rememberGraph(controller);
  load(controller, state, { allowUndo: true });
  showToast(controller, { message: controller.s(messageId), undoCallback });
  controller.enqueueEvent('graphReset');
}

/**
 * Each key is the type of an action, and its handler gets the controller and the action itself.
 * `satisfies` checks them against `Handlers` and still keeps the exact set of keys in the type.
 */
export const calculatorActions = {
  'on-evaluator-changes'(controller, { changes, timing }) {
    // The spy, if one is set, hears of the answers before the list model takes them in, and it
    // alone gets the timing.
    controller.onEvaluatorChangesSpy?.(changes, timing);
    List.onEvaluatorFormulaUpdates(controller.listModel, changes);
  },
  'process-graph-data'({ grapher, listModel }, { graphData }) {
    // Additions go first, then removals, then intersections. An id that is both added and removed
    // thus ends up hidden. The list model is told even when there is no grapher to draw on.
    const { addedGraphs, removedGraphs, intersections } = graphData;
    for (const [id, branches] of Object.entries(addedGraphs)) {
      grapher?.updateSketch(id, branches);
      List.onGraphComputed(listModel, id, branches);
    }
    for (const id of Object.keys(removedGraphs)) {
      grapher?.hide(id);
      List.onGraphRemoved(listModel, id);
    }
    for (const [id, crossings] of Object.entries(intersections)) {
      grapher?.updateIntersections(id, crossings);
    }
    // Comes last, so that the trace is updated against the sketches and intersections of this same
    // answer.
    grapher?.poiController.handleTraceUpdate();
  },
  /** Sliders rest while a simulation plays. */
  tick(controller, { time }) {
    // One playing simulation is enough to hold back every slider, and `time` then goes unused.
    // Without one, each playing slider is stepped with the time of the tick.
    const simulation = controller.getPlayingSimulation();
    if (!simulation) {
      for (const item of controller.getPlayingSliders()) Expression.tickSliderStep(item, time);
      return;
    }
    const { canEnqueue } = tickPlayingSimulationIfAppropriate(controller, simulation);
    // The simulation's step goes into the same queue as the user's clicks, so both wait their turn
    // for the engine. When `canEnqueue` is false, this tick adds nothing.
    if (canEnqueue) queueClick(controller, simulation.id, 'simulation-tick');
  },

  'start-moving-point'(controller, { pointInfo }) {
    onStartMovingPoint(controller, controller.listModel, pointInfo);
  },
  'on-move-point'(controller, { pointInfo, screenPt, projection, keyboardDirection }) {
    const hasMoved = onMovePoint(controller, pointInfo, screenPt, projection, keyboardDirection);
    // The host hears only of a real move; a drag that leaves the point where it was raises no
    // event.
    if (hasMoved) controller.enqueueEvent('userMovedPoint');
  },
  'stop-moving-point'(controller, { pointInfo }) {
    onStopMovingPoint(controller, pointInfo);
  },
  'commit-user-requested-viewport'({ grapher }, { viewport }) {
    grapher?.setUserRequestedViewport(viewport);
  },
  'set-axis-limit-latex'(controller, { limit, latex }) {
    setAxisLimitLatex(controller, limit, latex);
  },
  'set-viewport'(controller, { viewport }) {
    // Each limit goes the way of typed text, so a limit set later is combined with the opposite
    // one set before. Going from -10..10 to 20..30, an `xmin` of 20 is no possible limit beside
    // the old 10 and only its text is kept; then `xmax` 30 reads that 20 back, and 20..30 is
    // shown.
    for (const limit of ['xmin', 'xmax', 'ymin', 'ymax'] as const) {
      setAxisLimitLatex(controller, limit, numberToDecimalString(viewport[limit]));
    }
  },
  zoom({ grapher }, { direction }) {
    grapher?.viewportController.zoom(direction);
  },

  undo,
  redo,
  'clear-undoredo-history': clearUndoRedoHistory,
  'set-state'(controller, { state, opts }) {
    load(controller, state, opts);
  },
  'set-blank'(controller, { opts }) {
    // An undefined state stands for the blank graph here, as it does in 'clear-graph'.
    load(controller, undefined, opts);
  },
  'reset-graph'(controller) {
    const { defaultState } = controller.graphSettings;
    replaceGraph(controller, defaultState, 'graphing-calculator-text-toast-graph-reset');
  },
  'clear-graph'(controller) {
    const { triggerClearGraph } = controller;
    // An owner that supplies its own way of clearing takes over entirely: no graph is replaced
    // here, and no notice or event follows. Its function runs after the dispatch, when it can
    // dispatch actions itself.
    if (triggerClearGraph) {
      controller.runAfterDispatch(triggerClearGraph);
      return;
    }
    replaceGraph(controller, undefined, 'graphing-calculator-text-toast-graph-cleared');
    // Looked up only after the replacement, as the items of the old graph are gone by then. If the
    // new list is empty, the focus is not moved.
    const first = controller.getItemModelByIndex(0);
    if (first) moveFocusToItem(controller, first.id, 'end');
  },
  'clear-unsaved-changes'(controller) {
    controller.enqueueEvent('clearUnsavedChanges');
  },
  'open-on-web': openOnWeb,

  'set-graph-settings'({ graphSettings }, { type, ...settings }) {
    // `type` names the action and is no setting, so it is split off before the rest is passed on.
    graphSettings.setProperties(settings);
  },
  're-randomize'({ graphSettings }) {
    graphSettings.setProperty('randomSeed', generateRandomSeed());
  },
  'set-projector-mode'({ graphSettings }, { value }) {
    // This mode and the three below are kept in the settings' `config`, not among the settings
    // that 'set-graph-settings' writes.
    graphSettings.config.setProperty('projectorMode', value);
  },
  'set-inverted-colors'({ graphSettings }, { value }) {
    graphSettings.config.setProperty('invertedColors', value);
  },
  'set-braille-mode'({ graphSettings }, { mode }) {
    graphSettings.config.setProperty('brailleMode', mode);
  },
  'set-six-key-input'({ graphSettings }, { useSixKeyInput }) {
    graphSettings.config.setProperty('sixKeyInput', useSixKeyInput);
  },
} satisfies Partial<Handlers>;
