/** Brings tokens of LaTeX into the one form that the writers of braille know. */
import { containsValue } from '../names';
import {
  command,
  fraction,
  isSymbol,
  type LatexToken,
  level,
  OPERATOR_NAME,
  radical,
  terminal,
  typeform,
} from './tokens';

/**
 * The bars become terminals, not commands, because the pairing of bars looks only at terminals.
 */
const otherNames = new Map([
  ['\\Vert', terminal('\\|')],
  ['\\vert', terminal('|')],
  ['\\ge', command('\\geq')],
  ['\\le', command('\\leq')],
]);

const blanks = ['~', '\\,', '\\:', '\\;', '\\!'];

/**
 * Builds a new list and calls itself through `normalize` for nested groups. Three points become
 * one `\ldots`, so four give `\ldots` and a single point.
 */
export function normalizeLatexTree(group: readonly LatexToken[]): LatexToken[] {
  const tokens: LatexToken[] = [];
  for (let at = 0; at < group.length; at++) {
    const token = group[at];
    if (isSymbol(token, '.') && isSymbol(group[at + 1], '.') && isSymbol(group[at + 2], '.')) {
      tokens.push(command('\\ldots'));
      at += 2;
    } else {
      const normalized = normalize(token, group);
      if (normalized) tokens.push(normalized);
    }
  }
  return tokens;
}

function normalize(token: LatexToken, group: readonly LatexToken[]): LatexToken | undefined {
  switch (token.type) {
    case 'terminal':
      return blanks.includes(token.value) ? terminal('\\ ') : token;
    case 'command': {
      const known = otherNames.get(token.value);
      // This comes before the operator names, so a caller who lists "ge" still gets `\geq` for
      // `\ge`.
      if (known) return known;
      const name = token.value.slice(1).trim();
      // Depends on the operator names that are current. `\var` becomes the letters v, a, r in one
      // typeform.
      if (containsValue(name)) return typeform(OPERATOR_NAME, Array.from(name, terminal));
      return name === 'space' ? undefined : token;
    }
    case 'level': {
      const subscript = normalizeScript(token.subscript);
      const superscript = normalizeScript(token.superscript);
      // With both scripts empty, as in `x^{}`, the whole level is dropped.
      return (subscript || superscript) && level({ _: subscript, '^': superscript });
    }
    case 'fraction':
      return fraction(normalizeLatexTree(token.numerator), normalizeLatexTree(token.denominator));
    case 'radical':
      return radical(
        normalizeLatexTree(token.radicand),
        token.index && normalizeLatexTree(token.index),
      );
    case 'greek':
    case 'typeform':
      // The content of a typeform is not normalized: a `~` in it stays as it is.
      return token;
    default:
      throw new Error(`Unexpected item:\n${JSON.stringify({ group, item: token })}`);
  }
}

/**
 * Gives `undefined` for a script that is empty or becomes so, as `{\space}` does.
 */
function normalizeScript(tokens: readonly LatexToken[] | undefined): LatexToken[] | undefined {
  const normalized = tokens && normalizeLatexTree(tokens);
  return normalized?.length ? normalized : undefined;
}
