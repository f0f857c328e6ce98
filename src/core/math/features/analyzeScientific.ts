/** Feature: judges the statements of the scientific calculator. */
import { StatementAnalysis } from '../statementanalysis';
import { type AnalyzeBasic, definitionRules } from './analyze/basic';

declare module '#core/math/parsenode/base' {
  interface Base {
    analyzeScientific: AnalyzeBasic;
  }
}

export function install(): void {
  for (const [{ prototype }, judge] of definitionRules) {
    prototype.analyzeScientific = function (policy, frame) {
      return new StatementAnalysis(policy, this, judge(this, policy, frame));
    };
  }
}
