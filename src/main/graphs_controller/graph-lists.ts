/**
 * The lists of saved graphs, recovery drafts and examples, their deletion, and the fetching of their
 * states in the background.
 *
 * Each graph has one record in the page, found by its collection key, so that a list that arrives
 * again keeps the states that were fetched. An answer of the server can be older than what happened
 * here since the question: after a logout it is dropped, after a save or a delete it is asked for
 * again.
 */
import $ from 'jquery';
import type { GraphState } from '#core/graphing-calc/json/state';
import { requestAnimationFrame } from '#lib/animation-frame';
import { alert } from '#lib/aria';
import type { MessageLookup } from '#lib/fluent-bundle-sequence';
import { ObservableModelShim } from '#lib/observable-model-shim';
import type { Reply } from '#main/backend';
import * as calculatorBackend from '#main/calculator_backend';
import { Graph, type SavedGraphJSON } from '#main/graph';
import { type Destination, getProduct, type ProductKind } from './products';

interface CachedGraphInfo {
  graph: Graph;
  /** Waits for its state to be fetched; the largest number comes first. */
  ajaxPriority?: number;
  didDataLoadFail?: boolean;
  /** A deletion was asked for and has not ended. */
  isDeletingGraph?: boolean;
  /** Its request has not gone out. */
  canCancelDelete?: boolean;
  deleteTimeout?: number;
  didDeleteGraphFail?: boolean;
}

export interface GraphListsOptions {
  s: MessageLookup;
  getLanguage: () => string;
  examplesJSON: SavedGraphJSON[];
  product: ProductKind;
}

const loaderPause = 50;
const eagerlyLoadedGraphs = 20;
const deleteWindow = 3000;
const shortestRecovery = 2000;

export class GraphLists extends ObservableModelShim {
  product: ProductKind;
  s: MessageLookup;
  getLanguage: () => string;
  isLoadingRecoveryGraphs = false;

  protected _savedGraphs: Graph[] = [];
  protected _recoveryGraphs: Graph[] = [];
  /** Rises when the user changes: nothing of the one before may come back. */
  protected _session = 0;
  private _exampleGraphs: Graph[];
  private _easterEggGraphs: Graph[];
  private _cache = new Map<string, CachedGraphInfo>();
  /** Rises when a save or a delete has changed what the server's lists hold. */
  private _changeCount = 0;
  private _isLoadingGraphs = false;
  private _syncError = false;
  private _lastSync: number | undefined;
  private _recoveryTimeout: number | undefined;
  private _priorityCount = 0;
  private _isFetchingState = false;
  private _loaderTimeout: number | undefined;
  private _isLoaderStopped = false;

  constructor({ s, getLanguage, examplesJSON, product }: GraphListsOptions) {
    super();
    this.product = product;
    this.s = s;
    this.getLanguage = getLanguage;
    const examples = examplesJSON.map((json) => this._useCached(Graph.fromAjax(json)));
    this._exampleGraphs = examples.filter(({ easterEgg }) => !easterEgg);
    this._easterEggGraphs = examples.filter(({ easterEgg }) => easterEgg);
    window.addEventListener('pagehide', () => this.deleteNow());
  }

  // The lists

  getSavedGraphs(): Graph[] {
    return [...this._savedGraphs];
  }

  getRecoveryGraphs(): Graph[] {
    return [...this._recoveryGraphs];
  }

  getExampleGraphs(): Graph[] {
    return [...this._exampleGraphs];
  }

  getSavedAndExampleGraphs(): Graph[] {
    return [...this._savedGraphs, ...this._exampleGraphs];
  }

  /** The hidden examples that a word opens. */
  getEasterEggGraphs(word: string): Graph[] {
    return this._easterEggGraphs.filter(({ easterEgg }) => easterEgg === word);
  }

  getSavedGraphsAsJSON(): SavedGraphJSON[] {
    return this._savedGraphs.map(Graph.toAjax);
  }

  setSavedGraphsFromJSON(list: SavedGraphJSON[] = []) {
    this._savedGraphs = list.map((json) => this._useCached(Graph.fromAjax(json)));
    this._listsReplaced();
  }

  setRecoveryGraphsFromJSON(list: SavedGraphJSON[] = []) {
    this._recoveryGraphs = list.map((json) => {
      const graph = Graph.fromAjax(json);
      graph.setProperties({ draft: true, recovery: true });
      return this._useCached(graph);
    });
    this._listsReplaced();
  }

  /** Forgets the graphs of the user who was signed in. */
  clear() {
    this._session += 1;
    this._lastSync = undefined;
    this._isLoadingGraphs = false;
    this._syncError = false;
    this.isLoadingRecoveryGraphs = false;
    clearTimeout(this._recoveryTimeout);
    this.setSavedGraphsFromJSON();
    this.setRecoveryGraphsFromJSON();
  }

  // Loading the lists

  refreshGraphs() {
    this._isLoadingGraphs = true;
    this._syncError = false;
    this.triggerEvent('triggerRender');
    this._fetchList(() => getProduct(this.product).getList(this.getLanguage()))
      .done((list) => {
        this._lastSync = Date.now();
        this.setSavedGraphsFromJSON(list);
      })
      .fail(() => {
        this._syncError = true;
        this.triggerEvent('onSyncError');
      })
      .always(() => {
        this._isLoadingGraphs = false;
        this.triggerEvent('triggerRender');
      });
  }

  millisecondsSinceSync(): number {
    return this._lastSync === undefined ? Infinity : Date.now() - this._lastSync;
  }

  isSyncing(): boolean {
    return this._isLoadingGraphs;
  }

  didSyncFail(): boolean {
    return this._syncError;
  }

  fetchRecoveryGraphs() {
    if (!this.isRecoveryUIEnabledForProduct()) {
      const name = this.product === 'graphing3d' ? '3d' : 'geometry';
      throw new Error(`code error: should not fetchRecoveryGraphs for ${name}`);
    }
    const start = Date.now();
    this.isLoadingRecoveryGraphs = true;
    clearTimeout(this._recoveryTimeout);
    this.triggerEvent('triggerRender');
    this._fetchList(
      () =>
        calculatorBackend
          .getRecoveryGraphs({ lang: this.getLanguage() })
          .then(({ recoveryGraphs }) => recoveryGraphs) as Reply<SavedGraphJSON[]>,
    )
      .done((list) => this.setRecoveryGraphsFromJSON(list))
      .fail(() => this.triggerEvent('onRecoveryGraphsError'))
      .always(() => {
        // A spinner that only flashes up looks as if nothing had been looked for.
        const rest = Math.max(0, start + shortestRecovery - Date.now());
        this._recoveryTimeout = window.setTimeout(() => {
          this.isLoadingRecoveryGraphs = false;
          this.triggerEvent('triggerRender');
        }, rest);
      });
  }

  clearRecoveryGraphsForTests(): Reply<unknown> {
    return calculatorBackend.clearRecoveryGraphsForTests();
  }

  isRecoveryUIEnabledForProduct(): boolean {
    return getProduct(this.product).hasRecoveryDrafts;
  }

  // Deleting

  requestDeleteGraph(graph: Graph) {
    const info = this._setDeleting(graph, true);
    info.deleteTimeout = window.setTimeout(() => this._deleteGraph(info), deleteWindow);
  }

  cancelDeleteGraph(graph: Graph) {
    this._setDeleting(graph, false);
  }

  /** Carries out the deletions that can still be cancelled. */
  deleteNow() {
    for (const info of this._cache.values()) if (info.canCancelDelete) this._deleteGraph(info);
  }

  isDeletingGraph(graph: Graph): boolean {
    return Boolean(this._cache.get(graph.getCollectionKey())?.isDeletingGraph);
  }

  canCancelDelete(graph: Graph): boolean {
    return Boolean(this._cache.get(graph.getCollectionKey())?.canCancelDelete);
  }

  didDeleteGraphFail(graph: Graph): boolean {
    return Boolean(this._cache.get(graph.getCollectionKey())?.didDeleteGraphFail);
  }

  // Fetching states

  didDataLoadFail(graph: Graph): boolean {
    return Boolean(this._cache.get(graph.getCollectionKey())?.didDataLoadFail);
  }

  /** Fetches the state of the graph before all others that wait. */
  loadDataForGraph(graph: Graph | undefined) {
    if (!graph || !this._queueState(graph)) return;
    this.triggerEvent('triggerRender');
  }

  /** Done with the state. */
  loadGraphImmediately(graph: Graph): Reply<string | GraphState> {
    const result = $.Deferred<string | GraphState>();
    const { graphData } = graph;
    if (graphData) {
      requestAnimationFrame(() => result.resolve(graphData));
      return result.promise() as Reply<string | GraphState>;
    }
    const setFailed = (didDataLoadFail: boolean) => {
      const info = this._cache.get(graph.getCollectionKey());
      if (info) info.didDataLoadFail = didDataLoadFail;
    };
    return $.ajax({ url: graph.stateURL, dataType: 'json' })
      .done((state: GraphState) => {
        graph.graphData = state;
        setFailed(false);
      })
      .fail(() => setFailed(true))
      .always(() => this._listChanged())
      .promise() as unknown as Reply<GraphState>;
  }

  _disableLoadingGraphStates() {
    this._isLoaderStopped = true;
  }

  // For saving

  /** Puts a graph that was just saved first, in place of the versions that it replaces. */
  protected _addSavedGraph(graph: Graph, { isUpdate, unansweredHashes = [] }: Destination) {
    const { hash, parentHash } = graph;
    // A list that arrived during the save may hold the graph already.
    const replaced = [hash, ...unansweredHashes, ...(isUpdate ? [parentHash] : [])];
    this._changeCount += 1;
    this._savedGraphs = [graph, ...this._savedGraphs.filter((it) => !replaced.includes(it.hash))];
    this._recoveryGraphs = this._recoveryGraphs.filter((it) => it.hash !== parentHash);
    this._cache.set(graph.getCollectionKey(), { graph });
    this._listChanged();
  }

  private _listChanged() {
    this.triggerEvent('listChanged');
    this.triggerEvent('triggerRender');
  }

  private _listsReplaced() {
    const first = this.getSavedAndExampleGraphs().slice(0, eagerlyLoadedGraphs);
    for (const graph of first.reverse()) this._queueState(graph);
    this._listChanged();
  }

  /** The record that the page has for this graph already, else the new one. */
  private _useCached(graph: Graph): Graph {
    const key = graph.getCollectionKey();
    const cached = this._cache.get(key);
    if (cached) return cached.graph;
    this._cache.set(key, { graph });
    return graph;
  }

  private _getInfo(graph: Graph): CachedGraphInfo {
    const info = this._cache.get(graph.getCollectionKey());
    if (!info) {
      throw new Error(
        `graphsController does not have a reference to graph with hash "${graph.hash}"`,
      );
    }
    return info;
  }

  private _setDeleting(graph: Graph, isDeletingGraph: boolean): CachedGraphInfo {
    const info = this._getInfo(graph);
    clearTimeout(info.deleteTimeout);
    const flags = { isDeletingGraph, canCancelDelete: isDeletingGraph, didDeleteGraphFail: false };
    Object.assign(info, flags);
    this._listChanged();
    return info;
  }

  /** Never settles for a user who has left. */
  private _fetchList(send: () => Reply<SavedGraphJSON[]>) {
    const result = $.Deferred<SavedGraphJSON[]>();
    const session = this._session;
    const request = () => {
      const changeCount = this._changeCount;
      send()
        .done((list) => {
          if (session !== this._session) return;
          if (changeCount !== this._changeCount) request();
          else result.resolve(list);
        })
        .fail(() => {
          if (session === this._session) result.reject();
        });
    };
    request();
    return result.promise();
  }

  private _deleteGraph(info: CachedGraphInfo) {
    const { hash } = info.graph;
    clearTimeout(info.deleteTimeout);
    info.canCancelDelete = false;
    this._listChanged();
    getProduct(this.product)
      .remove(hash!, this.getLanguage())
      .done(() => {
        this._changeCount += 1;
        const stays = (graph: Graph) => graph.hash !== hash;
        this._savedGraphs = this._savedGraphs.filter(stays);
        this._recoveryGraphs = this._recoveryGraphs.filter(stays);
        alert(this.s('account-shell-narration-mygraphs-deleted'));
      })
      .fail(() => {
        info.didDeleteGraphFail = true;
      })
      .always(() => {
        info.isDeletingGraph = false;
        this._listChanged();
      });
  }

  /** Tells whether there is anything to fetch. */
  private _queueState(graph: Graph): boolean {
    const info = this._getInfo(graph);
    if (info.graph.graphData) return false;
    info.didDataLoadFail = false;
    this._priorityCount += 1;
    info.ajaxPriority = this._priorityCount;
    this._wakeLoader(0);
    return true;
  }

  private _wakeLoader(pause: number) {
    if (this._isFetchingState || this._loaderTimeout !== undefined) return;
    this._loaderTimeout = window.setTimeout(() => {
      this._loaderTimeout = undefined;
      this._fetchNextState();
    }, pause);
  }

  private _fetchNextState() {
    if (this._isLoaderStopped) return;
    let next: CachedGraphInfo | undefined;
    for (const info of this._cache.values()) {
      if ((info.ajaxPriority ?? 0) > (next?.ajaxPriority ?? 0)) next = info;
    }
    if (!next) return;
    delete next.ajaxPriority;
    this._isFetchingState = true;
    this.loadGraphImmediately(next.graph).always(() => {
      this._isFetchingState = false;
      this._wakeLoader(loaderPause);
    });
  }
}
