import { maybeRational } from '../maybe-rational';
import { Constant } from './constant';
import { type Expression, ScalarExpression } from './expression';

/** The arguments are the condition, the value where it holds and the value elsewhere. */
export class Piecewise extends ScalarExpression {
  /** The value of the first part whose condition holds. */
  static chain(
    parts: readonly { condition: Expression; if_expr: Expression }[],
    otherwise: Expression,
  ): Expression {
    return parts.reduceRight<Expression>(
      (rest, { condition, if_expr }) => new Piecewise([condition, if_expr, rest]),
      otherwise,
    );
  }

  /** Braces without any part: 1 wherever it is defined. */
  static empty(): Piecewise {
    return new Piecewise([
      new Constant(true),
      new Constant(maybeRational(1, 1)),
      new Constant(Number.NaN),
    ]);
  }
}
