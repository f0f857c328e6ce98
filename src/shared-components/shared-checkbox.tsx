import '#lmrview-helpers/checkbox.css';
import './shared-checkbox.css';
import { Class } from '#lmrview';
import type { TapEvent } from '#touchtracking';

interface SharedCheckboxProps {
  checked: () => boolean;
  onChange: (checked: boolean) => void;
  ariaLabel: () => string;
}

/** A check box for long statements. The children are its label, in which links still work. */
export class SharedCheckbox extends Class<SharedCheckboxProps> {
  template() {
    const { checked, ariaLabel } = this.props;
    return (
      <div
        class={() => ({ 'lmr-shared-component-checkbox': true, 'lmr-shared-checked': checked() })}
        onTap={(event) => this._toggle(event)}
      >
        <span
          class="lmr-shared-checkbox"
          role="checkbox"
          tabindex="0"
          aria-label={ariaLabel}
          aria-checked={checked}
        >
          <i class="lmr-shared-icon-check lmr-icon-check" aria-hidden="true" />
        </span>
        <span class="lmr-shared-checkbox-children">{this.children}</span>
      </div>
    );
  }

  private _toggle(event: TapEvent): void {
    if (event.target.closest('[href]')) return;
    this.props.onChange(!this.props.checked());
  }
}
