/** A formula as the writers of braille take it: symbols in order, with the structures among them. */
export type LatexToken =
  | SymbolToken
  | LevelToken
  | { type: 'fraction'; numerator: LatexToken[]; denominator: LatexToken[] }
  | { type: 'radical'; radicand: LatexToken[]; index?: LatexToken[] }
  | TypeformToken;

export interface SymbolToken {
  type: 'terminal' | 'command' | 'greek';
  value: string;
  /** It is a bar that opens. */
  opens?: boolean;
}

/** The scripts of the symbol before it. Primes are commands at the start of the superscript. */
export interface LevelToken {
  type: 'level';
  subscript?: LatexToken[];
  superscript?: LatexToken[];
}

/** Tokens in a type of their own, or the letters of an operator's name. */
export interface TypeformToken {
  type: 'typeform';
  name: string;
  value: LatexToken[];
}

export const OPERATOR_NAME = 'operator_name';

/** One printed symbol. */
export function terminal(value: string): LatexToken {
  return { type: 'terminal', value };
}

export function openingBar(value: string): LatexToken {
  return { type: 'terminal', value, opens: true };
}

/** A control word, with its backslash. */
export function command(value: string): LatexToken {
  return { type: 'command', value };
}

export function greek(value: string): LatexToken {
  return { type: 'greek', value };
}

export function level(scripts: { _?: LatexToken[]; '^'?: LatexToken[] }): LevelToken {
  return { type: 'level', subscript: scripts._, superscript: scripts['^'] };
}

/** A superscript that begins with primes, which are given as apostrophes. */
export function processPrimes(primes: string, tokens: LatexToken[]): LatexToken[] {
  return [...Array.from(/'+/.exec(primes)?.[0] ?? '', () => command('\\prime')), ...tokens];
}

export function fraction(numerator: LatexToken[], denominator: LatexToken[]): LatexToken {
  return { type: 'fraction', numerator, denominator };
}

export function radical(radicand: LatexToken[], index?: LatexToken[]): LatexToken {
  return { type: 'radical', radicand, index };
}

export function typeform(name: string, value: LatexToken[]): TypeformToken {
  return { type: 'typeform', name, value };
}

export function group(...lists: LatexToken[][]): LatexToken[] {
  return lists.flat();
}

/** Whether the token is a terminal, or a command, with one of the values. */
export function isSymbol(token: LatexToken | undefined, ...values: string[]): boolean {
  return (token?.type === 'terminal' || token?.type === 'command') && values.includes(token.value);
}

/** The number of primes that a superscript begins with. */
export function countPrimes(superscript: readonly LatexToken[]): number {
  const end = superscript.findIndex((token) => !isSymbol(token, '\\prime'));
  return end < 0 ? superscript.length : end;
}

/** Whether the symbol at a place is a digit, or a point before one. */
export function isInNumeral(tokens: readonly LatexToken[], at: number): boolean {
  return isDigit(tokens[at]) || (isSymbol(tokens[at], '.') && isDigit(tokens[at + 1]));
}

function isDigit(token: LatexToken | undefined): boolean {
  return token?.type === 'terminal' && /^\d$/.test(token.value);
}
