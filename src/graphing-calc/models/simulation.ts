/**
 * A simulation: a frame rate and rules that the controller applies again and again while it plays.
 */
import { computeParsableState, type ParsableSimulation } from '#core/graphing-calc/json/simulation';
import type { PackedMessage } from '#core/lib/worker-i18n';
import type { EvaluationState } from '#core/math/evaluation-state-record';
import { assignTo, keepUnchanged, type LatexVisitor } from './abstract-item';
import { getClickableInfoUpdateIdentifier } from './clickable-rules';
import type { ModelController } from './model-controller';
import { type PlainModel, plainKind } from './plain-kind';

export { setSecret } from './abstract-item';
export * from './clickable-rules';

export interface SimulationModel extends PlainModel<'simulation', ParsableSimulation> {
  /**
   * The last answer of the engine; absent until the first one arrives, so every reader here has a
   * fallback.
   */
  formula?: EvaluationState;
}

export const typedAs = 'simulation';
export const isOffered = (controller: ModelController) => controller.areSimulationsEnabled();

export const getMainControl = ({ id }: SimulationModel) =>
  ({ type: 'simulation', id, location: 'fps' }) as const;

const plain = plainKind<'simulation', SimulationModel>('simulation');
/**
 * `onControllerUpdate` is left out on purpose of this list: the kind has its own below, which
 * calls the plain one first.
 */
export const { initModel, getState, restoreState } = plain;

export function onControllerUpdate(model: SimulationModel) {
  plain.onControllerUpdate(model);
  // Undo takes back what the simulation did, not that it played.
  const saved = { ...model.cachedViewState!, isPlaying: false };
  // The plain step has just put the view state into the undo form. At rest the copy equals it and
  // that object stays; during play the copy with `isPlaying: false` takes its place.
  model.cachedUndoRedoFullState = keepUnchanged(model.cachedUndoRedoFullState, saved);
  model.cachedUndoRedoDiffState = model.cachedUndoRedoFullState;
  updateCachedParsableState(model);
}

export function updateCachedParsableState(model: SimulationModel) {
  const { guid, index } = model;
  // With `guid` and `index` laid over the computed state, a simulation that only moved in the list
  // still yields a new object and is sent again.
  const state = { ...computeParsableState(model), guid, index };
  model.cachedParsableState = keepUnchanged(model.cachedParsableState, state);
}

export function onFormulaUpdate(model: SimulationModel, formula: EvaluationState) {
  model.formula = formula;
}

export function eachLatex(model: SimulationModel, visit: LatexVisitor) {
  visit(model.fps, 'simulationFPS');
}

export function getMissingVariables(model: SimulationModel): string[] {
  return model.formula?.variables ?? [];
}

export const setFPS = assignTo<SimulationModel>()('fps');

export function setIsPlaying(model: SimulationModel, isPlaying: boolean) {
  // Compared before the assignment below, as afterwards no change could be seen. Setting the same
  // value again leaves the cache alone.
  if (isPlaying !== model.isPlaying) model.controller.invalidatePlayingSimulationCache();
  model.isPlaying = isPlaying;
}

/** Steps per second; 0 stands still. */
export function getEvaluatedFPS(model: SimulationModel): number {
  // `|| 0` catches a missing rate and NaN, which `Math.max` would pass on; a rate of -5 becomes 0.
  return Math.max(0, model.formula?.fps || 0);
}

export function getFPSPackedError(model: SimulationModel): PackedMessage | undefined {
  return model.formula?.fps_error;
}

/** The variables that the rules assign. */
export function getAllOutputs(model: SimulationModel): Set<string> {
  // A rule without an identifier yields an empty list, which `flatMap` drops; two rules that
  // assign the same variable count once.
  return new Set(
    model.clickableInfo.rules.flatMap(
      (rule) => getClickableInfoUpdateIdentifier(model, rule.id) || [],
    ),
  );
}

/**
 * Asks the same question of each rule as `getAllOutputs`, but stops at the first match and builds
 * no set.
 */
export function isIdentifierAnOutput(model: SimulationModel, identifier: string): boolean {
  return model.clickableInfo.rules.some(
    (rule) => getClickableInfoUpdateIdentifier(model, rule.id) === identifier,
  );
}
