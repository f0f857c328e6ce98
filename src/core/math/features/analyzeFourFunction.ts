/** Feature: judges the statements of the four-function calculator. */
import { StatementAnalysis } from '../statementanalysis';
import { type AnalyzeBasic, calculationRules } from './analyze/basic';

declare module '#core/math/parsenode/base' {
  interface Base {
    analyzeFourFunction: AnalyzeBasic;
  }
}

export function install(): void {
  for (const [{ prototype }, judge] of calculationRules) {
    prototype.analyzeFourFunction = function (policy, frame) {
      return new StatementAnalysis(policy, this, judge(this, policy, frame));
    };
  }
}
