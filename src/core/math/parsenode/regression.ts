/** The statement `lhs ~ model`, which asks for the values of the model's free symbols. */
import { Base } from './base';
import type { Expression } from './expression';
import { Subtract } from './expressionTypes';
import { FunctionCall } from './functioncall';
import { Identifier } from './identifier';

export class Regression extends Base {
  readonly isLhsSimple: boolean;
  readonly _logLhs: FunctionCall;
  /** The residuals. */
  readonly _difference: Subtract;
  readonly _logDifference: Subtract;

  constructor(
    readonly _lhs: Expression,
    readonly _rhs: Expression,
  ) {
    super();
    this.isLhsSimple = _lhs instanceof Identifier;
    this._logLhs = new FunctionCall('ln', [_lhs]);
    this._difference = new Subtract([_lhs, _rhs]);
    this._logDifference = new Subtract([this._logLhs, new FunctionCall('ln', [_rhs])]);
    this.mergeDependencies(_lhs, _rhs);
  }

  override get isRegression(): boolean {
    return true;
  }

  /** The free symbols get their values from the fit. */
  override getSliderVariables(): string[] {
    return [];
  }
}
