/** Has a link mailed with which the user chooses a new password. */
import { SwitchUnion } from '#lmrview';
import { AccountView } from './account-view';
import { ActionButton, DoneNotice } from './form-pieces';

/** In milliseconds. */
const noticeTime = 5000;
/**
 * How long the section stays empty between the notice and the returning form.
 */
const blankTime = 200;

export class SharedChangePassword extends AccountView {
  /**
   * Runs from form to sent to blank and back to form. There is no branch for blank in the
   * template.
   */
  private _state!: 'form' | 'sent' | 'blank';

  override init() {
    super.init();
    this._state = 'form';
  }

  template() {
    return (
      <div class="lmr-shared-change-password lmr-shared-account-settings-section">
        {SwitchUnion(() => this._state, {
          form: () => (
            <div>
              <p>{this._textWithAddress('shared-message-change-password-email-sent')}</p>
              {this._errorList()}
              <ActionButton
                text={this._text('shared-button-send-email')}
                color="blue"
                onTap={() => this._send()}
              />
            </div>
          ),
          sent: () => (
            <DoneNotice
              text={this._text('shared-message-email-sent')}
              details={this._textWithAddress('shared-message-check-email-for-password-link')}
            />
          ),
        })}
      </div>
    );
  }

  private _show(state: typeof this._state): void {
    this._state = state;
    this._redraw();
  }

  /**
   * A failure leaves the state at form, the one branch that holds the error list, so the general
   * message is visible next to the button for another try.
   */
  private _send(): void {
    const { userController } = this._controller;
    this._follow(
      userController.recoverPassword({ email: userController.getEmail(), lang: this._lang }),
      () => {
        this._show('sent');
        // Both timers start now, which is why the second adds the two times: the notice goes at
        // 5000 ms and the form returns at 5200 ms. They are not cancelled when the dialog closes.
        // By then _show merely sets the field, as _redraw skips an unmounted view.
        setTimeout(() => this._show('blank'), noticeTime);
        setTimeout(() => this._show('form'), noticeTime + blankTime);
      },
      () => this._describeUnknown(),
    );
  }
}
