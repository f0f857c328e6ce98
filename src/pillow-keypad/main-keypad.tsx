import { Keypad } from '#keypad/keypad';
import { spacer, view, views } from '#keypad/keys';
import { KeypadRow } from '#keypad/row';
import { LMRViewPillowKeypad } from './lmrview-pillow-keypad';

export class PillowMainKeypad extends LMRViewPillowKeypad {
  template() {
    return (
      <Keypad controller={this.props.controller}>
        <KeypadRow>
          {views(this, ['a^2', 'a^b', '|a|', 'a/b'])}
          <div class="lmr-partition-placeholder" />
          {views(this, ['7', '8', '9'], { style: 'highlight' })}
          {view(this, '/')}
          <div class="lmr-partition-placeholder" />
          {views(this, ['x', 'y'])}
        </KeypadRow>
        <KeypadRow>
          {views(this, ['(', ')', '<', '>'])}
          <div class="lmr-partition-placeholder" />
          {views(this, ['4', '5', '6'], { style: 'highlight' })}
          {view(this, '*')}
          <div class="lmr-partition-placeholder" />
          {views(this, ['left', 'right'], { style: 'highlight' })}
        </KeypadRow>
        <KeypadRow>
          {views(this, ['sqrt', ',', '<=', '>='])}
          <div class="lmr-partition-placeholder" />
          {views(this, ['1', '2', '3'], { style: 'highlight' })}
          {view(this, '-')}
          <div class="lmr-partition-placeholder" />
          {spacer(0.5)}
          {view(this, 'backspace', { style: 'highlight', colspan: 1.5 })}
        </KeypadRow>
        <KeypadRow>
          {views(this, ['nthroot', 'pi', '%', 'a_b'])}
          <div class="lmr-partition-placeholder" />
          {views(this, ['0', '.'], { style: 'highlight' })}
          {views(this, ['=', '+'])}
          <div class="lmr-partition-placeholder" />
          {view(this, 'enter', { style: 'blue', colspan: 2 })}
        </KeypadRow>
      </Keypad>
    );
  }
}
