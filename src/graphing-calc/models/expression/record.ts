/** What one expression of the list holds in memory. */
import {
  FULL_DEFAULTS,
  type FullExpressionState,
  type ParsableExpression,
  type SliderState,
} from '#core/graphing-calc/json/expression';
import type { DragMode } from '#core/lib/dragmode';
import type { FunctionSpec } from '#core/math/distribution-spec';
import type { EvaluationState } from '#core/math/evaluation-state-record';
import type { BranchBoundingBox } from '#core/math/sketch-branch';
import type { AbstractItem, CachedStates } from '../abstract-item';

/** The values from before a drag or an animation began. */
export interface PreTransientState {
  latex: string;
  slider: Pick<SliderState, 'min' | 'max' | 'playDirection'>;
}

/**
 * What the engine found for a regression. It is saved with the expression, since the next fit starts
 * from it, but it is no work of the user: undo leaves it alone.
 */
export type Fit = Pick<FullExpressionState, 'residualVariable' | 'regressionParameters'>;

const { residualVariable, regressionParameters, ...ownDefaults } = FULL_DEFAULTS;

/** The fields that the user changes. */
export { ownDefaults };

export interface ExpressionModel
  extends AbstractItem,
    Omit<FullExpressionState, keyof Fit>,
    CachedStates<FullExpressionState, ParsableExpression> {
  /** The engine's latest answer. */
  formula: EvaluationState;
  fit: Fit;
  error: EvaluationState['error'];
  /** Part of the curve is too fine to be sampled. */
  unresolved: boolean;
  /** The list of label placements is open. */
  labelDropdownOpen: boolean;
  /** What the last text took away. Who types on in the row gets it back. */
  typedOver?: Partial<ExpressionModel>;

  shouldGraph?: boolean;
  /** The drag mode in force. */
  reconciledDragMode?: DragMode;

  /** The engine takes the expression for a slider. */
  sliderExists: boolean;
  sliderDragging: boolean;
  /** What the engine said that limits and steps are worth, by their texts. */
  limitValues: Map<string, number | undefined>;
  /** What was typed last, until the engine has told what the limits are worth beside it. */
  typedLatex?: string;
  /** Which one was set last. */
  newestLimit?: 'min' | 'max' | 'step';
  /** The exact value of a playing slider; the LaTeX holds a short decimal near it. */
  sliderAnimationTargetValue?: number;
  sliderLastTickTime?: number;
  /** The LaTeX came with undo or redo. */
  isRestored: boolean;
  /** The LaTeX shown in the list, and the stored one that it was made for. */
  cachedDisplayLatex: { storedLatex: string; valueLatex: string };

  draggingOnGraphpaper: boolean;
  /** Present while the value changes continuously, which is one undo step. */
  preTransientState?: PreTransientState;

  cachedParseToplevelFunction?: { latex: string; spec: FunctionSpec | undefined };
  memoizedUndoRedoStateParams?: {
    viewState: FullExpressionState;
    preTransientState?: PreTransientState;
  };
  memoizedParsableStateParams?: {
    viewState: FullExpressionState;
    index: number;
    showLabel: boolean;
    interactiveLabel: boolean;
    shouldGraph?: boolean;
  };

  /** What the last graph told about itself. */
  boundingBoxes?: BranchBoundingBox[];
  __workerNeedsDotplotXMode?: boolean;
  __workerSampledDomainMin?: number;
  __workerSampledDomainMax?: number;
}
