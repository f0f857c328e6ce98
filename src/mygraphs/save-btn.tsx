/** The Save button of the current graph, which also tells how the last save went. */

import type { MessageLookup } from '#lib/fluent-bundle-sequence';
import { Class, SwitchUnion } from '#lmrview';

/**
 * State arrives as functions, not values, so that the template can ask again at each evaluation
 * instead of holding on to an answer from the first render.
 */
export interface SaveBtnProps {
  didGraphChange: () => boolean;
  isSaving: () => boolean;
  didSaveRecentlySucceed: () => boolean;
  didSaveRecentlyFail: () => boolean;
  onTap: () => void;
  s: MessageLookup;
}

export class SaveBtn extends Class<SaveBtnProps> {
  template() {
    const { s } = this.props;
    return (
      <div class="save-btn-container">
        {SwitchUnion(() => this._getFace(), {
          // These keys have to match the names that _getFace returns, one for one. Only the idle
          // face holds the button, so in the other three there is nothing to tap and onTap can't
          // be called from here.
          idle: () => this._button(),
          saving: () => <i class="lmr-spinner-dark" />,
          failed: () => (
            <span class="lmr-save-failed" aria-live="assertive" aria-atomic="true">
              <i class="lmr-icon-remove" aria-hidden="true" />
              {() => s('account-shell-text-error')}
            </span>
          ),
          saved: () => (
            <span class="lmr-saved">
              <i class="lmr-icon-check" aria-hidden="true" />
              {() => s('account-shell-text-saved')}
            </span>
          ),
        })}
      </div>
    );
  }

  /**
   * The order of the checks settles overlaps. A running save hides how the former one ended, and a
   * failure outranks a success: with isSaving false and both outcomes true, the result is
   * 'failed'. Only when all three are false does the button come back.
   */
  private _getFace(): 'idle' | 'saving' | 'failed' | 'saved' {
    const { isSaving, didSaveRecentlySucceed, didSaveRecentlyFail } = this.props;
    if (isSaving()) return 'saving';
    if (didSaveRecentlyFail()) return 'failed';
    return didSaveRecentlySucceed() ? 'saved' : 'idle';
  }

  /** Looks off when there is nothing to save, but saves all the same. */
  private _button() {
    const { didGraphChange, onTap, s } = this.props;
    return (
      <div
        class={() => ({
          'lmr-btn': true,
          'lmr-btn-green': didGraphChange(),
          'disabled-save-btn': !didGraphChange(),
        })}
        role="button"
        tabindex={() => (didGraphChange() ? 0 : -1)}
        aria-disabled={() => !didGraphChange()}
        onTap={onTap}
      >
        {() => s('account-shell-button-mygraphs-save')}
      </div>
    );
  }
}
