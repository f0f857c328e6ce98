/**
 * Tells words from products, as names are single letters. It is a guess, which is only asked for where a formula
 * has failed.
 */
import { isBuiltInFunction } from '#core/math/parsenode/builtinfunction';
import { translateCmd } from '#core/math/parser/command-aliases';
import type { SymbolFrame } from '#core/math/symbolframe';

/** They need no brackets in products such as mgsina and aecosb, so that their letters say nothing. */
const FUNCTIONS = /arc(?=sin|cos|tan)|sin|cos|tan|ln|log|pi|(?<=^.)(?:arc)?(?:cot|sec|sen)h?.?$/g;

/** What can be read, with a vowel inside. Of products such as Kabc and kaex, few can; Pert and Cekt are growth. */
const READABLE =
  /^(?=.+[aeiou][a-z])(?!.*abc|[A-Z]e[rk]t$)(?:[a-wyzA-Z][a-wyz]{3,}|[a-zA-Z][a-z]{5,}|.*max)$/;
/** "rate", "age", "TIME". But mga=F and EAL=FL are products. */
const SHORT = /^(?!.*xy?$)(?:[a-z]{3,}[aeiou]|[A-Z]{3,}[AEIOU]|.[aeiou][a-z]|[aeiou].e|avg|rho)$/;
/** Words that begin with functions, of which only letters remain. */
const LIKE_FUNCTION = /^(cost|tank|since|second|sqr)|sine|sinus/;

/** Also those of other languages, such as "sen". */
export function isFunctionName(name: string): boolean {
  return isBuiltInFunction(translateCmd(name));
}

/** Whether letters make a word. Where that `isLikely`, as where something gets its name, short ones are enough. */
export function isWord(letters: string, isLikely = false): boolean {
  if (isFunctionName(letters)) return false;
  // "Höhe" and "größe" have accents.
  const plain = withoutAccents(letters);
  const rest = plain.replace(FUNCTIONS, '');
  const isForeign = /[^\0-\u024f]/.test(plain);
  if (READABLE.test(rest) || (isForeign && plain.length > 1)) return true;
  return isLikely && (LIKE_FUNCTION.test(plain) || (rest === plain && SHORT.test(rest)));
}

export function withoutAccents(word: string): string {
  return word.normalize('NFD').replace(/\p{M}/gu, '').replaceAll('ß', 'ss');
}

/** Letters that have values are meant. */
export function isKnown(word: string, frame: SymbolFrame): boolean {
  return [...word].every((letter) => frame.has(letter));
}

/** In kaif(x), f is called, and in atotal(L) a function of the language. */
export function isCalled(word: string, frame: SymbolFrame): boolean {
  return [...word].some((_, at) => {
    const name = word.slice(at);
    return isFunctionName(name) || frame.get(name)?.isFunction;
  });
}
