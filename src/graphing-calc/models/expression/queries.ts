/** What the rest of the calculator asks about an expression. */

import type { VizProps } from '#core/graphing-calc/json/expression';
import { DragMode } from '#core/lib/dragmode';
import { canDisplayAsFraction, type LabelOptions } from '#core/lib/label';
import {
  type FunctionSpec,
  parseToplevelFunction as parseSpec,
} from '#core/math/distribution-spec';
import type { EvaluationState } from '#core/math/evaluation-state-record';
import {
  type ExpressionType,
  getReconciledExpressionProps,
  isClickableExpressionType,
} from '#core/math/expression-types';
import type { ExpressionModel } from './record';

/** How the value of an expression is written beside it. */
export const EvaluationLabelOptions = { smallCutoff: 1e-6, bigCutoff: 1e9, digits: 12 };

// What the expression is

type Flag = Extract<keyof EvaluationState, `is_${string}`>;

/** What the engine says of the expression. */
const hasFlag = (flag: Flag) => (model: ExpressionModel) => model.formula[flag] ?? false;

export const isGraphable = hasFlag('is_graphable');
export const isInequality = hasFlag('is_inequality');
export const isRegression = hasFlag('is_regression');
export const isDiscreteDistribution = hasFlag('is_discrete_distribution');
export const isListValuedDistribution = hasFlag('is_concrete_list');

export function isPrimaryLatexValid(model: ExpressionModel): boolean {
  return model.formula.expression_type !== undefined;
}

/** A test for one type of graph or result. */
const isOfType = (type: ExpressionType) => (model: ExpressionModel) =>
  model.formula.expression_type === type;

export const isPolygon = isOfType('POLYGON');
export const isSinglePoint = isOfType('SINGLE_POINT');
export const isPointList = isOfType('POINT_LIST');
export const isParametric = isOfType('PARAMETRIC');
export const isPolar = isOfType('POLAR');
export const isTTest = isOfType('TTEST');
export const isStats = isOfType('STATS');

export function isPointOrPointList(model: ExpressionModel): boolean {
  return isSinglePoint(model) || isPointList(model);
}

export function hasDomain(model: ExpressionModel): boolean {
  return isParametric(model) || isPolar(model);
}

/** The call of a distribution or statistical plot that the whole expression consists of. */
export function parseToplevelFunction(model: ExpressionModel): FunctionSpec | undefined {
  const { latex } = model;
  if (latex === '' || !model.controller.areDistributionsEnabled()) return undefined;
  if (model.cachedParseToplevelFunction?.latex !== latex) {
    model.cachedParseToplevelFunction = { latex, spec: parseSpec(latex) };
  }
  return model.cachedParseToplevelFunction.spec;
}

export function isToplevelFunction(model: ExpressionModel): boolean {
  return parseToplevelFunction(model) !== undefined;
}

export function isToplevelDistribution(model: ExpressionModel): boolean {
  return parseToplevelFunction(model)?.type === 'distribution';
}

const isPlot = (symbol: string) => (model: ExpressionModel) => {
  const spec = parseToplevelFunction(model);
  return spec?.type === 'visualization' && spec.symbol === symbol;
};

export const isBoxPlot = isPlot('boxplot');
export const isDotPlot = isPlot('dotplot');
export const isHistogram = isPlot('histogram');

export function isVisualization(model: ExpressionModel): boolean {
  return isBoxPlot(model) || isDotPlot(model) || isHistogram(model);
}

export function shouldShowCDFCheckbox(model: ExpressionModel): boolean {
  return isPrimaryLatexValid(model) && isToplevelDistribution(model);
}

export function shouldShowCDFFooter(model: ExpressionModel): boolean {
  return model.cdf.show && !isListValuedDistribution(model) && shouldShowCDFCheckbox(model);
}

export function isPotentiallyMovable(model: ExpressionModel): boolean {
  return model.formula.move_strategy !== undefined;
}

/** Whether nothing but blanks was typed, neither as math nor as label. */
export function isEmpty(model: ExpressionModel): boolean {
  return /^ *$/.test(model.latex + model.label);
}

/** Whether the choices of the user leave nothing of the graph to be drawn. */
export function areAllVisibilityPropsOff(model: ExpressionModel): boolean {
  if (isInequality(model)) return false;
  const shown = getReconciledExpressionProps(model.formula.expression_type, model);
  return !shown.points && !shown.lines && !shown.fill;
}

function isDraggable(model: ExpressionModel): boolean {
  return model.reconciledDragMode !== undefined && model.reconciledDragMode !== DragMode.NONE;
}

/** Points that can be dragged react to no click. */
export function isClickableAllowed(model: ExpressionModel): boolean {
  return isClickableExpressionType(model.formula.expression_type) && !isDraggable(model);
}

export function isClickableObject(model: ExpressionModel): boolean {
  return model.clickableInfo.enabled && isClickableAllowed(model);
}

export function isDraggableAndHidden(model: ExpressionModel): boolean {
  return model.hidden && isDraggable(model);
}

export function hasEditableLabel(model: ExpressionModel): boolean {
  return model.editableLabelMode === 'MATH' || model.editableLabelMode === 'TEXT';
}

export function getEditableLabelMode(model: ExpressionModel) {
  return model.editableLabelMode;
}

export function needsDotplotXMode(model: ExpressionModel): boolean {
  return model.__workerNeedsDotplotXMode ?? false;
}

// What the expression says

/** The variable or function that the expression defines. */
export function getAssignment(model: ExpressionModel): string | undefined {
  return model.formula.assignment;
}

/** Variables that nothing defines, for which sliders are offered. */
export function getMissingVariables(model: ExpressionModel): string[] {
  return model.formula.is_single_identifier ? [] : (model.formula.variables ?? []);
}

export function isRationalizableConstant(model: ExpressionModel): boolean {
  const value = model.formula.constant_value;
  return (
    typeof value === 'number' &&
    model.controller.isDecimalToFractionEnabled() &&
    canDisplayAsFraction(value)
  );
}

/** Whether the value stands beside the expression. */
export function shouldShowEvaluation(model: ExpressionModel): boolean {
  const { is_evaluable, zero_values, rgb_value, assignment } = model.formula;
  if (is_evaluable && zero_values?.length && typeof zero_values[0].val !== 'boolean') return true;
  if (model.displayEvaluationAsFraction && isRationalizableConstant(model)) return true;
  return rgb_value !== undefined && assignment !== undefined;
}

/** A number, a list, a colour or a list of colours; NaN when there is no value to show. */
export function getEvaluationValue(model: ExpressionModel): unknown {
  const { zero_values, rgb_value, constant_value } = model.formula;
  if (shouldShowEvaluation(model)) {
    return zero_values?.length ? zero_values[0].val : (rgb_value ?? constant_value);
  }
  return isRationalizableConstant(model) ? constant_value : Number.NaN;
}

export function shouldEvaluationDisplayAsFraction(model: ExpressionModel): boolean {
  return model.displayEvaluationAsFraction && model.controller.isDecimalToFractionEnabled();
}

export function getEvaluationLabelOptions(model: ExpressionModel): LabelOptions {
  const displayAsFraction = shouldEvaluationDisplayAsFraction(model);
  return { ...EvaluationLabelOptions, displayAsFraction };
}

export function getTTestResults(model: ExpressionModel): EvaluationState['ttest_results'] {
  const results = model.formula.ttest_results;
  return Number.isFinite(results?.lessThan) ? results : undefined;
}

export function getStatsResults(model: ExpressionModel): EvaluationState['stats_results'] {
  const results = model.formula.stats_results;
  return Number.isFinite(results?.min) ? results : undefined;
}

/** The first finite number, else NaN. */
function firstFinite(...numbers: (number | undefined)[]): number {
  return numbers.find(Number.isFinite) ?? Number.NaN;
}

/** The ends of the domain as drawn, which for a polar curve the sampling decides. */
export function getDomainMin(model: ExpressionModel): number {
  return firstFinite(model.__workerSampledDomainMin, model.formula.domain_min_number);
}

export function getDomainMax(model: ExpressionModel): number {
  return firstFinite(model.__workerSampledDomainMax, model.formula.domain_max_number);
}

/** What the user typed for it. */
const readBound =
  (name: 'polarDomain' | 'parametricDomain' | 'cdf', end: 'min' | 'max') =>
  (model: ExpressionModel) =>
    model[name][end];

export const getPolarDomainMin = readBound('polarDomain', 'min');
export const getPolarDomainMax = readBound('polarDomain', 'max');
export const getParametricDomainMin = readBound('parametricDomain', 'min');
export const getParametricDomainMax = readBound('parametricDomain', 'max');
export const getCDFMin = readBound('cdf', 'min');
export const getCDFMax = readBound('cdf', 'max');

/** What an empty bound stands for. */
export function getCDFMinPlaceholder(model: ExpressionModel): string {
  return toPlaceholder(model.formula.cdf_min_default, '-\\infty');
}

export function getCDFMaxPlaceholder(model: ExpressionModel): string {
  return toPlaceholder(model.formula.cdf_max_default, '\\infty');
}

function toPlaceholder(value: number | undefined, unbounded: string): string {
  return Number.isFinite(value) ? String(value) : unbounded;
}

/** The probability between the bounds. */
export function getCDFEvaluation(model: ExpressionModel): number {
  const probability = model.formula.cdf_evaluation;
  return Number.isFinite(probability) ? probability! : 0;
}

export function getColorLatexValue(model: ExpressionModel): string | string[] | undefined {
  return model.formula.color_latex_value;
}

export function getLabelAngleValue(model: ExpressionModel): number | number[] | undefined {
  return model.formula.label_angle_value;
}

export function getVizProp<K extends keyof VizProps>(model: ExpressionModel, name: K): VizProps[K] {
  return model.vizProps[name];
}

// Whether the engine can use what the user typed

type ValidityField = Extract<keyof EvaluationState, `${string}_valid`>;

/** Texts of style and colour count as valid until the engine rejects them. */
const isNotRejected = (field: ValidityField) => (model: ExpressionModel) =>
  model.formula[field] !== false;

export const isFillOpacityValid = isNotRejected('fill_opacity_valid');
export const isLineOpacityValid = isNotRejected('line_opacity_valid');
export const isPointOpacityValid = isNotRejected('point_opacity_valid');
export const isLabelSizeValid = isNotRejected('label_size_valid');
export const isLabelAngleValid = isNotRejected('label_angle_valid');
export const isPointSizeValid = isNotRejected('point_size_valid');
export const isLineWidthValid = isNotRejected('line_width_valid');
export const isColorLatexValid = isNotRejected('color_latex_valid');
export const isCDFMinValid = isNotRejected('cdf_min_valid');
export const isCDFMaxValid = isNotRejected('cdf_max_valid');

/** Limits and bounds need the engine's word. */
const isConfirmed = (field: ValidityField) => (model: ExpressionModel) =>
  model.formula[field] === true;

export const isSliderMinValid = isConfirmed('slider_min_valid');
export const isSliderMaxValid = isConfirmed('slider_max_valid');
export const isSliderStepValid = isConfirmed('slider_step_valid');

const limitChecks = { min: isSliderMinValid, max: isSliderMaxValid, step: isSliderStepValid };

/** One that the slider cannot have. Limits may contradict each other: the newest is the wrong one. */
export function findWrongLimit(model: ExpressionModel): 'min' | 'max' | 'step' | undefined {
  const names = [model.newestLimit ?? 'min', 'min', 'max', 'step'] as const;
  return names.find((name) => !limitChecks[name](model));
}

/** Whether fields for the limits stand in the place of the bar also without the focus. */
export const hasOpenLimits = (model: ExpressionModel): boolean =>
  model.slider.loopMode === 'PLAY_INDEFINITELY' || findWrongLimit(model) !== undefined;

export const isDomainMinValid = isConfirmed('domain_min_valid');
export const isDomainMaxValid = isConfirmed('domain_max_valid');

export function isVizPropValid(model: ExpressionModel, name: 'axisOffset' | 'breadth'): boolean {
  return model.formula.viz_valids?.[name] === true;
}
