/*
 * Lays out the main scientific keys in four rows, each cut by two partitions into functions,
 * digits with operators, and editing keys. The blocks are three, four and two columns wide in
 * every row, so the partitions stay in line only while those sums hold. Digits are highlighted,
 * operators are not, and enter is blue.
 */
import { Keypad } from '#keypad/keypad';
import { spacer, view, views } from '#keypad/keys';
import { KeypadRow } from '#keypad/row';
import { IfElse } from '#lmrview';
import { LMRViewBasic } from '../lmrview-basic';

export class SciKeypad extends LMRViewBasic {
  template() {
    // The right block shows the sums: '%' and 'a/b' make 1 + 1, the spacer and backspace 0.5 +
    // 1.5, and enter takes 2 alone. Widening backspace to 2 would mean dropping the spacer.
    return (
      <Keypad controller={this.props.controller}>
        <KeypadRow>
          {views(this, ['a^2', 'a^b', '|a|'])}
          <div class="lmr-partition-placeholder" />
          {views(this, ['7', '8', '9'], { style: 'highlight' })}
          {view(this, '/')}
          <div class="lmr-partition-placeholder" />
          {views(this, ['%', 'a/b'])}
        </KeypadRow>
        <KeypadRow>
          {views(this, ['sqrt', 'nthroot', 'pi'])}
          <div class="lmr-partition-placeholder" />
          {views(this, ['4', '5', '6'], { style: 'highlight' })}
          {view(this, '*')}
          <div class="lmr-partition-placeholder" />
          {views(this, ['left', 'right'], { style: 'highlight' })}
        </KeypadRow>
        <KeypadRow>
          {views(this, ['sin', 'cos', 'tan'])}
          <div class="lmr-partition-placeholder" />
          {views(this, ['1', '2', '3'], { style: 'highlight' })}
          {view(this, '-')}
          <div class="lmr-partition-placeholder" />
          {spacer(0.5)}
          {view(this, 'backspace', { style: 'highlight', colspan: 1.5 })}
        </KeypadRow>
        <KeypadRow>
          {views(this, ['(', ')'])}
          {IfElse(() => this.controller.getReplaceCommaWith10Exp(), {
            // Takes the third column of the left block, after the two brackets, in place of the
            // comma.
            true: () => view(this, '10^n'),
            // Both branches give one key of default width, so the block stays three columns wide
            // whichever is shown.
            false: () => view(this, ','),
          })}
          <div class="lmr-partition-placeholder" />
          {views(this, ['0', '.'], { style: 'highlight' })}
          {views(this, ['ans', '+'])}
          <div class="lmr-partition-placeholder" />
          {view(this, 'enter', { style: 'blue', colspan: 2 })}
        </KeypadRow>
      </Keypad>
    );
  }
}
