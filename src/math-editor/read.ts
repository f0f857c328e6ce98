/**
 * LaTeX to rows. Any text gives a formula: missing braces and arguments are filled in, surplus closers
 * are passed over, unknown commands become upright words.
 */
import type { Rules } from './names';
import { comparisonOf, endsValue, PARTNERS, pushLetters, pushName, symbolNode } from './rows';
import { cleanText, findSymbol, isLetterAt, PERCENT_OF, symbolOf } from './symbols';
import { type BigOperator, DEEPEST, type MathNode, type Row } from './tree';

/** Longer texts would keep the page busy for seconds: they stay one node that holds their LaTeX. */
const LONGEST = 20_000;

export function readLatex(text: string, rules: Rules): Row {
  if (text.length > LONGEST) return [{ k: 'raw', s: text }];
  return new Reader(cleanText(text), rules).readAll();
}

/** What the row being read may end at. Braces and \left pairs around it are counted in the reader. */
type End = 'brace' | 'bracket' | 'right' | 'text';

/** A plain bracket that waits for its partner; `deepest` is what the reader had seen before it. */
interface Opener {
  at: number;
  c: string;
  deepest: number;
}

class Reader {
  private _at = 0;
  private _level = -1;
  private _deepest = 0;
  private _braces = 0;
  /** Open braces within the present row. */
  private _groups = 0;
  private _lefts = 0;

  constructor(
    private readonly _text: string,
    private readonly _rules: Rules,
  ) {}

  readAll(): Row {
    return this._row('text', true);
  }

  /** Reads up to the end that the row asks for, or to one that belongs to a row around it. */
  private _row(end: End, namesAllowed: boolean): MathNode[] {
    const row: MathNode[] = [];
    const groupsAround = this._groups;
    this._groups = 0;
    this._level++;
    this._deepest = Math.max(this._deepest, this._level);
    if (this._level > DEEPEST) this._raw(row, end);
    else this._nodes(row, end, namesAllowed);
    this._level--;
    this._groups = groupsAround;
    return row;
  }

  private _nodes(row: MathNode[], end: End, namesAllowed: boolean): void {
    const openers: Opener[] = [];
    while (!this._isAtEnd(end)) {
      const char = this._text[this._at];
      if (isLetterAt(this._text, this._at)) {
        const letters = this._letters();
        if (namesAllowed) pushLetters(row, letters, this._rules);
        else for (const letter of letters) row.push(symbolNode(letter));
      } else if (char === '^' || char === '_') {
        row.push(this._scripts(false));
      } else {
        this._item(row);
        this._pair(row, openers);
      }
    }
    for (const opener of openers) this._unite(opener);
  }

  /**
   * Whether the row ends here. Blanks are skipped, and so are closers that nothing asks for, and
   * braces that only group: their content stands in line.
   */
  private _isAtEnd(end: End): boolean {
    for (;;) {
      this._skipBlanks();
      const char = this._text[this._at];
      if (char === undefined) return true;
      if (char === ']') return end === 'bracket' && this._groups === 0;
      if (char === '{') {
        this._groups++;
        this._at++;
      } else if (char === '}') {
        if (this._groups > 0) this._groups--;
        else if (this._braces > 0) return true;
        this._at++;
      } else if (char === '\\' && this._isAtRight()) {
        if (this._lefts > 0) return true;
        this._at += 6;
        this._delimiter();
      } else return false;
    }
  }

  private _isAtRight(): boolean {
    return this._text.startsWith('\\right', this._at) && !isLetterAt(this._text, this._at + 6);
  }

  private _skipBlanks(): void {
    while (isBlankCode(this._text.charCodeAt(this._at))) this._at++;
  }

  /** A run of letters; the blanks between them mean nothing. */
  private _letters(): string {
    let letters = '';
    while (isLetterAt(this._text, this._at)) {
      letters += this._text[this._at++];
      this._skipBlanks();
    }
    return letters;
  }

  /** The content of a brace group. */
  private _group(namesAllowed = true): Row {
    this._at++;
    this._braces++;
    const row = this._row('brace', namesAllowed);
    this._braces--;
    if (this._text[this._at] === '}') this._at++;
    return row;
  }

  /** One argument of a command: a brace group or a single item; empty when there is none. */
  private _argument(namesAllowed = true): Row {
    this._skipBlanks();
    const char = this._text[this._at];
    if (char === '{') return this._group(namesAllowed);
    if (char === undefined || '}^_'.includes(char) || this._isAtRight()) return [];
    const row: MathNode[] = [];
    this._level++;
    this._deepest = Math.max(this._deepest, this._level);
    if (this._level > DEEPEST && char === '\\') this._raw(row, 'text');
    else if (isLetterAt(this._text, this._at)) row.push(symbolNode(this._text[this._at++]));
    else this._item(row);
    this._level--;
    return row;
  }

  /** Superscript and subscript, in either order. A variable's index spells no operator names. */
  private _scripts(namesInSub: boolean): MathNode & { k: 'scripts' } {
    let sub: Row | undefined;
    let sup: Row | undefined;
    for (;;) {
      const char = this._text[this._at];
      if (char === '^' && !sup) {
        this._at++;
        sup = this._argument();
      } else if (char === '_' && !sub) {
        this._at++;
        sub = this._argument(namesInSub);
      } else return { k: 'scripts', ...(sub && { sub }), ...(sup && { sup }) };
      this._skipBlanks();
    }
  }

  /** A symbol or a command with its arguments. */
  private _item(row: MathNode[]): void {
    const char = this._text[this._at];
    if (char === '\\') {
      this._command(row);
      return;
    }
    const code = this._text.codePointAt(this._at)!;
    const character = code > 0xffff ? String.fromCodePoint(code) : char;
    this._at += character.length;
    row.push(symbolNode(findSymbol(character)?.latex ?? character));
    const comparison = comparisonOf(row[row.length - 2], row[row.length - 1]);
    if (comparison) row.splice(-2, 2, comparison);
  }

  private _command(row: MathNode[]): void {
    const start = this._at++;
    while (isLetterAt(this._text, this._at)) this._at++;
    if (this._at === start + 1) {
      // A backslash that ends the text says nothing.
      if (this._at === this._text.length) return;
      this._at++;
    }
    const command = this._text.slice(start, this._at);
    switch (command) {
      case '\\frac':
      case '\\dfrac':
      case '\\tfrac': {
        const num = this._argument();
        row.push({ k: 'frac', num, den: this._argument() });
        return;
      }
      case '\\sqrt': {
        const index = this._index();
        row.push({ k: 'root', ...(index && { index }), arg: this._argument() });
        return;
      }
      case '\\left':
        this._fence(row);
        return;
      case '\\sum':
      case '\\prod':
      case '\\int':
        this._big(row, command);
        return;
      case '\\operatorname':
        this._operator(row, this._word());
        return;
      case '\\mathrm':
      case '\\text':
        row.push({ k: 'word', s: this._word(), cmd: command === '\\text' ? 'text' : 'mathrm' });
        return;
      case '\\%': {
        const of = /\s*\\operatorname\s*\{\s*of\s*\}/y;
        of.lastIndex = this._at;
        if (of.test(this._text)) this._at = of.lastIndex;
        row.push(symbolNode(of.lastIndex > 0 ? PERCENT_OF : command));
        return;
      }
    }
    const symbol = findSymbol(command);
    if (symbol || !/[a-zA-Z]$/.test(command)) row.push(symbolNode(symbol?.latex ?? command));
    else this._operator(row, command.slice(1));
  }

  /** A listed operator name becomes marked letters, any other one word. */
  private _operator(row: MathNode[], name: string): void {
    if (this._rules.names.has(name)) pushName(row, name);
    else if (name !== '') row.push({ k: 'word', s: name, cmd: 'operatorname' });
  }

  private _index(): Row | undefined {
    this._skipBlanks();
    if (this._text[this._at] !== '[') return undefined;
    this._at++;
    const index = this._row('bracket', true);
    if (this._text[this._at] === ']') this._at++;
    return index;
  }

  private _big(row: MathNode[], op: BigOperator): void {
    this._skipBlanks();
    const { sub = [], sup = [] } = this._scripts(true);
    row.push({ k: 'big', op, lower: sub, upper: sup });
  }

  private _fence(row: MathNode[]): void {
    const open = this._delimiter();
    this._lefts++;
    const body = this._row('right', true);
    this._lefts--;
    let close = PARTNERS.get(open) ?? '.';
    if (this._isAtRight()) {
      this._at += 6;
      close = this._delimiter();
    }
    row.push({ k: 'fence', open, close, body });
  }

  /** The delimiter after \left or \right; "." where there is none. */
  private _delimiter(): string {
    this._skipBlanks();
    const found = /\\[a-zA-Z]+|\\[{}|]|[()[\]|.<>]/y;
    found.lastIndex = this._at;
    const text = found.exec(this._text)?.[0];
    if (text === undefined) return '.';
    if (text === '<' || text === '>') {
      this._at++;
      return text === '<' ? '\\langle' : '\\rangle';
    }
    const symbol = findSymbol(text);
    if (text !== '.' && !['open', 'close', 'bar'].includes(symbol?.kind ?? '')) return '.';
    this._at += text.length;
    return symbol?.latex ?? text;
  }

  /** The text between braces as it stands, with its inner braces balanced. */
  private _word(): string {
    this._skipBlanks();
    if (this._text[this._at] !== '{')
      return isLetterAt(this._text, this._at) ? this._text[this._at++] : '';
    this._at++;
    const text = this._balancedText((char, braces) => char === '}' && braces === 0);
    if (this._text[this._at] === '}') this._at++;
    return text;
  }

  /** What nests too deeply stays one node that holds its LaTeX. */
  private _raw(row: MathNode[], end: End): void {
    let lefts = 0;
    let s = this._balancedText((char, braces) => {
      if (braces > 0) return false;
      if (char === '}') return this._braces > 0;
      if (char === ']') return end === 'bracket' && lefts === 0;
      if (char !== '\\') return false;
      if (this._text.startsWith('\\left', this._at) && !isLetterAt(this._text, this._at + 5))
        lefts++;
      return this._isAtRight() && --lefts < 0;
    });
    for (; lefts > 0; lefts--) s += '\\right.';
    if (s.trim() !== '') row.push({ k: 'raw', s });
  }

  /** Takes text up to a character that `stops` accepts; braces left open in it are closed. */
  private _balancedText(stops: (char: string, braces: number) => boolean): string {
    const start = this._at;
    let braces = 0;
    for (; this._at < this._text.length; this._at++) {
      const char = this._text[this._at];
      if (stops(char, braces)) break;
      if (char === '{') braces++;
      else if (char === '}') braces--;
      else if (char === '\\' && !isLetterAt(this._text, this._at + 1)) this._at++;
    }
    // A backslash at the very end would swallow the brace after it.
    const end = this._at > this._text.length ? this._text.length - 1 : this._at;
    this._at = Math.min(this._at, this._text.length);
    return this._text.slice(start, end) + '}'.repeat(Math.max(braces, 0));
  }

  /** Makes one bracket node of a plain bracket just read and its partner in the same row. */
  private _pair(row: MathNode[], openers: Opener[]): void {
    const node = row[row.length - 1];
    if (node?.k !== 'sym') return;
    const { kind } = symbolOf(node.c);
    const at = row.length - 1;
    if (kind === 'close') {
      // A bar left open inside stands for itself.
      while (openers[openers.length - 1]?.c === '|') this._unite(openers.pop()!);
    }
    const opener = openers[openers.length - 1];
    if (
      opener &&
      PARTNERS.get(opener.c) === node.c &&
      (kind === 'close' || (kind === 'bar' && at > opener.at + 1 && endsValue(row, at)))
    ) {
      openers.pop();
      const fits = this._deepest < DEEPEST;
      if (fits) {
        const body = row.splice(opener.at).slice(1, -1);
        row.push({ k: 'fence', open: opener.c, close: node.c, body });
        this._deepest++;
      }
      this._unite(opener);
      return;
    }
    if (PARTNERS.has(node.c)) {
      openers.push({ at, c: node.c, deepest: this._deepest });
      this._deepest = this._level;
    }
  }

  private _unite(opener: Opener): void {
    this._deepest = Math.max(this._deepest, opener.deepest);
  }
}

function isBlankCode(code: number): boolean {
  return (
    code === 32 ||
    (code >= 9 && code <= 13) ||
    (code >= 160 && /\s/.test(String.fromCharCode(code)))
  );
}
