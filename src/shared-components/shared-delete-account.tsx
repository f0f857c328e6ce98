/** Makes sure that the user wants to delete the account, and has the link for it mailed. */
import { site } from '#settings';
import { Localize } from '#shared/lmrviews/localize';
import { AccountView, type AccountViewProps } from './account-view';
import { ActionButton, ActionLink } from './form-pieces';

/**
 * The parent decides what is on screen: this view reports a cancel or a sent mail through the two
 * callbacks and does not change its own display. SharedProfileInfo returns to the profile for the
 * first and starts the delayed logout for the second.
 */
interface DeleteAccountProps extends AccountViewProps {
  hideForm: () => void;
  /** The mail was sent. */
  submitForm: () => void;
}

export class SharedDeleteAccount extends AccountView<DeleteAccountProps> {
  template() {
    return (
      <div class="lmr-shared-delete-account lmr-shared-account-settings-section">
        <h2 class="lmr-shared-left-align-title">{this._text('shared-title-delete-account')}</h2>
        <div>
          <Localize i18n={this._controller} key="shared-message-delete-account-notice">
            When you delete your account, <b>we will retain your data for 30 days.</b> You can
            reactivate your account at any time during those 30 days by logging back in. If there's
            something about Lumaro we can improve, please{' '}
            <a class="lmr-shared-blue-link" href={`mailto:${site.supportMail}`}>
              let us know.
            </a>
          </Localize>
        </div>
        <p>{this._textWithAddress('shared-message-delete-account-will-send-email', 'email')}</p>
        <form onSubmit={(event) => this._submit(event)}>
          {this._errorList()}
          <div class="lmr-shared-actions">
            <ActionLink
              class="lmr-shared-btn-gray-outline lmr-shared-dark-gray-link"
              text={this._text('shared-button-cancel')}
              onTap={() => {
                // Logged before hideForm, because that callback makes the parent swap this view
                // for the profile.
                this._log('cancel-delete-account');
                this.props.hideForm();
              }}
            />
            <ActionButton
              text={this._text('shared-button-send-delete-account-email')}
              color="red"
            />
          </div>
        </form>
      </div>
    );
  }

  private _submit(event: Event): void {
    // Without this the browser would submit the form itself and load the page anew, dropping the
    // dialog and the request.
    event.preventDefault();
    this._log('send-delete-account-email');
    // submitForm is handed over uncalled, to run once the request has succeeded. The request
    // carries just the language for the mail, no address or password.
    this._follow(
      this._controller.userController.initiateAccountDeletion({ lang: this._lang }),
      this.props.submitForm,
      () => this._describeUnknown(),
    );
  }

  /**
   * Both actions of this view go under one event name, so a cancel and a sent mail differ in
   * `action` alone.
   */
  private _log(action: string): void {
    this._controller.logJSON('shared-delete-account', { action });
  }
}
