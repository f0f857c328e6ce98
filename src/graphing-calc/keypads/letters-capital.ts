/*
 * Draws the capital letters by applying shifted to the rows of letters.
 */
import { renderKeypad, shifted } from '#keypad/layout';
import { letters } from './letters';
import { LMRViewGraphing } from './lmrview-graphing';

export class GraphingCapitalLettersKeypad extends LMRViewGraphing {
  template() {
    return renderKeypad(this, shifted(letters));
  }
}
