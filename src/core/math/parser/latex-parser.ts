/**
 * Reads LaTeX text into a tree of groups, scripts, fractions, radicals and delimited pairs.
 * One pass with one token of look-ahead. Malformed text throws a plain text that tells the user
 * what is wrong.
 */

import { commandTable } from './expression-token-tables';
import { joinSpans, Span } from './input-span';
import {
  advance,
  eat,
  isAt,
  isDone,
  type LatexLexerState,
  type LatexToken,
  type LatexTokenType,
  lex,
  peek,
  spanStates,
} from './latex-lexer';
import {
  type Atom,
  Frac,
  Group,
  isSpacing,
  type Leaf,
  LeftRight,
  OperatorName,
  Sqrt,
  SupSub,
} from './latex-node';

/** Where the parser reads: `state` is replaced as tokens are consumed. */
interface Reader {
  state: LatexLexerState;
}

/** The top group of a text. */
export function parse(latex: string): Group {
  const reader = { state: lex(latex) };
  const group = parseSequence(reader);
  if (!isDone(reader.state)) throw `Parse error: unexpected ${peek(reader.state).val}.`;
  return group;
}

function consume(reader: Reader): LatexToken {
  const token = peek(reader.state);
  reader.state = advance(reader.state);
  return token;
}

function parseSequence(reader: Reader, inBrackets = false): Group {
  const start = reader.state;
  const args: Atom[] = [];
  readAtoms(reader, inBrackets, args);
  return Group(spanStates(start, reader.state), args);
}

/** Braces in a sequence only group: their atoms go straight into the list of the sequence. */
function readAtoms(reader: Reader, inBrackets: boolean, atoms: Atom[]): void {
  /** Where bars stand that nothing has closed yet. */
  const bars: number[] = [];
  for (;;) {
    const token = peek(reader.state);
    if (bars.length > 0 && closesBar(token, atoms)) {
      consume(reader);
      enclose(atoms, bars.pop()!, token);
      continue;
    }
    if (isBar(token) || token.val === '\\lvert') bars.push(atoms.length);
    switch (token.type) {
      case '}':
      case 'Right':
      case 'End':
        return;
      case ']':
        if (inBrackets) return;
        atoms.push(parseAtom(reader));
        break;
      case '{':
        consume(reader);
        readAtoms(reader, false, atoms);
        reader.state = eat(reader.state, '}');
        break;
      default:
        atoms.push(parseAtom(reader));
    }
  }
}

/** A bar that may open or close. */
function isBar({ val }: LatexToken): boolean {
  return val === '|' || val === '\\vert';
}

function closesBar(token: LatexToken, atoms: readonly Atom[]): boolean {
  return token.val === '\\rvert' || (isBar(token) && endsValue(atoms));
}

function endsValue(atoms: readonly Atom[]): boolean {
  let index = atoms.length - 1;
  while (index > 0 && isSpacing(atoms[index])) index--;
  const last = atoms[index];
  switch (last.type) {
    case 'Symbol':
      return last.val === ')' || last.val === ']' || last.val === '!';
    case 'EscapedSymbol':
      return last.val !== '\\{';
    case 'Cmd':
      // All others are operators, or functions that wait for their argument.
      return !commandTable.has(last.val);
    default:
      return true;
  }
}

/** Makes one atom of a plain bar, what follows it, and the bar that closes it. */
function enclose(atoms: Atom[], at: number, right: LatexToken): void {
  const [opener, ...content] = atoms.splice(at);
  const left = opener as Leaf;
  const inside = Span(left.span.input, left.span.end, right.span.start);
  atoms.push(LeftRight(joinSpans(left.span, right.span), left, right, Group(inside, content)));
}

function parseAtom(reader: Reader): Atom {
  const token = peek(reader.state);
  switch (token.type) {
    case 'Cmd':
    case 'EscapedSymbol':
    case 'Letter':
    case 'Digit':
    case 'Symbol':
      return consume(reader) as Leaf;
    case '[':
    case ']':
      consume(reader);
      return { type: 'Symbol', span: token.span, val: token.val };
    case '^':
    case '_':
    case 'Primes':
    case 'Primes^':
      return parseScripts(reader);
    case 'Left':
      return parseLeftRight(reader);
    case 'Frac':
      return parseFrac(reader);
    case 'Sqrt':
      return parseSqrt(reader);
    case 'OperatorName':
      return parseOperatorName(reader);
    case 'End':
      throw 'Parse Error: unexpected end.';
    default:
      throw `Parse Error: unexpected ${token.val}.`;
  }
}

function parseScripts(reader: Reader): SupSub {
  const start = reader.state;
  let sup: Group | undefined;
  let sub: Group | undefined;
  let nprimes = 0;
  for (;;) {
    const token = peek(reader.state);
    switch (token.type) {
      case '^':
        consume(reader);
        if (sup) throw 'Parse Error: double superscript.';
        sup = parseArgument(reader, token);
        break;
      case '_':
        consume(reader);
        if (sub) throw 'Parse Error: double subscript.';
        sub = parseArgument(reader, token);
        break;
      case 'Primes':
        consume(reader);
        if (nprimes > 0) throw 'Parse Error: double primes.';
        nprimes = token.val.length;
        break;
      case 'Primes^':
        consume(reader);
        if (nprimes > 0) throw 'Parse Error: double primes.';
        if (sup) throw 'Parse Error: double superscript';
        nprimes = token.val.length - 1;
        sup = parseArgument(reader, token);
        break;
      default:
        return SupSub(spanStates(start, reader.state), sup, sub, nprimes);
    }
  }
}

function parseLeftRight(reader: Reader): LeftRight {
  const start = reader.state;
  consume(reader);
  const left = consume(reader);
  const arg = parseSequence(reader);
  reader.state = eat(reader.state, 'Right');
  const right = consume(reader);
  return LeftRight(spanStates(start, reader.state), left, right, arg);
}

function parseFrac(reader: Reader): Frac {
  const start = reader.state;
  const owner = consume(reader);
  const num = parseArgument(reader, owner);
  const den = parseArgument(reader, owner);
  return Frac(spanStates(start, reader.state), num, den);
}

function parseSqrt(reader: Reader): Sqrt {
  const start = reader.state;
  const owner = consume(reader);
  let index: Group | undefined;
  if (isAt(reader.state, '[')) {
    consume(reader);
    index = parseSequence(reader, true);
    reader.state = eat(reader.state, ']');
  }
  const arg = parseArgument(reader, owner);
  return Sqrt(spanStates(start, reader.state), index, arg);
}

/** A single upright letter means the same as any other: "\mathrm{d}x". */
function parseOperatorName(reader: Reader): OperatorName | Leaf {
  const start = reader.state;
  const owner = consume(reader);
  const arg = parseArgument(reader, owner);
  const span = spanStates(start, reader.state);
  const [first] = arg.args;
  if (arg.args.length === 1 && first.type === 'Letter') return { ...first, span };
  return OperatorName(span, arg);
}

/** One item after `owner`: a group in braces, or a single atom without them. */
function parseArgument(reader: Reader, owner: LatexToken): Group {
  const { type, val } = peek(reader.state);
  const greed = greediness(type);
  if (greed > 0 && greed <= greediness(owner.type)) {
    throw `Parse Error: can't use ${val} as argument of ${owner.val}. Use {}.`;
  }
  if (type === '{') {
    consume(reader);
    const group = parseSequence(reader);
    reader.state = eat(reader.state, '}');
    return group;
  }
  const atom = parseAtom(reader);
  return Group(atom.span, [atom]);
}

/** A token takes only less greedy ones as its argument without braces. */
function greediness(type: LatexTokenType): number {
  switch (type) {
    case 'Frac':
      return 2;
    case '^':
    case '_':
    case 'Primes^':
    case 'Left':
    case 'Sqrt':
    case 'OperatorName':
      return 1;
    default:
      return 0;
  }
}
