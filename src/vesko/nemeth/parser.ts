/** Nemeth braille to a tree. */
import { greekToLatex } from '../greek';
import type { Token } from '../lexer';
import { BrailleParser, isPlainSign, type ReaderOptions } from '../parser';
import { type BrailleResult, ParseFailure } from '../result';
import { NemethLexer, type NemethToken, TolerantNemethLexer } from './lexer';
import { type BaseNode, command, comparison, level_with_comparison, type NemethNode } from './tree';

/**
 * Reads the tokens by recursive descent into a flat list of nodes, in which only fractions, roots
 * and sums hold lists of their own. Levels stay in the list as markers and are resolved when the
 * LaTeX is written. In strict mode the plain lexer is used and a misplaced limit throws; otherwise
 * the tolerant lexer is used and the limit becomes a warning.
 */
export function parseNemeth(
  text: string,
  { strict = false }: ReaderOptions = {},
): BrailleResult<NemethNode[]> {
  return new NemethParser(strict).parse(text);
}

class NemethParser extends BrailleParser<NemethToken, NemethNode> {
  constructor(private readonly _isStrict: boolean) {
    super(_isStrict ? new NemethLexer() : new TolerantNemethLexer());
  }

  protected override _readItem(): NemethNode[] | undefined {
    const { name, value } = this._token;
    switch (name) {
      case 'LETTER':
        // The arguments are evaluated first, so _readSubscript already sees the token after the
        // letter and gets the letter's own braille as text.
        return this._readSubscript({ type: 'terminal', value }, this._next());
      case 'COMMAND':
        return this._readSubscript(command(value), this._next());
      case 'GREEK':
        return this._readSubscript(
          { type: 'expression', value: greekToLatex(value) },
          this._next(),
        );
      case 'OPEN_FRAC': {
        this._next();
        // Both parts advance the same tokens, so the numerator has to be read first.
        const numerator = this._readUpTo('SLASH');
        return [{ type: 'fraction', numerator, denominator: this._readUpTo('CLOSE_FRAC') }];
      }
      case 'RADICAL_INDEX': {
        this._next();
        const index = this._readList('OPEN_RADICAL');
        return [{ type: 'radical', index, value: this._readRadicand() }];
      }
      case 'OPEN_RADICAL':
        // No _next here: _readRadicand itself expects the opening sign, which also ends an index.
        return [{ type: 'radical', value: this._readRadicand() }];
      case 'OPEN_MODEXP':
        return [this._readModifiedExpression()];
      case 'UNDER':
      case 'OVER':
        // Limits of a sum are taken in _readModifiedExpression. One that arrives here is consumed
        // and adds no node.
        this._next();
        this._warnOrError('A limit stands at no sum.');
        return [];
      default:
        return this._take(makeNode(this._token));
    }
  }

  private _warnOrError(message: string) {
    if (this._isStrict) throw new ParseFailure(message);
    this._warnings.push(message);
  }

  /** Digits after a letter belong to it, even if primes come between. */
  private _readSubscript(base: BaseNode, { text }: Token): NemethNode[] {
    const primes: NemethNode[] = this._isAt('PRIMES')
      ? [{ type: 'primes', value: this._next().text }]
      : [];
    // "X2" makes a subscript, "X#2" does not, nor does a Greek letter whose braille ends in a
    // sign, such as ".?". Primes read on the way are kept in both cases; "X'2" gives the subscript
    // first, then the primes.
    if (!this._isAt('NUMBER') || this._token.text.startsWith('#') || !/[A-Z]$/.test(text)) {
      return [base, ...primes];
    }
    const subscript: BaseNode = { type: 'terminal', value: this._next().value };
    return [{ type: 'simple_subscript', base, subscript }, ...primes];
  }

  private _readRadicand(): NemethNode[] {
    this._expect('OPEN_RADICAL');
    return this._readUpTo('CLOSE_RADICAL');
  }

  private _readModifiedExpression(): NemethNode {
    this._next();
    const expression = this._readList('UNDER', 'OVER');
    const limits: { under?: NemethNode[]; over?: NemethNode[] } = {};
    while (this._isAt('UNDER', 'OVER')) {
      const side = this._next().name === 'UNDER' ? 'under' : 'over';
      // A side named twice is joined, not overwritten: "%1%2" gives 1 and 2 below. A side never
      // named stays absent, and no script is written for it.
      limits[side] = [...(limits[side] ?? []), ...this._readList('UNDER', 'OVER')];
    }
    this._expect('CLOSE_MODEXP');
    return { type: 'modified_expression', expression, ...limits };
  }
}

function makeNode({ name, text, value }: Token): NemethNode | undefined {
  switch (name) {
    case 'NUMBER':
      return { type: 'terminal', value };
    case 'BLANK':
      return { type: 'terminal', value: ' ' };
    case 'SIGN':
      return { type: isPlainSign(value) ? 'terminal' : 'expression', value };
    case 'PRIMES':
      return { type: 'primes', value: text };
    case 'LEVEL':
      return { type: 'level', value };
    case 'COMPARISON':
      // The table of comparisons is read without a check, so each sign that the lexer's comparison
      // pattern accepts needs an entry there.
      return comparison(value);
    case 'LEVEL_WITH_COMPARISON':
      return level_with_comparison(value);
    // Delimiters and UNKNOWN have no node of their own.
    default:
      return undefined;
  }
}
