/** Changes of an expression's style, label and options. */
import { FULL_DEFAULTS, type VizProps } from '#core/graphing-calc/json/expression';
import { DragMode } from '#core/lib/dragmode';
import isValidColor from '#core/lib/validate-color';
import { PointStyle } from '#core/types/styles';
import { restoreFields } from '../abstract-item';
import { areAllVisibilityPropsOff } from './queries';
import { type ExpressionModel, ownFields } from './record';
import { commitSliderSoftLimits } from './slider';

/** A setter that only stores its value. */
const assign =
  <K extends keyof ExpressionModel>(field: K) =>
  (model: ExpressionModel, value: ExpressionModel[K]) => {
    model[field] = value;
  };

export const setLabel = assign('label');
export const setShowLabel = assign('showLabel');
export const setLabelSize = assign('labelSize');
export const setLabelAngle = assign('labelAngle');
export const setLabelOrientation = assign('labelOrientation');
export const setSuppressTextOutline = assign('suppressTextOutline');
export const setInteractiveLabel = assign('interactiveLabel');
export const setEditableLabelMode = assign('editableLabelMode');
export const setLabelDropdownOpen = assign('labelDropdownOpen');
export const setLogMode = assign('isLogModeRegression');
export const setEvaluationAsFraction = assign('displayEvaluationAsFraction');
export const setFill = assign('fill');
export const setPoints = assign('points');
export const setLines = assign('lines');
export const setLineStyle = assign('lineStyle');
export const setDragMode = assign('dragMode');
export const setFillOpacity = assign('fillOpacity');
export const setLineOpacity = assign('lineOpacity');
export const setPointOpacity = assign('pointOpacity');
export const setPointSize = assign('pointSize');
export const setLineWidth = assign('lineWidth');
export const setColorLatex = assign('colorLatex');

/** A fixed colour replaces a computed one. A text that is no colour changes nothing. */
export function setColor(model: ExpressionModel, color: string) {
  if (!isValidColor(color)) return;
  model.color = color;
  model.colorLatex = '';
}

/** Only plain dots can be dragged. */
export function setPointStyle(model: ExpressionModel, pointStyle: PointStyle) {
  if (pointStyle === model.pointStyle) return;
  model.pointStyle = pointStyle;
  if (pointStyle !== PointStyle.POINT) model.dragMode = DragMode.NONE;
}

/** Showing an expression whose parts are all switched off brings back what its type shows. */
export function setHidden(model: ExpressionModel, hidden: boolean) {
  model.hidden = hidden;
  if (hidden || !areAllVisibilityPropsOff(model)) return;
  model.points = undefined;
  model.lines = undefined;
  model.fill = undefined;
}

export function setPolarDomainMin(model: ExpressionModel, min: string) {
  model.polarDomain = { ...model.polarDomain, min };
}

export function setPolarDomainMax(model: ExpressionModel, max: string) {
  model.polarDomain = { ...model.polarDomain, max };
}

export function setParametricDomainMin(model: ExpressionModel, min: string) {
  model.parametricDomain = { ...model.parametricDomain, min };
}

export function setParametricDomainMax(model: ExpressionModel, max: string) {
  model.parametricDomain = { ...model.parametricDomain, max };
}

export function setShowCDF(model: ExpressionModel, show: boolean) {
  model.cdf = { ...model.cdf, show };
}

export function setCDFMin(model: ExpressionModel, min: string) {
  model.cdf = { ...model.cdf, min };
}

export function setCDFMax(model: ExpressionModel, max: string) {
  model.cdf = { ...model.cdf, max };
}

export function setVizProp<K extends keyof VizProps>(
  model: ExpressionModel,
  name: K,
  value: VizProps[K],
) {
  model.vizProps = { ...model.vizProps, [name]: value };
}

/** A dragged point may move a slider, whose track must not change under it. */
export function setIsDraggingOnGrapher(model: ExpressionModel, isDragging: boolean) {
  if (isDragging) commitSliderSoftLimits(model);
  model.draggingOnGraphpaper = isDragging;
}

/** Clearing an expression in the list gives a new one in its place, of the same colour. */
export function blankOutExpressionAfterClearingLatex(model: ExpressionModel) {
  const { color, folderId, secret, isLogModeRegression } = model;
  const blank = { ...FULL_DEFAULTS, color, folderId, secret, isLogModeRegression };
  restoreFields(model, blank, ownFields);
}
