/**
 * The menu that shares the current graph. Each time it opens it stores a copy of the graph on the
 * server, so that the link always shows the graph as it was at that moment.
 */
import '#styles/spinner.css';
import './share-menu.css';
import { logJSON } from '#analytics/looker';
import { SelectableInput } from '#lib/selectable-input';
import { Class, If, SwitchUnion, Textarea } from '#lmrview';
import type { Graph } from '#main/graph';
import type { TapEvent } from '#touchtracking';
import type { HeaderController, ModalName } from './controller';
import { Menu } from './menu';

/**
 * Opens on the loading face, asks the graphs controller to share the graph once mounted, then
 * turns to the loaded or the failed face. The faces read plain fields, so a handler that changes
 * one calls _render() to show it. A failed menu is not reset: _retry() closes it and opens a new
 * one.
 */
export class ShareMenu extends Class<{ controller: () => HeaderController }> {
  controller!: HeaderController;
  /**
   * Stays undefined until sharing succeeds, and after a failure; _getAddress() gives '' then.
   */
  graph: Graph | undefined;
  shareInProgress!: boolean;
  didSharingFail!: boolean;
  embedVisible!: boolean;

  override init() {
    this.controller = this.props.controller();
    // Set before the first drawing, so that _getFace() starts with 'loading' although the request
    // begins only in didMount().
    this.shareInProgress = true;
    this.didSharingFail = false;
    this.embedVisible = false;
    logJSON('user-action::open-share-dropdown', {});
  }

  template() {
    const { s } = this.controller;
    return (
      <Menu
        controller={this.props.controller}
        type="share"
        label={() => s('account-shell-narration-share-options')}
        title={() => s('account-shell-heading-share-graph')}
      >
        <div class="lmr-popover-content">
          {SwitchUnion(() => this._getFace(), {
            loading: () => (
              <div class="lmr-share-loading">
                <i class="lmr-spinner-dark" />
                {() => s('account-shell-label-loading')}
              </div>
            ),
            failed: () => this._failedFace(),
            loaded: () => this._loadedFace(),
          })}
        </div>
      </Menu>
    );
  }

  override didMount() {
    // The callbacks run in the order of their registration: done or fail records the outcome, then
    // always ends the loading and draws. So the next face appears in one step, with the graph or
    // the failure already in place.
    this.controller.graphsController
      .shareGraph()
      .done((graph) => {
        this.graph = graph;
      })
      .fail(() => {
        this.didSharingFail = true;
      })
      .always(() => {
        this.shareInProgress = false;
        this._render();
      });
  }

  /**
   * Progress outranks the outcome. On opening the two flags are true and false, which gives
   * 'loading'; after a failed request they are false and true, which gives 'failed'.
   */
  private _getFace(): 'loading' | 'failed' | 'loaded' {
    if (this.shareInProgress) return 'loading';
    return this.didSharingFail ? 'failed' : 'loaded';
  }

  private _failedFace() {
    const { s } = this.controller;
    return (
      <div class="lmr-share-failed" aria-live="assertive" aria-atomic="true">
        {() => `${s('account-shell-error-sharing-link')} `}
        <a class="lmr-action-retry" role="button" tabindex="0" onTap={() => this._retry()}>
          {() => s('account-shell-button-retry-now')}
        </a>
        {() => ` ${s('account-shell-text-or')} `}
        <a class="lmr-action-close" role="button" tabindex="0" onTap={() => this._toggle('share')}>
          {() => s('account-shell-button-cancel')}
        </a>
        .
      </div>
    );
  }

  private _loadedFace() {
    const { controller } = this;
    const { s } = controller;
    // Whenever this face is built the embed code starts out hidden, until the tap handler in
    // _actions() turns it on.
    this.embedVisible = false;
    return (
      <div>
        <div class="lmr-share-label">{() => s('account-shell-label-share-link')}</div>
        <SelectableInput controller={this.props.controller} link={() => this._getAddress()} />
        <If predicate={() => !controller.shouldDisablePrintAndExport()}>{() => this._actions()}</If>
        <If predicate={() => this.embedVisible}>{() => this._embedCode()}</If>
        <If predicate={() => this._isContestOpen()}>{() => this._contestInvitation()}</If>
      </div>
    );
  }

  private _actions() {
    const { s } = this.controller;
    return (
      <div class="lmr-share-actions">
        <div
          class="lmr-print-link"
          role="link"
          tabindex="0"
          aria-label="Print Graph and Equations"
          onTap={() => window.print()}
        >
          <i class="lmr-icon-print" aria-hidden="true" />
          {() => s('account-shell-button-print')}
        </div>
        <div
          class="lmr-export-image-link"
          role="link"
          tabindex="0"
          onTap={(event) => this._showModal('export-image', event)}
        >
          <i class="lmr-icon-new-image" aria-hidden="true" />
          {() => s('account-shell-button-export-image')}
        </div>
        <div
          class={() => ({ 'lmr-embed-link': true, 'lmr-selected': this.embedVisible })}
          role="link"
          tabindex="0"
          aria-label="Embed Graph"
          onTap={() => {
            this.embedVisible = !this.embedVisible;
            // A plain field does not redraw by itself: without this the code box and the selected
            // mark would stay as they were.
            this._render();
          }}
        >
          <i class="lmr-icon-code" aria-hidden="true" />
          {() => s('account-shell-button-embed')}
        </div>
      </div>
    );
  }

  private _embedCode() {
    // Bound to both focus and tap, since a tap in a box that already has the focus raises no new
    // focus event.
    const selectAll = ({ target }: { target: unknown }) => (target as HTMLTextAreaElement).select();
    return (
      <Textarea
        class="lmr-text-field select-all first-input lmr-variable-htmlembedcode"
        aria-label="Embed Graph"
        rows={6}
        value={() => getEmbedCode(this._getAddress())}
        onInput={() => {}}
        onFocusin={selectAll}
        onTap={selectAll}
        didMount={(node) => node.focus()}
      />
    );
  }

  private _contestInvitation() {
    const { s, state } = this.controller;
    return (
      <div class="lmr-share-contest">
        {() => s('account-shell-label-math-art-contest')}
        <div
          class="lmr-btn"
          role="button"
          tabindex="0"
          onTap={(event) => {
            // Stored before the modal opens, so that the address of this copy is in the state by
            // then.
            state.artContestURLFromShareMenu = this._getAddress();
            this._showModal('contest-submission', event);
          }}
        >
          {() => s('account-shell-button-join-contest')}
        </div>
      </div>
    );
  }

  /**
   * A simple graph or a user who is not logged in gets no invitation, even while the contest is
   * enabled.
   */
  private _isContestOpen(): boolean {
    const { controller } = this;
    return (
      controller.isArtContestEnabled() &&
      controller.isGraphComplexEnoughForContest() &&
      controller.isLoggedIn()
    );
  }

  private _getAddress(): string {
    return this.graph?.getURL() ?? '';
  }

  /** A new menu shares anew. */
  private _retry() {
    // The first action takes this menu away, the second mounts a new one whose init() and
    // didMount() run from the start. 'share' alone would toggle the open menu instead of renewing
    // it.
    this._toggle('none');
    this._toggle('share');
  }

  private _toggle(payload: 'none' | 'share') {
    this.controller.dispatch({ type: 'toggle-menu', payload });
  }

  private _showModal(modal: ModalName, { device }: TapEvent) {
    this.controller.dispatch({ type: 'show-modal', modal, device });
  }

  /**
   * The server may answer after the user has closed the menu, and a view that is no longer mounted
   * must not be updated.
   */
  private _render() {
    if (this._isMounted) this.update();
  }
}

function getEmbedCode(address: string): string {
  // Without an address there is no code at all, rather than an iframe whose source is just
  // '?embed', which would point back to the page that holds it.
  if (!address) return '';
  // An address that ends in /abc gives a source that ends in /abc?embed, so the address must bring
  // no query of its own.
  return `<iframe src="${address}?embed" width="500px" height="500px" style="border: 1px solid #ccc" frameborder=0></iframe>`;
}
