/** The result of a line: as math, as markup for the places where the next line uses it, and in words. */
import {
  type LabelOptions,
  truncatedAriaLabel,
  truncatedHTMLLabel,
  truncatedLatexLabel,
} from '#core/lib/label';
import type { BasicController } from './controller';

function getLabelOptions(controller: BasicController, displayAsFraction: boolean): LabelOptions {
  const digits = controller.isScientificCalc() ? 10 : 7;
  return { digits, bigCutoff: 1e9, displayAsFraction };
}

/** A line whose value can be shown as a fraction, and is. */
export function isShownAsFraction(controller: BasicController, id: string): boolean {
  const { model } = controller;
  return isFractionOffered(controller, id) && model.getExpressionById(id).displayAsFraction;
}

export function isFractionOffered(controller: BasicController, id: string): boolean {
  return controller.getDecimalToFraction() && controller.model.canDisplayEvaluationAsFraction(id);
}

/** Empty for a bare number: it stands in the line already. */
export function getEvaluationLatex(controller: BasicController, id: string): string {
  const { model } = controller;
  const asFraction = isShownAsFraction(controller, id);
  if (model.isRationalizableConstant(id) && !asFraction) return '';
  const value = model.getExpressionValue(id);
  if (Array.isArray(value)) return `\\mathrm{${value.length}\\ element\\ list}`;
  const label = truncatedLatexLabel(asNumber(value), getLabelOptions(controller, asFraction));
  return label === 'undefined' ? '=\\mathrm{undefined}' : `=${label}`;
}

export function getEvaluationWords(controller: BasicController, id: string): string {
  const value = controller.model.getExpressionValue(id);
  if (Array.isArray(value)) return `${value.length} element list`;
  const options = getLabelOptions(controller, isShownAsFraction(controller, id));
  return `equals ${truncatedAriaLabel(asNumber(value), options)}`;
}

/** HTML. */
export function getAnswerLabel(
  controller: BasicController,
  answer: number | '[...]',
  displayAsFraction: boolean,
): string {
  if (typeof answer !== 'number') return answer;
  return truncatedHTMLLabel(answer, getLabelOptions(controller, displayAsFraction));
}

function asNumber(value: unknown): number {
  return typeof value === 'number' ? value : Number.NaN;
}
