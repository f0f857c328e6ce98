/*
 * Draws the capital letters in alphabetical order, with the command keys and right-hand symbols
 * around them.
 */
import { Keypad } from '#keypad/keypad';
import { view, views } from '#keypad/keys';
import { KeypadRow } from '#keypad/row';
import { LMRViewGraphing } from './lmrview-graphing';

export class GraphingCapitalLettersKeypad extends LMRViewGraphing {
  /**
   * Each row fills ten columns: the third has shift, seven keys and a backspace of two, the last
   * has six symbols between two keys of two. A key added to a row needs its column taken from
   * another.
   */
  template() {
    return (
      <Keypad controller={this.props.controller}>
        <KeypadRow>{views(this, ['A', 'B', 'C', 'D', 'E', 'F', 'G', 'H', 'I', 'J'])}</KeypadRow>
        <KeypadRow>{views(this, ['K', 'L', 'M', 'N', 'O', 'P', 'Q', 'R', 'S', 'T'])}</KeypadRow>
        <KeypadRow>
          {view(this, 'shift', { style: 'highlight' })}
          {views(this, ['U', 'V', 'W', 'X', 'Y', 'Z', 'tau'])}
          {view(this, 'backspace', { style: 'highlight', colspan: 2 })}
        </KeypadRow>
        <KeypadRow>
          {view(this, '123', { style: 'highlight', colspan: 2 })}
          {views(this, ['a^b', '!%_right', '[]_right', '{}_right', '~:_right', ",'_right"])}
          {view(this, 'enter', { style: 'blue', colspan: 2 })}
        </KeypadRow>
      </Keypad>
    );
  }
}
