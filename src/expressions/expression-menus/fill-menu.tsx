/** Whether and how densely the area of a graph is filled. */
import { Opacity } from '#core/types/styles';
import * as Expression from '#graphing-calc/models/expression';
import { If } from '#lmrview';
import { BaseMenuSection } from './base-menu-section';

/**
 * Offers a switch, the opacity and the colours. The switch sends the opposite of `isOpen` and not
 * of the model's own `fill`, so a tap changes what the menu shows, even where the type of
 * expression has decided on the fill.
 */
export class FillMenu extends BaseMenuSection<Expression.ExpressionModel> {
  template() {
    const { controller, id, model } = this;
    return this.renderSection({
      heading: 'graphing-calculator-heading-fill',
      toggle: (
        // The area of an inequality is what it shows: without fill nothing would be left to see.
        <If predicate={() => !Expression.isInequality(model)}>
          {() =>
            this.renderToggle('graphing-calculator-narration-fill-visible', () =>
              controller.dispatch({ type: 'set-item-fill', id, fill: !this.props.isOpen() }),
            )
          }
        </If>
      ),
      content: () => (
        <div class="lmr-menu-content">
          {this.renderField({
            key: 'opacity',
            icon: 'lmr-icon-opacity',
            tooltip: 'graphing-calculator-label-opacity-tooltip',
            label: 'graphing-calculator-narration-fill-opacity',
            dataLabel: 'fill-opacity',
            // The opacity is LaTeX text and not a number, so the field shows just what was typed.
            latex: () => model.fillOpacity,
            placeholder: () => String(Opacity.DEFAULT),
            // A text that is not valid marks the field as wrong but is still sent by `onChange`,
            // so typing is not interrupted halfway.
            isValid: () => Expression.isFillOpacityValid(model),
            onChange: (fillOpacity) =>
              controller.dispatch({ type: 'set-item-fillopacity', id, fillOpacity }),
          })}
          {this.renderColorPicker()}
        </div>
      ),
    });
  }
}
