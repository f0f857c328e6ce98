import { renderKeypad } from '#keypad/layout';
import { LMRViewPillowKeypad } from './lmrview-pillow-keypad';

export class PillowMainKeypad extends LMRViewPillowKeypad {
  template() {
    return renderKeypad(this, [
      ['a^2', 'a^b', '|a|', 'a/b', 'gap', '7', '8', '9', '/', 'gap', 'x', 'y'],
      ['(', ')', '<', '>', 'gap', '4', '5', '6', '*', 'gap', 'left', 'right'],
      ['sqrt', ',', '<=', '>=', 'gap', '1', '2', '3', '-', 'gap', 0.5, ['backspace', 1.5]],
      ['nthroot', 'pi', '%', 'a_b', 'gap', '0', '.', '=', '+', 'gap', ['enter', 2]],
    ]);
  }
}
