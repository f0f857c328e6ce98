/**
 * A simulation: a frame rate and rules that the controller applies again and again while it plays.
 */
import {
  computeParsableState,
  type FullSimulationState,
  type ParsableSimulation,
  DEFAULTS as SAVED_DEFAULTS,
  type SimulationState,
  stripDefaults,
} from '#core/graphing-calc/json/simulation';
import { readSaved } from '#core/lib/read-saved';
import type { PackedMessage } from '#core/lib/worker-i18n';
import type { EvaluationState } from '#core/math/evaluation-state-record';
import {
  type AbstractItem,
  type CachedStates,
  DEFAULTS,
  keepUnchanged,
  type LatexVisitor,
  restoreFields,
  updateIsHiddenFromUI,
} from './abstract-item';
import { getClickableInfoUpdateIdentifier } from './clickable-rules';
import type { ModelController } from './model-controller';

export { setSecret } from './abstract-item';
export * from './clickable-rules';

export interface SimulationModel
  extends AbstractItem,
    FullSimulationState,
    CachedStates<FullSimulationState, ParsableSimulation> {
  formula?: EvaluationState;
}

export function initModel(state: SimulationState, controller: ModelController): SimulationModel {
  return {
    type: 'simulation',
    id: String(state.id),
    ...DEFAULTS(controller),
    ...readSaved(state, SAVED_DEFAULTS),
    formula: undefined,
  };
}

export function onControllerUpdate(model: SimulationModel) {
  updateIsHiddenFromUI(model);
  updateCachedViewState(model);
  updateCachedUndoRedoState(model);
  updateCachedParsableState(model);
}

export function updateCachedViewState(model: SimulationModel) {
  const { type, id, folderId, secret, isPlaying, clickableInfo, fps } = model;
  const state = { type, id, folderId, secret, isPlaying, clickableInfo, fps };
  model.cachedViewState = keepUnchanged(model.cachedViewState, state);
}

/** Playing is part of the state, so starting and stopping are undo steps. */
export function updateCachedUndoRedoState(model: SimulationModel) {
  model.cachedUndoRedoDiffState = model.cachedViewState;
  model.cachedUndoRedoFullState = model.cachedViewState;
}

export function updateCachedParsableState(model: SimulationModel) {
  const { guid, index } = model;
  const state = { ...computeParsableState(model), guid, index };
  model.cachedParsableState = keepUnchanged(model.cachedParsableState, state);
}

export function onFormulaUpdate(model: SimulationModel, formula: EvaluationState) {
  model.formula = formula;
}

export function getState(
  model: SimulationModel,
  options: { stripDefaults: boolean },
): SimulationState {
  const state = model.cachedViewState!;
  return options.stripDefaults ? stripDefaults(state) : state;
}

export function restoreState(model: SimulationModel, state: SimulationState) {
  restoreFields(model, state, ['folderId', 'secret', 'clickableInfo', 'fps']);
  if (state.isPlaying !== undefined) setIsPlaying(model, state.isPlaying);
}

export function eachLatex(model: SimulationModel, visit: LatexVisitor) {
  visit(model.fps, 'simulationFPS');
}

export function getMissingVariables(model: SimulationModel): string[] {
  return model.formula?.variables ?? [];
}

export function setFPS(model: SimulationModel, latex: string) {
  model.fps = latex;
}

export function setIsPlaying(model: SimulationModel, isPlaying: boolean) {
  if (isPlaying !== model.isPlaying) model.controller.invalidatePlayingSimulationCache();
  model.isPlaying = isPlaying;
}

/** Steps per second; 0 stands still. */
export function getEvaluatedFPS(model: SimulationModel): number {
  return Math.max(0, model.formula?.fps || 0);
}

export function getFPSPackedError(model: SimulationModel): PackedMessage | undefined {
  return model.formula?.fps_error;
}

/** The variables that the rules assign. */
export function getAllOutputs(model: SimulationModel): Set<string> {
  return new Set(
    model.clickableInfo.rules.flatMap(
      (rule) => getClickableInfoUpdateIdentifier(model, rule.id) || [],
    ),
  );
}

export function isIdentifierAnOutput(model: SimulationModel, identifier: string): boolean {
  return model.clickableInfo.rules.some(
    (rule) => getClickableInfoUpdateIdentifier(model, rule.id) === identifier,
  );
}
