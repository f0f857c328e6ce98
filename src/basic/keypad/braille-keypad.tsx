/** Takes the place of the keys in a braille mode: it explains how to type, with a few examples. */
import './braille-keypad.css';
import { site } from '#settings';
import { LMRViewBasic } from '../lmrview-basic';
import { BrailleExampleRow } from './braille-example-row';

/**
 * LaTeX source, so each backslash is doubled in the literal: '\\sqrt{4}' holds \sqrt{4}. Each
 * entry gives one table row, in this order, and the row works out both the key presses and the
 * cells from it, so a new example needs nothing but its LaTeX.
 */
const examples = ['2+2', '\\frac{1}{2}', '\\sqrt{4}'];
/**
 * Indexed directly by the braille mode, so the keys have to match the mode values exactly. The
 * 'none' entry keeps the lookup defined once the button below has switched the mode off.
 */
const codeNames = { nemeth: 'Nemeth', ueb: 'UEB', none: '' };

export class BrailleKeypad extends LMRViewBasic {
  template() {
    const { controller, dispatch, s } = this;
    // Kept as functions so that the title, the heading, the rows and the link read the mode when
    // they are evaluated; a value taken here would stay as it was when the template ran. In
    // 'nemeth' mode the texts get the name 'Nemeth', while the link carries the raw 'nemeth' as
    // its query.
    const brailleMode = () => controller.getBrailleMode();
    const mode = () => codeNames[brailleMode()];
    return (
      <div
        class={() => ({
          'lmr-braille-io-keypad-container': true,
          'lmr-has-background-color': controller.hasBackgroundColor(),
        })}
      >
        <div class="lmr-braille-io-keypad">
          <div class="lmr-braille-description">
            <div class="lmr-braille-title">
              {() => s('basic-calculator-text-braille-mode-is-on', { mode: mode() })}
            </div>
            <div class="lmr-braille-info-text">
              {() => s('basic-calculator-text-how-to-type-braille')}
            </div>
            <div
              class="lmr-blue-btn lmr-btn-blue"
              role="button"
              tabindex="0"
              onTap={() => dispatch({ type: 'set-braille-mode', mode: 'none' })}
            >
              {() => s('basic-calculator-button-turn-braille-mode-off', { mode: mode() })}
            </div>
          </div>
          <div class="lmr-braille-examples-table-container">
            <table class="lmr-braille-examples-table">
              <tbody>
                <tr>
                  <th>{() => s('basic-calculator-heading-braille-table-type-this')}</th>
                  <th>{mode}</th>
                  <th>{() => s('basic-calculator-heading-braille-table-typeset')}</th>
                </tr>
                {examples.map((latex) => (
                  <BrailleExampleRow latex={latex} brailleMode={brailleMode} />
                ))}
              </tbody>
            </table>
            <div class="lmr-more-examples-link">
              <a
                target="_blank"
                rel="noopener"
                href={() => `${site.brailleExamples}?${brailleMode()}`}
              >
                {() => s('basic-calculator-link-view-braille-examples')}
              </a>
            </div>
          </div>
        </div>
      </div>
    );
  }
}
