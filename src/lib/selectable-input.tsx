/** A text that is there to be copied: a field that cannot be edited, with a copy button. */
import './selectable-input.css';
import { IS_MOBILE } from '#browser';
import { alert } from '#lib/aria';
import type { MessageLookup } from '#lib/fluent-bundle-sequence';
import { Class, IfElse, Input, SwitchUnion } from '#lmrview';

interface SelectableInputProps {
  controller: () => { s: MessageLookup };
  link: () => string;
}

/** How long the result of copying shows. */
const statusTime = 2500;

/**
 * Copying sets a status, and the button shows an icon for it until a timer brings the label back.
 * Changes of the status need a call of update to be drawn.
 */
export class SelectableInput extends Class<SelectableInputProps> {
  /**
   * Undefined while there is no recent result; the button then shows its label.
   */
  copyStatus: 'success' | 'error' | undefined;
  /**
   * Set when the input mounts; until then a tap or a copy does nothing.
   */
  private _field: HTMLInputElement | undefined;
  private _statusTimeout: number | undefined;

  template() {
    const { link } = this.props;
    // Asks for the controller at each lookup instead of holding on to the one from the first
    // rendering.
    const s: MessageLookup = (key) => this.props.controller().s(key);
    return (
      <div class="lmr-selectable-input-container">
        <Input
          type="text"
          class="lmr-text-field lmr-permalink select-all lmr-variable-permalink"
          aria-label={() => s('graphing-calculator-narration-share-graph-link')}
          name={() => s('graphing-calculator-text-share-graph-link')}
          value={link}
          onInput={() => {}}
          onTap={() => this._field?.select()}
          didMount={(node) => {
            // Must come before the return for phones, because copying needs the field there as
            // well.
            this._field = node as HTMLInputElement;
            // On phones the focus would bring up the keyboard.
            if (IS_MOBILE) return;
            node.focus();
            this._field.select();
          }}
        />
        <div class="lmr-copy-button" role="button" tabindex="0" onTap={() => this.copyLink()}>
          {IfElse(() => this.copyStatus, {
            // Both statuses are non-empty strings and count as true, so only undefined leads to
            // the label.
            true: () =>
              SwitchUnion(() => this.copyStatus, {
                success: () => (
                  <i
                    class="lmr-icon-check"
                    role="img"
                    aria-label={() => s('graphing-calculator-narration-share-graph-link-copied')}
                  />
                ),
                error: () => (
                  <i
                    class="lmr-icon-error"
                    role="img"
                    aria-label={() =>
                      s('graphing-calculator-narration-share-graph-link-unable-to-copy')
                    }
                  />
                ),
              }),
            false: () => <span>{() => s('graphing-calculator-button-share-graph-link-copy')}</span>,
          })}
        </div>
      </div>
    );
  }

  override willUnmount() {
    // Otherwise the timer could update a view that is already gone.
    clearTimeout(this._statusTimeout);
  }

  copyLink() {
    if (!this._field) return;
    // The copy command takes what is selected in the page, so the field must have the focus and
    // its whole text be selected first.
    this._field.focus();
    this._field.select();
    const isCopied = copySelection();
    this.copyStatus = isCopied ? 'success' : 'error';
    this.update();
    const result = isCopied ? 'copied' : 'unable-to-copy';
    // The icon replaces the label without a word, so the result is also announced to screen
    // readers.
    alert(this.props.controller().s(`graphing-calculator-narration-share-graph-link-${result}`));
    // A second copy within the 2.5 seconds starts the time anew. If the first timer kept running,
    // a copy at 2 seconds would lose its icon after half a second.
    clearTimeout(this._statusTimeout);
    this._statusTimeout = window.setTimeout(() => {
      this.copyStatus = undefined;
      this.update();
    }, statusTime);
  }
}

/** Some browsers answer a copy that they refuse with false, others with an error. */
function copySelection(): boolean {
  try {
    // Needs the selection made just before, and reports by its result whether the browser
    // complied.
    return document.execCommand('copy');
  } catch {
    return false;
  }
}
