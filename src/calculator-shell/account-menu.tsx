/*
 * Shows the visitor's name and email, with links to the account settings and for signing out, as
 * long as the controller reports a login. The component keeps no state of its own: it asks the
 * controller through functions, and taps leave as dispatched actions or as a call to the user
 * controller.
 */
import { Class, If } from '#lmrview';
import type { Controller } from './controller';
import { Menu } from './menu';

/** Who is signed in, and the ways to the settings and out. */
export class AccountMenu extends Class<{ controller: () => Controller }> {
  template() {
    const { controller } = this.props;
    return (
      <div>
        <If predicate={() => controller().isLoggedIn()}>{() => this._menu()}</If>
      </div>
    );
  }

  private _menu() {
    const { controller } = this.props;
    // These are taken once per build of the menu, while name and email are passed on as functions
    // that ask userController when called.
    const { s, userController, dispatch } = controller();
    return (
      <Menu
        controller={controller}
        type="account"
        label={() => s('account-shell-label-account-information')}
      >
        <div class="lmr-popover-content">
          <div class="user-info">
            <div class="account-name">{() => userController.getFullName()}</div>
            <div class="account-email">{() => userController.getEmail()}</div>
            <a
              class="lmr-resource-link lmr-action-accountsettings"
              role="link"
              tabindex="0"
              onTap={({ device }) =>
                dispatch({ type: 'show-modal', modal: 'account-settings', device })
              }
            >
              {() => s('account-shell-link-account-settings')}
            </a>
          </div>
          <a
            class="lmr-resource-link lmr-action-logout"
            role="link"
            tabindex="0"
            onTap={() => {
              // The menu is closed before the logout, after which the predicate in template() can
              // take it away altogether.
              dispatch({ type: 'toggle-menu', payload: 'none' });
              userController.logout();
            }}
          >
            {() => s('account-shell-link-sign-out')}
          </a>
        </div>
      </Menu>
    );
  }
}
