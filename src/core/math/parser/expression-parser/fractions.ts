/** Rules for numbers, fractions and radicals; d/dx is a fraction too. */

import { fractionsUnavailable } from '#core/math/errormsg';
import { peek } from '../expression-lexer';
import type { Span } from '../input-span';
import type { Frac, Sqrt } from '../latex-node';
import * as Node from '../surface-node';
import {
  type Decimal,
  Err,
  isDerivative,
  type MixedNumber,
  type SurfaceNode,
} from '../surface-node';
import * as Kind from '../surface-node-error';
import { factorPrec } from './precedence';
import { consume, isBlank, parseOperand, type Reader, spanFrom } from './reader';

/**
 * Neighbouring numbers are never multiplied: `7\ 1` is an error that carries both nodes and spans
 * both.
 */
export function parseNumber(reader: Reader): SurfaceNode {
  const first = takeNumber(reader);
  const { type } = peek(reader.state);
  if (type !== 'Decimal' && type !== 'MixedNumber') return first;
  const second = takeNumber(reader);
  throw Err(spanFrom(reader, first.span), Kind.AdjacentNumbers(first, second));
}

export function parseFrac(reader: Reader, { span, num, den }: Frac): SurfaceNode {
  // Tested before the parts are looked at, so it also refuses d/dx and fractions with empty parts.
  if (reader.state.opts.disallowFrac) throw fractionsUnavailable();
  consume(reader);
  // Blank parts are caught before `parseGroup` sees them, so the error covers the whole fraction
  // instead of an empty group.
  if (isBlank(num)) {
    throw Err(span, isBlank(den) ? Kind.FractionEmpty() : Kind.FractionMissingNumerator());
  }
  if (isBlank(den)) throw Err(span, Kind.FractionMissingDenominator());
  const numerator = reader.parseGroup(num);
  const denominator = reader.parseGroup(den);
  // Both parts are first read as ordinary groups. In d/dx the denominator is `Juxt(d,x)`, so
  // `args[1]` is the variable x; dy/dx stays a fraction.
  return isDerivative(numerator, denominator)
    ? parseDerivative(reader, span, denominator.args[1])
    : Node.Frac(span, [numerator, denominator]);
}

export function parseSqrt(reader: Reader, { span, optArg, arg }: Sqrt): SurfaceNode {
  consume(reader);
  // A missing index gives a plain square root, but one written and left empty, `\sqrt[]{2}`, is an
  // error.
  const index = optArg && reader.parseGroup(optArg, Kind.EmptyRadicalIndex);
  const radicand = reader.parseGroup(arg, Kind.EmptyRadical);
  return index ? Node.Nthroot(span, [index, radicand]) : Node.Sqrt(span, [radicand]);
}

function parseDerivative(reader: Reader, from: Span, variable: SurfaceNode): SurfaceNode {
  // The body stops before a sum: `\frac{d}{dx}x^2+1` adds 1 to the derivative of `x^2`.
  const body = parseOperand(reader, from, factorPrec, Kind.DerivativeMissingBody);
  return Node.Derivative(spanFrom(reader, from), [variable, body]);
}

/** The token of a number is the number's node. */
function takeNumber(reader: Reader): Decimal | MixedNumber {
  // The cast holds because both calls follow a look at the token's type.
  const token = consume(reader) as Decimal | MixedNumber;
  if (token.type === 'MixedNumber' && reader.state.opts.disallowFrac) throw fractionsUnavailable();
  return token;
}
