/**
 * What can be wrong with an expression, as plain records. The expression parser puts them into
 * `Err` nodes that say where; lowering turns them into messages for the user.
 */
import type { Decimal, MixedNumber } from './surface-node';

/** What the constructors of this module make: one kind each. */
export type SurfaceError = ReturnType<Constructors[keyof Constructors]>;
type Constructors = typeof import('./surface-node-error');

/** For kinds that say everything by their name. */
const plain =
  <Type extends string>(type: Type) =>
  () => ({ type });
/** For kinds that name the text they are about. */
const withText =
  <Type extends string>(type: Type) =>
  (val: string) => ({ type, val });
const withDelimiters =
  <Type extends string>(type: Type) =>
  (open: string, close: string) => ({ type, open, close });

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

export const UnexpectedSubscript = (base: string) => ({
  type: 'UnexpectedSubscript' as const,
  base,
});

export const AdjacentNumbers = (left: Decimal | MixedNumber, right: Decimal | MixedNumber) => ({
  type: 'AdjacentNumbers' as const,
  args: [left, right] as const,
});
