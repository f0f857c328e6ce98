/** The operators. What they compute and which types they take is installed by the features. */
import { ScalarExpression } from './expression';

export class Add extends ScalarExpression {
  override get type(): string {
    return 'Add';
  }
}

export class Subtract extends ScalarExpression {
  override get type(): string {
    return 'Subtract';
  }
}

export class Multiply extends ScalarExpression {
  override get type(): string {
    return 'Multiply';
  }
}

export class Divide extends ScalarExpression {
  override get type(): string {
    return 'Divide';
  }
}

/** A power that also has real values for some negative bases. */
export class Exponent extends ScalarExpression {
  override get type(): string {
    return 'Exponent';
  }
}

/** A power that the plain power of floats computes. */
export class RawExponent extends Exponent {
  override get type(): string {
    return 'RawExponent';
  }
}

export class Negative extends ScalarExpression {
  override get type(): string {
    return 'Negative';
  }
}

export class And extends ScalarExpression {
  override get type(): string {
    return 'And';
  }

  override isInequality(): boolean {
    return this.args[0].isInequality() && this.args[1].isInequality();
  }
}

export class PercentOf extends ScalarExpression {
  override get type(): string {
    return 'PercentOf';
  }
}
