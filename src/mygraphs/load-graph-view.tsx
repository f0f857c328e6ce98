/** Stands in for a graph whose state has not arrived, or could not be fetched. */

import type { MessageLookup } from '#lib/fluent-bundle-sequence';
import { Class, IfElse } from '#lmrview';
import { retryOrCancel } from './text-button';

interface LoadGraphViewProps {
  /**
   * False means still waiting, not success: the parent removes this view once there is a state to
   * show. The preview also answers true for a state that arrived but cannot be read.
   */
  didDataLoadFail: () => boolean;
  onCancel: () => void;
  requestLoadGraphData: () => void;
  s: MessageLookup;
}

export class LoadGraphView extends Class<LoadGraphViewProps> {
  template() {
    return (
      <div class="lmr-load-graph-view">
        {IfElse(this.props.didDataLoadFail, {
          // Both faces offer a way out, so the user is never stuck with a slow or failed request.
          true: () => this._failedFace(),
          false: () => this._loadingFace(),
        })}
      </div>
    );
  }

  /**
   * Cancelling is up to the parent: the preview closes itself, the cover gives up the opening.
   */
  private _loadingFace() {
    const { onCancel, s } = this.props;
    return (
      <div>
        <div class="lmr-load-title lmr-pulsing">
          {() => s('account-shell-text-mygraphs-loading')}
        </div>
        <span
          class="lmr-text-button cancel-while-loading"
          role="link"
          tabindex="0"
          onTap={onCancel}
        >
          {() => s('account-shell-button-mygraphs-cancel')}
        </span>
      </div>
    );
  }

  /**
   * Trying again does not change the face by itself; the loading face returns when didDataLoadFail
   * answers false again.
   */
  private _failedFace() {
    const { requestLoadGraphData, onCancel, s } = this.props;
    return (
      <div aria-live="assertive" aria-atomic="true">
        <div class="lmr-load-title">{() => s('account-shell-error-mygraphs-error-loading')}</div>
        <div>{() => s('account-shell-error-mygraphs-check-connection')}</div>
        <div class="lmr-load-actions">
          {retryOrCancel(
            s,
            { class: 'lmr-action-try-again', onTap: requestLoadGraphData },
            { class: 'lmr-action-cancel', onTap: onCancel },
          )}
        </div>
      </div>
    );
  }
}
