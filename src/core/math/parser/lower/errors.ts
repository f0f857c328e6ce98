/** Turns the records of the expression parser into errors that the user is told of. */
import * as errors from '#core/math/errormsg';
import type { ErrorNode } from '#core/math/parsenode/base';
import type { Decimal, MixedNumber } from '../surface-node';
import type { SurfaceError } from '../surface-node-error';

/**
 * The mapped type demands an entry for each kind of `SurfaceError`, so a new kind does not compile
 * until it has a message here. Functions listed bare are called with the whole record as their
 * argument; an arrow picks out the fields where a message quotes something.
 */
const messages: {
  [Kind in SurfaceError['type']]: (error: Extract<SurfaceError, { type: Kind }>) => ErrorNode;
} = {
  UnexpectedParseError: errors.parseError,
  MissingBound: errors.parseError,
  EmptyGroup: errors.parseError,
  UnexpectedDifferential: errors.parseError,
  UnexpectedEnd: errors.parseError,
  InvalidOperatorName: errors.invalidOperatorName,
  UnexpectedCloseDelimiter: ({ open, close }) => errors.mismatchedBraces(open, close),
  MissingCloseDelimiter: ({ open, close }) => errors.mismatchedBraces(open, close),
  // The full stop is a token the expression language has, so it is reported as out of place and
  // not as unknown.
  UnrecognizedSymbol: ({ val }) =>
    val === '.' ? errors.unexpectedSymbol(val) : errors.unrecognizedSymbol(val),
  EmptyInput: errors.blankExpression,
  // Both sides share one message, which names the operator but not the side that lacks its
  // operand.
  BinaryOperatorMissingRight: ({ val }) => errors.binaryOperatorMissingOperand(val),
  BinaryOperatorMissingLeft: ({ val }) => errors.binaryOperatorMissingOperand(val),
  UnaryOperatorMissingLeft: ({ val }) => errors.unaryOperatorMissingLeft(val),
  UnaryOperatorMissingRight: ({ val }) => errors.unaryOperatorMissingRight(val),
  UnexpectedSubscript: ({ base }) => errors.cannotSubscript(base),
  PercentMissingOf: errors.percentMissingOf,
  SumMissingBound: errors.sumMissingBound,
  ProductMissingBound: errors.productMissingBound,
  IntegralMissingBound: errors.integralMissingBound,
  SumMissingBody: errors.sumMissingBody,
  ProductMissingBody: errors.productMissingBody,
  IntegralMissingBody: errors.integralMissingBody,
  DerivativeMissingBody: errors.derivativeMissingBody,
  IntegralMissingDifferential: errors.integralMissingDifferential,
  DifferentialWithSuperscript: errors.differentialWithSuperscript,
  FractionMissingNumerator: errors.fractionMissingNumerator,
  FractionMissingDenominator: errors.fractionMissingDenominator,
  FractionEmpty: errors.fractionEmpty,
  EmptySuperscript: errors.emptySuperscript,
  EmptySubscript: errors.emptySubscript,
  InvalidSubscript: ({ val }) => errors.invalidSubscript(val),
  SuperscriptWithPrime: errors.superscriptWithPrime,
  PrimeWithoutParen: errors.primeWithoutParen,
  UnexpectedPrime: errors.unexpectedPrime,
  EmptyRadical: errors.emptyRadical,
  EmptyRadicalIndex: errors.emptyRadicalIndex,
  EmptySquareBracket: errors.emptySquareBracket,
  EmptyPipe: errors.emptyPipe,
  // A missing argument is told as a wrong count: one wanted, none given.
  FunctionMissingArgument: ({ val }) => errors.wrongArity(val, 1, 0),
  AdjacentNumbers: ({ args: [left, right] }) =>
    errors.adjacentNumbers(numberText(left), numberText(right)),
};

/**
 * Returns the error node and leaves throwing it to the caller.
 */
export function lowerError(error: SurfaceError): ErrorNode {
  // The compiler cannot link the looked-up function to the kind of this very record, hence the
  // cast. It holds because `error.type` itself is the key.
  const makeError = messages[error.type] as (error: SurfaceError) => ErrorNode;
  return makeError(error);
}

/**
 * Rebuilds a number for the message on adjacent numbers: a mixed number with whole 1, numerator 2
 * and denominator 3 reads "1 2/3".
 */
function numberText(number: Decimal | MixedNumber): string {
  if (number.type === 'Decimal') return number.val;
  return `${number.whole} ${number.num}/${number.den}`;
}
