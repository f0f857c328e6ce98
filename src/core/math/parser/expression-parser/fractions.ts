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
import { consume, isErr, parseOperand, type Reader, spanFrom, type Tree } from './reader';
import { parseFilledGroup } from './scripts';

export function parseNumber(reader: Reader): Tree {
  const first = takeNumber(reader);
  const { type } = peek(reader.state);
  if (type !== 'Decimal' && type !== 'MixedNumber') return first;
  const second = takeNumber(reader);
  return Err(spanFrom(reader, first.span), Kind.AdjacentNumbers(first, second));
}

export function parseFrac(reader: Reader, { span, num, den }: Frac): Tree {
  const { opts } = reader.state;
  if (opts.disallowFrac) throw fractionsUnavailable();
  consume(reader);
  const numerator = reader.parseGroup(num);
  const denominator = reader.parseGroup(den);
  const hasNumerator = !isErr(numerator, 'EmptyGroup');
  const hasDenominator = !isErr(denominator, 'EmptyGroup');
  if (!hasNumerator && !hasDenominator) return Err(span, Kind.FractionEmpty());
  if (!hasNumerator) return Err(span, Kind.FractionMissingNumerator());
  if (!hasDenominator) return Err(span, Kind.FractionMissingDenominator());
  if (numerator.type === 'Err') return numerator;
  if (denominator.type === 'Err') return denominator;
  return isDerivative(numerator, denominator)
    ? parseDerivative(reader, span, denominator.args[1])
    : Node.Frac(span, [numerator, denominator]);
}

export function parseSqrt(reader: Reader, { span, optArg, arg }: Sqrt): Tree {
  consume(reader);
  const index = optArg && parseFilledGroup(reader, optArg, Kind.EmptyRadicalIndex);
  if (index?.type === 'Err') return index;
  const radicand = parseFilledGroup(reader, arg, Kind.EmptyRadical);
  if (radicand.type === 'Err') return radicand;
  return index ? Node.Nthroot(span, [index, radicand]) : Node.Sqrt(span, [radicand]);
}

function parseDerivative(reader: Reader, from: Span, variable: SurfaceNode): Tree {
  const body = parseOperand(reader, from, factorPrec, Kind.DerivativeMissingBody);
  if (body.type === 'Err') return body;
  return Node.Derivative(spanFrom(reader, from), [variable, body]);
}

/** The token of a number is the number's node. */
function takeNumber(reader: Reader): Decimal | MixedNumber {
  const token = consume(reader) as Decimal | MixedNumber;
  if (token.type === 'MixedNumber' && reader.state.opts.disallowFrac) throw fractionsUnavailable();
  return token;
}
