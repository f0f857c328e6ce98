import { KeypadControlBar } from '#keypad/control-bar';
import { If, IfElse } from '#lmrview';
import { LMRViewBasic } from '../lmrview-basic';
import {
  angleToggle,
  clearAllButton,
  clearButton,
  layoutButton,
  redoButton,
  undoButton,
} from './control-buttons';
import SettingsControlButton from './settings-control-button';

const words = {
  main: { button: 'main', narration: 'main' },
  letters: { button: 'abc', narration: 'abc' },
  functions: { button: 'func', narration: 'functions' },
};

export class ScientificControlBar extends LMRViewBasic {
  template() {
    const { controller } = this;
    const letterModes = ['qwerty', 'capitalQwerty', 'letters', 'capitalLetters'] as const;
    return (
      <KeypadControlBar controller={this.props.controller}>
        {layoutButton(controller, 'main', words.main, 'main')}
        {layoutButton(controller, 'ABC', words.letters, ...letterModes)}
        {layoutButton(controller, 'functions', words.functions, 'functions')}
        {angleToggle(controller)}
        {undoButton(controller)}
        {redoButton(controller)}
        {IfElse(() => controller.shouldShowClear(), {
          true: () => clearButton(controller),
          false: () => clearAllButton(controller),
        })}
        <If predicate={() => controller.getSettingsMenu()}>
          {() => <SettingsControlButton controller={this.props.controller} />}
        </If>
      </KeypadControlBar>
    );
  }
}
