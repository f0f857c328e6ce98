/** The settings of a box plot, a dot plot or a histogram. */
import './visualization_parameters_view.css';
import type { VizProps } from '#core/graphing-calc/json/expression';
import * as Expression from '#graphing-calc/models/expression';
import { Class, If, SwitchUnion } from '#lmrview';
import { Checkbox } from '#lmrview-helpers/checkbox';
import type { ActionOf } from '#main/controller/actions';
import { FooterInput, type FooterProps } from './footer-input';
import { renderFooterTitle, renderHelpLink } from './footer-title';
import { ParametersSuggestionsView } from './parameters_suggestions_view';
import { renderToggleOption } from './toggle-option';

type NumericProp = 'axisOffset' | 'breadth';
type ChoiceProp = 'dotplotXMode' | 'binAlignment' | 'histogramMode';
/** The choices, with the ends of the message ids of their names. */
type Choice<Value> = { title: string; options: [value: Value, name: string][]; article?: string };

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

export default class VisualizationParametersView extends Class<FooterProps> {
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
            dotplot: () => (
              <If predicate={() => Expression.needsDotplotXMode(this.props.model())}>
                {() => this._renderChoices('dotplotXMode')}
              </If>
            ),
            histogram: () => this._renderChoices('histogramMode'),
          })}
        </div>
      </div>
    );
  }

  getVisualizationType(): 'boxplot' | 'dotplot' | 'histogram' | 'none' {
    const model = this.props.model();
    if (!Expression.isPrimaryLatexValid(model)) return 'none';
    if (Expression.isBoxPlot(model)) return 'boxplot';
    if (Expression.isDotPlot(model)) return 'dotplot';
    return Expression.isHistogram(model) ? 'histogram' : 'none';
  }

  private _renderChoices(first: ChoiceProp) {
    return (
      <div class="lmr-toggles-container">
        <VisualizationToggleGroup {...this.props} vizProp={first} />
        <VisualizationToggleGroup {...this.props} vizProp="binAlignment" />
      </div>
    );
  }

  private _renderBoxPlot() {
    const { controller, model } = this.props;
    const say = (message: string) => () => controller().s(`graphing-calculator-${message}`);
    const isAlongY = () => Expression.getVizProp(model(), 'alignedAxis') === 'y';
    const getBreadthName = () =>
      say(`narration-visual-parameters-${isAlongY() ? 'width' : 'height'}`)();
    const excludeOutliers = say('button-visual-parameters-exclude-outliers');
    const isExcluding = () => Expression.getVizProp(model(), 'showBoxplotOutliers');
    return (
      <div class="lmr-boxplot-settings">
        {renderFooterTitle(say('heading-visual-parameters-display-properties'))}
        {this._renderNumber('axisOffset', say('narration-visual-parameters-offset'))}
        {this._renderNumber('breadth', getBreadthName)}
        <Checkbox
          checked={isExcluding}
          ariaLabel={excludeOutliers}
          onChange={() => setVizProp(this.props, 'showBoxplotOutliers', !isExcluding())}
        >
          <span class="lmr-parameter-name">{excludeOutliers}</span>
        </Checkbox>
      </div>
    );
  }

  private _renderNumber(prop: NumericProp, getName: () => string) {
    const { controller, model } = this.props;
    const latex = () => Expression.getVizProp(model(), prop);
    return (
      <span class="lmr-boxplot-number">
        <span class="lmr-parameter-name">{() => `${getName()}:`}</span>
        <FooterInput
          controller={controller}
          location={{ type: 'visualization-prop', id: model().id, location: prop }}
          latex={latex}
          onLatexChanged={(typed) => {
            if (typed !== latex()) setVizProp(this.props, prop, typed);
          }}
          placeholder="1"
          label={getName}
          brailleLabel={getName}
          hasError={() => !Expression.isVizPropValid(model(), prop)}
        />
      </span>
    );
  }
}

class VisualizationToggleGroup extends Class<FooterProps & { vizProp: () => ChoiceProp }> {
  template() {
    const { controller } = this.props;
    const vizProp = this.props.vizProp();
    const { title, options, article } = choices[vizProp];
    const getTitle = () => controller().s(`graphing-calculator-heading-visual-parameters-${title}`);
    const help =
      article && renderHelpLink(article, () => controller().s('account-shell-link-help'));
    return (
      <div class="lmr-toggle-container">
        {renderFooterTitle(getTitle, help)}
        <div class="lmr-toggle">
          {options.map(([value, name]) => {
            const text = () =>
              controller().s(`graphing-calculator-button-visual-parameters-${name}`);
            return renderToggleOption({
              text,
              label: () => `${getTitle()}: ${text()}`,
              isSelected: () => this.isSelected(value),
              onTap: () => setVizProp(this.props, vizProp, value),
            });
          })}
        </div>
      </div>
    );
  }

  isSelected(value: string): boolean {
    return Expression.getVizProp(this.props.model(), this.props.vizProp()) === value;
  }
}

function setVizProp<Prop extends keyof VizProps>(
  { controller, model }: FooterProps,
  prop: Prop,
  value: VizProps[Prop],
) {
  const action = { type: 'set-visualization-prop', id: model().id, prop, value };
  controller().dispatch(action as ActionOf<'set-visualization-prop'>);
}
