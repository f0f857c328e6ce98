/** What the parsers of both braille codes share. */
import type { Token, TokenSource } from './lexer';
import type { NameOptions } from './names';
import { attempt, type BrailleResult, type BrailleWarning, ParseFailure } from './result';

export interface ReaderOptions extends NameOptions {
  /** Fail at the first irregularity instead of repairing it with a warning. */
  strict?: boolean;
}

/** Takes tokens one at a time, with the next one in sight. */
export abstract class BrailleParser<Name extends string, Node> {
  protected _token!: Token<Name | 'EOF'>;
  protected readonly _warnings: BrailleWarning[] = [];

  constructor(private readonly _lexer: TokenSource<Name>) {}

  parse(text: string): BrailleResult<Node[]> {
    return attempt(() => {
      this._lexer.setInput(text, { warnings: this._warnings });
      this._token = this._lexer.lex();
      return { isError: false, value: this._readUpTo('EOF'), warnings: this._warnings };
    });
  }

  /** Nothing where no item can begin. */
  protected abstract _readItem(): Node[] | undefined;

  protected _readList(...ends: Name[]): Node[] {
    const nodes: Node[] = [];
    for (;;) {
      const items = this._isAt(...ends) ? undefined : this._readItem();
      if (!items) return nodes;
      nodes.push(...items);
    }
  }

  protected _readUpTo(end: Name | 'EOF'): Node[] {
    const nodes = this._readList();
    this._expect(end);
    return nodes;
  }

  /** Moves on if the token alone made a node. */
  protected _take(node: Node | undefined): Node[] | undefined {
    if (!node) return undefined;
    this._next();
    return [node];
  }

  protected _isAt(...names: (Name | 'EOF')[]): boolean {
    return names.includes(this._token.name);
  }

  protected _next(): Token<Name | 'EOF'> {
    const token = this._token;
    if (token.name !== 'EOF') this._token = this._lexer.lex();
    return token;
  }

  protected _expect(wanted: Name | 'EOF') {
    const { name, text, location } = this._token;
    if (name !== wanted) {
      const message = `Expected ${wanted}, got ${name}.`;
      throw new ParseFailure(message, { expected: [wanted], text, token: name, location });
    }
    this._next();
  }
}

/** Whether a sign is one printed symbol. Others are LaTeX words, in whose letters no name is sought. */
export function isPlainSign(latex: string): boolean {
  return /^\\?[^a-zA-Z]$/.test(latex);
}
