/**
 * Cuts LaTeX text into tokens, one at a time. A reading position is an immutable record, so that a
 * parser can keep earlier ones to tell which stretch of the text a node was read from.
 */
import {
  isBackslash,
  isDigit,
  isFirstHalf,
  isLetter,
  isSingleQuote,
  isWhitespace,
} from './char-codes';
import { emptySpanAt, joinSpans, Span } from './input-span';

/**
 * Commands whose token kind steers the LaTeX parser. The three fraction spellings share one kind
 * and so are parsed alike, as are the three name commands. A word missing here becomes a plain
 * `Cmd`.
 */
const ownKindCommands = new Map<string, LatexTokenType>([
  ['\\left', 'Left'],
  ['\\right', 'Right'],
  ['\\sqrt', 'Sqrt'],
  ['\\frac', 'Frac'],
  ['\\dfrac', 'Frac'],
  ['\\tfrac', 'Frac'],
  ['\\operatorname', 'OperatorName'],
  ['\\mathrm', 'OperatorName'],
  ['\\text', 'OperatorName'],
]);

export type LatexTokenType =
  | 'Digit'
  | 'Letter'
  | 'Cmd'
  | 'Left'
  | 'Right'
  | 'Sqrt'
  | 'Frac'
  | 'OperatorName'
  | 'EscapedSymbol'
  | 'Primes'
  | 'Primes^'
  | '['
  | ']'
  | '{'
  | '}'
  | '^'
  | '_'
  | 'Symbol'
  | 'End';

export interface LatexToken {
  type: LatexTokenType;
  span: Span;
  /** The token's text. */
  val: string;
}

export interface LatexLexerState {
  readonly input: string;
  /** The token consumed last. */
  readonly prevSpan: Span;
  /** Where the current token starts, after white space. */
  readonly pos: number;
  /**
   * Read together with the position, so peeking any number of times neither scans again nor moves
   * the reader.
   */
  readonly token: LatexToken;
}

export function LatexToken(type: LatexTokenType, span: Span, val: string): LatexToken {
  return { type, span, val };
}

export function lex(text: string): LatexLexerState {
  return readAt(text, 0, emptySpanAt(text, 0));
}

export function peek(state: LatexLexerState): LatexToken {
  return state.token;
}

/**
 * At the end of the text this yields another `End` token, since that token is empty and reading
 * resumes where it stands.
 */
export function advance(state: LatexLexerState): LatexLexerState {
  const { span } = state.token;
  return readAt(state.input, span.end, span);
}

/**
 * Throws a plain string, not an `Error`, and names the expected kind as spelled in
 * `LatexTokenType`, as in "expected Right."
 */
export function eat(state: LatexLexerState, kind: LatexTokenType): LatexLexerState {
  if (!isAt(state, kind)) throw `Parse Error: expected ${kind}.`;
  return advance(state);
}

export function isAt(state: LatexLexerState, kind: LatexTokenType): boolean {
  return state.token.type === kind;
}

/**
 * White space is already skipped in `pos`, so trailing blanks do not count as unread text.
 */
export function isDone(state: LatexLexerState): boolean {
  return state.pos >= state.input.length;
}

/** From the first token read at `from` to the last one consumed before `to`. */
export function spanStates(from: LatexLexerState, to: LatexLexerState): Span {
  // When nothing was consumed in between, the end lies before the start: in "{ }" the inner
  // sequence gets start 2 and end 1, which `slice` reads as empty text.
  return joinSpans(from.token.span, to.prevSpan);
}

function readAt(input: string, start: number, prevSpan: Span): LatexLexerState {
  let pos = start;
  while (isWhitespace(input.charCodeAt(pos))) pos++;
  return { input, prevSpan, pos, token: tokenAt(input, pos) };
}

function tokenAt(input: string, pos: number): LatexToken {
  if (pos >= input.length) return LatexToken('End', emptySpanAt(input, pos), '');
  const code = input.charCodeAt(pos);
  if (isBackslash(code)) return commandToken(input, pos);
  if (isSingleQuote(code)) return primesToken(input, pos);
  // Both code units go into one token, so a message that quotes the symbol does not cut it in
  // half.
  if (isFirstHalf(code)) {
    return LatexToken('Symbol', Span(input, pos, pos + 2), input.slice(pos, pos + 2));
  }
  const character = input[pos];
  return LatexToken(characterType(code, character), Span(input, pos, pos + 1), character);
}

function characterType(code: number, character: string): LatexTokenType {
  if (isLetter(code)) return 'Letter';
  // Digits come one by one, which is why "x^23" raises only the 2 and leaves the 3 as the next
  // atom.
  if (isDigit(code)) return 'Digit';
  switch (character) {
    case '[':
    case ']':
    case '{':
    case '}':
    case '^':
    case '_':
      return character;
    default:
      return 'Symbol';
  }
}

function commandToken(input: string, pos: number): LatexToken {
  let end = pos + 1;
  while (isLetter(input.charCodeAt(end))) end++;
  const isWord = end > pos + 1;
  // Without a letter after it, the backslash takes exactly one more character, even a space. For a
  // lone backslash at the end of the text, `end` passes the length by one: `slice` clamps the
  // text, and the `>=` tests on the position still find the end.
  if (!isWord) end++;
  const text = input.slice(pos, end);
  const type = isWord ? (ownKindCommands.get(text) ?? 'Cmd') : 'EscapedSymbol';
  return LatexToken(type, Span(input, pos, end), text);
}

function primesToken(input: string, pos: number): LatexToken {
  let end = pos + 1;
  while (isSingleQuote(input.charCodeAt(end))) end++;
  // A caret directly after the primes joins their token, so "''^" has length 3 and the parser
  // subtracts one to count two primes. With a space between, primes and caret are separate tokens.
  const hasCaret = input[end] === '^';
  if (hasCaret) end++;
  return LatexToken(hasCaret ? 'Primes^' : 'Primes', Span(input, pos, end), input.slice(pos, end));
}
