/**
 * Writes LaTeX in Unified English Braille.
 *
 * Digits are written as letters after a numeric indicator, scripts hold one item or a group, and a run
 * of capitals has one sign at its start. Whatever a reader could take for a part of the numeral or of
 * the capitals before it is marked.
 */
import { findGreek } from '../greek';
import { findUnclearBars } from '../latex/delimiters';
import { normalizeLatexTree } from '../latex/normalize';
import { parseLatex } from '../latex/reader';
import { countPrimes, isInNumeral, type LatexToken, type LevelToken, level } from '../latex/tokens';
import { type BrailleResult, map } from '../result';
import { commands, digitLetters, numeral, terminals } from './symbols';

/** What the symbol written last lets a reader expect of the next letter. */
interface Context {
  /** A numeral, with a comma behind it or not, which the letters from A to J would go on. */
  isNumber: boolean;
  /** A run of capitals. */
  isCapitals: boolean;
}

const simpleNumber = new RegExp(`^#${numeral}$`);
/** Functions whose names are set off by a blank. */
const trigonometric = /SIN|COS|TAN|CSC|SEC|COT/;

export function latexToUebAscii(latex: string): BrailleResult {
  return map(parseLatex(latex), (tokens) => {
    const context = { isNumber: false, isCapitals: false };
    return new ListWriter(normalizeLatexTree(tokens), context).write();
  });
}

class ListWriter {
  private _output = '';
  isNumber: boolean;
  private _isCapitals: boolean;
  private readonly _unclearBars: ReadonlySet<number>;

  constructor(
    private readonly _tokens: readonly LatexToken[],
    { isNumber, isCapitals }: Context,
  ) {
    this.isNumber = isNumber;
    this._isCapitals = isCapitals;
    this._unclearBars = findUnclearBars(_tokens);
  }

  write(): string {
    for (let at = 0; at < this._tokens.length; at++) this._writeToken(this._tokens[at], at);
    return this._output;
  }

  private _writeToken(token: LatexToken, at: number) {
    if (token.type === 'terminal') {
      this._writeTerminal(token.value, at);
      return;
    }
    const isAfterCapitals = this._isCapitals;
    this._isCapitals = false;
    switch (token.type) {
      case 'command':
        this._writeCommand(token.value, isAfterCapitals);
        break;
      case 'greek':
        this._output += greekText(token.value);
        break;
      case 'fraction': {
        const numerator = this._writePart(token.numerator).write();
        const denominator = this._writePart(token.denominator).write();
        this.isNumber = simpleNumber.test(numerator) && simpleNumber.test(denominator);
        this._output += this.isNumber
          ? `${numerator}/${denominator.slice(1)}`
          : `(${numerator}./${denominator})`;
        break;
      }
      case 'radical': {
        const index = this._writePart(token.index ? [level({ '^': token.index })] : []);
        // The index may end with a numeral that the first letter of the radicand would go on.
        this._output += `%${index.write()}${index._writePart(token.radicand).write()}+`;
        break;
      }
      case 'level':
        this._writeLevel(token);
        break;
      case 'typeform': {
        const name = this._writePart(token.value, isAfterCapitals).write();
        this._output += trigonometric.test(name) ? `${name} ` : name;
      }
    }
  }

  private _writePart(tokens: readonly LatexToken[], isCapitals = false): ListWriter {
    return new ListWriter(tokens, { isNumber: this.isNumber, isCapitals });
  }

  private _writeTerminal(value: string, at: number) {
    if (isInNumeral(this._tokens, at)) {
      this.isNumber = true;
      if (!isInNumeral(this._tokens, at - 1)) this._output += '#';
    }
    const isMistakable = this.isNumber && /^[a-j]/i.test(value);
    if (isMistakable || this._unclearBars.has(at)) this._output += ';';
    if (!/^[\d.,]/.test(value)) this.isNumber = false;
    if (/^[a-z]$/.test(value)) {
      this._output += (this._isCapitals ? ",'" : '') + value.toUpperCase();
      this._isCapitals = false;
    } else if (/^[A-Z]$/.test(value)) {
      const next = this._tokens[at + 1];
      const startsRun = next?.type === 'terminal' && /^[A-Z]$/.test(next.value);
      if (!this._isCapitals) this._output += startsRun ? ',,' : ',';
      this._output += value;
      this._isCapitals ||= startsRun;
    } else {
      this._output += /^\d$/.test(value)
        ? digitLetters[Number(value)]
        : (terminals.get(value) ?? `[terminal: ${value}]`);
      this._isCapitals = false;
    }
  }

  private _writeCommand(value: string, isAfterCapitals: boolean) {
    const text = commandText(value);
    if (isAfterCapitals && /^[A-Z]/.test(text)) this._output += ",'";
    if (this.isNumber && /^[A-J]/.test(text)) this._output += ';';
    if (!/^\d/.test(text)) this.isNumber = false;
    this._output += text;
  }

  private _writeLevel({ subscript, superscript = [] }: LevelToken) {
    const primes = countPrimes(superscript);
    this._output += '7'.repeat(primes);
    if (subscript?.length) this._writeScript('5', subscript);
    if (superscript.length > primes) this._writeScript('9', superscript.slice(primes));
  }

  private _writeScript(indicator: string, tokens: readonly LatexToken[]) {
    const part = this._writePart(tokens);
    const text = part.write();
    this.isNumber = part.isNumber;
    const script = needsGroup(text, tokens) ? `<${text.replace(/^;/, '')}>` : text;
    if (script !== '') this._output += indicator + script;
  }
}

/** A script is one item: a symbol, a numeral, a structure or all that stands between two brackets. */
function needsGroup(text: string, tokens: readonly LatexToken[]): boolean {
  if (tokens[0].type === 'typeform') return true;
  const openers = text.split('<').length - 1;
  const closers = text.split('>').length - 1;
  if (openers === 1 && closers === 1 && /^["._]?<.*>$/.test(text)) return false;
  if (tokens.length > 1 && !simpleNumber.test(text)) return true;
  return openers > 1 || closers > 1 || (openers === 1 && closers === 1);
}

function greekText(value: string): string {
  const greek = findGreek(value);
  return greek ? `${greek.isCapital ? ',' : ''}.${greek.letter}` : commandText(value);
}

function commandText(value: string): string {
  return commands.get(value) ?? `${value.slice(1).toUpperCase()} `;
}
