/*
 * Describes the letter keypad as plain rows and draws them with shift unlit. The capital keypad
 * builds on the same rows, so a key changed here changes there too.
 */
import { type KeypadRows, renderKeypad } from '#keypad/layout';
import { symbols } from './letters';
import { LMRViewGraphing } from './lmrview-graphing';

/**
 * The third row adds up to 10, like the ten letters above it.
 */
export const makeQwerty = (isShiftActive: boolean): KeypadRows => [
  ['q', 'w', 'e', 'r', 't', 'y', 'u', 'i', 'o', 'p'],
  ['a', 's', 'd', 'f', 'g', 'h', 'j', 'k', 'l', 'theta'],
  [
    ['shift', 1.364, { active: isShiftActive }],
    ...([0.136, 'z', 'x', 'c', 'v', 'b', 'n', 'm', 0.136] as const),
    ['backspace', 1.364],
  ],
  [['123', 1.818], 0.182, ...symbols, 0.182, ['enter', 1.818]],
];

export class GraphingQwertyKeypad extends LMRViewGraphing {
  template() {
    return renderKeypad(this, makeQwerty(false));
  }
}
