import { emptySpanAtState } from '../expression-lexer';
import type { TokenType } from '../expression-token-tables';
import type { Span } from '../input-span';
import * as Node from '../surface-node';
import { Err, type NodeOf, type SurfaceNode } from '../surface-node';
import * as Kind from '../surface-node-error';
import { consume, consumeIf, type Reader, spanFrom, type Tree } from './reader';

export function parseParen(reader: Reader): NodeOf<'Paren'> | Err {
  const { type, span } = consume(reader);
  if (type !== '(') {
    throw new Error("Programming Error: expected '(' at start of parseParen.");
  }
  const inner = emptySpanAtState(reader.state);
  if (consumeIf(reader, ')')) return Node.Paren(spanFrom(reader, span), [Node.Seq(inner, [])]);
  const content = parseContent(reader, span, '(', ')');
  return content.type === 'Err' ? content : Node.Paren(spanFrom(reader, span), [content]);
}

export function parseList(reader: Reader): Tree {
  const { span } = consume(reader);
  if (consumeIf(reader, ']')) return Node.List(spanFrom(reader, span), []);
  const content = parseContent(reader, span, '[', ']');
  return content.type === 'Err' ? content : Node.List(spanFrom(reader, span), [content]);
}

export function parsePiecewise(reader: Reader): Tree {
  const { span } = consume(reader);
  if (consumeIf(reader, '\\}')) return Node.EmptyPiecewise(spanFrom(reader, span));
  const content = parseContent(reader, span, '\\{', '\\}');
  return content.type === 'Err' ? content : Node.Piecewise(spanFrom(reader, span), [content]);
}

export function parsePipes(reader: Reader): Tree {
  const { span } = consume(reader);
  if (consumeIf(reader, '|)')) return Err(spanFrom(reader, span), Kind.EmptyPipe());
  const content = parseContent(reader, span, '(|', '|)');
  return content.type === 'Err' ? content : Node.Pipes(spanFrom(reader, span), [content]);
}

export function parseIndex(reader: Reader, list: SurfaceNode): Tree {
  const { span } = consume(reader);
  if (consumeIf(reader, ']')) return Err(spanFrom(reader, span), Kind.EmptySquareBracket());
  const index = parseContent(reader, span, '[', ']');
  return index.type === 'Err' ? index : Node.Index(spanFrom(reader, list.span), [list, index]);
}

/** A closer or differential where none belongs. */
export function parseStrayCloser(reader: Reader): Err {
  const { type, span } = consume(reader);
  switch (type) {
    case ')':
      return Err(span, Kind.UnexpectedCloseDelimiter('(', ')'));
    case ']':
      return Err(span, Kind.UnexpectedCloseDelimiter('[', ']'));
    case '\\}':
      return Err(span, Kind.UnexpectedCloseDelimiter('\\{', '\\}'));
    case '|)':
      return Err(span, Kind.UnexpectedCloseDelimiter('|', '|'));
    case 'Differential':
      return Err(span, Kind.UnexpectedDifferential());
    default:
      return Err(span, Kind.UnexpectedParseError());
  }
}

/** What stands between the opener at `from` and its closer. */
function parseContent(reader: Reader, from: Span, open: TokenType, close: TokenType): Tree {
  return expectCloser(reader, from, reader.parseExpr(0), open, close);
}

function expectCloser(
  reader: Reader,
  from: Span,
  content: Tree,
  open: TokenType,
  close: TokenType,
): Tree {
  if (content.type === 'Err' && content.error.type !== 'UnexpectedEnd') return content;
  if (content.type !== 'Err' && consumeIf(reader, close)) return content;
  return Err(spanFrom(reader, from), Kind.MissingCloseDelimiter(open, close));
}
