/** The scrolling part of the drawer: the current graph, recovered, saved and example graphs. */
import { logJSON } from '#analytics/looker';
import { DOWN, lookup } from '#keys';
import type { MessageLookup } from '#lib/fluent-bundle-sequence';
import { Class, For, If, IfElse } from '#lmrview';
import type { Graph } from '#main/graph';
import type { TapEvent } from '#touchtracking';
import { GraphInProgress } from './graph-in-progress';
import { Heading } from './heading';
import { Item } from './item';
import { legalLinks } from './legal-links';
import type { Mygraphs } from './mygraphs';

/**
 * Keeps no list of its own: graphs, search filter, preview and the limit on shown rows all live in
 * the drawer, and the sections read them through functions.
 */
export class GraphList extends Class<{ drawer: () => Mygraphs }> {
  drawer!: Mygraphs;
  s!: MessageLookup;

  override init() {
    // Read once, before the template needs it. The rest of the class uses this.drawer and this.s,
    // so the drawer must stay the same object for the life of the list.
    this.drawer = this.props.drawer();
    this.s = this.drawer.s;
  }

  template() {
    const { maintenanceMode, previewMode, versionNumber } = this.drawer.props;
    const { s } = this;
    return (
      <div
        class="lmr-scrollable"
        onScroll={() => this.drawer.checkScroll()}
        onFocusin={(event) => {
          // Focus events bubble up to here from the whole list. Only an element that itself
          // carries the graph-link class counts as a graph; focus on anything else, such as a
          // legal link, closes the open preview.
          const isLink = (event.target as Element).classList.contains('graph-link');
          if (this.drawer.previewGraph && !isLink) this.drawer.previewItem(undefined);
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
        <If predicate={() => !this.drawer.isSearching()}>{() => this._newBlankGraph()}</If>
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

  /**
   * Stands first in the list and is also the keyboard's way in: the down arrow goes from here to
   * the first graph.
   */
  private _newBlankGraph() {
    return (
      <div
        class="new-blank-graph lmr-action-newblankgraph"
        role="link"
        tabindex="0"
        onTap={() => {
          // The preview is closed before the blank graph opens, so it does not stay over the new
          // one.
          this.drawer.previewItem(undefined);
          this.drawer.props.openBlankGraph();
        }}
        onKeydown={(event) => {
          // Other keys pass through untouched. For the down arrow, the two calls below stop the
          // browser from scrolling the list and keep handlers further up from acting on the same
          // key press.
          if (lookup(event) !== DOWN) return;
          event.preventDefault();
          event.stopPropagation();
          // With no graphs at all, entry 0 is undefined, the same value that closes a preview
          // elsewhere, so nothing is previewed.
          this.drawer.previewItem(this.drawer.getGraphs().getSavedAndExampleGraphs()[0]);
        }}
      >
        <i class="lmr-icon-plus" aria-hidden="true" />
        <span>
          {() =>
            this.drawer.getProductText(
              'text-mygraphs-new-blank-graph',
              'text-mygraphs-new-construction',
            )
          }
        </span>
      </div>
    );
  }

  private _currentGraph() {
    const { controller, isOpen, getThumbnail, didGraphChange } = this.drawer.props;
    const { simpleSave, openSaveDialog } = this.drawer.props;
    // A function, so that each getter below asks the drawer for its graphs when it is evaluated.
    const graphs = () => this.drawer.getGraphs();
    return (
      <div>
        <Heading
          title={() =>
            this.drawer.getProductText(
              'text-mygraphs-current-graph',
              'text-mygraphs-current-construction',
            )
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
            // Saving starts first and the preview closes after it, leaving the current graph in
            // view. The handler for the dialog below keeps the same order.
            simpleSave();
            this.drawer.previewItem(undefined);
          }}
          openSaveDialog={() => {
            openSaveDialog();
            this.drawer.previewItem(undefined);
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

  /**
   * Shown until recovery is answered, in one of two states: a spinner while the recovery graphs
   * load, otherwise the offer to look for them. Once they have loaded, the section disappears and
   * _recoveredGraphs takes its place.
   */
  private _lostWork() {
    const { s } = this;
    return (
      <div class="lmr-lost-work">
        {IfElse(() => this.drawer.getGraphs().isLoadingRecoveryGraphs, {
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
    return IfElse(() => this.drawer.getGraphs().getRecoveryGraphs().length > 0, {
      true: () => (
        <div>
          <Heading title={() => this.s('account-shell-heading-mygraphs-recovered-work')} />
          <For each={() => this.drawer.getGraphs().getRecoveryGraphs()} key={keyOf}>
            <div>
              {(graph: Graph) =>
                this._item(graph, () => {
                  // A deletion here is logged as well, which sets recovered graphs apart from
                  // saved ones; both then go through _deleteGraph.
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
    // Filters afresh on each call, because the rows, the empty message and the "show more" button
    // all depend on the current search. With 50 matches and maxGraphs at 20, the rows are matches
    // 0 to 19 and the button appears; with exactly 20 it does not.
    const getMatches = () => this.drawer.filterGraphs(this.drawer.getGraphs().getSavedGraphs());
    /** Before the first list has come, nobody knows whether there are any. */
    const isAwaited = () => {
      const graphs = this.drawer.getGraphs();
      // Looks at the unfiltered list: a search without hits among 12 saved graphs is not awaited,
      // so its message appears at once. With 0 graphs and Infinity the message is held back; with
      // 0 graphs and a sync 1500 ms ago it appears.
      return graphs.getSavedGraphs().length === 0 && graphs.millisecondsSinceSync() === Infinity;
    };
    return (
      <div>
        <If predicate={() => this.drawer.isLoggedIn()}>
          {() => (
            <Heading
              title={() =>
                this.drawer.getProductText(
                  'heading-mygraphs-saved-graphs',
                  'heading-mygraphs-saved-constructions',
                )
              }
            />
          )}
        </If>
        <For each={() => getMatches().slice(0, this.drawer.maxGraphs)} key={keyOf}>
          <div>{(graph: Graph) => this._item(graph, () => this._deleteGraph(graph))}</div>
        </For>
        <If predicate={() => this.drawer.isLoggedIn() && getMatches().length === 0 && !isAwaited()}>
          {() =>
            emptyList(() =>
              s(
                `account-shell-text-mygraphs-no-${this.drawer.isSearching() ? 'search-results' : 'saved-graphs'}`,
              ),
            )
          }
        </If>
        <If predicate={() => getMatches().length > this.drawer.maxGraphs}>
          {() => (
            <div
              class="lmr-show-more-graphs"
              role="button"
              tabindex="0"
              onTap={(event) => this._onShowMore(event)}
            >
              {() =>
                s('account-shell-text-mygraphs-count-more', {
                  count: this.drawer.getGraphs().getSavedGraphs().length - this.drawer.maxGraphs,
                })
              }
            </div>
          )}
        </If>
      </div>
    );
  }

  private _examples() {
    // Examples go through the same search filter as saved graphs but are not cut at maxGraphs. The
    // empty message needs a filter, so without one an empty list leaves just the heading.
    const getMatches = () => this.drawer.filterGraphs(this.drawer.getGraphs().getExampleGraphs());
    return (
      <div>
        <Heading title={() => this.s('account-shell-heading-mygraphs-examples')} />
        <For each={getMatches} key={keyOf}>
          <div>{(graph: Graph) => this._item(graph, () => {})}</div>
        </For>
        <If predicate={() => this.drawer.getFilter() !== '' && getMatches().length === 0}>
          {() => emptyList(() => this.s('account-shell-text-mygraphs-no-examples-match-search'))}
        </If>
      </div>
    );
  }

  /**
   * Builds the row for recovered, saved and example graphs alike. The lists differ in the delete
   * action they pass in, which does nothing for examples. The picture's address is withheld as
   * long as the drawer needs no pictures.
   */
  private _item(graph: Graph, requestDeleteGraph: () => void) {
    const { controller } = this.drawer.props;
    // Fetched once per row, so the delete request's state and its cancelling are asked of the same
    // object.
    const graphs = this.drawer.getGraphs();
    return (
      <Item
        onTap={(event) => this.drawer.openOrPreview(graph, event)}
        onFocus={() => {
          // Moving the focus onto a row is enough to preview it, unless the drawer is skipping
          // previews at that moment; a tap goes through openOrPreview instead.
          if (!this.drawer.skipsPreviews()) this.drawer.previewItem(graph);
        }}
        requestDeleteGraph={requestDeleteGraph}
        cancelDeleteGraph={() => graphs.cancelDeleteGraph(graph)}
        isDeletingGraph={() => graphs.isDeletingGraph(graph)}
        canCancelDelete={() => graphs.canCancelDelete(graph)}
        didDeleteGraphFail={() => graphs.didDeleteGraphFail(graph)}
        isSelected={() => this.drawer.previewGraph === graph}
        isExample={() => Boolean(graph.example)}
        getTitle={() => this.drawer.sanitizeTitle(graph)}
        getThumbURL={() => (this.drawer.needsPictures() ? graph.thumbURL : undefined)}
        getDisplayDate={() => controller().unpack(graph.displayDate())}
        s={this.s}
      />
    );
  }

  private _deleteGraph(graph: Graph) {
    // Closes whichever preview is open, even that of another graph, so that the graph about to go
    // is not left on display.
    this.drawer.previewItem(undefined);
    this.drawer.getGraphs().requestDeleteGraph(graph);
  }

  private _onShowMore({ device }: TapEvent) {
    // Must be read before showMoreGraphs(), which may change maxGraphs. If 20 rows were allowed,
    // entry 20 is the one just after them; read later, the index could point further down. It is
    // undefined when the list has no such entry.
    const next = this.drawer.getGraphs().getSavedAndExampleGraphs()[this.drawer.maxGraphs];
    this.drawer.showMoreGraphs();
    // A keyboard user is taken on to the next graph, since the button that was pressed may vanish
    // with the longer list. With a mouse or a finger the preview stays as it is.
    if (device === 'keyboard' && next) this.drawer.previewItem(next);
  }

  private _attemptRecovery() {
    this._logRecovery('ask');
    // Set before the request goes out, so the attempt is already on record while the graphs load.
    this.drawer.props.controller().mygraphsController.recoveryAttempted = true;
    this.drawer.getGraphs().fetchRecoveryGraphs();
    // Draws the drawer again at once, so that the offer can give way to the spinner without
    // waiting for the result.
    this.drawer.render();
  }

  /**
   * Also decides whether recovered graphs can appear, as the template tests it for both sections.
   * A search hides them, leaving the saved and example graphs it filters.
   */
  private _showsCurrentGraph(): boolean {
    return this.drawer.isLoggedIn() && this.drawer.isSavingOn() && !this.drawer.isSearching();
  }

  /**
   * An attempt alone is not enough: while the graphs are still loading this is false, which keeps
   * _lostWork with its spinner on screen and the result list away. Finding nothing counts as an
   * answer too.
   */
  private _isRecoveryAnswered(): boolean {
    const { mygraphsController } = this.drawer.props.controller();
    return (
      mygraphsController.hasAttemptedRecovery() && !this.drawer.getGraphs().isLoadingRecoveryGraphs
    );
  }

  /**
   * Records how long after the page load the user asked for recovery or deleted a recovered graph.
   * The time is in milliseconds: a load at 1000 and a tap at 61000 give 60000.
   */
  private _logRecovery(action: 'ask' | 'delete') {
    const { pageLoadTime } = this.drawer.props.controller().mygraphsController;
    logJSON('recovered-graph', {
      product: this.drawer.getGraphs().product,
      timeSincePageload: Date.now() - pageLoadTime,
      payloadJSON: { action },
    });
  }
}

/**
 * Tells the rows of a list apart when it is filtered, extended or shortened, so two graphs in one
 * list must not share a key.
 */
function keyOf(graph: Graph): string {
  return graph.getCollectionKey();
}

/**
 * Takes the text as a function so that it can change in place, for instance from no saved graphs
 * to no search results. Being an assertive and atomic live region, it has screen readers speak the
 * whole message right away.
 */
function emptyList(text: () => string) {
  return (
    <div class="lmr-empty-list" aria-live="assertive" aria-atomic="true">
      {text}
    </div>
  );
}
