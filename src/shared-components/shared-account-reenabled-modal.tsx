/** Tells a user that logging in has kept an account that was to be deleted. */
import { AccountView } from './account-view';
import { ActionButton } from './form-pieces';
import { Modal } from './modal';

export class SharedAccountReenabledModal extends AccountView {
  template() {
    return (
      <Modal
        i18n={this._controller}
        title={this._text('shared-title-account-reactivated')}
        size="narrow"
        showX={true}
        onClose={() => this._close()}
      >
        <div class="lmr-shared-recover-password-dialog lmr-shared-account-dialog">
          <p>{this._text('shared-message-account-reactivated')}</p>
          <ActionButton
            text={this._text('shared-button-continue-to-lumaro')}
            color="blue"
            onTap={() => this._close()}
            focusOnMount={() => this._controller.wasModalOpenedWithKeyboard()}
          />
        </div>
      </Modal>
    );
  }
}
