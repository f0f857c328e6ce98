import { Keypad } from '#keypad/keypad';
import { view, views } from '#keypad/keys';
import { KeypadRow } from '#keypad/row';
import { LMRViewPillowKeypad } from './lmrview-pillow-keypad';

export class PillowFunctionsKeypad extends LMRViewPillowKeypad {
  template() {
    return (
      <Keypad controller={this.props.controller}>
        <KeypadRow>
          {views(this, ['sin', 'cos', 'tan'])}
          <div class="lmr-partition-placeholder" />
          {views(this, ['ln', 'log'])}
          {view(this, 'backspace', { style: 'highlight' })}
        </KeypadRow>
        <KeypadRow>
          {views(this, ['arcsin', 'arccos', 'arctan'])}
          <div class="lmr-partition-placeholder" />
          {views(this, ['e^x', 'abs', 'round'])}
        </KeypadRow>
        <KeypadRow>
          {views(this, ['mean', 'stdev', 'stdevp'])}
          <div class="lmr-partition-placeholder" />
          {views(this, ['a^b', 'sqrt', 'nthroot'])}
        </KeypadRow>
        <KeypadRow>
          {views(this, ['nPr', 'nCr', '!'])}
          <div class="lmr-partition-placeholder" />
          {views(this, ['e', '%'])}
          {view(this, 'enter', { style: 'blue' })}
        </KeypadRow>
      </Keypad>
    );
  }
}
