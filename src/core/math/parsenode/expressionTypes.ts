/** The operators. What they compute and which types they take is installed by the features. */
import { ScalarExpression } from './expression';

export class Add extends ScalarExpression {}

export class Subtract extends ScalarExpression {}

export class Multiply extends ScalarExpression {}

export class Divide extends ScalarExpression {}

/** A power that also has real values for some negative bases. */
export class Exponent extends ScalarExpression {}

/** A power that the plain power of floats computes. */
export class RawExponent extends Exponent {}

export class Negative extends ScalarExpression {}

export class And extends ScalarExpression {
  override isInequality(): boolean {
    return this.args[0].isInequality() && this.args[1].isInequality();
  }
}

export class PercentOf extends ScalarExpression {}
