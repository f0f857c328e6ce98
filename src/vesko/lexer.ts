/**
 * What the lexers of both braille codes share: cutting Braille ASCII into tokens, and a second lexer in
 * front of the parser that completes what is half typed.
 */
import type { BrailleWarning, TextRange } from './result';

export interface Token<Name extends string = string> {
  name: Name;
  /** In Braille ASCII; a token that was inserted has none. */
  text: string;
  /** What it stands for, where the braille alone does not say it. */
  value: string;
  location: TextRange;
}

/** What a parse hands from one stage to the other. */
export interface SharedRecord {
  warnings: BrailleWarning[];
}

export interface TokenSource<Name extends string> {
  setInput(text: string, shared: SharedRecord): void;
  lex(): Token<Name | 'EOF'>;
}

export type Scanned<Name extends string> = Name | readonly [name: Name, value: string];

/** Cuts one braille code into tokens. It never fails: what it cannot read is `UNKNOWN`. */
export abstract class BrailleLexer<Name extends string> implements TokenSource<Name> {
  protected _input = '';
  protected _at = 0;

  setInput(text: string): void {
    this._input = text;
    this._at = 0;
  }

  lex(): Token<Name | 'EOF'> {
    const start = this._at;
    const scanned: Scanned<Name | 'EOF'> = start < this._input.length ? this._scan() : 'EOF';
    const [name, value] = typeof scanned === 'string' ? [scanned, ''] : scanned;
    const location = { start, end: this._at };
    return { name, text: this._input.slice(start, this._at), value, location };
  }

  /** Reads the token at `_at` and moves behind it. */
  protected abstract _scan(): Scanned<Name>;

  /** Moves behind a match that starts here. The pattern must be sticky. */
  protected _take(pattern: RegExp): RegExpExecArray | undefined {
    const match = this._peek(pattern);
    if (match) this._at += match[0].length;
    return match;
  }

  protected _peek(pattern: RegExp, at = this._at): RegExpExecArray | undefined {
    pattern.lastIndex = at;
    return pattern.exec(this._input) ?? undefined;
  }
}

/** How a token joins the structures around it. */
export interface StructureRule<Name extends string> {
  /** What it completes, and the tokens that belong in between. */
  completes?: { readonly [opened in Name]?: readonly Name[] };
  /** What it needs before it where nothing of that is open; without these tokens it is dropped. */
  needs?: readonly Name[];
  /** The tokens that close the structure if the text ends here. */
  closedBy?: readonly Name[];
}

export type StructureRules<Name extends string> = { readonly [name in Name]?: StructureRule<Name> };

/**
 * Stands between a lexer and the parser. It drops what is unreadable and inserts the tokens that open
 * or close a structure where they are missing, so that the parser always sees complete ones. Every
 * repair leaves a warning.
 */
export class TolerantLexer<Name extends string> implements TokenSource<Name> {
  /** The structures that are open, each by the token that began its last part. */
  protected _delimiterStack: Name[] = [];
  private _outputQueue: Token<Name | 'EOF'>[] = [];
  private _shared: SharedRecord = { warnings: [] };
  private _location: TextRange = { start: 0, end: 0 };

  constructor(
    private readonly _lexer: BrailleLexer<Name>,
    private readonly _rules: StructureRules<Name>,
  ) {}

  setInput(text: string, shared: SharedRecord): void {
    this._lexer.setInput(text);
    this._delimiterStack = [];
    this._outputQueue = [];
    this._shared = shared;
  }

  lex(): Token<Name | 'EOF'> {
    while (this._outputQueue.length === 0) this._readNext();
    return this._outputQueue.shift()!;
  }

  warn(): void {
    this._shared.warnings.push({ location: this._location });
  }

  addMissingToken(name: Name): void {
    this._outputQueue.push({ name, text: '', value: '', location: this._location });
    this.warn();
  }

  /** Adds the tokens that an open structure still needs. */
  pushCloseTokens(opened: Name): void {
    for (const name of this._rules[opened]?.closedBy ?? []) this.addMissingToken(name);
  }

  /** Adds the tokens that a token needs before it. */
  pushOpenTokens(closing: Name): void {
    for (const name of this._rules[closing]?.needs ?? []) this.addMissingToken(name);
  }

  /** Keeps the stack and inserts what is missing before the token; `false` drops the token. */
  protected _accept(name: Name): boolean {
    if (name === 'UNKNOWN') return false;
    const { completes, needs, closedBy } = this._rules[name] ?? {};
    if (completes) {
      const between = this._closeUpTo(completes);
      for (const missing of between ?? []) this.addMissingToken(missing);
      if (!between) {
        if (!needs) return false;
        this.pushOpenTokens(name);
      }
    }
    if (closedBy) this._delimiterStack.push(name);
    return true;
  }

  /** Closes structures from the innermost on, up to a wanted one; gives what that one still needs. */
  private _closeUpTo(wanted: StructureRule<Name>['completes'] = {}): readonly Name[] | undefined {
    for (;;) {
      const opened = this._delimiterStack.pop();
      if (opened === undefined) return undefined;
      const between = wanted[opened];
      if (between) return between;
      this.pushCloseTokens(opened);
    }
  }

  private _readNext(): void {
    const token = this._lexer.lex();
    this._location = token.location;
    if (token.name === 'EOF') this._closeUpTo();
    else if (!this._accept(token.name)) {
      this.warn();
      return;
    }
    this._outputQueue.push(token);
  }
}

/** The LaTeX of the signs that the tables of a writer give; where two have the same cells, the first. */
export function invertSigns(...tables: ReadonlyMap<string, string>[]): ReadonlyMap<string, string> {
  const signs = new Map<string, string>();
  for (const [latex, sign] of tables.flatMap((table) => [...table])) {
    // Two bars in a row are more often those of two absolute values.
    if (signs.has(sign) || !/^\S+$/.test(sign) || latex === '\\|') continue;
    signs.set(sign, /[a-z]$/.test(latex) ? `${latex} ` : latex);
  }
  return signs;
}

/** A sticky pattern for the first of the signs that fits, the longest before the others. */
export function makeSignPattern(signs: ReadonlyMap<string, string>): RegExp {
  const longestFirst = [...signs.keys()].sort((a, b) => b.length - a.length);
  return new RegExp(longestFirst.map((sign) => sign.replace(/\W/g, '\\$&')).join('|'), 'y');
}
