/**
 * The slider of an expression such as a=3: its limits, and moving its value.
 *
 * A hard limit was typed by the user and binds the value. A soft limit is only the end of the
 * track: it covers at least -10 to 10 and widens to hold the value.
 */
import { SLIDER_DEFAULTS, type SliderState } from '#core/graphing-calc/json/expression';
import { value as labelOf } from '#core/lib/label';
import numberToLatex from '#core/lib/number-to-latex';
import evaluateSingleExpression from '#core/math/evaluate-single-expression';
import {
  computeSoftMax,
  constrainSliderValueLikeEvaluator,
  determineWhichLimitsAreCompatibleWithValue,
} from '#core/math/sliders';
import { SliderLoopMode } from '#core/types/slider-loop-modes';
import { isGraphable } from './queries';
import type { ExpressionModel } from './record';
import { computeNewSliderLatex, extractSliderValueFromLatex } from './slider-text';

export { computeNewSliderLatex, extractSliderValueFromLatex };

export interface ConstrainOptions {
  /** Snaps to this step instead of the slider's own. */
  overwriteStep?: number;
  ignoreSoftLimits?: boolean;
}

const ifFinite = (value: number | undefined) => (Number.isFinite(value) ? value : undefined);

/** Whether the row has a number between limits, as a=3 does, and the line y=3. */
export function hasSlider(model: ExpressionModel): boolean {
  return model.sliderExists;
}

/** The line y=3 has the icon of a graph in its place. */
export function hasPlayButton(model: ExpressionModel): boolean {
  return model.sliderExists && !isGraphable(model);
}

/** The value as the engine constrained it. */
export function getRawSliderValue(model: ExpressionModel): number | undefined {
  const { is_slider, constant_value } = model.formula;
  return is_slider && constant_value !== undefined ? Number(constant_value) : undefined;
}

export function getSliderValue(model: ExpressionModel): number {
  const isAnswered = model.latex === model.formula.raw_slider_latex;
  // The engine gives no value to a variable that is defined twice.
  const value = isAnswered ? ifFinite(getRawSliderValue(model)) : undefined;
  return value ?? extractSliderValueFromLatex(model.latex);
}

/** Absent when the value moves continuously. */
export function getSliderStep(model: ExpressionModel): number | undefined {
  return ifFinite(model.formula.slider_step_number) || undefined;
}

/** How far the keys move a value that has no step. */
function getDefaultSliderStep(model: ExpressionModel): number {
  const isEndless = model.slider.loopMode === SliderLoopMode.PLAY_INDEFINITELY;
  return isEndless ? 1 : (getSliderMax(model) - getSliderMin(model)) / 20;
}

/** The lower limit in force; NaN while the engine cannot use the one that was typed. */
export function getSliderMin(model: ExpressionModel): number {
  const { slider, formula, controller } = model;
  if (slider.hardMin) return ifFinite(formula.slider_min_number) ?? Number.NaN;
  const hardMax = slider.hardMax ? ifFinite(formula.slider_max_number) : undefined;
  const stored = evaluateSingleExpression(slider.min, controller.isDegreeMode());
  const candidates = [stored, getSliderValue(model), hardMax].filter(Number.isFinite) as number[];
  const min = Math.min(-10, ...candidates);
  const step = getSliderStep(model);
  if (step === undefined) return min;
  const onGrid = constrainSliderValueLikeEvaluator({ target: min, hardMax, step });
  return onGrid <= min ? onGrid : onGrid - step;
}

export function getSliderMax(model: ExpressionModel): number {
  const { slider, formula, controller } = model;
  if (slider.hardMax) return ifFinite(formula.slider_max_number) ?? Number.NaN;
  return computeSoftMax({
    storedMax: evaluateSingleExpression(slider.max, controller.isDegreeMode()),
    sliderValue: getSliderValue(model),
    step: getSliderStep(model),
    hardMin: slider.hardMin ? ifFinite(formula.slider_min_number) : undefined,
  });
}

/** The limit as the track shows it, in LaTeX. */
export function getDisplaySliderMin(model: ExpressionModel): string {
  return model.slider.hardMin ? model.slider.min : toLimitLabel(getSliderMin(model));
}

export function getDisplaySliderMax(model: ExpressionModel): string {
  return model.slider.hardMax ? model.slider.max : toLimitLabel(getSliderMax(model));
}

function toLimitLabel(limit: number): string {
  const { string, mantissa, superscript } = labelOf(limit);
  return mantissa && superscript ? `${mantissa}^{${superscript}}` : string;
}

export function isSliderAtEndOfPlayOnce(model: ExpressionModel): boolean {
  return (
    model.slider.loopMode === SliderLoopMode.PLAY_ONCE &&
    getSliderValue(model) >= constrainSliderValue(model, getSliderMax(model))
  );
}

/** The limits that bind the value. */
function getHardLimits(model: ExpressionModel) {
  const { hardMin, hardMax, min, max } = model.slider;
  return {
    hardMin: hardMin ? evaluateLimit(model, min) : undefined,
    hardMax: hardMax ? evaluateLimit(model, max) : undefined,
  };
}

/** Between two numbers, the row is no slider, and the engine says nothing about its limits. */
function evaluateLimit({ limitValues, controller }: ExpressionModel, latex: string) {
  const isDegreeMode = controller.isDegreeMode();
  return ifFinite(limitValues.get(latex) ?? evaluateSingleExpression(latex, isDegreeMode));
}

/** The value nearest to the target that the limits and the step allow. */
export function constrainSliderValue(
  model: ExpressionModel,
  target: number,
  { overwriteStep, ignoreSoftLimits }: ConstrainOptions = {},
): number {
  if (!model.sliderExists) return Number.NaN;
  const step = overwriteStep ?? getSliderStep(model);
  const value = constrainSliderValueLikeEvaluator({ target, ...getHardLimits(model), step });
  if (ignoreSoftLimits) return value;
  if (!model.slider.hardMin) {
    const min = getSliderMin(model);
    if (value < min) return min;
  }
  if (!model.slider.hardMax) {
    const max = getSliderMax(model);
    if (value > max) return max;
  }
  return value;
}

/** Replaces the slider's record, unless nothing changes. */
function change(model: ExpressionModel, changes: Partial<SliderState>) {
  const names = Object.keys(changes) as (keyof SliderState)[];
  if (names.some((name) => changes[name] !== model.slider[name])) {
    model.slider = { ...model.slider, ...changes };
    // Nothing from before comes back over what is set now.
    model.typedOver = undefined;
  }
}

/** Takes new LaTeX; the user's number wins over limits that it breaks. */
export function setLatex(model: ExpressionModel, latex: string) {
  bringBackTypedOver(model);
  replaceLatex(model, latex);
  dropBrokenLimits(model);
}

/** The engine may not have told yet what the limits are worth now: its answer judges them again. */
export function typeLatex(model: ExpressionModel, latex: string) {
  // What they were worth when the row was a slider may be long ago.
  if (!model.sliderExists) model.limitValues.clear();
  setLatex(model, latex);
  model.typedLatex = latex;
}

function dropBrokenLimits(model: ExpressionModel) {
  const { slider, typedOver } = model;
  const target = extractSliderValueFromLatex(model.latex);
  if (!Number.isFinite(target)) return;
  const limits = { ...getHardLimits(model), step: evaluateLimit(model, slider.step) };
  const isKept = determineWhichLimitsAreCompatibleWithValue({ target, ...limits });
  if (!isKept.min) setSliderMin(model, '');
  if (!isKept.max) setSliderMax(model, '');
  if (!isKept.step) setSliderStep(model, '');
  // The number may be only the beginning of one that keeps them.
  if (model.slider !== slider) model.typedOver = { slider, ...typedOver };
}

/** Gives back what the last text took away, for the next one. */
export function bringBackTypedOver(model: ExpressionModel) {
  Object.assign(model, model.typedOver, { typedOver: undefined });
}

/** A slider that plays or is dragged goes on from the new number. Any other text ends that. */
export function replaceLatex(model: ExpressionModel, latex: string) {
  const { isPlaying } = model.slider;
  const isNumber = isNumberDefinition(latex);
  setSliderIsPlaying(model, false);
  model.latex = latex;
  model.isRestored = false;
  model.cachedDisplayLatex = { storedLatex: latex, valueLatex: latex };
  setSliderIsPlaying(model, isPlaying && isNumber);
  model.sliderDragging &&= isNumber;
}

const isNumberDefinition = (latex: string) => Number.isFinite(extractSliderValueFromLatex(latex));

/** An empty text makes the limit soft again. */
export function setSliderMin(model: ExpressionModel, latex: string) {
  setLimit(model, 'min', { hardMin: latex !== '', min: latex || SLIDER_DEFAULTS.min });
}

export function setSliderMax(model: ExpressionModel, latex: string) {
  setLimit(model, 'max', { hardMax: latex !== '', max: latex || SLIDER_DEFAULTS.max });
}

export function setSliderStep(model: ExpressionModel, step: string) {
  setLimit(model, 'step', { step });
}

function setLimit(
  model: ExpressionModel,
  name: ExpressionModel['newestLimit'],
  changes: Partial<SliderState>,
) {
  change(model, changes);
  model.newestLimit = name;
  // It counts against the number that was typed before it.
  model.typedLatex = undefined;
}

export function setSliderAnimationPeriod(model: ExpressionModel, animationPeriod: number) {
  change(model, { animationPeriod });
}

/** A playing slider goes on from its minimum. */
export function setSliderLoopMode(model: ExpressionModel, loopMode: SliderLoopMode) {
  change(model, { loopMode, playDirection: 1 });
  if (loopMode === SliderLoopMode.PLAY_INDEFINITELY) {
    change(model, { hardMin: false, hardMax: false, min: '', max: '' });
  }
  model.sliderAnimationTargetValue = getSliderMin(model);
}

export function setSliderIsPlaying(model: ExpressionModel, isPlaying: boolean) {
  if (isPlaying === model.slider.isPlaying) return;
  change(model, { isPlaying });
  if (!isPlaying) return;
  commitSliderSoftLimits(model);
  model.sliderAnimationTargetValue = getSliderValue(model);
}

export function setSliderDragging(model: ExpressionModel, isDragging: boolean) {
  if (isDragging) commitSliderSoftLimits(model);
  model.sliderDragging = isDragging;
}

/** Keeps the ends of the track where they are while the value moves. */
export function commitSliderSoftLimits(model: ExpressionModel) {
  const { hardMin, hardMax, min, max } = model.slider;
  change(model, {
    min: hardMin ? min : numberToLatex(getSliderMin(model)),
    max: hardMax ? max : numberToLatex(getSliderMax(model)),
  });
}

export function writeSliderValue(model: ExpressionModel, value: number) {
  // The engine may not have told yet that a new text is no slider.
  if (isNumberDefinition(model.latex)) model.latex = computeNewSliderLatex(model.latex, value);
}

export function setPlayDirection(model: ExpressionModel, playDirection: 1 | -1) {
  change(model, { playDirection });
}

export function adjustSliderByDraggingThumb(model: ExpressionModel, target: number) {
  moveByHand(model, target);
}

/** A point whose coordinate follows the slider may take it past the track. */
export function adjustSliderByMovablePoint(model: ExpressionModel, target: number) {
  moveByHand(model, target, { ignoreSoftLimits: true });
}

function moveByHand(model: ExpressionModel, target: number, options?: ConstrainOptions) {
  if (!model.sliderExists) return;
  setSliderIsPlaying(model, false);
  writeSliderValue(model, constrainSliderValue(model, target, options));
}

export type KeyboardAdjustment = 'up' | 'down' | 'bigup' | 'bigdown' | 'min' | 'max';

const strides = { up: 1, down: -1, bigup: 5, bigdown: -5 };

/** Moves the value by one stride or five, or to an end. */
export function adjustSliderByKeyboard(
  model: ExpressionModel,
  adjustment: KeyboardAdjustment,
  { overwriteStep, ignoreSoftLimits }: ConstrainOptions = {},
) {
  if (!model.sliderExists) return;
  setSliderIsPlaying(model, false);
  commitSliderSoftLimits(model);
  const [min, max] = [getSliderMin(model), getSliderMax(model)];
  if (adjustment === 'min' || adjustment === 'max') {
    const end = adjustment === 'min' ? min : max;
    writeSliderValue(model, constrainSliderValue(model, end));
    return;
  }
  const stride = overwriteStep ?? getSliderStep(model) ?? getDefaultSliderStep(model);
  const options = { overwriteStep: stride, ignoreSoftLimits };
  const direction = Math.sign(strides[adjustment]);
  const start = getSliderValue(model);
  let value = start;
  let wanted = Math.abs(strides[adjustment]);
  // A value off the grid snaps to it at first, so the next grid points are searched in thirds.
  for (let pass = 0; pass < 20 && wanted > 0; pass++) {
    const next = constrainSliderValue(model, start + (direction * pass * stride) / 3, options);
    if ((next - value) * direction > 0) wanted--;
    value = next;
  }
  writeSliderValue(model, value);
}

/** What an answer of the engine means for the slider. */
export function takeSliderResult(model: ExpressionModel) {
  const isSlider = model.formula.is_slider ?? false;
  if (isSlider && !model.sliderExists) {
    model.sliderAnimationTargetValue = getSliderValue(model);
    model.sliderDragging = false;
  }
  model.sliderExists = isSlider;
  if (!isSlider) return;
  for (const name of ['min', 'max', 'step'] as const) {
    model.limitValues.set(model.slider[name], model.formula[`slider_${name}_number`]);
  }
  const { latex, typedLatex, formula } = model;
  if (latex !== typedLatex || latex !== formula.raw_slider_latex) return;
  dropBrokenLimits(model);
  model.typedLatex = undefined;
}

export function getDisplayLatex(model: ExpressionModel): string {
  return model.cachedDisplayLatex.valueLatex;
}

/**
 * The list shows the value as the engine constrained it, but leaves the text alone that the user
 * is editing.
 */
export function updateDisplayLatex(model: ExpressionModel) {
  const { latex, formula, cachedDisplayLatex: shown } = model;
  let valueLatex = latex;
  if (model.sliderExists && latex === formula.raw_slider_latex && latex === shown.storedLatex) {
    const isEdited = isFocused(model) && !model.isRestored;
    const value = getRawSliderValue(model) ?? Number.NaN;
    valueLatex = isEdited ? shown.valueLatex : computeNewSliderLatex(latex, value);
  }
  if (shown.storedLatex !== latex || shown.valueLatex !== valueLatex) {
    model.cachedDisplayLatex = { storedLatex: latex, valueLatex };
  }
}

/** Whether the user is in the math of the row. */
export function isFocused(model: ExpressionModel): boolean {
  const focus = model.controller.getFocusLocation();
  return focus?.type === 'expression' && focus.id === model.id;
}
