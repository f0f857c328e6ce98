/*
 * Draws a four-column keypad and fits the controller's additional functions into its top and
 * bottom rows.
 */
import { renderKeypad } from '#keypad/layout';
import { LMRViewBasic } from '../lmrview-basic';
import { additionalKeys } from './additional-key';

export class SingleExpressionFourFunctionKeypad extends LMRViewBasic {
  template() {
    const { controller, s } = this;
    const added = controller.getAdditionalFunctions().map((name) => additionalKeys[name]);
    // Counting an extra as one unit, both rows stay four wide: 1.5 + 1.5 + 1 with two extras, 2 +
    // 2 with fewer.
    const bracket = added.length === 2 ? 1.5 : 2;
    return (
      <div role="group" aria-label={() => s('basic-calculator-narration-keypad')}>
        {renderKeypad(this, [
          [['(', bracket], [')', bracket], ...added.slice(1)],
          ['7', '8', '9', '/'],
          ['4', '5', '6', '*'],
          ['1', '2', '3', '-'],
          ['0', ['.', added.length > 0 ? 1 : 2], ...added.slice(0, 1), '+'],
        ])}
      </div>
    );
  }
}
