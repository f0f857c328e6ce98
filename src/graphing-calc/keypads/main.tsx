/**
 * The keypad of a graphing calculator, with the buttons that hide it and bring it back.
 *
 * It slides over the bottom of the calculator. Whether it is open and which keys it shows is for
 * the controller to say.
 */
import './main.css';
import { Tooltip } from '#lib/tooltip';
import { If, SwitchUnion } from '#lmrview';
import { AudioTraceKeypad } from './audio';
import { FunctionsPopover } from './functions-popover';
import { GraphingLettersKeypad } from './letters';
import { GraphingCapitalLettersKeypad } from './letters-capital';
import { LMRViewGraphing } from './lmrview-graphing';
import { GraphingNumbersKeypad } from './numbers';
import { GraphingQwertyKeypad } from './qwerty';
import { GraphingCapitalQwertyKeypad } from './qwerty-capital';

/**
 * The keys container stays mounted while the keypad is closed: closing only changes its style and
 * sets aria-hidden, so there is still an element to slide away. The hide and show buttons exclude
 * each other, as one needs an open keypad and the other a closed one, and both need canToggle. No
 * open state is stored here. A tap dispatches an action, and the functions in the template read
 * the controller again when the view updates.
 */
export class GraphingKeypadContainer extends LMRViewGraphing {
  template() {
    const { controller, s } = this;
    // A function rather than a value, so that the colour is read anew on each update. The keys and
    // both buttons share it.
    const background = () => ({ background: controller.getPillboxBackgroundColor() });
    return (
      <div class="lmr-keypad" role="complementary" aria-label="Keypad">
        <div
          class="lmr-keys-container"
          style={() => this.getSlideStyle()}
          aria-hidden={() => !controller.isKeypadOpen() || undefined}
        >
          <div class="lmr-keys-background lmr-do-not-blur" style={background}>
            <div class="lmr-keys">
              {this.renderLayout()}
              <If predicate={() => controller.isKeypadFunctionsPopoverOpen()}>
                {() => <FunctionsPopover controller={this.props.controller} />}
              </If>
            </div>
            <If predicate={() => this.canToggle() && controller.isKeypadOpen()}>
              {() => (
                <div class="lmr-minimize-keypad-container" style={() => this.getButtonStyle()}>
                  <Tooltip
                    tooltip={() => s('graphing-calculator-label-hide-keypad')}
                    gravity="ne"
                    offset={{ left: 6 }}
                  >
                    <div
                      class="lmr-minimize-keypad"
                      role="button"
                      aria-label={() => s('graphing-calculator-narration-hide-keypad')}
                      style={() => ({
                        ...background(),
                        'border-bottom-color': controller.getPillboxBackgroundColor(),
                      })}
                      onTap={() => this.setMinimized(true)}
                    >
                      <i class="lmr-icon-keyboard" />
                      <i class="lmr-icon-caret-down" />
                    </div>
                  </Tooltip>
                </div>
              )}
            </If>
          </div>
        </div>
        <If predicate={() => this.shouldShowShowButton()}>
          {() => (
            <div class="lmr-show-keypad-container" style={() => this.getButtonStyle()}>
              <Tooltip tooltip={() => s('graphing-calculator-label-show-keypad')} gravity="ne">
                <div
                  class="lmr-btn-flat-gray lmr-show-keypad lmr-do-not-blur"
                  role="button"
                  aria-label={() => s('graphing-calculator-narration-show-keypad')}
                  style={background}
                  onTap={() => this.setMinimized(false)}
                >
                  <i class="lmr-icon-keyboard lmr-do-not-blur" />
                  <i class="lmr-icon-caret-up lmr-do-not-blur" />
                </div>
              </Tooltip>
            </div>
          )}
        </If>
      </div>
    );
  }

  /**
   * Mounts the one keypad whose name getKeypadLayout returns. The property names must match those
   * layout names, so a new layout needs an entry here. Small and capital letters are separate
   * components, not two states of one.
   */
  private renderLayout() {
    const { controller } = this.props;
    return SwitchUnion(() => this.controller.getKeypadLayout(), {
      mainNumbers: () => <GraphingNumbersKeypad controller={controller} />,
      letters: () => <GraphingQwertyKeypad controller={controller} />,
      capitalLetters: () => <GraphingCapitalQwertyKeypad controller={controller} />,
      noQwertyLetters: () => <GraphingLettersKeypad controller={controller} />,
      noQwertyCapitalLetters: () => <GraphingCapitalLettersKeypad controller={controller} />,
      audio: () => <AudioTraceKeypad controller={controller} />,
    });
  }

  /**
   * In any braille mode other than 'none' neither button appears, whether the keypad is open or
   * closed.
   */
  private canToggle(): boolean {
    return this.controller.getBrailleMode() === 'none' && this.controller.canMinimizeKeypad();
  }

  /**
   * Every condition must hold. With a closed keypad and a hidden list the button appears only
   * during audio trace; with the list in view it appears without it, unless the list is being
   * edited or a file is dragged over.
   */
  private shouldShowShowButton(): boolean {
    const { controller } = this;
    return (
      this.canToggle() &&
      !controller.isKeypadOpen() &&
      !controller.isInEditListMode() &&
      // It would catch files that are dropped on the list.
      !controller.isFileDraggedOver() &&
      (controller.isListVisible() || controller.inAudioTraceMode())
    );
  }

  /**
   * Both buttons end here, the hide button with true and the show button with false. It changes
   * nothing itself: the view follows once isKeypadOpen answers differently.
   */
  private setMinimized(minimized: boolean) {
    this.dispatch({ type: 'keypad/set-minimized', minimized });
  }

  /** Beside a low list, or at its end: over the corner the buttons would cover the row in work. */
  private getButtonStyle() {
    const { controller } = this;
    const { width } = controller.computeMajorLayout().list;
    // The min() keeps the left edge at least 70px away from the right end. In a container 400px
    // wide, a list of 300px puts the button at 300px, but one of 380px puts it at 330px. When the
    // list is not low, left stays unset and the stylesheet decides.
    return { left: controller.isListLow() ? `min(${width}px, 100% - 70px)` : undefined };
  }

  /** It slides away, but comes in its place: the first keys may be pressed before it is all there. */
  private getSlideStyle() {
    const isClosed = !this.controller.isKeypadOpen();
    // A browser takes the transition from the style being changed to. Closing sets it together
    // with the transform, so the keypad glides; opening drops both at once, so it jumps into
    // place. A narrow calculator has no glide either way.
    const slides = isClosed && !this.controller.isNarrow();
    // The height is handed to the stylesheet as a custom property, while the way down is a fixed
    // 255px. Undefined leaves a property out of the inline style, which is how an open keypad gets
    // rid of the closed look.
    return {
      '--lmr-keypad-height': `${this.controller.getKeypadHeight()}px`,
      transition: slides ? 'transform .3s, opacity .3s' : undefined,
      opacity: isClosed ? '0' : undefined,
      transform: isClosed ? 'translate3d(0, 255px, 0)' : undefined,
    };
  }
}
