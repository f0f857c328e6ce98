/** A switch between two named states. Its owner keeps the state. */
import './control-toggle.css';
import { shadeColor } from '#core/lib/color-helpers';
import { alert } from '#lib/aria';
import type { MessageVars } from '#lib/fluent-bundle-sequence';
import { LMRViewKeypad } from './lmrview-keypad';

/**
 * Supplies the messages for the label and the colour from which the cover's background is derived.
 */
interface ToggleController {
  s(key: string, vars?: MessageVars): string;
  getBackgroundColor(): string;
}

interface KeypadControlToggleProps {
  /** Whether the second option is the chosen one. */
  toggled: () => boolean;
  /**
   * The options are the visible texts and the aria labels the spoken ones, such as "rad" and
   * "Radians".
   */
  defaultOption: () => string;
  toggledOption: () => string;
  defaultAriaLabel: () => string;
  toggledAriaLabel: () => string;
  command: () => string;
  /**
   * Gets the same command in both directions, so the owner must know the current state to change
   * it.
   */
  onTap: (command: string) => void;
}

export class KeypadControlToggle extends LMRViewKeypad<ToggleController, KeypadControlToggleProps> {
  template() {
    const { toggled, defaultOption, toggledOption } = this.props;
    return (
      <div
        role="button"
        tabindex="0"
        class={() => ({ 'lmr-keypad-control-toggle': true, 'lmr-toggled': toggled() })}
        aria-label={() => this.getAriaLabel()}
        onTap={() => this.toggle()}
      >
        <div class="lmr-ctrl-toggle-option">{defaultOption}</div>
        <div class="lmr-ctrl-toggle-option">{toggledOption}</div>
        <div
          class="lmr-ctrl-toggle-cover"
          style={() => ({ background: shadeColor(this.controller.getBackgroundColor(), -0.1) })}
        />
      </div>
    );
  }

  /**
   * Both names go into either message, because it tells the current state and the one a press
   * leads to, as in "Degrees selected. Press Enter to switch to Radians."
   */
  private getAriaLabel(): string {
    const { toggled, defaultAriaLabel, toggledAriaLabel } = this.props;
    const names = { default: defaultAriaLabel(), toggled: toggledAriaLabel() };
    return toggled()
      ? this.controller.s('shared-calculator-narration-control-toggle-switch-to-default', names)
      : this.controller.s('shared-calculator-narration-control-toggle-switch-to-toggled', names);
  }

  private toggle() {
    const { toggled, defaultAriaLabel, toggledAriaLabel, command, onTap } = this.props;
    // Must come before onTap, in which the owner may already flip toggled; asked afterwards, it
    // would announce the state just left. While toggled is false, this speaks toggledAriaLabel.
    alert(toggled() ? defaultAriaLabel() : toggledAriaLabel());
    onTap(command());
  }
}
