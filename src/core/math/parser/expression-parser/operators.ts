/** Rules for signs before, between and after operands. */

import { emptySpanAtState, isAt, type PlainToken, peek } from '../expression-lexer';
import type { TokenType } from '../expression-token-tables';
import type { Span } from '../input-span';
import * as Node from '../surface-node';
import {
  Err,
  type InequalitySymbol,
  type SurfaceNode,
  type TrailingInequalityPiece,
} from '../surface-node';
import * as Kind from '../surface-node-error';
import { initialPrec, leftPrec, rightPrec } from './precedence';
import { consume, consumeIf, parseOperand, type Reader, spanFrom } from './reader';

export const infixNodes = {
  '+': Node.Add,
  '-': Node.Sub,
  '*': Node.Mul,
  '/': Node.Div,
  '=': Node.Equals,
  '~': Node.Tilde,
  ':': Node.Colon,
  '.': Node.Dot,
};
type InfixNode = (typeof infixNodes)[keyof typeof infixNodes];

export function parseSign(reader: Reader, { type, span, val }: PlainToken): SurfaceNode {
  consume(reader);
  const operand = parseOperand(
    reader,
    span,
    initialPrec(type),
    Kind.UnaryOperatorMissingRight,
    val,
  );
  return type === '+'
    ? Node.Pos(spanFrom(reader, span), [operand])
    : Node.Neg(spanFrom(reader, span), [operand]);
}

export function parseInfix(reader: Reader, left: SurfaceNode, make: InfixNode): SurfaceNode {
  const right = parseRight(reader, left.span, consume(reader) as PlainToken);
  return make(spanFrom(reader, left.span), [left, right]);
}

/** One comparison, or a chain of them as in a < b < c. */
export function parseComparison(reader: Reader, left: SurfaceNode): SurfaceNode {
  const piece = parseComparisonPiece(reader, left.span);
  const span = spanFrom(reader, left.span);
  const first = Node.Inequality(span, piece.symbol, [left, piece.args[0]]);
  const chain: TrailingInequalityPiece[] = [];
  while (isComparison(peek(reader.state).type)) {
    chain.push(parseComparisonPiece(reader, left.span));
  }
  if (chain.length === 0) return first;
  return Node.InequalityChain(spanFrom(reader, left.span), first, chain);
}

/** A comma list, up to an ellipsis or, where that is allowed, to a comma that ends it. */
export function parseSeq(reader: Reader, first: SurfaceNode): SurfaceNode {
  const items = [first];
  while (isAt(reader.state, ',')) {
    const comma = consume(reader) as PlainToken;
    if (isAt(reader.state, '...')) break;
    if (reader.state.opts.trailingComma && isListCloser(peek(reader.state).type)) break;
    items.push(parseRight(reader, first.span, comma));
  }
  return Node.Seq(spanFrom(reader, first.span), items);
}

/** The end of a range may be left out, and a comma may stand on either side of the dots. */
export function parseRange(reader: Reader, start: SurfaceNode): SurfaceNode {
  const dots = consume(reader) as PlainToken;
  consumeIf(reader, ',');
  if (leftPrec(peek(reader.state).type) <= 0) {
    const end = Node.EmptyRangeEnd(emptySpanAtState(reader.state));
    return Node.Ellipsis(spanFrom(reader, start.span), [start, end]);
  }
  const end = parseRight(reader, start.span, dots, 0);
  return Node.Ellipsis(spanFrom(reader, start.span), [start, end]);
}

export function parsePercentOf(reader: Reader, percent: SurfaceNode): SurfaceNode {
  const sign = consume(reader) as PlainToken;
  const word = peek(reader.state);
  if (word.type !== 'Cmd' || (word.val !== 'of' && word.val !== '\\of')) {
    throw Err(sign.span, Kind.PercentMissingOf());
  }
  consume(reader);
  const base = parseRight(reader, percent.span, sign);
  return Node.PercentOf(spanFrom(reader, percent.span), [percent, base]);
}

/** What stands on the right of a sign, in a construct that begins at `from`. */
function parseRight(
  reader: Reader,
  from: Span,
  { type, val }: PlainToken,
  min = rightPrec(type),
): SurfaceNode {
  return parseOperand(reader, from, min, Kind.BinaryOperatorMissingRight, val);
}

/** A comparison sign with its right operand, of a comparison that begins at `from`. */
function parseComparisonPiece(reader: Reader, from: Span): TrailingInequalityPiece {
  const sign = consume(reader) as PlainToken;
  const symbol = mergeEquals(reader, sign.type as InequalitySymbol);
  const right = parseRight(reader, from, sign);
  return Node.TrailingInequalityPiece(spanFrom(reader, sign.span), symbol, [right]);
}

/** "<=" may be typed as two characters. */
function mergeEquals(reader: Reader, symbol: InequalitySymbol): InequalitySymbol {
  if (!isAt(reader.state, '=') || symbol === '<=' || symbol === '>=') return symbol;
  consume(reader);
  return `${symbol}=`;
}

function isComparison(type: TokenType): boolean {
  return type === '<' || type === '>' || type === '<=' || type === '>=';
}

function isListCloser(type: TokenType): boolean {
  return type === ')' || type === ']' || type === '\\}';
}
