/**
 * The keypad of a graphing calculator, with the buttons that hide it and bring it back.
 *
 * It slides over the bottom of the calculator. Whether it is open and which keys it shows is for
 * the controller to say; only the place of the functions popover is found out here, since it hangs
 * from a key.
 */
import './main.css';
import { deepEqual } from '#core/lib/deep-equal';
import { Tooltip } from '#lib/tooltip';
import { If, SwitchUnion } from '#lmrview';
import { fitPopover } from '#lmrview-helpers/fit-popover';
import { AudioTraceKeypad } from './audio';
import { FunctionsPopover } from './functions-popover';
import { GraphingLettersKeypad } from './letters';
import { GraphingCapitalLettersKeypad } from './letters-capital';
import { LMRViewGraphing } from './lmrview-graphing';
import { GraphingNumbersKeypad } from './numbers';
import { GraphingQwertyKeypad } from './qwerty';
import { GraphingCapitalQwertyKeypad } from './qwerty-capital';

/** As in the styles of the popover, in pixels. */
const POPOVER_BOTTOM = 2;
const ARROW_SIZE = 20;

/** What the place of the popover depends on. */
interface Placement {
  keypadTop: number;
  keypadWidth: number;
  keypadHeight: number;
  /** There is no room above the keys. */
  showToLeft: boolean;
}

export class GraphingKeypadContainer extends LMRViewGraphing {
  private _keysContainer!: HTMLElement;
  /** Where the open popover stands. */
  private _placement: Placement | undefined;

  template() {
    const { controller, s } = this;
    const background = () => ({ background: controller.getPillboxBackgroundColor() });
    return (
      <div class="lmr-keypad" role="complementary" aria-label="Keypad">
        <div
          class="lmr-keys-container"
          style={() => this.getSlideStyle()}
          aria-hidden={() => !controller.isKeypadOpen() || undefined}
          didMount={(element) => {
            this._keysContainer = element;
          }}
        >
          <div class="lmr-keys-background lmr-do-not-blur" style={background}>
            <div class="lmr-keys">
              {this.renderLayout()}
              <If predicate={() => controller.isKeypadFunctionsPopoverOpen()}>
                {() => <FunctionsPopover controller={this.props.controller} />}
              </If>
            </div>
            <If predicate={() => this.shouldShowHideTab()}>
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

  override didMount() {
    this._placePopover();
  }

  override didUpdate() {
    this._placePopover();
  }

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

  private shouldShowHideTab(): boolean {
    const { controller } = this;
    return (
      controller.getBrailleMode() === 'none' &&
      controller.isKeypadOpen() &&
      controller.canMinimizeKeypad()
    );
  }

  private shouldShowShowButton(): boolean {
    const { controller } = this;
    return (
      controller.getBrailleMode() === 'none' &&
      !controller.isKeypadOpen() &&
      controller.canMinimizeKeypad() &&
      !controller.isInEditListMode() &&
      // It would catch files that are dropped on the list.
      !controller.isFileDraggedOver() &&
      (controller.isListVisible() || controller.inAudioTraceMode())
    );
  }

  private setMinimized(minimized: boolean) {
    this.dispatch({ type: 'keypad/set-minimized', minimized });
  }

  /** Beside a low list, or at its end: over the corner the buttons would cover the row in work. */
  private getButtonStyle() {
    const { controller } = this;
    const { width } = controller.computeMajorLayout().list;
    return { left: controller.isListLow() ? `min(${width}px, 100% - 70px)` : undefined };
  }

  private getSlideStyle() {
    const isClosed = !this.controller.isKeypadOpen();
    return {
      '--lmr-keypad-height': `${this.controller.getKeypadHeight()}px`,
      transition: this.controller.isNarrow() ? undefined : 'transform .3s, opacity .3s',
      opacity: isClosed ? '0' : undefined,
      transform: isClosed ? 'translate3d(0, 255px, 0)' : undefined,
    };
  }

  /** Measures the page only when something has moved. */
  private _placePopover() {
    const { controller } = this;
    if (!controller.isKeypadFunctionsPopoverOpen()) {
      this._placement = undefined;
      return;
    }
    const { keypad, grapher } = controller.computeMajorLayout();
    const placement: Placement = {
      keypadTop: keypad.top,
      keypadWidth: keypad.width,
      keypadHeight: keypad.height,
      showToLeft: grapher.height < 525,
    };
    if (deepEqual(placement, this._placement)) return;
    this._placement = placement;
    this._pointPopover(placement);
  }

  /** The arrow shows which key the popover hangs from. */
  private _pointPopover({ keypadHeight, showToLeft }: Placement) {
    const keys = this._keysContainer;
    const button = keys.querySelector<HTMLElement>('[lmr-command=functions]');
    const popover = keys.querySelector<HTMLElement>('.lmr-functions-popover');
    const arrow = popover?.querySelector<HTMLElement>('.lmr-arrow');
    if (!button || !popover || !arrow) return;
    popover.classList.toggle('lmr-left', showToLeft);
    popover.classList.toggle('lmr-top', !showToLeft);
    if (showToLeft) {
      const buttonTop = button.getBoundingClientRect().top - keys.getBoundingClientRect().top;
      const buttonMiddle = buttonTop + button.offsetHeight / 2;
      arrow.style.left = 'auto';
      arrow.style.bottom = `${keypadHeight - buttonMiddle - POPOVER_BOTTOM - ARROW_SIZE / 2}px`;
    } else {
      arrow.style.left = `${popover.offsetWidth - button.offsetWidth / 2}px`;
      arrow.style.bottom = 'auto';
    }
    fitPopover(popover.querySelector<HTMLElement>('.lmr-popover-interior')!);
  }
}
