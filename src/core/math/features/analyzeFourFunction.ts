/** Feature: judges the statements of the four-function calculator. */
import { type AnalyzeBasic, calculationRules, installRules } from './analyze/basic';

declare module '#core/math/parsenode/base' {
  interface Base {
    analyzeFourFunction: AnalyzeBasic;
  }
}

export function install(): void {
  installRules('analyzeFourFunction', calculationRules);
}
