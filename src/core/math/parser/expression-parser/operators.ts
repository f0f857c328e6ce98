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
import { consume, consumeIf, parseOperand, type Reader, spanFrom, type Tree } from './reader';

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

export function parseSign(reader: Reader, { type, span, val }: PlainToken): Tree {
  consume(reader);
  const operand = parseOperand(
    reader,
    span,
    initialPrec(type),
    Kind.UnaryOperatorMissingRight,
    val,
  );
  if (operand.type === 'Err') return operand;
  return type === '+'
    ? Node.Pos(spanFrom(reader, span), [operand])
    : Node.Neg(spanFrom(reader, span), [operand]);
}

export function parseInfix(reader: Reader, left: SurfaceNode, make: InfixNode): Tree {
  const { type, val } = consume(reader) as PlainToken;
  const right = parseOperand(
    reader,
    left.span,
    rightPrec(type),
    Kind.BinaryOperatorMissingRight,
    val,
  );
  if (right.type === 'Err') return right;
  return make(spanFrom(reader, left.span), [left, right]);
}

/** One comparison, or a chain of them as in a < b < c. */
export function parseComparison(reader: Reader, left: SurfaceNode): Tree {
  const piece = parseComparisonPiece(reader, left.span);
  if (piece.type === 'Err') return piece;
  const span = spanFrom(reader, left.span);
  const first = Node.Inequality(span, piece.symbol, [left, piece.args[0]]);
  const chain: TrailingInequalityPiece[] = [];
  while (isComparison(peek(reader.state).type)) {
    const next = parseComparisonPiece(reader, left.span);
    if (next.type === 'Err') return next;
    chain.push(next);
  }
  if (chain.length === 0) return first;
  return Node.InequalityChain(spanFrom(reader, left.span), first, chain);
}

/** A comma list, up to an ellipsis or, where that is allowed, to a comma that ends it. */
export function parseSeq(reader: Reader, first: SurfaceNode): Tree {
  const items = [first];
  while (isAt(reader.state, ',')) {
    const { type, val } = consume(reader) as PlainToken;
    if (isAt(reader.state, '...')) break;
    if (reader.state.opts.trailingComma && isListCloser(peek(reader.state).type)) break;
    const item = parseOperand(
      reader,
      first.span,
      rightPrec(type),
      Kind.BinaryOperatorMissingRight,
      val,
    );
    if (item.type === 'Err') return item;
    items.push(item);
  }
  return Node.Seq(spanFrom(reader, first.span), items);
}

/** The end of a range may be left out, and a comma may stand on either side of the dots. */
export function parseRange(reader: Reader, start: SurfaceNode): Tree {
  const { val } = consume(reader) as PlainToken;
  consumeIf(reader, ',');
  if (leftPrec(peek(reader.state).type) <= 0) {
    const end = Node.EmptyRangeEnd(emptySpanAtState(reader.state));
    return Node.Ellipsis(spanFrom(reader, start.span), [start, end]);
  }
  const end = parseOperand(reader, start.span, 0, Kind.BinaryOperatorMissingRight, val);
  if (end.type === 'Err') return end;
  return Node.Ellipsis(spanFrom(reader, start.span), [start, end]);
}

export function parsePercentOf(reader: Reader, percent: SurfaceNode): Tree {
  const { type, span, val } = consume(reader) as PlainToken;
  const word = peek(reader.state);
  if (word.type !== 'Cmd' || (word.val !== 'of' && word.val !== '\\of')) {
    return Err(span, Kind.PercentMissingOf());
  }
  consume(reader);
  const base = parseOperand(
    reader,
    percent.span,
    rightPrec(type),
    Kind.BinaryOperatorMissingRight,
    val,
  );
  if (base.type === 'Err') return base;
  return Node.PercentOf(spanFrom(reader, percent.span), [percent, base]);
}

/** A comparison sign with its right operand, of a comparison that begins at `from`. */
function parseComparisonPiece(reader: Reader, from: Span): TrailingInequalityPiece | Err {
  const { type, span, val } = consume(reader) as PlainToken;
  const symbol = mergeEquals(reader, type as InequalitySymbol);
  const right = parseOperand(reader, from, rightPrec(type), Kind.BinaryOperatorMissingRight, val);
  if (right.type === 'Err') return right;
  return Node.TrailingInequalityPiece(spanFrom(reader, span), symbol, [right]);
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
