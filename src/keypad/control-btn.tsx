/** A button of the control bar: a tab that chooses the keys, or a command. */
import './control-btn.css';
import { repeatWhileHeld } from '#lib/held-key';
import { Class } from '#lmrview';
import type { TapEvent } from '#touchtracking';

interface KeypadControlButtonProps {
  /** Written as `lmr-command`, by which styles and tours find the button. */
  command: () => string;
  onTap: (event: TapEvent) => void;
  /** Without it the command is spoken. */
  ariaLabel?: () => string;
  /** The button opens something, and is selected while that is open. */
  ariaPopup?: () => boolean;
  disabled?: () => boolean;
  selected?: () => boolean;
  /** The button is a tab. */
  selectable?: () => boolean;
  narrowButton?: () => boolean;
  /** While the button is held, it acts again and again. */
  repeats?: () => boolean;
  ignoreInTabOrder?: () => boolean;
  didMount?: (element: HTMLElement) => void;
}

export class KeypadControlButton extends Class<KeypadControlButtonProps> {
  template() {
    const { command, ariaLabel, onTap, narrowButton, repeats, ignoreInTabOrder } = this.props;
    const isDisabled = () => Boolean(this.props.disabled?.());
    const isSelected = () => Boolean(this.props.selected?.());
    const isTab = () => Boolean(this.props.selectable?.());
    const opensPopup = () => Boolean(this.props.ariaPopup?.());
    const press = (event: TapEvent) => {
      if (!isDisabled()) onTap(event);
    };
    return (
      <div
        role="button"
        class={() => ({
          'lmr-keypad-control-btn': true,
          'lmr-disabled': isDisabled(),
          'lmr-selected': !isDisabled() && isSelected(),
          'lmr-selectable-btn': !isDisabled() && isTab(),
          'lmr-narrow-control-btn': narrowButton?.(),
        })}
        lmr-command={command}
        aria-label={ariaLabel ?? command}
        aria-disabled={() => isDisabled() || undefined}
        aria-pressed={() => (isTab() && !isDisabled() && !opensPopup() ? isSelected() : undefined)}
        aria-expanded={() => (opensPopup() && !isDisabled() ? isSelected() : undefined)}
        tabindex={() => {
          if (isDisabled()) return undefined;
          return ignoreInTabOrder?.() ? -1 : 0;
        }}
        onLongHold={(event) => {
          if (repeats?.()) repeatWhileHeld(event, () => press(event));
        }}
        onTap={press}
        didMount={(element) => this.props.didMount?.(element)}
      >
        {this.children}
      </div>
    );
  }
}
