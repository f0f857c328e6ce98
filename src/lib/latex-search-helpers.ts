/**
 * Finds typed math within the LaTeX of items.
 *
 * Math fields close every brace and bracket that the user opens, so a search for x_{1} must also
 * find x_{12}: before a closing brace or bracket of the search text anything may stand.
 */
const wildcard = '.*';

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
 * Tells whether a text matches the same pattern. The pieces between the wildcards are looked for
 * one after another, which takes time in proportion to the text; the expression above may not.
 */
export function makeFuzzyMatcher(text: string): (latex: string) => boolean {
  const pieces = addFuzzyMatches(escapeForRegex(text))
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
