/** One of the joined buttons of which exactly one is chosen. They stand in an `lmr-toggle`. */
import '#styles/toggle-option.css';
import type { ElementAttributes } from '#lmrview';

interface ToggleOption {
  content: ElementAttributes['children'];
  /** What a screen reader says. */
  label: () => string;
  isSelected: () => boolean;
  onTap: () => void;
  didMount?: (element: HTMLElement) => void;
}

export function renderToggleOption({ content, label, isSelected, onTap, didMount }: ToggleOption) {
  return (
    <div
      class={() => ({ 'lmr-toggle-option': true, 'lmr-selected-toggle': isSelected() })}
      role="button"
      tabindex="0"
      aria-label={label}
      aria-pressed={isSelected}
      onTap={onTap}
      didMount={didMount}
    >
      {content}
    </div>
  );
}
