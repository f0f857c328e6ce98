/*
 * Holds the qwerty rows and renders them unshifted; the capital keypad shifts the same rows.
 */
import { type KeypadRows, renderKeypad } from '#keypad/layout';
import { LMRViewBasic } from '../lmrview-basic';

/**
 * The 'half' entries pad nine letters to ten columns, and 1.5 + 7 + 1.5 does the same for the last
 * row.
 */
export const qwerty: KeypadRows = [
  ['q', 'w', 'e', 'r', 't', 'y', 'u', 'i', 'o', 'p'],
  ['half', 'a', 's', 'd', 'f', 'g', 'h', 'j', 'k', 'l', 'half'],
  [['=', 1, { style: 'highlight' }], 'z', 'x', 'c', 'v', 'b', 'n', 'm', ',', 'backspace'],
  [['shift', 1.5], '(', ')', '[', ']', '!', "'", 'pi', ['enter', 1.5]],
];

export class SciQwertyKeypad extends LMRViewBasic {
  template() {
    return renderKeypad(this, qwerty);
  }
}
