/** Where a trace along a curve is: records that the pointer, the audio trace and the labels share. */
import type { POIType } from '#core/math/poi-type';
import type { GraphSketch } from './graphsketch';
import type { Point } from './projection';

/** One branch of a graph. */
export interface BranchInfo {
  sketch: GraphSketch;
  /** The index in the sketch's branches. */
  branch: number;
}

export interface TraceInfo extends BranchInfo {
  /** In graph units; absent where the branch has no point. */
  pt?: Point;
  /** Of a point of interest that the trace has stopped at. */
  type?: POIType;
  /** A finger covers what lies around the point. */
  isUnderFinger?: boolean;
}
