/**
 * Where the expression parser reads, and what its rules share.
 *
 * Every rule returns a tree and leaves the reader after what it consumed. The first error ends the
 * parse: it is returned as an `Err` in place of a tree, and every rule hands it up.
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
import type { Group } from '../latex-node';
import { Err, type SurfaceNode } from '../surface-node';
import type { SurfaceError } from '../surface-node-error';

export type Tree = SurfaceNode | Err;

export interface Reader {
  /** Replaced as tokens are consumed. */
  state: ExpressionLexerState;
  /** An operand and all that binds to it more strongly than `min`. */
  parseExpr(min: number): Tree;
  /** A fraction's part, a radicand or a script, as an expression of its own. */
  parseGroup(group: Group): Tree;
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
): Tree {
  const operand = reader.parseExpr(min);
  return isMissingOperand(operand) ? Err(spanFrom(reader, from), missing(val)) : operand;
}

export function isMissingOperand(tree: Tree): boolean {
  return (
    isErr(tree, 'UnexpectedDifferential') ||
    isErr(tree, 'UnexpectedCloseDelimiter') ||
    isErr(tree, 'UnexpectedEnd') ||
    isErr(tree, 'BinaryOperatorMissingLeft')
  );
}

export function isErr(tree: Tree, kind: SurfaceError['type']): boolean {
  return tree.type === 'Err' && tree.error.type === kind;
}
