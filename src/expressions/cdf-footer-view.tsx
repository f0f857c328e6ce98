/** The probability that a value of a distribution lies between two ends. */
import './cdf-footer-view.css';
import * as Expression from '#graphing-calc/models/expression';
import { If } from '#lmrview';
import { Checkbox } from '#lmrview-helpers/checkbox';
import { MathInput } from '#main/math-input';
import { EvaluationView } from './evaluation-view';
import { ItemPartView } from './item-part-view';

/**
 * Both words double as keys of `ends` and of `model.cdf` and as the tail of the actions
 * `set-cdf-min` and `set-cdf-max`, so a renamed end has to change in all of these places.
 */
type End = 'min' | 'max';

/** What the two fields differ in. */
const ends = {
  min: {
    label: 'graphing-calculator-label-cdf-minimum',
    name: 'graphing-calculator-narration-cdf-minimum',
    getPlaceholder: Expression.getCDFMinPlaceholder,
    isValid: Expression.isCDFMinValid,
  },
  max: {
    label: 'graphing-calculator-label-cdf-maximum',
    name: 'graphing-calculator-narration-cdf-maximum',
    getPlaceholder: Expression.getCDFMaxPlaceholder,
    isValid: Expression.isCDFMaxValid,
  },
} as const;

/**
 * Nothing is kept in the view itself. The checkbox dispatches the wanted state, the fields
 * dispatch their text, and what is shown is read back from the model. The limits depend on the
 * checkbox state, and the result inside them depends in turn on both ends being valid.
 */
export default class CDFFooterView extends ItemPartView<Expression.ExpressionModel> {
  template() {
    const { controller, id, model } = this;
    // Kept as a function because the checkbox and the block of limits both ask again later. A
    // value taken here would stay as it was when the template ran.
    const isShown = () => Expression.shouldShowCDFFooter(model);
    const name = this.say('graphing-calculator-button-find-cdf');
    return (
      <div
        class="lmr-cdf-footer-container lmr-math-underline-container lmr-do-blur"
        tapboundary="true"
        handleevent="true"
      >
        <Checkbox
          checked={isShown}
          disabled={() => Expression.isListValuedDistribution(model)}
          ariaLabel={name}
          onChange={(showCDF) => controller.dispatch({ type: 'set-show-cdf', id, showCDF })}
        >
          {name}
        </Checkbox>
        <If predicate={isShown}>
          {() => (
            <div class="lmr-cdf-limits">
              {this._renderEnd('min')}
              {this._renderEnd('max')}
              <If predicate={() => this.showEvaluation()}>
                {() => (
                  <div class="lmr-cdf-evaluation-container">
                    <EvaluationView
                      id={id}
                      dependent=""
                      val={() => Expression.getCDFEvaluation(model)}
                      controller={this.props.controller}
                      focusable={true}
                    />
                  </div>
                )}
              </If>
            </div>
          )}
        </If>
      </div>
    );
  }

  /**
   * Gives the name and the field side by side, without an element around them. Typing 2 into the
   * upper field dispatches `set-cdf-max` with the latex "2". A field left empty stays "" in the
   * model, and the placeholder shows the end that applies instead, such as ∞.
   */
  private _renderEnd(end: End) {
    const { controller, id, model } = this;
    const { label, name, getPlaceholder, isValid } = ends[end];
    return [
      <span class="lmr-cdf-limit-name">{this.say(label)}</span>,
      <MathInput
        controller={this.props.controller}
        location={{ type: 'cdf-limit', id, location: end }}
        latex={() => model.cdf[end]}
        onLatexChanged={(latex) => controller.dispatch({ type: `set-cdf-${end}`, id, latex })}
        placeholder={() => getPlaceholder(model)}
        label={this.say(name)}
        brailleLabel={this.say(name)}
        hasError={() => !isValid(model)}
      />,
    ];
  }

  /** Whether both ends can be used. */
  showEvaluation(): boolean {
    // One invalid end takes only the result away. Both fields remain, the bad one marked through
    // `hasError`, so that it can still be corrected.
    const { model } = this;
    return Expression.isCDFMinValid(model) && Expression.isCDFMaxValid(model);
  }
}
