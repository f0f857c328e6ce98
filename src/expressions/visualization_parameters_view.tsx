/** The settings of a box plot, a dot plot or a histogram. */
import './visualization_parameters_view.css';
import type { VizProps } from '#core/graphing-calc/json/expression';
import * as Expression from '#graphing-calc/models/expression';
import { If, SwitchUnion } from '#lmrview';
import { Checkbox } from '#lmrview-helpers/checkbox';
import type { ActionOf } from '#main/controller/actions';
import { MathInput } from '#main/math-input';
import { renderFooterTitle, renderHelpLink } from './footer-title';
import { ItemPartView } from './item-part-view';
import { ParametersSuggestionsView } from './parameters_suggestions_view';
import { renderToggleOption } from './toggle-option';

/**
 * Both are kept as the LaTeX that the user typed, not as numbers.
 */
type NumericProp = 'axisOffset' | 'breadth';
/**
 * The properties that are chosen by joined buttons; each needs an entry in the table below.
 */
type ChoiceProp = 'dotplotXMode' | 'binAlignment' | 'histogramMode';
/** The choices, with the ends of the message ids of their names. */
type Choice<Value> = { title: string; options: [value: Value, name: string][]; article?: string };

/**
 * The mapped type demands an entry for each ChoiceProp and limits its values to those of that
 * property. In an option the stored value comes first and the message name second, and they can
 * differ: 'bin' is stored where the message ends in 'binned'. The order here is the order of the
 * buttons.
 */
const choices: { [Prop in ChoiceProp]: Choice<VizProps[Prop]> } = {
  dotplotXMode: {
    title: 'x-values',
    options: [
      ['exact', 'exact'],
      ['bin', 'binned'],
    ],
  },
  binAlignment: {
    title: 'bin-alignment',
    options: [
      ['center', 'center'],
      ['left', 'left'],
    ],
  },
  histogramMode: {
    title: 'bar-heights',
    options: [
      ['', 'count'],
      ['relative', 'relative'],
      ['density', 'density'],
    ],
    article: 'histogram',
  },
};

/**
 * The plot type picks the block of settings, each control reads its value through
 * Expression.getVizProp, and each change goes out through _setProp. Nothing is kept in the view,
 * so a control shows a new value only once the model has it.
 */
export default class VisualizationParametersView extends ItemPartView<Expression.ExpressionModel> {
  template() {
    return (
      <div
        class="lmr-visualization-parameters-container lmr-math-underline-container lmr-do-blur"
        tapboundary="true"
        handleevent="true"
      >
        <ParametersSuggestionsView {...this.props} />
        <div class="lmr-smaller-font">
          {SwitchUnion(() => this.getVisualizationType(), {
            boxplot: () => this._renderBoxPlot(),
            // The type alone is not enough here: the choices, bin alignment included, show only
            // while needsDotplotXMode holds.
            dotplot: () => (
              <If predicate={() => Expression.needsDotplotXMode(this.model)}>
                {() => this._renderChoices('dotplotXMode')}
              </If>
            ),
            histogram: () => this._renderChoices('histogramMode'),
          })}
        </div>
      </div>
    );
  }

  /**
   * Validity is tested first, so an expression with an error counts as 'none' whatever plot it
   * names. The switch in template has no branch for 'none', and the settings disappear.
   */
  getVisualizationType(): 'boxplot' | 'dotplot' | 'histogram' | 'none' {
    const { model } = this;
    if (!Expression.isPrimaryLatexValid(model)) return 'none';
    if (Expression.isBoxPlot(model)) return 'boxplot';
    if (Expression.isDotPlot(model)) return 'dotplot';
    return Expression.isHistogram(model) ? 'histogram' : 'none';
  }

  /**
   * Dot plots and histograms differ only in the first group; bin alignment follows in both.
   */
  private _renderChoices(first: ChoiceProp) {
    return (
      <div class="lmr-toggles-container">
        {this._renderChoice(first)}
        {this._renderChoice('binAlignment')}
      </div>
    );
  }

  /**
   * Builds one group from its entry in choices. What say returns is a function, so title and names
   * are looked up when they are shown and not when the group is built.
   */
  private _renderChoice(prop: ChoiceProp) {
    const { title, options, article } = choices[prop];
    const getTitle = this.say(`graphing-calculator-heading-visual-parameters-${title}`);
    return (
      <div class="lmr-toggle-container">
        {renderFooterTitle(
          getTitle,
          article && renderHelpLink(article, this.say('account-shell-link-help')),
        )}
        <div class="lmr-toggle">
          {options.map(([value, name]) => {
            const text = this.say(`graphing-calculator-button-visual-parameters-${name}`);
            return renderToggleOption({
              content: text,
              // Joins the group's title to the option, as in 'Bar Heights: Density', because the
              // name alone does not tell which setting it belongs to.
              label: () => `${getTitle()}: ${text()}`,
              // Compares with the value that getVizProp gives, so a button is pressed even before
              // the user has chosen if that value is among the options.
              isSelected: () => Expression.getVizProp(this.model, prop) === value,
              onTap: () => this._setProp(prop, value),
            });
          })}
        </div>
      </div>
    );
  }

  private _renderBoxPlot() {
    const { model } = this;
    const say = (message: string) => this.say(`graphing-calculator-${message}`);
    const isAlongY = () => Expression.getVizProp(model, 'alignedAxis') === 'y';
    // The message id depends on the axis, so say is called anew each time: a box plot aligned to y
    // has a width, any other a height. The remaining names here have a fixed id and need say only
    // once.
    const getBreadthName = () =>
      say(`narration-visual-parameters-${isAlongY() ? 'width' : 'height'}`)();
    const excludeOutliers = say('button-visual-parameters-exclude-outliers');
    // Goes to the checkbox as it is, and onChange stores the new state likewise: ticked means
    // true.
    const isExcluding = () => Expression.getVizProp(model, 'showBoxplotOutliers');
    return (
      <div class="lmr-boxplot-settings">
        {renderFooterTitle(say('heading-visual-parameters-display-properties'))}
        {this._renderNumber('axisOffset', say('narration-visual-parameters-offset'))}
        {this._renderNumber('breadth', getBreadthName)}
        <Checkbox
          checked={isExcluding}
          ariaLabel={excludeOutliers}
          onChange={(isOn) => this._setProp('showBoxplotOutliers', isOn)}
        >
          <span class="lmr-parameter-name">{excludeOutliers}</span>
        </Checkbox>
      </div>
    );
  }

  /**
   * Whatever is typed is stored, even a lone '-', and the field is marked while isVizPropValid
   * rejects it. Keeping unfinished input in the model lets the user go on typing from it.
   */
  private _renderNumber(prop: NumericProp, getName: () => string) {
    const { id, model } = this;
    return (
      <span class="lmr-boxplot-number">
        <span class="lmr-parameter-name">{() => `${getName()}:`}</span>
        <MathInput
          controller={this.props.controller}
          location={{ type: 'visualization-prop', id, location: prop }}
          latex={() => Expression.getVizProp(model, prop)}
          onLatexChanged={(latex) => this._setProp(prop, latex)}
          placeholder="1"
          label={getName}
          brailleLabel={getName}
          hasError={() => !Expression.isVizPropValid(model, prop)}
        />
      </span>
    );
  }

  /**
   * The type parameter ties the value to its property at the call, for instance a boolean to
   * showBoxplotOutliers. The compiler cannot carry that pairing into the union of actions, hence
   * the cast, and the check happens only where this method is called.
   */
  private _setProp<Prop extends keyof VizProps>(prop: Prop, value: VizProps[Prop]) {
    const action = { type: 'set-visualization-prop', id: this.id, prop, value };
    this.controller.dispatch(action as ActionOf<'set-visualization-prop'>);
  }
}
