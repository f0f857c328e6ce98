/**
 * Feature: judges the statements of a graphing calculator. Each is resolved, and a result that cannot
 * be shown gives way to the error that tells the user what to do about it.
 */
import { Base, Regression } from '#parsenodes';
import type { GraphingPolicy } from '../policy';
import { StatementAnalysis } from '../statementanalysis';
import { SymbolFrame } from '../symbolframe';
import * as comparisons from './analyze/comparisons';
import * as definitions from './analyze/definitions';
import * as expressions from './analyze/expressions';
import * as items from './analyze/items';

declare module '#core/math/parsenode/base' {
  interface Base {
    /** `analyses` holds the latest analysis of each statement. */
    analyze(
      policy: GraphingPolicy,
      frame: SymbolFrame,
      analyses: ReadonlyMap<string, StatementAnalysis>,
    ): StatementAnalysis;
  }
}

export function install(): void {
  Base.prototype.analyze = function (policy, frame) {
    return new StatementAnalysis(policy, this, this.tryGetConcreteTree(policy, frame));
  };
  // Where regressions are fitted before all else, this is never asked.
  Regression.prototype.analyze = function (policy, frame) {
    const fit = this.tryOptimize(policy, frame, frame, new SymbolFrame(), new Map());
    return new StatementAnalysis(policy, this, fit);
  };
  expressions.install();
  definitions.install();
  comparisons.install();
  items.install();
}
