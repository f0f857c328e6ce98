/**
 * A small field for math below the main line of a row, such as an end of a domain. In a braille mode
 * a field of braille takes its place. It has the focus exactly when the controller says so.
 */
import './footer-input.css';
import type { ExpressionModel } from '#graphing-calc/models/expression';
import type { FocusLocation, ItemLocation } from '#graphing-calc/models/focus';
import { lookup } from '#keys';
import { Class } from '#lmrview';
import MathFieldBrailleWrapper, {
  getFocusedBrailleElement,
} from '#lmrview-helpers/math-field-braille-wrapper';
import MathFieldView from '#lmrview-helpers/math-field-view';
import type GraphingController from '#main/controller';
import { defaultOnFocusChanged } from '#main/manage-focus-helper';
import { getAutoOperators } from '#main/math-field-operators';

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
  /** The attribute `data-lmr-limit`. */
  dataLimit?: () => string;

  /** While it yields true, Escape and Enter mean nothing but to the math. */
  keepsEscapeAndEnter?: () => boolean;
  /** Where Escape and Enter lead. By default Escape gives up the focus, Enter goes to the next row. */
  exit?: () => FocusLocation;
  /** Where the arrows lead from the ends of the math. The others stay in the field. */
  neighbours?: () => Neighbours;
  /** Whether the controller need not know that the focus has left the field for the element. */
  ignoresBlur?: (next: Element | null) => boolean;
}

/** Where a key leads; the list knows what is above and below the row. */
type Target = FocusLocation | 'list' | undefined;
export type Neighbours = { [key in 'Left' | 'Right' | 'Up' | 'Down']?: Target };

/** From the math field, or from the field of braille in its place. */
type FocusChange = JQuery.TriggeredEvent | FocusEvent;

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
        dataLimitAttributeValue={props.dataLimit}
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
    if (this._exits(key, event)) return;
    const field = MathFieldView.getFocusedMathField();
    if (!field) return;
    const neighbour = this._findNeighbour(key);
    if (neighbour) {
      const isAtEdge = MathFieldView.applyArrowKeyAndReturnIfWasAtBounds(field, key, event);
      if (isAtEdge) this._goTo(neighbour, key, event);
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
    if (!key || this._exits(key, event)) return;
    const neighbour = this._findNeighbour(key);
    if (!neighbour) return;
    const input = getFocusedBrailleElement();
    const isAtEdge =
      (key !== 'Left' || input?.selectionStart === 0) &&
      (key !== 'Right' || input?.selectionStart === input?.value.length);
    if (isAtEdge) this._goTo(neighbour, key, event);
  }

  private _exits(key: string, event?: KeyboardEvent): boolean {
    const { exit, keepsEscapeAndEnter } = this.props;
    if ((key !== 'Esc' && key !== 'Enter') || keepsEscapeAndEnter?.()) return false;
    this._goTo(exit?.() ?? (key === 'Enter' ? 'list' : undefined), key, event);
    return true;
  }

  private _findNeighbour(key: string): Target {
    const neighbours: Record<string, Target> = this.props.neighbours?.() ?? {};
    return neighbours[key];
  }

  private _goTo(target: Target, key: string, event?: KeyboardEvent) {
    // Otherwise the browser would also press the key in the field that has the focus by then.
    event?.preventDefault();
    const { controller } = this;
    if (target === 'list') controller.dispatch({ type: 'on-special-key-pressed', key });
    else controller.dispatch({ type: 'set-focus-location', location: target });
  }
}
