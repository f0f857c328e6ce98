/** Tells a user that logging in has kept an account that was to be deleted. */
import { AccountView } from './account-view';
import { ActionButton } from './form-pieces';

export class SharedAccountReenabledModal extends AccountView {
  template() {
    return this._dialog(
      'shared-title-account-reactivated',
      'lmr-shared-recover-password-dialog',
      <p>{this._text('shared-message-account-reactivated')}</p>,
      <ActionButton
        text={this._text('shared-button-continue-to-lumaro')}
        color="blue"
        onTap={() => this._close()}
        focusOnMount={() => this._controller.wasModalOpenedWithKeyboard()}
      />,
    );
  }
}
