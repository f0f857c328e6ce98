/**
 * Longer words that hold one of those that make a structure: "intersection", "points" and "randint(1,6)". The key
 * that tells them from a formula gives the letters back.
 */
import { isTemplate } from './limits';
import type { Rules } from './names';
import { beforeBlanks, isD, isLetter, isVariable, lettersOf, pushLetters, runAround } from './rows';
import { nodeAround, replace, rowOf, type State } from './state';
import { type MathNode, type Row, rowAt } from './tree';

export const IN_LONGER_WORDS = /^(int|sum|prod|frac)$/;

/** Where such words, here of several languages, cease to look like a formula. */
const WORDS = new RegExp(
  `(${[
    'int(e[gnr]|é|ro)', // integral, intersection, intensity, intégrale, introduction
    'point|straint', // points, constraint
    'summ[aei]|(as|con|re)sum[eop]', // summary, assume, consumption
    'produ[cikt]|prodott', // product, produit, produkt, produto, prodotto
    'frac[ct]i[oó]', // fraction, fracción
  ].join('|')})$`,
);

/** Whether the last letters of a text belong to such a word. */
export function endsInWord(text: string): boolean {
  return WORDS.test(text);
}

/** The letters in place of the structure that they have just made, if the key tells that they are a word. */
export function backToLetters(state: State, key: string, rules: Rules): State | undefined {
  const { root, head } = state;
  const around = nodeAround(root, head.path);
  const word = around && 'letters' in around && !('typing' in around) && around.letters;
  if (!word) return undefined;
  const row = rowOf(state);
  const end = beforeBlanks(row, row.length);
  const more = row.slice(isTemplate(row.slice(0, 2)) ? 2 : 0, end);
  if (head.at < row.length || !more.every(isLetter)) return undefined;
  const path = head.path.slice(0, -1);
  const [at] = head.path[path.length];
  const outer = rowAt(root, path);
  const [from] = runAround(outer, at);
  const letters = word + lettersOf(more, 0, more.length);
  const isWord =
    (end === row.length && endsInWord(lettersOf(outer, from, at) + letters + key)) ||
    isWordBefore(key, word, outer.slice(from, at), more);
  if (!isWord) return undefined;
  const nodes: MathNode[] = [];
  pushLetters(nodes, letters, rules);
  return replace(state, { path, from: at, to: at + 1 }, [...nodes, ...row.slice(end)], rules);
}

/** Whether a sign follows on a word, and not on the limit or the numerator that is typed. */
function isWordBefore(key: string, word: string, before: Row, more: Row): boolean {
  if (isFormula(more)) return false;
  const lettersBefore = before.every(isVariable) ? before.length : 0;
  // "sumk=1" names the variable of a sum, and a few letters are a product: "mg int kxf(x)dx".
  if (key === '=') return more.length !== 1 || (word === 'int' && lettersBefore > 1);
  // Numerators are products, of any length: "frac abcd(1+x)".
  const mayBeCalled = key === '(' && word !== 'frac';
  return mayBeCalled && word.length + Math.max(lettersBefore, more.length) > 6;
}

/** Letters that end in a function or in "dx" are no word: "int sin(x)" and "int x dx =". */
function isFormula(letters: Row): boolean {
  const [before, last] = letters.slice(-2);
  return letters.length > 1 && (!isVariable(last) || isD(before));
}
