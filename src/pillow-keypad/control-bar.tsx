/** Chooses among the keys, and asks the host to hide the keypad. */
import { KeypadControlBar } from '#keypad/control-bar';
import { renderLayoutTabs } from '#keypad/layout-tabs';
import { LMRViewPillowKeypad } from './lmrview-pillow-keypad';

export class PillowControlBar extends LMRViewPillowKeypad {
  template() {
    return (
      <KeypadControlBar controller={this.props.controller}>
        {renderLayoutTabs(this.controller, 'shared-calculator-button-controlbar-functions')}
        <div
          class="lmr-hide-keypad-button"
          lmr-command="hide-keypad"
          onTap={() => this.dispatch({ type: 'hide-keypad' })}
        >
          <i class="lmr-icon-hide" />
        </div>
      </KeypadControlBar>
    );
  }
}
