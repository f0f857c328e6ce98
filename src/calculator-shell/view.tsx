/** The bar above the calculator. */
import '#shared-header/header-bar.css';
import './calculator-shell.css';
import '#styles/spinner.css';
import $ from 'jquery';
import { LumaroSVGLogo } from '#frontpage/lumaro-svg-logo';
import * as I18n from '#lib/i18n';
import { Class, If } from '#lmrview';
import { site } from '#settings';
import { Accounts } from '#shared-header/accounts';
import { Hamburger } from '#shared-header/hamburger';
import { HeaderToast } from '#shared-header/header-toast';
import type { TapEvent } from '#touchtracking';
import type { Controller } from './controller';
import { GraphTitle } from './graph-title';
import { HeaderIcon } from './header-icon';

/** What gets the focus when a key opens the menu. */
const firstControls = {
  // There is nothing to use until the server has the graph.
  share: '',
  help: '.lmr-feature[href*="tour=sliders"]',
  language: '.lmr-language-option.lmr-selected',
};
/**
 * Follows the keys above, so an icon for a new menu does not compile until it has an entry there.
 */
type MenuIcon = keyof typeof firstControls;

/**
 * The bar dispatches what its icons ask for and draws none of the four menus itself: ViewWrapper
 * does that beside it, from getOpenMenu().
 */
export class HeaderBar extends Class<{ controller: () => Controller }> {
  template() {
    const { controller } = this.props;
    const { s } = controller();
    // Worked out once when the template runs, not inside a function as the If conditions are, so
    // the account buttons and the site notice rest on the same answer.
    const areAccountsOff =
      controller().getPreviewParams() !== null || controller().isInMaintenanceMode();
    return (
      <div class="lmr-header">
        <div class="lmr-header-desktop">
          <div class="align-left-container">
            <Hamburger controller={controller} tooltip={true} />
            <GraphTitle controller={controller} />
          </div>
          <div class="align-center-container">
            <a class="lmr-home-link" href="/" target="_blank" aria-label="Home" rel="noopener">
              <LumaroSVGLogo />
            </a>
          </div>
          <div class="lmr-notices" didMount={keepClear}>
            <HeaderToast controller={controller} />
            <If predicate={() => controller().userController.didLogoutFail()}>
              {() => (
                <div class="lmr-toast-container">
                  <div class="lmr-toast" role="alert">
                    {() => s('account-shell-error-logging-out')}
                  </div>
                </div>
              )}
            </If>
            {areAccountsOff ? this._siteNotice() : ''}
          </div>
          <div class="align-right-container">
            <Accounts controller={controller} disableAccounts={areAccountsOff} />
            <If predicate={() => controller().isArtContestEnabled()}>
              {() => (
                <HeaderIcon
                  controller={controller}
                  name="contest"
                  label={() => I18n.s('account-shell-label-math-art-contest')}
                  tooltip={() => s('account-shell-label-math-art-contest')}
                  icon="lmr-icon-trophy"
                  onTap={({ device }) =>
                    controller().dispatch({
                      type: 'show-modal',
                      modal: 'contest-submission',
                      device,
                    })
                  }
                />
              )}
            </If>
            {this._menuIcon('share', 'lmr-icon-share', 'share-graph')}
            {this._menuIcon('help', 'lmr-icon-question-sign')}
            {this._menuIcon('language', 'lmr-icon-world')}
          </div>
        </div>
      </div>
    );
  }

  /**
   * The name picks the label, the menu and the entry in firstControls, while the tooltip may
   * differ. The share icon has the label key account-shell-label-share but the tooltip key
   * account-shell-label-share-graph.
   */
  private _menuIcon(name: MenuIcon, icon: string, tooltip: string = name) {
    const { controller } = this.props;
    return (
      <HeaderIcon
        controller={controller}
        name={name}
        label={() => I18n.s(`account-shell-label-${name}`)}
        tooltip={() => controller().s(`account-shell-label-${tooltip}`)}
        icon={icon}
        onTap={(event) => this._toggleMenu(name, event)}
      />
    );
  }

  /**
   * For a pointer the dispatch is all. A key also moves the focus: into the menu if it has just
   * opened, back to the icon if it has just closed. For help the target is the link whose href
   * TourLink builds as /calculator?tour=sliders, so a change to that address must be made in
   * firstControls too.
   */
  private _toggleMenu(name: MenuIcon, { device }: TapEvent): void {
    const { controller } = this.props;
    controller().dispatch({ type: 'toggle-menu', payload: name });
    if (device !== 'keyboard') return;
    // Asked after the dispatch, because the same action opens or closes and the new state tells
    // which. The menu must be in the page by now, or the selector finds nothing.
    const isOpen = controller().getOpenMenu() === name;
    $(isOpen ? firstControls[name] : `.lmr-action-${name}`).trigger('focus');
  }

  /**
   * Called only when there is a preview or maintenance, so outside maintenance the preview is not
   * null and the assertions below hold. When both are on, maintenance decides the text, the
   * address and the words of the link alike.
   */
  private _siteNotice() {
    const { s } = this.props.controller();
    const preview = this.props.controller().getPreviewParams();
    const isInMaintenance = this.props.controller().isInMaintenanceMode();
    return (
      <div class="lmr-toast-container">
        <div class="lmr-toast lmr-maintenance-toast">
          <span class="lmr-msg">
            {() => (isInMaintenance ? s('account-shell-text-maintenance-mode') : preview!.message)}
          </span>
          <a
            class="undo"
            target="_blank"
            href={isInMaintenance ? site.maintenanceHelp : preview!.url}
            rel="noopener"
          >
            {() => s(`account-shell-link-${isInMaintenance ? 'learn-more' : 'share-thoughts'}`)}
          </a>
        </div>
      </div>
    );
  }
}

/** The notices of the calculator begin below those of the page, however long these are. */
function keepClear(notices: HTMLElement): void {
  // On the root element the custom property is inherited by the whole page, so styles outside the
  // header can read it.
  const { style } = document.documentElement;
  // The observer reports once on starting and again when the height changes, as when a notice
  // comes or wraps; a height of 40 sets '40px'.
  new ResizeObserver(() => {
    style.setProperty('--lmr-notices-end', `${notices.offsetHeight}px`);
  }).observe(notices);
}
