/** The dialog in which a user logs in, here or with the account of another site. */
import { IfElse } from '#lmrview';
import { Localize } from '#shared/lmrviews/localize';
import type { TapEvent } from '#touchtracking';
import { AccountView } from './account-view';
import { ExternalLoginButtons } from './external-login-buttons';
import { ActionButton, ActionLink, progressIndicator, TextField } from './form-pieces';
import { Modal } from './modal';
import { SharedAccountModalErrors } from './shared-account-modal-errors';
import { SharedCookieNotice } from './shared-cookie-notice';

export class SharedLoginModal extends AccountView {
  private _email!: string;
  private _password!: string;
  private _isSubmitting!: boolean;
  private _errors!: string[];

  override init() {
    this._email = '';
    this._password = '';
    this._isSubmitting = false;
    this._errors = [this._controller.getModalStartingError()].filter(Boolean);
  }

  template() {
    const controller = this._controller;
    const showSignup = ({ device }: TapEvent) =>
      controller.dispatch({ type: 'show-modal', modal: 'signup', device });
    return (
      <Modal
        i18n={controller}
        title={this._text('shared-title-login')}
        size="narrow"
        showX={true}
        onClose={() => this._close()}
      >
        <div class="lmr-shared-login-dialog lmr-shared-account-dialog">
          <div class="lmr-shared-account-prompt">
            <Localize i18n={controller} key="shared-prompt-new-to-lumaro-sign-up-here">
              New to Lumaro?{' '}
              <a class="lmr-shared-blue-link" role="link" tabindex="0" onTap={showSignup}>
                Sign up
              </a>
              .
            </Localize>
          </div>
          <ExternalLoginButtons
            controller={this.props.controller}
            fromUI="login"
            getText={(site) => controller.s(`shared-button-login-with-${site}`)}
          />
          <div class="lmr-shared-dividing-line">
            <span>{this._text('shared-message-or-login-with-lumaro')}</span>
          </div>
          <SharedAccountModalErrors
            controller={this.props.controller}
            errors={() => this._errors}
          />
          {this._form()}
          <SharedCookieNotice i18n={controller} />
        </div>
      </Modal>
    );
  }

  private _form() {
    const controller = this._controller;
    return (
      <form
        class="lmr-shared-action-submit"
        onSubmit={(event) => {
          event.preventDefault();
          this.submitForm();
        }}
      >
        <TextField
          label={this._text('shared-label-email')}
          name="email"
          type="email"
          value={() => this._email}
          onInput={(text) => {
            this._email = text;
            this._redraw();
          }}
          focusOnMount={() => controller.wasModalOpenedWithKeyboard()}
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
        <ActionLink
          class="lmr-shared-action-password lmr-shared-blue-link"
          text={this._text('shared-prompt-forgot-your-password')}
          onTap={({ device }) =>
            controller.dispatch({ type: 'show-modal', modal: 'recover-password', device })
          }
        />
        {IfElse(() => this._isSubmitting, {
          true: progressIndicator,
          false: () => (
            <ActionButton
              text={this._text('shared-button-login-capitalized')}
              color="blue"
              isAvailable={() => this.submitEnabled()}
            />
          ),
        })}
      </form>
    );
  }

  submitEnabled(): boolean {
    return this._email !== '' && this._password !== '';
  }

  /** Logging in keeps an account that waits to be deleted, which the user is told afterwards. */
  submitForm(): void {
    if (!this.submitEnabled() || this._isSubmitting) return;
    const { userController } = this._controller;
    const email = this._email;
    let wasPendingDeletion = false;
    this._isSubmitting = true;
    this._errors = [];
    this._redraw();
    userController
      .checkPendingDeletion({ email, lang: this._lang })
      .done(({ pendingDeletion }) => {
        wasPendingDeletion = pendingDeletion;
      })
      .always(() => {
        if (this._isMounted) this._login(email, () => wasPendingDeletion);
      });
  }

  private _login(email: string, wasPendingDeletion: () => boolean): void {
    const { userController, dispatch } = this._controller;
    userController
      .lumaroLogin({ email, password: this._password, lang: this._lang })
      .done(() => {
        // The question for consent may have taken the place of this dialog.
        if (!this._isMounted) return;
        if (!wasPendingDeletion()) this._close();
        else dispatch({ type: 'show-modal', modal: 'account-reenabled', device: 'mouse' });
      })
      .fail((failed) => {
        this._errors = this._controller.parseJSONErrors(failed);
      })
      .always(() => {
        this._isSubmitting = false;
        if (this._isMounted) dispatch({ type: 'render' });
      });
  }
}
