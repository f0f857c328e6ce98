/*
 * Draws a dialog inside the common Modal frame, with a text about the browser and two ways on: a
 * link to Chrome for Android, whose address comes from the site settings, and a button that
 * dispatches 'close-modal' to dismiss the warning.
 */
import { Class } from '#lmrview';
import { site } from '#settings';
import type { Controller } from './controller';
import { Modal } from './modal';

/** Advises another browser, and lets the user go on. */
export class UnsupportedBrowserDialog extends Class<{ controller: () => Controller }> {
  template() {
    const { controller } = this.props;
    // Modal gets the function, while this view needs what it returns. Both s and dispatch are
    // called on their own, so they must work without the controller as their receiver.
    const { s, dispatch } = controller();
    return (
      <Modal controller={controller}>
        <div id="unsupported-browser">
          <div id="unsupported-browser-title">
            {() => s('account-shell-heading-unsupported-browser')}
          </div>
          <div class="lmr-unsupported-browser-text">
            {() => s('account-shell-text-unsupported-browser-android')}
            <br />
            <br />
            <a href={site.chromeForAndroid}>
              {() => s('account-shell-link-download-chrome')}
              <br />
              <br />
            </a>
            <div class="lmr-unsupported-browser-actions">
              <a
                class="lmr-btn lmr-action-hide lmr-do-not-blur"
                role="link"
                tabindex="0"
                onTap={() => dispatch({ type: 'close-modal' })}
              >
                {() => s('account-shell-button-hide-browser-warning')}
              </a>
            </div>
          </div>
        </div>
      </Modal>
    );
  }
}
