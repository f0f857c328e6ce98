/**
 * Pasted text to rows. Plain math is read with ordinary precedence: "1/2+3" is a half plus three,
 * whereas a user who types it sees the cursor go on in the denominator.
 */
import { writeOutExponents } from '#core/lib/number-to-latex';
import { functionNodes, standsBare } from './calling';
import { fractionOf, ordinaryForm, pastedForm, RAISED, writeOutSmall } from './characters';
import { formulaLines, isLatex, pureLatex } from './latex-texts';
import { withoutListMarks } from './list-marks';
import { BARE_FUNCTIONS, nameLengthAt, type Rules, WORD_IN_INDEX } from './names';
import { readLatex } from './read';
import {
  comparisonOf,
  endsValue,
  followsLog,
  isFunctionWord,
  opensArgument,
  operandStart,
  PARTNERS,
  pushName,
  symbolNode,
  symbolNodes,
  withoutBrackets,
} from './rows';
import { meaningOfTyped, symbolOf } from './symbols';
import { DEEPEST, type MathNode, type Row } from './tree';
import { findWord, wordOfSign } from './words';

/** Longer texts are no formulas that anyone wants typeset. */
const LONGEST = 3000;

/** Between a name and a bracket: f`(2), f´(2), f″(2). */
const PRIMES = /(?<=[\p{L}\d])[`´ˋˊ'′‘’"″“”‴]+(?= ?\()/gu;

/** Numbers with nothing but blanks between them, as programs print a list. */
const PRINTED_LIST = /\[[-+\d.e\s]+\]/gi;

export function readPasted(pasted: string, rules: Rules): Row {
  // Labels quote their math with backticks, chat answers set it in bold, and sentences end with it.
  const given = withoutListMarks(pasted)
    .replace(/‴(?= ?\()/g, "'″")
    .replace(PRIMES, (signs) => signs.replace(/["″“”]/g, "''").replace(/[^']/g, "'"))
    .replaceAll('`', '')
    .replace(PRINTED_LIST, (list) => list.replace(/(?<=[\d.])\s+(?=[-+]?[\d.])/g, ','))
    .trim()
    .replace(/^\*\*([^*]+)\*\*$/, '$1');
  const formulas = formulaLines(given);
  const line = formulas === given ? given : formulas.trim().replaceAll('\n', ',');
  const text = line
    .replace(/(=[^=]*[^.\s\\])\s*[.,;]$/, '$1')
    // Neighbouring cells are no single number, but may be parts of an equation.
    .replace(/(?<![=<>≤≥] ?)\t(?! ?[=<>≤≥]|(?<=\}\t)[-+−] )/g, ',');
  if (isLatex(text)) return readLatex(pureLatex(text, rules), rules);
  if (text.length > LONGEST) return readLatex(pureLatex(writeOutExponents(text), rules), rules);
  const reader = new PlainReader(spellOut(text), rules);
  const row = reader.readRow();
  return reader.isTooDeep ? readLatex(text, rules) : row;
}

/** "10⁻³" is written as "10^(-3)", "x₁" as "x_(1)", "⁵⁄₄" as "5⁄4", and "2½" as "2 ½". */
function spellOut(text: string): string {
  return (
    raiseLost(writeOutSmall(pastedForm(text), '()', (num, den) => ` ${num}⁄${den}`))
      // "6.02 x 10^23" is no function of x.
      .replace(/(?<=\d ?)x(?= ?10\^\(?-?\d)/gi, '×')
      // Exponents that lost their place on the way: "1.60×10-19", by itself also "5.6×10-3", and "3e0.5x" under a
      // spreadsheet's chart.
      .replace(/(?<=\b[1-9]\.\d\d+ ?[×·] ?10)-\d\d(?![\w.^(])/g, '^($&)')
      .replace(/^(-?[1-9]\.\d+ ?[×·] ?10)(-\d+)$/, '$1^($2)')
      .replace(/(?<=\de)-?\d+\.\d+[tx]?/g, '^($&)')
      .replace(/\d(?=[¼-¾⅐-⅞])/g, '$& ')
      .replace(/\s+/g, ' ')
      .replace(/ ?(\^|\*\*) ?/g, '^')
  );
}

/** Where no exponent has kept its place, those of "(x-3)2 + y" and "sin-1(x)" were lost on the way. */
function raiseLost(text: string): string {
  if (/[\^_]/.test(text)) return text;
  return text.replace(/(?<=\))(?<!\(\d+\))[23](?![\w.(])|(?<=sin|cos|tan)-1(?= ?\()/g, '^($&)');
}

/** The 3 of "³√8". Other small characters are written out by then. */
const INDEX_OF_ROOT = new RegExp(`${RAISED.source}+`);

/** Single names and numbers in a bracket, as functions have them: "u(x)", "P(A₁,B)", "v(-1)". */
const ARGUMENTS = /\((?: ?-?(?:[\d.]+|\p{L}\d*(?:_\(?\w+\)?)?)(?=[ ,|)])[,|]?)+ ?\)/u;
/** What chooses from a list: "[1]", "[i+1]", "[L>2]", "[2...5]". In "1/n[a+b]" it is a factor. */
const PLACES = /\[[^-+()[\]]*(?:[-+] ?\d+ ?)?\]/;

/** What may be a function that is known by its argument only: "sen(x)", "tg^2(x)"; and "sen x", "tg^2x", "lg5". */
const CALLED = /[a-zA-Z]+(?=(\^\(?-?\d\)?)? ?\()/;
const APPLIED = /(?<!\p{L})[a-zA-Z]+?(?=(\^\(?-?\d\)? ?| )[\p{L}√]| ?\d|x(?!\p{L}))/u;
/** "sin x/(1+cos x)" */
const DIVISOR = new RegExp(`^\\([^()]*(${BARE_FUNCTIONS})`);
const INDEX = new RegExp(`_(\\d+|${WORD_IN_INDEX}|[a-zA-Z][a-zA-Z\\d]*|\\([a-zA-Z\\d]+\\))`);
/** What belongs to the denominator as well: "n!/k!(n-k)!", "Δs/Δt" and "dy/dx". */
const REST = new Map([
  ['!', /(\w+|\([^()]*\))!/],
  ['\\Delta', /\p{L}/u],
  ['d', /\p{L}/u],
]);

class PlainReader {
  isTooDeep = false;
  private _at = 0;
  private _level = 0;

  constructor(
    private readonly _text: string,
    private readonly _rules: Rules,
  ) {}

  /** Reads up to a closing bracket or, between bars, to the bar behind a value. */
  readRow(opener = ''): MathNode[] {
    const row: MathNode[] = [];
    this._enter();
    while (this._at < this._text.length) {
      const char = this._text[this._at];
      if (opener !== '' && ')]}'.includes(char)) break;
      if (opener === '|' && char === '|' && endsValue(row, row.length)) break;
      if (char === ' ') this._readBlank(row);
      else if (char === '/' && this._rules.slash === 'fraction') this._divide(row);
      else row.push(...this._readFactor(false));
      const comparison = comparisonOf(row[row.length - 2], row[row.length - 1]);
      if (comparison) row.splice(-2, 2, comparison);
    }
    this._level--;
    return row;
  }

  /** What nests too deeply is left to the reader of LaTeX. */
  private _enter(): void {
    if (++this._level <= DEEPEST) return;
    this.isTooDeep = true;
    this._at = this._text.length;
  }

  /** What a pattern finds here. */
  private _find(pattern: RegExp): string {
    const sticky = new RegExp(pattern, `${pattern.flags}y`);
    sticky.lastIndex = this._at;
    return sticky.exec(this._text)?.[0] ?? '';
  }

  private _take(pattern: RegExp): string {
    const found = this._find(pattern);
    this._at += found.length;
    return found;
  }

  /** A blank means something only between two words or numbers: "2 1/2". */
  private _readBlank(row: MathNode[]): void {
    if (this._find(/(?<=[\w)]) [\p{L}\p{N}]/u)) row.push(symbolNode('\\space'));
    this._at++;
  }

  private _divide(row: MathNode[]): void {
    const isInArgument = this._isInArgument();
    const isBehindFunction = opensArgument(row, operandStart(row, row.length, false));
    const from = operandStart(row, row.length, !isInArgument);
    // "sin 3x/3x" is no third of the sine.
    const isWhole = isBehindFunction && this._text[this._at - 1] !== ' ';
    this._pushFraction(row, from, isWhole);
  }

  /** The denominator is one factor, and in an argument all that follows without a blank: "sin πx/2L". */
  private _pushFraction(row: MathNode[], from: number, isArgument: boolean): void {
    this._at++;
    const num = withoutBrackets(row.splice(from));
    const den = isArgument ? this._readArgument() : this._readOperand(true);
    row.push({ k: 'frac', num, den: withoutBrackets(den) });
  }

  /**
   * Whether a slash behind "sin x" divides the angle, as in "sin x/2" and "sin πx/L". In "ln x / 2",
   * "ln x/ln 2" and "ln x/x" it divides the logarithm. For typed text `dividing.ts` decides that.
   */
  private _isInArgument(): boolean {
    const argument = this._text.slice(this._text.lastIndexOf(' ', this._at - 1) + 1, this._at);
    // With its index: "N" is another name than "N_0". It may have a factor, also in brackets: "sin 3x/(3x)".
    const behind = this._text.slice(this._at + 1);
    const [, divisor = ''] = /^(?:\((?=[\p{L}\d_ ]+\)))?\d*(\p{L}[\p{L}\d_]*)?/u.exec(behind)!;
    const isByItself = divisor !== '' && argument.includes(divisor);
    const isByFunction = nameLengthAt(divisor, 0, this._rules) > 0 || DIVISOR.test(behind);
    return argument !== '' && !isByItself && !isByFunction;
  }

  /** A denominator, an exponent or an argument: one factor with its sign. */
  private _readOperand(withArgument: boolean): MathNode[] {
    this._enter();
    const sign = this._take(/ ?[-+]? ?/).trim();
    const row: MathNode[] = symbolNodes(sign);
    const next = this._text[this._at] ?? ')';
    if ('-+'.includes(next)) row.push(...this._readOperand(withArgument));
    else if (!')]},;:=<>*/^!'.includes(next)) row.push(...this._readFactor(withArgument));
    this._level--;
    return row;
  }

  /**
   * One number, variable or bracket with its powers, or a sign. The argument of a function is the next
   * factor, unless it has to stay together with it: "1/sin(x)".
   */
  private _readFactor(withArgument: boolean): MathNode[] {
    const row = this._readBase();
    const [first] = row;
    const isName = first?.k === 'sym' ? first.name !== undefined : isFunctionWord(first);
    if (!isName) this._readMembers(row);
    for (let sign = this._take(/[\^'!]/); sign; sign = this._take(/[\^'!]/)) {
      if (sign === '^') {
        const isOfE = first?.k === 'sym' && first.c === 'e';
        const exponent = isOfE ? this._readExponentOfE() : this._readOperand(!isName);
        attach(row, 'sup', withoutBrackets(exponent));
        this._readIndex(row);
      } else row.push(symbolNode(sign));
    }
    const last = row[row.length - 1];
    const rest = last?.k === 'sym' && REST.get(last.c);
    if (withArgument && rest && this._find(rest)) return [...row, ...this._readFactor(true)];
    const isCall = first?.k === 'sym' && this._isCall(first.c);
    if (withArgument && (isName || isCall)) row.push(...this._readArgument());
    return row;
  }

  /** With all variables that follow: "e^-kt" is no multiple of t, but "e^xsin(x)" one of the sine. */
  private _readExponentOfE(): MathNode[] {
    const isAlone = this._find(/ ?\(/) !== '';
    const row = this._readOperand(true);
    const isFactor = () =>
      this._find(/(?!d\p{L}|[fgh]'*\(|\p{L}'*\(\p{L}\)|e\^|sqrt|cbrt)\p{L}/u) &&
      nameLengthAt(this._find(/[a-zA-Z]*/), 0, this._rules) === 0 &&
      !this._findCalled();
    while (!isAlone && isFactor()) row.push(...this._readFactor(true));
    return row;
  }

  /** A bracket, or all that follows without a blank: "1/ln(x)y", "1/ln 2πr h" and "e^sin x/2". */
  private _readArgument(): MathNode[] {
    const isAlone = this._find(/ ?[([{|]/) !== '';
    const isApart = this._text[this._at] === ' ';
    const row = this._readOperand(true);
    // The "dx" of an integral belongs to nothing before it.
    while (!isAlone && !this._find(/d\p{L}/u)) {
      if (this._find(/[\p{L}\p{N}(√]/u)) row.push(...this._readFactor(true));
      else if (isApart && this._find(/\//) && this._isInArgument())
        this._pushFraction(row, 0, true);
      else break;
    }
    return row;
  }

  /** The index and the properties of a list or a point: "L[1]", "L.total", "L.quantile(0.5)". */
  private _readMembers(row: MathNode[]): void {
    const [base] = row;
    const isValue =
      base?.k === 'fence' || (base?.k === 'sym' && symbolOf(base.c).kind === 'variable');
    while (isValue) {
      if (this._find(PLACES)) row.push(...this._readBase());
      else if (this._take(/\.(?=[a-zA-Z])/)) {
        row.push(symbolNode('.'), ...this._readWord());
        if (this._text[this._at] === '(') row.push(...this._readBase());
      } else return;
    }
  }

  /** Whether a letter before a bracket is a function. In "1/n(1+2)" and "e^x(2)" it is a factor. */
  private _isCall(letter: string): boolean {
    if (symbolOf(letter).kind !== 'variable' || /^([xyzrte]|\\theta)$/.test(letter)) return false;
    return this._find(/^[fg]$/.test(letter) ? /\(/ : ARGUMENTS) !== '';
  }

  private _readBase(): MathNode[] {
    if (/[a-zA-Z]/.test(this._text[this._at])) return this._readWord();
    // What the text begins with may belong to what stands before the cursor.
    if (this._at === 0) {
      const scripts: MathNode[] = [];
      this._readIndex(scripts);
      if (scripts.length > 0 || this._text[0] === '^') return scripts;
    }
    const fraction = this._take(/\d+⁄\d+/);
    if (fraction) return [fractionOf(fraction)!];
    const number = this._take(/\d+(\.(?!\.)\d*)?|\.\d+/);
    if (number) return [...symbolNodes(number), ...this._readPowerOfTen()];
    const index = ordinaryForm(this._take(INDEX_OF_ROOT));
    const sign = this._take(/[\s\S]/u);
    const word = wordOfSign(sign);
    const node = word ? this._readMeaning(word) : fractionOf(sign);
    if (node) return [index ? ({ ...node, index: symbolNodes(index) } as MathNode) : node];
    if ('([{|'.includes(sign)) return this._readBracket(sign);
    const row = this._readSign(sign);
    if (/\p{Script=Greek}/u.test(sign)) this._readIndex(row);
    return row;
  }

  /** "6.02e23" as programs write it. */
  private _readPowerOfTen(): MathNode[] {
    const exponent = this._take(/[eE][-+]?\d+/).replace(/[eE+]/g, '');
    if (!exponent) return [];
    const [sup, ten] = [exponent, '10'].map((text) => symbolNodes(text));
    return [symbolNode(this._rules.asterisk), ...ten, { k: 'scripts', sup }];
  }

  private _readWord(): MathNode[] {
    const derived = this._readDerivative();
    if (derived) return [derived];
    const start = this._at;
    const called = this._findCalled();
    if (called) {
      this._at += called.length;
      return functionNodes(called, this._rules);
    }
    const letters = this._take(/[a-zA-Z]+/);
    const name = letters.slice(0, nameLengthAt(letters, 0, this._rules));
    const word = this._rules.autoWords.find(
      (it) => letters.startsWith(it) && this._fits(it, letters),
    );
    const taken = name.length >= (word?.length ?? 1) ? name : (word ?? letters[0]);
    this._at = start + taken.length;
    const row: MathNode[] = [];
    if (taken === name) pushName(row, name);
    else row.push(taken === word ? this._readMeaning(word) : symbolNode(taken));
    if (row[0].k === 'sym') this._readIndex(row);
    return row;
  }

  /** The function that the next letters are only because they are called: "sen(x)". */
  private _findCalled(): string | undefined {
    const called = this._find(CALLED);
    const letters = called || this._find(APPLIED);
    const name = letters && this._rules.findFunction?.(letters);
    const isFunction = name?.length === letters.length && (called || standsBare(name, this._rules));
    return isFunction ? name : undefined;
  }

  /** Whether a word at the start of some letters means more than these, given what follows. */
  private _fits(word: string, letters: string): boolean {
    const meaning = findWord(word);
    if (meaning?.inText !== 'limits') return !!meaning && meaning.inText !== 'letters';
    return word === letters && /^ ?_/.test(this._text.slice(this._at));
  }

  /** "a_1x" is a times x, "x_max" one name, and "x12" has an index as well. */
  private _readIndex(row: MathNode[]): void {
    const last = row[row.length - 1];
    const isVariable = last?.k === 'sym' && !last.name && symbolOf(last.c).kind === 'variable';
    const index =
      this._take(INDEX) ||
      (isVariable ? this._take(/\d+/) : '') ||
      (followsLog(row, row.length) ? this._take(/\d+(?= ?\(| [\p{L}\d])/u) : '');
    if (index) attach(row, 'sub', symbolNodes(index.replace(/[_()]/g, '')));
    else if (this._take(/_(?=\()/)) attach(row, 'sub', withoutBrackets(this._readBase()));
  }

  /** "d/dx" stands for what it does, unless "dx" only begins a name. */
  private _readDerivative(): MathNode | undefined {
    const start = this._at;
    if (this._take(/(?<![a-zA-Z])d ?\/ ?d(?=[a-zA-Zα-ω])/)) {
      const letters = `d${/^[a-zA-Z]*/.exec(this._text.slice(this._at))![0]}`;
      const [variable, index] = nameLengthAt(letters, 0, this._rules) ? [] : this._readBase();
      if (variable?.k === 'sym') {
        const d = symbolNode('d');
        return { k: 'frac', num: [d], den: [d, variable, ...(index ? [index] : [])] };
      }
    }
    this._at = start;
    return undefined;
  }

  /** What a word means, with what the text gives it. */
  private _readMeaning(word: string): MathNode {
    const { make, inText } = findWord(word)!;
    if (inText === 'argument') return make(this._readRadicand());
    const node = make([]);
    if (inText === 'limits') return { ...node, ...this._readLimits() } as MathNode;
    if (word === 'percent') this._take(/ ?(of\b|[*×·⋅]) ?/);
    return node;
  }

  /** A power behind the bracket of a root belongs to the root. */
  private _readRadicand(): Row {
    this._take(/ /);
    const bracket = this._take(/[({|]/);
    if (bracket === '{') {
      const body = this.readRow(bracket);
      this._at++;
      return body;
    }
    return withoutBrackets(bracket ? this._readBracket(bracket) : this._readOperand(true));
  }

  private _readLimits() {
    const lower = this._take(/ ?_/) ? this._readLimit(/[^ ^]*( = [^ ^]*)?/) : [];
    // "2pi" is one angle.
    const upper = this._take(/ ?\^/) ? this._readLimit(/-?\d+(pi|π)/) : [];
    return { lower, upper };
  }

  /** A bracket, the text that a pattern finds, or one factor; with what divides it. */
  private _readLimit(pattern: RegExp): Row {
    const isBracket = this._text[this._at] === '(';
    const limit = isBracket ? '' : this._take(pattern);
    const row = limit
      ? new PlainReader(limit, this._rules).readRow()
      : isBracket
        ? this._readBase()
        : this._readOperand(false);
    if (this._find(/\//) && this._rules.slash === 'fraction') this._pushFraction(row, 0, false);
    return withoutBrackets(row);
  }

  /** Brackets of two kinds, as those of an interval, stand for themselves. */
  private _readBracket(sign: string): MathNode[] {
    const open = sign === '{' ? '\\{' : sign;
    const body = this.readRow(sign);
    const partner = PARTNERS.get(open)!;
    const next = this._text[this._at];
    if (next === undefined || partner.endsWith(next)) {
      this._at++;
      return [{ k: 'fence', open, close: partner, body }];
    }
    return [symbolNode(open), ...body];
  }

  private _readSign(sign: string): MathNode[] {
    // Without anything to stand on.
    if (sign === '^' || sign === '_') return [];
    if (sign === '*') return [symbolNode(this._rules.asterisk)];
    if (sign === '/') return [symbolNode('\\div')];
    if (sign === '}') return [symbolNode('\\}')];
    const meaning = meaningOfTyped(sign);
    return meaning[0] === '\\'
      ? [symbolNode(meaning)]
      : Array.from(meaning, (it) => symbolNode(it));
  }
}

/** Puts an exponent or index behind a base, together with the other one that it may have. */
function attach(row: MathNode[], block: 'sup' | 'sub', content: Row): void {
  const last = row[row.length - 1];
  if (last?.k === 'scripts' && !last[block]) row[row.length - 1] = { ...last, [block]: content };
  else row.push({ k: 'scripts', [block]: content });
}
