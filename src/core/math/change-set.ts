/** The messages between a calculator and its evaluation context. */
import type { ParsableState, ViewportState } from '#core/graphing-calc/json/state';
import type { Deadline } from './deadline';
import type { EvaluationState } from './evaluation-state-record';
import type { BranchIntersections, SketchBranch } from './sketch-branch';
import type { WorkerConfig } from './workerconfig';

/** What the engine samples for. */
export interface ViewState {
  viewport: ViewportState;
  /** The size of the graph paper in pixels. */
  screen: { width: number; height: number };
  /** How many samples a pixel takes; 4 unless given. The dots of the screen may be finer. */
  oversample?: number;
}

/** The same with the unit of angles, for the graph features. */
export interface SamplingView extends ViewState {
  /** For all curves of an answer, which share the time. */
  deadline: Deadline;
  /** What an angle is multiplied by to give radians. */
  trigAngleMultiplier: number;
}

export type EvaluationMode =
  | 'graphing'
  | 'graphing_3d'
  | 'scientific'
  | 'singleExpressionScientific'
  | 'fourFunction'
  | 'singleExpressionFourFunction';

/** Settings travel only when they changed. */
export interface EvaluationSettings extends WorkerConfig {
  degreeMode: boolean;
  globalRandomSeed: string;
  evaluationMode: EvaluationMode;
  /** Extra keys of the four-function calculator. */
  additionalFunctions: string[] | undefined;
  restrictedFunctions: boolean;
  /** Keeps "distance" and "midpoint" although functions are restricted. */
  forceEnableGeometryFunctions: boolean;
  distributions: boolean;
  functionDefinition: boolean;
  replaceRoundWithReciprocal: boolean;
}

/** What changed since the set before. */
export interface ChangeSet extends Partial<EvaluationSettings> {
  /** Statements by id; null removes one. */
  statements?: Record<string, ParsableState | null>;
  /** The set replaces everything. */
  isCompleteState?: boolean;
  isUndoRedoState?: boolean;
  /** Comes back unchanged in the answer. */
  syncId?: number;
  viewState?: ViewState;
  /** The statement whose intersections are wanted. */
  intersectId?: string;
}

export interface ChangeSetResult {
  syncId?: number;
  isCompleteState?: boolean;
  /** The states that differ from their last publication. */
  statusChanges: Record<string, EvaluationState>;
  /** New graphs by statement or table column; an entry without value removes one. */
  graphChanges: Record<string, SketchBranch[] | undefined>;
  intersectionChanges: Record<string, BranchIntersections>;
  /** The curves did not wait for their intersections: those come with the answer to the next set. */
  owesIntersections?: boolean;
}
