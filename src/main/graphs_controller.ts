/**
 * Connects a calculator with the graphs that the server keeps: what is open, saving, sharing and
 * recovery drafts. The lists are those of the base class.
 *
 * Every write makes a new version with a hash of its own, whose parent is the version it came from.
 */
import $ from 'jquery';
import { logJSON } from '#analytics/looker';
import type { GraphState } from '#core/graphing-calc/json/state';
import { deepEqual } from '#core/lib/deep-equal';
import type { PackedMessage } from '#core/lib/worker-i18n';
import { notify } from '#crash_reporter';
import { rawParseJSONErrors } from '#lib/parse-json-errors';
import * as randomHash from '#lib/random_hash';
import type { FailedRequest, Reply } from '#main/backend';
import { saveGraph } from '#main/calculator_backend';
import type { SetStateOptions, Toast } from '#main/controller/actions';
import { Graph } from '#main/graph';
import { GraphLists, type GraphListsOptions } from './graphs_controller/graph-lists';
import { getProduct, isKnownProduct } from './graphs_controller/products';
import { type Save, SaveQueue } from './graphs_controller/save-queue';

export type { ProductKind } from './graphs_controller/products';

/** What is asked of the public calculator object. */
export interface SavedCalculator {
  getState(): GraphState;
  _calc: {
    /**
     * Nothing stands for the blank graph. Throws for what cannot be read, where the public object only
     * warns the developer.
     */
    setState(state: GraphState | string | undefined, options?: SetStateOptions): void;
    /** Takes back the last opening if nothing has changed since. Tells whether it was so. */
    undoLoad(): boolean;
  };
  screenshot(options: { width: number; height: number; targetPixelRatio: number }): string;
  hasUnsavedChanges(): boolean;
}

export interface GraphsControllerOptions extends GraphListsOptions {
  api: SavedCalculator;
  /**
   * What the user has made of the calculator's state, without what plays and so changes by itself. For
   * comparing only.
   */
  getWork: () => object;
  /** Empty while nobody is signed in. */
  getUserId: () => string;
  /** At least 32 random characters. */
  randomSeed?: string;
}

export interface SaveOptions {
  newTitle?: string;
  /** Leaves the version that the graph came from in the list. */
  saveCopy?: boolean;
}

/** Fails without a value when no request went out. */
type Sent = Reply<Graph, FailedRequest | undefined>;

/** Not after a fault of the graph itself: it would be refused again. */
export function canRepeat(failed: FailedRequest | undefined): boolean {
  return failed !== undefined && failed.status !== 400 && failed.status !== 413;
}

const successNotice = 3000;
const failureNotice = 60_000;

export class GraphsController extends GraphLists {
  api: SavedCalculator;
  getWork: () => object;
  getUserId: () => string;
  /** What the calculator shows. */
  currentGraph = new Graph();
  /** What it showed before, in the state in which it was left. */
  previousGraph: Graph | undefined;
  /** The version or draft made or opened last in the present run of edits. */
  recoveryParentHash: string | undefined;
  saving = false;
  recentSaveSuccess = false;
  recentSaveFailure = false;
  lastSaveFailureMessage = '';
  recentSaveTimeout: number | undefined;
  pageLoadTime = Date.now();

  /** Whom the notice of a failed save is for; empty for who logs in next. */
  private _failureReader = '';
  private _hadPreviousUnsavedChanges = false;
  private _queue = new SaveQueue();

  constructor(options: GraphsControllerOptions) {
    super(options);
    this.api = options.api;
    this.getWork = options.getWork;
    this.getUserId = options.getUserId;
    if (options.randomSeed) {
      const now = new Date();
      randomHash.init(`${options.randomSeed}${now.getTime()}${now.getMilliseconds()}`);
    } else {
      alert(this.s('account-shell-error-something-went-wrong', { error_num: '77361' }));
    }
  }

  // Opening

  /** Tells whether the graph can be read. Else the user is told so, in front of a blank one. */
  loadGraph(graph: Graph): boolean {
    const isStart = this.previousGraph === undefined;
    const opened = graph.copy();
    // An example that is opened is a new graph.
    opened.example = false;
    try {
      this._open(opened, { allowUndo: !isStart });
      return true;
    } catch (error) {
      notify(error);
      this._open(new Graph(), { allowUndo: !isStart });
      const undo = { undoCallback: () => this.restorePreviousGraph() };
      this.toast(this.s('account-shell-error-mygraphs-error-loading'), isStart ? {} : undo);
      return false;
    }
  }

  /** Undoes the last opening, with the unsaved work of that time. What came since can be undone to. */
  restorePreviousGraph() {
    if (this.api._calc.undoLoad()) return;
    this._open(this.previousGraph ?? new Graph(), {
      allowUndo: true,
      forceUnsavedChanges: this._hadPreviousUnsavedChanges,
    });
  }

  clearGraph() {
    this.loadGraph(new Graph());
    this.triggerEvent('onClearGraph');
  }

  clearGraphByUserAction() {
    const { newGraphNotice, clearedNotice } = getProduct(this.product);
    const notice = this.currentGraph.hash ? newGraphNotice : clearedNotice;
    this.clearGraph();
    this.toast(this.s(notice), { undoCallback: () => this.restorePreviousGraph() });
  }

  /**
   * A graph from elsewhere becomes a new one, which is not saved yet. Throws if it cannot be read.
   * What it returns undoes the import.
   */
  importGraph(graphData: GraphState, title?: string): () => void {
    this._open(new Graph({ graphData, title }), { allowUndo: true, forceUnsavedChanges: true });
    return () => this.restorePreviousGraph();
  }

  // Saving

  /** Saves the current graph to the user's list. */
  save({ newTitle = '', saveCopy = false }: SaveOptions = {}) {
    if (newTitle.trim()) this._setCurrentGraph(this.currentGraph, newTitle.trim());
    if (this.currentGraph.recovery) this._logRecovery();
    try {
      // A graph without an entry in the list has nothing that a copy could stand beside.
      const isCopy = (saveCopy && this.wasCurrentGraphEverSaved()) || this.isOfAnotherUser();
      const same = this._findSameSave();
      // Its answer may be all that was lost: the same again must not become a second graph.
      if (isCopy || !same || same.isUnderWay) this._addSave(isCopy);
      this.sendSaves();
    } catch (error) {
      notify(error);
      this._endSave(this.s('account-shell-error-unexpected-error'));
    }
  }

  /** Sends what the user has saved and is neither stored nor under way. */
  sendSaves() {
    const saves = this._queue.getWaiting(this.getUserId());
    if (saves.length === 0) return;
    clearTimeout(this.recentSaveTimeout);
    this.recentSaveSuccess = false;
    this.recentSaveFailure = false;
    this.lastSaveFailureMessage = '';
    this.saving = true;
    this.triggerEvent('triggerRender');
    for (const save of saves) this._sendSave(save);
  }

  /** Then it must not get into the present user's list unasked. */
  isOfAnotherUser(): boolean {
    const { ownerId } = this.currentGraph;
    return Boolean(ownerId) && ownerId !== this.getUserId();
  }

  /** Tells whether something that the user has saved exists in this page only. */
  hasUnconfirmedSaves(): boolean {
    return !this._queue.isEmpty();
  }

  /** Tells whether leaving the page loses work. An empty page holds none, unless it was a saved graph. */
  hasWorkToLose(): boolean {
    if (this.hasUnconfirmedSaves()) return true;
    if (!this.hasUnsavedChanges()) return false;
    return !isEmpty(this.api.getState()) || (this.getUserId() !== '' && this._isPerhapsListed());
  }

  /** Tells whether a save that is under way holds what the calculator shows. */
  isBeingSaved(): boolean {
    return this._findSameSave()?.isUnderWay === true;
  }

  override clear() {
    super.clear();
    const { currentGraph } = this;
    // A blank graph is nobody's work.
    if (!currentGraph.hash && !this.hasUnsavedChanges()) currentGraph.ownerId = undefined;
    const userId = this.getUserId();
    currentGraph.ownerId ||= userId;
    if (userId === '') return;
    this._failureReader ||= userId;
    if (this._failureReader !== userId) this.dismissSaveError();
  }

  /** Stores a copy that is in no list. Done with that copy, whose address is the link to share. */
  shareGraph(): Sent {
    const destination = { isListed: false, isUpdate: false };
    return this._sendVersion((graph) =>
      getProduct(this.product).save(graph, destination, this.getLanguage()),
    );
  }

  saveRecoveryGraph(): Sent {
    const options = { myGraphs: false, isUpdate: false, recovery: true, lang: this.getLanguage() };
    return this._sendVersion(
      (graph) => saveGraph(graph, options),
      () => randomHash.next() + randomHash.next(),
    );
  }

  dismissSaveError() {
    this.recentSaveFailure = false;
    this.triggerEvent('triggerRender');
  }

  isSaving(): boolean {
    return this.saving;
  }

  didSaveSucceed(): boolean {
    return this.recentSaveSuccess;
  }

  didSaveFail(): boolean {
    return this.recentSaveFailure;
  }

  getSaveFailureMessage(): string {
    return this.lastSaveFailureMessage;
  }

  hasUnsavedChanges(): boolean {
    return this.api.hasUnsavedChanges();
  }

  // The current graph

  isCurrentGraphTitled(): boolean {
    return Boolean(this.currentGraph.title);
  }

  getCurrentGraphTitle(): string | undefined {
    return this.currentGraph.title;
  }

  getCurrentDisplayDate(): PackedMessage {
    return this.currentGraph.displayDate();
  }

  getUntitledString(): string {
    if (isKnownProduct(this.product)) return this.s(getProduct(this.product).untitled);
    notify(`Unknown product: ${this.product}`);
    return 'Untitled';
  }

  /** In the tab of the browser, where an untitled graph has the name of the page. */
  showTitle() {
    document.title = this.currentGraph.title || this.s(getProduct(this.product).pageTitle);
  }

  wasCurrentGraphEverSaved(): boolean {
    return this._isCurrentGraphIn(this._savedGraphs);
  }

  isCurrentGraphARecoveryGraph(): boolean {
    return this._isCurrentGraphIn(this._recoveryGraphs);
  }

  toast(message: string, opts: Omit<Toast, 'message'> = {}) {
    this.triggerEvent('toast', { message, opts });
  }

  /** A page that has just been opened does not know the list yet. The server then finds out. */
  private _isPerhapsListed(): boolean {
    const isListUnknown = this.millisecondsSinceSync() === Infinity;
    return this.wasCurrentGraphEverSaved() || (isListUnknown && Boolean(this.currentGraph.hash));
  }

  private _isCurrentGraphIn(list: Graph[]): boolean {
    const { hash } = this.currentGraph;
    return Boolean(hash) && list.some((graph) => graph.hash === hash);
  }

  private _open(graph: Graph, { allowUndo, forceUnsavedChanges }: SetStateOptions) {
    this.previousGraph = this.currentGraph;
    this.previousGraph.graphData = this._getStateText();
    this._hadPreviousUnsavedChanges = this.hasUnsavedChanges();
    const isUnsaved = Boolean(graph.recovery || forceUnsavedChanges);
    this.api._calc.setState(graph.graphData, {
      forceExpressionsOpen: true,
      forceUnsavedChanges: isUnsaved,
      ...(allowUndo && { allowUndo, onCross: this._switchBack(this.currentGraph) }),
    });
    this._setCurrentGraph(graph);
    this.recoveryParentHash = graph.hash;
    if (!allowUndo) this.triggerEvent('clearUndoRedo');
    if (!isUnsaved) this.triggerEvent('clearUnsavedChanges');
    this.triggerEvent('triggerRender');
  }

  /** Undo and redo across an opening also change which graph it is that is saved. */
  private _switchBack(graph: Graph): () => void {
    let other = graph;
    return () => {
      const left = this.currentGraph;
      this._setCurrentGraph(other);
      this.recoveryParentHash = other.hash;
      other = left;
      this.triggerEvent('triggerRender');
    };
  }

  /** The page's title and address follow. */
  private _setCurrentGraph(graph: Graph, title = graph.title) {
    graph.title = title;
    graph.ownerId ||= this.getUserId();
    this.currentGraph = graph;
    this.showTitle();
    const address = graph.getURL() + location.search;
    if (address !== location.href) history.replaceState(graph.hash, title ?? '', address);
  }

  private _getStateText(): string {
    return JSON.stringify(this.api.getState());
  }

  /** The calculator's state as a new version of the current graph. */
  private _makeVersion(makeHash = randomHash.next): Graph {
    const version = this.currentGraph.copy();
    version.setProperties({
      recovery: false,
      draft: false,
      graphData: this._getStateText(),
      parentHash: version.hash,
      recoveryParentHash: this.recoveryParentHash,
      hash: makeHash(),
      ownerId: this.getUserId(),
      thumbURL: this.api.screenshot({ width: 200, height: 200, targetPixelRatio: 2 }),
    });
    this.recoveryParentHash = version.hash;
    return version;
  }

  /** The next version follows on the last one that is stored, and takes the place of its draft. */
  private _leaveOut({ hash, recoveryParentHash }: Graph) {
    if (this.recoveryParentHash === hash) this.recoveryParentHash = recoveryParentHash;
  }

  private _sendVersion(send: (graph: Graph) => Reply<Graph>, makeHash?: () => string): Sent {
    try {
      const version = this._makeVersion(makeHash);
      return send(version).fail(() => this._leaveOut(version)) as Sent;
    } catch (error) {
      notify(error);
      return $.Deferred<Graph, undefined>().reject(undefined).promise() as Sent;
    }
  }

  /** The last save of this graph, if the user has changed nothing since and it is not confirmed. */
  private _findSameSave(): Save | undefined {
    const last = this._queue.getSavesOf(this.currentGraph).at(-1);
    if (!last || last.version.title !== this.currentGraph.title) return undefined;
    return deepEqual(last.work, this.getWork()) ? last : undefined;
  }

  private _addSave(isCopy: boolean) {
    const version = this._makeVersion();
    const isUpdate = !isCopy && this._isPerhapsListed();
    if (isCopy) {
      // From now on the user works on the copy, which is not saved yet.
      this.currentGraph = this.currentGraph.copy();
      this.currentGraph.setProperties({ hash: undefined, ownerId: version.ownerId });
    }
    const source = this.currentGraph;
    const unansweredHashes = this._queue.getSavesOf(source).map((save) => save.version.hash!);
    const destination = { isListed: true, isUpdate, unansweredHashes };
    const work = this.getWork();
    this._queue.add({ version, work, source, destination, isUnderWay: false });
  }

  private _sendSave(save: Save) {
    save.isUnderWay = true;
    getProduct(this.product)
      .save(save.version, save.destination, this.getLanguage())
      .done(() => this._confirmSave(save))
      .fail((failed) => this._failSave(save, failed));
  }

  private _confirmSave(save: Save) {
    if (!this._queue.confirm(save)) return;
    const { version, work, source, destination } = save;
    source.setProperties({ ...version.plainObject(), title: source.title });
    if (source === this.currentGraph) this._setCurrentGraph(source);
    // What was typed while the request was under way is not saved.
    if (deepEqual(this.getWork(), work)) this.triggerEvent('clearUnsavedChanges');
    if (version.ownerId === this.getUserId()) this._addSavedGraph(version, destination);
    if (!this._queue.isSending() && !this.recentSaveFailure) this._endSave();
  }

  private _failSave(save: Save, failed: FailedRequest) {
    this._leaveOut(save.version);
    if (!this._queue.fail(save, canRepeat(failed))) return;
    const message = rawParseJSONErrors(failed)[0]?.message;
    // Another user has logged in meanwhile, and is the one to read this.
    const reader = failed.status === 412 ? '' : this.getUserId();
    this._endSave(message || this.s('account-shell-error-unexpected-error'), reader);
  }

  private _endSave(failure?: string, reader = this.getUserId()) {
    this._failureReader = reader;
    const didFail = failure !== undefined;
    clearTimeout(this.recentSaveTimeout);
    this.saving = false;
    this.recentSaveSuccess = !didFail;
    this.recentSaveFailure = didFail;
    this.lastSaveFailureMessage = failure ?? '';
    this.recentSaveTimeout = window.setTimeout(
      () => {
        this.recentSaveSuccess = false;
        this.dismissSaveError();
      },
      didFail ? failureNotice : successNotice,
    );
    this.triggerEvent('triggerRender');
  }

  private _logRecovery() {
    logJSON('recovered-graph', {
      product: this.product,
      timeSincePageload: Date.now() - this.pageLoadTime,
      payloadJSON: { action: 'save' },
    });
  }
}

/** Where the paper was moved to is no work. */
function isEmpty({ graph, expressions }: GraphState): boolean {
  const { viewport: _view, squareAxes: _shape, degreeMode: _mode, ...settings } = graph ?? {};
  const items = expressions?.list ?? [];
  return (
    Object.keys(settings).length === 0 &&
    items.every((item) => item.type === 'expression' && !item.latex)
  );
}
