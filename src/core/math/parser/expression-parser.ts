/**
 * Reads a LaTeX tree as an expression: precedence climbing over the tokens of the expression lexer,
 * in one pass with one token of look-ahead. It decides what belongs together, never what a name
 * refers to. The first error ends the parse and is returned as an `Err` in place of a tree.
 *
 * Every rule returns a tree and leaves the reader after what it consumed. A rule that begins an
 * operand makes nodes that span from its first token, one that continues an operand makes nodes that
 * span from that operand's start.
 */
import { fractionsUnavailable } from '#core/math/errormsg';
import {
  advance,
  didAdvance,
  type ExpressionLexerState,
  type ExpressionToken,
  emptySpanAtState,
  isAt,
  isDone,
  joinState,
  lex,
  peek,
  spanStates,
} from './expression-lexer';
import type { TokenType } from './expression-token-tables';
import { joinSpans, type Span } from './input-span';
import type { Group, SupSub } from './latex-node';
import { initial, l, la, precSpec, r, ra } from './precspec';
import * as Node from './surface-node';
import { Err, isIdentifier, type SurfaceNode } from './surface-node';
import * as Kind from './surface-node-error';
import type { SurfaceError } from './surface-node-error';

export interface ParserOptions {
  /** A comma list may end with a comma before its closing bracket. */
  trailingComma: boolean;
  /** Fractions and mixed numbers throw the error that the calculator has none. */
  disallowFrac?: boolean;
}

type Tree = SurfaceNode | Err;

/** Where the parser reads: `state` is replaced as tokens are consumed. */
interface Reader {
  state: ExpressionLexerState;
}

const { leftPrec, rightPrec, initialPrec } = precSpec([
  [
    initial('('),
    la(')'),
    initial('\\{'),
    la('\\}'),
    r('['),
    la(']'),
    initial('(|'),
    la('|)'),
    la('Differential'),
    la('End'),
  ],
  [ra('...')],
  [la(',')],
  [ra(':')],
  [la('='), la('>'), la('<'), la('>='), la('<='), la('~')],
  [la('+'), la('-')],
  [
    la('*'),
    la('/'),
    la('Decimal'),
    la('MixedNumber'),
    la('Letter'),
    la('Cmd'),
    la('%'),
    r('('),
    la('\\{'),
    la('(|'),
    la('Frac'),
    la('Sqrt'),
    la('Trig'),
    la('Ln'),
    la('Log'),
    ra('Int'),
    ra('Sum'),
    ra('Prod'),
  ],
  [initial('+'), initial('-')],
  [la('!')],
  [la('SupSub')],
  [l('['), la('.')],
  [l('(')],
  [la('Err')],
]);

/** What follows a function without parentheses, a derivative's sign: products, but no sums. */
const factorPrec = leftPrec('*') - 1;

export function parse(group: Group, options: Partial<ParserOptions> = {}): Tree {
  const tree = parseGroup(group, { trailingComma: false, ...options });
  return isErr(tree, 'EmptyGroup') ? Err(tree.span, Kind.EmptyInput()) : tree;
}

/** A whole group as one expression. */
function parseGroup(group: Group, opts: ParserOptions): Tree {
  const reader = { state: lex(group, opts) };
  if (isDone(reader.state)) {
    return Err(spanStates(reader.state, reader.state), Kind.EmptyGroup());
  }
  const tree = parseExpr(reader, 0);
  return tree.type === 'Err' || isAt(reader.state, 'End') ? tree : parseStrayCloser(reader);
}

/** An operand and all that binds to it more strongly than `min`. */
function parseExpr(reader: Reader, min: number): Tree {
  let before = reader.state;
  let tree = parseInitial(reader);
  if (tree.type !== 'Err' && !didAdvance(before, reader.state)) {
    throw new Error('Programming Error: parseInitial did not advance state.');
  }
  while (tree.type !== 'Err' && !isDone(reader.state)) {
    const { type } = peek(reader.state);
    const power = type === '(' && !isCallee(tree) ? rightPrec(type) : leftPrec(type);
    if (power <= min) break;
    before = reader.state;
    tree = parseSuccessor(reader, tree);
    if (tree.type !== 'Err' && !didAdvance(before, reader.state)) {
      throw new Error('Programming Error: parseSuccessor did not advance state.');
    }
  }
  return tree;
}

/** An operand that another construct needs: when nothing is there, that construct's error says so. */
function parseOperand(reader: Reader, min: number, missing: SurfaceError, from: Span): Tree {
  const operand = parseExpr(reader, min);
  return isMissingOperand(operand) ? Err(joinState(from, reader.state), missing) : operand;
}

function parseInitial(reader: Reader): Tree {
  const start = reader.state;
  const token = peek(start);
  switch (token.type) {
    case 'Letter':
      consume(reader);
      return Node.Letter(token.span, token.val);
    case 'Cmd':
      consume(reader);
      return Node.Cmd(token.span, token.val);
    case 'Decimal':
    case 'MixedNumber':
      return parseNumber(reader, token);
    case '+':
    case '-':
      return parseSign(reader, token.type, token.val);
    case '(':
      return parseParen(reader);
    case '[':
      consume(reader);
      if (consumeIf(reader, ']')) return Node.List(spanStates(start, reader.state), []);
      return parseBrackets(reader, start, '[', ']', (span, content) => Node.List(span, [content]));
    case '\\{':
      consume(reader);
      if (consumeIf(reader, '\\}')) return Node.EmptyPiecewise(spanStates(start, reader.state));
      return parseBrackets(reader, start, '\\{', '\\}', (span, content) =>
        Node.Piecewise(span, [content]),
      );
    case '(|':
      consume(reader);
      if (consumeIf(reader, '|)')) return Err(spanStates(start, reader.state), Kind.EmptyPipe());
      return parseBrackets(reader, start, '(|', '|)', (span, content) =>
        Node.Pipes(span, [content]),
      );
    case 'Frac':
      return parseFrac(reader, token.num, token.den);
    case 'Sqrt':
      return parseSqrt(reader, token.optArg, token.arg);
    case 'Trig':
    case 'Ln':
      return parseFunction(reader, token.val);
    case 'Log':
      return parseLog(reader, token.val);
    case 'Int':
      return parseIntegral(reader);
    case 'Sum':
    case 'Prod':
      return parseSum(reader, token.type);
    case 'SupSub':
      consume(reader);
      return Err(token.span, Kind.UnaryOperatorMissingLeft(firstScript(token)));
    case '!':
      consume(reader);
      return Err(token.span, Kind.UnaryOperatorMissingLeft('!'));
    case ')':
    case ']':
    case '\\}':
    case '|)':
    case 'Differential':
      return parseStrayCloser(reader);
    case 'Err':
      consume(reader);
      return Err(token.span, Kind.UnrecognizedSymbol(token.val));
    case 'End':
      return Err(spanStates(start, start), Kind.UnexpectedEnd());
    default:
      consume(reader);
      return Err(token.span, Kind.BinaryOperatorMissingLeft(token.val));
  }
}
