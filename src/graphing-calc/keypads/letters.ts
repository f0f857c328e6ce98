/*
 * Keeps the alphabetical letters as rows of data and draws them with renderKeypad.
 */
import { type KeypadRows, renderKeypad } from '#keypad/layout';
import { LMRViewGraphing } from './lmrview-graphing';

/**
 * Fixed as literal names, so that they still count as key names when spread into the last row of
 * letters.
 */
export const symbols = ['a_b', '!%_left', '[]_left', '{}_left', '~:_left', ",'_left"] as const;

/** The letters in the order of the alphabet. */
export const letters: KeypadRows = [
  ['a', 'b', 'c', 'd', 'e', 'f', 'g', 'h', 'i', 'j'],
  ['k', 'l', 'm', 'n', 'o', 'p', 'q', 'r', 's', 't'],
  ['shift', 'u', 'v', 'w', 'x', 'y', 'z', 'theta', ['backspace', 2]],
  [['123', 2], ...symbols, ['enter', 2]],
];

export class GraphingLettersKeypad extends LMRViewGraphing {
  template() {
    return renderKeypad(this, letters);
  }
}
