/** The Greek letters. Both codes write them as a Latin one after the Greek indicator. */
import { ParseFailure } from './result';

const letters = new Map(
  Object.entries({
    alpha: 'A',
    beta: 'B',
    gamma: 'G',
    delta: 'D',
    epsilon: 'E',
    zeta: 'Z',
    eta: ':',
    theta: '?',
    iota: 'I',
    kappa: 'K',
    lambda: 'L',
    mu: 'M',
    nu: 'N',
    xi: 'X',
    omicron: 'O',
    pi: 'P',
    rho: 'R',
    sigma: 'S',
    tau: 'T',
    upsilon: 'U',
    phi: 'F',
    chi: '&',
    psi: 'Y',
    omega: 'W',
  }),
);

const names = new Map(Array.from(letters, ([name, letter]) => [letter, name]));

export interface GreekLetter {
  /** In Braille ASCII. */
  letter: string;
  isCapital: boolean;
}

/** Takes a LaTeX command, such as "\\Gamma". */
export function findGreek(command: string): GreekLetter | undefined {
  const name = command.slice(1);
  const small = name[0]?.toLowerCase() + name.slice(1);
  const letter = letters.get(small);
  return letter === undefined ? undefined : { letter, isCapital: name !== small };
}

/** Takes the letter itself, such as "Γ". */
export function findGreekCharacter(character: string): GreekLetter | undefined {
  const small = character.toLowerCase().replace('ς', 'σ');
  const letter = [...letters.values()]['αβγδεζηθικλμνξοπρστυφχψω'.indexOf(small)];
  return letter === undefined ? undefined : { letter, isCapital: small !== character };
}

/** Takes the braille of a letter in either code, and gives the command with a blank after it. */
export function greekToLatex(braille: string): string {
  const name = names.get(braille.slice(-1));
  if (name === undefined) throw new ParseFailure('Unknown Greek letter');
  if (!braille.includes(',')) return `\\${name} `;
  // The signs of product and sum are written with the same cells.
  if (name === 'pi') return '\\prod ';
  if (name === 'sigma') return '\\sum ';
  return `\\${name[0].toUpperCase()}${name.slice(1)} `;
}
