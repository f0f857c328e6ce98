/** The statement `lhs ~ model`, which asks for the values of the model's free symbols. */
import { Base } from './base';
import type { Expression } from './expression';
import { Subtract } from './expressionTypes';
import { FunctionCall } from './functioncall';
import { Identifier } from './identifier';

export class Regression extends Base {
  readonly _lhs: Expression;
  readonly _rhs: Expression;
  readonly isLhsSimple: boolean;
  readonly _logLhs: FunctionCall;
  /** The residuals. */
  readonly _difference: Subtract;
  readonly _logDifference: Subtract;

  constructor(lhs: Expression, rhs: Expression) {
    super();
    this._lhs = lhs;
    this._rhs = rhs;
    this.isLhsSimple = lhs instanceof Identifier;
    this._logLhs = new FunctionCall('ln', [lhs]);
    this._difference = new Subtract([lhs, rhs]);
    this._logDifference = new Subtract([this._logLhs, new FunctionCall('ln', [rhs])]);
    this.mergeDependencies(lhs, rhs);
  }

  override get isRegression(): boolean {
    return true;
  }

  /** The free symbols get their values from the fit. */
  override getSliderVariables(): string[] {
    return [];
  }
}
