/** One graph of the drawer's list, with the way to delete it. */
import './item.css';
import type { MessageLookup } from '#lib/fluent-bundle-sequence';
import { Tooltip } from '#lib/tooltip';
import { Class, If, SwitchUnion } from '#lmrview';
import type { TapEvent } from '#touchtracking';
import { retryOrCancel } from './text-button';

interface ItemProps {
  /**
   * Receives only taps that nothing inside the row has handled already.
   */
  onTap: (event: TapEvent) => void;
  onFocus: () => void;
  requestDeleteGraph: () => void;
  /**
   * Serves both the notice of a running deletion and that of a failed one.
   */
  cancelDeleteGraph: () => void;
  isDeletingGraph: () => boolean;
  /**
   * While this is false the notice of a running deletion stays, but it has no Cancel and ignores
   * taps.
   */
  canCancelDelete: () => boolean;
  didDeleteGraphFail: () => boolean;
  isSelected: () => boolean;
  isExample: () => boolean;
  /**
   * Used for the user's own graphs; an example shows a fixed label in its place.
   */
  getDisplayDate: () => string;
  getTitle: () => string;
  getThumbURL: () => string | undefined;
  s: MessageLookup;
}

export class Item extends Class<ItemProps> {
  template() {
    const { isSelected, isDeletingGraph, didDeleteGraphFail, onTap } = this.props;
    return (
      <div
        class={() => ({
          'saved-graph': true,
          'graph-link-container': true,
          'lmr-selected': isSelected(),
        })}
        onTap={(event) => {
          // The delete button and the notices lie inside the row, so their taps can reach this
          // handler too. Without the check, deleting a graph or taking that back would also select
          // or open it.
          if (!event.wasHandled()) onTap(event);
        }}
      >
        {SwitchUnion(
          () => (isDeletingGraph() ? 'deleting' : didDeleteGraphFail() ? 'failed' : 'normal'),
          {
            // Deleting is asked about before failed, so a second attempt shows its progress even
            // if the first failure is still on record.
            normal: () => this._normalFace(),
            deleting: () => this._deletingFace(),
            failed: () => this._failedFace(),
          },
        )}
      </div>
    );
  }

  /**
   * Moves the focus into the row once it is selected, so that focus and selection stay together
   * when the arrow keys change the selection. Only the normal face has a link: with a notice in
   * its place, nothing is focused.
   */
  override didUpdate() {
    if (!this.props.isSelected()) return;
    const link = this.findRootNode().querySelector<HTMLElement>('.graph-link');
    const focused = document.activeElement;
    // An open modal dialog keeps its focus, even if the list is drawn again below it.
    if (focused === link || focused?.closest('[aria-modal]')) return;
    // The drawer itself scrolls the row into view.
    link?.focus({ preventScroll: true });
  }

  private _normalFace() {
    const { isExample, isSelected, onFocus, getTitle, getThumbURL, getDisplayDate, s } = this.props;
    return (
      <div class="lmr-graph-row">
        <div
          class={() => ({
            'graph-link': true,
            'lmr-action-preview-graph': true,
            'example-graph': isExample(),
          })}
          role="link"
          tabindex="0"
          onFocus={() => {
            // Reaching a row with the Tab key selects it. The check matters because didUpdate
            // focuses a row that is already selected, which would otherwise report the same
            // selection again.
            if (!isSelected()) onFocus();
          }}
        >
          <img class="lmr-thumb" src={getThumbURL} alt="" loading="lazy" />
          <div class="lmr-graph-texts">
            <div class="lmr-graph-title">{getTitle}</div>
            <div class="lmr-subtitle">
              {() => (isExample() ? s('account-shell-label-mygraphs-example') : getDisplayDate())}
            </div>
          </div>
        </div>
        <If predicate={() => !isExample()}>{() => this._deleteButton()}</If>
      </div>
    );
  }

  /**
   * Shown for the user's own graphs only. It sits beside the link, not within it, so focusing the
   * button does not trigger the link's onFocus.
   */
  private _deleteButton() {
    const { getTitle, requestDeleteGraph, s } = this.props;
    return (
      <div class="lmr-graph-actions" handleevent="true">
        <div
          class="lmr-icon-btn lmr-action-removegraph"
          role="button"
          tabindex="0"
          aria-label={() =>
            s('account-shell-button-mygraphs-delete-title', { graphTitle: getTitle() })
          }
          onTap={requestDeleteGraph}
        >
          <Tooltip tooltip={() => s('account-shell-button-mygraphs-delete-graph')} gravity="e">
            <i class="lmr-icon-remove" aria-hidden="true" />
          </Tooltip>
        </div>
      </div>
    );
  }

  /**
   * The whole notice takes the tap, not just the word Cancel, which makes it easy to hit in time.
   */
  private _deletingFace() {
    const { canCancelDelete, cancelDeleteGraph, s } = this.props;
    return (
      <div
        class="lmr-graph-notice"
        handleevent="true"
        aria-live="assertive"
        aria-atomic="true"
        onTap={() => {
          // The tap area remains when the word Cancel has gone, so the permission is checked again
          // here.
          if (canCancelDelete()) cancelDeleteGraph();
        }}
      >
        <span>{() => s('account-shell-text-mygraphs-deleting')}</span>
        <If predicate={canCancelDelete}>
          {() => (
            <span class="lmr-text-button cancel-delete" role="button" tabindex="0">
              {() => s('account-shell-button-mygraphs-cancel')}
            </span>
          )}
        </If>
      </div>
    );
  }

  /**
   * Trying again calls the same requestDeleteGraph as the delete button. There is no tap handler
   * on the notice itself, so only its two buttons act.
   */
  private _failedFace() {
    const { requestDeleteGraph, cancelDeleteGraph, s } = this.props;
    return (
      <div
        class="lmr-graph-notice lmr-failed"
        handleevent="true"
        aria-live="assertive"
        aria-atomic="true"
      >
        <span>{() => s('account-shell-error-mygraphs-error-deleting')}</span>
        {retryOrCancel(
          s,
          { class: 'lmr-action-removegraph', onTap: requestDeleteGraph },
          { class: 'lmr-action-cancelremovegraph', onTap: cancelDeleteGraph },
        )}
      </div>
    );
  }
}
