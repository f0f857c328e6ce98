/** Handlers of the actions that edit one expression: its text, style, label, domain and slider. */
import { EditableLabelMode } from '#core/graphing-calc/json/expression';
import { DragMode } from '#core/lib/dragmode';
import * as Expression from '#graphing-calc/models/expression';
import * as List from '#graphing-calc/models/list';
import * as Table from '#graphing-calc/models/table';
import type GraphingController from '#main/controller';
import type { Handlers } from './handlers';
import { keepingRowInView, onExpression } from './item-handlers';
import { setItemHidden } from './item-helpers';
import { replaceItemAt, stopPlayingSimulation } from './list-operations';
import { createNewItem } from './new-items';
import { expressionZoomFit } from './zoom-fit';

/** Typed as the whole of an expression, they open a surprise on the desktop page. */
const easterEggWords = ['virivadado', 'pride'];

function setItemLatex(item: Expression.ExpressionModel, latex: string, c: GraphingController) {
  const otherType = List.findTypedKind(c, latex);
  if (otherType) replaceItemAt(c, item.index, createNewItem(c, otherType), true);
  else if (latex === '') Expression.blankOutExpressionAfterClearingLatex(item);
  else if (easterEggWords.includes(latex)) c.runAfterDispatch(() => c.triggerEasterEgg?.(latex));
  else Expression.setLatex(item, latex);
}

/** A new style shows the expression. */
const styling = <Action extends { id: string }>(
  change: (item: Expression.ExpressionModel, action: Action) => void,
) =>
  onExpression<Action>((item, action, controller) => {
    change(item, action);
    setItemHidden(controller, item.id, false);
  });

/** An expression of which nothing is drawn any more counts as hidden. */
const switching = <Action extends { id: string }>(
  change: (item: Expression.ExpressionModel, action: Action) => void,
) =>
  onExpression<Action>((item, action, controller) => {
    change(item, action);
    setItemHidden(controller, item.id, Expression.areAllVisibilityPropsOff(item));
  });

export const expressionActions = {
  'set-item-latex': keepingRowInView(
    onExpression((item, { latex }, controller) => setItemLatex(item, latex, controller)),
  ),
  'set-item-color': onExpression((item, { color }) => Expression.setColor(item, color)),
  'set-item-colorlatex': onExpression((item, { colorLatex }) =>
    Expression.setColorLatex(item, colorLatex),
  ),

  'set-item-fill': switching((item, { fill }) => Expression.setFill(item, fill)),
  'set-item-lines': switching((item, { lines }) => Expression.setLines(item, lines)),
  'set-item-points': switching((item, { points }) => {
    Expression.setPoints(item, points);
    if (!points) Expression.setDragMode(item, DragMode.NONE);
  }),
  'set-item-fillopacity': styling((item, { fillOpacity }) =>
    Expression.setFillOpacity(item, fillOpacity),
  ),
  'set-item-pointstyle': styling((item, { pointStyle }) =>
    Expression.setPointStyle(item, pointStyle),
  ),
  'set-item-pointsize': styling((item, { pointSize }) => Expression.setPointSize(item, pointSize)),
  'set-item-pointopacity': styling((item, { pointOpacity }) =>
    Expression.setPointOpacity(item, pointOpacity),
  ),
  'set-item-linestyle': styling((item, { lineStyle }) => Expression.setLineStyle(item, lineStyle)),
  'set-item-linewidth': styling((item, { lineWidth }) => Expression.setLineWidth(item, lineWidth)),
  'set-item-lineopacity': styling((item, { lineOpacity }) =>
    Expression.setLineOpacity(item, lineOpacity),
  ),
  'set-item-dragmode': onExpression((item, { dragMode }) => Expression.setDragMode(item, dragMode)),

  'set-item-label': onExpression((item, { label }, controller) => {
    Expression.setLabel(item, label);
    controller.enqueueEvent('userEditedLabel');
  }),
  'set-item-showlabel': onExpression((item, { showLabel }) => {
    Expression.setShowLabel(item, showLabel);
    if (showLabel) return;
    Expression.setInteractiveLabel(item, false);
    Expression.setEditableLabelMode(item, EditableLabelMode.None);
  }),
  'set-item-labelSize': onExpression((item, { labelSize }) =>
    Expression.setLabelSize(item, labelSize),
  ),
  'set-item-labelangle': onExpression((item, { labelAngle }) =>
    Expression.setLabelAngle(item, labelAngle),
  ),
  'set-item-label-orientation': onExpression((item, { labelOrientation }) =>
    Expression.setLabelOrientation(item, labelOrientation),
  ),
  'set-suppress-text-outline': onExpression((item, { suppressTextOutline }) =>
    Expression.setSuppressTextOutline(item, suppressTextOutline),
  ),
  'set-item-interactive-label': onExpression((item, { interactiveLabel }) => {
    Expression.setInteractiveLabel(item, interactiveLabel);
    if (interactiveLabel) Expression.setEditableLabelMode(item, EditableLabelMode.None);
  }),
  'set-item-editable-label-mode': onExpression((item, { editableLabelMode: mode }) => {
    const earlier = Expression.getEditableLabelMode(item);
    // Math and plain text are written in different ways.
    const isOtherKind = earlier !== mode && ![earlier, mode].includes(EditableLabelMode.None);
    if (isOtherKind) Expression.setLabel(item, '');
    Expression.setEditableLabelMode(item, mode);
    if (mode !== EditableLabelMode.None) Expression.setInteractiveLabel(item, false);
  }),
  'set-item-label-dropdown-open': onExpression((item, { open }) =>
    Expression.setLabelDropdownOpen(item, open),
  ),

  'set-polar-domain-minlatex': keepingRowInView(
    onExpression((item, { latex }) => Expression.setPolarDomainMin(item, latex)),
  ),
  'set-polar-domain-maxlatex': keepingRowInView(
    onExpression((item, { latex }) => Expression.setPolarDomainMax(item, latex)),
  ),
  'set-parametric-domain-minlatex': keepingRowInView(
    onExpression((item, { latex }) => Expression.setParametricDomainMin(item, latex)),
  ),
  'set-parametric-domain-maxlatex': keepingRowInView(
    onExpression((item, { latex }) => Expression.setParametricDomainMax(item, latex)),
  ),
  'set-show-cdf': onExpression((item, { showCDF }) => Expression.setShowCDF(item, showCDF)),
  'set-cdf-min': onExpression((item, { latex }) => Expression.setCDFMin(item, latex)),
  'set-cdf-max': onExpression((item, { latex }) => Expression.setCDFMax(item, latex)),
  'set-visualization-prop': onExpression((item, { prop, value }) =>
    Expression.setVizProp(item, prop, value),
  ),

  'toggle-fraction-evaluation': onExpression((item) => {
    const isShownAsFraction = Expression.shouldEvaluationDisplayAsFraction(item);
    Expression.setEvaluationAsFraction(item, !isShownAsFraction);
  }),
  'toggle-logmode': onExpression((item) => Expression.setLogMode(item, !item.isLogModeRegression)),
  /** The residuals become the last column of the table that the regression fits. */
  'plot-residuals': onExpression((item, _, controller) => {
    const { residualSuggestionId, residualVariable } = item.formula.regression ?? {};
    const table =
      residualSuggestionId === undefined
        ? undefined
        : controller.getItemModel(residualSuggestionId);
    if (table?.type !== 'table' || residualVariable === undefined) return;
    Table.insertBlankColumn(table, table.columnModels.length - 1, {
      id: controller.generateId(),
      latex: residualVariable,
      color: controller.getNextColor(),
    });
  }),
  'expression-zoom-fit'(controller, { id }) {
    expressionZoomFit(controller, id);
  },

  'adjust-slider-by-keyboard': onExpression((item, { adjustment }) =>
    Expression.adjustSliderByKeyboard(item, adjustment),
  ),
  'adjust-slider-by-dragging-thumb': onExpression((item, { target }) =>
    Expression.adjustSliderByDraggingThumb(item, target),
  ),
  'set-slider-minlatex': keepingRowInView(
    onExpression((item, { latex }) => Expression.setSliderMin(item, latex)),
  ),
  'set-slider-maxlatex': keepingRowInView(
    onExpression((item, { latex }) => Expression.setSliderMax(item, latex)),
  ),
  'set-slider-steplatex': keepingRowInView(
    onExpression((item, { latex }) => Expression.setSliderStep(item, latex)),
  ),
  'set-slider-dragging': onExpression((item, { dragging }) =>
    Expression.setSliderDragging(item, dragging),
  ),
  'set-slider-loopmode': onExpression((item, { loopMode }) =>
    Expression.setSliderLoopMode(item, loopMode),
  ),
  'set-slider-animationperiod': onExpression((item, { animationPeriod }) =>
    Expression.setSliderAnimationPeriod(item, animationPeriod),
  ),
  'set-slider-isplaying': onExpression((item, { isPlaying }, controller) => {
    if (isPlaying) stopPlayingSimulation(controller);
    Expression.setSliderIsPlaying(item, isPlaying);
  }),
  /** Stopping first makes the animation begin at the new value. */
  'play-slider-from-min': onExpression((item, _, controller) => {
    const min = Expression.getSliderMin(item);
    if (Number.isNaN(min)) return;
    stopPlayingSimulation(controller);
    const latex = Expression.computeNewSliderLatex(item.latex, min);
    Expression.setSliderIsPlaying(item, false);
    Expression.setLatex(item, latex);
    Expression.setSliderIsPlaying(item, true);
  }),
} satisfies Partial<Handlers>;
