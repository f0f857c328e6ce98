/** A formula as Unified English Braille has it: a script holds one item, a group or a pair of brackets. */
import { digitLetters } from './symbols';

/** "9" is above, "5" below. */
export type UebLevel = '9' | '5';

export type UebNode =
  /** One symbol, as LaTeX; a blank is " ". */
  | { type: 'terminal'; value: string }
  /** The name of a function or sign, as LaTeX. */
  | { type: 'command'; value: string }
  /** Stands before an opening bar that could seem to close. */
  | { type: 'mark' }
  | { type: 'basic_level'; level: UebLevel; value: UebNode[] }
  /** Apostrophes. */
  | { type: 'primes'; value: string }
  | { type: 'fraction'; numerator: UebNode[]; denominator: UebNode[] }
  | { type: 'radical'; value: UebNode[]; index?: UebNode[] }
  /** LaTeX that is written as it stands. */
  | { type: 'expression'; value: string };

/** Takes the signs of prime. */
export function primes(signs: string): UebNode {
  return { type: 'primes', value: "'".repeat(signs.length) };
}

const numeralSigns: Partial<Record<string, string>> = { 1: ',', 4: '.' };

/** Takes a numeral without its indicator. */
export function to_number(braille: string): string {
  return braille.replace(/./g, (sign) => numeralSigns[sign] ?? String(digitLetters.indexOf(sign)));
}
