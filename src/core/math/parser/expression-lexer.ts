/**
 * Presents a LaTeX group as one flat stream of expression tokens: digits are joined to numbers,
 * commands are classified, and a pair of "\left" and "\right" is walked through as if its
 * delimiters were ordinary tokens. What no table knows becomes a token of the kind `Err`: the
 * parser decides what to say about it. A reading position is an immutable record.
 */
import type { ParserOptions } from './expression-parser';
import {
  commandTable,
  escapedSymbolTable,
  leftTable,
  type PlainTokenType,
  rightTable,
  symbolTable,
  type TokenType,
} from './expression-token-tables';
import { emptySpanAt, joinSpans, Span, slice } from './input-span';
import {
  type Atom,
  type Frac,
  type Group,
  isSpacing,
  type LeftRight,
  type OperatorName,
  type Sqrt,
  type SupSub,
} from './latex-node';
import { signs } from './signs';
import { MixedNumber } from './surface-node';

export { Span };

export interface PlainToken {
  type: PlainTokenType;
  span: Span;
  val: string;
}

export type ExpressionToken = PlainToken | Frac | Sqrt | SupSub | MixedNumber;

/** While an integral is read, "d" and a name are its differential. Integrals nest. */
export interface IntegralMode {
  type: 'integral';
  parent: IntegralMode | undefined;
}

export interface ExpressionLexerState {
  readonly opts: ParserOptions;
  readonly input: Group;
  /** The token consumed last. */
  readonly prevSpan: Span;
  /** The first and the last atom of the current token. */
  readonly startIndex: number;
  readonly endIndex: number;
  readonly token: ExpressionToken;
  readonly mode: IntegralMode | undefined;
  /** The state whose token opened the delimited group being read. */
  readonly parent: ExpressionLexerState | undefined;
}

/** A token and the index of its last atom. */
interface Reading {
  token: ExpressionToken;
  endIndex: number;
}

export function lex(group: Group, opts: ParserOptions): ExpressionLexerState {
  const { input, start } = group.span;
  return lexAt(opts, group, 0, emptySpanAt(input, start), undefined, undefined);
}

/** The state whose token starts at or after `index`. */
export function lexAt(
  opts: ParserOptions,
  group: Group,
  index: number,
  prevSpan: Span,
  mode: IntegralMode | undefined,
  parent: ExpressionLexerState | undefined,
): ExpressionLexerState {
  if (parent && index > group.args.length) {
    const next = parent.endIndex + 1;
    return lexAt(parent.opts, parent.input, next, prevSpan, parent.mode, parent.parent);
  }
  const startIndex = skipSpacing(group.args, index);
  let { token, endIndex } = readToken(group, startIndex, prevSpan, mode);
  let nextMode = mode;
  if (token.type === 'End' && parent) token = closingToken(parent);
  else if (token.type === 'Int') nextMode = beginIntegral(mode);
  else if (token.type === 'Differential') nextMode = endIntegral(mode);
  return { opts, input: group, prevSpan, startIndex, endIndex, token, mode: nextMode, parent };
}

export function peek(state: ExpressionLexerState): ExpressionToken {
  return state.token;
}

export function isAt(state: ExpressionLexerState, kind: TokenType): boolean {
  return state.token.type === kind;
}

export function advance(state: ExpressionLexerState): ExpressionLexerState {
  const { opts, input, startIndex, endIndex, token, mode, parent } = state;
  const atom = input.args[startIndex];
  if (atom?.type === 'LeftRight') return lexAt(opts, atom.arg, 0, token.span, mode, state);
  return lexAt(opts, input, endIndex + 1, token.span, mode, parent);
}

/** Whether the group being read has ended; that of a delimited pair ends at its closer. */
export function isDone(state: ExpressionLexerState): boolean {
  return state.startIndex >= state.input.args.length;
}

export function didAdvance(before: ExpressionLexerState, after: ExpressionLexerState): boolean {
  return after.token.span.start > before.token.span.start;
}

/** From the first token read at `from` to the last one consumed before `to`. */
export function spanStates(from: ExpressionLexerState, to: ExpressionLexerState): Span {
  return joinSpans(from.token.span, to.prevSpan);
}

/** From the start of a node already built to the last token consumed before `to`. */
export function joinState(span: Span, to: ExpressionLexerState): Span {
  return joinSpans(span, to.prevSpan);
}

export function emptySpanAtState(state: ExpressionLexerState): Span {
  const { input, start } = state.token.span;
  return emptySpanAt(input, start);
}

export function beginIntegral(mode: IntegralMode | undefined): IntegralMode {
  return { type: 'integral', parent: mode };
}

export function endIntegral(mode: IntegralMode | undefined): IntegralMode | undefined {
  if (mode?.type !== 'integral') {
    throw new Error('Programming Error: expected lexer to be in integral mode.');
  }
  return mode.parent;
}

/** The closing delimiter of the pair that `opener` stands at. */
function closingToken({ input, startIndex }: ExpressionLexerState): PlainToken {
  const { span, val } = (input.args[startIndex] as LeftRight).right;
  return { type: rightTable.get(val) ?? 'Err', span, val };
}

function readToken(
  group: Group,
  index: number,
  prevSpan: Span,
  mode: IntegralMode | undefined,
): Reading {
  const atom = group.args[index];
  if (!atom) {
    const { input, end } = group.span;
    return { token: { type: 'End', span: emptySpanAt(input, end), val: '' }, endIndex: index };
  }
  switch (atom.type) {
    case 'Digit':
      return readNumber(group.args, index);
    case 'Letter':
      if (mode && isDifferential(group.args, index, prevSpan))
        return readDifferential(group.args, index);
      return { token: atom as PlainToken, endIndex: index };
    case 'Symbol':
      if (atom.val === '.') return readDot(group.args, index);
      return { token: classify(atom, symbolTable, 'Err'), endIndex: index };
    case 'Cmd':
      return { token: classify(atom, commandTable, 'Cmd'), endIndex: index };
    case 'EscapedSymbol':
      return { token: classify(atom, escapedSymbolTable, 'Err'), endIndex: index };
    case 'OperatorName':
      return { token: operatorNameToken(atom), endIndex: index };
    case 'LeftRight':
      return { token: openingToken(atom), endIndex: index };
    default:
      return { token: atom, endIndex: index };
  }
}

function classify(
  { span, val }: { span: Span; val: string },
  table: ReadonlyMap<string, PlainTokenType>,
  otherwise: PlainTokenType,
): PlainToken {
  return { type: table.get(val) ?? otherwise, span, val };
}

function openingToken({ span, left }: LeftRight): PlainToken {
  const toDelimiter = joinSpans(span, left.span);
  return { type: leftTable.get(left.val) ?? 'Err', span: toDelimiter, val: left.val };
}

/** A name of letters is the same as the command of that name, unless that is a sign: "in" is not ∈. */
function operatorNameToken({ span, arg }: OperatorName): PlainToken {
  let name = '\\';
  for (const atom of arg.args) {
    if (atom.type !== 'Letter') return { type: 'Err', span, val: slice(arg.span) };
    name += atom.val;
  }
  const type = signs.has(name) ? undefined : commandTable.get(name);
  return { type: type ?? 'Cmd', span, val: name };
}

/** "..." is an ellipsis, a point before a digit begins a number, and any other is an operator. */
function readDot(atoms: Atom[], index: number): Reading {
  if (isDot(atoms[index + 1]) && isDot(atoms[index + 2])) {
    const span = joinSpans(atoms[index].span, atoms[index + 2].span);
    return { token: { type: '...', span, val: '...' }, endIndex: index + 2 };
  }
  if (atoms[skipSpacing(atoms, index + 1)]?.type === 'Digit') return readNumber(atoms, index);
  return { token: { type: '.', span: atoms[index].span, val: '.' }, endIndex: index };
}

/**
 * Digits with at most one point, or digits directly before a fraction of digits. Blanks between digits
 * only part groups of three: 7 1 are two numbers, and so are those of "1. 2+3", an exercise with its number.
 */
function readNumber(atoms: Atom[], index: number): Reading {
  let val = '';
  let hasDot = false;
  let endIndex = index;
  let next = index;
  /** Since the last blank or the point. */
  let digits = 0;
  for (;;) {
    const atom = atoms[next];
    if (isDot(atom) && !hasDot && !isDot(atoms[next + 1])) {
      hasDot = true;
      digits = 0;
      val += '.';
    } else if (atom?.type === 'Digit') {
      if (val !== '.' && next > endIndex + 1) {
        const more = countDigits(atoms, next);
        const isGroup = hasDot ? digits === 3 && more <= 3 : digits <= 3 && more === 3;
        if (!isGroup) break;
        digits = 0;
      }
      digits++;
      val += atom.val;
    } else {
      break;
    }
    endIndex = next;
    next = skipSpacing(atoms, next + 1);
  }
  const span = atoms[index].span;
  const fraction = atoms[next];
  if (!hasDot && fraction?.type === 'Frac') {
    const num = digitsOf(fraction.num);
    const den = digitsOf(fraction.den);
    if (num !== undefined && den !== undefined) {
      const token = MixedNumber(joinSpans(span, fraction.span), val, num, den);
      return { token, endIndex: next };
    }
  }
  return {
    token: { type: 'Decimal', span: joinSpans(span, atoms[endIndex].span), val },
    endIndex,
  };
}

function countDigits(atoms: Atom[], index: number): number {
  let end = index;
  while (atoms[end]?.type === 'Digit') end++;
  return end - index;
}

/** The digits of a group that holds nothing else but spacing. */
function digitsOf(group: Group): string | undefined {
  let digits = '';
  for (const atom of group.args) {
    if (atom.type === 'Digit') digits += atom.val;
    else if (!isSpacing(atom)) return undefined;
  }
  return digits;
}

/**
 * Whether "d" at the index begins a differential: a name must follow. A further "d" is such
 * a name unless it begins a differential itself, so that every second letter of a run of them does.
 * The run is not walked again after a differential inside it, or nested integrals before a long run
 * would take quadratic time.
 */
function isDifferential(atoms: Atom[], index: number, prevSpan: Span): boolean {
  if (!isLetterD(atoms[index])) return false;
  if (
    isLetterD(atoms[index - 1]) &&
    isLetterD(atoms[index - 2]) &&
    atoms[index - 2].span.start === prevSpan.start
  ) {
    return true;
  }
  let end = index + 1;
  while (isLetterD(atoms[end])) end++;
  const isOdd = (end - index) % 2 === 1;
  const next = atoms[skipBlanks(atoms, end)];
  // In "d dx" the first is a factor.
  return isOdd === (differentialName(next) !== undefined && !isLetterD(next));
}

function readDifferential(atoms: Atom[], index: number): Reading {
  const endIndex = skipBlanks(atoms, index + 1);
  const span = joinSpans(atoms[index].span, atoms[endIndex].span);
  const val = differentialName(atoms[endIndex])!;
  return { token: { type: 'Differential', span, val }, endIndex };
}

/** Past what the space bar writes: people type "d x". */
function skipBlanks(atoms: Atom[], index: number): number {
  let next = index;
  while (atoms[next]?.type === 'Cmd' && isSpacing(atoms[next])) next++;
  return next;
}

function differentialName(atom: Atom | undefined): string | undefined {
  if (atom?.type === 'Letter') return atom.val;
  if (atom?.type === 'Cmd') return commandTable.has(atom.val) ? undefined : atom.val;
  if (atom?.type !== 'OperatorName') return undefined;
  const { type, val } = operatorNameToken(atom);
  return type === 'Cmd' ? val : undefined;
}

function isLetterD(atom: Atom | undefined): boolean {
  return atom?.type === 'Letter' && atom.val === 'd';
}

function isDot(atom: Atom | undefined): boolean {
  return atom?.type === 'Symbol' && atom.val === '.';
}

function skipSpacing(atoms: Atom[], index: number): number {
  let next = index;
  while (next < atoms.length && isSpacing(atoms[next])) next++;
  return next;
}
