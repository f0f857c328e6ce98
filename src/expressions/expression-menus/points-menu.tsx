/** How the points of a graph are marked, if at all. Points that can be dragged have a look of their own. */
import { DragMode } from '#core/lib/dragmode';
import { PointOpacity, PointSize } from '#core/types/styles';
import * as Expression from '#graphing-calc/models/expression';
import * as Table from '#graphing-calc/models/table';
import { If } from '#lmrview';
import { BaseMenuSection, getColumnIds } from './base-menu-section';
import { renderStyleChoices } from './style-choices';

const icons = { POINT: 'lmr-icon-point', OPEN: 'lmr-icon-open', CROSS: 'lmr-icon-cross' };

/**
 * Serves expressions and table columns alike, like the menu for lines. Whether the points can be
 * dragged decides much of what is shown: it removes the size field and the choice of styles, and
 * changes the placeholder for opacity.
 */
export class PointsMenu extends BaseMenuSection {
  template() {
    const { controller, model } = this;
    const { s } = controller;
    return this.renderSection({
      heading: 'graphing-calculator-heading-points',
      toggle: this.renderToggle('graphing-calculator-narration-points-visible', () =>
        this.togglePointsVisible(),
      ),
      content: () => (
        <div class="lmr-menu-content">
          <div class="lmr-menu-fields">
            {this.renderField({
              key: 'pointopacity',
              icon: 'lmr-icon-opacity',
              tooltip: 'graphing-calculator-label-opacity-tooltip',
              label: 'graphing-calculator-narration-point-opacity',
              dataLabel: 'point-opacity',
              latex: () => model.pointOpacity,
              placeholder: () => this.getPointOpacityPlaceholder(),
              // Columns and expressions have separate checks, so the type picks the function and
              // narrows the model. Point size below does the same.
              isValid: () =>
                model.type === 'header'
                  ? Table.isPointOpacityValid(model)
                  : Expression.isPointOpacityValid(model),
              onChange: (latex) => this.setStyle('pointOpacity', latex),
            })}
            <If predicate={() => !this.isDraggable()}>
              {() =>
                this.renderField({
                  key: 'pointsize',
                  icon: 'lmr-icon-thickness',
                  tooltip: 'graphing-calculator-label-point-size-tooltip',
                  tooltipGravity: 'se',
                  label: 'graphing-calculator-narration-point-size',
                  dataLabel: 'point-size',
                  latex: () => model.pointSize,
                  // The default is only displayed, not stored, so pointSize stays empty until the
                  // user enters something.
                  placeholder: () => String(this.getDefaultPointSize()),
                  isValid: () =>
                    model.type === 'header'
                      ? Table.isPointSizeValid(model)
                      : Expression.isPointSizeValid(model),
                  onChange: (latex) => this.setStyle('pointSize', latex),
                })
              }
            </If>
          </div>
          {renderStyleChoices({
            // An empty list leaves no style to choose while the points can be dragged. The stored
            // pointStyle is not touched here and can be shown again once dragging ends.
            styles: () => (this.isDraggable() ? [] : controller.getPointStyles()),
            icons,
            label: (style) => s(`graphing-calculator-narration-point-style-${style.toLowerCase()}`),
            selected: () => model.pointStyle,
            onSelected: (style) => this.setStyle('pointStyle', style),
          })}
          {this.renderColorPicker()}
        </div>
      ),
    });
  }

  isDraggable(): boolean {
    // Each mode except NONE counts as draggable, AUTO included.
    return this.getDragMode() !== DragMode.NONE;
  }

  getPointOpacityPlaceholder(): string {
    // The placeholder has to follow dragging: '1' for points that can be dragged, the usual
    // default for others. An opacity that the user has entered is shown in either case.
    return String(this.isDraggable() ? 1 : PointOpacity.DEFAULT);
  }

  getDefaultPointSize(): number {
    const { model } = this;
    // The type is tested first because isDotPlot takes an expression. A column therefore always
    // gets the ordinary default.
    const isDotPlot = model.type === 'expression' && Expression.isDotPlot(model);
    return isDotPlot ? PointSize.DOTPLOT_DEFAULT : PointSize.DEFAULT;
  }

  /** A single point that shows no mark shows nothing at all. */
  togglePointsVisible() {
    const { controller, id, model } = this;
    // The section being open stands for the points being visible, so the new value is the opposite
    // of isOpen.
    const points = !this.props.isOpen();
    if (model.type === 'header') {
      controller.dispatch({ type: 'set-tablecolumn-points', ...getColumnIds(model), bool: points });
    } else if (Expression.isSinglePoint(model)) {
      // This action carries no value and simply flips the hidden state, unlike the other two,
      // which say what to set. It gives the expected result only while isOpen agrees with whether
      // the point is shown.
      controller.dispatch({ type: 'toggle-item-hidden', id });
    } else {
      controller.dispatch({ type: 'set-item-points', id, points });
    }
  }
}
