/** The ends of the parameter of a parametric or polar curve. */
import { value as formatLabel } from '#core/lib/label';
import { notify } from '#crash_reporter';
import * as Expression from '#graphing-calc/models/expression';
import StaticMathView from '#lmrview-helpers/static-math-view';
import { MathInput } from '#main/math-input';
import { ItemPartView } from './item-part-view';

type End = 'min' | 'max';
/**
 * The first two words are put together into the names of model fields and actions, so they must
 * match `polarDomain` and `parametricDomain`.
 */
type DomainType = 'polar' | 'parametric' | 'unknown';

/** What the two fields differ in. */
const ends = {
  min: {
    getNumber: Expression.getDomainMin,
    isValid: Expression.isDomainMinValid,
    message: 'graphing-calculator-narration-domain-minimum',
    braille: 'dmin',
  },
  max: {
    getNumber: Expression.getDomainMax,
    isValid: Expression.isDomainMaxValid,
    message: 'graphing-calculator-narration-domain-maximum',
    braille: 'dmax',
  },
} as const;

/**
 * The two fields and the text between them read as one inequality, such as 0 ≤ θ ≤ 2π. Reading,
 * writing and the variable in the middle all start from `getDomainType`, so they agree on which
 * domain is meant.
 */
export default class DomainView extends ItemPartView<Expression.ExpressionModel> {
  template() {
    return (
      <div class="lmr-domain lmr-do-blur" handleevent="true">
        <div class="lmr-display-domain lmr-math-underline-container lmr-do-blur" handleevent="true">
          <div class="lmr-editable-math-container">
            {this._renderInput('min')}
            <span class="lmr-interval-interior">
              <StaticMathView config={{}} latex={() => this.getDomainVariableLatex()} />
            </span>
            {this._renderInput('max')}
          </div>
        </div>
      </div>
    );
  }

  /**
   * The placeholder is latex while the formatted number is plain text, hence the replacement: a
   * label "2π" is passed on as "2\pi".
   */
  private _renderInput(end: End) {
    const { controller, id, model } = this;
    const { getNumber, isValid, message, braille } = ends[end];
    return (
      <MathInput
        controller={this.props.controller}
        location={{ type: 'domain-limit', id, location: end }}
        latex={() => this._getLatex(end)}
        onLatexChanged={(latex) => this._setLatex(end, latex)}
        // An empty field stands for the end that the engine chose.
        placeholder={() => formatLabel(getNumber(model)).string.replace('π', '\\pi')}
        label={this.say(message)}
        brailleLabel={() => controller.raw(braille)}
        hasError={() => !isValid(model)}
        selectOnFocus={true}
        dataLabel={`domain-${end}`}
      />
    );
  }

  getDomainType(): DomainType {
    // Polar is asked first and so wins if both tests should hold.
    if (Expression.isPolar(this.model)) return 'polar';
    return Expression.isParametric(this.model) ? 'parametric' : 'unknown';
  }

  getDomainVariableLatex(): string {
    return { polar: '\\le \\theta \\le', parametric: '\\le t \\le', unknown: '' }[
      this.getDomainType()
    ];
  }

  private _getLatex(end: End): string {
    const type = this.getDomainType();
    // For a polar curve and the lower end this reads `polarDomain.min`. Any other kind of
    // expression has no such field and shows as empty.
    return type === 'unknown' ? '' : this.model[`${type}Domain`][end];
  }

  private _setLatex(end: End, latex: string) {
    const { controller, id, model } = this;
    const type = this.getDomainType();
    // Without a known type there is no action to choose, so the text is dropped and the state of
    // the expression is reported.
    if (type === 'unknown') {
      notify('DomainView is in use for a non-parametric, non-polar expression', {
        severity: 'error',
        metaData: { expression: Expression.getState(model, { stripDefaults: true }) },
      });
    } else {
      // The end and "latex" are joined without a hyphen, as in `set-polar-domain-minlatex`.
      controller.dispatch({ type: `set-${type}-domain-${end}latex`, id, latex });
    }
  }
}
