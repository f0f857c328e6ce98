/** Finds where a curve meets the others. */
import type { ViewState } from './change-set';
import type { BranchIntersections } from './sketch-branch';
import type { StatementAnalysis } from './statementanalysis';

export function findIntersections(
  _analyses: ReadonlyMap<string, StatementAnalysis>,
  _view: ViewState,
  _id: string,
): BranchIntersections {
  return [];
}
