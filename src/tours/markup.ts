/**
 * The HTML of the tours' texts. What goes in comes from the catalogue or stands in a tour; only
 * formulas are escaped, since they hold signs such as "<".
 */
import { escapeHtml } from '#core/lib/escape-html';

export const lineBreak = '<br>';

export const bold = (html: string) => `<b>${html}</b>`;
export const italic = (html: string) => `<i>${html}</i>`;
export const title = (html: string) => `<div class="trip-title">${html}</div>`;
export const headed = (heading: string, html: string) => bold(heading) + lineBreak + html;
/** Small print below the text. */
export const hint = (html: string) => `<div class="trip-hint">${html}</div>`;

/** LaTeX, which the bubble typesets. */
export function math(latex: string): string {
  return `<span class="trip-math">${escapeHtml(latex)}</span>`;
}

/** Opens in a new window. */
export function link(address: string, html: string): string {
  return `<a class="trip-link" href="${address}" target="_blank" rel="noopener">${html}</a>`;
}

export const icon = (name: string, label: string) =>
  `<i class="lmr-icon-${name}" role="img" aria-label="${escapeHtml(label)}"></i>`;
