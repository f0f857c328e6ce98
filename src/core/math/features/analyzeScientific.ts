/** Feature: judges the statements of the scientific calculator. */
import { type AnalyzeBasic, definitionRules, installRules } from './analyze/basic';

declare module '#core/math/parsenode/base' {
  interface Base {
    analyzeScientific: AnalyzeBasic;
  }
}

export function install(): void {
  installRules('analyzeScientific', definitionRules);
}
