/** Operator names ("sin", "mean") and auto words ("sqrt", "pi") in runs of letters. */

/** What a field knows of names and keys; made once for each set of options. */
export interface Rules {
  /** Each operator name with its spoken form. */
  names: ReadonlyMap<string, string>;
  /** Every beginning of an operator name, the whole name included. */
  beginnings: ReadonlySet<string>;
  longestName: number;
  /** Words that turn into symbols and structures while typing, the longest first. */
  autoWords: readonly string[];
  asterisk: '\\cdot' | '\\times';
  slash: 'fraction' | 'division';
  /** The function that letters in front of a bracket end in, where they are no name by themselves. */
  findFunction?(letters: string): string | undefined;
  /** Whether the list defines a name, such as "v_{0y}". */
  isDefined?(name: string): boolean;
}

/** Rules from lists as the page writes them: "exp|exponent ln" and "alpha sqrt". */
export function makeRules(
  operatorNames: string,
  autoWords: string,
  asterisk: Rules['asterisk'] = '\\cdot',
  slash: Rules['slash'] = 'fraction',
): Rules {
  const names = new Map<string, string>();
  const beginnings = new Set<string>();
  for (const entry of operatorNames.split(' ')) {
    const [name, spoken = name] = entry.split('|');
    if (!/^[a-zA-Z]+$/.test(name)) continue;
    names.set(name, spoken.replaceAll('-', ' '));
    for (let end = 1; end <= name.length; end++) beginnings.add(name.slice(0, end));
  }
  const longestName = Math.max(0, ...[...names.keys()].map((it) => it.length));
  const words = autoWords.split(' ').filter((word) => word !== '');
  words.sort((a, b) => b.length - a.length);
  return { names, beginnings, longestName, autoWords: words, asterisk, slash };
}

/** Functions that stand without a bracket as well: "sin x" and "ln 2". */
export const BARE_FUNCTIONS = 'sin|cos|tan|ln|log';

/**
 * An index that ends where a letter has its own or a function begins: "a_nb_n" and "a_ncos(nx)". Only one
 * letter does so before a letter: "x_max_1" is one name.
 */
export const WORD_IN_INDEX =
  `[a-zA-Z]\\d*(?=(${BARE_FUNCTIONS})?(alpha|beta|theta|phi|pi|tau|[a-zA-Z])_)|` +
  `[a-zA-Z][a-zA-Z\\d]*?(?=(${BARE_FUNCTIONS}|sqrt)[(_^])`;

/** The length of the longest operator name that starts at a place in a run of letters, or 0. */
export function nameLengthAt(letters: string, start: number, rules: Rules): number {
  let found = 0;
  for (let end = start + 1; end <= letters.length; end++) {
    const text = letters.slice(start, end);
    if (!rules.beginnings.has(text)) break;
    if (rules.names.has(text)) found = end - start;
  }
  return found > 0 && losesLetter(letters, start + found) ? 0 : found;
}

/** Whether the letter before a place belongs to a function and to no name before it: "ab sin C" has no "abs". */
export function losesLetter(letters: string, end: number): boolean {
  return /^(sin|cos|tan|sec|sqrt|sum)/.test(letters.slice(end - 1, end + 3));
}

/**
 * The auto word that the letter before `end` completes, if any. It must not take letters from an
 * operator name that starts earlier ("sint" is the sine of t), nor stand where a longer name is still
 * being typed ("midpoint" holds "int").
 */
export function autoWordBefore(letters: string, end: number, rules: Rules): string | undefined {
  const typed = letters.slice(0, end);
  const word = rules.autoWords.find((it) => typed.endsWith(it));
  if (word === undefined) return undefined;
  const start = end - word.length;
  for (let at = Math.max(0, end - rules.longestName); at < start; at++) {
    if (rules.beginnings.has(typed.slice(at))) return undefined;
  }
  let at = 0;
  while (at < start) at += nameLengthAt(letters, at, rules) || 1;
  return at === start ? word : undefined;
}
