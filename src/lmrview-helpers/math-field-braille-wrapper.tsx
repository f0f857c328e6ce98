/**
 * Takes the place of a math field while the calculator is in a braille mode: the math is read and typed
 * as one line of braille, and a bubble shows it typeset.
 *
 * What the user types stays as it was typed while the field has the focus. The owner only hears of
 * braille that can be read as math.
 */
import './math-field-braille-wrapper.css';
import type { Cursor } from '#lib/math-field';
import { Tooltip } from '#lib/tooltip';
import type { Gravity } from '#lib/tooltip-view';
import type { BrailleMode } from '#lib/vesko-helpers';
import { brailleToLatex, textToBraille, toTypedBraille } from '#lib/vesko-helpers';
import { Class, If } from '#lmrview';
import type GraphingController from '#main/controller';
import { UnicodeBraille } from '#vesko';
import BrailleInput from './braille-input';
import { findCursor, placeCursor } from './math-field-braille-wrapper/caret';
import { EXPRESSION_SIZE_LIMIT } from './math-field-view';

export interface BrailleWrapperProps {
  controller: () => Pick<
    GraphingController,
    'getBrailleMode' | 'getSixKeyInput' | 'getCapExpressionSize' | 'dispatch'
  >;
  latex: () => string;
  brailleShouldFocus: () => boolean;
  /** Gets new math as LaTeX. A field without it cannot be edited. */
  onBrailleInput?: (latex: string) => void;
  /** It is read only. */
  isStatic?: () => boolean;
  hasError?: () => boolean;
  /** LaTeX shown while the field is empty. */
  placeholder?: () => string;
  /** A short name of the field, such as the number of its row. */
  ariaLabel?: () => string;
  /** Spoken when the user rests, such as the value. */
  postLabel?: () => string;
  onBrailleKeydown?: (event: KeyboardEvent) => void;
  /** The focus entered or left the field against `brailleShouldFocus`. */
  onBrailleFocusedChanged?: (focused: boolean, event: FocusEvent) => void;
  /** Selects the whole text when the user comes to the field. */
  selectOnFocus?: () => boolean;
  tooltipOptions?: () => { gravity?: Gravity; delay?: number };
  tabindex?: () => number;
  onExpressionSizeExceeded?: () => void;
  /** The attributes `data-lmr-limit` and `data-lmr-label`. */
  dataLMRLimit?: () => string;
  dataLabelAttributeValue?: () => string | undefined;
}

/** The field of braille that has the focus. */
export function getFocusedBrailleElement(): HTMLInputElement | undefined {
  const element = document.activeElement;
  return element?.classList.contains('lmr-braille-input')
    ? (element as HTMLInputElement)
    : undefined;
}

export function brailleInputIsEmpty(element: HTMLInputElement | undefined): boolean {
  return !element?.value;
}

/** The child is the math field. */
export default class MathFieldBrailleWrapper extends Class<BrailleWrapperProps> {
  private _controller!: ReturnType<BrailleWrapperProps['controller']>;
  private _input: HTMLInputElement | undefined;
  /** What the field shows, in Braille ASCII: made from the math, or typed by the user. */
  private _currentBrailleValue!: string;
  private _currentBrailleMode!: BrailleMode;
  /** The math that the braille stands for. */
  private _currentLatex!: string;
  /** The braille is the user's own, not made from the math. */
  private _isTyped!: boolean;
  /** The braille typed last is no math. */
  private _hasTranslationError!: boolean;
  /** Where the cursor stood before the mode changed. */
  private _lastCursor: Cursor | undefined;
  /** The braille of the texts shown now, which are asked for at every update. */
  private _translations!: Map<string, string>;

  override init() {
    this._controller = this.props.controller();
    this._followLatex();
  }

  template() {
    return (
      <div class="lmr-math-field-wrapper">
        <If predicate={() => this._isInBraille()}>{() => this._renderBraille()}</If>
        <div
          class="lmr-typeset-math"
          style={() => ({ display: this._isInBraille() ? 'none' : undefined })}
          onMount={(element) => {
            // The focus goes from the math to its braille, not away from the field.
            const hide = (event: Event) => this._isInBraille() && event.stopPropagation();
            element.addEventListener('focusout', hide, { capture: true });
          }}
        >
          {this.children}
        </div>
      </div>
    );
  }

  private _renderBraille() {
    const { props } = this;
    const isStatic = () => props.isStatic?.() ?? false;
    return (
      <div
        class={() => ({
          'lmr-math-field-braille': true,
          'lmr-focus': props.brailleShouldFocus(),
          'lmr-invalid': props.hasError?.(),
          'lmr-math-field-static-braille': isStatic(),
          ...this._getOverflow(),
        })}
        data-lmr-limit={() => props.dataLMRLimit?.()}
        data-lmr-label={() => props.dataLabelAttributeValue?.()}
      >
        <Tooltip
          class="lmr-math-field-braille-tooltip"
          renderAsLatex={true}
          tooltip={() => this._getTypesetLatex()}
          gravity={() => props.tooltipOptions?.().gravity ?? 'se'}
          delay={() => props.tooltipOptions?.().delay ?? 0}
          targetClickBehavior="show"
        >
          <BrailleInput
            value={() => this._currentBrailleValue}
            onInput={(text) => this.handleBrailleInput(text)}
            sixKeyInput={() => this._controller.getSixKeyInput()}
            shouldFocus={props.brailleShouldFocus}
            onKeydown={props.onBrailleKeydown}
            onFocusedChanged={(focused, event) => this.handleFocusedChanged(focused, event)}
            ariaLabel={() => this._getLabel()}
            placeholder={() => this._toBraille(props.placeholder?.())}
            tabindex={props.tabindex}
            isStatic={isStatic}
            selectOnFocus={props.selectOnFocus}
            postLabel={props.postLabel}
            hasError={props.hasError}
            didMount={(element) => {
              this._input = element;
            }}
            didUnmount={() => {
              this._input = undefined;
            }}
          />
        </Tooltip>
      </div>
    );
  }

  override willUpdate() {
    const { brailleShouldFocus, isStatic, latex } = this.props;
    const isOtherMath = latex() !== this._currentLatex;
    const isOtherMode = this._controller.getBrailleMode() !== this._currentBrailleMode;
    // The user's own braille stays: while it is typed, and until it can be read.
    const keepsText = brailleShouldFocus() || (this._hasTranslationError && !isStatic?.());
    if (isOtherMode && brailleShouldFocus()) {
      this._lastCursor = findCursor(this._input, this._currentBrailleMode);
    }
    if (isOtherMath || isOtherMode || (this._isTyped && !keepsText)) this._followLatex();
  }

  override didUpdate() {
    if (this._lastCursor) placeCursor(this._lastCursor, this._input, this._currentBrailleMode);
    this._lastCursor = undefined;
  }

  handleBrailleInput(text: string) {
    const { onBrailleInput, onExpressionSizeExceeded } = this.props;
    if (!onBrailleInput) return;
    const cells = UnicodeBraille.coerceToSixDotCells(text);
    const result = brailleToLatex(cells, this._controller.getBrailleMode());
    this._hasTranslationError = result.isError;
    this._isTyped = true;
    if (result.isError) {
      this._currentBrailleValue = text;
      return;
    }
    const latex = result.value;
    if (this._controller.getCapExpressionSize() && latex.length > EXPRESSION_SIZE_LIMIT) {
      if (onExpressionSizeExceeded) onExpressionSizeExceeded();
      else this._controller.dispatch({ type: 'expression-size-exceeded' });
      return;
    }
    this._currentBrailleValue = text;
    this._currentLatex = latex;
    onBrailleInput(latex);
  }

  handleFocusedChanged(focused: boolean, event: FocusEvent) {
    const { isStatic, onBrailleFocusedChanged } = this.props;
    onBrailleFocusedChanged?.(focused, event);
    if (isStatic?.() && this._input) this._input.scrollLeft = 0;
  }

  private _isInBraille(): boolean {
    return this._controller.getBrailleMode() !== 'none';
  }

  private _followLatex() {
    this._translations = new Map();
    this._currentLatex = this.props.latex();
    this._currentBrailleMode = this._controller.getBrailleMode();
    this._currentBrailleValue = this._toBraille(this._currentLatex);
    this._isTyped = false;
    this._hasTranslationError = false;
  }

  /** Gives the expanded form of Braille ASCII, and nothing for what does not translate. */
  private _toBraille(latex = ''): string {
    let braille = this._translations.get(latex);
    if (braille === undefined) {
      braille = toTypedBraille(latex, this._controller.getBrailleMode());
      this._translations.set(latex, braille);
    }
    return braille;
  }

  /** Names are no math: the label of a point may be a sentence. */
  private _getLabel(): string {
    const cells = textToBraille(this.props.ariaLabel?.() ?? '', this._controller.getBrailleMode());
    return UnicodeBraille.toExpandedBrailleAscii(cells);
  }

  private _getTypesetLatex(): string {
    const { brailleShouldFocus, latex, placeholder } = this.props;
    return latex() || (brailleShouldFocus() ? '' : (placeholder?.() ?? ''));
  }

  private _getOverflow() {
    const { clientWidth = 0, scrollLeft = 0, scrollWidth = 0 } = this._input ?? {};
    return {
      'lmr-math-field-braille-overflow-left': scrollLeft > 0,
      'lmr-math-field-braille-overflow-right': clientWidth + scrollLeft + 2 < scrollWidth,
    };
  }
}
