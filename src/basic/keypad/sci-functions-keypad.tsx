import { Keypad } from '#keypad/keypad';
import { view, views } from '#keypad/keys';
import { KeypadRow } from '#keypad/row';
import { IfElse } from '#lmrview';
import { LMRViewBasic } from '../lmrview-basic';

export class SciFunctionsKeypad extends LMRViewBasic {
  template() {
    return (
      <div class="lmr-sci-func-keypad">
        <Keypad controller={this.props.controller}>
          <KeypadRow>
            {views(this, ['sin', 'cos', 'tan'])}
            <div class="lmr-partition-placeholder" />
            {views(this, ['a^b', 'sqrt', 'nthroot'])}
          </KeypadRow>
          <KeypadRow>
            {views(this, ['arcsin', 'arccos', 'arctan'])}
            <div class="lmr-partition-placeholder" />
            {views(this, ['e^x', 'abs'])}
            {IfElse(() => this.controller.getReplaceRoundWithReciprocal(), {
              true: () => view(this, 'a^{-1}'),
              false: () => view(this, 'round'),
            })}
          </KeypadRow>
          <KeypadRow>
            {views(this, ['mean', 'stdev', 'stdevp'])}
            <div class="lmr-partition-placeholder" />
            {views(this, ['ln', 'log'])}
            {view(this, 'backspace', { style: 'highlight' })}
          </KeypadRow>
          <KeypadRow>
            {views(this, ['nPr', 'nCr', '!'])}
            <div class="lmr-partition-placeholder" />
            {views(this, ['e', 'pi'])}
            {view(this, 'enter', { style: 'blue' })}
          </KeypadRow>
        </Keypad>
      </div>
    );
  }
}
