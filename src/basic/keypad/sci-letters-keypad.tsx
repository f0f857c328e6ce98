/*
 * Lays out the small letters in alphabetical order, with punctuation, brackets and editing keys in
 * the last two rows. Each row adds up to ten columns when a key without a colspan counts as one:
 * the third is 1 + 8 + 1, the last 2 + 6 + 2. Keeping that sum keeps the rows equally wide.
 */
import { Keypad } from '#keypad/keypad';
import { view, views } from '#keypad/keys';
import { KeypadRow } from '#keypad/row';
import { LMRViewBasic } from '../lmrview-basic';

export class SciLettersKeypad extends LMRViewBasic {
  template() {
    return (
      <Keypad controller={this.props.controller}>
        <KeypadRow>{views(this, ['a', 'b', 'c', 'd', 'e', 'f', 'g', 'h', 'i', 'j'])}</KeypadRow>
        <KeypadRow>{views(this, ['k', 'l', 'm', 'n', 'o', 'p', 'q', 'r', 's', 't'])}</KeypadRow>
        <KeypadRow>
          {view(this, '=', { style: 'highlight' })}
          {views(this, [',', 'u', 'v', 'w', 'x', 'y', 'z', 'pi'])}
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
