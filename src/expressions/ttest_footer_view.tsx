/** The probabilities that a t-test gives for its three alternatives. */
import { numberToStatsConfidenceLatex } from '#core/lib/number-to-latex';
import { type ExpressionModel, getTTestResults } from '#graphing-calc/models/expression';
import StaticMathView from '#lmrview-helpers/static-math-view';
import { ItemPartView } from './item-part-view';
import { renderResultTable } from './result-table';

/**
 * These names are also the keys by which _format picks a probability from the results of
 * getTTestResults, so they must match its fields.
 */
type Alternative = 'lessThan' | 'greaterThan' | 'notEqual';

export default class TTestFooterView extends ItemPartView<ExpressionModel> {
  template() {
    return (
      <div class="lmr-ttest-footer-container lmr-do-blur" handleevent="true">
        {renderResultTable([
          this._makeRow('lessThan', '<', 'Less than'),
          this._makeRow('greaterThan', '>', 'Greater than'),
          this._makeRow('notEqual', '≠', 'Not equal'),
        ])}
      </div>
    );
  }

  /**
   * The operator and name are fixed, but latex is a function, so that the table can ask for the
   * current probability whenever it needs it.
   */
  private _makeRow(alternative: Alternative, operator: string, name: string) {
    const head = (
      <span class="lmr-operator">
        <StaticMathView config={{}} latex={operator} />
      </span>
    );
    return { name, head, latex: () => this._format(alternative) };
  }

  /**
   * Without results the text is empty: the three rows keep their heads and names and show no
   * number.
   */
  private _format(alternative: Alternative): string {
    const results = getTTestResults(this.model);
    return results ? numberToStatsConfidenceLatex(results[alternative], 5) : '';
  }
}
