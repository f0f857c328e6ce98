/*
 * Reads whatever stands between a pair of delimiters: parentheses, lists, piecewise braces, bars
 * and indexes. Each rule consumes the opener the caller has already seen, deals with an empty pair
 * in its own way, and otherwise has `parseContent` read an expression and demand the matching
 * closer. All of them advance the same reader, so a node's span is taken only once its closer is
 * consumed.
 */
import { emptySpanAtState } from '../expression-lexer';
import type { TokenType } from '../expression-token-tables';
import type { Span } from '../input-span';
import * as Node from '../surface-node';
import { Err, type NodeOf, type SurfaceNode } from '../surface-node';
import * as Kind from '../surface-node-error';
import { consume, consumeIf, isErr, type Reader, spanFrom } from './reader';

/**
 * An empty pair is no error here: `()` holds an empty `Seq`. Callers such as `parseFunction` can
 * therefore take `args[0]` without a check.
 */
export function parseParen(reader: Reader): NodeOf<'Paren'> {
  const { type, span } = consume(reader);
  if (type !== '(') {
    throw new Error("Programming Error: expected '(' at start of parseParen.");
  }
  // Taken before the closer is consumed, so that an empty `Seq` is placed between the parentheses.
  const inner = emptySpanAtState(reader.state);
  const content = consumeIf(reader, ')')
    ? Node.Seq(inner, [])
    : parseContent(reader, span, '(', ')');
  return Node.Paren(spanFrom(reader, span), [content]);
}

/**
 * `[]` in operand position is a valid empty list; after an operand, `parseIndex` rejects it.
 */
export function parseList(reader: Reader): SurfaceNode {
  return parseEnclosed(reader, '[', ']', Node.List, (span) => Node.List(span, []));
}

export function parsePiecewise(reader: Reader): SurfaceNode {
  return parseEnclosed(reader, '\\{', '\\}', Node.Piecewise, Node.EmptyPiecewise);
}

export function parsePipes(reader: Reader): SurfaceNode {
  return parseEnclosed(reader, '(|', '|)', Node.Pipes, (span) => {
    throw Err(span, Kind.EmptyPipe());
  });
}

export function parseIndex(reader: Reader, list: SurfaceNode): SurfaceNode {
  // The span offered starts at the bracket and is ignored, because an index node must start at the
  // list it continues.
  const makeIndex = (_span: Span, [index]: [SurfaceNode]) =>
    Node.Index(spanFrom(reader, list.span), [list, index]);
  // This error keeps the bracket's own span, so `L[]` is reported at `[]`.
  return parseEnclosed(reader, '[', ']', makeIndex, (span) => {
    throw Err(span, Kind.EmptySquareBracket());
  });
}

/** A closer or differential where none belongs. */
export function parseStrayCloser(reader: Reader): never {
  const { type, span } = consume(reader);
  switch (type) {
    case ')':
      throw Err(span, Kind.UnexpectedCloseDelimiter('(', ')'));
    case ']':
      throw Err(span, Kind.UnexpectedCloseDelimiter('[', ']'));
    case '\\}':
      throw Err(span, Kind.UnexpectedCloseDelimiter('\\{', '\\}'));
    case '|)':
      throw Err(span, Kind.UnexpectedCloseDelimiter('|', '|'));
    case 'Differential':
      throw Err(span, Kind.UnexpectedDifferential());
    default:
      throw Err(span, Kind.UnexpectedParseError());
  }
}

function parseEnclosed(
  reader: Reader,
  open: TokenType,
  close: TokenType,
  make: (span: Span, args: [SurfaceNode]) => SurfaceNode,
  makeEmpty: (span: Span) => SurfaceNode,
): SurfaceNode {
  const { span } = consume(reader);
  if (consumeIf(reader, close)) return makeEmpty(spanFrom(reader, span));
  const content = parseContent(reader, span, open, close);
  return make(spanFrom(reader, span), [content]);
}

/** What stands between the opener at `from` and its closer. */
function parseContent(reader: Reader, from: Span, open: TokenType, close: TokenType): SurfaceNode {
  // Input that ends right after the opener, as in `(`, makes `parseExpr` throw `UnexpectedEnd`.
  // That is replaced by the missing closer below; other errors pass through.
  try {
    const content = reader.parseExpr(0);
    // A wrong closer also ends the expression, fails this test and falls through to the same
    // error.
    if (consumeIf(reader, close)) return content;
  } catch (thrown) {
    if (!isErr(thrown, 'UnexpectedEnd')) throw thrown;
  }
  throw Err(spanFrom(reader, from), Kind.MissingCloseDelimiter(open, close));
}
