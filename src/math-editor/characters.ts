/**
 * Characters that no plain keyboard types: those of Chinese and Japanese input, word processors and
 * web pages. "＝" is "=" and "𝑥" is "x", "²" stands for an exponent and "½" for a fraction.
 */
import { symbolNodes } from './rows';
import { cleanText, meaningOfTyped } from './symbols';
import type { MathNode } from './tree';

/** Small characters that stand for an exponent, and for an index. */
export const RAISED = /[⁰ⁱ¹²³⁴-ⁿʰ-ʸˡ-ˣᴬ-ᵛᶜᶠᶻ]/;
export const LOWERED = /[₀-₎ₐ-ₜᵢ-ᵥⱼ]/;

/** Runs of them in a text. In front of a root, "³√8", they are its index unless a value precedes them. */
export const EXPONENTS = new RegExp(
  `(?<=[\\w)\\]}|])${RAISED.source}+|${RAISED.source}+(?!${RAISED.source}|√)`,
  'g',
);
export const INDICES = new RegExp(`${LOWERED.source}+`, 'g');

const IS_PLAIN = /^[\n -~]*$/;
/** Wide letters and signs, and letters that are variables by their own shape. */
const OTHER_SHAPES = /[！-～\u3000ℎℯⅆ-ⅈ\u{1d400}-\u{1d7ff}]/gu;

/** A text as a plain keyboard types it. What no key types stays. */
export function typedForm(text: string): string {
  if (IS_PLAIN.test(text)) return text;
  return cleanText(text)
    .replace(OTHER_SHAPES, (it) => it.normalize('NFKC'))
    .replace(/[^\0-~]/gu, (it) => {
      const meaning = meaningOfTyped(it);
      return meaning[0] === '\\' ? it : meaning;
    });
}

/** The same for a pasted text, with what word processors write around the parts of a formula. */
export function pastedForm(text: string): string {
  return typedForm(text)
    .replace(/[▒〖〗]/g, ' ')
    .replace(/√\(([\dn])&/g, (_, index) => ` ${'⁰¹²³⁴⁵⁶⁷⁸⁹'[index] ?? 'ⁿ'}√(`)
    .replace(/[∛∜]/g, (root) => (root === '∛' ? ' ³√' : ' ⁴√'));
}

/** What small characters say: "-12" for "⁻¹²". */
export function ordinaryForm(small: string): string {
  return typedForm(small.normalize('NFKC'));
}

/** The fraction that one character stands for. */
export function fractionOf(character: string): (MathNode & { k: 'frac' }) | undefined {
  const [num, den] = character.normalize('NFKC').split('⁄').map(symbolNodes);
  return den?.length ? { k: 'frac', num, den } : undefined;
}
