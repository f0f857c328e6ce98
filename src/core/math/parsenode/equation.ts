import { Base } from './base';
import { Comparator } from './comparator';
import type { Expression } from './expression';
import { Subtract } from './expressionTypes';

export class Equation extends Base {
  readonly _lhs: Expression;
  readonly _rhs: Expression;
  readonly _difference: Subtract;

  constructor(lhs: Expression, rhs: Expression) {
    super();
    this._lhs = lhs;
    this._rhs = rhs;
    this._difference = new Subtract([lhs, rhs]);
    this.mergeDependencies(lhs, rhs);
  }

  asComparator(): Expression {
    return new Comparator['=']([this._lhs, this._rhs]);
  }
}
