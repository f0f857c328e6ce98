/** Asks a signed-in user to agree to the storing of their data. It stays until they do. */
import { AccountView } from './account-view';
import { ActionButton } from './form-pieces';
import { Modal } from './modal';
import { SharedAccountModalErrors } from './shared-account-modal-errors';

export class SharedConsentModal extends AccountView {
  /**
   * The start for the times in the log: created at 1000 and accepted at 4500 gives a ts of 3500
   * milliseconds.
   */
  private _creationTime!: number;

  override init() {
    super.init();
    this._creationTime = Date.now();
    this._log('show-consent-modal');
  }

  /**
   * Leaves out showX, so no cross is drawn. Escape and a tap on the background still reach _close,
   * which dispatches close-modal to the controller. The error shown comes from the controller and
   * not from _errors, because accepting does not go through _follow.
   */
  template() {
    const controller = this._controller;
    return (
      <Modal
        i18n={controller}
        title={this._text('shared-title-consent')}
        size="narrow"
        onClose={() => this._close()}
      >
        <div class="lmr-shared-consent-modal-container lmr-shared-account-dialog">
          <p class="lmr-shared-consent-contents">
            {this._text('shared-message-consent-information')}
          </p>
          <p class="lmr-shared-consent-contents">
            {this._text('shared-message-consent-delete-information')}
          </p>
          <div class="lmr-shared-actions">
            <a
              class="lmr-shared-btn-gray-outline lmr-shared-dark-gray-link"
              role="button"
              tabindex="0"
              onTap={({ device }) => {
                // The log entry comes before the dispatch that asks for the settings dialog in
                // place of this one.
                this._log('edit-account', { ts: Date.now() - this._creationTime });
                controller.dispatch({ type: 'show-modal', modal: 'account-settings', device });
              }}
              didMount={(node) => {
                // Someone who opened the dialog by keyboard starts on this link, not on the accept
                // button.
                if (controller.wasModalOpenedWithKeyboard()) node.focus();
              }}
            >
              {this._text('shared-button-go-to-account-settings')}
            </a>
            <ActionButton
              text={this._text('shared-button-accept')}
              color="blue"
              isAvailable={() => !controller.isConsentingToCollection()}
              onTap={() => this._accept()}
            />
          </div>
          <SharedAccountModalErrors
            controller={this.props.controller}
            errors={() =>
              controller.privacyConsentFailed() ? [controller.getSomethingWentWrongText()] : []
            }
          />
        </div>
      </Modal>
    );
  }

  /**
   * Does not wait for the answer: the dialog asks to be closed right after the request is sent. A
   * refusal is told by privacyConsentFailed whenever this dialog is on screen. While a consent is
   * under way the button is unavailable, so a second tap sends nothing.
   */
  private _accept(): void {
    this._log('consent', { ts: Date.now() - this._creationTime });
    this._controller.userController.setPrivacyConsent({ lang: this._lang });
    this._close();
  }

  /**
   * Spreading an undefined more adds nothing, so the entry for showing the dialog holds just its
   * action.
   */
  private _log(action: string, more?: { ts: number }): void {
    this._controller.logJSON('shared-consent-modal', { action, ...more });
  }
}
