/** The user's address, and the mailing of the link that changes it. */
import { SwitchUnion } from '#lmrview';
import { AccountView } from './account-view';
import { ActionButton, ActionLink, DoneNotice } from './form-pieces';

/** In milliseconds. */
const noticeTime = 5000;

export class SharedEmailSettings extends AccountView {
  /**
   * Goes from 'address' to 'confirm' when a change is asked for, to 'sent' when the request
   * succeeds, and back to 'address' after noticeTime. Cancelling leads from 'confirm' straight
   * back to 'address'.
   */
  private _state!: 'address' | 'confirm' | 'sent';

  override init() {
    super.init();
    this._state = 'address';
  }

  template() {
    return (
      <div class="lmr-shared-email-field-container lmr-shared-setting">
        {SwitchUnion(() => this._state, {
          address: () => (
            <div>
              <div class="lmr-shared-setting-title" role="heading" aria-level="1">
                {this._text('shared-title-email-settings')}
              </div>
              <p>{() => this._controller.userController.getEmail()}</p>
              <ActionLink
                text={this._text('shared-button-change-email-address')}
                onTap={() => this._show('confirm')}
              />
            </div>
          ),
          // The mail goes out from this step and not from the first tap, so the user first reads
          // what will be sent. The button is unavailable while a request runs, which keeps a
          // second tap from sending another mail.
          confirm: () => (
            <div>
              <p>{this._textWithAddress('shared-message-email-settings-will-send-email')}</p>
              {this._errorList()}
              <div class="lmr-shared-actions">
                <ActionLink
                  class="lmr-shared-btn-gray-outline lmr-shared-dark-gray-link"
                  text={this._text('shared-button-cancel')}
                  onTap={() => this._show('address')}
                />
                <ActionButton
                  text={this._text('shared-button-send-email')}
                  color="blue"
                  isAvailable={() => !this._isSubmitting}
                  onTap={() => this._send()}
                />
              </div>
            </div>
          ),
          sent: () => (
            <DoneNotice
              text={this._text('shared-message-email-sent')}
              details={this._textWithAddress('shared-message-check-email-for-link')}
            />
          ),
        })}
      </div>
    );
  }

  /**
   * The one place where the state changes after init, so that the errors and the redraw go with
   * it.
   */
  private _show(state: typeof this._state): void {
    this._state = state;
    // Drops the message of a failed attempt; otherwise it would still stand there when 'confirm'
    // is opened again.
    this._errors = [];
    this._redraw();
  }

  private _send(): void {
    this._follow(
      this._controller.userController.initiateEmailChange({ lang: this._lang }),
      () => {
        this._show('sent');
        // The 'sent' branch offers no control to leave it, so this timer is what brings the
        // address back, 5000 ms after the success.
        setTimeout(() => this._show('address'), noticeTime);
      },
      () => this._describeUnknown(),
    );
  }
}
