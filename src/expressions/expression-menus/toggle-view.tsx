/** The switch at the end of a section's title. */
import './toggle-view.css';
import { Class } from '#lmrview';
import type { TapEvent } from '#touchtracking';

interface ToggleProps {
  toggled: () => boolean;
  ariaLabel: () => string;
  /** The owner turns its own value over. */
  onChange: (event: TapEvent) => void;
}

export class ToggleView extends Class<ToggleProps> {
  template() {
    const { toggled, ariaLabel, onChange } = this.props;
    return (
      <div
        class={() => ({ 'lmr-toggle-view': true, 'lmr-toggled': toggled() })}
        role="checkbox"
        tabindex="0"
        aria-label={ariaLabel}
        aria-checked={toggled}
        onTap={onChange}
      >
        <div class="lmr-toggle-switch" />
      </div>
    );
  }
}
