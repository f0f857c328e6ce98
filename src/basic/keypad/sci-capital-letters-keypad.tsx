/*
 * Lays out the capital letters in alphabetical order, with punctuation, brackets and editing keys
 * in the last two rows. Each row adds up to ten columns, counting a key without a colspan as one:
 * the last is 2 + 6 + 2. A key added to a row therefore has to take its width from another.
 */
import { Keypad } from '#keypad/keypad';
import { view, views } from '#keypad/keys';
import { KeypadRow } from '#keypad/row';
import { LMRViewBasic } from '../lmrview-basic';

export class SciCapitalLettersKeypad extends LMRViewBasic {
  template() {
    return (
      <Keypad controller={this.props.controller}>
        <KeypadRow>{views(this, ['A', 'B', 'C', 'D', 'E', 'F', 'G', 'H', 'I', 'J'])}</KeypadRow>
        <KeypadRow>{views(this, ['K', 'L', 'M', 'N', 'O', 'P', 'Q', 'R', 'S', 'T'])}</KeypadRow>
        <KeypadRow>
          {view(this, '=', { style: 'highlight' })}
          {views(this, [',', 'U', 'V', 'W', 'X', 'Y', 'Z', 'pi'])}
          {view(this, 'backspace', { style: 'highlight' })}
        </KeypadRow>
        <KeypadRow>
          {view(this, 'shift', { style: 'highlight', colspan: 2 })}
          {views(this, ['(', ')', '[', ']', '!', "'"])}
          {view(this, 'enter', { style: 'blue', colspan: 2 })}
        </KeypadRow>
      </Keypad>
    );
  }
}
