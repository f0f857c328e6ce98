/** Feature: judges the statements of a scientific calculator of a single line. */
import { StatementAnalysis } from '../statementanalysis';
import { type AnalyzeBasic, calculationRules } from './analyze/basic';

declare module '#core/math/parsenode/base' {
  interface Base {
    analyzeSingleExpressionScientific: AnalyzeBasic;
  }
}

export function install(): void {
  for (const [{ prototype }, judge] of calculationRules) {
    prototype.analyzeSingleExpressionScientific = function (policy, frame) {
      return new StatementAnalysis(policy, this, judge(this, policy, frame));
    };
  }
}
