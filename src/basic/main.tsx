/** A whole basic calculator: its lines above a control bar and a keypad. */
import './main.css';
import { IS_APPLE, IS_IPAD } from '#browser';
import { isRedo, isUndo, lookupChar } from '#keys';
import { alert } from '#lib/aria';
import { FocusKeeper } from '#lib/focus-keeper';
import type { BrailleMode } from '#lib/vesko-helpers';
import { If, IfElse, type ViewClass } from '#lmrview';
import { monitor } from '#touchtracking';
import { BasicListView } from './basic-list-view';
import { BrailleKeypad } from './keypad/braille-keypad';
import { FourFunctionControlBar } from './keypad/fourfunction-control-bar';
import { FourFunctionKeypad } from './keypad/fourfunction-keypad';
import { ScientificControlBar } from './keypad/scientific-control-bar';
import { ScientificKeypad } from './keypad/scientific-keypad';
import { SingleExpressionFourFunctionControlBar } from './keypad/single-expression-fourfunction-control-bar';
import { SingleExpressionFourFunctionKeypad } from './keypad/single-expression-fourfunction-keypad';
import { SingleExpressionScientificControlBar } from './keypad/single-expression-scientific-control-bar';
import { SingleExpressionScientificKeypad } from './keypad/single-expression-scientific-keypad';
import { LMRViewBasic } from './lmrview-basic';
import type { BasicEvaluationMode } from './model';

/** Smaller calculators are drawn more densely; in pixels. */
const NARROW_BELOW = 570;
/**
 * Inclusive, unlike the width: a height of 540 counts as short, while a width of 570 does not
 * count as narrow.
 */
const SHORT_TO = 540;

type BasicView = ViewClass<LMRViewBasic>;

/**
 * The control bar has to come first in each pair, since the pair is taken apart by position. The
 * record type demands an entry for every evaluation mode, so a new mode without its views does not
 * compile.
 */
const keysByMode: Record<BasicEvaluationMode, [controlBar: BasicView, keypad: BasicView]> = {
  scientific: [ScientificControlBar, ScientificKeypad],
  singleExpressionScientific: [
    SingleExpressionScientificControlBar,
    SingleExpressionScientificKeypad,
  ],
  fourFunction: [FourFunctionControlBar, FourFunctionKeypad],
  singleExpressionFourFunction: [
    SingleExpressionFourFunctionControlBar,
    SingleExpressionFourFunctionKeypad,
  ],
};

/**
 * Keys pressed in the lines, the control bar or the keypad bubble up to one wrapper, which handles
 * the shortcuts for them all. Changes go out as dispatched actions, and the drawing reads them
 * back from the controller.
 */
export class BasicCalculatorView extends LMRViewBasic {
  /**
   * Unset until the wrapper mounts, which can be later than this view because the controller may
   * hold the drawing back. That is why it is called with a question mark.
   */
  private _focusKeeper: FocusKeeper | undefined;

  template() {
    return (
      <If predicate={() => this.controller.shouldRender()}>{() => this._renderCalculator()}</If>
    );
  }

  override didUpdate() {
    this._focusKeeper?.update();
  }

  /**
   * The kind of calculator is read once per call, whereas size, colors and font size are read
   * inside functions, so that each evaluation sees the controller's present values.
   */
  private _renderCalculator() {
    const { controller, s } = this;
    const isScientific = controller.isScientificCalc();
    return (
      <div
        class="lmr-calculator-api-container"
        style="width: 100%; height: 100%; position: relative;"
      >
        <div
          class={() => ({
            'lmr-calc-basic-main-wrapper': true,
            'lmr-container': true,
            'lmr-narrow': controller.containerSize.width < NARROW_BELOW,
            'lmr-short': controller.containerSize.height <= SHORT_TO,
            'lmr-scientific-calculator': isScientific,
            'lmr-four-function-calculator': !isScientific,
          })}
          x-ms-format-detection="none"
          onKeydown={(event) => this._pressKey(event)}
          didMount={(element) => {
            // Both helpers work on the real element, which does not exist before mounting.
            monitor(element);
            this._focusKeeper = new FocusKeeper(element);
          }}
          didUnmount={() => this._focusKeeper?.destroy()}
        >
          <div
            role="application"
            aria-label={() =>
              s(
                isScientific
                  ? 'basic-calculator-narration-calc-description-scientific'
                  : 'basic-calculator-narration-calc-description-fourfunction',
              )
            }
            class={() => ({
              'lmr-calc-basic-main': true,
              'lmr-inverted-colors': controller.getInvertedColors(),
              'lmr-projector-mode': controller.isProjectorMode(),
              'lmr-ipad': IS_IPAD,
              'lmr-has-background-color': controller.hasBackgroundColor(),
              'lmr-no-hyperlinks': !controller.getAllowLinks(),
            })}
            style={() => ({
              'font-size': `${controller.getFontSize()}px`,
              background: controller.getBackgroundColor(),
              color: controller.getTextColor(),
              filter: controller.getInvertedColors() ? 'invert(100%)' : 'none',
            })}
          >
            <BasicListView controller={this.props.controller} />
            {this._renderKeys()}
          </div>
        </div>
      </div>
    );
  }

  /**
   * Braille swaps the keypad alone; the control bar stands outside the choice and stays. The two
   * views get capitalized names because JSX would take lowercase ones for HTML tags.
   */
  private _renderKeys() {
    const { controller } = this.props;
    const [ControlBar, Keypad] = keysByMode[this.controller.options.evaluationMode];
    return (
      <div class="lmr-basic-keys">
        <ControlBar controller={controller} />
        <div class="lmr-basic-keypad-container">
          {IfElse(() => this.controller.renderAsBraille(), {
            true: () => <BrailleKeypad controller={controller} />,
            false: () => <Keypad controller={controller} />,
          })}
        </div>
      </div>
    );
  }

  /**
   * Undo and redo are tried first, so a key that counts as one of them never reaches the braille
   * hotkeys. Those work only while the controller offers braille controls.
   */
  private _pressKey(event: KeyboardEvent) {
    const { controller, dispatch } = this;
    const source = 'keyboard-shortcut';
    if (isUndo(event)) dispatch({ type: 'undo', source });
    else if (isRedo(event)) dispatch({ type: 'redo', source });
    else if (isBrailleHotkey(event) && controller.getBrailleControls()) {
      this._pressBrailleHotkey(lookupChar(event));
    }
  }

  /**
   * For example, "N" sets the mode 'nemeth' and speaks the message ending in "nemeth", while "X"
   * sets 'none' and speaks the one ending in "braille-off". Characters outside the table other
   * than "6" do nothing.
   */
  private _pressBrailleHotkey(character = '') {
    const { controller, dispatch, s } = this;
    const brailleMode = brailleHotkeys[character];
    // The mode 'none' is a non-empty string and passes this test, too; only a character without an
    // entry fails it.
    if (brailleMode) {
      dispatch({ type: 'set-braille-mode', mode: brailleMode });
      const word = brailleMode === 'none' ? 'braille-off' : brailleMode;
      alert(s(`basic-calculator-narration-hotkey-${word}`));
    } else if (character === '6') {
      // Worked out before the dispatch: the action and the spoken message must both mean the new
      // state, and asking the controller again afterwards could give the opposite.
      const mode = !controller.getSixKeyInput();
      dispatch({ type: 'set-six-key-input', mode });
      alert(s(`basic-calculator-narration-hotkey-six-key-input-${mode ? 'on' : 'off'}`));
    }
  }
}

/**
 * Keys are compared exactly, so only capitals match. Partial makes the type admit that a character
 * may have no mode.
 */
const brailleHotkeys: Partial<Record<string, BrailleMode>> = {
  N: 'nemeth',
  U: 'ueb',
  Q: 'none',
  X: 'none',
};

/** Ctrl on Apple keyboards, where Alt types other characters; Alt elsewhere. */
function isBrailleHotkey({ altKey, ctrlKey, metaKey, shiftKey }: KeyboardEvent): boolean {
  // Alt together with Ctrl is refused because Windows reports AltGr that way, and typing a
  // character with AltGr must not switch braille.
  const hasChord = IS_APPLE ? ctrlKey && !altKey : altKey && !ctrlKey;
  return hasChord && !metaKey && !shiftKey;
}
