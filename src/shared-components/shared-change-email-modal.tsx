/** The dialog behind the mailed link: a new address, confirmed with the password. */
import { AccountView } from './account-view';
import { ActionButton, TextField } from './form-pieces';
import { Modal } from './modal';
import { SharedAccountModalErrors } from './shared-account-modal-errors';

const conflict = 409;

export class SharedChangeEmailModal extends AccountView {
  private _newEmail!: string;
  private _password!: string;
  private _errors!: string[];

  override init() {
    this._newEmail = '';
    this._password = '';
    this._errors = [];
  }

  template() {
    return (
      <Modal
        i18n={this._controller}
        title={this._text('shared-title-change-email-address')}
        size="narrow"
        showX={true}
        onClose={() => this._close()}
      >
        <div class="lmr-shared-change-email lmr-shared-account-dialog">
          <p>{this._text('shared-message-set-new-email-address')}</p>
          <form
            method="post"
            class="lmr-shared-email-form-container"
            onSubmit={(event) => this._submit(event)}
          >
            <TextField
              label={this._text('shared-label-new-email-address')}
              name="newEmail"
              type="email"
              value={() => this._newEmail}
              onInput={(text) => {
                this._newEmail = text;
                this._redraw();
              }}
              focusOnMount={() => this._controller.wasModalOpenedWithKeyboard()}
            />
            <TextField
              label={this._text('shared-label-password')}
              name="password"
              type="password"
              autocomplete="current-password"
              value={() => this._password}
              onInput={(text) => {
                this._password = text;
                this._redraw();
              }}
            />
            <SharedAccountModalErrors
              controller={this.props.controller}
              errors={() => this._errors}
            />
            <ActionButton
              text={this._text('shared-button-change-email-and-password')}
              color="blue"
              isAvailable={() => this._isComplete()}
            />
          </form>
        </div>
      </Modal>
    );
  }

  private _isComplete(): boolean {
    return this._newEmail !== '' && this._password !== '';
  }

  private _submit(event: Event): void {
    event.preventDefault();
    if (!this._isComplete()) return;
    const { userController } = this._controller;
    userController
      .setEmail({
        changeToken: userController.getEmailChangeToken() ?? '',
        password: this._password,
        newEmail: this._newEmail,
        lang: this._lang,
      })
      .done(() => {
        this._close();
        // The token has done its work and must not stay in the address.
        window.history.replaceState(window.history.state, '', window.location.pathname);
      })
      .fail((failed) => {
        this._errors =
          failed.status === conflict
            ? ['Sorry, someone has already registered with this email address.']
            : this._controller.parseJSONErrors(failed);
        this._redraw();
      });
  }
}
