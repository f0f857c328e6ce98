/*
 * Lays out the small letters in qwerty order, with punctuation, brackets and editing keys below.
 * With a plain key counted as one column, each row comes to ten, such as 1 + 8 + 1 in the third.
 */
import { Keypad } from '#keypad/keypad';
import { view, views } from '#keypad/keys';
import { KeypadRow } from '#keypad/row';
import { LMRViewBasic } from '../lmrview-basic';

export class SciQwertyKeypad extends LMRViewBasic {
  template() {
    // Called once for each end of the middle letter row, which centres its nine keys under the ten
    // above: 0.5 + 9 + 0.5.
    const half = () => <div class="lmr-half-width-placeholder" />;
    return (
      <Keypad controller={this.props.controller}>
        <KeypadRow>{views(this, ['q', 'w', 'e', 'r', 't', 'y', 'u', 'i', 'o', 'p'])}</KeypadRow>
        <KeypadRow>
          {half()}
          {views(this, ['a', 's', 'd', 'f', 'g', 'h', 'j', 'k', 'l'])}
          {half()}
        </KeypadRow>
        <KeypadRow>
          {view(this, '=', { style: 'highlight' })}
          {views(this, ['z', 'x', 'c', 'v', 'b', 'n', 'm', ','])}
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
