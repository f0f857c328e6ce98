/**
 * The undo history of one calculator. Every action that changes the graph makes a step, also the loading
 * of another graph. Steps share the records of all items that did not change.
 */
import type { GrapherState } from '#core/graphing-calc/json/state';
import { deepEqual } from '#core/lib/deep-equal';
import { removeExpressionSynchronously } from '#graphing-calc/actions/list-operations';
import * as List from '#graphing-calc/models/list';
import StateStack from '#lib/state-stack';
import type GraphingController from '#main/controller';
import type { Action } from './actions';
import { showChange, speak } from './changed-row';
import { getUndoRedoState, setState, updateToState } from './graph-states';
import { keepingFocus } from './kept-focus';
import type { UndoEntry } from './records';

const MOST_STEPS = 200;

export function initStateStack(controller: GraphingController) {
  controller.stateStack = new StateStack(MOST_STEPS, findSpareStep);
  controller.stateStack.addState(makeStep(controller));
}

function makeStep(controller: GraphingController, action?: Action): UndoEntry {
  const { focusLocation, listModel, _hasUnsavedChanges: hadUnsavedChanges } = controller;
  return {
    state: getUndoRedoState(controller),
    items: List.getUndoRedoDiffState(listModel),
    typedInto: action && focusLocation && JSON.stringify([action.type, focusLocation]),
    hadUnsavedChanges,
    onCross: action?.type === 'set-state' ? action.opts?.onCross : undefined,
  };
}

/** Which step goes when there are too many. */
function findSpareStep(steps: readonly UndoEntry[]): number {
  // Of all that was typed into a field in one go, the end tells enough.
  const typed = steps.findIndex(
    ({ typedInto }, index) => typedInto !== undefined && typedInto === steps[index + 1]?.typedInto,
  );
  if (typed !== -1) return typed;
  // The graph that was replaced last stays behind the oldest step of the present one.
  const load = steps.map(isLoad).lastIndexOf(true);
  return load === 1 ? 2 : 0;
}

function isLoad({ state }: UndoEntry): boolean {
  return state.wasCompleteSetState;
}

/** Makes a step when the action changed the graph. Panels alone make none. */
export function commitUndoRedoSynchronously(controller: GraphingController, action?: Action) {
  const last = controller.stateStack.getState();
  const step = makeStep(controller, action);
  const isUnchanged =
    last !== undefined &&
    last.state.randomSeed === step.state.randomSeed &&
    // Unchanged items keep their record, so this is quick on every frame and every move.
    deepEqual(last.items, step.items) &&
    isSameGraph(last.state.graph, step.state.graph);
  if (isUnchanged) return;
  controller.stateStack.addState(step);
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

/**
 * Later changes are told from the graph as undo or redo brought it back, where a slider that plays
 * again starts anew.
 */
export function settleRestoredStep(controller: GraphingController) {
  const step = controller.stateStack.getState();
  const { isCurrentlyDoingRestoreState, isCurrentlyDoingSetState } = controller;
  if (!step || !(isCurrentlyDoingRestoreState || isCurrentlyDoingSetState)) return;
  step.items = List.getUndoRedoDiffState(controller.listModel);
  step.state.graph = controller.grapher?.getUndoRedoState();
}

/** Makes a view that the host chose part of the present step, so that undo does not lose it. */
export function keepViewInHistory({ grapher, stateStack }: GraphingController) {
  const { viewport, screen } = grapher!.getProjection();
  const view = { viewport: viewport.toObject(), squareAxes: viewport.isSquare(screen) };
  grapher!.setUserRequestedViewport(view.viewport);
  const state = stateStack.getState()?.state;
  if (state) state.graph = { ...state.graph, ...view };
}

export function undo(controller: GraphingController) {
  // What the user takes back is the deletion, also while its row still fades out.
  for (const item of controller.itemsFadingOut) removeExpressionSynchronously(controller, item);
  controller.itemsFadingOut.clear();
  // A zoom or a drag of the paper becomes a step only after a while.
  controller.grapher?.settleUserRequestedViewport();
  commitUndoRedoSynchronously(controller);
  if (controller.canUndo()) move(controller, 'undo');
}

export function redo(controller: GraphingController) {
  if (controller.canRedo()) move(controller, 'redo');
}

function move(controller: GraphingController, name: 'undo' | 'redo') {
  const { stateStack } = controller;
  const before = stateStack.getState()!;
  stateStack[name]();
  const after = stateStack.getState()!;
  const { state } = after;
  const crossed = name === 'undo' ? before : after;
  const isOtherGraph = isLoad(crossed);
  keepingFocus(controller, () => {
    // Within one graph all items stay themselves.
    if (isOtherGraph) setState(controller, state, { allowUndo: true, isReload: true });
    else updateToState(controller, state);
  });
  // What a notice offers to undo no longer is the last thing that happened.
  if (controller.toastData.undoCallback) controller.toastData = {};
  controller.enqueueEvent('change');
  if (!isOtherGraph) {
    showChange(controller, name, before.items, after.items);
    return;
  }
  if (crossed.onCross) controller.runAfterDispatch(crossed.onCross);
  if (name === 'undo' && !crossed.hadUnsavedChanges) controller.enqueueEvent('clearUnsavedChanges');
  speak(controller, name, () => [controller.s('graphing-calculator-narration-expression-list')]);
}

/**
 * For the notice that another graph was loaded. What it returns brings the present one back, still unsaved
 * if it was. What came since then can be had back: with redo if it is only the load, else with undo.
 */
export function rememberGraph(controller: GraphingController): () => void {
  const state = controller.getState();
  const opts = { allowUndo: true, forceUnsavedChanges: controller.hasUnsavedChanges() };
  return () => {
    if (!undoLoad(controller)) controller.dispatch({ type: 'set-state', state, opts });
  };
}

/** Takes back the loading of a graph if nothing has changed since. Tells whether it was so. */
export function undoLoad(controller: GraphingController): boolean {
  controller.grapher?.settleUserRequestedViewport();
  controller.dispatch({ type: 'render' });
  const isFresh = controller.canUndo() && isLoad(controller.stateStack.getState()!);
  if (isFresh) controller.dispatch({ type: 'undo' });
  return isFresh;
}

/** The running action records the present state as the first step of the new history. */
export function clearUndoRedoHistory(controller: GraphingController) {
  controller.stateStack.clear();
}
