/*
 * Lays out the buttons for a one-line scientific calculator. Two spacers part the angle toggle,
 * the step buttons and the deleting keys, and the latter two ask for the narrow form.
 */
import { KeypadControlBar } from '#keypad/control-bar';
import { LMRViewBasic } from '../lmrview-basic';
import { angleToggle, backspaceButton, clearButton, stepButtons } from './control-buttons';

export class SingleExpressionScientificControlBar extends LMRViewBasic {
  template() {
    const { controller } = this;
    return (
      <KeypadControlBar controller={this.props.controller}>
        {angleToggle(controller)}
        <div class="lmr-spacer" />
        {stepButtons(controller)}
        <div class="lmr-spacer" />
        {clearButton(controller, { narrowButton: true })}
        {backspaceButton(controller, { narrowButton: true })}
      </KeypadControlBar>
    );
  }
}
