/** The footer of a distribution: what it must be given, and its probabilities. */
import { type ExpressionModel, shouldShowCDFCheckbox } from '#graphing-calc/models/expression';
import { If } from '#lmrview';
import CDFFooterView from './cdf-footer-view';
import { ItemPartView } from './item-part-view';
import { ParametersSuggestionsView } from './parameters_suggestions_view';

/**
 * The suggestions are mounted at all times, while the lower part exists only where a checkbox is
 * due. Whether the limits under that checkbox are open is decided separately, inside
 * `CDFFooterView`.
 */
export default class DistributionParametersView extends ItemPartView<ExpressionModel> {
  template() {
    return (
      <div
        class="lmr-distribution-parameters-container lmr-math-underline-container lmr-do-blur"
        tapboundary="true"
        handleevent="true"
      >
        <ParametersSuggestionsView {...this.props} />
        <If predicate={() => shouldShowCDFCheckbox(this.model)}>
          {() => <CDFFooterView {...this.props} />}
        </If>
      </div>
    );
  }
}
