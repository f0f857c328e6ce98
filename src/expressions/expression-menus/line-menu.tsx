/** How the lines of a graph are drawn, if at all. */
import type { LineStyle } from '#core/types/styles';
import { LineOpacity, LineWidth } from '#core/types/styles';
import * as Expression from '#graphing-calc/models/expression';
import * as Table from '#graphing-calc/models/table';
import { BaseMenuSection, getColumnIds } from './base-menu-section';
import { renderStyleChoices } from './style-choices';

/**
 * The keys are the line styles as the model stores them, so a further style needs its icon added
 * here.
 */
const icons = {
  SOLID: 'lmr-icon-line-solid',
  DASHED: 'lmr-icon-line-dashed',
  DOTTED: 'lmr-icon-line-dotted',
};

/**
 * Serves both expressions and table columns, whose type is 'header'. The two keep validity and
 * visibility in different places, so the code branches on model.type wherever they differ; the
 * fields and choices themselves are shared.
 */
export class LineMenu extends BaseMenuSection {
  template() {
    const { model } = this;
    const { s } = this.controller;
    return this.renderSection({
      heading: 'graphing-calculator-heading-lines',
      toggle: this.renderToggle('graphing-calculator-narration-lines-visible', () =>
        this.toggleLinesVisible(),
      ),
      content: () => (
        <div class="lmr-menu-content">
          <div class="lmr-menu-fields">
            {this.renderField({
              key: 'lineopacity',
              icon: 'lmr-icon-opacity',
              tooltip: 'graphing-calculator-label-opacity-tooltip',
              label: 'graphing-calculator-narration-line-opacity',
              dataLabel: 'line-opacity',
              latex: () => model.lineOpacity,
              placeholder: () => String(LineOpacity.DEFAULT),
              // The check on the type also narrows the model for TypeScript, as Table and
              // Expression each have their own function for this. Line width below follows the
              // same pattern.
              isValid: () =>
                model.type === 'header'
                  ? Table.isLineOpacityValid(model)
                  : Expression.isLineOpacityValid(model),
              onChange: (latex) => this.setStyle('lineOpacity', latex),
            })}
            {this.renderField({
              key: 'linewidth',
              icon: 'lmr-icon-thickness',
              tooltip: 'graphing-calculator-label-line-thickness-tooltip',
              tooltipGravity: 'se',
              label: 'graphing-calculator-label-line-thickness-tooltip',
              dataLabel: 'line-width',
              latex: () => model.lineWidth,
              placeholder: () => String(LineWidth.DEFAULT),
              isValid: () =>
                model.type === 'header'
                  ? Table.isLineWidthValid(model)
                  : Expression.isLineWidthValid(model),
              onChange: (latex) => this.setStyle('lineWidth', latex),
            })}
          </div>
          {renderStyleChoices({
            styles: () => this.getValidLineStyles(),
            icons,
            // Stored styles are in capitals and the text keys are not: 'DOTTED' asks for the key
            // that ends in 'line-style-dotted'.
            label: (style) => s(`graphing-calculator-narration-line-style-${style.toLowerCase()}`),
            selected: () => model.lineStyle,
            onSelected: (style) => this.setStyle('lineStyle', style),
          })}
          {this.renderColorPicker()}
        </div>
      ),
    });
  }

  /** The relation of an inequality says whether its border is dashed. */
  getValidLineStyles(): LineStyle[] {
    const { controller, model } = this;
    // The type is tested first because only an expression can be asked whether it is an
    // inequality. A column therefore gets the full list of styles. For an inequality the list is
    // empty, while opacity, width and colour stay in the section.
    const isInequality = model.type === 'expression' && Expression.isInequality(model);
    return isInequality ? [] : controller.getLineStyles();
  }

  toggleLinesVisible() {
    const { controller, id, model } = this;
    // The new value comes from whether the section is open, not from model.lines. Pressing the
    // switch of an open section sends false. A column is addressed by the ids from getColumnIds,
    // an expression by its own id.
    const lines = !this.props.isOpen();
    if (model.type === 'header') {
      controller.dispatch({ type: 'set-tablecolumn-lines', ...getColumnIds(model), bool: lines });
    } else {
      controller.dispatch({ type: 'set-item-lines', id, lines });
    }
  }
}
