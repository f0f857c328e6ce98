/*
 * Builds the one-line scientific keypad out of five rows. Each row has four calculator keys, then
 * a placeholder, then three functions, so a key added to one row alone would break the common
 * pattern. The digits and the decimal point are drawn in a call of their own because the highlight
 * style applies to a whole call; the operators beside them, and the fraction key, are drawn
 * without it.
 */
import { Keypad } from '#keypad/keypad';
import { view, views } from '#keypad/keys';
import { KeypadRow } from '#keypad/row';
import { LMRViewBasic } from '../lmrview-basic';

export class SingleExpressionScientificKeypad extends LMRViewBasic {
  template() {
    return (
      <Keypad controller={this.props.controller}>
        <KeypadRow>
          {views(this, ['(', ')', 'x^2', 'sqrt'])}
          <div class="lmr-partition-placeholder" />
          {views(this, ['x^3', 'x^y', 'ythroot'])}
        </KeypadRow>
        <KeypadRow>
          {views(this, ['7', '8', '9'], { style: 'highlight' })}
          {view(this, '/')}
          <div class="lmr-partition-placeholder" />
          {views(this, ['pi', 'e^x', '!'])}
        </KeypadRow>
        <KeypadRow>
          {views(this, ['4', '5', '6'], { style: 'highlight' })}
          {view(this, '*')}
          <div class="lmr-partition-placeholder" />
          {views(this, ['log', 'ln', '|x|'])}
        </KeypadRow>
        <KeypadRow>
          {views(this, ['1', '2', '3'], { style: 'highlight' })}
          {view(this, '-')}
          <div class="lmr-partition-placeholder" />
          {views(this, ['sin', 'cos', 'tan'])}
        </KeypadRow>
        <KeypadRow>
          {views(this, ['0', '.'], { style: 'highlight' })}
          {views(this, ['x/y', '+'])}
          <div class="lmr-partition-placeholder" />
          {views(this, ['arcsin', 'arccos', 'arctan'])}
        </KeypadRow>
      </Keypad>
    );
  }
}
