/*
 * Renders the shared alphabet rows after passing them through shifted, so layout changes belong in
 * those rows.
 */
import { renderKeypad, shifted } from '#keypad/layout';
import { LMRViewBasic } from '../lmrview-basic';
import { letters } from './sci-letters-keypad';

export class SciCapitalLettersKeypad extends LMRViewBasic {
  template() {
    return renderKeypad(this, shifted(letters));
  }
}
