/*
 * Renders the four-function keys in five rows, fitting the functions that the controller lists
 * into the first.
 */
import { renderKeypad } from '#keypad/layout';
import { LMRViewBasic } from '../lmrview-basic';
import { additionalKeys } from './additional-key';

export class FourFunctionKeypad extends LMRViewBasic {
  template() {
    const { controller, s } = this;
    const added = controller.getAdditionalFunctions().map((name) => additionalKeys[name]);
    // Two added keys halve the brackets: 0.5 + 0.5 + 2 + 1 for '/' makes 4, as wide as the other
    // rows. One added key with full brackets also makes 4.
    const bracket = added.length === 2 ? 0.5 : 1;
    return (
      <div role="group" aria-label={() => s('basic-calculator-narration-keypad')}>
        {renderKeypad(this, [
          [['(', bracket], [')', bracket], ...added, '/'],
          ['7', '8', '9', '*'],
          ['4', '5', '6', '-'],
          ['1', '2', '3', '+'],
          ['0', '.', 'ans', 'enter'],
        ])}
      </div>
    );
  }
}
