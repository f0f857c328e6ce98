/** Writes the limits of the axes as the LaTeX that the graph settings panel shows. */
import type { ViewportState } from '#core/graphing-calc/json/state';
import { value } from '#core/lib/label';
import type { SettingsViewModel } from './controller/records';

type LimitLatex = SettingsViewModel['limitLatex'];

export function defaultSettingsViewModel(): SettingsViewModel {
  return { limitLatex: { xmin: '', xmax: '', xstep: '', ymin: '', ymax: '', ystep: '' } };
}

export function limitLatex(
  viewport: ViewportState,
  xAxisStep: number,
  yAxisStep: number,
): LimitLatex {
  const { xmin, xmax, ymin, ymax } = viewport;
  return {
    ...formatViewport(viewport),
    xstep: formatStep(xAxisStep, xmax - xmin),
    ystep: formatStep(yAxisStep, ymax - ymin),
  };
}

export function formatViewport({ xmin, xmax, ymin, ymax }: ViewportState) {
  return {
    xmin: formatLatex(xmin, xmax - xmin),
    xmax: formatLatex(xmax, xmax - xmin),
    ymin: formatLatex(ymin, ymax - ymin),
    ymax: formatLatex(ymax, ymax - ymin),
  };
}

/** A step of 0 is chosen by the graph paper. */
export function formatStep(step: number, span: number): string {
  return step === 0 ? '' : formatLatex(step, span);
}

/** As many digits as tell numbers apart within the span. */
export function formatLatex(number: number, span: number): string {
  const { string, mantissa, superscript, value: shown } = value(number, span);
  if (Math.abs(shown - number) > span / 8) return formatDigits(number, span);
  if (mantissa !== undefined) return `${mantissa.replace('×', '\\cdot ')}^{${superscript}}`;
  return string.replace(/^(-?)(.+)\/(.+)$/, '$1\\frac{$2}{$3}').replace('π', '\\pi');
}

/** For a short span far from zero, where labels are too short. */
function formatDigits(number: number, span: number): string {
  const digits = Math.ceil(Math.log10(Math.abs(number) / span)) + 4;
  const text = String(Number(number.toPrecision(Math.min(digits, 17))));
  return text.replace(/e\+?(.+)/, '\\cdot 10^{$1}');
}
