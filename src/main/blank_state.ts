/** The state of an empty graph. */
import type { GraphState } from '#core/graphing-calc/json/state';
import { currentVersion } from '#core/graphing-calc/migrate-state';

/**
 * The view is centred on the origin, 20 units wide and 26.5 high, and the list starts with one
 * expression without latex.
 */
export const BLANK_STATE: GraphState = {
  version: currentVersion,
  randomSeed: '',
  graph: { viewport: { xmin: -10, ymin: -13.25, xmax: 10, ymax: 13.25 } },
  expressions: { list: [{ id: '1', type: 'expression' }] },
};

export default BLANK_STATE;
