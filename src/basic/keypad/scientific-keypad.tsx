/** The keys of the scientific calculator, which the control bar chooses among. */
import { SwitchUnion } from '#lmrview';
import { LMRViewBasic } from '../lmrview-basic';
import { SciCapitalLettersKeypad } from './sci-capital-letters-keypad';
import { SciCapitalQwertyKeypad } from './sci-capital-qwerty-keypad';
import { SciFunctionsKeypad } from './sci-functions-keypad';
import { SciKeypad } from './sci-keypad';
import { SciLettersKeypad } from './sci-letters-keypad';
import { SciQwertyKeypad } from './sci-qwerty-keypad';

/**
 * Shows one keypad at a time, picked by the keyboard mode that the controller reports.
 */
export class ScientificKeypad extends LMRViewBasic {
  template() {
    // Taken from the props, not from this.controller, because it is handed on unchanged to the
    // keypads, which expect the prop in that form.
    const { controller } = this.props;
    return (
      <div role="group" aria-label={() => this.s('basic-calculator-narration-keypad')}>
        {SwitchUnion(() => this.controller.getKeyboardMode(), {
          // The names in this table must match the values of getKeyboardMode(). Each entry is a
          // function, so listing a keypad here does not yet create it.
          main: () => <SciKeypad controller={controller} />,
          qwerty: () => <SciQwertyKeypad controller={controller} />,
          letters: () => <SciLettersKeypad controller={controller} />,
          capitalQwerty: () => <SciCapitalQwertyKeypad controller={controller} />,
          capitalLetters: () => <SciCapitalLettersKeypad controller={controller} />,
          functions: () => <SciFunctionsKeypad controller={controller} />,
        })}
      </div>
    );
  }
}
