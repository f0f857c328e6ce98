/** Has a link mailed with which the user chooses a new password. */
import { SwitchUnion } from '#lmrview';
import { AccountView } from './account-view';
import { ActionButton, DoneNotice } from './form-pieces';
import { SharedAccountModalErrors } from './shared-account-modal-errors';

/** In milliseconds. */
const noticeTime = 5000;
const blankTime = 200;

export class SharedChangePassword extends AccountView {
  private _state!: 'form' | 'sent' | 'blank';
  private _errors!: string[];

  override init() {
    this._state = 'form';
    this._errors = [];
  }

  template() {
    const withAddress = (key: string) =>
      this._text(key, () => ({ emailAddress: this._controller.userController.getEmail() }));
    return (
      <div class="lmr-shared-change-password lmr-shared-account-settings-section">
        {SwitchUnion(() => this._state, {
          form: () => (
            <div>
              <p>{withAddress('shared-message-change-password-email-sent')}</p>
              <SharedAccountModalErrors
                controller={this.props.controller}
                errors={() => this._errors}
              />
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
              details={withAddress('shared-message-check-email-for-password-link')}
            />
          ),
        })}
      </div>
    );
  }

  private _show(state: typeof this._state, errors: string[] = []): void {
    this._state = state;
    this._errors = errors;
    this._redraw();
  }

  private _send(): void {
    const { userController } = this._controller;
    userController
      .recoverPassword({ email: userController.getEmail(), lang: this._lang })
      .done(() => {
        this._show('sent');
        setTimeout(() => this._show('blank'), noticeTime);
        setTimeout(() => this._show('form'), noticeTime + blankTime);
      })
      .fail(() => this._show('form', [this._controller.getSomethingWentWrongText()]));
  }
}
