/*
 * Puts together the control bar of the four-function calculator from the shared button builders.
 * Backspace comes after the step and clear buttons, and its builder also supplies the gap for
 * hidden undo and redo.
 */
import { KeypadControlBar } from '#keypad/control-bar';
import { LMRViewBasic } from '../lmrview-basic';
import {
  backspaceOfFourFunction,
  clearOrClearAllButton,
  settingsButton,
  stepButtons,
} from './control-buttons';

export class FourFunctionControlBar extends LMRViewBasic {
  template() {
    const { controller } = this;
    return (
      <KeypadControlBar controller={this.props.controller}>
        {stepButtons(controller)}
        {clearOrClearAllButton(controller)}
        {backspaceOfFourFunction(controller)}
        {settingsButton(controller)}
      </KeypadControlBar>
    );
  }
}
