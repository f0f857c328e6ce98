/**
 * Connects a calculator with the graphs that the server keeps: what is open, saving, sharing and
 * recovery drafts. The lists are those of the base class.
 *
 * Every write makes a new version with a hash of its own, whose parent is the version it came from.
 */
import $ from 'jquery';
import { logJSON } from '#analytics/looker';
import type { GraphState } from '#core/graphing-calc/json/state';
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

export type { MessageLookup, ProductKind } from './graphs_controller/products';

/** What is asked of the public calculator object. */
export interface SavedCalculator {
  getState(): GraphState;
  _calc: {
    /**
     * Nothing stands for the blank graph. Throws for what cannot be read, where the public object only
     * warns the developer.
     */
    setState(state: GraphState | string | undefined, options?: SetStateOptions): void;
  };
  screenshot(options: { width: number; height: number; targetPixelRatio: number }): string;
  hasUnsavedChanges(): boolean;
}

export interface GraphsControllerOptions extends GraphListsOptions {
  api: SavedCalculator;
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

const successNotice = 3000;
const failureNotice = 60_000;

export class GraphsController extends GraphLists {
  api: SavedCalculator;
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

  private _hadPreviousUnsavedChanges = false;
  /** Tells a save whether the graph that it saved is still the one that is open. */
  private _openCount = 0;
  /** Asked for during a save. */
  private _nextSave: SaveOptions | undefined;

  constructor(options: GraphsControllerOptions) {
    super(options);
    this.api = options.api;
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
    const isStart = this._openCount === 0;
    try {
      this._open(graph, {});
      return true;
    } catch (error) {
      notify(error);
      this._open(new Graph(), {});
      const undo = { undoCallback: () => this.restorePreviousGraph() };
      this.toast(this.s('account-shell-error-mygraphs-error-loading'), isStart ? {} : undo);
      return false;
    }
  }

  /** Undoes the last opening, with the unsaved work of that time. What came since can be undone to. */
  restorePreviousGraph() {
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

  // Saving

  /**
   * Saves the current graph to the user's list. A save that is under way ends first, since the next
   * version takes its place.
   */
  save({ newTitle, saveCopy = false }: SaveOptions = {}) {
    if (newTitle) this._setCurrentGraph(this.currentGraph, newTitle);
    if (this.saving) {
      this._nextSave = { newTitle: newTitle ?? this._nextSave?.newTitle, saveCopy };
      return;
    }
    clearTimeout(this.recentSaveTimeout);
    this.recentSaveSuccess = false;
    this.recentSaveFailure = false;
    this.lastSaveFailureMessage = '';
    this.saving = true;
    this.triggerEvent('triggerRender');

    const session = this._session;
    const openCount = this._openCount;
    const isUpdate = !saveCopy && this.wasCurrentGraphEverSaved();
    if (this.currentGraph.recovery) this._logRecovery();
    let sentState: Graph['graphData'];
    this._sendVersion((graph) => {
      sentState = graph.graphData;
      return getProduct(this.product).save(graph, { isListed: true, isUpdate }, this.getLanguage());
    })
      .done((graph) => {
        if (openCount === this._openCount) this._setCurrentGraph(graph.copy());
        // What was typed while the request was under way is not saved.
        if (this._getStateText() === sentState) this.triggerEvent('clearUnsavedChanges');
        if (session === this._session) this._addSavedGraph(graph, isUpdate);
        this._endSave();
      })
      .fail((failed) => {
        const message = failed && rawParseJSONErrors(failed)[0]?.message;
        this._endSave(message || this.s('account-shell-error-unexpected-error'));
      })
      .always(() => {
        const next = this._nextSave;
        this._nextSave = undefined;
        if (next && openCount === this._openCount && session === this._session) this.save(next);
      });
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

  wasCurrentGraphEverSaved(): boolean {
    return this._isCurrentGraphIn(this._savedGraphs);
  }

  isCurrentGraphARecoveryGraph(): boolean {
    return this._isCurrentGraphIn(this._recoveryGraphs);
  }

  toast(message: string, opts: Omit<Toast, 'message'> = {}) {
    this.triggerEvent('toast', { message, opts });
  }

  private _isCurrentGraphIn(list: Graph[]): boolean {
    const { hash } = this.currentGraph;
    return Boolean(hash) && list.some((graph) => graph.hash === hash);
  }

  private _open(graph: Graph, { allowUndo, forceUnsavedChanges }: SetStateOptions) {
    const previous = this.currentGraph.copy();
    previous.graphData = this._getStateText();
    this._hadPreviousUnsavedChanges = this.hasUnsavedChanges();
    this.previousGraph = previous;

    // An example that is opened is a new graph.
    const opened = graph.copy();
    opened.example = false;
    const isUnsaved = Boolean(opened.recovery || forceUnsavedChanges);
    this.api._calc.setState(opened.graphData, {
      forceExpressionsOpen: true,
      forceUnsavedChanges: isUnsaved,
      ...(allowUndo && { allowUndo }),
    });
    this._openCount += 1;
    this._setCurrentGraph(opened);
    this.recoveryParentHash = opened.hash;
    if (!allowUndo) this.triggerEvent('clearUndoRedo');
    if (!isUnsaved) this.triggerEvent('clearUnsavedChanges');
    this.triggerEvent('triggerRender');
  }

  /** The page's title and address follow. */
  private _setCurrentGraph(graph: Graph, title = graph.title) {
    graph.title = title;
    this.currentGraph = graph;
    document.title = title || this.s(getProduct(this.product).pageTitle);
    const address = graph.getURL() + location.search;
    if (address !== location.href) history.replaceState(graph.hash, title ?? '', address);
  }

  private _getStateText(): string {
    return JSON.stringify(this.api.getState());
  }

  /** Sends the calculator's state as a new version of the current graph. */
  private _sendVersion(send: (graph: Graph) => Reply<Graph>, makeHash = randomHash.next): Sent {
    try {
      const graph = this.currentGraph.copy();
      graph.setProperties({
        recovery: false,
        graphData: this._getStateText(),
        parentHash: graph.hash,
        recoveryParentHash: this.recoveryParentHash,
        hash: makeHash(),
        thumbURL: this.api.screenshot({ width: 200, height: 200, targetPixelRatio: 2 }),
      });
      this.recoveryParentHash = graph.hash;
      return send(graph).then(requireHash) as Sent;
    } catch (error) {
      notify(error);
      return $.Deferred<Graph, undefined>().reject(undefined).promise() as Sent;
    }
  }

  private _endSave(failure?: string) {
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

/** An answer that names no version, such as a page from somewhere between, is no proof of a save. */
function requireHash(graph: Graph) {
  return graph.hash ? graph : $.Deferred().reject({ status: 200 }).promise();
}
