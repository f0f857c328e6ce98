/**
 * Functions whose names mean letters elsewhere: "sen" and "tg", as many countries call them, and "Sin",
 * as phones write it. In front of a bracket they are the function, unless the list defines the letters.
 */

import { namedFunctions } from '#core/math/parsenode/builtinfunction';
import { foreignNames } from '#core/math/parser/command-aliases';

const names = [...foreignNames.keys()].sort((a, b) => b.length - a.length);
const DEFINITION = /^\s*([a-zA-Z])\s*(=|\\left\(.*?\\right\)\s*=)/;

/** The function that letters in front of a bracket end in. Rows may define some of them. */
export function findFunction(letters: string, rows: Iterable<string> = []): string | undefined {
  const capitalized = /[A-Z]([a-z]+|[A-Z]+)$/.exec(letters)?.[0].toLowerCase() ?? '';
  const isKnown = Object.hasOwn(namedFunctions, capitalized) || foreignNames.has(capitalized);
  const name = isKnown ? capitalized : names.find((it) => letters.endsWith(it));
  return name && !isProduct(letters.slice(-name.length), rows) ? name : undefined;
}

/** "c h(x)" and "l g(x)". One letter alone says little in a longer name: "s(t)=5sen(2t)". */
function isProduct(letters: string, rows: Iterable<string>): boolean {
  const definitions = new Map<string, string>();
  for (const row of rows) {
    const [, letter, sign] = DEFINITION.exec(row) ?? [];
    if (letter) definitions.set(letter, sign);
  }
  const isDefined = (letter: string) => definitions.has(letter);
  if (letters.length === 2) return [...letters].some(isDefined);
  const isLastCalled = (definitions.get(letters[letters.length - 1]) ?? '=') !== '=';
  return isLastCalled || [...letters].every((letter) => letter === 'e' || isDefined(letter));
}
