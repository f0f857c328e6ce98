/*
 * Hands the layout helper five rows of key names, where 'gap' parts the four calculator keys on
 * the left from three functions on the right.
 */
import { renderKeypad } from '#keypad/layout';
import { LMRViewBasic } from '../lmrview-basic';

export class SingleExpressionScientificKeypad extends LMRViewBasic {
  template() {
    return renderKeypad(this, [
      ['(', ')', 'x^2', 'sqrt', 'gap', 'x^3', 'x^y', 'ythroot'],
      ['7', '8', '9', '/', 'gap', 'pi', 'e^x', '!'],
      ['4', '5', '6', '*', 'gap', 'log', 'ln', '|x|'],
      ['1', '2', '3', '-', 'gap', 'sin', 'cos', 'tan'],
      ['0', '.', 'x/y', '+', 'gap', 'arcsin', 'arccos', 'arctan'],
    ]);
  }
}
