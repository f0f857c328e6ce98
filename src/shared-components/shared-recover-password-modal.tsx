/** The dialog that sends a link for choosing a new password. */
import { IfElse } from '#lmrview';
import { AccountView } from './account-view';
import { ActionLink } from './form-pieces';

export class SharedRecoverPasswordModal extends AccountView {
  /**
   * Chooses between the form and the notice: set when the request succeeds, and reset by "try
   * again".
   */
  private _wasSent!: boolean;

  override init() {
    super.init();
    // Fills in the address that the user controller knows, so that it need not be typed again. It
    // has to follow super.init(), which prepares the state of the base class.
    this._texts.email = this._controller.userController.getEmail();
    this._wasSent = false;
  }

  template() {
    return this._dialog(
      'shared-title-recover-password',
      'lmr-shared-recover-password-dialog',
      this._errorList(),
      IfElse(() => this._wasSent, {
        true: () => this._notice(),
        false: () => this._form(),
      }),
    );
  }

  private _notice() {
    return (
      <p role="alert">
        {this._text('shared-message-check-email-for-password-recovery-link')}{' '}
        <ActionLink
          text={this._text('shared-button-try-again')}
          onTap={(event) => {
            // The dialog asked for next is this same one, so the flag has to be cleared first; if
            // the view is kept, it would otherwise go on showing the notice. _leadTo returns a
            // handler, which is called at once with the tap.
            this._wasSent = false;
            this._leadTo('recover-password')(event);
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
          // The check for a running request stands here and not in submitForm, so another caller
          // of submitForm has to make it as well.
          if (!this._isSubmitting) this.submitForm();
        }}
      >
        <p>{this._text('shared-prompt-enter-email-for-password-recovery-link')}</p>
        {this._field('email', 'shared-label-email', 'email', () =>
          this._controller.wasModalOpenedWithKeyboard(),
        )}
        {this._submitButton('shared-button-recover-password')}
      </form>
    );
  }

  submitForm(): void {
    const { email } = this._texts;
    this._follow(
      this._controller.userController.recoverPassword({ email, lang: this._lang }),
      () => {
        this._wasSent = true;
      },
    );
  }
}
