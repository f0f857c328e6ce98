/**
 * A small field for math, such as an end of a domain below the main line of a row. In a braille mode
 * a field of braille takes its place. It has the focus exactly when the controller says so.
 */
import '#styles/underlined-fields.css';
import { type FocusLocation, findWay } from '#graphing-calc/models/focus';
import { lookup } from '#keys';
import { Class } from '#lmrview';
import MathFieldBrailleWrapper, {
  getFocusedBrailleElement,
} from '#lmrview-helpers/math-field-braille-wrapper';
import MathFieldView from '#lmrview-helpers/math-field-view';
import type GraphingController from '#main/controller';
import { withDecimalPoint } from '#main/decimal-sign';
import { followKey } from '#main/follow-key';
import { defaultOnFocusChanged } from '#main/manage-focus-helper';
import { getMathFieldConfig } from '#main/math-field-names';

interface MathInputProps {
  controller: () => GraphingController;
  location: () => FocusLocation;
  latex: () => string;
  /** Only called with new math. */
  onLatexChanged: (latex: string) => void;
  /** What a screen reader calls the field. */
  label: () => string;
  /** The name in braille; without one the field stays a math field in every mode. */
  brailleLabel?: () => string;
  hasError?: () => boolean;
  /** Shown while the field is empty and unfocused. */
  placeholder?: () => string;
  selectOnFocus?: () => boolean;
  /** The attribute `data-lmr-label`. */
  dataLabel?: () => string;
  /** The attribute `data-lmr-limit`. */
  dataLimit?: () => string;
  /** Whether the controller need not know that the focus has left the field for the element. */
  ignoresBlur?: (next: Element | null) => boolean;
}

/** From the math field, or from the field of braille in its place. */
type FocusChange = JQuery.TriggeredEvent | FocusEvent;

const arrows = ['Left', 'Right', 'Up', 'Down'];

/** The child, if there is one, holds the math field. */
export class MathInput extends Class<MathInputProps> {
  controller!: GraphingController;
  private _location!: FocusLocation;

  override init() {
    this.controller = this.props.controller();
    this._location = this.props.location();
  }

  template() {
    const { controller, props } = this;
    const { latex, brailleLabel, selectOnFocus } = props;
    const onLatexChanged = (typed: string) => this._report(typed);
    const isFocused = () => this.isFocused();
    const hasError = () => props.hasError?.() ?? false;
    const postLabel = () =>
      hasError() ? controller.s('shared-calculator-narration-input-error') : '';
    const onFocusedChanged = (focused: boolean, event: FocusChange) =>
      this.handleFocusedChanged(focused, event);
    const field = (
      <MathFieldView
        latex={latex}
        isFocused={isFocused}
        selectOnFocus={selectOnFocus}
        hasError={hasError}
        placeholder={props.placeholder}
        describePlaceholder={(value) =>
          controller.s('graphing-calculator-narration-default-value', { value })
        }
        dataLabelAttributeValue={props.dataLabel}
        dataLimitAttributeValue={props.dataLimit}
        noFadeout={true}
        getAriaLabel={props.label}
        getAriaPostLabel={postLabel}
        capExpressionSize={() => controller.getCapExpressionSize()}
        config={() => getMathFieldConfig(controller)}
        needsSystemKeypad={() => !controller.isKeypadEnabled()}
        onUserPressedKey={(key, event) => this.handlePressedKey(key, event)}
        onUserChangedLatex={onLatexChanged}
        onExpressionSizeExceeded={() => controller.dispatch({ type: 'expression-size-exceeded' })}
        onFocusedChanged={onFocusedChanged}
      >
        {this.children}
      </MathFieldView>
    );
    if (!brailleLabel) return field;
    return (
      <MathFieldBrailleWrapper
        controller={props.controller}
        latex={latex}
        ariaLabel={brailleLabel}
        brailleShouldFocus={isFocused}
        onBrailleInput={onLatexChanged}
        onBrailleFocusedChanged={onFocusedChanged}
        onBrailleKeydown={(event) => this.handleBrailleKeydown(event)}
        hasError={hasError}
        postLabel={postLabel}
        placeholder={props.placeholder}
        selectOnFocus={selectOnFocus}
        dataLMRLimit={props.dataLimit}
        dataLabelAttributeValue={props.dataLabel}
      >
        {field}
      </MathFieldBrailleWrapper>
    );
  }

  isFocused(): boolean {
    return this.controller.isFocusLocationFocused(this._location);
  }

  handleFocusedChanged(focused: boolean, event: FocusChange) {
    if (focused === this.isFocused()) return;
    const { relatedTarget } = event as FocusEvent;
    if (!focused && this.props.ignoresBlur?.(relatedTarget as Element | null)) return;
    defaultOnFocusChanged({ controller: this.controller, location: this._location }, focused);
  }

  /** The keys of the on-screen keypad come without an event. */
  handlePressedKey(key: string, event?: KeyboardEvent) {
    const field = MathFieldView.getFocusedMathField();
    if (!field) return;
    if (findWay(this.controller, key)) {
      const isLeaving =
        !arrows.includes(key) ||
        MathFieldView.applyArrowKeyAndReturnIfWasAtBounds(field, key, event);
      if (isLeaving) followKey(this.controller, key, event);
      return;
    }
    const before = field.latex();
    field.keystroke(key, event);
    // The field may write the math it was given in another way: that is no change by the user.
    if (field.latex() !== before) this._report(field.latex());
  }

  private _report(typed: string) {
    if (typed === this.props.latex()) return;
    this.props.onLatexChanged(withDecimalPoint(this.controller, typed));
  }

  /** What is left alone here, the field of braille does itself. */
  handleBrailleKeydown(event: KeyboardEvent) {
    const key = lookup(event);
    const input = getFocusedBrailleElement();
    const isInside =
      (key === 'Left' && input?.selectionStart !== 0) ||
      (key === 'Right' && input?.selectionStart !== input?.value.length);
    if (key && !isInside) followKey(this.controller, key, event);
  }
}
