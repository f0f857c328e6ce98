import { KeypadControlBar } from '#keypad/control-bar';
import { If } from '#lmrview';
import { LMRViewBasic } from '../lmrview-basic';
import { backspaceButton, clearButton, redoButton, undoButton } from './control-buttons';

export class SingleExpressionFourFunctionControlBar extends LMRViewBasic {
  template() {
    const { controller } = this;
    return (
      <KeypadControlBar controller={this.props.controller}>
        {undoButton(controller)}
        {redoButton(controller)}
        {clearButton(controller)}
        <If predicate={() => controller.getRestrictedEditing()}>
          {() => <div class="lmr-spacer-2" />}
        </If>
        <If predicate={() => !controller.renderAsBraille()}>
          {() => backspaceButton(controller, { disabled: () => !controller.canBackspace() })}
        </If>
      </KeypadControlBar>
    );
  }
}
