/** Where a trace along a curve is: records that the pointer, the audio trace and the labels share. */
import type { GraphSketch } from './graphsketch';
import type { Point } from './projection';

/** One branch of a graph. */
export interface BranchInfo {
  /** The id of the sketch. */
  id: string;
  /** The index in the sketch's branches; -1 when none of them can be traced. */
  branch: number;
  sketch: GraphSketch;
}

export interface TraceInfo {
  /** In graph units; absent where the branch has no point. */
  pt?: Point;
  branchInfo: BranchInfo;
}
