/*
 * Draws the small letters in alphabetical order, with the command keys and left-hand symbols
 * around them.
 */
import { Keypad } from '#keypad/keypad';
import { view, views } from '#keypad/keys';
import { KeypadRow } from '#keypad/row';
import { LMRViewGraphing } from './lmrview-graphing';

/** The letters in the order of the alphabet. */
export class GraphingLettersKeypad extends LMRViewGraphing {
  /**
   * Each row comes to ten columns if a key without a colspan counts as one: 1 + 7 + 2 in the third
   * and 2 + 6 + 2 in the last. Another letter in the third row would break this unless backspace
   * became narrower.
   */
  template() {
    return (
      <Keypad controller={this.props.controller}>
        <KeypadRow>{views(this, ['a', 'b', 'c', 'd', 'e', 'f', 'g', 'h', 'i', 'j'])}</KeypadRow>
        <KeypadRow>{views(this, ['k', 'l', 'm', 'n', 'o', 'p', 'q', 'r', 's', 't'])}</KeypadRow>
        <KeypadRow>
          {view(this, 'shift', { style: 'highlight' })}
          {views(this, ['u', 'v', 'w', 'x', 'y', 'z', 'theta'])}
          {view(this, 'backspace', { style: 'highlight', colspan: 2 })}
        </KeypadRow>
        <KeypadRow>
          {view(this, '123', { style: 'highlight', colspan: 2 })}
          {views(this, ['a_b', '!%_left', '[]_left', '{}_left', '~:_left', ",'_left"])}
          {view(this, 'enter', { style: 'blue', colspan: 2 })}
        </KeypadRow>
      </Keypad>
    );
  }
}
