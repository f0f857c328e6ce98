/** The footer of a distribution: what it must be given, and its probabilities. */
import { shouldShowCDFCheckbox } from '#graphing-calc/models/expression';
import { Class, If } from '#lmrview';
import CDFFooterView from './cdf-footer-view';
import type { FooterProps } from './footer-input';
import { ParametersSuggestionsView } from './parameters_suggestions_view';

export default class DistributionParametersView extends Class<FooterProps> {
  template() {
    return (
      <div
        class="lmr-distribution-parameters-container lmr-math-underline-container lmr-do-blur"
        tapboundary="true"
        handleevent="true"
      >
        <ParametersSuggestionsView {...this.props} />
        <If predicate={() => shouldShowCDFCheckbox(this.props.model())}>
          {() => <CDFFooterView {...this.props} />}
        </If>
      </div>
    );
  }
}
