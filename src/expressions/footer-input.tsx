/**
 * A field for math below an expression, such as an end of its domain. In a braille mode a field of
 * braille takes its place. It has the focus exactly when the controller says so.
 */
import './footer-input.css';
import type { ExpressionModel } from '#graphing-calc/models/expression';
import type { FocusLocation, ItemLocation } from '#graphing-calc/models/focus';
import { lookup } from '#keys';
import { Class } from '#lmrview';
import MathFieldView from '#lmrview-helpers/math-field-view';
import type GraphingController from '#main/controller';
import { getAutoOperators } from '#main/math-field-operators';
import { optionalViews, withBraille } from './optional-views';

/** What every footer of an expression is given. */
export interface FooterProps {
  controller: () => GraphingController;
  model: () => ExpressionModel;
}

interface FooterInputProps {
  controller: () => GraphingController;
  location: () => ItemLocation;
  latex: () => string;
  /** Also called when the user typed what the owner has already. */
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
  /** The attribute `data-lmr-limit` of the braille field; the child has that of the math field. */
  dataLimit?: () => string;

  /** While it yields true, Escape and Enter mean nothing but to the math. */
  keepsEscapeAndEnter?: () => boolean;
  /** Where Escape and Enter lead. By default Escape gives up the focus, Enter goes to the next row. */
  exit?: () => FocusLocation;
  /**
   * Where the arrows lead from the ends of the math. Up then leads to the row's own math, and down
   * to the next row. Without it no arrow leaves the field.
   */
  neighbours?: () => { Left?: FocusLocation; Right?: FocusLocation };
  /** Whether the controller need not know that the focus has left the field for the element. */
  ignoresBlur?: (next: Element | null) => boolean;
}

/** From the math field, or from the field of braille in its place. */
type FocusChange = JQuery.TriggeredEvent | FocusEvent;
type Arrow = 'Left' | 'Right' | 'Up' | 'Down';

/** The child, if there is one, holds the math field. */
export class FooterInput extends Class<FooterInputProps> {
  controller!: GraphingController;
  private _location!: ItemLocation;

  override init() {
    this.controller = this.props.controller();
    this._location = this.props.location();
  }

  template() {
    const { controller, props } = this;
    const { latex, brailleLabel, selectOnFocus, onLatexChanged } = props;
    const isFocused = () => this.isFocused();
    const hasError = () => props.hasError?.() ?? false;
    const onFocusedChanged = (focused: boolean, event: FocusChange) =>
      this.handleFocusedChanged(focused, event);
    const field = (
      <MathFieldView
        latex={latex}
        isFocused={isFocused}
        selectOnFocus={selectOnFocus}
        hasError={hasError}
        placeholder={props.placeholder}
        dataLabelAttributeValue={props.dataLabel}
        noFadeout={true}
        getAriaLabel={props.label}
        getAriaPostLabel=""
        capExpressionSize={() => controller.getCapExpressionSize()}
        config={() => ({ autoOperatorNames: getAutoOperators() })}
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
    return withBraille(
      {
        controller: props.controller,
        latex,
        ariaLabel: brailleLabel,
        brailleShouldFocus: isFocused,
        onBrailleInput: onLatexChanged,
        onBrailleFocusedChanged: onFocusedChanged,
        onBrailleKeydown: (event) => this.handleBrailleKeydown(event),
        hasError,
        selectOnFocus,
        dataLMRLimit: props.dataLimit,
      },
      field,
    );
  }

  isFocused(): boolean {
    return this.controller.isFocusLocationFocused(this._location);
  }

  handleFocusedChanged(focused: boolean, event: FocusChange) {
    if (focused === this.isFocused()) return;
    if (focused) {
      this._setFocus(this._location);
      return;
    }
    const { relatedTarget } = event as FocusEvent;
    if (this.props.ignoresBlur?.(relatedTarget as Element | null)) return;
    this.controller.dispatch({ type: 'blur-focus-location', location: this._location });
  }

  /** The keys of the on-screen keypad come without an event. */
  handlePressedKey(key: string, event?: KeyboardEvent) {
    if (this._exits(key, event)) return;
    const field = MathFieldView.getFocusedMathField();
    if (!field) return;
    if (this.props.neighbours && isArrow(key)) {
      const isAtEdge = MathFieldView.applyArrowKeyAndReturnIfWasAtBounds(field, key, event);
      if (isAtEdge) this._leave(key, event);
      return;
    }
    const before = field.latex();
    field.keystroke(key, event);
    // The field may write the math it was given in another way: that is no change by the user.
    if (field.latex() !== before) this.props.onLatexChanged(field.latex());
  }

  /** What is left alone here, the field of braille does itself. */
  handleBrailleKeydown(event: KeyboardEvent) {
    const key = lookup(event);
    if (!key || this._exits(key, event) || !this.props.neighbours || !isArrow(key)) return;
    const input = optionalViews.braille?.getFocusedBrailleElement();
    const isAtEdge =
      (key !== 'Left' || input?.selectionStart === 0) &&
      (key !== 'Right' || input?.selectionStart === input?.value.length);
    if (isAtEdge) this._leave(key, event);
  }

  private _exits(key: string, event?: KeyboardEvent): boolean {
    const { exit, keepsEscapeAndEnter } = this.props;
    if ((key !== 'Esc' && key !== 'Enter') || keepsEscapeAndEnter?.()) return false;
    // Otherwise the browser would also press it in the field that has the focus by then.
    event?.preventDefault();
    if (key === 'Esc' || exit) this._setFocus(exit?.());
    else this.controller.dispatch({ type: 'on-special-key-pressed', key });
    return true;
  }

  private _leave(key: Arrow, event?: KeyboardEvent) {
    event?.preventDefault();
    if (key === 'Up') {
      this._setFocus({ type: 'expression', id: this._location.id });
    } else if (key === 'Down') {
      this.controller.dispatch({ type: 'on-special-key-pressed', key });
    } else {
      const neighbour = this.props.neighbours?.()[key];
      if (neighbour) this._setFocus(neighbour);
    }
  }

  private _setFocus(location: FocusLocation | undefined) {
    this.controller.dispatch({ type: 'set-focus-location', location });
  }
}

function isArrow(key: string): key is Arrow {
  return key === 'Left' || key === 'Right' || key === 'Up' || key === 'Down';
}
