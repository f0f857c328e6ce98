/** Turns the records of the expression parser into errors that the user is told of. */
import * as errors from '#core/math/errormsg';
import type { ErrorNode } from '#core/math/parsenode/base';
import type { Decimal, MixedNumber } from '../surface-node';
import type { SurfaceError } from '../surface-node-error';

export function lowerError(error: SurfaceError): ErrorNode {
  switch (error.type) {
    case 'UnexpectedParseError':
    case 'MissingBound':
    case 'EmptyGroup':
    case 'UnexpectedDifferential':
    case 'UnexpectedEnd':
      return errors.parseError();
    case 'InvalidOperatorName':
      return errors.invalidOperatorName();
    case 'UnexpectedCloseDelimiter':
    case 'MissingCloseDelimiter':
      return errors.mismatchedBraces(error.open, error.close);
    case 'UnrecognizedSymbol':
      return error.val === '.'
        ? errors.unexpectedSymbol(error.val)
        : errors.unrecognizedSymbol(error.val);
    case 'EmptyInput':
      return errors.blankExpression();
    case 'BinaryOperatorMissingRight':
    case 'BinaryOperatorMissingLeft':
      return errors.binaryOperatorMissingOperand(error.val);
    case 'UnaryOperatorMissingLeft':
      return errors.unaryOperatorMissingLeft(error.val);
    case 'UnaryOperatorMissingRight':
      return errors.unaryOperatorMissingRight(error.val);
    case 'UnexpectedSubscript':
      return errors.cannotSubscript(error.base);
    case 'PercentMissingOf':
      return errors.percentMissingOf();
    case 'SumMissingBound':
      return errors.sumMissingBound();
    case 'ProductMissingBound':
      return errors.productMissingBound();
    case 'IntegralMissingBound':
      return errors.integralMissingBound();
    case 'SumMissingBody':
      return errors.sumMissingBody();
    case 'ProductMissingBody':
      return errors.productMissingBody();
    case 'IntegralMissingBody':
      return errors.integralMissingBody();
    case 'DerivativeMissingBody':
      return errors.derivativeMissingBody();
    case 'IntegralMissingDifferential':
      return errors.integralMissingDifferential();
    case 'DifferentialWithSuperscript':
      return errors.differentialWithSuperscript();
    case 'FractionMissingNumerator':
      return errors.fractionMissingNumerator();
    case 'FractionMissingDenominator':
      return errors.fractionMissingDenominator();
    case 'FractionEmpty':
      return errors.fractionEmpty();
    case 'EmptySuperscript':
      return errors.emptySuperscript();
    case 'EmptySubscript':
      return errors.emptySubscript();
    case 'InvalidSubscript':
      return errors.invalidSubscript(error.val);
    case 'SuperscriptWithPrime':
      return errors.superscriptWithPrime();
    case 'PrimeWithoutParen':
      return errors.primeWithoutParen();
    case 'UnexpectedPrime':
      return errors.unexpectedPrime();
    case 'EmptyRadical':
      return errors.emptyRadical();
    case 'EmptyRadicalIndex':
      return errors.emptyRadicalIndex();
    case 'EmptySquareBracket':
      return errors.emptySquareBracket();
    case 'EmptyPipe':
      return errors.emptyPipe();
    case 'FunctionMissingArgument':
      return errors.wrongArity(error.val, 1, 0);
    case 'AdjacentNumbers':
      return errors.adjacentNumbers(numberText(error.args[0]), numberText(error.args[1]));
  }
}

function numberText(number: Decimal | MixedNumber): string {
  if (number.type === 'Decimal') return number.val;
  return `${number.whole} ${number.num}/${number.den}`;
}
