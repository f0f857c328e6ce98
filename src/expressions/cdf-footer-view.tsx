/** The probability that a value of a distribution lies between two ends. */
import './cdf-footer-view.css';
import * as Expression from '#graphing-calc/models/expression';
import { Class, If } from '#lmrview';
import { Checkbox } from '#lmrview-helpers/checkbox';
import { EvaluationView } from './evaluation-view';
import { FooterInput, type FooterProps } from './footer-input';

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

export default class CDFFooterView extends Class<FooterProps> {
  template() {
    const { controller, model } = this.props;
    const { id } = model();
    const isShown = () => Expression.shouldShowCDFFooter(model());
    const name = this._say('graphing-calculator-button-find-cdf');
    return (
      <div
        class="lmr-cdf-footer-container lmr-math-underline-container lmr-do-blur"
        tapboundary="true"
        handleevent="true"
      >
        <Checkbox
          checked={isShown}
          disabled={() => Expression.isListValuedDistribution(model())}
          ariaLabel={name}
          onChange={(showCDF) => controller().dispatch({ type: 'set-show-cdf', id, showCDF })}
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
                      val={() => Expression.getCDFEvaluation(model())}
                      controller={controller}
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

  private _renderEnd(end: End) {
    const { controller, model } = this.props;
    const { id } = model();
    const { label, name, getPlaceholder, isValid } = ends[end];
    return [
      <span class="lmr-cdf-limit-name">{this._say(label)}</span>,
      <FooterInput
        controller={controller}
        location={{ type: 'cdf-limit', id, location: end }}
        latex={() => model().cdf[end]}
        onLatexChanged={(latex) => controller().dispatch({ type: `set-cdf-${end}`, id, latex })}
        placeholder={() => getPlaceholder(model())}
        label={this._say(name)}
        brailleLabel={this._say(name)}
        hasError={() => !isValid(model())}
      />,
    ];
  }

  /** Whether both ends can be used. */
  showEvaluation(): boolean {
    const model = this.props.model();
    return Expression.isCDFMinValid(model) && Expression.isCDFMaxValid(model);
  }

  private _say(message: string) {
    return () => this.props.controller().s(message);
  }
}
