/*
 * Keeps both sides of an equation together with their difference, and builds the matching
 * comparison only on request.
 */
import { Base } from './base';
import { Comparator } from './comparator';
import type { Expression } from './expression';
import { Subtract } from './expressionTypes';

export class Equation extends Base {
  readonly _difference: Subtract;

  constructor(
    readonly _lhs: Expression,
    readonly _rhs: Expression,
  ) {
    super();
    this._difference = new Subtract([_lhs, _rhs]);
    // Base was constructed without symbols, so those of both sides are added here.
    this.mergeDependencies(_lhs, _rhs);
  }

  asComparator(): Expression {
    return new Comparator['=']([this._lhs, this._rhs]);
  }
}
