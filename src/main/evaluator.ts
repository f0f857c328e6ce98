/**
 * The page's end of the evaluation engine, for one calculator.
 *
 * Changes gather in a pending change set, which goes out on the next tick when the engine is idle:
 * at most one set is in flight. A second, cumulative set holds every change since the start. When a
 * job takes too long, its thread is ended and the cumulative set brings a fresh one up to date.
 */
import type { ParsableState } from '#core/graphing-calc/json/state';
import { deepEqual } from '#core/lib/deep-equal';
import deepCopy from '#core/lib/deepCopy';
import type { ChangeSet, ChangeSetResult } from '#core/math/change-set';
import type { EvaluationState } from '#core/math/evaluation-state-record';
import { rehydrateGraphData } from '#core/math/functions';
import type { EvaluatorGraphData } from '#main/controller/actions';
import type { SentStatement } from '#main/controller/fields';
import type { WorkerAnswer } from '#worker/messages';
import { WorkerPool } from '#worker/workerpool';
import { WorkerPoolConnection } from '#worker/workerpoolconnection';

/** The settings that an evaluator's owner reports, with their present values. */
export type EvaluatorConfig = Omit<
  ChangeSet,
  'statements' | 'isCompleteState' | 'isUndoRedoState' | 'syncId'
>;

export interface EvaluatorTiming {
  /** Milliseconds of computing; absent where the page itself did the work. */
  timeInWorker?: number;
  /** Milliseconds since the change set was sent. */
  roundTripTime: number;
}

export interface EvaluatorResults {
  evaluationStates: Record<string, EvaluationState>;
  graphData: EvaluatorGraphData;
  /** The answer is for a whole new graph. */
  renderSlowly: boolean;
  timing: EvaluatorTiming;
}

/** A job may take this long, in milliseconds, before changes that wait for it can end it. */
const TIME_LIMIT = 4000;

export class Evaluator {
  /** Set by the owner, and read on every tick. */
  readEvaluatorConfig?: () => EvaluatorConfig;
  /** Set by the owner. */
  onEvaluatorResults?: (results: EvaluatorResults) => void;

  workerPoolConnection!: WorkerPoolConnection;
  /** What waits to be sent. */
  changeSet?: ChangeSet;
  cumulativeChangeSet: ChangeSet = {};
  /** The last one handed out. */
  syncId = 1;
  /** Callbacks that wait for the answer to this sync id or a later one. */
  syncRequests: { id: number; callback: () => void }[] = [];
  __state = {
    /** The pending set holds something that was not sent yet. */
    changed: false,
    /** The job in flight repeats what was lost with a thread. */
    droppedMessage: false,
  };

  /** -1 while no job is in flight. */
  private __jobStartTime = -1;
  private _changeSetInFlight?: ChangeSet;
  /** Answers to earlier sets are out of date. */
  private __suspendUntilSyncId?: number;
  private __processChangeSetRequested = false;
  private _timeLimit = TIME_LIMIT;
  private _isDestroyed = false;

  /** Without a pool all work is done on the page. */
  constructor(readonly workerPool: WorkerPool = new WorkerPool()) {
    this.createWorkerPoolConnection();
  }

  destroy() {
    this._isDestroyed = true;
    this.syncRequests = [];
    this._silenceConnection();
    this.workerPoolConnection.destroy();
  }

  // Changes

  addStatement(state: SentStatement) {
    this.applyToChangeSets((changeSet) => {
      getStatements(changeSet)[state.id] = deepCopy(state) as ParsableState;
    });
  }

  removeStatement(id: string) {
    this.applyToChangeSets((changeSet) => {
      getStatements(changeSet)[id] = null;
    });
  }

  markUndoRedoState() {
    this.applyToChangeSets((changeSet) => {
      changeSet.isUndoRedoState = true;
    });
  }

  /** Everything known so far is out of date. */
  clearStatementsAndStartCompleteState() {
    if (this.hasJobInWorker()) this.suspend();
    this.applyToChangeSets((changeSet) => {
      changeSet.isCompleteState = true;
      delete changeSet.statements;
    });
  }

  /** Whether the engine has answered every change made so far. */
  isSynced(): boolean {
    this._syncEvaluatorConfig();
    return !this.hasJobInWorker() && !this.changeSet;
  }

  /** Whether the engine has answered every change of this statement made so far. */
  hasAnswered(id: string): boolean {
    // A replay without news repeats what was answered.
    const pending = this.__state.changed ? this.changeSet : undefined;
    return [pending, this._changeSetInFlight].every(
      (changeSet) => !changeSet?.isCompleteState && changeSet?.statements?.[id] === undefined,
    );
  }

  /** Calls back once the engine has answered every change made so far. */
  notifyWhenSynced(callback: () => void) {
    if (this.isSynced()) {
      setTimeout(callback);
      return;
    }
    this.syncRequests.push({ id: this._stampChangeSets(), callback });
  }

  applyToChangeSets(change: (changeSet: ChangeSet) => void) {
    this.__state.changed = true;
    this.changeSet ??= {};
    change(this.changeSet);
    change(this.cumulativeChangeSet);
    this.processChangeSet();
  }

  private _stampChangeSets(): number {
    const syncId = ++this.syncId;
    this.applyToChangeSets((changeSet) => {
      changeSet.syncId = syncId;
    });
    return syncId;
  }

  _syncEvaluatorConfig() {
    const config = this.readEvaluatorConfig?.() ?? {};
    for (const key of Object.keys(config) as (keyof EvaluatorConfig)[]) {
      this._applyIfChanged(config, key);
    }
  }

  _applyIfChanged(config: EvaluatorConfig, key: keyof EvaluatorConfig) {
    if (deepEqual(config[key], this.cumulativeChangeSet[key])) return;
    // Some frameworks of host pages put proxies around our records, and these cannot go to a thread.
    const value = deepCopy(config[key]);
    this.applyToChangeSets((changeSet) => Object.assign(changeSet, { [key]: value }));
  }

  // Sending

  /** Asks for a send on the next tick. */
  processChangeSet() {
    this.__processChangeSetRequested = true;
  }

  /** To be called once a frame. */
  tick() {
    this._processChangeSet();
  }

  _processChangeSet() {
    if (this._isDestroyed) return;
    this._syncEvaluatorConfig();
    if (!this.__processChangeSetRequested) return;
    const isOverdue = this.getJobElapsedTime() >= this._timeLimit;
    if (this.__state.droppedMessage && isOverdue) {
      // Perhaps it only needs longer: the next attempt may take twice the time.
      this._timeLimit *= 2;
      this.workerPoolConnection.killWorker();
      return;
    }
    if (!this.__state.changed || !this.changeSet) return;
    this.changeSet.syncId ??= ++this.syncId;
    if (this.hasJobInWorker()) {
      // A new view or setting alone is worth waiting for; a corrected formula may be the remedy.
      const { isCompleteState, statements } = this.changeSet;
      if (isOverdue && (isCompleteState || statements)) this.workerPoolConnection.killWorker();
      return;
    }
    const { changeSet } = this;
    this.changeSet = undefined;
    this.__state.changed = false;
    this.__processChangeSetRequested = false;
    this._changeSetInFlight = changeSet;
    this.startJobTimer();
    this.workerPoolConnection.sendMessage(changeSet);
  }

  startJobTimer() {
    this.__jobStartTime = Date.now();
  }

  hasJobInWorker(): boolean {
    return this.__jobStartTime >= 0;
  }

  /** In milliseconds; not a number while no job is in flight. */
  getJobElapsedTime(): number {
    return this.hasJobInWorker() ? Date.now() - this.__jobStartTime : Number.NaN;
  }

  markJobFinished() {
    this.__state.droppedMessage = false;
    this.__jobStartTime = -1;
    this._changeSetInFlight = undefined;
    this.__suspendUntilSyncId = undefined;
  }

  /** Lets the answer to the job in flight pass unheard. */
  suspend() {
    this.__suspendUntilSyncId = this.changeSet?.syncId ?? this._stampChangeSets();
  }

  // Answers

  createWorkerPoolConnection() {
    if (this.workerPoolConnection) this._silenceConnection();
    const connection = new WorkerPoolConnection(this.workerPool);
    connection.onResponse = (answer, timeInWorker) => this._onAnswer(answer, timeInWorker);
    connection.onWorkerKilled = () => this._replay();
    this.workerPoolConnection = connection;
    this.markJobFinished();
  }

  shouldIgnoreWorkerMessage({ payload }: WorkerAnswer): boolean {
    if (this.__suspendUntilSyncId === undefined) return false;
    return !((payload.syncId ?? Number.NaN) >= this.__suspendUntilSyncId);
  }

  private _onAnswer(answer: WorkerAnswer, timeInWorker: number | undefined) {
    const timing = { timeInWorker, roundTripTime: this.getJobElapsedTime() };
    this._timeLimit = TIME_LIMIT;
    try {
      if (!this.shouldIgnoreWorkerMessage(answer)) this._deliver(answer.payload, timing);
    } finally {
      // Whatever an owner or a callback does, the engine has to go on.
      this.markJobFinished();
      this._processChangeSet();
    }
  }

  private _deliver(result: ChangeSetResult, timing: EvaluatorTiming) {
    this._changeSetInFlight = undefined;
    this.onEvaluatorResults?.({
      evaluationStates: result.statusChanges,
      graphData: readGraphData(result),
      renderSlowly: result.isCompleteState === true,
      timing,
    });
    // Whatever goes out next brings them.
    if (result.owesIntersections) this.applyToChangeSets(() => {});
    const { syncId } = result;
    while (syncId !== undefined && this.syncRequests.length > 0) {
      if (this.syncRequests[0].id > syncId) return;
      this.syncRequests.shift()!.callback();
    }
  }

  /** The thread was ended, by this or by another calculator, and a new one knows nothing. */
  private _replay() {
    const hadJob = this.hasJobInWorker();
    this.createWorkerPoolConnection();
    const { statements, ...settings } = deepCopy(this.cumulativeChangeSet);
    this.changeSet = settings;
    if (statements) Object.assign(getStatements(this.changeSet), statements);
    if (hadJob) Object.assign(this.__state, { changed: true, droppedMessage: true });
    this.processChangeSet();
  }

  private _silenceConnection() {
    this.workerPoolConnection.onResponse = () => {};
    this.workerPoolConnection.onWorkerKilled = () => {};
  }
}

/** Ids come from hosts and saved graphs: any text has to be an ordinary key. */
function getStatements(changeSet: ChangeSet): Record<string, ParsableState | null> {
  changeSet.statements ??= Object.create(null) as Record<string, ParsableState | null>;
  return changeSet.statements;
}

function readGraphData({ graphChanges, intersectionChanges }: ChangeSetResult): EvaluatorGraphData {
  const added = Object.entries(graphChanges).filter(([, branches]) => branches !== undefined);
  const removed = Object.keys(graphChanges).filter((id) => graphChanges[id] === undefined);
  const met = Object.entries(intersectionChanges).filter(([id]) => !removed.includes(id));
  for (const [, branches] of added) rehydrateGraphData(branches!);
  return {
    addedGraphs: Object.fromEntries(added) as EvaluatorGraphData['addedGraphs'],
    removedGraphs: Object.fromEntries(removed.map((id) => [id, true as const])),
    intersections: Object.fromEntries(met),
  };
}
