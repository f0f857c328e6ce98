/*
 * Holds the alphabet rows and renders them as they stand. The rows are exported for the capital
 * keypad, which shifts them, so an edit here changes both; entries with a width or style are
 * written as arrays.
 */
import { type KeypadRows, renderKeypad } from '#keypad/layout';
import { LMRViewBasic } from '../lmrview-basic';

/** The letters in the order of the alphabet. */
export const letters: KeypadRows = [
  ['a', 'b', 'c', 'd', 'e', 'f', 'g', 'h', 'i', 'j'],
  ['k', 'l', 'm', 'n', 'o', 'p', 'q', 'r', 's', 't'],
  [['=', 1, { style: 'highlight' }], ',', 'u', 'v', 'w', 'x', 'y', 'z', 'pi', 'backspace'],
  [['shift', 2], '(', ')', '[', ']', '!', "'", ['enter', 2]],
];

export class SciLettersKeypad extends LMRViewBasic {
  template() {
    return renderKeypad(this, letters);
  }
}
