/*
 * Renders the shared qwerty rows after passing them through shifted, so it keeps no key list
 * itself.
 */
import { renderKeypad, shifted } from '#keypad/layout';
import { LMRViewBasic } from '../lmrview-basic';
import { qwerty } from './sci-qwerty-keypad';

export class SciCapitalQwertyKeypad extends LMRViewBasic {
  template() {
    return renderKeypad(this, shifted(qwerty));
  }
}
