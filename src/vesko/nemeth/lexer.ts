/** Cuts Nemeth braille into tokens. */
import {
  BrailleLexer,
  invertSigns,
  makeSignPattern,
  type Scanned,
  type SharedRecord,
  TolerantLexer,
} from '../lexer';
import { findName } from '../names';
import { commands, terminals } from './symbols';

/**
 * Cuts the braille from left to right, trying at each place the signs that bring blanks along,
 * then structure, letters and the table of signs. Many characters have several meanings, so the
 * plain lexer keeps a stack of what is open and lets its innermost entry decide, for instance,
 * whether "<" begins an index or a limit. The tolerant lexer wraps the plain one and filters its
 * tokens by a table of what opens, closes and needs what. Both carry state from token to token,
 * which setInput clears.
 */
export type NemethToken =
  | 'UNKNOWN'
  | 'OPEN_FRAC'
  | 'SLASH'
  | 'CLOSE_FRAC'
  | 'RADICAL_INDEX'
  | 'OPEN_RADICAL'
  | 'CLOSE_RADICAL'
  | 'OPEN_MODEXP' // a sum or product with its limits, the sign first
  | 'UNDER'
  | 'OVER'
  | 'CLOSE_MODEXP'
  | 'LEVEL'
  | 'COMPARISON'
  | 'LEVEL_WITH_COMPARISON'
  | 'PRIMES'
  | 'LETTER'
  | 'GREEK'
  | 'NUMBER'
  | 'COMMAND'
  | 'SIGN'
  | 'BLANK';

/**
 * The y flag lets a pattern match only at the place where it is tried, so a failed attempt never
 * skips characters.
 */
const patterns = {
  marker: /\[TERMINAL: ([^\]]*)\]/y,
  percentOf: /@0OF ?/y,
  dots: / ''' ?/y,
  comparison: / ([\^;]*)("K:?|\.1:?|\/?\.K|@:(?:@:)?|\/?\$L|\$P)(?: |$)/y,
  equals: / ?= ?/y,
  sumWithLimits: /"(?=\.,[SP][%<])/y,
  greek: /"?(\.,[SP])|\.,?[A-Z?:&]/y,
  fraction: /,*([?/#])/y,
  root: /\.*([<>\]])/y,
  /** After a letter a numeral without indicator is its subscript. */
  number: /#?(\d+(?:\.\d+)?|\.\d+)/y,
  letter: /,?[A-Z]/y,
  /** As many as a name may have. */
  letters: /(?:,?[A-Z]){1,40}/y,
  comma: /, ?/y,
  level: /[;^]+/y,
  baseline: /"/y,
  primes: /'+/y,
  /** A root with an index, and a limit above after it. */
  indexBeforeLimit: /<[^<>\]]+>[^<>\]]*\][^>\]]*</y,
};
const signs = invertSigns(terminals, commands);
const signPattern = makeSignPattern(signs);

/** What a closing sign may belong to. */
type Open = 'fraction' | 'index' | 'radicand' | 'sum' | 'limit above';

export class NemethLexer extends BrailleLexer<NemethToken> {
  /**
   * Innermost last. Roots and limits look at the last entry only, fraction signs search down for
   * the nearest fraction.
   */
  private _open: Open[] = [];
  /** Letters before this place belong to a name that stands as letters. */
  private _endOfName = 0;

  override setInput(text: string): void {
    super.setInput(text);
    this._open = [];
    this._endOfName = 0;
  }

  /**
   * The order matters: " .K " is an equals sign, but ".K" without the blank is a kappa. Were BLANK
   * or GREEK tried first, the comparison would fall apart.
   */
  protected override _scan(): Scanned<NemethToken> {
    const scanned =
      this._scanSpaced() ?? this._scanStructure() ?? this._scanLetters() ?? this._scanSign();
    if (scanned) return scanned;
    // Stepping over one character keeps the scan moving on input that nothing matches.
    this._at++;
    return 'UNKNOWN';
  }

  /** What begins with a blank, or may take one along. */
  private _scanSpaced(): Scanned<NemethToken> | undefined {
    if (this._take(patterns.dots)) return ['SIGN', '...'];
    if (this._take(patterns.equals)) return ['COMPARISON', '='];
    const comparison = this._peek(patterns.comparison);
    if (comparison) {
      this._at += comparison[0].length;
      const [, level, sign] = comparison;
      // The level is put before the sign because the tree splits the two again: " ;.K " gives
      // ";.K", which becomes level ";" and "=".
      return level ? ['LEVEL_WITH_COMPARISON', level + sign] : ['COMPARISON', sign];
    }
    if (this._input[this._at] !== ' ') return undefined;
    this._at++;
    return 'BLANK';
  }

  private _scanStructure(): Scanned<NemethToken> | undefined {
    // Must precede the Greek pattern, which would swallow the quote. Only the quote is taken here;
    // the sum sign follows as a GREEK token of its own.
    if (this._take(patterns.sumWithLimits)) {
      this._open.push('sum');
      return 'OPEN_MODEXP';
    }
    const greek = this._take(patterns.greek);
    // The group leaves out a quote before a sum without limits: both ".,S" and its quoted form
    // give ".,S".
    if (greek) return ['GREEK', greek[1] ?? greek[0]];
    // Tried before fractions, since "#" begins a numeral and also ends a fraction. A "#" with no
    // digit after it fails here and falls through to the fraction.
    const number = this._isNumber() && this._take(patterns.number);
    if (number) return ['NUMBER', number[1]];
    const fraction = this._take(patterns.fraction);
    if (fraction) return this._scanFraction(fraction[1]);
    if (this._input[this._at] === '%' && this._open.at(-1) === 'sum') {
      this._at++;
      return 'UNDER';
    }
    if (this._isLimitAbove()) {
      // Replacing the entry means that a further "<" in this limit begins a root index, while "]"
      // still closes the sum.
      this._open.splice(-1, 1, 'limit above');
      this._at++;
      return 'OVER';
    }
    const root = this._take(patterns.root);
    if (root) return this._scanRoot(root[1]);
    const level = this._take(patterns.level);
    if (level) return ['LEVEL', level[0]];
    if (this._take(patterns.baseline)) return ['LEVEL', ''];
    const primes = this._take(patterns.primes);
    return primes && ['PRIMES', primes[0]];
  }

  /** The sign before a numeral also ends a fraction: then, something complete stands before it, and no colon (_3). */
  private _isNumber(): boolean {
    // In "?1/2#3" the "#" follows a 2 and so closes the fraction. Math.max matters at place 1,
    // where a negative start would make slice count from the end of the text.
    return (
      this._input[this._at] !== '#' ||
      !/(?<!_)[\dA-Z)\]]$/.test(this._input.slice(Math.max(0, this._at - 2), this._at))
    );
  }

  /**
   * The commas that mark nesting are dropped; the stack tells which fraction is meant. A "/"
   * discards whatever was left open inside the numerator, and "#" removes the fraction too: from
   * fraction, radicand the first leaves fraction, the second nothing. Without an open fraction the
   * token is still given and the stack stays as it is.
   */
  private _scanFraction(sign: string): NemethToken {
    if (sign === '?') {
      this._open.push('fraction');
      return 'OPEN_FRAC';
    }
    const opened = this._open.lastIndexOf('fraction');
    if (sign === '/') {
      if (opened >= 0) this._open.length = opened + 1;
      return 'SLASH';
    }
    if (opened >= 0) this._open.length = opened;
    return 'CLOSE_FRAC';
  }

  /**
   * Under a sum, "<" could also begin a root with an index. In "%<3>X]<N]" the first "<" has a
   * complete root and another "<" after it, so it is an index; the second is the limit.
   */
  private _isLimitAbove(): boolean {
    return (
      this._input[this._at] === '<' &&
      this._open.at(-1) === 'sum' &&
      !this._peek(patterns.indexBeforeLimit)
    );
  }

  private _scanRoot(sign: string): NemethToken {
    const innermost = this._open.at(-1);
    if (sign === '<') {
      this._open.push('index');
      return 'RADICAL_INDEX';
    }
    if (sign === '>') {
      if (innermost === 'index') this._open.pop();
      this._open.push('radicand');
      return 'OPEN_RADICAL';
    }
    // A "]" never removes a fraction, so that the "/" and "#" still to come find it on the stack.
    if (innermost !== 'fraction') this._open.pop();
    return innermost === 'sum' || innermost === 'limit above' ? 'CLOSE_MODEXP' : 'CLOSE_RADICAL';
  }

  /** A letter, or all letters of a command. */
  private _scanLetters(): Scanned<NemethToken> | undefined {
    const run = this._peek(patterns.letters);
    if (!run) return undefined;
    // Inside a name already found to stand as letters no new search is made; otherwise its tail
    // could be taken for a command.
    if (this._at >= this._endOfName) {
      const { name, isCommand } = findName(
        decodeLetters(run[0]),
        this._isBlankAt(this._at + run[0].length),
      );
      if (isCommand) {
        this._at += name.length;
        return ['COMMAND', name];
      }
      // Each capital has a sign of its own.
      this._endOfName = this._at + name.length + name.replace(/[^A-Z]/g, '').length;
    }
    // The run matched at this place, so a single letter does too. Without a comma it is lower
    // case: "A" gives "a", ",A" gives "A".
    return ['LETTER', decodeLetters(this._take(patterns.letter)![0])];
  }

  /** Whether there is a blank that no sign brings along. */
  private _isBlankAt(at: number): boolean {
    return (
      this._input[at] === ' ' &&
      !this._peek(patterns.comparison, at) &&
      !this._peek(patterns.dots, at)
    );
  }

  private _scanSign(): Scanned<NemethToken> | undefined {
    const marker = this._take(patterns.marker);
    // A marker holding only blanks has nothing to write; any other text is passed on untrimmed.
    if (marker) return marker[1].trim() === '' ? 'UNKNOWN' : ['SIGN', marker[1]];
    if (this._take(patterns.percentOf)) return ['SIGN', '\\%\\operatorname{of}'];
    const sign = this._take(signPattern);
    if (sign) return ['SIGN', signs.get(sign[0])!];
    // The comma comes last, so that a longer sign of the table that begins with one wins.
    return this._take(patterns.comma) && ['SIGN', ','];
  }
}

function decodeLetters(braille: string): string {
  // Lower case must come first, or it would undo the capitals: ",AB" becomes ",ab", then "Ab".
  return braille.toLowerCase().replace(/,(.)/g, (_, letter: string) => letter.toUpperCase());
}

/** Primes need a symbol before them. */
const beforeFirstSymbol: readonly NemethToken[] = [
  ...(['OPEN_FRAC', 'SLASH', 'RADICAL_INDEX', 'OPEN_RADICAL', 'OPEN_MODEXP'] as const),
];

/** Completes half-typed braille for the parser. */
export class TolerantNemethLexer extends TolerantLexer<NemethToken> {
  private _canAcceptPrimes = false;

  constructor() {
    super(new NemethLexer(), {
      OPEN_FRAC: { closedBy: ['SLASH', 'CLOSE_FRAC'] },
      SLASH: { completes: { OPEN_FRAC: [] }, needs: ['OPEN_FRAC'], closedBy: ['CLOSE_FRAC'] },
      CLOSE_FRAC: { completes: { SLASH: [], OPEN_FRAC: ['SLASH'] } },
      RADICAL_INDEX: { closedBy: ['OPEN_RADICAL', 'CLOSE_RADICAL'] },
      OPEN_RADICAL: { closedBy: ['CLOSE_RADICAL'] },
      CLOSE_RADICAL: {
        completes: { OPEN_RADICAL: [], RADICAL_INDEX: ['OPEN_RADICAL'] },
        needs: ['OPEN_RADICAL'],
      },
      OPEN_MODEXP: { closedBy: ['CLOSE_MODEXP'] },
      CLOSE_MODEXP: { completes: { OPEN_MODEXP: [] }, needs: ['OPEN_MODEXP'] },
    });
  }

  override setInput(text: string, shared: SharedRecord): void {
    super.setInput(text, shared);
    this._canAcceptPrimes = false;
  }

  protected override _accept(name: NemethToken): boolean {
    if (name === 'PRIMES' && !this._canAcceptPrimes) return false;
    // The radical sign after an index goes on with the same root.
    if (name === 'OPEN_RADICAL' && this._delimiterStack.at(-1) === 'RADICAL_INDEX') {
      this._delimiterStack.pop();
    }
    const isAccepted = super._accept(name);
    // A refused token leaves the flag alone, except a closing fraction sign, after which primes
    // are refused as well.
    if (isAccepted) this._canAcceptPrimes = !beforeFirstSymbol.includes(name);
    else if (name === 'CLOSE_FRAC') this._canAcceptPrimes = false;
    return isAccepted;
  }
}
