/**
 * The undo history of one calculator. After each action, `commitUndoRedoSynchronously` decides in this order
 * whether there is a new step:
 *
 * 1. Nothing has changed when only panels or results have (`isSameGraph`). What plays or is dragged changes when
 *    it ends.
 * 2. What follows from the engine's answer joins the present step.
 * 3. What the user does is a step, and so is the loading of another graph.
 * 4. What a host does (`hostActions`) is a step, too, unless `joinsStep` finds that it belongs to the present one:
 *    - `isAdding`: it goes on with its own step or with a graph just loaded, or answers an event of ours.
 *    - `isLive`: it has changed the same things last, within a second.
 *    - `isLate`: it comes a moment after what the user did, and leaves that as it is.
 *
 * What a host does by itself never costs the user what can be redone: `cross` leaves the present step open to it.
 * When the user presses something on the host's page, `beginDeedOfHost` has the next change make a step.
 *
 * The action of a new call for hosts goes into `hostActions`. A call that does what the user has chosen begins with
 * `changedByHost.clear()`, as `removeSelected` in api/graphing.ts does: it never joins, not even the call before it,
 * unless it answers an event.
 */
import type { ItemState } from '#core/graphing-calc/json/state';
import { deepEqual } from '#core/lib/deep-equal';
import { removeExpressionSynchronously } from '#graphing-calc/actions/list-operations';
import type { ItemModel } from '#graphing-calc/models/abstract-item';
import * as Expression from '#graphing-calc/models/expression';
import type { FocusLocation } from '#graphing-calc/models/focus';
import * as List from '#graphing-calc/models/list';
import * as Simulation from '#graphing-calc/models/simulation';
import StateStack from '#lib/state-stack';
import type GraphingController from '#main/controller';
import type { Action } from './actions';
import { showChange, speak } from './changed-row';
import { getGraph, getUndoRedoState, setState, updateToState } from './graph-states';
import { bringBackFocus, readFocusedField } from './kept-focus';
import type { UndoEntry } from './records';
import { requestParseForAllItems } from './statements';
import { forgetUndoToast } from './toast';

const MOST_STEPS = 200;

export function initStateStack(controller: GraphingController) {
  controller.stateStack = new StateStack(MOST_STEPS, findSpareStep);
  controller.stateStack.addState(makeStep(controller));
}

type GraphOfStep = Pick<UndoEntry, 'state' | 'items'>;

function readGraph(controller: GraphingController): GraphOfStep {
  const items = List.getUndoRedoDiffState(controller.listModel);
  return { state: getUndoRedoState(controller), items };
}

function makeStep(
  controller: GraphingController,
  graph: GraphOfStep = readGraph(controller),
  action?: Action,
  focusBefore?: FocusLocation,
): UndoEntry {
  const { focusLocation, _hasUnsavedChanges: hadUnsavedChanges } = controller;
  const isOneOfMany = focusLocation !== undefined || hostActions.has(action?.type);
  return {
    ...graph,
    focus: { undo: focusBefore, redo: focusLocation },
    getFormulas: readFocusedField(),
    playing: findPlaying(controller).map(({ id }) => id),
    typedInto: action && isOneOfMany ? JSON.stringify([action.type, focusLocation]) : undefined,
    hadUnsavedChanges,
    onCross: action?.type === 'set-state' ? action.opts?.onCross : undefined,
  };
}

/** Which step goes when there are too many. */
function findSpareStep(steps: readonly UndoEntry[]): number {
  // Of all that was typed into a field in one go, or that a host did, the end tells enough.
  const typed = steps.findIndex(
    ({ typedInto }, index) => typedInto !== undefined && typedInto === steps[index + 1]?.typedInto,
  );
  if (typed !== -1) return typed;
  // The graph that was replaced last stays behind the oldest step of the present one.
  const load = steps.map(isLoad).lastIndexOf(true);
  return load === 1 ? 2 : 0;
}

function isLoad({ state }: GraphOfStep): boolean {
  return state.wasCompleteSetState;
}

/** Tells whether there is a new step. */
export function commitUndoRedoSynchronously(
  controller: GraphingController,
  action?: Action,
  focusBefore?: FocusLocation,
): boolean {
  const { stateStack } = controller;
  const present = stateStack.getState();
  const graph = readGraph(controller);
  if (present && isSameGraph(present, graph)) return false;
  const isAnswer = action?.type === 'on-evaluator-changes';
  const isJoining =
    present !== undefined && (isAnswer || joinsStep(controller, present, graph, action));
  if (isJoining) replaceGraph(present, graph);
  else {
    if (present) addUnsettledView(controller, present, graph);
    stateStack.addState(makeStep(controller, graph, action, focusBefore));
  }
  // What a host sets or adds beside the graph that it loads is where the user starts from, too.
  if (!present) {
    const time = performance.now();
    controller.changedByHost = new Map([paper, openStep].map((thing) => [thing, { time }]));
  }
  controller.enqueueEvent('change');
  return !isJoining;
}

/** A zoom or a drag of the graph paper that has not settled yet came before the edit. */
function addUnsettledView(controller: GraphingController, present: GraphOfStep, edit: GraphOfStep) {
  const { grapher, stateStack } = controller;
  grapher?.settleUserRequestedViewport();
  const graph = getGraph(controller);
  if (graph.viewport === edit.state.graph.viewport) return;
  const { viewport, squareAxes } = graph;
  edit.state.graph = graph;
  const view = { ...present.state.graph, viewport, squareAxes };
  const state = { ...present.state, graph: view, wasCompleteSetState: false };
  stateStack.addState(makeStep(controller, { items: present.items, state }));
}

function isSameGraph(a: GraphOfStep, b: GraphOfStep): boolean {
  // Unchanged items keep their record, so this is quick on every frame and every move.
  return deepEqual(a.items, b.items) && isSamePaper(a, b);
}

/** Whether the axes are to stay square is decided with the viewport. */
function isSamePaper({ state: a }: GraphOfStep, { state: b }: GraphOfStep): boolean {
  if (a.randomSeed !== b.randomSeed) return false;
  const { squareAxes: _a, viewport: left, ...settings } = a.graph;
  const { squareAxes: _b, viewport: right, ...others } = b.graph;
  const isSameViewport =
    left?.xmin === right?.xmin &&
    left?.xmax === right?.xmax &&
    left?.ymin === right?.ymin &&
    left?.ymax === right?.ymax;
  return isSameViewport && deepEqual(settings, others);
}

/** What a host calls by itself. The settings that it changed are found when the views are updated. */
const hostActions: ReadonlySet<Action['type'] | undefined> = new Set<Action['type']>([
  'add-item-to-end-from-api',
  'remove-item-by-id',
  'render',
  'set-expression-properties-from-api',
]);

// What a host changes, where ids tell it of items.
const paper = Symbol('paper');
const rows = Symbol('rows');
/** The present step, as long as the host may add to it. */
const openStep = Symbol('step');

/** The "just now" of all three rules, in milliseconds. Live data pauses for less, also what comes every second. */
const PAUSE = 1100;

function wasChangedJustNow({ changedByHost }: GraphingController, thing: string | symbol): boolean {
  const { time } = changedByHost.get(thing) ?? { time: Number.NEGATIVE_INFINITY };
  return performance.now() - time < PAUSE;
}

/** Whether the change joins the present step. Remembers who changed what, for the next one. */
function joinsStep(
  controller: GraphingController,
  present: UndoEntry,
  graph: GraphOfStep,
  action: Action | undefined,
): boolean {
  const { changedByHost, isCallingBack, stateStack } = controller;
  const time = performance.now();
  const changed = listChanges(present, graph);
  const fields = listFields(present, graph, changed);
  if (!hostActions.has(action?.type)) {
    for (const thing of changed) changedByHost.delete(thing);
    changedByHost.set(openStep, { time, byUser: isLoad(graph) ? undefined : fields });
    return false;
  }

  const step = changedByHost.get(openStep);
  const isFirst = !stateStack.canUndo() && !stateStack.canRedo();
  // What it puts into a blank graph is where the user starts from, however late it comes.
  if (step && isFirst && present.state.expressions.list.every(isBlankRow)) step.time = time;
  const isRecent = (thing: string | symbol) => wasChangedJustNow(controller, thing);
  const byUser = step?.byUser;
  const isAdding = isCallingBack || (isRecent(openStep) && !byUser);
  const isLive = !isAdding && changed.every(isRecent);
  const isLate = isRecent(openStep) && !fields.some((field) => byUser?.includes(field));
  // What it takes out of the graph that it has loaded can be had back.
  const isLoss = isFirst && action?.type === 'remove-item-by-id';
  const isJoining = !isLoss && (isAdding || isLive || isLate);
  for (const thing of isJoining ? changed : [openStep, ...changed]) {
    const wasLive = isAdding && changedByHost.get(thing)?.isLive;
    changedByHost.set(thing, { time, isLive: isLive || wasLive });
  }
  return isJoining;
}

function isBlankRow(item: ItemState): boolean {
  return item.type === 'expression' && !item.latex;
}

function listChanges(before: GraphOfStep, after: GraphOfStep): (string | symbol)[] {
  const earlier = new Map(before.items.map((item) => [item.id, item]));
  const ids = after.items.map(({ id }) => id);
  const isOther = (id: string, index: number) =>
    earlier.has(id) && !deepEqual(earlier.get(id), after.items[index]);
  const changed: (string | symbol)[] = ids.filter(isOther);
  if (!deepEqual([...earlier.keys()], ids)) changed.push(rows);
  if (!isSamePaper(before, after)) changed.push(paper);
  return changed;
}

/** Of changed items, what is other in them: the host may colour the row in which the user types. */
function listFields(
  before: GraphOfStep,
  after: GraphOfStep,
  changed: readonly (string | symbol)[],
): (string | symbol)[] {
  return changed.flatMap((thing): (string | symbol)[] => {
    if (typeof thing === 'symbol') return [thing];
    const [earlier, item] = [before, after].map(
      ({ items }) => items.find(({ id }) => id === thing) as Partial<Record<string, unknown>>,
    );
    const names = Object.keys({ ...earlier, ...item }).filter(
      (name) => !deepEqual(item[name], earlier[name]),
    );
    return names.map((name) => `${thing} ${name}`);
  });
}

/** The user asks the host for something. Only live data goes on as before. */
export function beginDeedOfHost({ changedByHost }: GraphingController) {
  for (const [thing, { isLive }] of changedByHost) if (!isLive) changedByHost.delete(thing);
}

function replaceGraph(step: UndoEntry, { state, items }: GraphOfStep) {
  const { randomSeed, graph, expressions } = state;
  Object.assign(step, { items, state: { ...step.state, randomSeed, graph, expressions } });
}

/**
 * Later changes are told from the graph as undo or redo brought it back, whose new records are quick to
 * compare.
 */
export function settleRestoredStep(controller: GraphingController) {
  const step = controller.stateStack.getState();
  const { isCurrentlyDoingRestoreState, isCurrentlyDoingSetState } = controller;
  if (!step || !(isCurrentlyDoingRestoreState || isCurrentlyDoingSetState)) return;
  step.items = List.getUndoRedoDiffState(controller.listModel);
  step.state.graph = getGraph(controller);
}

export function undo(controller: GraphingController) {
  // What the user takes back is the deletion, also while its row still fades out.
  const isDeleting = controller.itemsFadingOut.size > 0;
  for (const item of controller.itemsFadingOut) removeExpressionSynchronously(controller, item);
  controller.itemsFadingOut.clear();
  // A zoom or a drag of the paper becomes a step only after a while.
  controller.grapher?.settleUserRequestedViewport();
  updateItems(controller);
  commitUndoRedoSynchronously(controller);
  // Otherwise the engine hears of no change, and has no answer for the row that comes back.
  if (isDeleting) requestParseForAllItems(controller, false);
  const runs = findRuns(controller);
  if (runs.length > 0) undoRuns(controller, runs);
  else if (controller.stateStack.canUndo()) move(controller, 'undo');
}

export function redo(controller: GraphingController) {
  if (controller.canRedo()) move(controller, 'redo');
}

/** What plays may have begun after the oldest step. */
export function canUndo(controller: GraphingController): boolean {
  return controller.stateStack.canUndo() || findRuns(controller).length > 0;
}

function updateItems(controller: GraphingController) {
  for (const item of controller.getAllItemModels()) List.onControllerUpdateForItem(item);
}

type Player = Expression.ExpressionModel | Simulation.SimulationModel;

function findPlaying(controller: GraphingController): Player[] {
  return controller
    .getAllItemModels()
    .filter(
      (item): item is Player =>
        (item.type === 'simulation' && item.isPlaying) ||
        (item.type === 'expression' && item.slider.isPlaying),
    );
}

/** To play is no step of its own, but changes what is saved. */
export function notePlay(controller: GraphingController) {
  controller.enqueueEvent('change');
  forgetUndoToast(controller);
}

/** What plays since the present step. */
function findRuns(controller: GraphingController): Player[] {
  const earlier = controller.stateStack.getState()?.playing;
  return findPlaying(controller).filter(({ id }) => !earlier?.includes(id));
}

/**
 * To be called before an item goes, or all of them: who deletes a playing slider gets it back as it was seen last,
 * and not from before it began to play.
 */
export function settleRuns(controller: GraphingController, item?: ItemModel) {
  const all = controller.getAllItemModels();
  const going = all.filter((it) => !item || it === item || List.getParentFolderModel(it) === item);
  const isRunning = going.some((it) =>
    it.type === 'expression' ? it.preTransientState : it.type === 'simulation' && it.isPlaying,
  );
  if (!isRunning) return;
  for (const run of all) if (run.type === 'expression') run.preTransientState = undefined;
  updateItems(controller);
  commitUndoRedoSynchronously(controller);
  // Where the host removes the item, that is a step of its own.
  controller.changedByHost.delete(openStep);
}

/** To be called before a host removes an item. No step comes between what it does in one go. */
export function settleRunsForHost(controller: GraphingController, item: ItemModel) {
  const { isCallingBack, stateStack } = controller;
  const isFirst = !stateStack.canUndo() && !stateStack.canRedo();
  const isJoining =
    isCallingBack || [openStep, rows].some((thing) => wasChangedJustNow(controller, thing));
  if (isFirst || !isJoining) settleRuns(controller, item);
}

/** Goes back to before the runs. Redo brings back how far they had got, unless it has older steps to bring back. */
function undoRuns(controller: GraphingController, runs: readonly Player[]) {
  const { stateStack } = controller;
  const begin = stateStack.getState()!;
  for (const item of runs) {
    if (item.type === 'simulation') Simulation.setIsPlaying(item, false);
    else Expression.setSliderIsPlaying(item, false);
  }
  notePlay(controller);
  updateItems(controller);
  const end = makeStep(controller);
  if (isSameGraph(begin, end)) return;
  if (!stateStack.canRedo()) {
    stateStack.addState(end);
    stateStack.undo();
  }
  cross(controller, 'undo', end, begin);
}

function move(controller: GraphingController, name: 'undo' | 'redo') {
  const { stateStack } = controller;
  const before = stateStack.getState()!;
  stateStack[name]();
  cross(controller, name, before, stateStack.getState()!);
}

function cross(
  controller: GraphingController,
  name: 'undo' | 'redo',
  before: UndoEntry,
  after: UndoEntry,
) {
  const { state } = after;
  const crossed = name === 'undo' ? before : after;
  const isOtherGraph = isLoad(crossed);
  // Open until the user does something.
  const { changedByHost } = controller;
  if (controller.canRedo()) changedByHost.set(openStep, { time: Number.POSITIVE_INFINITY });
  else changedByHost.set(openStep, { time: performance.now(), byUser: [] });
  bringBackFocus(controller, crossed.focus[name], crossed.getFormulas, () => {
    // Within one graph all items stay themselves.
    if (isOtherGraph) setState(controller, state, { allowUndo: true, isReload: true });
    else updateToState(controller, state);
  });
  forgetUndoToast(controller);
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
