/** Samples compiled functions into the polylines that the graph paper draws. */
import type { ViewState } from './change-set';

/** Whether the view has a size, on the paper and in graph units. */
export function validateViewState(viewState: ViewState | undefined): viewState is ViewState {
  if (!viewState) return false;
  const { xmin, xmax, ymin, ymax } = viewState.viewport;
  const { width, height } = viewState.screen;
  const sizes = [xmax - xmin, ymax - ymin, width, height];
  return sizes.every((size) => Number.isFinite(size) && size > 0);
}
