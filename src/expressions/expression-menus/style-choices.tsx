/** Joined buttons, each showing a style, of which one is chosen. */
import '#styles/toggle-option.css';
import { For, If } from '#lmrview';

interface StyleChoices<Style extends string> {
  /** Without any, nothing shows. */
  styles: () => readonly Style[];
  /**
   * Read once when an option is created, unlike the functions beside it, which are asked again
   * through the callbacks in the markup.
   */
  icons: Record<Style, string>;
  label: (style: Style) => string;
  selected: () => Style;
  /** Called only with another style than the selected one. */
  onSelected: (style: Style) => void;
}

/**
 * Holds no choice of its own. The caller has to change what selected() returns after onSelected,
 * because both the highlight and aria-checked are derived from it.
 */
export function renderStyleChoices<Style extends string>(choices: StyleChoices<Style>) {
  const { styles, icons, label, selected, onSelected } = choices;
  return (
    <If predicate={() => styles().length > 0}>
      {() => (
        <For each={styles}>
          <div class="lmr-toggle lmr-style-choices" role="radiogroup">
            {(style: Style) => (
              <div
                class={() => ({
                  'lmr-toggle-option': true,
                  'lmr-selected-toggle': selected() === style,
                })}
                role="radio"
                tabindex="0"
                aria-label={() => label(style)}
                aria-checked={() => selected() === style}
                onTap={() => {
                  // Keeps the promise of onSelected: with "a" selected, a tap on "b" reports "b",
                  // while a tap on "a" reports nothing.
                  if (selected() !== style) onSelected(style);
                }}
              >
                <i class={icons[style]} aria-hidden="true" />
              </div>
            )}
          </div>
        </For>
      )}
    </If>
  );
}
