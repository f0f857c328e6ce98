/** What one image of the list holds in memory. */
import type { FullImageState, ParsableImage } from '#core/graphing-calc/json/image';
import type { EvaluationState } from '#core/math/evaluation-state-record';
import type { AbstractItem, CachedStates } from '../abstract-item';

/** The fields that may change during a drag on the graph paper. */
export type PlacementState = Pick<FullImageState, 'center' | 'width' | 'height'>;

export interface ImageModel
  extends AbstractItem,
    FullImageState,
    CachedStates<FullImageState, ParsableImage> {
  /** The colour of the handles. */
  color: string;
  loadStatus: 'loading' | 'loaded' | 'failed';
  /** How often loading failed since it last worked. */
  failures: number;
  /** The picture itself; absent in a calculator without a page. */
  imageObj?: HTMLImageElement;
  hoveredImageObj?: HTMLImageElement;
  depressedImageObj?: HTMLImageElement;
  shouldGraph?: boolean;
  /** The handles are shown. */
  showPoints?: boolean;
  /** What is wrong with the first rejected input, in the user's language. */
  error?: string;
  /** The engine's latest answer. */
  formula?: EvaluationState;
  draggingOnGraphpaper: boolean;
  /** The placement from before the drag, which is one undo step. */
  preTransientState?: PlacementState;
}
