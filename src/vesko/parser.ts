/** What the parsers of both braille codes share. */
import type { SharedRecord, Token, TokenSource } from './lexer';
import type { NameOptions } from './names';
import { ParseFailure } from './result';

export interface ReaderOptions extends NameOptions {
  /** Fail at the first irregularity instead of repairing it with a warning. */
  strict?: boolean;
}

/** Takes tokens one at a time, with the next one in sight. */
export abstract class BrailleParser<Name extends string, Node> {
  protected _token!: Token<Name | 'EOF'>;

  constructor(private readonly _lexer: TokenSource<Name>) {}

  parse(text: string, shared: SharedRecord): Node[] {
    this._lexer.setInput(text, shared);
    this._token = this._lexer.lex();
    const nodes = this._readList();
    this._expect('EOF');
    return nodes;
  }

  /** Reads up to a token that nothing in the list can begin with. */
  protected abstract _readList(): Node[];

  protected _isAt(...names: (Name | 'EOF')[]): boolean {
    return names.includes(this._token.name);
  }

  protected _next(): Token<Name | 'EOF'> {
    const token = this._token;
    if (token.name !== 'EOF') this._token = this._lexer.lex();
    return token;
  }

  protected _expect(...names: (Name | 'EOF')[]): Token<Name | 'EOF'> {
    if (this._isAt(...names)) return this._next();
    const { name, text, location } = this._token;
    const message = `Expected ${names.join(' or ')}, got ${name}.`;
    throw new ParseFailure(message, { expected: names, text, token: name, location });
  }
}

/** Whether a sign is one printed symbol. Others are LaTeX words, in whose letters no name is sought. */
export function isPlainSign(latex: string): boolean {
  return /^\\?[^a-zA-Z]$/.test(latex);
}
