/** Changes of an expression's style, label and options. */
import type { VizProps } from '#core/graphing-calc/json/expression';
import { extractPropertiesLike } from '#core/lib/copy-properties';
import { DragMode } from '#core/lib/dragmode';
import isValidColor from '#core/lib/validate-color';
import { PointStyle } from '#core/types/styles';
import { assignTo } from '../abstract-item';
import { areAllVisibilityPropsOff } from './queries';
import { type ExpressionModel, ownDefaults } from './record';
import { bringBackTypedOver, commitSliderSoftLimits, setSliderIsPlaying } from './slider';

const assign = assignTo<ExpressionModel>();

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

/** A setter of one value in a record of the model, which it replaces. */
const assignIn =
  <
    Name extends 'polarDomain' | 'parametricDomain' | 'cdf',
    Field extends keyof ExpressionModel[Name],
  >(
    name: Name,
    field: Field,
  ) =>
  (model: ExpressionModel, value: ExpressionModel[Name][Field]) => {
    model[name] = { ...model[name], [field]: value };
  };

export const setPolarDomainMin = assignIn('polarDomain', 'min');
export const setPolarDomainMax = assignIn('polarDomain', 'max');
export const setParametricDomainMin = assignIn('parametricDomain', 'min');
export const setParametricDomainMax = assignIn('parametricDomain', 'max');
export const setShowCDF = assignIn('cdf', 'show');
export const setCDFMin = assignIn('cdf', 'min');
export const setCDFMax = assignIn('cdf', 'max');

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

/** All but these go with the text. */
const { color, folderId, secret, isLogModeRegression, ...blank } = ownDefaults;

/** Clearing an expression in the list gives a new one in its place, of the same colour. */
export function blankOutExpressionAfterClearingLatex(model: ExpressionModel) {
  bringBackTypedOver(model);
  Object.assign(model, blank, { typedOver: readWhatGoesWithText(model) });
}

/** What the next text in the row takes over. It is shown and at rest, whatever became of this one. */
export function readWhatGoesWithText(model: ExpressionModel): typeof blank {
  const next = { ...model };
  setHidden(next, false);
  setSliderIsPlaying(next, false);
  return extractPropertiesLike(next, blank);
}
