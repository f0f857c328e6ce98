import { Keypad } from '#keypad/keypad';
import { view, views } from '#keypad/keys';
import { KeypadRow } from '#keypad/row';
import { LMRViewPillowKeypad } from './lmrview-pillow-keypad';

export class PillowQwertyKeypad extends LMRViewPillowKeypad {
  template() {
    return (
      <Keypad controller={this.props.controller}>
        <KeypadRow>{views(this, ['q', 'w', 'e', 'r', 't', 'y', 'u', 'i', 'o', 'p'])}</KeypadRow>
        <KeypadRow>
          <div class="lmr-half-width-placeholder" />
          {views(this, ['a', 's', 'd', 'f', 'g', 'h', 'j', 'k', 'l'])}
          <div class="lmr-half-width-placeholder" />
        </KeypadRow>
        <KeypadRow>
          {view(this, 'shift', { style: 'highlight' })}
          {views(this, ['z', 'x', 'c', 'v', 'b', 'n', 'm', ','])}
          {view(this, 'backspace', { style: 'highlight' })}
        </KeypadRow>
        <KeypadRow>
          {views(this, ['=', '{', '}', '[', ']', '!', "'", 'pi'])}
          {view(this, 'enter', { style: 'blue' })}
        </KeypadRow>
      </Keypad>
    );
  }
}
