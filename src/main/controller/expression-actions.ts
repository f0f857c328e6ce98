/** Handlers of the actions that edit one expression: its text, style, label, domain and slider. */
import { EditableLabelMode } from '#core/graphing-calc/json/expression';
import { DragMode } from '#core/lib/dragmode';
import { replaceSlider } from '#graphing-calc/actions/create-sliders';
import {
  createNewItem,
  setItemHidden,
  stopPlayingSimulation,
  toplevelReplaceItemAt,
} from '#graphing-calc/actions/list-operations';
import * as Expression from '#graphing-calc/models/expression';
import * as List from '#graphing-calc/models/list';
import * as Table from '#graphing-calc/models/table';
import type GraphingController from '#main/controller';
import type { Handlers } from './handlers';
import { keepingRowInView, onExpression, taking } from './item-handlers';
import { notePlay } from './undo-history';
import { expressionZoomFit } from './zoom-fit';

/** Typed as the whole of an expression, they open a surprise on the desktop page. */
const easterEggWords = ['virivadado', 'pride'];

/**
 * A text takes exactly one of four ways, and the order matters: a text that stands for another
 * kind of item replaces this one, and an empty text clears it. Neither of these, nor a word that
 * opens a surprise, reaches `typeLatex`.
 */
function setItemLatex(item: Expression.ExpressionModel, latex: string, c: GraphingController) {
  const otherType = List.findTypedKind(c, latex);
  if (otherType) toplevelReplaceItemAt(c, item.index, createNewItem(c, otherType), true);
  else if (latex === '') Expression.blankOutExpressionAfterClearingLatex(item);
  else if (easterEggWords.includes(latex)) c.runAfterDispatch(() => c.triggerEasterEgg?.(latex));
  else {
    // A slider made at a prompt is hidden, but has no graph that anybody could have hidden.
    const hadNoGraph = item.sliderExists && !Expression.isGraphable(item);
    // This is judged by the old text, so it must come before `typeLatex`. An expression that had a
    // graph and was hidden stays hidden while its text is edited.
    if (item.hidden && hadNoGraph) Expression.setHidden(item, false);
    Expression.typeLatex(item, latex);
    replaceSlider(c, item, latex);
  }
}

/** Makes handlers that change how an expression is drawn, and then hide or show it. */
const drawing =
  (isHidden: (item: Expression.ExpressionModel) => boolean) =>
  <Action extends { id: string }>(
    change: (item: Expression.ExpressionModel, action: NoInfer<Action>) => void,
  ) =>
    onExpression<Action>((item, action, controller) => {
      // The change comes first because `isHidden` looks at its result. If lines are the last thing
      // drawn and are switched off, `switching` then finds everything off and hides the item;
      // switching points on shows it again. With `styling` the answer is false whatever the change
      // was.
      change(item, action);
      setItemHidden(controller, item.id, isHidden(item));
    });

/** A new style shows the expression. */
const styling = drawing(() => false);
/** An expression of which nothing is drawn any more counts as hidden. */
const switching = drawing(Expression.areAllVisibilityPropsOff);

/** The user types into a field below the math. */
const typing = (setText: (item: Expression.ExpressionModel, latex: string) => void) =>
  keepingRowInView(onExpression<{ id: string; latex: string }>(taking('latex', setText)));

/**
 * In entries built with `taking`, the text names the property of the action whose value goes to
 * the setter. The wrapper around it decides what else happens: `switching` and `styling` also set
 * whether the item is hidden, and `typing` adds `keepingRowInView`. Entries written out by hand
 * mostly keep several properties in agreement, or need the controller.
 */
export const expressionActions = {
  'set-item-latex': keepingRowInView(
    onExpression((item, { latex }, controller) => setItemLatex(item, latex, controller)),
  ),
  'set-item-color': onExpression(taking('color', Expression.setColor)),
  'set-item-colorlatex': onExpression(taking('colorLatex', Expression.setColorLatex)),

  'set-item-fill': switching(taking('fill', Expression.setFill)),
  'set-item-lines': switching(taking('lines', Expression.setLines)),
  'set-item-points': switching((item, { points }) => {
    Expression.setPoints(item, points);
    // Without points there is nothing to drag. Switching the points on again does not bring the
    // earlier drag mode back.
    if (!points) Expression.setDragMode(item, DragMode.NONE);
  }),
  'set-item-fillopacity': styling(taking('fillOpacity', Expression.setFillOpacity)),
  'set-item-pointstyle': styling(taking('pointStyle', Expression.setPointStyle)),
  'set-item-pointsize': styling(taking('pointSize', Expression.setPointSize)),
  'set-item-pointopacity': styling(taking('pointOpacity', Expression.setPointOpacity)),
  'set-item-linestyle': styling(taking('lineStyle', Expression.setLineStyle)),
  'set-item-linewidth': styling(taking('lineWidth', Expression.setLineWidth)),
  'set-item-lineopacity': styling(taking('lineOpacity', Expression.setLineOpacity)),
  'set-item-dragmode': onExpression(taking('dragMode', Expression.setDragMode)),

  'set-item-label': onExpression((item, { label }, controller) => {
    Expression.setLabel(item, label);
    // The event is queued for every action on the label, without comparing the new text with the
    // old one.
    controller.enqueueEvent('userEditedLabel');
  }),
  'set-item-showlabel': onExpression((item, { showLabel }) => {
    Expression.setShowLabel(item, showLabel);
    // A label that is not shown can be neither interactive nor editable, so hiding it ends both.
    // Showing it leaves these two settings untouched.
    if (showLabel) return;
    Expression.setInteractiveLabel(item, false);
    Expression.setEditableLabelMode(item, EditableLabelMode.None);
  }),
  'set-item-labelSize': onExpression(taking('labelSize', Expression.setLabelSize)),
  'set-item-labelangle': onExpression(taking('labelAngle', Expression.setLabelAngle)),
  'set-item-label-orientation': onExpression(
    taking('labelOrientation', Expression.setLabelOrientation),
  ),
  'set-suppress-text-outline': onExpression(
    taking('suppressTextOutline', Expression.setSuppressTextOutline),
  ),
  'set-item-interactive-label': onExpression((item, { interactiveLabel }) => {
    Expression.setInteractiveLabel(item, interactiveLabel);
    // A label is either interactive or editable, not both. This handler and the next one each
    // switch the other setting off, but only when their own is switched on; switching one off does
    // not start the other.
    if (interactiveLabel) Expression.setEditableLabelMode(item, EditableLabelMode.None);
  }),
  'set-item-editable-label-mode': onExpression((item, { editableLabelMode: mode }) => {
    // The old mode has to be read before the new one is set, or the two could not be compared.
    const earlier = Expression.getEditableLabelMode(item);
    // Math and plain text are written in different ways.
    const isOtherKind = earlier !== mode && ![earlier, mode].includes(EditableLabelMode.None);
    // Only a direct change between two editable modes empties the label. Coming from None, going
    // to None or choosing the same mode again keeps the text.
    if (isOtherKind) Expression.setLabel(item, '');
    Expression.setEditableLabelMode(item, mode);
    if (mode !== EditableLabelMode.None) Expression.setInteractiveLabel(item, false);
  }),
  'set-item-label-dropdown-open': onExpression(taking('open', Expression.setLabelDropdownOpen)),

  'set-polar-domain-minlatex': typing(Expression.setPolarDomainMin),
  'set-polar-domain-maxlatex': typing(Expression.setPolarDomainMax),
  'set-parametric-domain-minlatex': typing(Expression.setParametricDomainMin),
  'set-parametric-domain-maxlatex': typing(Expression.setParametricDomainMax),
  'set-show-cdf': onExpression(taking('showCDF', Expression.setShowCDF)),
  'set-cdf-min': onExpression(taking('latex', Expression.setCDFMin)),
  'set-cdf-max': onExpression(taking('latex', Expression.setCDFMax)),
  'set-visualization-prop': onExpression((item, { prop, value }) =>
    Expression.setVizProp(item, prop, value),
  ),

  'toggle-fraction-evaluation': onExpression((item) => {
    // The toggle goes by what is displayed at the moment, so that one press flips what the user
    // sees.
    const isShownAsFraction = Expression.shouldEvaluationDisplayAsFraction(item);
    Expression.setEvaluationAsFraction(item, !isShownAsFraction);
  }),
  'toggle-logmode': onExpression((item) => Expression.setLogMode(item, !item.isLogModeRegression)),
  /** The residuals become the last column of the table that the regression fits. */
  'plot-residuals': onExpression((item, _, controller) => {
    // An expression without a regression yields two undefined values here, and the handler ends at
    // the check below without a change.
    const { residualSuggestionId, residualVariable } = item.formula.regression ?? {};
    const table =
      residualSuggestionId === undefined
        ? undefined
        : controller.getItemModel(residualSuggestionId);
    // The id was noted with the regression, so the item may be gone or be something other than a
    // table by now.
    if (table?.type !== 'table' || residualVariable === undefined) return;
    // The position given is that of the present last column, which is 1 in a table of two. The
    // variable of the residuals becomes the heading of the new column.
    Table.insertBlankColumn(table, table.columnModels.length - 1, {
      id: controller.generateId(),
      latex: residualVariable,
      color: List.getNextFreeColor(controller.listModel),
    });
  }),
  'expression-zoom-fit'(controller, { id }) {
    expressionZoomFit(controller, id);
  },

  'adjust-slider-by-keyboard': onExpression(
    taking('adjustment', Expression.adjustSliderByKeyboard),
  ),
  'adjust-slider-by-dragging-thumb': onExpression(
    taking('target', Expression.adjustSliderByDraggingThumb),
  ),
  'set-slider-minlatex': typing(Expression.setSliderMin),
  'set-slider-maxlatex': typing(Expression.setSliderMax),
  'set-slider-steplatex': typing(Expression.setSliderStep),
  'set-slider-dragging': onExpression(taking('dragging', Expression.setSliderDragging)),
  'set-slider-loopmode': onExpression(taking('loopMode', Expression.setSliderLoopMode)),
  'set-slider-animationperiod': onExpression(
    taking('animationPeriod', Expression.setSliderAnimationPeriod),
  ),
  'set-slider-isplaying': onExpression((item, { isPlaying }, controller) => {
    // A slider that starts ends a playing simulation, just as a simulation that starts stops the
    // sliders. Pausing a slider does not touch the simulation.
    if (isPlaying) stopPlayingSimulation(controller);
    Expression.setSliderIsPlaying(item, isPlaying);
    notePlay(controller);
  }),
  /** Stopping first makes the animation begin at the new value. */
  'play-slider-from-min': onExpression((item, _, controller) => {
    const min = Expression.getSliderMin(item);
    // A minimum that has no numeric value gives NaN. The check stands before the first change, so
    // in that case the simulation plays on and the slider keeps its value.
    if (Number.isNaN(min)) return;
    stopPlayingSimulation(controller);
    Expression.setSliderIsPlaying(item, false);
    // The value is written between the stop and the start. A slider at 3 with a minimum of -10 is
    // put at -10 and runs on from there.
    Expression.writeSliderValue(item, min);
    Expression.setSliderIsPlaying(item, true);
    // Called once after the whole sequence, so the short stop in between is not noted as a step of
    // its own.
    notePlay(controller);
  }),
} satisfies Partial<Handlers>;
