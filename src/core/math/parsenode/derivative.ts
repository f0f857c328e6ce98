import { type Expression, ScalarExpression } from './expression';
import type { Identifier } from './identifier';

/** The derivative of its argument, as written. */
export class Derivative extends ScalarExpression {
  /** The variable to differentiate by. */
  readonly _symbol: string;

  constructor(variable: Identifier | string, args: readonly Expression[]) {
    super(args);
    this._symbol = typeof variable === 'string' ? variable : variable._symbol;
  }

  override copyWithArgs(args: readonly Expression[]): Derivative {
    return new Derivative(this._symbol, args);
  }
}
