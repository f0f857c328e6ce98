/** The five numbers that sum up a list: its ends, its quartiles and its median. */
import { truncatedLatexLabel } from '#core/lib/label';
import {
  EvaluationLabelOptions,
  type ExpressionModel,
  getStatsResults,
} from '#graphing-calc/models/expression';
import { ItemPartView } from './item-part-view';
import { renderResultTable } from './result-table';

/**
 * The order here is the order of the entries in the table, and each key also names the field that
 * _format reads from the results.
 */
const names = { min: 'Min', q1: 'Q1', median: 'Median', q3: 'Q3', max: 'Max' };

export default class StatsFooterView extends ItemPartView<ExpressionModel> {
  template() {
    const keys = Object.keys(names) as (keyof typeof names)[];
    return (
      <div class="lmr-stats-footer-container lmr-do-blur" handleevent="true">
        {renderResultTable(
          keys.map((key) => ({
            name: names[key],
            head: <span class="lmr-row-header">{names[key]}</span>,
            // Handed over as a function, so the number is looked up when the label is read.
            latex: () => this._format(key),
          })),
        )}
      </div>
    );
  }

  private _format(key: keyof typeof names): string {
    const results = getStatsResults(this.model);
    // Without results the label is empty, and the names stand beside blanks.
    return results ? truncatedLatexLabel(results[key], EvaluationLabelOptions) : '';
  }
}
