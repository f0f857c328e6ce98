/** The wrench at the end of the control bar, from which the settings menu hangs. */
import { KeypadControlButton } from '#keypad/control-btn';
import { If } from '#lmrview';
import { LMRViewBasic } from '../lmrview-basic';
import { SettingsMenu } from '../settings-menu';

export default class SettingsControlButton extends LMRViewBasic {
  /**
   * Empty until the button has mounted; the exclamation mark only tells the type checker that it
   * is set outside the constructor.
   */
  private _button!: HTMLElement;

  template() {
    const { controller, dispatch, s } = this;
    // The menu sits beside the button in the same container and exists only while the controller
    // says it is open. It gets a function that reads the button, so the element is looked up when
    // asked for.
    return (
      <div class="lmr-basic-settings-container">
        <KeypadControlButton
          command="settings"
          ariaLabel={() => s('basic-calculator-narration-controlbar-settings')}
          ariaPopup={true}
          selected={() => controller.isSettingsMenuOpen()}
          onTap={() => dispatch({ type: 'toggle-settings-menu' })}
          didMount={(element) => {
            // Keeps the element for the menu, which has no other way here to reach the button that
            // opened it.
            this._button = element;
          }}
        >
          <i class="lmr-icon-wrench" />
        </KeypadControlButton>
        <If predicate={() => controller.isSettingsMenuOpen()}>
          {() => (
            <SettingsMenu
              controller={this.props.controller}
              settingsButtonNode={() => this._button}
            />
          )}
        </If>
      </div>
    );
  }
}
