/**
 * Reads LaTeX into the tokens that the writers of braille take. Any text gives some: missing braces
 * and arguments are filled in, surplus closers are symbols like others.
 */
import {
  advance,
  isAt,
  type LatexLexerState,
  type LatexTokenType,
  type LatexToken as Lexeme,
  lex,
  peek,
} from '#core/math/parser/latex-lexer';
import { findGreek } from '../greek';
import { attempt, type BrailleResult, ParseFailure } from '../result';
import {
  command,
  fraction,
  greek,
  group,
  type LatexToken,
  level,
  OPERATOR_NAME,
  openingBar,
  processPrimes,
  radical,
  terminal,
  typeform,
} from './tokens';

/** Groups within groups; more would exhaust the stack here or in the writers. */
const DEEPEST = 500;

export function parseLatex(latex: string): BrailleResult<LatexToken[]> {
  return attempt(() => ({ isError: false, value: new Reader(latex).readAll() }));
}

class Reader {
  private _state: LatexLexerState;
  private _depth = 0;

  constructor(latex: string) {
    this._state = lex(latex);
  }

  readAll(): LatexToken[] {
    const lists: LatexToken[][] = [];
    while (!this._isAt('End')) {
      lists.push(this._readUpTo('}'));
      // Nothing opened this brace, so it is one to be read.
      if (this._isAt('}')) lists.push([terminal('\\}')]);
      this._next();
    }
    return group(...lists);
  }

  private _isAt(type: LatexTokenType): boolean {
    return isAt(this._state, type);
  }

  private _next(): Lexeme {
    const lexeme = peek(this._state);
    this._state = advance(this._state);
    return lexeme;
  }

  private _readUpTo(closer: '}' | ']'): LatexToken[] {
    this._depth++;
    if (this._depth > DEEPEST) {
      const { span, val, type } = peek(this._state);
      throw new ParseFailure('Too many groups within groups.', {
        text: val,
        token: type,
        location: { start: span.start, end: span.end },
      });
    }
    const tokens: LatexToken[] = [];
    while (!this._isAt(closer) && !this._isAt('}') && !this._isAt('End')) {
      for (const token of this._readItem()) tokens.push(token);
    }
    this._depth--;
    return tokens;
  }

  private _readGroup(closer: '}' | ']'): LatexToken[] {
    this._next();
    const tokens = this._readUpTo(closer);
    if (this._isAt(closer)) this._next();
    return tokens;
  }

  /** A group in braces or the next item alone; nothing where the text or a group ends. */
  private _readArgument(): LatexToken[] {
    if (this._isAt('{')) return this._readGroup('}');
    const isMissing = (['}', '^', '_', 'End'] as const).some((type) => this._isAt(type));
    return isMissing ? [] : this._readItem();
  }

  private _readItem(): LatexToken[] {
    switch (peek(this._state).type) {
      case '{':
        return this._readGroup('}');
      case '^':
      case '_':
      case 'Primes':
      case 'Primes^':
        return [this._readScripts()];
      case 'Left':
      case 'Right': {
        const { type } = this._next();
        if (this._isAt('End')) return [];
        const delimiter = this._next();
        if (delimiter.val === '.') return [];
        const isBar = delimiter.val === '|' || delimiter.val === '\\|';
        return [isBar && type === 'Left' ? openingBar(delimiter.val) : readSymbol(delimiter)];
      }
      case 'Frac': {
        this._next();
        const numerator = this._readArgument();
        return [fraction(numerator, this._readArgument())];
      }
      case 'Sqrt': {
        this._next();
        const index = this._isAt('[') ? this._readGroup(']') : undefined;
        return [radical(this._readArgument(), index)];
      }
      case 'OperatorName':
        this._next();
        return [typeform(OPERATOR_NAME, this._readArgument())];
      default: {
        const lexeme = this._next();
        return /^\\(math|text)[a-z]*$/.test(lexeme.val)
          ? [typeform(lexeme.val.slice(1), this._readArgument())]
          : [readSymbol(lexeme)];
      }
    }
  }

  /** The scripts and primes after one symbol, at most one of each. */
  private _readScripts(): LatexToken {
    let primes: string | undefined;
    let subscript: LatexToken[] | undefined;
    let superscript: LatexToken[] | undefined;
    for (;;) {
      if (this._isAt('_') && !subscript) {
        this._next();
        subscript = this._readArgument();
      } else if (this._isAt('^') && !superscript) {
        this._next();
        superscript = this._readArgument();
      } else if (this._isAt('Primes') && primes === undefined) {
        primes = this._next().val;
      } else if (this._isAt('Primes^') && primes === undefined && !superscript) {
        primes = this._next().val;
        superscript = this._readArgument();
      } else break;
    }
    if (primes !== undefined) superscript = processPrimes(primes, superscript ?? []);
    return level({ _: subscript, '^': superscript });
  }
}

function readSymbol({ type, val }: Lexeme): LatexToken {
  if (type === 'Cmd') {
    if (val === '\\infty' || val === '\\int') return terminal(val);
    return findGreek(val) ? greek(val) : command(val);
  }
  // Only LaTeX gives these a meaning of their own. Here, they stand for what they show.
  return terminal(val === '%' || val === '&' ? `\\${val}` : val);
}
