import { renderKeypad, shifted } from '#keypad/layout';
import { LMRViewPillowKeypad } from './lmrview-pillow-keypad';
import { qwerty } from './qwerty-keypad';

export class PillowCapitalQwertyKeypad extends LMRViewPillowKeypad {
  template() {
    return renderKeypad(this, shifted(qwerty));
  }
}
