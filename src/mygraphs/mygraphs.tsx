/**
 * The drawer of saved graphs: the current graph, the user's own, recovered ones and examples.
 *
 * A graph is selected first and shown in a preview beside its row. Where there is no room for that,
 * or for a key, it opens at once behind a cover that hides the change.
 */
import '#styles/spinner.css';
import './mygraphs.css';
import $ from 'jquery';
import type { HeaderController } from '#calculator-shell/controller';
import { DOWN, lookup, UP } from '#keys';
import { debounce } from '#lib/debounce';
import type { MessageLookup } from '#lib/fluent-bundle-sequence';
import { Class, If, IfElse } from '#lmrview';
import type { Graph } from '#main/graph';
import type { GraphsController } from '#main/graphs_controller';
import { scrollVisible } from '#scroll_helpers';
import type { TapEvent } from '#touchtracking';
import { AccountDropdown } from './account-dropdown';
import { AccountReminder } from './account-reminder';
import { GraphList } from './graph-list';
import { GraphPreview, type MakeAPI } from './graph-preview';
import { LoadGraphView } from './load-graph-view';
import { SyncingStatusBar } from './syncing-status-bar';
import { throttle } from './throttle';
import { UserBar } from './user-bar';

export interface MygraphsProps {
  isOpen: () => boolean;
  graphsController: () => GraphsController;
  controller: () => HeaderController;
  maintenanceMode: () => boolean;
  /**
   * Null means that it is off.
   */
  previewMode: () => { url: string; message: string } | null;
  accountsEnabled: () => boolean;
  closeDrawer: () => void;
  openBlankGraph: () => void;
  /**
   * Called for a previewed graph whose state is loaded, after the preview has closed.
   */
  onOpenGraph: (graph: Graph) => void;
  /**
   * The cover is taken away when the promise resolves.
   */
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
/**
 * In pixels of the width of the body.
 */
const narrowestPreview = 650;
/**
 * Walking quickly through the list fetches nothing until the selection has rested this long.
 */
const fetchDelay = 200;
const scrollCheckPause = 200;
/** Lets the cover be drawn before a big graph keeps the page busy. */
const coverDelay = 250;

/**
 * Holds what is selected, searched and being opened, and its parts read that through functions at
 * each update. Methods change a field and then call render(); a part that changes a field without
 * it would leave the page as it was. At most one graph is previewed and one is under the cover,
 * and opening behind the cover ends the preview.
 */
export class Mygraphs extends Class<MygraphsProps> {
  state!: Mode;
  /**
   * Selected row and preview go together: undefined closes the preview.
   */
  previewGraph: Graph | undefined;
  /** Is being opened behind the cover. */
  graphWithCover: Graph | undefined;
  /**
   * Applies only in search mode, so read it through getFilter().
   */
  filter!: string;
  /** How many saved graphs are shown. */
  maxGraphs!: number;
  s!: MessageLookup;
  /** To be called while the list scrolls. */
  checkScroll!: () => void;
  private _fetchPreviewed!: () => void;
  /**
   * Raised by each opening and each cancellation, so that a late answer can tell it is out of
   * date.
   */
  private _openingCount!: number;
  private _wasEverOpen!: boolean;

  override init() {
    this.state = Mode.List;
    this.filter = '';
    this.maxGraphs = firstGraphs;
    this._openingCount = 0;
    this._wasEverOpen = false;
    // The controller is asked at each call, not kept.
    this.s = (key, vars) => this.props.controller().s(key, vars);
    // The graph is read when the delay is over, not when the fetch is asked for. Passing over
    // three rows quickly therefore loads the third only.
    this._fetchPreviewed = debounce(
      () => this.getGraphs().loadDataForGraph(this.previewGraph),
      fetchDelay,
    );
    this.checkScroll = throttle(() => this._closePreviewThatLostItsRow(), scrollCheckPause);
  }

  template() {
    const { maintenanceMode, previewMode } = this.props;
    return (
      <div
        class={() => ({
          'lmr-mygraphs': true,
          'logged-in': this.isLoggedIn(),
          'preview-mode': previewMode() !== null,
          'maintenance-mode': maintenanceMode(),
        })}
      >
        <div class="lmr-resources-container">
          <If predicate={() => this._isInviting()}>{() => this._accountReminder()}</If>
          <If predicate={() => this.isLoggedIn()}>{() => this._userBar()}</If>
          <div class="lmr-list-area">
            <GraphList drawer={() => this} />
            <If predicate={() => this.isLoggedIn()}>{() => this._overList()}</If>
          </div>
          <If predicate={() => this.previewGraph}>{() => this._preview()}</If>
        </div>
        <If predicate={() => this.props.isOpen()}>{() => this._pageCover()}</If>
        <If predicate={() => this.graphWithCover}>{() => this._loadingCover()}</If>
      </div>
    );
  }

  override didMount() {
    // Listens on the window because the focus may be outside the list while a preview is open. The
    // namespace lets willUnmount remove this listener alone.
    $(window).on('keydown.lmr-mygraphs', (event) => this._onKeydown(event));
  }

  override willUnmount() {
    $(window).off('.lmr-mygraphs');
  }

  /**
   * Runs before the drawing, so the corrected fields are used in the same update. A closed drawer
   * thus opens again as a plain list, and only an example may stay previewed without a sign-in.
   */
  override willUpdate() {
    if (!this.props.isOpen() || !this.isLoggedIn()) this.state = Mode.List;
    // The server may end the sign-in while a graph is looked at.
    if (!this.isLoggedIn() && !this.previewGraph?.example) this.previewGraph = undefined;
  }

  override didUpdate() {
    // The drawer slides away with the row that has been opened.
    if (!this.props.isOpen() && this.findRootNode().contains(document.activeElement)) {
      $('.lmr-action-opendrawer:visible').first().trigger('focus');
    }
    // The further update runs this method again; it ends as soon as scrollVisible reports that it
    // did not have to scroll.
    const row = this._selectedRow();
    // The preview stands beside its row: it follows when the list had to scroll.
    if (row && scrollVisible(row, this._scrollable(), 60)) this.update();
  }

  /**
   * The one way to select a graph or, with undefined, to close the preview. Drawing comes at once
   * and fetching after the delay, so a graph without its state first shows the loading view.
   */
  previewItem(graph: Graph | undefined) {
    this.previewGraph = graph;
    if (graph) this._fetchPreviewed();
    this.render();
  }

  openOrPreview(graph: Graph, { device }: TapEvent) {
    // The focus is still on a row below the cover: a key must not open a second graph.
    if (this.graphWithCover) return;
    // The arrow keys already show previews, so a key pressed on a row means open. A tap on the row
    // that is previewed already changes nothing.
    if (this.skipsPreviews() || device === 'keyboard') this.openGraphWithCover(graph);
    else if (this.previewGraph !== graph) this.previewItem(graph);
  }

  /**
   * Draws the cover first, then loads the state and opens it after a pause. If loading fails, the
   * cover stays and offers another try, which starts here again.
   */
  openGraphWithCover(graph: Graph) {
    this.graphWithCover = graph;
    this._openingCount += 1;
    // Opening takes number 1, cancelling makes it 2 and opening again 3. An answer to the first
    // opening still holds 1 and is ignored.
    const ownCount = this._openingCount;
    // This also draws the cover, as previewItem renders.
    this.previewItem(undefined);
    setTimeout(() => {
      this.getGraphs()
        .loadGraphImmediately(graph)
        .done(() => {
          // The user may have cancelled meanwhile, or tried again.
          if (ownCount !== this._openingCount) return;
          // The same method that cancels also clears up after success.
          this.props.openGraphBehindCover(graph).done(() => this.cancelLoadGraphWithCover());
        })
        .always(() => this.render());
    }, coverDelay);
  }

  /**
   * Does not stop a running request; it only makes its answer count as out of date.
   */
  cancelLoadGraphWithCover() {
    this.graphWithCover = undefined;
    this._openingCount += 1;
    this.render();
  }

  showMoreGraphs() {
    const rest = this.getGraphs().getSavedGraphs().length - this.maxGraphs;
    // With 250 graphs and 50 shown, 200 remain, not less than 100, so 100 are shown. Then 150
    // remain, less than 200, and all appear. This spares the user a last step for a small rest.
    this.maxGraphs = rest < 2 * this.maxGraphs ? Infinity : 2 * this.maxGraphs;
    this.render();
  }

  filterGraphs(graphs: Graph[]): Graph[] {
    // Matches any part of the title as it is shown, whatever its case. Without a filter the given
    // array itself is returned, not a copy.
    const filter = this.getFilter().toLowerCase();
    if (filter === '') return graphs;
    return graphs.filter((graph) => this.sanitizeTitle(graph).toLowerCase().includes(filter));
  }

  getFilter(): string {
    return this.isSearching() ? this.filter : '';
  }

  /** The title of an example is the id of a message. */
  sanitizeTitle({ title, example }: Graph): string {
    // An untitled graph can thus be searched for by the words shown in place of its title.
    if (!title) return this.getGraphs().getUntitledString();
    return example ? this.s(title) : title;
  }

  /**
   * Both names come without the prefix "account-shell-", which is added here. Any product but
   * geometry gets the graph wording.
   */
  getProductText(graphName: string, constructionName: string): string {
    const isGeometry = this.getGraphs().product === 'geometry';
    return this.s(`account-shell-${isGeometry ? constructionName : graphName}`);
  }

  getGraphs(): GraphsController {
    return this.props.graphsController();
  }

  isLoggedIn(): boolean {
    return this.props.controller().isLoggedIn();
  }

  isSavingOn(): boolean {
    return !this.props.maintenanceMode() && this.props.previewMode() === null;
  }

  isSearching(): boolean {
    return this.state === Mode.Search;
  }

  /** A preview needs room, and the apps show none. */
  skipsPreviews(): boolean {
    // Asked anew at each tap, so a window that has been resized meanwhile counts with its present
    // width.
    const { platform } = globalThis as { platform?: string };
    return (
      document.body.clientWidth < narrowestPreview || platform === 'ios' || platform === 'android'
    );
  }

  /**
   * Timers and answers may call this when the drawer is not mounted; then there is nothing to
   * update.
   */
  render() {
    if (this._isMounted) this.update();
  }

  /** Most visitors never open the drawer: they are spared its pictures. */
  needsPictures(): boolean {
    // Once true it stays true, so the pictures do not vanish when the drawer closes.
    this._wasEverOpen ||= this.props.isOpen();
    return this._wasEverOpen;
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
        isSearching={() => this.isSearching()}
        openSearch={() => this._setMode(Mode.Search)}
        closeSearch={() => this._setMode(Mode.List)}
        updateFilter={(text) => {
          // The text is kept in any mode, but it changes the list only during a search.
          this.filter = text;
          if (this.isSearching()) this.render();
        }}
        s={this.s}
      />
    );
  }

  /** What lies over the foot of the list, or all of it. */
  private _overList() {
    // The status bar gives way while searching or while the account menu is open. The dropdown is
    // always there and told whether it is open.
    const { refreshGraphs, onEditAccount, onLogout } = this.props;
    return (
      <div>
        <If predicate={() => this.state === Mode.List}>
          {() => (
            <SyncingStatusBar
              isSyncingGraphs={() => this.getGraphs().isSyncing()}
              didSyncFail={() => this.getGraphs().didSyncFail()}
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

  /**
   * The functions read previewGraph at each update, so one preview, with its calculator, can move
   * from row to row instead of being built again.
   */
  private _preview() {
    const { controller, makeAPI } = this.props;
    return (
      <GraphPreview
        alignToNode={() => this._selectedRow()}
        getTitle={() => (this.previewGraph ? this.sanitizeTitle(this.previewGraph) : '')}
        getGraphData={() => this.previewGraph?.graphData}
        didDataLoadFail={() => this._didDataLoadFail(this.previewGraph)}
        requestLoadGraphData={() => this._fetchAgain()}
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
        coversPage="true"
        aria-label={() =>
          this.s(
            `account-shell-button-mygraphs-close-graph-${this.previewGraph ? 'preview' : 'list'}`,
          )
        }
        onTap={() => {
          // With a preview open, the first tap outside closes just that and a second one closes
          // the drawer.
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
          // The state is there, so what remains is the calculator's work; this face therefore has
          // no Cancel.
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
                // Goes through the whole opening again and takes a new number, which voids the
                // earlier attempt.
                if (this.graphWithCover) this.openGraphWithCover(this.graphWithCover);
              }}
              s={s}
            />
          ),
        })}
      </div>
    );
  }

  /**
   * Any change of mode ends the preview, as its row may be gone from the list; previewItem also
   * does the drawing.
   */
  private _setMode(mode: Mode) {
    this.state = mode;
    this.previewItem(undefined);
  }

  /** What came before could not be read, if anything did. */
  private _fetchAgain() {
    if (this.previewGraph) this.previewGraph.graphData = undefined;
    // Not delayed like the fetch on selection, since it answers a single press.
    this.getGraphs().loadDataForGraph(this.previewGraph);
  }

  private _openPreviewed() {
    // Kept here because previewItem clears the field before the graph is handed on.
    const graph = this.previewGraph;
    if (!graph?.graphData) return;
    this.previewItem(undefined);
    this.props.onOpenGraph(graph);
  }

  /**
   * Moves the selection while a preview is open. preventDefault keeps the list from scrolling as
   * well, even at the last graph, where the selection stays.
   */
  private _onKeydown(event: JQuery.TriggeredEvent) {
    if (!this.props.isOpen() || !this.previewGraph) return;
    const key = lookup(event);
    if (key !== UP && key !== DOWN) return;
    const graphs = this.getGraphs().getSavedAndExampleGraphs();
    const { hash } = this.previewGraph;
    // Compared by hash, so another object for the same graph is found too. If the graph has gone,
    // the index is -1: up leads to the new blank graph, down to the first one.
    const index = graphs.findIndex((graph) => graph.hash === hash);
    if (key === UP) {
      event.preventDefault();
      if (index > 0) this.previewItem(graphs[index - 1]);
      else this._focusNewBlankGraph();
    } else if (graphs.length > 0) {
      event.preventDefault();
      const next = index + 1;
      if (next === graphs.length) return;
      // Saved graphs come before examples, and only they can be hidden. With 52 saved and 50
      // shown, index 50 is hidden, but 52 is an example and visible.
      const isHidden = next >= this.maxGraphs && next < this.getGraphs().getSavedGraphs().length;
      // Comes first, so that the row exists when it is selected.
      if (isHidden) this.showMoreGraphs();
      this.previewItem(graphs[next]);
    }
  }

  private _focusNewBlankGraph() {
    this.findRootNode().querySelector<HTMLElement>('.lmr-action-newblankgraph')?.focus();
  }

  private _closePreviewThatLostItsRow() {
    const row = this._selectedRow();
    const arrow = this.findRootNode().querySelector('.active-arrow');
    if (!row || !arrow) return;
    // The arrow was placed at the middle of the row, so the difference is how far the row has
    // moved since. 8 pixels are tolerated, 30 are not.
    if (Math.abs(getMiddle(row) - getMiddle(arrow)) > 10) this.previewItem(undefined);
  }

  /**
   * Signing up is offered only where it would help: not in maintenance or preview mode, when
   * saving is off.
   */
  private _isInviting(): boolean {
    const { accountsEnabled } = this.props;
    return accountsEnabled() && !this.isLoggedIn() && this.isSavingOn();
  }

  private _didDataLoadFail(graph: Graph | undefined): boolean {
    // No graph counts as no failure.
    return graph !== undefined && this.getGraphs().didDataLoadFail(graph);
  }

  /**
   * Products other than these two get an empty line.
   */
  private _getSlowLoadingText(): string {
    const { product } = this.getGraphs();
    if (product === 'graphing') return this.s('account-shell-text-mygraphs-slow-big-graphs');
    return product === 'geometry'
      ? this.s('account-shell-text-mygraphs-slow-big-constructions')
      : '';
  }

  /**
   * Undefined when nothing is selected or the selected row is not drawn; callers must allow for
   * that.
   */
  private _selectedRow(): HTMLElement | undefined {
    const selector = '.lmr-mygraphs .graph-link-container.lmr-selected';
    return document.querySelector<HTMLElement>(selector) ?? undefined;
  }

  private _scrollable(): Element {
    return this.findRootNode().querySelector('.lmr-scrollable')!;
  }
}

/**
 * Measured from the top of the window, so elements in different containers can be compared.
 */
function getMiddle(element: Element): number {
  const { top, height } = element.getBoundingClientRect();
  return top + height / 2;
}
