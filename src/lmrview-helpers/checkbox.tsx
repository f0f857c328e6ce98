/** A check box with a label. It shows the state of its owner and tells what the user asks for. */
import './checkbox.css';
import { Class } from '#lmrview';
import type { TapEvent } from '#touchtracking';

interface CheckboxProps {
  checked: () => boolean;
  onChange: (checked: boolean) => void;
  ariaLabel: () => string;
  disabled?: () => boolean;
  small?: () => boolean;
  green?: () => boolean;
}

/** The children are the label, in which links still work. */
export class Checkbox extends Class<CheckboxProps> {
  /** What the names of its classes begin with. */
  protected get _prefix() {
    return 'lmr';
  }

  template() {
    const { checked, ariaLabel, disabled, small, green } = this.props;
    const prefix = this._prefix;
    return (
      <div
        class={() => ({
          [`${prefix}-component-checkbox`]: true,
          [`${prefix}-checked`]: checked(),
          'lmr-disabled': disabled?.(),
          'lmr-small': small?.(),
          'lmr-green': green?.(),
        })}
        onTap={(event) => this._toggle(event)}
      >
        <span
          tabindex="0"
          class={`${prefix}-checkbox`}
          role="checkbox"
          aria-label={ariaLabel}
          aria-disabled={disabled}
          aria-checked={checked}
        >
          <i class={`${prefix}-icon-check lmr-icon-check`} aria-hidden="true" />
        </span>
        <span class={`${prefix}-checkbox-children`}>{this.children}</span>
      </div>
    );
  }

  private _toggle(event: TapEvent): void {
    const { checked, onChange, disabled } = this.props;
    // A link in the label leads to its page instead.
    if (event.target.closest('[href]') || disabled?.()) return;
    onChange(!checked());
  }
}
