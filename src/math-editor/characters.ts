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

/** What the value before an exponent may end with: "π²", "x₁²" and "n!²". */
const END_OF_VALUE = "[\\p{L}\\p{N}\\p{M})\\]}|!']";
/** Runs of them in a text. In front of a root, "³√8", they are its index unless a value precedes them. */
const EXPONENTS = new RegExp(
  `(?<=(?!${RAISED.source})${END_OF_VALUE})${RAISED.source}+|${RAISED.source}+(?!${RAISED.source}|√)`,
  'gu',
);
const INDICES = new RegExp(`${LOWERED.source}+`, 'g');

/** The base of "²log(8)", as some countries write it. */
const BASE_OF_LOG = new RegExp(`(?<!${END_OF_VALUE})(${RAISED.source}+) ?(\\\\?log)`, 'gu');
/** "⁵⁄₄", as it is when its slash has become an ordinary one. */
const SMALL_FRACTION = new RegExp(`(${RAISED.source}+)/(${LOWERED.source}+)`, 'g');

/** Wide letters and signs, and letters that are variables by their own shape. */
const OTHER_SHAPES = /[！-～\u3000ℎℯⅆ-ⅈ\u{1d400}-\u{1d7ff}]/gu;
/** Arabic, Persian and Thai ones. Their last four bits are the digit. */
const OTHER_DIGITS = /[٠-٩۰-۹๐-๙]/g;
const OTHER_SIGNS = new Map([
  ['٫', '.'],
  ['٬', ''],
  ['،', ','],
  ['؛', ';'],
  ['٪', '%'],
  ['∣', '|'],
]);
const OTHER_SIGN = new RegExp(`[${[...OTHER_SIGNS.keys()].join('')}]`, 'g');

/** Russian letters that nobody can tell from the Latin ones below them. */
const CYRILLIC = 'АВЕКМНОРСТУХІЈЅаекорсухіјѕ';
const LATIN = 'ABEKMHOPCTYXIJSaekopcyxijs';
const LOOKALIKES = new RegExp(`[${CYRILLIC}]`, 'g');

/** A text with ordinary letters, digits and signs in place of those that say the same in other scripts. */
export function withPlainShapes(text: string): string {
  return text
    .replace(OTHER_SHAPES, (it) => it.normalize('NFKC'))
    .replace(OTHER_DIGITS, (it) => String(it.charCodeAt(0) & 15))
    .replace(OTHER_SIGN, (it) => OTHER_SIGNS.get(it)!)
    .replace(LOOKALIKES, (it) => LATIN[CYRILLIC.indexOf(it)]);
}

/** A text as a plain keyboard types it. What no key types stays. */
export function typedForm(text: string): string {
  return withPlainShapes(cleanText(text)).replace(/[^\0-~]/gu, (it) => {
    const meaning = meaningOfTyped(it);
    return meaning[0] === '\\' ? it : meaning;
  });
}

/** This hyphen keeps a date from being a difference. Elsewhere it is a minus. */
const DATE_OR_MINUS = /\b(\d{1,4}\u2011\d\d?\u2011\d{1,4}|\d{4}\u2011[01]\d)\b|\u2011/g;

/** The same for a pasted text, with what word processors write around the parts of a formula. */
export function pastedForm(text: string): string {
  return typedForm(text)
    .replace(DATE_OR_MINUS, (_, date) => date ?? '-')
    .replace(/[▒〖〗]/g, ' ')
    .replace(/√\(([\dn])&/g, (_, index) => ` ${'⁰¹²³⁴⁵⁶⁷⁸⁹'[index] ?? 'ⁿ'}√(`)
    .replace(/[∛∜]/g, (root) => (root === '∛' ? ' ³√' : ' ⁴√'));
}

/** The text with ordinary characters in place of small ones: "x^(-1)" or, with braces, "x^{-1}" for "x⁻¹". */
export function writeOutSmall(
  text: string,
  [open, close]: string,
  writeFraction: (num: string, den: string) => string,
): string {
  const enclose = (small: string) => open + ordinaryForm(small) + close;
  return text
    .replace(BASE_OF_LOG, (_, base, log) => `${log}_${enclose(base)}`)
    .replace(SMALL_FRACTION, (_, num, den) => writeFraction(ordinaryForm(num), ordinaryForm(den)))
    .replace(EXPONENTS, (run) => `^${enclose(run)}`)
    .replace(INDICES, (run) => `_${enclose(run)}`);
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
