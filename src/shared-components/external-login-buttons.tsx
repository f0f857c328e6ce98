/*
 * Draws one button for each sign-in site that the controller lists and starts the login of the
 * site whose button is tapped. The Google button first depends on a global flag and may give way
 * to a message. A tap reads the options from the props, closes the open dialog and then passes the
 * options to the login method of userController.
 */
import { Class, IfElse } from '#lmrview';
import type { SignInSite } from '#main/load_data';
import type { AccountViewProps } from './account-view';
import { ActionButton } from './form-pieces';

declare global {
  /** Set by the page where Google cannot be reached. */
  var googleAuthConnectionFailed: boolean | undefined;
}

interface ExternalLoginProps extends AccountViewProps {
  fromUI: () => 'create' | 'login';
  teacher?: () => boolean;
  isAvailable?: () => boolean;
  getText: (site: SignInSite) => string;
}

/** Signs in with the account of another site, in a window of its own. */
export class ExternalLoginButtons extends Class<ExternalLoginProps> {
  template() {
    const buttons = { google: () => this._googleButton(), apple: () => this._button('apple') };
    const sites = this.props.controller().getSignInSites();
    return <div class="lmr-shared-external-logins">{sites.map((site) => buttons[site]())}</div>;
  }

  private _googleButton() {
    const unavailable = 'shared-message-google-login-not-available';
    // Only a flag that is exactly true brings the message. While the page has left it undefined,
    // the button shows.
    return IfElse(() => globalThis.googleAuthConnectionFailed === true, {
      true: () => (
        <div class="lmr-shared-google-auth-unavailable">
          {() => this.props.controller().s(unavailable)}
        </div>
      ),
      false: () => this._button('google'),
    });
  }

  private _button(site: SignInSite) {
    const { getText, isAvailable } = this.props;
    return (
      <ActionButton
        class={`lmr-shared-${site}-login`}
        color="gray-outline"
        icon={`lmr-icon-${site}`}
        text={() => getText(site)}
        isAvailable={isAvailable}
        onTap={() => this._login(site)}
      />
    );
  }

  private _login(site: SignInSite): void {
    const { controller, fromUI, teacher } = this.props;
    const { dispatch, userController } = controller();
    // Without the teacher prop the spread adds no key, so the login gets { fromUI: 'login' } and
    // not a teacher that is undefined.
    const options = { fromUI: fromUI(), ...(teacher && { teacher: teacher() }) };
    dispatch({ type: 'close-modal' });
    if (site === 'google') userController.googleLogin(options);
    else userController.appleLogin(options);
  }
}
