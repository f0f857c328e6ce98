/*
 * Renders the function keys of the scientific calculator in four rows of seven entries, with the
 * gap fourth in each so that the two blocks line up.
 */
import { view } from '#keypad/keys';
import { renderKeypad } from '#keypad/layout';
import { IfElse } from '#lmrview';
import { LMRViewBasic } from '../lmrview-basic';

export class SciFunctionsKeypad extends LMRViewBasic {
  template() {
    // Built as a view because the key depends on a controller setting; it fills one entry,
    // whichever key is chosen.
    const roundOrReciprocal = IfElse(() => this.controller.getReplaceRoundWithReciprocal(), {
      true: () => view(this, 'a^{-1}'),
      false: () => view(this, 'round'),
    });
    return (
      <div class="lmr-sci-func-keypad">
        {renderKeypad(this, [
          ['sin', 'cos', 'tan', 'gap', 'a^b', 'sqrt', 'nthroot'],
          ['arcsin', 'arccos', 'arctan', 'gap', 'e^x', 'abs', roundOrReciprocal],
          ['mean', 'stdev', 'stdevp', 'gap', 'ln', 'log', 'backspace'],
          ['nPr', 'nCr', '!', 'gap', 'e', 'pi', 'enter'],
        ])}
      </div>
    );
  }
}
