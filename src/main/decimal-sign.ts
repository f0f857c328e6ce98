/** The decimal comma, in calculators whose language has it. Formulas have a point in every language. */
import { currentLanguage } from '#lib/i18n';
import { getNumberSigns, type NumberSigns } from '#lib/number-signs';
import type GraphingController from '#main/controller';

export function getSigns(controller: GraphingController): NumberSigns {
  const { config } = controller.getGraphSettings();
  return getNumberSigns(config.getProperty('language') || currentLanguage());
}

/** What was typed into a field that takes one number: there a comma can mean nothing else. */
export function withDecimalPoint(controller: GraphingController, latex: string): string {
  const [, whole, decimals] = /^(-?\d*),(\d*)$/.exec(latex) ?? [];
  if (whole === undefined || getSigns(controller).decimal !== ',') return latex;
  return `${whole}.${decimals}`;
}
