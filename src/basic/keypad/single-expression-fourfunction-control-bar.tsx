/*
 * Lays out the buttons for a one-line four-function calculator: the step buttons come first, then
 * clearing, then the backspace made for four-function calculators.
 */
import { KeypadControlBar } from '#keypad/control-bar';
import { LMRViewBasic } from '../lmrview-basic';
import { backspaceOfFourFunction, clearButton, stepButtons } from './control-buttons';

export class SingleExpressionFourFunctionControlBar extends LMRViewBasic {
  template() {
    const { controller } = this;
    return (
      <KeypadControlBar controller={this.props.controller}>
        {stepButtons(controller)}
        {clearButton(controller)}
        {backspaceOfFourFunction(controller)}
      </KeypadControlBar>
    );
  }
}
