/** The keypad that shows first: digits, operators and the ways to all other keys. */
import './numbers.css';
import { KeypadButton } from '#keypad/btn';
import { Keypad } from '#keypad/keypad';
import { spacer, view, views } from '#keypad/keys';
import { KeypadRow } from '#keypad/row';
import { LMRViewGraphing } from './lmrview-graphing';

export class GraphingNumbersKeypad extends LMRViewGraphing {
  template() {
    return (
      <Keypad controller={this.props.controller}>
        <KeypadRow>
          {views(this, ['boldX', 'boldY', 'a^2', 'a^b'])}
          {spacer(0.5)}
          {views(this, ['7', '8', '9'], { style: 'highlight' })}
          {view(this, '/')}
          {spacer(0.5)}
          {this.renderFunctionsButton()}
        </KeypadRow>
        <KeypadRow>
          {views(this, ['(', ')', '<', '>'])}
          {spacer(0.5)}
          {views(this, ['4', '5', '6'], { style: 'highlight' })}
          {view(this, '*')}
          {spacer(0.5)}
          {views(this, ['left', 'right'], { style: 'highlight' })}
        </KeypadRow>
        <KeypadRow>
          {views(this, ['|a|', ',', '<=', '>='])}
          {spacer(0.5)}
          {views(this, ['1', '2', '3'], { style: 'highlight' })}
          {view(this, '-')}
          {spacer(1)}
          {view(this, 'backspace', { style: 'highlight', colspan: 1.5 })}
        </KeypadRow>
        <KeypadRow>
          <div class="lmr-abc-audio-container">
            {this.renderLettersButton()}
            {this.renderAudioButton()}
          </div>
          {views(this, ['sqrt', 'pi'])}
          {spacer(0.5)}
          {views(this, ['0', '.'], { style: 'highlight' })}
          {views(this, ['=', '+'])}
          {spacer(0.5)}
          {view(this, 'enter', { style: 'blue', colspan: 2 })}
        </KeypadRow>
      </Keypad>
    );
  }

  private renderFunctionsButton() {
    const { controller, s } = this;
    return (
      <KeypadButton
        command="functions"
        ariaLabel={() => s('graphing-calculator-narration-functions')}
        colspan={2}
        style="highlight"
        active={() => controller.isKeypadFunctionsPopoverOpen()}
        onTap={() => this.dispatch({ type: 'keypad/functions' })}
      >
        {() =>
          controller.isNarrow()
            ? s('graphing-calculator-button-funcs')
            : s('graphing-calculator-button-functions')
        }
      </KeypadButton>
    );
  }

  private renderLettersButton() {
    return (
      <KeypadButton
        command="ABC"
        ariaLabel={() => this.s('graphing-calculator-narration-toggle-letters')}
        colspan={1}
        style="highlight"
        onTap={() => this.dispatch({ type: 'keypad/abc' })}
      >
        {() => (this.controller.getLayoutMeasurements().width <= 600 ? 'ABC' : 'A B C')}
      </KeypadButton>
    );
  }

  private renderAudioButton() {
    return (
      <KeypadButton
        command="Audio"
        ariaLabel={() => this.s('graphing-calculator-narration-toggle-audio-trace')}
        colspan={1}
        style="highlight"
        disabled={() => !this.controller.canAudioTrace()}
        onTap={() => this.dispatch({ type: 'keypad/audio-trace', command: 'on' })}
      >
        <i class="lmr-icon-volume" />
      </KeypadButton>
    );
  }
}
