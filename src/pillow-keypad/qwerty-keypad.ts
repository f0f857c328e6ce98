import { type KeypadRows, renderKeypad } from '#keypad/layout';
import { LMRViewPillowKeypad } from './lmrview-pillow-keypad';

export const qwerty: KeypadRows = [
  ['q', 'w', 'e', 'r', 't', 'y', 'u', 'i', 'o', 'p'],
  ['half', 'a', 's', 'd', 'f', 'g', 'h', 'j', 'k', 'l', 'half'],
  ['shift', 'z', 'x', 'c', 'v', 'b', 'n', 'm', ',', 'backspace'],
  ['=', '{', '}', '[', ']', '!', "'", 'pi', 'enter'],
];

export class PillowQwertyKeypad extends LMRViewPillowKeypad {
  template() {
    return renderKeypad(this, qwerty);
  }
}
