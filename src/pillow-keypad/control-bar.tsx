/** Chooses among the keys, and asks the host to hide the keypad. */
import { KeypadControlBar } from '#keypad/control-bar';
import { KeypadControlButton } from '#keypad/control-btn';
import type { KeyboardMode } from './controller';
import { LMRViewPillowKeypad } from './lmrview-pillow-keypad';

export class PillowControlBar extends LMRViewPillowKeypad {
  template() {
    const { s, dispatch } = this;
    return (
      <KeypadControlBar controller={this.props.controller}>
        <KeypadControlButton
          command="main"
          selectable={true}
          selected={() => this.isShowing('main')}
          ignoreInTabOrder={true}
          onTap={() => dispatch({ type: 'main' })}
        >
          {() => s('basic-calculator-button-controlbar-main')}
        </KeypadControlButton>
        <KeypadControlButton
          command="ABC"
          ariaLabel={() => s('basic-calculator-narration-controlbar-abc')}
          selectable={true}
          selected={() => this.isShowing('qwerty', 'capitalQwerty')}
          ignoreInTabOrder={true}
          onTap={() => dispatch({ type: 'ABC' })}
        >
          {() => s('basic-calculator-button-controlbar-abc')}
        </KeypadControlButton>
        <KeypadControlButton
          command="functions"
          ariaLabel={() => s('basic-calculator-narration-controlbar-functions')}
          selectable={true}
          selected={() => this.isShowing('functions')}
          ignoreInTabOrder={true}
          onTap={() => dispatch({ type: 'functions' })}
        >
          {() => s('shared-calculator-button-controlbar-functions')}
        </KeypadControlButton>
        <div
          class="lmr-hide-keypad-button"
          lmr-command="hide-keypad"
          onTap={() => dispatch({ type: 'hide-keypad' })}
        >
          <i class="lmr-icon-hide" />
        </div>
      </KeypadControlBar>
    );
  }

  private isShowing(...modes: KeyboardMode[]): boolean {
    return modes.includes(this.controller.getKeyboardMode());
  }
}
