/** Reads Nemeth braille as LaTeX. */
import { pairDelimiters } from '../latex/delimiters';
import { isVariable, readLetters, trimEnd, writeCommand } from '../latex/from-braille';
import { installNames } from '../names';
import type { ReaderOptions } from '../parser';
import { type BrailleResult, map } from '../result';
import { parseNemeth } from './parser';
import type { NemethNode } from './tree';

/**
 * Installs the names before parsing, then writes the tree as LaTeX. Each list gets a writer of its
 * own, which walks the nodes once and turns changes of level into opening and closing braces.
 * Nested parts start at the level of the list around them, because braille names levels from the
 * baseline even inside a fraction or root.
 */
export function nemethAsciiToLatex(text: string, options?: ReaderOptions): BrailleResult {
  installNames(options);
  return map(parseNemeth(text, options), (nodes) => nemethTreeToLatex(nodes));
}

/** Writes nodes that stand at a level. */
export function nemethTreeToLatex(nodes: readonly NemethNode[], level = ''): string {
  return new ListWriter(nodes, level).write();
}

class ListWriter {
  private _output = '';
  private _level: string;
  /** The level to which the next blank leads back, while it ends the scripts of a function. */
  private _functionLevel: string | undefined;
  /** Apostrophes that LaTeX wants after a subscript which braille has after them. */
  private _pendingPrimes = '';
  /** For each level on the way to this one, whether a variable was written there last. */
  private _isAfterVariable: boolean[] = [];
  /** The number of levels around the index of a variable, while one is written. */
  private _indexDepth = Number.POSITIVE_INFINITY;

  constructor(
    private readonly _nodes: readonly NemethNode[],
    private readonly _start: string,
  ) {
    this._level = _start;
  }

  write(): string {
    const roles = pairDelimiters(this._nodes, this._start);
    let at = 0;
    // Several letter nodes may be written at once, so the step is the count that _writeNode gives.
    while (at < this._nodes.length) at += this._writeNode(this._nodes[at], at, roles[at]);
    // Closes the scripts still open and writes primes still pending.
    this._changeLevel(this._start);
    return trimEnd(this._output);
  }

  /** Gives the number of nodes that were written. */
  private _writeNode(node: NemethNode, at: number, role: string): number {
    if (node.type === 'level') {
      this._changeLevel(node.value);
      return 1;
    }
    if (node.type === 'primes') {
      const next = this._nodes[at + 1];
      // LaTeX wants the subscript first: x, a prime, level ";" and 2 become "x_{2}'". The primes
      // wait until the subscript is left.
      if (next?.type === 'level' && next.value === `${this._level};`)
        this._pendingPrimes = node.value;
      else this._writePrimes(node.value);
      return 1;
    }
    const isIndex = this._level.length >= this._indexDepth;
    let count = 1;
    switch (node.type) {
      case 'terminal': {
        const letters = readLetters(this._nodes, at, isIndex);
        if (letters.count > 0) {
          this._output += letters.latex;
          count = letters.count;
          if (letters.hasName) this._functionLevel = this._level;
        } else if (node.value !== ' ') this._output += role + node.value;
        else if (this._functionLevel === undefined) this._output += '\\ ';
        else {
          // After \sin, level "^" and 2, the blank only closes the exponent, so an x after it
          // stands beside the function. It writes no "\ ".
          this._changeLevel(this._functionLevel);
          this._functionLevel = undefined;
        }
        break;
      }
      case 'command': {
        const { latex, isName } = writeCommand(node.value, this._nodes[at + 1], isIndex);
        this._output += latex;
        this._functionLevel = isName ? this._level : undefined;
        break;
      }
      case 'comparison':
      case 'level_with_comparison':
        // A plain comparison leads back to the baseline, or to the start of this list if that is
        // higher or lower.
        this._changeLevel(node.type === 'comparison' ? '' : node.level);
        this._functionLevel = undefined;
        this._output += node.value;
        break;
      case 'expression':
        this._output += node.value;
        break;
      case 'fraction':
        this._output += `\\frac${this._part(node.numerator)}${this._part(node.denominator)}`;
        break;
      case 'radical': {
        const index = node.index ? `[${nemethTreeToLatex(node.index, this._level)}]` : '';
        this._output += `\\sqrt${index}${this._part(node.value)}`;
        break;
      }
      case 'modified_expression':
        this._output += `${nemethTreeToLatex(node.expression, this._level)} `;
        if (node.under) this._output += `_${this._part(node.under)}`;
        if (node.over) this._output += `^${this._part(node.over)}`;
        break;
      case 'simple_subscript': {
        const { base, subscript } = node;
        this._output +=
          base.type === 'command' ? writeCommand(base.value, undefined, isIndex).latex : base.value;
        // Within a script the digits are written plainly after the letter: "X2" is "x_{2}" on the
        // baseline, but "x2" in an exponent.
        this._output += this._level === '' ? `_{${subscript.value}}` : subscript.value;
        if (base.type === 'command' && this._level === '') this._functionLevel = '';
      }
    }
    const last = this._nodes[at + count - 1];
    const base = last.type === 'simple_subscript' ? last.base : last;
    // Kept by level, so that after a script the state of the level around it is still known.
    this._isAfterVariable[this._level.length] = isVariable(base);
    return count;
  }

  private _part(nodes: readonly NemethNode[]): string {
    return `{${nemethTreeToLatex(nodes, this._level)}}`;
  }

  /** A list never leaves the level at which it began: what it names below that is its own level. */
  private _changeLevel(named: string) {
    // Braces around the list belong to the writer outside. In a list that began at "^", a return
    // to "" therefore stays at "^" and closes nothing of the outer text.
    const level = named.startsWith(this._start) ? named : this._start;
    let common = 0;
    while (common < level.length && level[common] === this._level[common]) common++;
    // One brace for each step left: from "^;" to "^^" the common part is "^", so one "}" is
    // written and then "^{".
    this._output += '}'.repeat(this._level.length - common);
    this._level = level.slice(0, common);
    if (common < this._indexDepth) this._indexDepth = Number.POSITIVE_INFINITY;
    // Primes keep waiting only while the next step goes into a subscript.
    if (level[common] !== ';') this._writePendingPrimes();
    for (const step of level.slice(common)) {
      this._output += step === '^' ? '^{' : '_{';
      // Must be read before the step is added, since it asks what was written last at the level
      // being left.
      const isIndex = step === ';' && this._isAfterVariable[this._level.length];
      this._level += step;
      // The minimum keeps the outermost index: in ";;" the depth stays 1, so everything below
      // counts as index until level 1 is left.
      if (isIndex) this._indexDepth = Math.min(this._indexDepth, this._level.length);
      this._isAfterVariable[this._level.length] = false;
    }
  }

  private _writePendingPrimes() {
    this._writePrimes(this._pendingPrimes);
    this._pendingPrimes = '';
  }

  private _writePrimes(apostrophes: string) {
    // On the baseline apostrophes do; in a script each becomes "\prime ". An empty string writes
    // nothing.
    this._output += this._level === '' ? apostrophes : '\\prime '.repeat(apostrophes.length);
  }
}
