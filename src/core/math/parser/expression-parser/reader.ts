/**
 * Where the expression parser reads, and what its rules share.
 *
 * Every rule returns a tree and leaves the reader after what it consumed. The first error ends the
 * parse: it is thrown as an `Err`. A construct that lacks a part catches the error of what stands in
 * its place and throws its own.
 */

import {
  advance,
  type ExpressionLexerState,
  type ExpressionToken,
  isAt,
  joinState,
  peek,
} from '../expression-lexer';
import type { TokenType } from '../expression-token-tables';
import type { Span } from '../input-span';
import { type Group, isSpacing } from '../latex-node';
import { Err, type SurfaceNode } from '../surface-node';
import type { SurfaceError } from '../surface-node-error';

export interface Reader {
  /** Replaced as tokens are consumed. */
  state: ExpressionLexerState;
  /** An operand and all that binds to it more strongly than `min`. */
  parseExpr(min: number): SurfaceNode;
  /** A fraction's part, a radicand or a script, as an expression of its own. It must not be empty. */
  parseGroup(group: Group, empty?: () => SurfaceError): SurfaceNode;
}

export function consume(reader: Reader): ExpressionToken {
  const token = peek(reader.state);
  reader.state = advance(reader.state);
  return token;
}

export function consumeIf(reader: Reader, kind: TokenType): boolean {
  const isThere = isAt(reader.state, kind);
  if (isThere) reader.state = advance(reader.state);
  return isThere;
}

/** From the start of a node or token to the last token consumed. */
export function spanFrom(reader: Reader, from: Span = peek(reader.state).span): Span {
  return joinState(from, reader.state);
}

/** Whether the group holds nothing but spacing. */
export function isBlank(group: Group): boolean {
  return group.args.every(isSpacing);
}

/**
 * An operand that a construct beginning at `from` needs. When there is nothing to read, the error
 * is the construct's own, about its sign `val`, and not about what stands in the operand's place.
 */
export function parseOperand(
  reader: Reader,
  from: Span,
  min: number,
  missing: (val: string) => SurfaceError,
  val = '',
): SurfaceNode {
  try {
    return reader.parseExpr(min);
  } catch (thrown) {
    throw isMissingOperand(thrown) ? Err(spanFrom(reader, from), missing(val)) : thrown;
  }
}

export function isMissingOperand(thrown: unknown): thrown is Err {
  return (
    isErr(thrown, 'UnexpectedDifferential') ||
    isErr(thrown, 'UnexpectedCloseDelimiter') ||
    isErr(thrown, 'UnexpectedEnd') ||
    isErr(thrown, 'BinaryOperatorMissingLeft')
  );
}

/** Whether the input has an error, of this kind if one is given. All else that is thrown is no `Err`. */
export function isErr(thrown: unknown, kind?: SurfaceError['type']): thrown is Err {
  const { type, error } = thrown as Partial<Err>;
  return type === 'Err' && (kind === undefined || error?.type === kind);
}
