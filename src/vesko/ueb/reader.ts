/** Reads Unified English Braille as LaTeX. */
import { pairDelimiters } from '../latex/delimiters';
import { isVariable, readLetters, trimEnd, writeCommand } from '../latex/from-braille';
import { installNames } from '../names';
import type { ReaderOptions } from '../parser';
import { type BrailleResult, map } from '../result';
import { parseUeb } from './parser';
import type { UebNode } from './tree';

export function uebAsciiToLatex(text: string, options?: ReaderOptions): BrailleResult {
  // Must come first: the lexer looks up names while it parses, and `findName` gets no options of
  // its own.
  installNames(options);
  return map(parseUeb(text, options), (nodes) => uebTreeToLatex(nodes));
}

interface Place {
  isScript?: boolean;
  /** The subscript of a variable. */
  isIndex?: boolean;
}

/**
 * Calls itself for scripts, fractions and radicals, so the flags below concern one list of nodes
 * only.
 */
export function uebTreeToLatex(
  nodes: readonly UebNode[],
  { isScript = false, isIndex = false }: Place = {},
): string {
  const roles = pairDelimiters(nodes);
  let output = '';
  let isAfterCommand = false;
  let isAfterVariable = false;
  /** Apostrophes that LaTeX wants after a subscript which braille has after them. */
  let pendingPrimes = '';
  const writePrimes = (apostrophes: string) => {
    // In a script each apostrophe is written out as `\prime `.
    output += isScript ? '\\prime '.repeat(apostrophes.length) : apostrophes;
  };

  for (let at = 0; at < nodes.length; at++) {
    const node = nodes[at];
    const next = nodes[at + 1];
    if (node.type === 'primes') {
      // Held back until the subscript is written: f, a prime and a lowered 1 become `f_{1}'`.
      if (next?.type === 'basic_level' && next.level === '5') pendingPrimes = node.value;
      else writePrimes(node.value);
      continue;
    }
    if (node.type === 'basic_level' && node.level === '5') {
      output += `_{${uebTreeToLatex(node.value, { isScript: true, isIndex: isAfterVariable })}}`;
      // Skips the end of the loop, so held primes stay held and the variable before is still
      // remembered.
      continue;
    }
    // Anything but a subscript or primes comes after the held ones.
    writePrimes(pendingPrimes);
    pendingPrimes = '';
    switch (node.type) {
      case 'terminal': {
        const letters = readLetters(nodes, at, isIndex);
        if (letters.count > 0) {
          output += letters.latex;
          // One less than the letters read, since the loop itself adds one.
          at += letters.count - 1;
        } else output += node.value === ' ' && !isAfterCommand ? '\\ ' : roles[at] + node.value;
        isAfterCommand = false;
        break;
      }
      case 'command': {
        // After a command that is a name, the blank that sets off its argument is not written as
        // `\ `.
        const { latex, isName } = writeCommand(node.value, next, isIndex);
        output += latex;
        isAfterCommand = isName;
        break;
      }
      case 'expression':
        output += node.value;
        break;
      case 'basic_level':
        output += `^{${uebTreeToLatex(node.value, { isScript: true })}}`;
        // Skips the update below, so a subscript after this superscript still counts as that of
        // the variable.
        continue;
      case 'fraction':
        output += `\\frac{${uebTreeToLatex(node.numerator)}}{${uebTreeToLatex(node.denominator)}}`;
        break;
      case 'radical':
        // An empty index is still an array, and so writes `[]`; only a missing one leaves the
        // brackets out.
        output += `\\sqrt${node.index ? `[${uebTreeToLatex(node.index)}]` : ''}{${uebTreeToLatex(node.value)}}`;
    }
    // `at` may have moved on over several letters, so this looks at the last node written, not at
    // `node`.
    isAfterVariable = isVariable(nodes[at]);
  }
  // Primes are still held here if the subscript was the last node.
  writePrimes(pendingPrimes);
  return trimEnd(output);
}
