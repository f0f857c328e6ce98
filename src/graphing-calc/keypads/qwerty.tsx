/*
 * Draws the small letters as four rows of keys, the first keypad of the pair that the shift key
 * belongs to. Letters and symbols come from views with plain widths, while the wide keys at the
 * row ends come from view with their own style and colspan.
 */
import { Keypad } from '#keypad/keypad';
import { spacer, view, views } from '#keypad/keys';
import { KeypadRow } from '#keypad/row';
import { LMRViewGraphing } from './lmrview-graphing';

/**
 * The last row fills 10 units as the letter rows do: 1.818 + 0.182 + 6 + 0.182 + 1.818. Its six
 * symbols leave no room for another without new widths.
 */
export class GraphingQwertyKeypad extends LMRViewGraphing {
  template() {
    return (
      <Keypad controller={this.props.controller}>
        <KeypadRow>{views(this, ['q', 'w', 'e', 'r', 't', 'y', 'u', 'i', 'o', 'p'])}</KeypadRow>
        <KeypadRow>{views(this, ['a', 's', 'd', 'f', 'g', 'h', 'j', 'k', 'l', 'theta'])}</KeypadRow>
        <KeypadRow>
          {view(this, 'shift', { style: 'highlight', colspan: 1.364 })}
          {spacer(0.136)}
          {views(this, ['z', 'x', 'c', 'v', 'b', 'n', 'm'])}
          {spacer(0.136)}
          {view(this, 'backspace', { style: 'highlight', colspan: 1.364 })}
        </KeypadRow>
        <KeypadRow>
          {view(this, '123', { style: 'highlight', colspan: 1.818 })}
          {spacer(0.182)}
          {views(this, ['a_b', '!%_left', '[]_left', '{}_left', '~:_left', ",'_left"])}
          {spacer(0.182)}
          {view(this, 'enter', { style: 'blue', colspan: 1.818 })}
        </KeypadRow>
      </Keypad>
    );
  }
}
