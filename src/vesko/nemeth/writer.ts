/**
 * Writes LaTeX in the Nemeth code.
 *
 * Braille has one line. Scripts are marked by the level that they begin: "^" above and ";" below, one
 * sign for each step away from the baseline. A level holds until another is named, so that the writer
 * always knows at which one the text stands.
 */
import { findGreek } from '../greek';
import { findUnclearBars } from '../latex/delimiters';
import { normalizeLatexTree } from '../latex/normalize';
import { parseLatex } from '../latex/reader';
import {
  countPrimes,
  isInNumeral,
  isSymbol,
  type LatexToken,
  type LevelToken,
  OPERATOR_NAME,
  type SymbolToken,
} from '../latex/tokens';
import { type BrailleResult, map } from '../result';
import { BASELINE, commands, terminals } from './symbols';

/** Where a list of tokens stands. */
interface Context {
  isStartOfLine: boolean;
  /** The way from the baseline, "" for the baseline itself. */
  level: string;
  /** The number of roots around the list. */
  radicals: number;
  /** A fraction stands directly before. */
  isAfterFraction: boolean;
}

interface Written {
  value: string;
  /** At which the text ends. */
  level: string;
  /** How deeply fractions are nested. */
  fractions: number;
}

const comparisons = ['<', '=', '>', '\\le', '\\leq', '\\ge', '\\geq', '\\ne', '\\neq'];

export function latexToNemethAscii(latex: string): BrailleResult {
  return map(parseLatex(latex), (tokens) => {
    const context = { isStartOfLine: true, level: '', radicals: 0, isAfterFraction: false };
    return new ListWriter(context, normalizeLatexTree(tokens)).write().value;
  });
}

class ListWriter {
  private _output = '';
  private _level: string;
  private _fractions = 0;
  private readonly _unclearBars: ReadonlySet<number>;

  constructor(
    private readonly _context: Context,
    private readonly _tokens: readonly LatexToken[],
  ) {
    this._level = _context.level;
    this._unclearBars = findUnclearBars(_tokens);
  }

  write(): Written {
    for (let at = 0; at < this._tokens.length; at++) this._writeToken(this._tokens[at], at);
    return { value: this._output, level: this._level, fractions: this._fractions };
  }

  private _writeToken(token: LatexToken, at: number) {
    if (token.type === 'level') {
      if (isModified(this._tokens[at - 1])) this._writeLimits(token, at);
      else this._writeLevel(token, at);
      return;
    }
    this._returnToLevel(token);
    if (this._unclearBars.has(at)) this._output += indicator(this._level);
    if (isInNumeral(this._tokens, at)) this._output += this._numericIndicator(at);
    switch (token.type) {
      case 'terminal':
      case 'command':
      case 'greek':
        if (isModified(token)) this._output += BASELINE;
        this._appendSymbol(symbolText(token));
        if (isSymbol(token, '.') && this._mustSeparatePoint(at + 1)) {
          this._output += indicator(this._level);
        }
        break;
      case 'fraction': {
        const numerator = this._writePart(token.numerator, at);
        const denominator = this._writePart(token.denominator, at);
        const nested = Math.max(numerator.fractions, denominator.fractions);
        const prefix = ','.repeat(nested);
        const top = this._complete(numerator);
        const bottom = this._complete(denominator);
        this._output += `${prefix}?${top}${prefix}/${bottom}${prefix}#`;
        this._fractions = Math.max(this._fractions, nested + 1);
        break;
      }
      case 'radical': {
        const prefix = '.'.repeat(this._context.radicals);
        if (token.index) {
          this._output += `${prefix}<${this._complete(this._writePart(token.index, at))}>`;
        } else this._output += `${prefix}>`;
        const radicals = this._context.radicals + 1;
        const radicand = this._writePart(token.radicand, at, { radicals });
        this._output += `${this._complete(radicand)}${prefix}]`;
        this._fractions = Math.max(this._fractions, radicand.fractions);
        break;
      }
      case 'typeform': {
        const { isStartOfLine } = this._context;
        const { value, level } = this._writePart(token.value, at, { isStartOfLine });
        this._output += token.name === OPERATOR_NAME ? `${value} ` : value;
        this._level = level;
      }
    }
  }

  private _writePart(tokens: LatexToken[], at: number, changes: Partial<Context> = {}): Written {
    const isAfterFraction = this._isAfterFraction(at);
    const context = { ...this._context, isStartOfLine: false, isAfterFraction, ...changes };
    return new ListWriter(context, tokens).write();
  }

  private _isAfterFraction(at: number): boolean {
    return at === 0 ? this._context.isAfterFraction : this._tokens[at - 1].type === 'fraction';
  }

  /** Ends a part at the level of this list. */
  private _complete({ value, level }: Written): string {
    const own = this._context.level;
    return separateEnd(value, own) + (level === own ? '' : indicator(own));
  }

  private _numericIndicator(at: number): string {
    const output = this._output;
    // Digits directly after a letter would be its subscript, and after a subscript a part of it.
    const isAfterSubscript = this._tokens[at - 1]?.type === 'level' && /\d$/.test(output);
    if (this._level === '' && (/[A-Z]$/.test(output) || isAfterSubscript)) return BASELINE;
    const isAtStart = this._context.isStartOfLine && (output === '' || output === '-');
    // Behind a colon, a 4 would be a full stop.
    return isAtStart || /( |_\d)-?$/.test(output) || this._isAfterFraction(at) ? '#' : '';
  }

  private _returnToLevel(token: LatexToken) {
    const own = this._context.level;
    if (this._level === own) return;
    this._level = own;
    // The blank of a comparison ends the levels before it.
    if (!isSymbol(token, ...comparisons)) this._output += indicator(own);
  }

  private _appendSymbol(text: string) {
    // After a blank, a kappa would be an equals sign.
    if (text === '.K' && this._output.endsWith(' ')) this._output += indicator(this._level);
    // The blank of a sign also ends the level that the sign stands at.
    const isSign = /^ .+ $/.test(text) && text !== commands.get('\\ldots');
    this._output += isSign && this._level !== '' ? ` ${this._level}${text.slice(1)}` : text;
  }

  /** A point and the sign after it could be read as one sign. */
  private _mustSeparatePoint(next: number): boolean {
    const token = this._tokens[next];
    if (!token || token.type === 'level') return false;
    return token.type !== 'terminal' || !/^[_\d,]/.test(symbolText(token));
  }

  /** Writes what stands below and above a sum. */
  private _writeLimits({ subscript, superscript }: LevelToken, at: number) {
    for (const [sign, limit] of [
      ['%', subscript],
      ['<', superscript],
    ] as const) {
      if (!limit?.length) continue;
      this._output += sign + separateEnd(this._writePart(limit, at).value, this._context.level);
    }
    this._output += ']';
  }

  private _writeLevel({ subscript, superscript = [] }: LevelToken, at: number) {
    const own = this._context.level;
    const previous = this._tokens[at - 1];
    if (previous?.type === 'level') this._output += indicator(own);
    // The scripts of a function stand before the blank after its name.
    const isAfterFunction = previous?.type === 'command' && this._output.endsWith(' ');
    if (isAfterFunction) this._output = this._output.slice(0, -1);
    const isAfterLetter = /[A-Za-z]$/.test(this._output);

    const primes = countPrimes(superscript);
    this._output += "'".repeat(primes);
    if (subscript?.length) {
      this._level = `${own};`;
      const { value } = this._writePart(subscript, at, { level: this._level });
      const isPlain = own === '' && isAfterLetter && /^\d+([.,]\d+)?$/.test(value);
      if (isPlain) this._level = own;
      this._appendScript(subscript, value, isPlain);
    }
    if (superscript.length > 0) {
      this._level = `${own}^`;
      const { value } = this._writePart(superscript.slice(primes), at, { level: this._level });
      this._appendScript(superscript, value, value === '');
    }
    if (isAfterFunction) {
      this._output += ' ';
      this._level = own;
    }
  }

  private _appendScript([first]: LatexToken[], text: string, isPlain: boolean) {
    if (!isPlain && first.type !== 'level') this._output += this._level;
    this._output += separateEnd(text, this._level);
  }
}

function indicator(level: string): string {
  return level || BASELINE;
}

/** Keeps a point at the end of a part apart from the sign after it. */
function separateEnd(text: string, level: string): string {
  return text.endsWith('.') ? text + indicator(level) : text;
}

/** Whether the limits of the symbol stand below and above it. */
function isModified(token: LatexToken | undefined): boolean {
  return isSymbol(token, '\\sum', '\\prod');
}

function symbolText({ type, value }: SymbolToken): string {
  if (type === 'terminal') {
    if (/^[a-z\d]$/.test(value)) return value.toUpperCase();
    if (/^[A-Z]$/.test(value)) return `,${value}`;
    return terminals.get(value) ?? `[terminal: ${value}]`;
  }
  const greek = type === 'greek' ? findGreek(value) : undefined;
  if (greek) return `.${greek.isCapital ? ',' : ''}${greek.letter}`;
  return commands.get(value) ?? `${value.slice(1).toUpperCase()} `;
}
