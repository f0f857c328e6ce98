/** The signs that a language writes numbers with. */
import { getRoot } from '#lib/enabled-languages';

export interface NumberSigns {
  /** Between a number and its decimals. */
  decimal: string;
  /** Between groups of digits; a blank may be of any width. */
  group: string;
}

export const ENGLISH_SIGNS: NumberSigns = { decimal: '.', group: ',' };

/**
 * The signs of a language, as they are in the user's region where the browser names one: Swiss German
 * has a decimal point. English pages are read everywhere, so there the region says nothing.
 */
export function getNumberSigns(
  language: string,
  spoken: readonly string[] = globalThis.navigator?.languages ?? [],
): NumberSigns {
  const root = getRoot(language);
  if (root === 'en') return ENGLISH_SIGNS;
  const regional = spoken.find((code) => getRoot(code) === root) ?? language;
  const parts = new Intl.NumberFormat(regional, { numberingSystem: 'latn' }).formatToParts(12345.6);
  const find = (type: string) => parts.find((part) => part.type === type)?.value ?? '';
  return { decimal: find('decimal'), group: find('group') };
}
