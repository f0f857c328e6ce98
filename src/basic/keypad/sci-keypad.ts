/*
 * Renders the main scientific keys as four rows, split by gaps into three blocks.
 */
import { view } from '#keypad/keys';
import { renderKeypad } from '#keypad/layout';
import { IfElse } from '#lmrview';
import { LMRViewBasic } from '../lmrview-basic';

export class SciKeypad extends LMRViewBasic {
  template() {
    // Swaps a single key in place, so the row keeps its width. In the right block each row comes
    // to two columns, as in 0.5 + 1.5 beside backspace.
    const commaOrExponent = IfElse(() => this.controller.getReplaceCommaWith10Exp(), {
      true: () => view(this, '10^n'),
      false: () => view(this, ','),
    });
    return renderKeypad(this, [
      ['a^2', 'a^b', '|a|', 'gap', '7', '8', '9', '/', 'gap', '%', 'a/b'],
      ['sqrt', 'nthroot', 'pi', 'gap', '4', '5', '6', '*', 'gap', 'left', 'right'],
      ['sin', 'cos', 'tan', 'gap', '1', '2', '3', '-', 'gap', 0.5, ['backspace', 1.5]],
      ['(', ')', commaOrExponent, 'gap', '0', '.', 'ans', '+', 'gap', ['enter', 2]],
    ]);
  }
}
