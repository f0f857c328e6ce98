/** The menu for the style of an expression. What the expression draws decides on its sections. */

import { DragMode } from '#core/lib/dragmode';
import { getReconciledExpressionProps } from '#core/math/expression-types';
import * as Expression from '#graphing-calc/models/expression';
import { alert } from '#lib/aria';
import { For, If } from '#lmrview';
import { Checkbox } from '#lmrview-helpers/checkbox';
import { ItemPartView } from '../item-part-view';
import { ColorsOnlyMenu } from './colors-only-menu';
import { DragMenu } from './drag-menu';
import { FillMenu } from './fill-menu';
import { LabelMenu } from './label-menu';
import { LineMenu } from './line-menu';
import { PointsMenu } from './points-menu';

type Section = keyof typeof sectionViews;

const sectionViews = {
  points: PointsMenu,
  label: LabelMenu,
  drag: DragMenu,
  lines: LineMenu,
  fill: FillMenu,
  'colors-only': ColorsOnlyMenu,
};

export class ExpressionOptionsMenuView extends ItemPartView<Expression.ExpressionModel> {
  template() {
    const { s } = this.controller;
    return (
      <div
        class="lmr-expressions-options-menu lmr-options-menu"
        role="group"
        aria-label={() => s('graphing-calculator-narration-options-menu')}
      >
        <For each={() => this.getSections()}>
          <div class="lmr-menu-sections">{(section: Section) => this._renderSection(section)}</div>
        </For>
        <If predicate={() => this.isClickable()}>{() => this._renderClickable()}</If>
        <div class="lmr-triangle" />
      </div>
    );
  }

  override didMount() {
    alert(this.controller.s('graphing-calculator-narration-options-menu-open'));
  }

  override willUnmount() {
    alert(this.controller.s('graphing-calculator-narration-options-menu-closed'));
  }

  private _renderSection(section: Section) {
    const View = sectionViews[section];
    return (
      <View
        controller={this.props.controller}
        model={this.props.model}
        isOpen={() => this.isSectionOpen(section)}
        isFirstOpenSection={() => this.isFirstOpenSection(section)}
      />
    );
  }

  private _renderClickable() {
    const { controller, id, model } = this;
    const label = () => controller.s('graphing-calculator-button-clickable');
    return (
      <div class="lmr-menu-section">
        <Checkbox
          checked={() => model.clickableInfo.enabled}
          onChange={(value) =>
            controller.dispatch({ type: 'set-clickableinfo-prop', id, prop: 'enabled', value })
          }
          ariaLabel={label}
        >
          {label}
        </Checkbox>
      </div>
    );
  }

  isClickable(): boolean {
    return this.controller.canAuthorClickableObjects() && Expression.isClickableAllowed(this.model);
  }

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
      return isMovable ? ['points', 'label', 'drag'] : ['points', 'label'];
    }
    const canBeFilled =
      Expression.isParametric(model) ||
      Expression.isPolygon(model) ||
      (Expression.isInequality(model) && !Expression.isPolar(model));
    return canBeFilled ? ['lines', 'fill'] : ['lines'];
  }

  isFirstOpenSection(section: Section): boolean {
    return this.getSections().find((candidate) => this.isSectionOpen(candidate)) === section;
  }

  isSectionOpen(section: Section): boolean {
    const { model } = this;
    const shown = getReconciledExpressionProps(model.formula.expression_type, model);
    switch (section) {
      case 'lines':
        return !model.hidden && shown.lines;
      case 'fill':
        return !model.hidden && (Expression.isInequality(model) || shown.fill);
      case 'points':
        return !model.hidden && (Expression.isSinglePoint(model) || shown.points);
      case 'label':
        return model.showLabel;
      case 'drag':
        return model.reconciledDragMode !== DragMode.NONE;
      case 'colors-only':
        return true;
    }
  }
}
