/**
 * The drawer of saved graphs: the current graph, the user's own, recovered ones and examples.
 *
 * A graph is selected first and shown in a preview beside its row. Where there is no room for that,
 * or for a key, it opens at once behind a cover that hides the change.
 */
import '#styles/spinner.css';
import './mygraphs.css';
import $ from 'jquery';
import { logJSON } from '#analytics/looker';
import type { HeaderController } from '#calculator-shell/controller';
import { DOWN, lookup, UP } from '#keys';
import { debounce } from '#lib/debounce';
import { Class, For, If, IfElse } from '#lmrview';
import type { Graph } from '#main/graph';
import type { GraphsController, MessageLookup } from '#main/graphs_controller';
import { scrollVisible } from '#scroll_helpers';
import type { TapEvent } from '#touchtracking';
import { AccountDropdown } from './account-dropdown';
import { AccountReminder } from './account-reminder';
import { GraphInProgress } from './graph-in-progress';
import { GraphPreview, type MakeAPI } from './graph-preview';
import { Heading } from './heading';
import { Item } from './item';
import { legalLinks } from './legal-links';
import { LoadGraphView } from './load-graph-view';
import { SyncingStatusBar } from './syncing-status-bar';
import { throttle } from './throttle';
import { UserBar } from './user-bar';

export interface MygraphsProps {
  isOpen: () => boolean;
  graphsController: () => GraphsController;
  controller: () => HeaderController;
  maintenanceMode: () => boolean;
  previewMode: () => { url: string; message: string } | null;
  accountsEnabled: () => boolean;
  closeDrawer: () => void;
  openBlankGraph: () => void;
  onOpenGraph: (graph: Graph) => void;
  openGraphBehindCover: (graph: Graph) => JQuery.Promise<void>;
  getThumbnail: () => string;
  onLogout: () => void;
  onEditAccount: () => void;
  onCreateAccount: () => void;
  onSignIn: () => void;
  refreshGraphs: () => void;
  simpleSave: () => void;
  openSaveDialog: () => void;
  didGraphChange: () => boolean;
  versionNumber: () => string | undefined;
  makeAPI: MakeAPI;
}

/** What the top of the drawer shows. */
enum Mode {
  List,
  Account,
  Search,
}

const firstGraphs = 50;
const narrowestPreview = 650;
const fetchDelay = 200;
const scrollCheckPause = 200;
/** Lets the cover be drawn before a big graph keeps the page busy. */
const coverDelay = 250;

export class Mygraphs extends Class<MygraphsProps> {
  state!: Mode;
  previewGraph: Graph | undefined;
  /** Is being opened behind the cover. */
  graphWithCover: Graph | undefined;
  filter!: string;
  /** How many saved graphs are shown. */
  maxGraphs!: number;
  s!: MessageLookup;
  private _fetchPreviewed!: () => void;
  private _checkScroll!: () => void;

  override init() {
    this.state = Mode.List;
    this.filter = '';
    this.maxGraphs = firstGraphs;
    this.s = (key, vars) => this.props.controller().s(key, vars);
    this._fetchPreviewed = debounce(
      () => this._graphs().loadDataForGraph(this.previewGraph),
      fetchDelay,
    );
    this._checkScroll = throttle(() => this._closePreviewThatLostItsRow(), scrollCheckPause);
  }

  template() {
    const { maintenanceMode, previewMode } = this.props;
    return (
      <div
        class={() => ({
          'lmr-mygraphs': true,
          'logged-in': this._isLoggedIn(),
          'preview-mode': previewMode() !== null,
          'maintenance-mode': maintenanceMode(),
        })}
      >
        <div class="lmr-resources-container">
          <If predicate={() => this._isInviting()}>{() => this._accountReminder()}</If>
          <If predicate={() => this._isLoggedIn()}>{() => this._userBar()}</If>
          <div class="lmr-list-area">
            {this._list()}
            <If predicate={() => this._isLoggedIn()}>{() => this._overList()}</If>
          </div>
          <If predicate={() => this.previewGraph}>{() => this._preview()}</If>
        </div>
        <If predicate={() => this.props.isOpen()}>{() => this._pageCover()}</If>
        <If predicate={() => this.graphWithCover}>{() => this._loadingCover()}</If>
      </div>
    );
  }

  override didMount() {
    $(window).on('keydown.lmr-mygraphs', (event) => this._onKeydown(event));
  }

  override willUnmount() {
    $(window).off('.lmr-mygraphs');
  }

  override willUpdate() {
    if (!this.props.isOpen() || !this._isLoggedIn()) this.state = Mode.List;
  }

  override didUpdate() {
    const row = this._selectedRow();
    // The preview stands beside its row: it follows when the list had to scroll.
    if (row && scrollVisible(row, this._scrollable(), 60)) this.update();
  }

  // Parts of the drawer

  private _accountReminder() {
    const { onCreateAccount, onSignIn, controller } = this.props;
    return (
      <AccountReminder
        onCreateAccount={onCreateAccount}
        onSignIn={onSignIn}
        controller={controller}
      />
    );
  }

  private _userBar() {
    return (
      <UserBar
        controller={this.props.controller}
        isDropdownOpen={() => this.state === Mode.Account}
        toggleDropdown={() => this._setMode(this.state === Mode.Account ? Mode.List : Mode.Account)}
        isSearching={() => this._isSearching()}
        openSearch={() => this._setMode(Mode.Search)}
        closeSearch={() => this._setMode(Mode.List)}
        updateFilter={(text) => {
          this.filter = text;
          if (this._isSearching()) this._render();
        }}
        s={this.s}
      />
    );
  }

  private _list() {
    const { maintenanceMode, previewMode, versionNumber } = this.props;
    const { s } = this;
    return (
      <div
        class="lmr-scrollable"
        onScroll={() => this._checkScroll()}
        onFocusin={(event) => {
          const isLink = (event.target as Element).classList.contains('graph-link');
          if (this.previewGraph && !isLink) this.previewItem(undefined);
        }}
      >
        <If predicate={maintenanceMode}>
          {() => (
            <div class="lmr-drawer-notice">
              {() => s('account-shell-text-mygraphs-maintenance-mode')}
            </div>
          )}
        </If>
        <If predicate={previewMode}>
          {() => (
            <div class="lmr-drawer-notice">
              {() => previewMode()?.message ?? ''}
              <br />
              <a href={() => previewMode()?.url} target="_blank" rel="noopener">
                {() => s('account-shell-text-mygraphs-share-thoughts')}
              </a>
            </div>
          )}
        </If>
        <If predicate={() => !this._isSearching()}>{() => this._newBlankGraph()}</If>
        <If predicate={() => this._showsCurrentGraph()}>{() => this._currentGraph()}</If>
        <If predicate={() => this._showsCurrentGraph() && this._isRecoveryAnswered()}>
          {() => this._recoveredGraphs()}
        </If>
        {this._savedGraphs()}
        {this._examples()}
        <div class="lmr-drawer-foot">
          {legalLinks(s)}
          <If predicate={versionNumber}>
            {() => (
              <div>{() => `${s('account-shell-text-mygraphs-version')} ${versionNumber()}`}</div>
            )}
          </If>
        </div>
      </div>
    );
  }

  private _newBlankGraph() {
    return (
      <div
        class="new-blank-graph lmr-action-newblankgraph"
        role="link"
        tabindex="0"
        onTap={() => {
          this.previewItem(undefined);
          this.props.openBlankGraph();
        }}
        onKeydown={(event) => {
          if (lookup(event) !== DOWN) return;
          event.preventDefault();
          event.stopPropagation();
          this.previewItem(this._graphs().getSavedAndExampleGraphs()[0]);
        }}
      >
        <i class="lmr-icon-plus" aria-hidden="true" />
        <span>
          {() =>
            this._productText('text-mygraphs-new-blank-graph', 'text-mygraphs-new-construction')
          }
        </span>
      </div>
    );
  }

  private _currentGraph() {
    const { controller, isOpen, getThumbnail, didGraphChange } = this.props;
    const { simpleSave, openSaveDialog } = this.props;
    const graphs = () => this._graphs();
    return (
      <div>
        <Heading
          title={() =>
            this._productText('text-mygraphs-current-graph', 'text-mygraphs-current-construction')
          }
        />
        <GraphInProgress
          getTitle={() => graphs().getCurrentGraphTitle() || graphs().getUntitledString()}
          getDisplayDate={() => controller().unpack(graphs().getCurrentDisplayDate())}
          isOpen={isOpen}
          getThumbnail={getThumbnail}
          didGraphChange={didGraphChange}
          wasCurrentGraphEverSaved={() => graphs().wasCurrentGraphEverSaved()}
          isSaving={() => graphs().isSaving()}
          didSaveRecentlySucceed={() => graphs().didSaveSucceed()}
          didSaveRecentlyFail={() => graphs().didSaveFail()}
          simpleSave={() => {
            simpleSave();
            this.previewItem(undefined);
          }}
          openSaveDialog={() => {
            openSaveDialog();
            this.previewItem(undefined);
          }}
          s={this.s}
        />
        <If
          predicate={() => graphs().isRecoveryUIEnabledForProduct() && !this._isRecoveryAnswered()}
        >
          {() => this._lostWork()}
        </If>
      </div>
    );
  }

  private _lostWork() {
    const { s } = this;
    return (
      <div class="lmr-lost-work">
        {IfElse(() => this._graphs().isLoadingRecoveryGraphs, {
          true: () => (
            <span>
              {() => s('account-shell-text-mygraphs-attempting-recovery')}
              <i class="lmr-spinner-dark" />
            </span>
          ),
          false: () => (
            <span>
              {() => `${s('account-shell-text-mygraphs-lost-work')} `}
              <a
                class="lmr-action-attempt-recovery"
                role="link"
                tabindex="0"
                onTap={() => this._attemptRecovery()}
              >
                {() => s('account-shell-button-mygraphs-attempt-recovery')}
              </a>
            </span>
          ),
        })}
      </div>
    );
  }

  private _recoveredGraphs() {
    return IfElse(() => this._graphs().getRecoveryGraphs().length > 0, {
      true: () => (
        <div>
          <Heading title={() => this.s('account-shell-heading-mygraphs-recovered-work')} />
          <For each={() => this._graphs().getRecoveryGraphs()} key={keyOf}>
            <div>
              {(graph: Graph) =>
                this._item(graph, () => {
                  this._logRecovery('delete');
                  this._deleteGraph(graph);
                })
              }
            </div>
          </For>
        </div>
      ),
      false: () => <div class="lmr-empty-list">Couldn't find any unsaved graphs.</div>,
    });
  }

  private _savedGraphs() {
    const { s } = this;
    const getMatches = () => this.filterGraphs(this._graphs().getSavedGraphs());
    return (
      <div>
        <If predicate={() => this._isLoggedIn()}>
          {() => (
            <Heading
              title={() =>
                this._productText(
                  'heading-mygraphs-saved-graphs',
                  'heading-mygraphs-saved-constructions',
                )
              }
            />
          )}
        </If>
        <For each={() => getMatches().slice(0, this.maxGraphs)} key={keyOf}>
          <div>{(graph: Graph) => this._item(graph, () => this._deleteGraph(graph))}</div>
        </For>
        <If predicate={() => this._isLoggedIn() && getMatches().length === 0}>
          {() =>
            emptyList(() =>
              s(
                `account-shell-text-mygraphs-no-${this._isSearching() ? 'search-results' : 'saved-graphs'}`,
              ),
            )
          }
        </If>
        <If predicate={() => getMatches().length > this.maxGraphs}>
          {() => (
            <div
              class="lmr-show-more-graphs"
              role="button"
              tabindex="0"
              onTap={(event) => this._onShowMore(event)}
            >
              {() =>
                s('account-shell-text-mygraphs-count-more', {
                  count: String(this._graphs().getSavedGraphs().length - this.maxGraphs),
                })
              }
            </div>
          )}
        </If>
      </div>
    );
  }

  private _examples() {
    const getMatches = () => this.filterGraphs(this._graphs().getExampleGraphs());
    return (
      <div>
        <Heading title={() => this.s('account-shell-heading-mygraphs-examples')} />
        <For each={getMatches} key={keyOf}>
          <div>{(graph: Graph) => this._item(graph, () => {})}</div>
        </For>
        <If predicate={() => this._getFilter() !== '' && getMatches().length === 0}>
          {() => emptyList(() => this.s('account-shell-text-mygraphs-no-examples-match-search'))}
        </If>
      </div>
    );
  }

  private _item(graph: Graph, requestDeleteGraph: () => void) {
    const { controller } = this.props;
    const graphs = this._graphs();
    return (
      <Item
        onTap={(event) => this._onTapItem(graph, event)}
        onFocus={() => {
          if (!this._skipsPreviews()) this.previewItem(graph);
        }}
        requestDeleteGraph={requestDeleteGraph}
        cancelDeleteGraph={() => graphs.cancelDeleteGraph(graph)}
        isDeletingGraph={() => graphs.isDeletingGraph(graph)}
        canCancelDelete={() => graphs.canCancelDelete(graph)}
        didDeleteGraphFail={() => graphs.didDeleteGraphFail(graph)}
        isSelected={() => this.previewGraph === graph}
        isExample={() => Boolean(graph.example)}
        getTitle={() => this._getTitle(graph)}
        getThumbURL={() => graph.thumbURL}
        getDisplayDate={() => controller().unpack(graph.displayDate())}
        s={this.s}
      />
    );
  }

  /** What lies over the foot of the list, or all of it. */
  private _overList() {
    const { refreshGraphs, onEditAccount, onLogout } = this.props;
    return (
      <div>
        <If predicate={() => this.state === Mode.List}>
          {() => (
            <SyncingStatusBar
              isSyncingGraphs={() => this._graphs().isSyncing()}
              didSyncFail={() => this._graphs().didSyncFail()}
              requestSyncGraphs={refreshGraphs}
              s={this.s}
            />
          )}
        </If>
        <AccountDropdown
          isOpen={() => this.state === Mode.Account}
          onEditAccount={onEditAccount}
          onLogout={onLogout}
          s={this.s}
        />
      </div>
    );
  }

  private _preview() {
    const { controller, makeAPI } = this.props;
    return (
      <GraphPreview
        alignToNode={() => this._selectedRow()}
        getTitle={() => (this.previewGraph ? this._getTitle(this.previewGraph) : '')}
        getGraphData={() => this.previewGraph?.graphData}
        didDataLoadFail={() => this._didDataLoadFail(this.previewGraph)}
        requestLoadGraphData={() => this._graphs().loadDataForGraph(this.previewGraph)}
        onCancel={() => this.previewItem(undefined)}
        onOpenGraph={() => this._openPreviewed()}
        getOpenText={() => controller().getOpenText()}
        makeAPI={makeAPI}
        s={this.s}
      />
    );
  }

  private _pageCover() {
    return (
      <div
        class={() => ({
          'lmr-resources-cover': true,
          'lmr-action-close-resources': true,
          'lmr-dark': this.previewGraph !== undefined,
        })}
        role="link"
        tabindex="0"
        aria-label={() =>
          this.s(
            `account-shell-button-mygraphs-close-graph-${this.previewGraph ? 'preview' : 'list'}`,
          )
        }
        onTap={() => {
          if (this.previewGraph) this.previewItem(undefined);
          else this.props.closeDrawer();
        }}
      />
    );
  }

  private _loadingCover() {
    const { s } = this;
    return (
      <div class="lmr-loading-cover">
        {IfElse(() => this.graphWithCover?.graphData, {
          true: () => (
            <div aria-live="assertive" aria-atomic="true">
              <div class="lmr-load-title lmr-pulsing">
                {() => s('account-shell-text-mygraphs-opening')}
              </div>
              <div class="lmr-slow-loading">{() => this._getSlowLoadingText()}</div>
            </div>
          ),
          false: () => (
            <LoadGraphView
              didDataLoadFail={() => this._didDataLoadFail(this.graphWithCover)}
              onCancel={() => this.cancelLoadGraphWithCover()}
              requestLoadGraphData={() => {
                if (this.graphWithCover) this.openGraphWithCover(this.graphWithCover);
              }}
              s={s}
            />
          ),
        })}
      </div>
    );
  }

  // What the user does

  previewItem(graph: Graph | undefined) {
    this.previewGraph = graph;
    if (graph) this._fetchPreviewed();
    this._render();
  }

  filterGraphs(graphs: Graph[]): Graph[] {
    const filter = this._getFilter().toLowerCase();
    if (filter === '') return graphs;
    return graphs.filter((graph) => this._getTitle(graph).toLowerCase().includes(filter));
  }

  showMoreGraphs() {
    const rest = this._graphs().getSavedGraphs().length - this.maxGraphs;
    this.maxGraphs = rest < 2 * this.maxGraphs ? Infinity : 2 * this.maxGraphs;
    this._render();
  }

  openGraphWithCover(graph: Graph) {
    this.graphWithCover = graph;
    this.previewItem(undefined);
    setTimeout(() => {
      this._graphs()
        .loadGraphImmediately(graph)
        .done(() => {
          // The user may have cancelled meanwhile.
          if (this.graphWithCover !== graph) return;
          this.props.openGraphBehindCover(graph).done(() => this.cancelLoadGraphWithCover());
        })
        .always(() => this._render());
    }, coverDelay);
  }

  cancelLoadGraphWithCover() {
    this.graphWithCover = undefined;
    this._render();
  }

  private _setMode(mode: Mode) {
    this.state = mode;
    this.previewItem(undefined);
  }

  private _onTapItem(graph: Graph, { device }: TapEvent) {
    if (this._skipsPreviews() || device === 'keyboard') this.openGraphWithCover(graph);
    else if (this.previewGraph !== graph) this.previewItem(graph);
  }

  private _openPreviewed() {
    const graph = this.previewGraph;
    if (!graph?.graphData) return;
    this.previewItem(undefined);
    this.props.onOpenGraph(graph);
  }

  private _deleteGraph(graph: Graph) {
    this.previewItem(undefined);
    this._graphs().requestDeleteGraph(graph);
  }

  private _onShowMore({ device }: TapEvent) {
    const next = this._graphs().getSavedAndExampleGraphs()[this.maxGraphs];
    this.showMoreGraphs();
    if (device === 'keyboard' && next) this.previewItem(next);
  }

  private _attemptRecovery() {
    this._logRecovery('ask');
    this.props.controller().mygraphsController.recoveryAttempted = true;
    this._graphs().fetchRecoveryGraphs();
    this._render();
  }

  private _onKeydown(event: JQuery.TriggeredEvent) {
    if (!this.props.isOpen() || !this.previewGraph) return;
    const key = lookup(event);
    if (key !== UP && key !== DOWN) return;
    const graphs = this._graphs().getSavedAndExampleGraphs();
    const { hash } = this.previewGraph;
    const index = graphs.findIndex((graph) => graph.hash === hash);
    if (key === UP) {
      event.preventDefault();
      if (index > 0) this.previewItem(graphs[index - 1]);
      else this._focusNewBlankGraph();
    } else if (graphs.length > 0) {
      event.preventDefault();
      const next = index + 1;
      if (next === graphs.length) return;
      const isHidden = next >= this.maxGraphs && next < this._graphs().getSavedGraphs().length;
      if (isHidden) this.showMoreGraphs();
      this.previewItem(graphs[next]);
    }
  }

  private _focusNewBlankGraph() {
    this.findRootNode().querySelector<HTMLElement>('.lmr-action-newblankgraph')?.focus();
  }

  private _closePreviewThatLostItsRow() {
    const row = this._selectedRow()?.getBoundingClientRect();
    const arrow = this.findRootNode().querySelector('.active-arrow')?.getBoundingClientRect();
    if (!row || !arrow) return;
    if (Math.abs(row.top + row.height / 2 - arrow.top) > 10) this.previewItem(undefined);
  }

  // What the parts ask

  private _graphs(): GraphsController {
    return this.props.graphsController();
  }

  private _isLoggedIn(): boolean {
    return this.props.controller().isLoggedIn();
  }

  private _isInviting(): boolean {
    const { accountsEnabled } = this.props;
    return accountsEnabled() && !this._isLoggedIn() && this._isSavingOn();
  }

  private _isSavingOn(): boolean {
    return !this.props.maintenanceMode() && this.props.previewMode() === null;
  }

  private _isSearching(): boolean {
    return this.state === Mode.Search;
  }

  private _showsCurrentGraph(): boolean {
    return this._isLoggedIn() && this._isSavingOn() && !this._isSearching();
  }

  private _isRecoveryAnswered(): boolean {
    const { mygraphsController } = this.props.controller();
    return mygraphsController.hasAttemptedRecovery() && !this._graphs().isLoadingRecoveryGraphs;
  }

  /** A preview needs room, and the apps show none. */
  private _skipsPreviews(): boolean {
    const { platform } = globalThis as { platform?: string };
    return (
      document.body.clientWidth < narrowestPreview || platform === 'ios' || platform === 'android'
    );
  }

  private _didDataLoadFail(graph: Graph | undefined): boolean {
    return graph !== undefined && this._graphs().didDataLoadFail(graph);
  }

  private _getFilter(): string {
    return this._isSearching() ? this.filter : '';
  }

  /** The title of an example is the id of a message. */
  private _getTitle({ title, example }: Graph): string {
    if (!title) return this._graphs().getUntitledString();
    return example ? this.s(title) : title;
  }

  private _productText(graphName: string, constructionName: string): string {
    const isGeometry = this._graphs().product === 'geometry';
    return this.s(`account-shell-${isGeometry ? constructionName : graphName}`);
  }

  private _getSlowLoadingText(): string {
    const { product } = this._graphs();
    if (product === 'graphing') return this.s('account-shell-text-mygraphs-slow-big-graphs');
    return product === 'geometry'
      ? this.s('account-shell-text-mygraphs-slow-big-constructions')
      : '';
  }

  private _selectedRow(): HTMLElement | undefined {
    const selector = '.lmr-mygraphs .graph-link-container.lmr-selected';
    return document.querySelector<HTMLElement>(selector) ?? undefined;
  }

  private _scrollable(): Element {
    return this.findRootNode().querySelector('.lmr-scrollable')!;
  }

  private _logRecovery(action: 'ask' | 'delete') {
    const { pageLoadTime } = this.props.controller().mygraphsController;
    logJSON('recovered-graph', {
      product: this._graphs().product,
      timeSincePageload: Date.now() - pageLoadTime,
      payloadJSON: { action },
    });
  }

  private _render() {
    if (this._isMounted) this.update();
  }
}

function keyOf(graph: Graph): string {
  return graph.getCollectionKey();
}

function emptyList(text: () => string) {
  return (
    <div class="lmr-empty-list" aria-live="assertive" aria-atomic="true">
      {text}
    </div>
  );
}
