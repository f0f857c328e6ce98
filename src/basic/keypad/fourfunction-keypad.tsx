import { Keypad } from '#keypad/keypad';
import { view, views } from '#keypad/keys';
import { KeypadRow } from '#keypad/row';
import { LMRViewBasic } from '../lmrview-basic';
import { additionalKeys } from './additional-key';

export class FourFunctionKeypad extends LMRViewBasic {
  template() {
    const { controller, s } = this;
    const added = controller.getAdditionalFunctions().map((name) => additionalKeys[name]);
    const bracket = { colspan: added.length === 2 ? 0.5 : 1 };
    return (
      <div role="group" aria-label={() => s('basic-calculator-narration-keypad')}>
        <Keypad controller={this.props.controller}>
          <KeypadRow>
            {views(this, ['(', ')'], bracket)}
            {views(this, [...added, '/'])}
          </KeypadRow>
          <KeypadRow>
            {views(this, ['7', '8', '9'], { style: 'highlight' })}
            {view(this, '*')}
          </KeypadRow>
          <KeypadRow>
            {views(this, ['4', '5', '6'], { style: 'highlight' })}
            {view(this, '-')}
          </KeypadRow>
          <KeypadRow>
            {views(this, ['1', '2', '3'], { style: 'highlight' })}
            {view(this, '+')}
          </KeypadRow>
          <KeypadRow>
            {views(this, ['0', '.'], { style: 'highlight' })}
            {view(this, 'ans')}
            {view(this, 'enter', { style: 'blue' })}
          </KeypadRow>
        </Keypad>
      </div>
    );
  }
}
