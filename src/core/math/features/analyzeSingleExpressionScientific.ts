/** Feature: judges the statements of a scientific calculator of a single line. */
import { type AnalyzeBasic, calculationRules, installRules } from './analyze/basic';

declare module '#core/math/parsenode/base' {
  interface Base {
    analyzeSingleExpressionScientific: AnalyzeBasic;
  }
}

export function install(): void {
  installRules('analyzeSingleExpressionScientific', calculationRules);
}
