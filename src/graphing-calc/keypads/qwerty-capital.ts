/*
 * Draws the rows of makeQwerty, with shift lit, after shifted has changed them to capitals.
 */
import { renderKeypad, shifted } from '#keypad/layout';
import { LMRViewGraphing } from './lmrview-graphing';
import { makeQwerty } from './qwerty';

export class GraphingCapitalQwertyKeypad extends LMRViewGraphing {
  template() {
    return renderKeypad(this, shifted(makeQwerty(true)));
  }
}
