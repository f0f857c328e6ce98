/** The points of interest of a branch of points: all of them, so that the n-th is the n-th point. */
import type { BranchPOI } from './sketch-branch';

export default function copyDefinedPOIs(
  points: readonly (readonly [x: number, y: number])[],
): Pick<BranchPOI, 'defined'> {
  return { defined: { x: points.map(([x]) => x), y: points.map(([, y]) => y) } };
}
