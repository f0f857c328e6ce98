/** The menu for the style of an expression. What the expression draws decides on its sections. */

import { DragMode } from '#core/lib/dragmode';
import { getReconciledExpressionProps } from '#core/math/expression-types';
import * as Expression from '#graphing-calc/models/expression';
import { If } from '#lmrview';
import { renderCheckbox } from '#main/settings-controls';
import { ColorsOnlyMenu } from './colors-only-menu';
import { DragMenu } from './drag-menu';
import { FillMenu } from './fill-menu';
import { LabelMenu } from './label-menu';
import { LineMenu } from './line-menu';
import { OptionsMenu } from './options-menu';
import { PointsMenu } from './points-menu';

type Section = keyof typeof sectionViews;

/**
 * The keys are the names that `getSections` returns and `isSectionOpen` answers for. `Section` is
 * derived from them, so a new view here also needs a case in that switch.
 */
const sectionViews = {
  points: PointsMenu,
  label: LabelMenu,
  drag: DragMenu,
  lines: LineMenu,
  fill: FillMenu,
  'colors-only': ColorsOnlyMenu,
};

/**
 * `getSections` chooses which sections the model gets, `sectionViews` gives the view for each, and
 * `isSectionOpen` tells whether it is unfolded. The checkbox for clickable objects stands apart
 * from them and has its own condition.
 */
export class ExpressionOptionsMenuView extends OptionsMenu<Expression.ExpressionModel, Section> {
  template() {
    return this.renderMenu(
      'lmr-expressions-options-menu',
      (section) => {
        const View = sectionViews[section];
        return <View {...this.getSectionProps(section)} />;
      },
      <If predicate={() => this.isClickable()}>{() => this._renderClickable()}</If>,
    );
  }

  private _renderClickable() {
    const { controller, id, model } = this;
    return (
      <div class="lmr-menu-section">
        {renderCheckbox(controller, {
          label: 'graphing-calculator-button-clickable',
          isChecked: () => model.clickableInfo.enabled,
          onChange: (value) =>
            controller.dispatch({ type: 'set-clickableinfo-prop', id, prop: 'enabled', value }),
        })}
      </div>
    );
  }

  /**
   * Both must agree: the author may make clickable objects, and this kind of expression allows it.
   */
  isClickable(): boolean {
    return this.controller.canAuthorClickableObjects() && Expression.isClickableAllowed(this.model);
  }

  /**
   * The checks go from special kinds to general ones, and the first match wins. Discrete
   * distributions must be caught by `hasOnlyColor` before the test for top-level distributions,
   * which would give them a section for lines.
   */
  getSections(): Section[] {
    const { model } = this;
    const hasOnlyColor =
      Expression.isHistogram(model) ||
      Expression.isBoxPlot(model) ||
      Expression.isRegression(model) ||
      Expression.isDiscreteDistribution(model);
    if (hasOnlyColor) return ['colors-only'];
    if (Expression.isToplevelDistribution(model)) return ['lines'];
    if (Expression.isDotPlot(model)) return ['points'];
    if (Expression.isPointList(model)) return ['points', 'label', 'lines'];
    if (Expression.isSinglePoint(model)) {
      const isMovable = Expression.isPotentiallyMovable(model);
      // A point whose definition fixes both coordinates has nothing to drag, so it gets no section
      // for it.
      return isMovable ? ['points', 'label', 'drag'] : ['points', 'label'];
    }
    // An inequality in polar form is left out here and gets the section for lines alone;
    // parametric curves and polygons can be filled whether or not a fill is set now.
    const canBeFilled =
      Expression.isParametric(model) ||
      Expression.isPolygon(model) ||
      (Expression.isInequality(model) && !Expression.isPolar(model));
    return canBeFilled ? ['lines', 'fill'] : ['lines'];
  }

  /**
   * Hiding the expression closes the sections for lines, fill and points, as nothing of them is
   * drawn. Label and drag follow their own settings and stay open.
   */
  isSectionOpen(section: Section): boolean {
    const { model } = this;
    // Settles styles that the item leaves open by the type of expression: a polygon without a
    // choice of its own counts as filled.
    const shown = getReconciledExpressionProps(model.formula.expression_type, model);
    switch (section) {
      case 'lines':
        return !model.hidden && shown.lines;
      case 'fill':
        // An inequality counts as filled whatever its setting, which fits the fill section, where
        // it has no switch.
        return !model.hidden && (Expression.isInequality(model) || shown.fill);
      case 'points':
        // A single point is always drawn as a point, so its section does not wait for the setting.
        return !model.hidden && (Expression.isSinglePoint(model) || shown.points);
      case 'label':
        return model.showLabel;
      case 'drag':
        // Looks at the mode that the definition really permits, so a wish that cannot be met
        // leaves the section closed.
        return model.reconciledDragMode !== DragMode.NONE;
      case 'colors-only':
        return true;
    }
  }
}
