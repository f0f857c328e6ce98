/**
 * Longer words that hold one of those that make a structure: "interest=5", "points=3" and "randint(1,6)". The sign
 * that tells them from a formula gives the letters back.
 */
import { isTemplate } from './limits';
import type { Rules } from './names';
import { beforeBlanks, isD, isLetter, isVariable, lettersOf, pushLetters, runAround } from './rows';
import { nodeAround, replace, rowOf, type State } from './state';
import { type MathNode, type Row, rowAt } from './tree';

export const IN_LONGER_WORDS = /^(int|sum|prod|frac)$/;

/** The letters in place of the structure that they have just made, if the key tells that they are a word. */
export function backToLetters(state: State, key: string, rules: Rules): State | undefined {
  const { root, head } = state;
  const around = nodeAround(root, head.path);
  const word = around && 'letters' in around && !('typing' in around) && around.letters;
  if (!word) return undefined;
  // Numerators are products, of any length: "frac abcd(1+x)".
  if (key !== '=' && (key !== '(' || around.k === 'frac')) return undefined;
  const row = rowOf(state);
  const end = beforeBlanks(row, row.length);
  const more = row.slice(isTemplate(row.slice(0, 2)) ? 2 : 0, end);
  if (head.at < row.length || !more.every(isLetter) || isFormula(more)) return undefined;
  const path = head.path.slice(0, -1);
  const [at] = head.path[path.length];
  const outer = rowAt(root, path);
  const before = outer.slice(runAround(outer, at)[0], at);
  const lettersBefore = before.every(isVariable) ? before.length : 0;
  // "sumk=1" names the variable of a sum, and a few letters are a product: "mg int kxf(x)dx".
  const isWord =
    key === '='
      ? more.length !== 1 || (word === 'int' && lettersBefore > 1)
      : word.length + Math.max(lettersBefore, more.length) > 6;
  if (!isWord) return undefined;
  const letters: MathNode[] = [];
  pushLetters(letters, word + lettersOf(more, 0, more.length), rules);
  return replace(state, { path, from: at, to: at + 1 }, [...letters, ...row.slice(end)], rules);
}

/** Letters that end in a function or in "dx" are no word: "int sin(x)" and "int x dx =". */
function isFormula(letters: Row): boolean {
  const [before, last] = letters.slice(-2);
  return letters.length > 1 && (!isVariable(last) || isD(before));
}
