/** The keypad as the host sees it. It fills its element. */
import './main.css';
import { SwitchUnion } from '#lmrview';
import { monitor } from '#touchtracking';
import { PillowCapitalQwertyKeypad } from './capital-qwerty-keypad';
import { PillowControlBar } from './control-bar';
import { PillowFunctionsKeypad } from './functions-keypad';
import { LMRViewPillowKeypad } from './lmrview-pillow-keypad';
import { PillowMainKeypad } from './main-keypad';
import { PillowQwertyKeypad } from './qwerty-keypad';

export class PillowKeypadView extends LMRViewPillowKeypad {
  template() {
    const { controller } = this.props;
    return (
      <div
        class="lmr-calculator-api-container"
        style="width: 100%; height: 100%; position: relative;"
      >
        <div class="lmr-do-not-blur lmr-container lmr-api-shared-keypad-root" didMount={monitor}>
          <PillowControlBar controller={controller} />
          <div role="group" aria-label={() => this.s('shared-calculator-narration-keypad')}>
            {SwitchUnion(() => this.controller.getKeyboardMode(), {
              main: () => <PillowMainKeypad controller={controller} />,
              qwerty: () => <PillowQwertyKeypad controller={controller} />,
              capitalQwerty: () => <PillowCapitalQwertyKeypad controller={controller} />,
              functions: () => <PillowFunctionsKeypad controller={controller} />,
            })}
          </div>
        </div>
      </div>
    );
  }
}
