/** Rules for functions that need no parentheses, and for operators with bounds or a variable. */

import { isAt, type PlainToken, peek } from '../expression-lexer';
import type { Span } from '../input-span';
import { joinSpans } from '../input-span';
import * as Node from '../surface-node';
import { Err, type NodeOf, type SurfaceNode, unwrapSeq } from '../surface-node';
import type { SurfaceError } from '../surface-node-error';
import * as Kind from '../surface-node-error';
import { parseParen } from './brackets';
import { factorPrec, initialPrec } from './precedence';
import {
  consume,
  isErr,
  isMissingOperand,
  parseOperand,
  type Reader,
  spanFrom,
  type Tree,
} from './reader';
import { parseSubscriptExpression, parseSubscriptName, parseSuperscript } from './scripts';

/** The sine family and the logarithms, which need no parentheses around their argument. */
export function parseFunction(reader: Reader, { type, span: from, val }: PlainToken): Tree {
  consume(reader);
  let callee: SurfaceNode = Node.Cmd(from, val);
  let base: SurfaceNode | undefined;
  let nprimes = 0;
  const scripts = peek(reader.state);
  if (scripts.type === 'SupSub') {
    consume(reader);
    if (type !== 'Log' && scripts.sub) {
      return Err(spanFrom(reader, from), Kind.UnexpectedSubscript(callee.val));
    }
    const subscript = parseSubscriptExpression(reader, scripts);
    const superscript = parseSuperscript(reader, scripts);
    if (subscript?.type === 'Err') return subscript;
    if (superscript?.type === 'Err') return superscript;
    base = subscript;
    nprimes = scripts.nprimes;
    if (base) callee = Node.Cmd(from, '\\logbase');
    if (superscript) callee = Node.Superscript(spanFrom(reader, from), [callee, superscript]);
  }
  const hasParen = isAt(reader.state, '(');
  const operand = hasParen
    ? parseParen(reader)
    : parseOperand(reader, from, factorPrec, Kind.FunctionMissingArgument, val);
  if (operand.type === 'Err') return operand;
  const span = spanFrom(reader, from);
  let argument = hasParen ? (operand as NodeOf<'Paren'>).args[0] : operand;
  if (base) argument = Node.Seq(span, [...unwrapSeq(argument), base]);
  if (hasParen) {
    const call = Node.Call(span, [callee, argument]);
    return nprimes > 0 ? Node.Prime(span, nprimes, [call]) : call;
  }
  return nprimes > 0
    ? Err(span, Kind.PrimeWithoutParen())
    : Node.ImplicitCall(span, [callee, argument]);
}

/** A sum or product: bounds, then products, but no sums. */
export function parseRepeated(
  reader: Reader,
  { type, span }: PlainToken,
  make: typeof Node.Sum | typeof Node.Product,
  missingBound: () => SurfaceError,
  missingBody: () => SurfaceError,
): Tree {
  consume(reader);
  const bounds = parseBounds(reader, span, missingBound);
  if (bounds.type === 'Err') return bounds;
  const body = parseBody(reader, initialPrec(type), missingBody);
  if (body.type === 'Err') return body;
  return make(spanFrom(reader, span), [body, bounds.sub, bounds.sup]);
}

export function parseIntegral(reader: Reader, { type, span }: PlainToken): Tree {
  consume(reader);
  const bounds = parseBounds(reader, span, Kind.IntegralMissingBound);
  if (bounds.type === 'Err') return bounds;
  if (isAt(reader.state, 'Differential')) {
    const differential = parseDifferential(reader);
    if (differential.type === 'Err') return differential;
    return Node.EmptyIntegral(spanFrom(reader, span), [differential, bounds.sub, bounds.sup]);
  }
  const body = parseBody(reader, initialPrec(type), Kind.IntegralMissingBody);
  if (body.type === 'Err') return body;
  if (!isAt(reader.state, 'Differential')) {
    return Err(spanFrom(reader, span), Kind.IntegralMissingDifferential());
  }
  const differential = parseDifferential(reader);
  if (differential.type === 'Err') return differential;
  return Node.Integral(spanFrom(reader, span), [differential, bounds.sub, bounds.sup, body]);
}

interface Bounds {
  type: 'Bounds';
  sub: SurfaceNode;
  sup: SurfaceNode;
}

/** The scripts of the operator at `from`: both must be written, and filled. */
function parseBounds(reader: Reader, from: Span, missingBound: () => SurfaceError): Bounds | Err {
  const scripts = consume(reader);
  const span = joinSpans(from, scripts.span);
  if (scripts.type !== 'SupSub') return Err(span, missingBound());
  if (scripts.nprimes > 0) return Err(span, Kind.UnexpectedPrime());
  const sub = parseSubscriptExpression(reader, scripts);
  const sup = parseSuperscript(reader, scripts);
  if (!sub || !sup || isErr(sub, 'EmptySubscript') || isErr(sup, 'EmptySuperscript')) {
    return Err(span, missingBound());
  }
  if (sub.type === 'Err') return sub;
  if (sup.type === 'Err') return sup;
  return { type: 'Bounds', sub, sup };
}

function parseBody(reader: Reader, min: number, missingBody: () => SurfaceError): Tree {
  const body = reader.parseExpr(min);
  return isMissingOperand(body) ? Err(body.span, missingBody()) : body;
}

function parseDifferential(reader: Reader): Tree {
  const token = consume(reader);
  if (token.type !== 'Differential') throw new Error('Programming Error: expected differential');
  const variable = Node.Cmd(token.span, token.val);
  const scripts = peek(reader.state);
  if (scripts.type !== 'SupSub') return variable;
  consume(reader);
  const span = spanFrom(reader, token.span);
  const subscript = parseSubscriptName(scripts);
  if (subscript?.type === 'Err') return subscript;
  if (scripts.sup) return Err(span, Kind.DifferentialWithSuperscript());
  if (scripts.nprimes > 0) return Err(span, Kind.UnexpectedPrime());
  return subscript ? Node.Subscript(span, [variable, subscript]) : variable;
}
