/** The dialog behind the mailed link: a new address, confirmed with the password. */
import { AccountView } from './account-view';
import { ActionButton } from './form-pieces';

const conflict = 409;

export class SharedChangeEmailModal extends AccountView {
  template() {
    return this._dialog(
      'shared-title-change-email-address',
      'lmr-shared-change-email',
      <p>{this._text('shared-message-set-new-email-address')}</p>,
      <form
        method="post"
        class="lmr-shared-email-form-container"
        onSubmit={(event) => this._submit(event)}
      >
        {this._field('newEmail', 'shared-label-new-email-address', 'email', () =>
          this._controller.wasModalOpenedWithKeyboard(),
        )}
        {this._field('password', 'shared-label-password', 'current-password')}
        {this._errorList()}
        <ActionButton
          text={this._text('shared-button-change-email-and-password')}
          color="blue"
          isAvailable={() => this._isComplete()}
        />
      </form>,
    );
  }

  private _isComplete(): boolean {
    return Boolean(this._texts.newEmail && this._texts.password);
  }

  private _submit(event: Event): void {
    event.preventDefault();
    if (!this._isComplete()) return;
    const { userController, parseJSONErrors } = this._controller;
    const { newEmail, password } = this._texts;
    const changeToken = userController.getEmailChangeToken() ?? '';
    this._follow(
      userController.setEmail({ changeToken, password, newEmail, lang: this._lang }),
      () => {
        this._close();
        // The token has done its work and must not stay in the address.
        window.history.replaceState(window.history.state, '', window.location.pathname);
      },
      (failed) =>
        failed.status === conflict
          ? ['Sorry, someone has already registered with this email address.']
          : parseJSONErrors(failed),
    );
  }
}
