/*
 * Lays out the capital letters in qwerty order, with punctuation, brackets and editing keys below.
 * Counting a plain key as one column, each row comes to ten; the last is 1.5 + 7 + 1.5.
 */
import { Keypad } from '#keypad/keypad';
import { view, views } from '#keypad/keys';
import { KeypadRow } from '#keypad/row';
import { LMRViewBasic } from '../lmrview-basic';

export class SciCapitalQwertyKeypad extends LMRViewBasic {
  template() {
    // A function, so that each end of the nine-letter row gets a placeholder of its own: 0.5 + 9 +
    // 0.5 keeps the row at ten.
    const half = () => <div class="lmr-half-width-placeholder" />;
    return (
      <Keypad controller={this.props.controller}>
        <KeypadRow>{views(this, ['Q', 'W', 'E', 'R', 'T', 'Y', 'U', 'I', 'O', 'P'])}</KeypadRow>
        <KeypadRow>
          {half()}
          {views(this, ['A', 'S', 'D', 'F', 'G', 'H', 'J', 'K', 'L'])}
          {half()}
        </KeypadRow>
        <KeypadRow>
          {view(this, '=', { style: 'highlight' })}
          {views(this, ['Z', 'X', 'C', 'V', 'B', 'N', 'M', ','])}
          {view(this, 'backspace', { style: 'highlight' })}
        </KeypadRow>
        <KeypadRow>
          {view(this, 'shift', { style: 'highlight', colspan: 1.5 })}
          {views(this, ['(', ')', '[', ']', '!', "'", 'pi'])}
          {view(this, 'enter', { style: 'blue', colspan: 1.5 })}
        </KeypadRow>
      </Keypad>
    );
  }
}
