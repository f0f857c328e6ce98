/**
 * The controller of one graphing calculator, the single owner of its state.
 *
 * Every change is an action that goes through `dispatch`, and every dispatch ends with the same
 * cycle: the items work out what follows, undo takes a step, the engine gets the statements that
 * changed, and the views are updated. One dispatch never runs inside another. Views only read
 * through queries, which the base classes hold by subject.
 */
import type { GraphState } from '#core/graphing-calc/json/state';
import { leaveBreadcrumb } from '#crash_reporter';
import { DragDropExpressions } from '#expressions/dragdrop_expressions';
import type { Grapher } from '#graphing/grapher';
import * as List from '#graphing-calc/models/list';
import type { ModelController } from '#graphing-calc/models/model-controller';
import type { Evaluator } from '#main/evaluator';
import type { GraphSettings } from '#main/graph_settings';
import type { Action, ActionOf } from './controller/actions';
import * as GraphStates from './controller/graph-states';
import { PanelQueries } from './controller/panel-queries';
import type { EnqueuedEvents } from './controller/records';
import { hasLongTableMoved, updateRenderShells } from './controller/render-shells';
import { beginDeedOfHost, canUndo, initStateStack } from './controller/undo-history';
import { runUpdateCycle } from './controller/update-cycle';

/** The focus moves and frames pass while views are updated: these wait for the end of a dispatch. */
const waitingTypes: ReadonlySet<string> = new Set<Action['type']>([
  'blur-focus-location',
  'set-focus-location',
  'tick',
]);

export default class GraphingController extends PanelQueries implements ModelController {
  /** Hears of every dispatch what came of it. */
  onEventsEmitted?: (events: EnqueuedEvents) => void;
  /** Hears of the engine's answers before the items take them. */
  onEvaluatorChangesSpy?: (
    changes: ActionOf<'on-evaluator-changes'>['changes'],
    timing: ActionOf<'on-evaluator-changes'>['timing'],
  ) => void;
  /** Takes over the clearing of the graph. */
  triggerClearGraph?: () => void;
  /** Takes over the opening of a graph from elsewhere. What it returns undoes that. */
  triggerImportGraph?: (state: GraphState, title?: string) => () => void;
  triggerEasterEgg?: (word: string) => void;

  /** The owner hears what an action has changed. What it changes now is its answer, and belongs to that. */
  isCallingBack = false;

  private _isDispatching = false;
  private _queuedCallbacks: (() => void)[] = [];
  /** In the order in which they were added. */
  private _subscriptions = new Set<{ callback: () => void }>();

  constructor(graphSettings: GraphSettings) {
    super(graphSettings);
    this.listModel = List.init(this);
  }

  // Links to the other parts of the calculator

  /** Must be there before the first action that changes an item. */
  setEvaluator(evaluator: Evaluator) {
    this.evaluator = evaluator;
  }

  setRootElt(element: HTMLElement) {
    this.rootElt = element;
    this.dragdrop_expressions = new DragDropExpressions(this);
  }

  setGrapher(grapher: Grapher) {
    this.grapher = grapher;
  }

  /** Starts the undo history with the present state. */
  initStateStack() {
    initStateStack(this);
  }

  // Actions

  /** Runs one action to its end. Views may pass the function on by itself. */
  dispatch = (action: Action): void => {
    if (this._isDispatching && waitingTypes.has(action.type)) {
      this.runAfterDispatch(() => this.dispatch(action));
      return;
    }
    const { type } = action;
    if (type !== 'tick') {
      const metaData = type === 'process-graph-data' ? { type } : action;
      leaveBreadcrumb(`dispatch::${this.crashReportContext}`, metaData);
    }
    if (this._isDispatching) {
      leaveBreadcrumb(`dispatch-in-dispatch::${this.crashReportContext}`, { type });
      throw new Error(`Cannot dispatch "${type}" in the middle of a dispatch.`);
    }
    this._isDispatching = true;
    try {
      runUpdateCycle(this, action);
    } finally {
      this._isDispatching = false;
    }
    const wasCallingBack = this.isCallingBack;
    const { change, userClickedObject } = this.enqueuedEvents;
    // To the owner, an object that changes nothing is a button: there is no step that the answer belongs to.
    const isButton = userClickedObject && !change;
    if (isButton) beginDeedOfHost(this);
    this.isCallingBack = !isButton;
    try {
      this.onEventsEmitted?.(this.enqueuedEvents);
      for (let callback = this._queuedCallbacks.shift(); callback; ) {
        callback();
        callback = this._queuedCallbacks.shift();
      }
    } finally {
      this.isCallingBack = wasCallingBack;
    }
  };

  /** At once when no dispatch runs, else after it, in the order of the calls. */
  runAfterDispatch(callback: () => void) {
    if (this._isDispatching) this._queuedCallbacks.push(callback);
    else callback();
  }

  /** Calls back after every dispatch until the returned function is called. */
  subToChanges(callback: () => void): () => void {
    const subscription = { callback };
    this._subscriptions.add(subscription);
    return () => void this._subscriptions.delete(subscription);
  }

  updateViews = (): void => {
    for (const { callback } of this._subscriptions) callback();
  };

  enqueueEvent(name: keyof EnqueuedEvents) {
    this.enqueuedEvents[name] = true;
  }

  // Frames

  /** Whether the owner must dispatch a tick on the next frame. */
  shouldDispatchTickNextFrame = () => this._requiresTickNextFrame || hasLongTableMoved(this);

  markTickRequiredNextFrame() {
    this._requiresTickNextFrame = true;
  }

  /** Decides which rows are drawn in full. The owner also asks for it on every frame. */
  updateRenderShellsAfterDispatch() {
    updateRenderShells(this);
  }

  // The graph as a whole

  /** The saved form of the graph. */
  getState = (options?: GraphStates.GetStateOptions) => GraphStates.getState(this, options);
  getBlankState = () => GraphStates.getBlankState(this);
  canUndo = () => canUndo(this);
  canRedo = () => this.stateStack.canRedo();
  hasUnsavedChanges = () => this._hasUnsavedChanges;

  /** Takes back what the notice on the screen tells of. */
  toastUndo() {
    const { undoCallback } = this.toastData;
    if (!undoCallback) return;
    undoCallback();
    this.dispatch({ type: 'toast/close' });
  }

  /** A word that goes into the name of every breadcrumb. */
  setCrashReportContext(context: string) {
    this.crashReportContext = context;
  }

  // Values for new items

  /** An id that no item, table column or helper expression has. */
  generateId(): string {
    const isInUse = (id: string) =>
      this.listModel.__itemIdToModel.has(id) ||
      this.listModel.__helperIdToModel.has(id) ||
      this.getAllItemModels().some(
        (item) => item.type === 'table' && item.columnModels.some((column) => column.id === id),
      );
    let id = String(this.__nextItemId++);
    while (isInUse(id)) id = String(this.__nextItemId++);
    return id;
  }

  getNextColor = () => List.getNextColor(this.listModel);
}
