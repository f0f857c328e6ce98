import { Keypad } from '#keypad/keypad';
import { view, views } from '#keypad/keys';
import { KeypadRow } from '#keypad/row';
import { LMRViewPillowKeypad } from './lmrview-pillow-keypad';

export class PillowCapitalQwertyKeypad extends LMRViewPillowKeypad {
  template() {
    return (
      <Keypad controller={this.props.controller}>
        <KeypadRow>{views(this, ['Q', 'W', 'E', 'R', 'T', 'Y', 'U', 'I', 'O', 'P'])}</KeypadRow>
        <KeypadRow>
          <div class="lmr-half-width-placeholder" />
          {views(this, ['A', 'S', 'D', 'F', 'G', 'H', 'J', 'K', 'L'])}
          <div class="lmr-half-width-placeholder" />
        </KeypadRow>
        <KeypadRow>
          {view(this, 'shift', { style: 'highlight' })}
          {views(this, ['Z', 'X', 'C', 'V', 'B', 'N', 'M', ','])}
          {view(this, 'backspace', { style: 'highlight' })}
        </KeypadRow>
        <KeypadRow>
          {views(this, ['=', '(', ')', '[', ']', '!', "'", 'pi'])}
          {view(this, 'enter', { style: 'blue' })}
        </KeypadRow>
      </Keypad>
    );
  }
}
