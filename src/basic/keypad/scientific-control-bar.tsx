/*
 * Puts together the control bar of the scientific calculator: layout tabs, angle toggle, undo and
 * redo, clear and settings. It has no backspace button, since each scientific keypad carries that
 * key itself. The tabs get the braille check as a function, to be asked when needed.
 */
import { KeypadControlBar } from '#keypad/control-bar';
import { renderLayoutTabs } from '#keypad/layout-tabs';
import { LMRViewBasic } from '../lmrview-basic';
import { angleToggle, clearOrClearAllButton, settingsButton, stepButtons } from './control-buttons';

export class ScientificControlBar extends LMRViewBasic {
  template() {
    const { controller } = this;
    return (
      <KeypadControlBar controller={this.props.controller}>
        {renderLayoutTabs(controller, 'basic-calculator-button-controlbar-func', () =>
          controller.renderAsBraille(),
        )}
        {angleToggle(controller)}
        {stepButtons(controller)}
        {clearOrClearAllButton(controller)}
        {settingsButton(controller)}
      </KeypadControlBar>
    );
  }
}
