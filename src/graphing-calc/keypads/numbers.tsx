/** The keypad that shows first: digits, operators and the ways to all other keys. */
import './numbers.css';
import { KeypadButton } from '#keypad/btn';
import { renderKeypad } from '#keypad/layout';
import { LMRViewGraphing } from './lmrview-graphing';

export class GraphingNumbersKeypad extends LMRViewGraphing {
  template() {
    // The two buttons share one container and so take one entry of the last row. Their colspans of
    // 1 each make it as wide as two plain keys.
    const lettersAndAudio = (
      <div class="lmr-abc-audio-container">
        {this.renderLettersButton()}
        {this.renderAudioButton()}
      </div>
    );
    // A bare number is a gap and a pair gives a key its width; other keys count 1. Each row must
    // add up to 11 to stay aligned: the third is 4 + 0.5 + 4 + 1 + 1.5.
    return renderKeypad(this, [
      ['boldX', 'boldY', 'a^2', 'a^b', 0.5, '7', '8', '9', '/', 0.5, this.renderFunctionsButton()],
      ['(', ')', '<', '>', 0.5, '4', '5', '6', '*', 0.5, 'left', 'right'],
      ['|a|', ',', '<=', '>=', 0.5, '1', '2', '3', '-', 1, ['backspace', 1.5]],
      [lettersAndAudio, 'sqrt', 'pi', 0.5, '0', '.', '=', '+', 0.5, ['enter', 2]],
    ]);
  }

  /**
   * Lit by the same controller flag that mounts the popover in the container, so the two cannot
   * disagree. The tap sends the same action whether the popover is open or not.
   */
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

  /**
   * The width of 600 still belongs to the tight label: 600 gives 'ABC', 601 gives 'A B C'.
   */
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

  /**
   * The command is always 'on', so this button starts the audio trace but does not end it.
   */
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
