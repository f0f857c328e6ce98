/** Numbers, kept exact where they can be, and truth values. */
import { type EvalStrings, literal, type Value } from '../functions';
import { asFloat, isRational, type MaybeRational, maybeRational } from '../maybe-rational';
import { ValueType } from '../types';
import { type Expression, ScalarExpression } from './expression';

const noArgs: readonly Expression[] = [];

/**
 * A leaf of the tree: its value sits in the node itself, and readers get it either exact or as a
 * float.
 */
export class Constant extends ScalarExpression {
  readonly _constantValue: MaybeRational | boolean;

  constructor(value: MaybeRational | boolean) {
    super(noArgs);
    // A plain number is stored as maybeRational returns it for a denominator of 1; a rational or a
    // truth value is kept as given.
    this._constantValue = typeof value === 'number' ? maybeRational(value, 1) : value;
    // The super call has already set the type to Number, so only a truth value has to change it.
    if (typeof value === 'boolean') this.valueType = ValueType.Bool;
    else if (typeof value !== 'number' && !isRational(value)) {
      throw new Error(
        `Constant node expects value of type number or boolean, but saw ${typeof value}`,
      );
    }
  }

  override get isConstant(): boolean {
    return true;
  }

  /**
   * With no arguments to replace, the node can stand for its own copy; the inherited version would
   * pass the argument list to the constructor as the value.
   */
  override copyWithArgs(): Constant {
    return this;
  }

  override asValue(): number | boolean {
    const value = this._constantValue;
    return typeof value === 'boolean' ? value : asFloat(value);
  }

  /** The exact number; NaN for a truth value. */
  asMaybeRationalValue(): MaybeRational {
    return typeof this._constantValue === 'boolean' ? Number.NaN : this._constantValue;
  }

  override getEvaluationInfo(): { val: Value }[] {
    return [{ val: this.asValue() }];
  }

  /**
   * False for a truth value, although asMaybeRationalValue gives NaN for it.
   */
  isNaN(): boolean {
    return Number.isNaN(this.asValue());
  }

  override scalarEvalExpression(): string {
    return literal(this.asValue());
  }

  override getEvalStrings(): EvalStrings {
    return { statements: [], expression: this.scalarEvalExpression() };
  }
}

/** A number written like 1 2/3; it never becomes a slider. */
export class MixedNumber extends Constant {
  override get is_mixed_number(): boolean {
    return true;
  }
}
