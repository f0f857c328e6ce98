/** Rules for functions that need no parentheses, and for operators with bounds or a variable. */

import { isAt, type PlainToken, peek } from '../expression-lexer';
import type { Span } from '../input-span';
import { joinSpans } from '../input-span';
import * as Node from '../surface-node';
import { Err, type SurfaceNode, unwrapSeq } from '../surface-node';
import type { SurfaceError } from '../surface-node-error';
import * as Kind from '../surface-node-error';
import { parseParen } from './brackets';
import { factorPrec, initialPrec } from './precedence';
import { consume, isBlank, isMissingOperand, parseOperand, type Reader, spanFrom } from './reader';
import { parseSubscriptName, parseSuperscript } from './scripts';

/** The sine family and the logarithms, which need no parentheses around their argument. */
export function parseFunction(reader: Reader, { type, span: from, val }: PlainToken): SurfaceNode {
  consume(reader);
  let callee: SurfaceNode = Node.Cmd(from, val);
  let base: SurfaceNode | undefined;
  let nprimes = 0;
  // Scripts written before the argument belong to the function itself, so `\sin^2(x)` squares the
  // callee and not the call.
  const scripts = peek(reader.state);
  if (scripts.type === 'SupSub') {
    consume(reader);
    if (type !== 'Log' && scripts.sub) {
      throw Err(spanFrom(reader, from), Kind.UnexpectedSubscript(callee.val));
    }
    base = scripts.sub && reader.parseGroup(scripts.sub, Kind.EmptySubscript);
    const superscript = parseSuperscript(reader, scripts);
    nprimes = scripts.nprimes;
    // The callee is renamed before the superscript wraps it, so `\log_{b}^2(x)` becomes
    // `Call(Superscript(logbase,2),Seq(x,b))`.
    if (base) callee = Node.Cmd(from, '\\logbase');
    if (superscript) callee = Node.Superscript(spanFrom(reader, from), [callee, superscript]);
  }
  // Noted before the argument is read, since reading moves the state on. It later decides between
  // `Call` and `ImplicitCall`.
  const hasParen = isAt(reader.state, '(');
  let argument = hasParen
    ? parseParen(reader).args[0]
    : parseOperand(reader, from, factorPrec, Kind.FunctionMissingArgument, val);
  const span = spanFrom(reader, from);
  // The base goes last in one flat list, so `\log_2 8` gets `Seq(8,2)`. Without unwrapping, an
  // argument that is already a comma list would be nested inside the new one.
  if (base) argument = Node.Seq(span, [...unwrapSeq(argument), base]);
  if (hasParen) {
    const call = Node.Call(span, [callee, argument]);
    return nprimes > 0 ? Node.Prime(span, nprimes, [call]) : call;
  }
  // Thrown once the argument is read, so that the span covers all of `\sin'x`.
  if (nprimes > 0) throw Err(span, Kind.PrimeWithoutParen());
  return Node.ImplicitCall(span, [callee, argument]);
}

/** A sum or product: bounds, then products, but no sums. */
export function parseRepeated(
  reader: Reader,
  { type, span }: PlainToken,
  make: typeof Node.Sum | typeof Node.Product,
  missingBound: () => SurfaceError,
  missingBody: () => SurfaceError,
): SurfaceNode {
  consume(reader);
  const bounds = parseBounds(reader, span, missingBound);
  const body = parseBody(reader, initialPrec(type), missingBody);
  // The body comes before the bounds here, while `Integral` puts the variable first and the body
  // last.
  return make(spanFrom(reader, span), [body, ...bounds]);
}

export function parseIntegral(reader: Reader, { type, span }: PlainToken): SurfaceNode {
  consume(reader);
  const bounds = parseBounds(reader, span, Kind.IntegralMissingBound);
  // This must come before `parseBody`, where a differential in operand position would be thrown as
  // a stray one.
  if (isAt(reader.state, 'Differential')) {
    const differential = parseDifferential(reader);
    return Node.EmptyIntegral(spanFrom(reader, span), [differential, ...bounds]);
  }
  const body = parseBody(reader, initialPrec(type), Kind.IntegralMissingBody);
  // The body ends at the first sign that binds too loosely. In `\int_0^1x+1dx` it is just x, the
  // next token is `+`, and the integral is reported as lacking its differential.
  if (!isAt(reader.state, 'Differential')) {
    throw Err(spanFrom(reader, span), Kind.IntegralMissingDifferential());
  }
  const differential = parseDifferential(reader);
  return Node.Integral(spanFrom(reader, span), [differential, ...bounds, body]);
}

/** The scripts of the operator at `from`: both must be written, and filled. */
function parseBounds(
  reader: Reader,
  from: Span,
  missingBound: () => SurfaceError,
): [lower: SurfaceNode, upper: SurfaceNode] {
  // Consumed before its type is checked, so the error's span takes in whatever stood where the
  // bounds belong.
  const scripts = consume(reader);
  const span = joinSpans(from, scripts.span);
  if (scripts.type !== 'SupSub') throw Err(span, missingBound());
  const { sub, sup, nprimes } = scripts;
  if (nprimes > 0) throw Err(span, Kind.UnexpectedPrime());
  // A bound that is written but blank counts as missing, so `\sum_{n=1}^{}n` is reported at the
  // operator with its scripts.
  if (!sub || !sup || isBlank(sub) || isBlank(sup)) throw Err(span, missingBound());
  return [reader.parseGroup(sub), reader.parseGroup(sup)];
}

function parseBody(reader: Reader, min: number, missingBody: () => SurfaceError): SurfaceNode {
  try {
    return reader.parseExpr(min);
  } catch (thrown) {
    // The kind of error changes but its position stays: `\int_0^1)` still points at the
    // parenthesis. Errors from inside a body that did begin are rethrown as they are.
    throw isMissingOperand(thrown) ? Err(thrown.span, missingBody()) : thrown;
  }
}

function parseDifferential(reader: Reader): SurfaceNode {
  const token = consume(reader);
  if (token.type !== 'Differential') throw new Error('Programming Error: expected differential');
  // The token's value is the variable without its d, so `dx` yields x.
  const variable = Node.Cmd(token.span, token.val);
  const scripts = peek(reader.state);
  if (scripts.type !== 'SupSub') return variable;
  consume(reader);
  const span = spanFrom(reader, token.span);
  // A subscript is part of the variable's name, as in `d\theta_1`, whereas a superscript or prime
  // is refused. The subscript is read first, so its errors win over those.
  const subscript = parseSubscriptName(scripts);
  if (scripts.sup) throw Err(span, Kind.DifferentialWithSuperscript());
  if (scripts.nprimes > 0) throw Err(span, Kind.UnexpectedPrime());
  return subscript ? Node.Subscript(span, [variable, subscript]) : variable;
}
