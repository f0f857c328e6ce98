/** One key of a keypad. It never takes the focus: what it acts on keeps it. */
import './btn.css';
import { repeatWhileHeld } from '#lib/held-key';
import { Class } from '#lmrview';

export type KeyStyle = keyof typeof styleClasses;

const styleClasses = {
  default: 'lmr-btn-light-on-gray',
  /** Digits, layout switches and editing keys. */
  highlight: 'lmr-btn-dark-on-gray',
  popover: 'lmr-btn-light-gray',
  'popover-short': 'lmr-btn-light-gray',
  'popover-very-short': 'lmr-btn-light-gray',
  blue: 'lmr-btn-short-blue',
  /** Two rows high. */
  'tall-blue': 'lmr-btn-tall-blue',
};

interface KeypadButtonProps {
  /** Written as `lmr-command`, by which styles and tours find the key. */
  command: () => string;
  /** Without it the command is spoken. */
  ariaLabel?: () => string;
  /** The share of the row that the key takes. */
  colspan?: () => number;
  style: () => KeyStyle;
  active?: () => boolean;
  disabled?: () => boolean;
  /** While the key is held, it acts again and again. */
  repeats?: () => boolean;
  onTap: () => void;
}

export class KeypadButton extends Class<KeypadButtonProps> {
  template() {
    const { command, ariaLabel, colspan, style, active, disabled, repeats, onTap } = this.props;
    return (
      <div
        class={() => ({
          'lmr-keypad-btn-container': true,
          'lmr-keypad-short-btn': style() === 'popover-short',
          'lmr-keypad-very-short-btn': style() === 'popover-very-short',
          'lmr-disabled': disabled?.(),
        })}
        style={colspan && (() => ({ 'flex-grow': colspan() }))}
      >
        <span
          role="button"
          class={() => ({
            'lmr-keypad-btn': true,
            'lmr-keypad-btn-active': active?.(),
            [styleClasses[style()]]: true,
          })}
          lmr-command={command}
          aria-label={ariaLabel ?? command}
          aria-disabled={disabled}
          onLongHold={(event) => {
            if (repeats?.()) repeatWhileHeld(event, onTap);
          }}
          onTap={() => {
            if (!disabled?.()) onTap();
          }}
        >
          <span class="lmr-keypad-btn-content">{this.children}</span>
        </span>
      </div>
    );
  }
}
