/** The dialog in which a user logs in, here or with the account of another site. */
import { Localize } from '#shared/lmrviews/localize';
import { AccountView } from './account-view';
import { ExternalLoginButtons } from './external-login-buttons';
import { ActionLink } from './form-pieces';
import { SharedCookieNotice } from './shared-cookie-notice';

export class SharedLoginModal extends AccountView {
  template() {
    const controller = this._controller;
    // The children come in reading order. The external logins are spread in, so with no sign-in
    // site the empty array adds nothing, and the dividing line, which would then divide nothing,
    // is left out with the buttons.
    return this._dialog(
      'shared-title-login',
      'lmr-shared-login-dialog',
      <div class="lmr-shared-account-prompt">
        <Localize i18n={controller} key="shared-prompt-new-to-lumaro-sign-up-here">
          New to Lumaro?{' '}
          <a class="lmr-shared-blue-link" role="link" tabindex="0" onTap={this._leadTo('signup')}>
            Sign up
          </a>
          .
        </Localize>
      </div>,
      ...(controller.getSignInSites().length > 0 ? this._externalLogins() : []),
      this._errorList(),
      this._form(),
      <SharedCookieNotice i18n={controller} />,
    );
  }

  private _externalLogins() {
    return [
      <ExternalLoginButtons
        controller={this.props.controller}
        fromUI="login"
        getText={(site) => this._controller.s(`shared-button-login-with-${site}`)}
      />,
      <div class="lmr-shared-dividing-line">
        <span>{this._text('shared-message-or-login-with-lumaro')}</span>
      </div>,
    ];
  }

  private _form() {
    return (
      <form
        class="lmr-shared-action-submit"
        onSubmit={(event) => {
          // Keeps the browser from sending the form and loading the page anew; the login goes
          // through submitForm instead.
          event.preventDefault();
          this.submitForm();
        }}
      >
        {this._field('email', 'shared-label-email', 'email', () =>
          this._controller.wasModalOpenedWithKeyboard(),
        )}
        {this._field('password', 'shared-label-password', 'current-password')}
        <ActionLink
          class="lmr-shared-action-password lmr-shared-blue-link"
          text={this._text('shared-prompt-forgot-your-password')}
          onTap={this._leadTo('recover-password')}
        />
        {this._submitButton('shared-button-login-capitalized', () => this.submitEnabled())}
      </form>
    );
  }

  /**
   * Undefined and '' both count as missing. Nothing is trimmed, so a password of spaces is passed
   * on as typed.
   */
  submitEnabled(): boolean {
    return Boolean(this._texts.email && this._texts.password);
  }

  /** Logging in keeps an account that waits to be deleted, which the user is told afterwards. */
  submitForm(): void {
    // Checked here as well as at the button, so that no caller can send empty fields or start a
    // second login while one runs.
    if (!this.submitEnabled() || this._isSubmitting) return;
    const { userController, dispatch } = this._controller;
    // Taken once, so that the check and the login that follows use the same address and password
    // even if the fields are edited in between.
    const { email, password } = this._texts;
    const lang = this._lang;
    let wasPendingDeletion = false;
    // Runs after a successful login and reads wasPendingDeletion only then, when the earlier check
    // has settled it.
    const finish = () => {
      // The question for consent may have taken the place of this dialog.
      if (!this._isMounted) return;
      if (!wasPendingDeletion) this._close();
      else dispatch({ type: 'show-modal', modal: 'account-reenabled', device: 'mouse' });
    };
    // Called here and not left to _follow, which comes into play only after the first request has
    // been answered; the guard above has to hold during that first request too.
    this._startSubmitting();
    // Has to come before the login: since logging in keeps the account, the question could no
    // longer be answered afterwards.
    userController
      .checkPendingDeletion({ email, lang })
      .done(({ pendingDeletion }) => {
        // Attached before the `always` handler and so run before it, which means the flag is set
        // by the time the login starts.
        wasPendingDeletion = pendingDeletion;
      })
      .always(() => {
        // Runs after a failed check too: the flag then stays false and the login goes on, ending
        // with a plain close. If the dialog went away during the check, no login is sent.
        if (!this._isMounted) return;
        this._follow(userController.lumaroLogin({ email, password, lang }), finish);
      });
  }
}
