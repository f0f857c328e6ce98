/** The fields for the limits and the step of a slider. */
import './slider_limits_view.css';
import { identifierToLatex } from '#core/lib/label';
import * as Expression from '#graphing-calc/models/expression';
import { lookup } from '#keys';
import { Class, If } from '#lmrview';
import MathFieldView from '#lmrview-helpers/math-field-view';
import StaticMathView from '#lmrview-helpers/static-math-view';
import type GraphingController from '#main/controller';
import { getAutoOperators } from '#main/math-field-operators';
import { optionalViews, withBraille } from './optional-views';

type Limit = 'min' | 'max' | 'step';

/** From the math field, or from the field of braille in its place. */
type FocusChange = JQuery.TriggeredEvent | FocusEvent;

interface LimitsProps {
  controller: () => GraphingController;
  model: () => Expression.ExpressionModel;
}

/** What the three fields differ in. */
interface LimitField {
  getLatex(model: Expression.ExpressionModel): string;
  isValid(model: Expression.ExpressionModel): boolean;
  message: string;
  braille: string;
  attribute: string;
  /** Where the arrows lead at the edges of the field. */
  left?: Limit;
  right?: Limit;
}

const fields: Record<Limit, LimitField> = {
  min: {
    getLatex: ({ slider }) => (slider.hardMin ? slider.min : ''),
    isValid: Expression.isSliderMinValid,
    message: 'graphing-calculator-narration-slider-minimum',
    braille: 'sldrmin',
    attribute: 'slidermin',
    right: 'max',
  },
  max: {
    getLatex: ({ slider }) => (slider.hardMax ? slider.max : ''),
    isValid: Expression.isSliderMaxValid,
    message: 'graphing-calculator-narration-slider-maximum',
    braille: 'sldrmax',
    attribute: 'slidermax',
    left: 'min',
    right: 'step',
  },
  step: {
    getLatex: ({ slider }) => slider.step,
    isValid: Expression.isSliderStepValid,
    message: 'graphing-calculator-narration-slider-step',
    braille: 'sldrstp',
    attribute: 'sliderstep',
    left: 'max',
  },
};

export default class SliderLimitsView extends Class<LimitsProps> {
  controller!: GraphingController;
  model!: Expression.ExpressionModel;
  id!: string;
  private _root!: HTMLElement;

  override init() {
    this.controller = this.props.controller();
    this.model = this.props.model();
    this.id = this.model.id;
  }

  template() {
    const { controller } = this;
    return (
      <div
        class="lmr-slider_menu lmr-math-underline-container lmr-do-blur"
        handleevent="true"
        didMount={(element) => {
          this._root = element;
        }}
      >
        <div class="lmr-editable-math-container">
          <If predicate={() => !this.shouldOnlyShowStep()}>
            {() => (
              <span class="lmr-slider-interval">
                {this._renderField('min')}
                <span class="lmr-interval-interior">
                  <StaticMathView config={{}} latex={() => this.getDependentLatex()} />
                </span>
                {this._renderField('max')}
              </span>
            )}
          </If>
          <span class={() => ({ 'lmr-slider-step-container': !this.shouldOnlyShowStep() })}>
            <span class="lmr-slider-step-label" aria-hidden="true">
              {() => controller.s('graphing-calculator-label-slider-step')}
            </span>
            {this._renderField('step')}
          </span>
        </div>
      </div>
    );
  }

  private _renderField(which: Limit) {
    const { controller, model } = this;
    const { getLatex, isValid, message, braille, attribute } = fields[which];
    const latex = () => getLatex(model);
    const isFocused = () => this.getFocusedInput() === which;
    const onLatex = (typed: string) => this.handleLatexChanged(which, typed);
    const onFocusedChanged = (focused: boolean, event: FocusChange) =>
      this.handleFocusedChanged(which, focused, event);
    return withBraille(
      {
        controller: this.props.controller,
        latex,
        ariaLabel: () => controller.raw(braille),
        brailleShouldFocus: isFocused,
        onBrailleInput: onLatex,
        onBrailleFocusedChanged: onFocusedChanged,
        onBrailleKeydown: (event) => this.handleBrailleKeydown(which, event),
        hasError: () => !isValid(model),
        selectOnFocus: () => true,
        dataLMRLimit: () => attribute,
      },
      <MathFieldView
        latex={latex}
        isFocused={isFocused}
        selectOnFocus={true}
        hasError={false}
        getAriaLabel={() => controller.s(message)}
        getAriaPostLabel=""
        capExpressionSize={() => controller.getCapExpressionSize()}
        config={() => ({ autoOperatorNames: getAutoOperators() })}
        needsSystemKeypad={() => !controller.isKeypadEnabled()}
        onUserPressedKey={(key, event) => this.handlePressedKey(which, key, event)}
        onUserChangedLatex={onLatex}
        onExpressionSizeExceeded={() => controller.dispatch({ type: 'expression-size-exceeded' })}
        onFocusedChanged={onFocusedChanged}
      >
        <span
          class={() => ({
            'lmr-math-field': true,
            'lmr-focus': isFocused(),
            'lmr-invalid': !isValid(model),
          })}
          data-lmr-limit={attribute}
        />
      </MathFieldView>,
    );
  }

  /** A slider that never turns back has no limits. */
  shouldOnlyShowStep(): boolean {
    return this.model.slider.loopMode === 'PLAY_INDEFINITELY';
  }

  getFocusedInput(): Limit | undefined {
    const focus = this.controller.getFocusLocation();
    return focus?.type === 'slider-limit' && focus.id === this.id ? focus.location : undefined;
  }

  getDependentLatex(): string {
    const variable = Expression.getAssignment(this.model);
    return ` \\le ${variable ? identifierToLatex(variable) : ''} \\le `;
  }

  // Events

  handleLatexChanged(which: Limit, latex: string) {
    if (latex === this.model.slider[which]) return;
    this.controller.dispatch({ type: `set-slider-${which}latex`, id: this.id, latex });
  }

  handleFocusedChanged(which: Limit, focused: boolean, event: FocusChange) {
    if (focused === (this.getFocusedInput() === which)) return;
    if (focused) {
      this._focusLimit(which);
      return;
    }
    const { relatedTarget } = event as FocusEvent;
    const isStaying = relatedTarget instanceof Node && this._root.contains(relatedTarget);
    if (isStaying || this.controller.getBrailleMode() !== 'none') return;
    this.controller.dispatch({
      type: 'blur-focus-location',
      location: { type: 'slider-limit', id: this.id, location: which },
    });
  }

  handlePressedKey(which: Limit, key: string, event?: KeyboardEvent) {
    if (this._closes(key)) return;
    const field = MathFieldView.getFocusedMathField();
    if (!isArrow(key)) {
      if (!field) return;
      const before = field.latex();
      field.keystroke(key, event);
      if (field.latex() !== before) this.handleLatexChanged(which, field.latex());
    } else if (field && MathFieldView.applyArrowKeyAndReturnIfWasAtBounds(field, key, event)) {
      this._leaveField(which, key, event);
    }
  }

  handleBrailleKeydown(which: Limit, event: KeyboardEvent) {
    const key = lookup(event);
    if (!key || this._closes(key) || !isArrow(key)) return;
    const input = optionalViews.braille?.getFocusedBrailleElement();
    const isAtEdge =
      (key !== 'Left' || input?.selectionStart === 0) &&
      (key !== 'Right' || input?.selectionStart === input?.value.length);
    if (isAtEdge) this._leaveField(which, key, event);
  }

  /** The thumb takes the focus, and the slider comes back with it. */
  private _closes(key: string): boolean {
    if (key !== 'Esc' && key !== 'Enter') return false;
    if (this.controller.isInEditListMode() || this.shouldOnlyShowStep()) return false;
    this.controller.dispatch({
      type: 'set-focus-location',
      location: { type: 'slider-thumb', id: this.id },
    });
    return true;
  }

  private _leaveField(which: Limit, key: Arrow, event?: KeyboardEvent) {
    const { controller, id } = this;
    event?.preventDefault();
    if (key === 'Up') {
      controller.dispatch({ type: 'set-focus-location', location: { type: 'expression', id } });
    } else if (key === 'Down') {
      controller.dispatch({ type: 'on-special-key-pressed', key });
    } else if (!this.shouldOnlyShowStep()) {
      const next = key === 'Left' ? fields[which].left : fields[which].right;
      if (next) this._focusLimit(next);
    }
  }

  private _focusLimit(which: Limit) {
    this.controller.dispatch({
      type: 'set-focus-location',
      location: { type: 'slider-limit', id: this.id, location: which },
    });
  }
}

type Arrow = 'Left' | 'Right' | 'Up' | 'Down';

function isArrow(key: string): key is Arrow {
  return key === 'Left' || key === 'Right' || key === 'Up' || key === 'Down';
}
