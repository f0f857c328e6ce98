/** The dialog that sends a link for choosing a new password. */
import { IfElse } from '#lmrview';
import { AccountView } from './account-view';
import { ActionButton, ActionLink, progressIndicator, TextField } from './form-pieces';
import { Modal } from './modal';
import { SharedAccountModalErrors } from './shared-account-modal-errors';

export class SharedRecoverPasswordModal extends AccountView {
  private _email!: string;
  private _errors!: string[];
  private _isSubmitting!: boolean;
  private _wasSent!: boolean;

  override init() {
    this._email = this._controller.userController.getEmail();
    this._errors = [];
    this._isSubmitting = false;
    this._wasSent = false;
  }

  template() {
    return (
      <Modal
        i18n={this._controller}
        title={this._text('shared-title-recover-password')}
        size="narrow"
        showX={true}
        onClose={() => this._close()}
      >
        <div class="lmr-shared-recover-password-dialog lmr-shared-account-dialog">
          <SharedAccountModalErrors
            controller={this.props.controller}
            errors={() => this._errors}
          />
          {IfElse(() => this._wasSent, {
            true: () => this._notice(),
            false: () => this._form(),
          })}
        </div>
      </Modal>
    );
  }

  private _notice() {
    return (
      <p role="alert">
        {this._text('shared-message-check-email-for-password-recovery-link')}{' '}
        <ActionLink
          text={this._text('shared-button-try-again')}
          onTap={({ device }) => {
            this._wasSent = false;
            this._controller.dispatch({ type: 'show-modal', modal: 'recover-password', device });
          }}
        />
      </p>
    );
  }

  private _form() {
    return (
      <form
        class="lmr-shared-email-form-container"
        onSubmit={(event) => {
          event.preventDefault();
          if (!this._isSubmitting) this.submitForm();
        }}
      >
        <p>{this._text('shared-prompt-enter-email-for-password-recovery-link')}</p>
        <TextField
          label={this._text('shared-label-email')}
          name="email"
          type="email"
          value={() => this._email}
          onInput={(text) => {
            this._email = text;
          }}
          focusOnMount={() => this._controller.wasModalOpenedWithKeyboard()}
        />
        {IfElse(() => this._isSubmitting, {
          true: progressIndicator,
          false: () => (
            <ActionButton text={this._text('shared-button-recover-password')} color="blue" />
          ),
        })}
      </form>
    );
  }

  submitForm(): void {
    this._errors = [];
    this._isSubmitting = true;
    this._redraw();
    this._controller.userController
      .recoverPassword({ email: this._email, lang: this._lang })
      .done(() => {
        this._wasSent = true;
      })
      .fail((failed) => {
        this._errors = this._controller.parseJSONErrors(failed);
      })
      .always(() => {
        this._isSubmitting = false;
        this._redraw();
      });
  }
}
