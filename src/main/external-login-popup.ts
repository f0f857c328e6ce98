/** Signing in with the account of another site happens in a window of its own. */
import type { MessageVars } from '#lib/fluent-bundle-sequence';
import { getAppleLoginURL, getGoogleLoginURL, type LoginPageOptions } from '#main/backend';
import type { UserController } from '#main/user_controller';

declare global {
  var userController: UserController | undefined;
}

/** In milliseconds. */
const checkInterval = 1000;

export function listenForLoginRequests(
  userController: UserController,
  s: (key: string, vars?: MessageVars) => string,
): void {
  globalThis.userController = userController;
  userController.observeEvent('googleLogin', (_name, options: LoginPageOptions) =>
    open(getGoogleLoginURL(options), 'account-shell-text-login-window-blocked-google'),
  );
  userController.observeEvent('appleLogin', (_name, options: LoginPageOptions) =>
    open(getAppleLoginURL(options), 'account-shell-text-login-window-blocked-apple'),
  );

  function open(address: string, blockedMessage: string): void {
    const features = 'width=650,height=530,resizable,scrollbars';
    const popup = window.open(address, 'login_window', features);
    if (popup) askWhenClosed(popup);
    else window.alert(s(blockedMessage));
  }

  /** Its closing is all that the window tells this page. */
  function askWhenClosed(popup: Window): void {
    if (popup.closed) userController.askServerIfLoggedIn();
    else setTimeout(() => askWhenClosed(popup), checkInterval);
  }
}
