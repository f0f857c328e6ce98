import { renderKeypad } from '#keypad/layout';
import { LMRViewPillowKeypad } from './lmrview-pillow-keypad';

export class PillowFunctionsKeypad extends LMRViewPillowKeypad {
  template() {
    return renderKeypad(this, [
      ['sin', 'cos', 'tan', 'gap', 'ln', 'log', 'backspace'],
      ['arcsin', 'arccos', 'arctan', 'gap', 'e^x', 'abs', 'round'],
      ['mean', 'stdev', 'stdevp', 'gap', 'a^b', 'sqrt', 'nthroot'],
      ['nPr', 'nCr', '!', 'gap', 'e', '%', 'enter'],
    ]);
  }
}
