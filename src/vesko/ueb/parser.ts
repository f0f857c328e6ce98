/** Unified English Braille to a tree. */
import { greekToLatex } from '../greek';
import type { Token } from '../lexer';
import { BrailleParser, isPlainSign, type ReaderOptions } from '../parser';
import type { BrailleResult } from '../result';
import { TolerantUebLexer, UebLexer, type UebToken } from './lexer';
import { primes, to_number, type UebLevel, type UebNode } from './tree';

/**
 * Takes a new parser for each text, since a parser gathers its warnings in one array that is never
 * emptied.
 */
export function parseUeb(
  text: string,
  { strict = false }: ReaderOptions = {},
): BrailleResult<UebNode[]> {
  return new UebParser(strict ? new UebLexer() : new TolerantUebLexer()).parse(text);
}

/**
 * Descends by recursion: `_readItem` reads a structure through `_readUpTo`, which calls
 * `_readItem` again for the content.
 */
class UebParser extends BrailleParser<UebToken, UebNode> {
  protected override _readItem(): UebNode[] | undefined {
    // Copied out first, because `_next` replaces the token.
    const { name, value } = this._token;
    switch (name) {
      case 'LEVEL':
        this._next();
        return [{ type: 'basic_level', level: value as UebLevel, value: this._readScript() }];
      case 'OPEN_FRAC': {
        this._next();
        // Read in a statement of its own, because the denominator can only be read once OVER has
        // been passed.
        const numerator = this._readUpTo('OVER');
        return [{ type: 'fraction', numerator, denominator: this._readUpTo('CLOSE_FRAC') }];
      }
      case 'OPEN_GROUP':
        this._next();
        // A group leaves no node. Its items join the list around it, or make up a script: `9<AB>`
        // raises both letters.
        return this._readUpTo('CLOSE_GROUP');
      case 'RADICAL':
      case 'RADICAL_WITH_INDEX': {
        this._next();
        // The 9 is part of the token, so the index follows at once: `%9#CX+` has the index 3 and
        // the radicand x.
        const index = name === 'RADICAL' ? undefined : this._readScript();
        return [{ type: 'radical', value: this._readUpTo('CLOSE_RADICAL'), index }];
      }
      default:
        // Closing tokens, OVER, UNKNOWN and EOF make no node. That ends the list without moving
        // on, and the caller checks whether the token is the one it wants.
        return this._take(makeNode(this._token));
    }
  }

  /** A script holds the next item; all that stands between two brackets is one. */
  private _readScript(): UebNode[] {
    if (this._isAt('MARK')) this._next();
    // These leave the script empty. A closing bracket belongs to something outside, and a second
    // level is a script beside this one, not inside it.
    if (this._isAt('LEVEL', 'BLANK', 'CLOSE_BRACKET')) return [];
    const nodes: UebNode[] = [];
    let brackets = 0;
    do {
      // Counted before `_readItem` moves past the bracket. In `9"<A">` the count goes from 1 to 0,
      // and the script ends after the closing bracket.
      if (this._isAt('OPEN_BRACKET')) brackets++;
      else if (this._isAt('CLOSE_BRACKET')) brackets--;
      const items = this._readItem();
      // Without a closing bracket the script ends where no item can begin.
      if (!items) break;
      nodes.push(...items);
    } while (brackets > 0);
    return nodes;
  }
}

function makeNode({ name, text, value }: Token): UebNode | undefined {
  switch (name) {
    case 'LETTER':
      return { type: 'terminal', value };
    case 'COMMAND':
      return { type: 'command', value: `\\${value}` };
    case 'GREEK':
      return { type: 'expression', value: greekToLatex(value) };
    case 'NUMBER':
      return { type: 'terminal', value: to_number(value) };
    case 'NUMERIC_FRACTION': {
      // `A/B` gives 1 and 2. An empty part becomes an empty list, not a number.
      const [numerator, denominator] = value
        .split('/')
        .map((part): UebNode[] => (part ? [{ type: 'terminal', value: to_number(part) }] : []));
      return { type: 'fraction', numerator, denominator };
    }
    case 'OPEN_BRACKET':
    case 'CLOSE_BRACKET':
    case 'SIGN':
      // Single symbols become terminals; LaTeX words and longer signs go through as they are.
      return { type: isPlainSign(value) ? 'terminal' : 'expression', value };
    case 'BLANK':
      return { type: 'terminal', value: ' ' };
    case 'PRIMES':
      return primes(text);
    case 'MARK':
      return { type: 'mark' };
    default:
      return undefined;
  }
}
