/** What a regression found: how well the model fits, its residuals and its parameters. */
import './regression_view.css';
import type { RegressionEvaluation } from '#core/math/evaluation-state-record';
import {
  getRoundedParam,
  getRoundedStat,
  type StatisticName,
  statisticNames,
  statisticPrefixes,
} from '#core/math/regression-labels';
import type { ExpressionModel } from '#graphing-calc/models/expression';
import { alert } from '#lib/aria';
import { getMathspeakFromText } from '#lib/mathspeak';
import { Tooltip } from '#lib/tooltip';
import type { Gravity } from '#lib/tooltip-view';
import { For, If, IfDefined } from '#lmrview';
import StaticMathView from '#lmrview-helpers/static-math-view';
import type { TapEvent } from '#touchtracking';
import { getHelpAddress, renderFooterTitle, renderHelpLink } from './footer-title';
import { ItemPartView } from './item-part-view';

/**
 * Passed on so that the rounding can be imported from beside the view that uses it.
 */
export { getRoundedParam, getRoundedStat };

/**
 * Draws only while the model has a regression. The parts get it as a function and not as a value,
 * so that a new result of the engine shows up in what is already drawn.
 */
export default class RegressionView extends ItemPartView<ExpressionModel> {
  template() {
    return IfDefined(
      () => this.model.formula.regression,
      (regression) => (
        <div class="lmr-regression-container">
          <div class="lmr-do-blur lmr-handle-event" handleevent="true">
            <If predicate={() => regression().shouldSuggestLogMode}>
              {() => this._renderLogMode()}
            </If>
            {this._renderStatistics(regression)}
            {this._renderResiduals(regression)}
            <If predicate={() => Object.keys(regression().parameters).length > 0}>
              {() => this._renderParameters(regression)}
            </If>
            <div class="lmr-clear" />
            <If predicate={() => regression().parameterWarning}>{() => this._renderWarning()}</If>
          </div>
        </div>
      ),
    );
  }

  /**
   * The tap is taken by the element around both box and name, so either switches the mode. The box
   * holds the focus and the checked state, which is read from the model and not kept here.
   */
  private _renderLogMode() {
    const isOn = () => this.model.isLogModeRegression;
    const name = this.say('graphing-calculator-button-regression-log-mode');
    return (
      <div class="lmr-log-mode-toggle">
        <div
          class={() => ({ 'lmr-action-log-mode-toggle': true, 'lmr-toggled-on': isOn() })}
          onTap={() => this._dispatch('toggle-logmode')}
        >
          <span
            class="lmr-log-mode-checkbox"
            role="checkbox"
            aria-checked={isOn}
            tabindex="0"
            aria-label={name}
          >
            <i class="lmr-icon-check" aria-hidden="true" />
          </span>
          {name}
        </div>
        {this._renderHelp('regression-log-mode', 'regression-log-mode-help-tooltip', 'e')}
      </div>
    );
  }

  private _renderStatistics(regression: () => RegressionEvaluation) {
    // Asks whether the statistic is present, not whether it is truthy: an r of 0 must still be
    // shown. The rows follow the order of statisticNames, whatever the order in the result. For
    // the help on negative values a missing Rsquared counts as 0, so only a real negative such as
    // -0.1 brings it up.
    const has = (name: StatisticName) => Object.hasOwn(regression().statistics, name);
    const title = this.say('graphing-calculator-heading-regression-statistics');
    return (
      <div class="lmr-statistics" role="group" aria-label={title}>
        {renderFooterTitle(title, [
          <If predicate={() => has('RMSE')}>
            {() => this._renderHelp('regression-rmse', 'regression-what-is-rmse-tooltip')}
          </If>,
          <If predicate={() => (regression().statistics.Rsquared ?? 0) < 0}>
            {() => this._renderHelp('regression-r-squared', 'regression-why-is-negative-tooltip')}
          </If>,
        ])}
        <For each={() => statisticNames.filter(has)}>
          <div class="lmr-statistics-values">
            {(name: StatisticName) => (
              <div>
                <span class={name === 'r' ? 'lmr-r-value' : undefined} tabindex="0">
                  <StaticMathView
                    config={{}}
                    latex={() => statisticPrefixes[name] + getRoundedStat(regression(), name)}
                  />
                </span>
              </div>
            )}
          </div>
        </For>
      </div>
    );
  }

  private _renderResiduals(regression: () => RegressionEvaluation) {
    const title = this.say('graphing-calculator-heading-regression-residuals');
    // The button is drawn in either case and only made visible by a class. While there is nowhere
    // to plot to, it is also hidden from screen readers and, having no tabindex, cannot be reached
    // by key.
    const canPlot = () => regression().residualSuggestionId !== undefined;
    return (
      <div class="lmr-residuals" role="group" aria-label={title}>
        {renderFooterTitle(title)}
        <span class="lmr-residuals-variable" tabindex="0">
          <StaticMathView config={{}} latex={() => regression().residualVariable ?? ''} />
        </span>
        <div
          class={() => ({
            'lmr-residual-suggestion lmr-action-plot-residual lmr-btn lmr-btn-light-gray': true,
            'lmr-visible': canPlot(),
          })}
          role="button"
          aria-hidden={() => (canPlot() ? undefined : 'true')}
          tabindex={() => (canPlot() ? '0' : undefined)}
          onTap={(event) => this._plotResiduals(event)}
        >
          {this.say('graphing-calculator-button-regression-plot-residuals')}
        </div>
      </div>
    );
  }

  /**
   * The names are LaTeX and serve as keys too: 'b_{1}' with the value 0.5 becomes 'b_{1}=0.5'. The
   * value is looked up inside the function, so a new fit with the same names changes the numbers
   * in place. The help on inexact parameters appears only for a model that is not linear.
   */
  private _renderParameters(regression: () => RegressionEvaluation) {
    const title = this.say('graphing-calculator-heading-regression-parameters');
    return (
      <div class="lmr-parameters-container">
        {renderFooterTitle(
          title,
          <If predicate={() => !regression().isLinear}>
            {() => this._renderHelp('regression-parameters', 'regression-parameters-not-exact')}
          </If>,
        )}
        <For each={() => Object.keys(regression().parameters)}>
          <div class="lmr-parameters" role="group" aria-label={title}>
            {(name: string) => (
              <span class="lmr-parameter" tabindex="0">
                <StaticMathView
                  config={{}}
                  latex={() => `${name}=${getRoundedParam(regression(), name)}`}
                />
              </span>
            )}
          </div>
        </For>
      </div>
    );
  }

  /**
   * The fixed spaces keep a gap on both sides of the text, as JSX drops the line breaks between
   * the elements.
   */
  private _renderWarning() {
    return (
      <div class="lmr-parameter-warning">
        <i class="lmr-icon-error" aria-hidden="true" />
        {'\u00a0'}
        {this.say('graphing-calculator-text-regression-potentially-inaccurate-parameters')}
        {'\u00a0'}
        <a href={getHelpAddress('regression-inaccurate-parameters')} target="_blank" rel="noopener">
          {this.say('graphing-calculator-link-learn-more')}
        </a>
      </div>
    );
  }

  /**
   * One text serves as both the tooltip and the label of the link, so users of a screen reader get
   * what others see on hovering. The tooltip opens below unless the caller asks for another side.
   */
  private _renderHelp(article: string, message: string, gravity: Gravity = 's') {
    const label = this.say(`graphing-calculator-label-${message}`);
    return (
      <Tooltip tooltip={label} gravity={gravity}>
        {renderHelpLink(article, label)}
      </Tooltip>
    );
  }

  /** The button goes, so whoever came to it by key moves on to the name beside it. */
  private _plotResiduals({ device }: TapEvent) {
    const { formula } = this.model;
    // The button is drawn only inside the branch where a regression exists, which is what the
    // assertion relies on. The values for the announcement are taken before the dispatch, since
    // plotting may change the model.
    const { residualSuggestionId = '', residualVariable } = formula.regression!;
    const index = this.controller.getItemModel(residualSuggestionId)?.displayIndex;
    this._dispatch('plot-residuals');
    // After a tap by pointer the focus is left alone. The name can take it because it has a
    // tabindex.
    if (device === 'keyboard') {
      this.findRootNode().querySelector<HTMLElement>('.lmr-residuals-variable')?.focus();
    }
    // Tells by ear where the residuals went, with the index of the suggested item and the name of
    // the column. The backticks mark the name as math for the conversion to speech.
    alert(
      this.controller.s('graphing-calculator-narration-audio-trace-expression-with-column', {
        index: `${index}`,
        column: getMathspeakFromText(`\`${residualVariable}\``),
      }),
    );
  }

  /**
   * Both actions need nothing but the item's id; the narrow type keeps out those that would need
   * more.
   */
  private _dispatch(type: 'toggle-logmode' | 'plot-residuals') {
    this.controller.dispatch({ type, id: this.id });
  }
}
