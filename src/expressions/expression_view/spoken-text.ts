/** What a screen reader says before and after the math of a row. */
import { IS_APPLE } from '#browser';
import { truncatedAriaLabel } from '#core/lib/label';
import * as Expression from '#graphing-calc/models/expression';
import { getMathspeakFromText } from '#lib/mathspeak';
import type GraphingController from '#main/controller';

/** The name of the row: the label of a point, else its number. */
export function getLabel(
  { s }: GraphingController,
  model: Expression.ExpressionModel,
  form: 'speech' | 'braille',
  isLabeled: boolean,
): string {
  // Speech takes its words from the translated strings, while braille uses fixed short forms: row
  // 3 is "eq3", and a point with a hidden, empty label is "h lbl".
  const isSpoken = form === 'speech';
  if (!isLabeled) {
    const { displayIndex: index } = model;
    return isSpoken ? s('shared-calculator-narration-expression-index', { index }) : `eq${index}`;
  }
  const unnamed = isSpoken ? s('graphing-calculator-narration-expression-label') : 'lbl';
  // An empty label gives no text, so the general name for a label steps in.
  const label = getMathspeakFromText(model.label) || unnamed;
  if (model.showLabel) return label;
  return isSpoken
    ? s('graphing-calculator-narration-expression-hidden-label', { label })
    : `h ${label}`;
}

/** The value or the error of the row, and what else can be done with it. */
export function describeFormula(
  controller: GraphingController,
  model: Expression.ExpressionModel,
  offersSliders: boolean,
): string {
  // An empty row says nothing, not even its error. The two parts are joined without a separator
  // because describeGraph begins its text with a space.
  if (Expression.isEmpty(model)) return '';
  return describeResult(controller, model, offersSliders) + describeGraph(controller, model);
}

function describeResult(
  controller: GraphingController,
  model: Expression.ExpressionModel,
  offersSliders: boolean,
): string {
  const { s } = controller;
  // A value that is shown comes before everything else, so neither an error nor the kind of
  // expression is mentioned along with it.
  if (controller.shouldShowEvaluationForItem(model.id)) {
    return `equals ${describeValue(controller, model)}`;
  }
  const { error } = model.formula;
  // With sliders on offer the error is passed over, and the checks below still run.
  if (error && !offersSliders) return controller.unpack(error);
  if (Expression.isToplevelDistribution(model)) {
    return s('graphing-calculator-narration-expression-evaluation-is-distribution');
  }
  return Expression.isTTest(model)
    ? s('graphing-calculator-narration-expression-evaluation-is-t-test')
    : '';
}

/**
 * A list is described only by its length: [4, 5, 6] gives "3 element list." Text such as "#ff0000"
 * is spoken as it stands, and anything else is treated as a number.
 */
function describeValue(controller: GraphingController, model: Expression.ExpressionModel): string {
  const value = Expression.getEvaluationValue(model);
  if (Array.isArray(value)) return `${value.length} element list.`;
  if (typeof value === 'string') return value;
  return truncatedAriaLabel(Number(value), controller.getEvaluationLabelOptionsForItem(model.id));
}

function describeGraph(controller: GraphingController, model: Expression.ExpressionModel): string {
  const isGraphable = Expression.isGraphable(model);
  const isRegression = Expression.isRegression(model);
  // Nothing is said when graphing is off for the row, or when it is neither graphable nor a
  // regression.
  if (!model.shouldGraph || (!isGraphable && !isRegression)) return '';
  const { s } = controller;
  const prefix = 'graphing-calculator-narration-expression-';
  // Both together give "graph-and-regression", which completes the key of the translated string; a
  // regression that is not graphable gives "regression".
  const content = isRegression ? (isGraphable ? 'graph-and-regression' : 'regression') : 'graph';
  const description = ` ${s(`${prefix}evaluation-has-${content}`)}`;
  // Without an audio graph the optional call yields undefined, which counts as not traceable, so
  // the hint about tracing is left out.
  if (!controller.getAudioGraph()?.agNavigator.canTrace(model)) return description;
  return `${description} ${s(`${prefix}audio-trace-${IS_APPLE ? 'mac' : 'windows'}`)}`;
}
