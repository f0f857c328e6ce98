/**
 * Finds what was typed into a math field, within the LaTeX of items and within prose.
 *
 * Math fields close every brace and bracket that the user opens, so a search for x_{1} must also
 * find x_{12}: before a closing brace or bracket of the search text anything may stand.
 */
import { getAutoOperators } from '#main/math-field-operators';

const wildcard = '.*';
/** The search field leaves these words alone, where other fields make room for limits. */
const wordsWithLimits = /(?<![\\A-Za-z])(?:sum|prod|int)/g;
/** What people call functions that are spoken in short. */
const fullNames =
  'max|maximum min|minimum mean|average abs|absolute-value sqrt|square-root int|integral prod|product';

export function escapeForRegex(text: string): string {
  return text.replace(/[|\\{}()[\]^$+*?.]/g, '\\$&');
}

/** Puts a wildcard before each closing brace, bracket and \right delimiter of an escaped text. */
export function addFuzzyMatches(escaped: string): string {
  return escaped
    .replace(/\\\\right(?:\\\\)*\\[})\]|]/g, `${wildcard}$&`)
    .replace(/ ?(\\[}\]])/g, `${wildcard}$1`);
}

export function getFuzzyLatexRegExp(text: string): RegExp {
  return new RegExp(addFuzzyMatches(escapeForRegex(text)));
}

/**
 * Tells whether a text matches the same pattern, in which limits may stand behind the word "sum". The
 * pieces between the wildcards are looked for one after another, which takes time in proportion to the
 * text; the expression above may not.
 */
export function makeFuzzyMatcher(text: string): (latex: string) => boolean {
  const pieces = addFuzzyMatches(escapeForRegex(text))
    .replace(wordsWithLimits, `$&${wildcard}`)
    .split(wildcard)
    .map((piece) => piece.replace(/\\(.)/gs, '$1'));
  return (latex) => {
    let at = 0;
    return pieces.every((piece) => {
      const found = latex.indexOf(piece, at);
      at = found + piece.length;
      return found >= 0;
    });
  };
}

/**
 * Makes prose comparable with the LaTeX of typed words, which a math field takes for math where it can:
 * "maximum 1/2" is \max imum\space\frac{1}{2} there.
 */
export function toWords(text: string): string {
  return text
    .normalize()
    .replace(/\\(sum|prod)_\{n=/g, '$1')
    .replace(/\\(?:space|left|right|operatorname|frac)/g, '')
    .replaceAll('\\infty', 'infinity')
    .replaceAll('\\cdot', '*')
    .replaceAll('}{', '/')
    .replace(/[\s\\{}()[\]_^'’]/g, '')
    .toLowerCase();
}

/** Finds functions in LaTeX by the beginning of what people call them, such as "sine". */
export function makeFunctionMatcher(words: string): (latex: string) => boolean {
  const names = `${getAutoOperators()} ${fullNames}`
    .split(' ')
    .map((entry) => entry.split('|'))
    .filter(([, spoken]) => spoken?.replaceAll('-', '').startsWith(words))
    .map(([name]) => name);
  if (words.length < 3 || names.length === 0) return () => false;
  const pattern = new RegExp(`\\\\(?:operatorname\\{)?(?:${names.join('|')})(?![a-zA-Z])`);
  return (latex) => pattern.test(latex);
}
