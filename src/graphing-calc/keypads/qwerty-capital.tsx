/*
 * Draws the capital letters as four rows of keys, with the shift key lit to show the state. The
 * keys are made by view and views for this component, and spacer fills the gaps between the wide
 * keys and the rest.
 */
import { Keypad } from '#keypad/keypad';
import { spacer, view, views } from '#keypad/keys';
import { KeypadRow } from '#keypad/row';
import { LMRViewGraphing } from './lmrview-graphing';

/**
 * Every row is 10 units wide, so the edges line up: the third is 1.364 + 0.136 + 7 + 0.136 +
 * 1.364. A change to one width needs the spacer beside it changed too.
 */
export class GraphingCapitalQwertyKeypad extends LMRViewGraphing {
  template() {
    return (
      <Keypad controller={this.props.controller}>
        <KeypadRow>{views(this, ['Q', 'W', 'E', 'R', 'T', 'Y', 'U', 'I', 'O', 'P'])}</KeypadRow>
        <KeypadRow>{views(this, ['A', 'S', 'D', 'F', 'G', 'H', 'J', 'K', 'L', 'tau'])}</KeypadRow>
        <KeypadRow>
          {view(this, 'shift', { style: 'highlight', colspan: 1.364, active: true })}
          {spacer(0.136)}
          {views(this, ['Z', 'X', 'C', 'V', 'B', 'N', 'M'])}
          {spacer(0.136)}
          {view(this, 'backspace', { style: 'highlight', colspan: 1.364 })}
        </KeypadRow>
        <KeypadRow>
          {view(this, '123', { style: 'highlight', colspan: 1.818 })}
          {spacer(0.182)}
          {views(this, ['a^b', '!%_right', '[]_right', '{}_right', '~:_right', ",'_right"])}
          {spacer(0.182)}
          {view(this, 'enter', { style: 'blue', colspan: 1.818 })}
        </KeypadRow>
      </Keypad>
    );
  }
}
