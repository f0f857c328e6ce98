import { KeypadControlBar } from '#keypad/control-bar';
import { If, IfElse } from '#lmrview';
import { LMRViewBasic } from '../lmrview-basic';
import {
  backspaceButton,
  clearAllButton,
  clearButton,
  redoButton,
  undoButton,
} from './control-buttons';
import SettingsControlButton from './settings-control-button';

export class FourFunctionControlBar extends LMRViewBasic {
  template() {
    const { controller } = this;
    return (
      <KeypadControlBar controller={this.props.controller}>
        {undoButton(controller)}
        {redoButton(controller)}
        {IfElse(() => controller.shouldShowClear(), {
          true: () => clearButton(controller),
          false: () => clearAllButton(controller),
        })}
        <If predicate={() => controller.getRestrictedEditing()}>
          {() => <div class="lmr-spacer-2" />}
        </If>
        <If predicate={() => !controller.renderAsBraille()}>
          {() => backspaceButton(controller, { disabled: () => !controller.canBackspace() })}
        </If>
        <If predicate={() => controller.getSettingsMenu()}>
          {() => <SettingsControlButton controller={this.props.controller} />}
        </If>
      </KeypadControlBar>
    );
  }
}
