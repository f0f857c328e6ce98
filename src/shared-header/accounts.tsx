/*
 * Draws the account corner of the header from the state of the user controller. _getState reduces
 * that state to one word, and the template picks the branch for it: a spinner, the account link
 * with its menu, or the links for logging in and signing up. Taps change nothing here directly;
 * they are dispatched to the controller with the device where it matters, and the getters in the
 * markup read the result back on the next update.
 */
import $ from 'jquery';
import type { Controller, ModalName } from '#calculator-shell/controller';
import { Class, SwitchUnion } from '#lmrview';
import type { TapEvent } from '#touchtracking';

/**
 * Both are functions, called again at each reading, so the view follows their current values
 * without being rebuilt.
 */
interface AccountsProps {
  controller: () => Controller;
  disableAccounts: () => boolean;
}

/** Who is signed in, or the ways to do so. */
export class Accounts extends Class<AccountsProps> {
  template() {
    return (
      <div class="lmr-accounts">
        {SwitchUnion(() => this._getState(), {
          leaving: () => (
            <div class="logout-progress-notice">
              <span class="lmr-spinner-dark" />
            </div>
          ),
          user: () => this._accountLink(),
          visitor: () => this._loginLinks(),
        })}
      </div>
    );
  }

  /**
   * The order decides. Disabled accounts win even over a signed-in user, and 'leaving' is reached
   * only while the user still counts as logged in. 'disabled' has no branch in the template, so
   * neither the account link nor the login links are offered.
   */
  private _getState(): 'disabled' | 'leaving' | 'user' | 'visitor' {
    const { controller, disableAccounts } = this.props;
    const { userController } = controller();
    if (disableAccounts()) return 'disabled';
    if (!userController.isLoggedIn()) return 'visitor';
    return userController.isLoggingOut() ? 'leaving' : 'user';
  }

  private _accountLink() {
    const { controller } = this.props;
    // Asks the controller and keeps no flag here, so the link also shows the right state when
    // something else opens or closes the menu.
    const isOpen = () => controller().getOpenMenu() === 'account';
    return (
      <div
        class={() => ({ 'lmr-account-link': true, 'lmr-active': isOpen() })}
        lmr-menu-button="account"
        role="button"
        tabindex="0"
        aria-haspopup="true"
        aria-expanded={isOpen}
        aria-label={() => controller().s('account-shell-label-account-information')}
        onTap={(event) => this._toggleMenu(event)}
      >
        <span class="header-account-name lmr-variable-name">
          {() => controller().userController.getFirstName()}
        </span>
        <i class="lmr-icon-caret-down" aria-hidden="true" />
      </div>
    );
  }

  private _toggleMenu({ device }: TapEvent): void {
    const { controller } = this.props;
    controller().dispatch({ type: 'toggle-menu', payload: 'account' });
    // Focus is moved for keyboard users alone; with a mouse or a finger it stays where the tap
    // left it.
    if (device !== 'keyboard') return;
    // Has to be read after the dispatch, as it then tells the new state. If the menu has just
    // opened, focus goes to the settings entry in it; if it has closed, focus returns to the link.
    const isOpen = controller().getOpenMenu() === 'account';
    $(isOpen ? '.lmr-action-accountsettings' : '.lmr-account-link').trigger('focus');
  }

  private _loginLinks() {
    // Taken off the controller and called bare, so `s` has to work without its `this`.
    const { s } = this.props.controller();
    // The device goes along because the dialogs ask the controller later how they were opened.
    const show = (modal: ModalName, { device }: TapEvent) =>
      this.props.controller().dispatch({ type: 'show-modal', modal, device });
    return (
      <div class="lmr-login">
        <a
          class="lmr-sign-in lmr-action-login"
          role="link"
          tabindex="0"
          onTap={(event) => show('login', event)}
        >
          {() => s('account-shell-button-log-in')}
        </a>
        <span class="lmr-or">{() => s('account-shell-text-or')}</span>
        <a
          class="lmr-create-account lmr-btn lmr-btn-green lmr-action-createaccount"
          role="link"
          tabindex="0"
          onTap={(event) => show('signup', event)}
        >
          {() => s('account-shell-button-sign-up')}
        </a>
      </div>
    );
  }
}
