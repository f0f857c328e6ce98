/**
 * One line of math: the main item of the list, with its styles, label, slider and domain.
 *
 * Saved fields change through setters. After every action `onControllerUpdate` works out what
 * follows from them, and the engine's answers come in through `onFormulaUpdate`.
 */
import {
  type Bounds,
  computeParsableState,
  type ExpressionState,
  FULL_DEFAULTS,
  type FullExpressionState,
  stripDefaults,
} from '#core/graphing-calc/json/expression';
import { deepEqual } from '#core/lib/deep-equal';
import { DragMode, reconcileDragMode } from '#core/lib/dragmode';
import { readSaved } from '#core/lib/read-saved';
import isValidColor from '#core/lib/validate-color';
import type { EvaluationState } from '#core/math/evaluation-state-record';
import { defaultEvaluationState } from '#core/math/evaluationstate';
import {
  DEFAULTS,
  type LatexVisitor,
  restoreFields,
  updateIsHiddenFromUI,
  updateSavedForm,
} from './abstract-item';
import {
  areAllVisibilityPropsOff,
  getAssignment,
  isParametric,
  isPolar,
} from './expression/queries';
import { type ExpressionModel, ownDefaults } from './expression/record';
import { readWhatGoesWithText } from './expression/setters';
import {
  isFocused,
  setSliderIsPlaying,
  takeSliderResult,
  updateDisplayLatex,
} from './expression/slider';
import type { ItemLocation } from './focus/controls';
import { isParentFolderHidden } from './list/visibility';
import type { ModelController } from './model-controller';
import { isIdentifierAnOutput } from './simulation';

export * from './clickable-rules';
export * from './expression/queries';
export type { ExpressionModel } from './expression/record';
export * from './expression/setters';
export * from './expression/slider';
export * from './expression/slider-animation';

export function getMainControl({ id }: ExpressionModel, isEdited: boolean): ItemLocation {
  return { type: isEdited ? 'readonly-expression' : 'expression', id };
}

/**
 * Later spreads win: saved fields replace the general defaults, and the runtime fields below start
 * afresh. `formula` holds a default answer and `sliderExists` is false until `onFormulaUpdate`
 * brings the engine's word.
 */
export function initModel(state: ExpressionState, controller: ModelController): ExpressionModel {
  // What a regression found is split off into `fit`, because undo must be able to restore the
  // user's fields without it. `updateCachedViewState` joins the two again for saving.
  const { residualVariable, regressionParameters, ...saved } = readSaved(state, FULL_DEFAULTS);
  return {
    type: 'expression',
    id: String(state.id),
    ...DEFAULTS(controller),
    ...saved,
    color: isValidColor(saved.color) ? saved.color : controller.getNextColor(),
    formula: defaultEvaluationState(),
    fit: { residualVariable, regressionParameters },
    error: undefined,
    unresolved: false,
    labelDropdownOpen: false,
    sliderExists: false,
    sliderDragging: false,
    limitValues: new Map(),
    isRestored: false,
    cachedDisplayLatex: { storedLatex: '', valueLatex: '' },
    draggingOnGraphpaper: false,
  };
}

/**
 * The order matters. Undo and parsable states both read `cachedViewState`, so that comes before
 * them. The undo state also needs `preTransientState`, and the parsable state needs `shouldGraph`
 * and `reconciledDragMode`; computed later, these would lag one action behind.
 */
export function onControllerUpdate(model: ExpressionModel) {
  // What the last text took away can come back only while the user stays in the row; once the
  // focus leaves, it is dropped.
  if (model.typedOver && !isFocused(model)) model.typedOver = undefined;
  updatePreTransientState(model);
  // Without this, the rest would count as playing time. A slider stopped at 1000 ms and resumed at
  // 9000 ms would jump by the capped 500 ms; with no last tick, its first frame counts 0 ms.
  if (!isPlayingSlider(model)) model.sliderLastTickTime = undefined;
  updateIsHiddenFromUI(model);
  computeShouldGraph(model);
  updateReconciledDragMode(model);
  updateCachedViewState(model);
  updateCachedUndoRedoState(model);
  updateCachedParsableState(model);
  updateDisplayLatex(model);
}

function isPlayingSlider(model: ExpressionModel): boolean {
  // The saved slider record can say it is playing before the engine has taken the expression for a
  // slider, so both are needed.
  return model.sliderExists && model.slider.isPlaying;
}

/** Whether the user or an animation is changing the expression right now. */
export function isTransientAndShouldBlockSimulation(model: ExpressionModel): boolean {
  const isSliderMoving = model.sliderExists && (model.slider.isPlaying || model.sliderDragging);
  return isSliderMoving || model.draggingOnGraphpaper;
}

/**
 * A playing simulation changes an expression only through the name it assigns, so one without an
 * assignment is never counted here.
 */
function isWrittenBySimulation(model: ExpressionModel): boolean {
  const identifier = getAssignment(model);
  if (identifier === undefined) return false;
  const simulation = model.controller.getPlayingSimulation();
  return simulation !== undefined && isIdentifierAnOutput(simulation, identifier);
}

/** While the expression changes continuously, undo keeps to the values from before. */
function updatePreTransientState(model: ExpressionModel) {
  if (!isTransientAndShouldBlockSimulation(model) && !isWrittenBySimulation(model)) {
    model.preTransientState = undefined;
  } else if (!model.preTransientState) {
    // Taken once, at the first update that finds a change under way. Later updates see it present
    // and leave it, so a slider going from a=1 to a=3 keeps a=1 until everything has come to rest.
    const { min, max, playDirection } = model.slider;
    model.preTransientState = { latex: model.latex, slider: { min, max, playDirection } };
  }
}

export function computeShouldGraph(model: ExpressionModel) {
  const { expression_type: type } = model.formula;
  // Without a type from the engine, the visibility choices cannot be judged yet, so they do not
  // hold the expression back.
  const isShown = type === undefined || !areAllVisibilityPropsOff(model);
  model.shouldGraph = isShown && !model.hidden && !isParentFolderHidden(model);
}

export function updateReconciledDragMode(model: ExpressionModel) {
  const { dragMode, hidden, formula } = model;
  // Hiding turns off only the automatic mode. A mode that the user chose is passed on even for a
  // hidden expression, which is how a point can be hidden and still draggable.
  const automatic = hidden ? DragMode.NONE : (formula.default_drag_mode ?? DragMode.AUTO);
  const wanted = dragMode === DragMode.AUTO ? automatic : dragMode;
  model.reconciledDragMode = reconcileDragMode(wanted, formula.move_strategy);
}

export function updateCachedViewState(model: ExpressionModel) {
  updateSavedForm(model, FULL_DEFAULTS, model.fit);
}

/**
 * For the history, what is under way has not begun yet. Whether a slider plays, where its track ends and what
 * the engine found make no step.
 */
export function updateCachedUndoRedoState(model: ExpressionModel) {
  const viewState = model.cachedViewState!;
  const { preTransientState, memoizedUndoRedoStateParams: last } = model;
  // Both are compared by identity, so a changed state must be a new object, never the old one
  // altered in place.
  if (last?.viewState === viewState && last.preTransientState === preTransientState) return;
  const { latex, slider } = preTransientState ?? viewState;
  // The second test covers a record that says it is playing while no slider exists, for which
  // `preTransientState` is never set.
  const isUnderWay = preTransientState !== undefined || viewState.slider.isPlaying;
  // Only the text, limits and direction go back to the start; other fields stay current. If a
  // slider that started at a=1 is at a=2.5 when its colour changes, history gets a=1, paused, with
  // the new colour.
  const full = isUnderWay
    ? { ...viewState, latex, slider: { ...viewState.slider, ...slider, isPlaying: false } }
    : viewState;
  // The full state keeps the real track and fit; the evened-out copy below serves for telling
  // steps apart.
  model.cachedUndoRedoFullState = full;
  const { hardMin, hardMax, min, max } = full.slider;
  // A soft end becomes false whatever its text, so moving it from -10 to -12 shows no difference.
  // A hard end keeps its text, so 0 to 1 does. The direction is fixed at 1, since a sweeping
  // slider turns by itself.
  const track = { min: hardMin && min, max: hardMax && max, playDirection: 1 };
  // Leaving the fields out would take long lists much longer.
  const found = { regressionParameters: undefined, residualVariable: undefined };
  const diff = { ...full, slider: { ...full.slider, ...track }, ...found };
  model.cachedUndoRedoDiffState = diff;
  model.memoizedUndoRedoStateParams = { viewState, preTransientState };
}

export function updateCachedParsableState(model: ExpressionModel) {
  const viewState = model.cachedViewState!;
  const { index, shouldGraph = false, memoizedParsableStateParams: last } = model;
  const showLabel = model.showLabel && !isParentFolderHidden(model);
  // A press on the label of a point that can be dragged must drag it.
  const interactiveLabel = model.interactiveLabel && model.reconciledDragMode === DragMode.NONE;
  // The view state alone is not enough: hiding the parent folder changes `showLabel` and
  // `shouldGraph` without a change to this expression's own fields.
  const isUnchanged =
    last?.viewState === viewState &&
    last.index === index &&
    last.showLabel === showLabel &&
    last.interactiveLabel === interactiveLabel &&
    last.shouldGraph === shouldGraph;
  if (isUnchanged) return;
  const computed = { index, showLabel, interactiveLabel, shouldGraph };
  // The computed values are written last, so the label settings in force replace the saved ones.
  model.cachedParsableState = Object.assign(computeParsableState(viewState), computed);
  model.memoizedParsableStateParams = { viewState, ...computed };
}

export function onFormulaUpdate(model: ExpressionModel, formula: EvaluationState) {
  // Stored first, because `takeSliderResult` is given only the model and could otherwise see just
  // the previous answer.
  model.formula = formula;
  model.error = formula.error;
  takeSliderResult(model);
  // Without a regression result, the name of the residual variable is kept but the parameters are
  // emptied, so old numbers do not outlive the regression they belong to.
  const { residualVariable, parameters } = (formula.is_regression && formula.regression) || {
    residualVariable: model.fit.residualVariable,
    parameters: {},
  };
  const fit = { residualVariable, regressionParameters: parameters };
  // An equal answer keeps the old object, so repeated results do not look like a change.
  if (!deepEqual(fit, model.fit)) model.fit = fit;
}

/**
 * Reads the cached view state, so `updateCachedViewState` must have run since the last change, or
 * the result is out of date.
 */
export function getState(
  model: ExpressionModel,
  options: { stripDefaults: boolean },
): ExpressionState {
  const { min, max } = model.parametricDomain;
  const isBounded = min !== '' || max !== '';
  // A shallow copy, since the fields added and deleted below must not reach the cached object.
  const state: FullExpressionState & { domain?: Bounds } = { ...model.cachedViewState! };
  // The parametric bounds are written a second time as `domain`, with empty ends filled in: an
  // empty min and a max of 5 give 0 to 5. With both empty, it is left out when defaults are
  // stripped and is 0 to 1 otherwise.
  if (isBounded || !options.stripDefaults) state.domain = { min: min || '0', max: max || '1' };
  if (options.stripDefaults) return stripDefaults(state);
  for (const field of ['points', 'lines', 'fill'] as const) {
    // Undefined means that the user made no choice, which is expressed by a missing key.
    if (state[field] === undefined) delete state[field];
  }
  return state;
}

export function restoreState(model: ExpressionModel, state: ExpressionState) {
  const { latex } = model;
  // The user may go on in a row that is empty again, as in one emptied by hand.
  const isEmptied = state.latex === '' && latex !== '';
  // Must be read before `restoreFields` overwrites the styles it collects.
  const typedOver = isEmptied ? readWhatGoesWithText(model) : undefined;
  // The list of keys leaves out the regression's findings, so undo does not touch `fit`.
  restoreFields(model, state, Object.keys(ownDefaults));
  model.isRestored = true;
  model.typedLatex = undefined;
  // A step that left the text alone, such as a new colour, ends here and keeps `typedOver`.
  // Otherwise the slider is stopped and `typedOver` is replaced, or cleared if the row was not
  // emptied.
  if (model.latex === latex) return;
  setSliderIsPlaying(model, false);
  model.typedOver = typedOver;
}

export function eachLatex(model: ExpressionModel, visit: LatexVisitor) {
  visit(model.latex, 'latex');
  visit(model.lineWidth, 'lineWidth');
  visit(model.fillOpacity, 'fillOpacity');
  visit(model.lineOpacity, 'lineOpacity');
  visit(model.pointOpacity, 'pointOpacity');
  visit(model.pointSize, 'pointSize');
  visit(model.labelAngle, 'labelAngle');
  visit(model.labelSize, 'labelSize');
  // Bounds stay on the model when the type changes, so they are visited only while the type uses
  // them. A polar bound left in a row that is now a plain point is skipped.
  if (isParametric(model)) {
    visit(model.parametricDomain.min, 'parametricDomainMin');
    visit(model.parametricDomain.max, 'parametricDomainMax');
  }
  if (isPolar(model)) {
    visit(model.polarDomain.min, 'polarDomainMin');
    visit(model.polarDomain.max, 'polarDomainMax');
  }
  // Limits and step likewise count only while the engine takes the expression for a slider.
  if (model.sliderExists) {
    visit(model.slider.min, 'sliderMin');
    visit(model.slider.max, 'sliderMax');
    visit(model.slider.step, 'sliderStep');
  }
  if (model.fit.residualVariable) visit(model.fit.residualVariable, 'residualVariable');
}
