/** The fields for the limits and the step of a slider. */
import './slider_limits_view.css';
import { identifierToLatex } from '#core/lib/label';
import * as Expression from '#graphing-calc/models/expression';
import { If } from '#lmrview';
import StaticMathView from '#lmrview-helpers/static-math-view';
import { MathInput } from '#main/math-input';
import { ItemPartView } from './item-part-view';

/**
 * These names are keys of the table below and also parts of action types and focus locations:
 * 'min' leads to set-slider-minlatex. Renaming one here changes those too.
 */
type Limit = 'min' | 'max' | 'step';

/** What the three fields differ in. */
interface LimitField {
  /**
   * The text in the field. An empty string makes room for the default.
   */
  getLatex(model: Expression.ExpressionModel): string;
  getDefault(model: Expression.ExpressionModel): string;
  /**
   * When false, the field is marked as an error, but its text stays.
   */
  isValid(model: Expression.ExpressionModel): boolean;
  /**
   * The id of the label for screen readers, while the next one is the id of the label in braille
   * and is read with raw.
   */
  message: string;
  braille: string;
  /**
   * Marks the field in the page, so that it can be told from its neighbours.
   */
  attribute: string;
}

/**
 * The Record type makes the compiler ask for an entry for each limit, so _renderField can look one
 * up without a check.
 */
const fields: Record<Limit, LimitField> = {
  min: {
    // The limit counts as entered only while hardMin is set. Otherwise the field is empty,
    // whatever slider.min holds, and the default shows as its placeholder.
    getLatex: ({ slider }) => (slider.hardMin ? slider.min : ''),
    getDefault: Expression.getDisplaySliderMin,
    isValid: Expression.isSliderMinValid,
    message: 'graphing-calculator-narration-slider-minimum',
    braille: 'sldrmin',
    attribute: 'slidermin',
  },
  max: {
    getLatex: ({ slider }) => (slider.hardMax ? slider.max : ''),
    getDefault: Expression.getDisplaySliderMax,
    isValid: Expression.isSliderMaxValid,
    message: 'graphing-calculator-narration-slider-maximum',
    braille: 'sldrmax',
    attribute: 'slidermax',
  },
  step: {
    // The step has no flag like hardMin beside it: an empty text itself means that there is none.
    getLatex: ({ slider }) => slider.step,
    // Without a step the value moves continuously.
    getDefault: () => '',
    isValid: Expression.isSliderStepValid,
    message: 'graphing-calculator-narration-slider-step',
    braille: 'sldrstp',
    attribute: 'sliderstep',
  },
};

export default class SliderLimitsView extends ItemPartView<Expression.ExpressionModel> {
  /**
   * Set when the element mounts, so it must not be read before. It tells whether the focus goes to
   * another part of this view, as from min to max.
   */
  private _root!: HTMLElement;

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

  /**
   * Builds one field from its entry in the table. The three share the rest, so a change here
   * reaches all of them. Typing in the max field dispatches set-slider-maxlatex with the raw text,
   * and isValid then judges what the model holds.
   */
  private _renderField(which: Limit) {
    const { controller, id, model } = this;
    const { getLatex, getDefault, isValid, message, braille, attribute } = fields[which];
    return (
      <MathInput
        controller={this.props.controller}
        location={{ type: 'slider-limit', id, location: which }}
        latex={() => getLatex(model)}
        onLatexChanged={(latex) =>
          controller.dispatch({ type: `set-slider-${which}latex`, id, latex })
        }
        label={this.say(message)}
        brailleLabel={() => controller.raw(braille)}
        hasError={() => !isValid(model)}
        // An empty field stands for what holds without it.
        placeholder={() => getDefault(model)}
        selectOnFocus={true}
        dataLimit={attribute}
        // The fields are there only while the row or one of them has the focus.
        ignoresBlur={(next) => controller.getBrailleMode() !== 'none' || this._root.contains(next)}
      />
    );
  }

  /** A slider that never turns back has no limits. */
  shouldOnlyShowStep(): boolean {
    // The template asks twice: to leave out the interval, and to drop the class that sets the step
    // apart from it.
    return this.model.slider.loopMode === 'PLAY_INDEFINITELY';
  }

  /**
   * Gives the middle of the inequality. For the variable a it is a sign, a and a sign, so between
   * fields that show −10 and 10 the row reads −10 ≤ a ≤ 10. Without an assigned variable the two
   * signs stand with nothing between them.
   */
  getDependentLatex(): string {
    const variable = Expression.getAssignment(this.model);
    return ` \\le ${variable ? identifierToLatex(variable) : ''} \\le `;
  }
}
