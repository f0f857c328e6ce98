/** Cuts Unified English Braille into tokens. */
import { BrailleLexer, invertSigns, makeSignPattern, type Scanned, TolerantLexer } from '../lexer';
import { findName } from '../names';
import { commands, numeral, terminals } from './symbols';

/**
 * A fraction of two plain numerals is one NUMERIC_FRACTION; others come as OPEN_FRAC, OVER and
 * CLOSE_FRAC with tokens between them.
 */
export type UebToken =
  | 'UNKNOWN'
  | 'OPEN_FRAC'
  | 'OVER'
  | 'CLOSE_FRAC'
  | 'OPEN_GROUP'
  | 'CLOSE_GROUP'
  | 'RADICAL'
  | 'RADICAL_WITH_INDEX'
  | 'CLOSE_RADICAL'
  | 'LEVEL'
  | 'OPEN_BRACKET'
  | 'CLOSE_BRACKET'
  | 'PRIMES'
  | 'LETTER'
  | 'GREEK'
  | 'NUMBER'
  | 'NUMERIC_FRACTION'
  | 'COMMAND'
  | 'SIGN'
  | 'BLANK'
  | 'MARK';

/**
 * Tried in this order, so `%9` must precede `%`, or the 9 would be read as a LEVEL inside a
 * radical without an index. The sticky flag ties a match to the current place.
 */
const structures: readonly (readonly [pattern: RegExp, name: UebToken])[] = [
  [/\(/y, 'OPEN_FRAC'],
  [/\.\//y, 'OVER'],
  [/\)/y, 'CLOSE_FRAC'],
  [/</y, 'OPEN_GROUP'],
  [/>/y, 'CLOSE_GROUP'],
  [/%9/y, 'RADICAL_WITH_INDEX'],
  [/%/y, 'RADICAL'],
  [/\+/y, 'CLOSE_RADICAL'],
  [/[59]/y, 'LEVEL'],
  [/7+/y, 'PRIMES'],
  [/ /y, 'BLANK'],
  [/["._]</y, 'OPEN_BRACKET'],
  [/["._]>/y, 'CLOSE_BRACKET'],
];

/**
 * `_scan` and `_scanSign` set the order in which these are tried, not this list.
 */
const patterns = {
  marker: /\[TERMINAL: ([^\]]*)\]/y,
  percentOf: /\.0OF ?/y,
  dots: /444/y,
  greek: /,?\.[A-Z?:&]/y,
  /** Commas between digits go on with the numeral. */
  number: new RegExp(
    `#(?=[A-J]|4[A-J])(${numeral}(?:1(?=[A-J]|4[A-J])${numeral})*)(/${numeral})?`,
    'y',
  ),
  /** Grade 1 before a bar. */
  mark: /;(?=_\\)/y,
  /** Ends a numeral or a run of capitals, and is nothing by itself. */
  separator: /;|,'/y,
  /** As many as a name may have. */
  letters: /(?:(?:,[,']?)?[A-Z]){1,40}/y,
};

/**
 * Turned round for reading: from braille to LaTeX.
 */
const signs = invertSigns(terminals, commands);
const signPattern = makeSignPattern(signs);

export class UebLexer extends BrailleLexer<UebToken> {
  /**
   * A run opened by `,,` goes on over several tokens, until a separator or something other than a
   * letter.
   */
  private _isCapitals = false;
  /** Letters before this place belong to a name that stands as letters. */
  private _endOfName = 0;

  /**
   * Without this reset, capitals or the end of a name from one text would carry over into the
   * next.
   */
  override setInput(text: string): void {
    super.setInput(text);
    this._isCapitals = false;
    this._endOfName = 0;
  }

  protected override _scan(): Scanned<UebToken> {
    // Must come before the separators, which would swallow the same `;`.
    if (this._take(patterns.mark)) return 'MARK';
    while (this._take(patterns.separator)) this._isCapitals = false;
    const letter = this._scanLetters();
    if (letter) return letter;
    this._isCapitals = false;
    return this._scanSign() ?? 'UNKNOWN';
  }

  /** A letter, or all letters of a command. */
  private _scanLetters(): Scanned<UebToken> | undefined {
    const run = this._peek(patterns.letters);
    if (!run) return undefined;
    // The run is only looked at so far; the place moves once it is known whether a command or a
    // single letter is taken.
    const letters = decodeLetters(run[0], this._isCapitals);
    // Within a name that stands as letters no other name is sought, or its tail could be taken for
    // a command.
    if (this._at >= this._endOfName) {
      const hasBlankAfter = this._input[this._at + run[0].length] === ' ';
      const { name, isCommand } = findName(
        letters.map(({ value }) => value).join(''),
        hasBlankAfter,
      );
      if (isCommand) {
        this._at += name.length;
        return ['COMMAND', name];
      }
      // Measured in braille, capital signs included: the two letters of `,AB` end three characters
      // on.
      this._endOfName = letters
        .slice(0, name.length)
        .reduce((end, { length }) => end + length, this._at);
    }
    const [{ value, length }] = letters;
    // Only the first letter carries the sign. From `,,AB` the next call sees a bare B and needs
    // this flag to make it a capital.
    if (run[0].startsWith(',,')) this._isCapitals = true;
    this._at += length;
    return ['LETTER', value];
  }

  private _scanSign(): Scanned<UebToken> | undefined {
    const marker = this._take(patterns.marker);
    if (marker) return marker[1].trim() === '' ? 'UNKNOWN' : ['SIGN', marker[1]];
    // Taken whole, before the sign pattern can take the percent sign alone and leave OF as
    // letters.
    if (this._take(patterns.percentOf)) return ['SIGN', '\\%\\operatorname{of}'];
    if (this._take(patterns.dots)) return ['SIGN', '...'];
    const greek = this._take(patterns.greek);
    // Kept as braille. The parser translates it, and there an unknown letter ends the parse.
    if (greek) return ['GREEK', greek[0]];
    const number = this._take(patterns.number);
    // The second group is the slash with the denominator. `#A/B` becomes a NUMERIC_FRACTION with
    // the value `A/B`, without the numeric sign.
    if (number)
      return [number[2] === undefined ? 'NUMBER' : 'NUMERIC_FRACTION', number[0].slice(1)];
    for (const [pattern, name] of structures) {
      const found = this._take(pattern);
      // Brackets get their LaTeX sign here; a token without one keeps its braille.
      if (found) return [name, signs.get(found[0]) ?? found[0]];
    }
    const sign = this._take(signPattern);
    if (sign) return ['SIGN', signs.get(sign[0])!];
    // Steps over a character that nothing matches. Otherwise the next call would find it again,
    // without end.
    if (this._at < this._input.length) this._at++;
    return undefined;
  }
}

/** The letters of a run, each with the length of its braille. */
function decodeLetters(run: string, isCapitals: boolean): { value: string; length: number }[] {
  let isRunOfCapitals = isCapitals;
  // Lengths include the signs: `,,AB,'C` gives A, B and c with lengths 3, 1 and 3.
  return Array.from(run.matchAll(/(,[,']?)?([A-Z])/g), ([{ length }, mark, letter]) => {
    if (mark === ',,') isRunOfCapitals = true;
    if (mark === ",'") isRunOfCapitals = false;
    const isCapital = isRunOfCapitals || mark === ',';
    return { value: isCapital ? letter : letter.toLowerCase(), length };
  });
}

/** Completes half-typed braille for the parser. */
export class TolerantUebLexer extends TolerantLexer<UebToken> {
  /**
   * The table says which tokens to add. In `()` the closing token finds a fraction without OVER
   * and gets one first. A lone `)` finds nothing open and gets both OPEN_FRAC and OVER, hence two
   * warnings in place of one.
   */
  constructor() {
    super(new UebLexer(), {
      OPEN_FRAC: { closedBy: ['OVER', 'CLOSE_FRAC'] },
      OVER: { completes: { OPEN_FRAC: [] }, needs: ['OPEN_FRAC'], closedBy: ['CLOSE_FRAC'] },
      CLOSE_FRAC: { completes: { OVER: [], OPEN_FRAC: ['OVER'] }, needs: ['OPEN_FRAC', 'OVER'] },
      OPEN_GROUP: { closedBy: ['CLOSE_GROUP'] },
      CLOSE_GROUP: { completes: { OPEN_GROUP: [] }, needs: ['OPEN_GROUP'] },
      RADICAL: { closedBy: ['CLOSE_RADICAL'] },
      RADICAL_WITH_INDEX: { closedBy: ['CLOSE_RADICAL'] },
      CLOSE_RADICAL: { completes: { RADICAL: [], RADICAL_WITH_INDEX: [] }, needs: ['RADICAL'] },
    });
  }
}
