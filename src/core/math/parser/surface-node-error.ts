/**
 * What can be wrong with an expression, as plain records. The expression parser puts them into
 * `Err` nodes that say where; lowering turns them into messages for the user.
 */
import type { Decimal, MixedNumber } from './surface-node';

/** Kinds that say everything by their name. */
type PlainKind =
  | 'EmptyInput'
  | 'EmptyGroup'
  | 'EmptySubscript'
  | 'EmptySuperscript'
  | 'EmptyRadical'
  | 'EmptyRadicalIndex'
  | 'EmptySquareBracket'
  | 'EmptyPipe'
  | 'UnexpectedEnd'
  | 'UnexpectedDifferential'
  | 'PercentMissingOf'
  | 'PrimeWithoutParen'
  | 'SuperscriptWithPrime'
  | 'UnexpectedPrime'
  | 'MissingBound'
  | 'SumMissingBound'
  | 'ProductMissingBound'
  | 'IntegralMissingBound'
  | 'SumMissingBody'
  | 'ProductMissingBody'
  | 'IntegralMissingBody'
  | 'DerivativeMissingBody'
  | 'IntegralMissingDifferential'
  | 'DifferentialWithSuperscript'
  | 'FractionMissingNumerator'
  | 'FractionMissingDenominator'
  | 'FractionEmpty'
  | 'UnexpectedParseError';

/** Kinds that name the text they are about. */
type KindWithText =
  | 'BinaryOperatorMissingRight'
  | 'BinaryOperatorMissingLeft'
  | 'UnaryOperatorMissingRight'
  | 'UnaryOperatorMissingLeft'
  | 'UnrecognizedSymbol'
  | 'InvalidOperatorName'
  | 'InvalidSubscript'
  | 'FunctionMissingArgument';

type KindWithDelimiters = 'MissingCloseDelimiter' | 'UnexpectedCloseDelimiter';

export type SurfaceError =
  | { type: PlainKind }
  | { type: KindWithText; val: string }
  | { type: KindWithDelimiters; open: string; close: string }
  | { type: 'UnexpectedSubscript'; base: string }
  | { type: 'AdjacentNumbers'; args: [left: Decimal | MixedNumber, right: Decimal | MixedNumber] };

const plain = (type: PlainKind) => (): SurfaceError => ({ type });
const withText =
  (type: KindWithText) =>
  (val: string): SurfaceError => ({ type, val });
const withDelimiters =
  (type: KindWithDelimiters) =>
  (open: string, close: string): SurfaceError => ({ type, open, close });

export const EmptyInput = plain('EmptyInput');
export const EmptyGroup = plain('EmptyGroup');
export const EmptySubscript = plain('EmptySubscript');
export const EmptySuperscript = plain('EmptySuperscript');
export const EmptyRadical = plain('EmptyRadical');
export const EmptyRadicalIndex = plain('EmptyRadicalIndex');
export const EmptySquareBracket = plain('EmptySquareBracket');
export const EmptyPipe = plain('EmptyPipe');
export const UnexpectedEnd = plain('UnexpectedEnd');
export const UnexpectedDifferential = plain('UnexpectedDifferential');
export const PercentMissingOf = plain('PercentMissingOf');
export const PrimeWithoutParen = plain('PrimeWithoutParen');
export const SuperscriptWithPrime = plain('SuperscriptWithPrime');
export const UnexpectedPrime = plain('UnexpectedPrime');
export const MissingBound = plain('MissingBound');
export const SumMissingBound = plain('SumMissingBound');
export const ProductMissingBound = plain('ProductMissingBound');
export const IntegralMissingBound = plain('IntegralMissingBound');
export const SumMissingBody = plain('SumMissingBody');
export const ProductMissingBody = plain('ProductMissingBody');
export const IntegralMissingBody = plain('IntegralMissingBody');
export const DerivativeMissingBody = plain('DerivativeMissingBody');
export const IntegralMissingDifferential = plain('IntegralMissingDifferential');
export const DifferentialWithSuperscript = plain('DifferentialWithSuperscript');
export const FractionMissingNumerator = plain('FractionMissingNumerator');
export const FractionMissingDenominator = plain('FractionMissingDenominator');
export const FractionEmpty = plain('FractionEmpty');
/** Also made by outside callers, who add what was thrown as `originalError`. */
export const UnexpectedParseError = plain('UnexpectedParseError');

export const BinaryOperatorMissingRight = withText('BinaryOperatorMissingRight');
export const BinaryOperatorMissingLeft = withText('BinaryOperatorMissingLeft');
export const UnaryOperatorMissingRight = withText('UnaryOperatorMissingRight');
export const UnaryOperatorMissingLeft = withText('UnaryOperatorMissingLeft');
export const UnrecognizedSymbol = withText('UnrecognizedSymbol');
export const InvalidOperatorName = withText('InvalidOperatorName');
export const InvalidSubscript = withText('InvalidSubscript');
export const FunctionMissingArgument = withText('FunctionMissingArgument');

export const MissingCloseDelimiter = withDelimiters('MissingCloseDelimiter');
export const UnexpectedCloseDelimiter = withDelimiters('UnexpectedCloseDelimiter');

export function UnexpectedSubscript(base: string): SurfaceError {
  return { type: 'UnexpectedSubscript', base };
}

export function AdjacentNumbers(
  left: Decimal | MixedNumber,
  right: Decimal | MixedNumber,
): SurfaceError {
  return { type: 'AdjacentNumbers', args: [left, right] };
}
