/** Feature: whether an equation or comparison says directly what a variable is. */
import { Base, BaseComparator, Broadcast, Equation, FreeVariable } from '#parsenodes';

declare module '#core/math/parsenode/base' {
  interface Base {
    /**
     * False where a variable stands on the left and an expression of other variables on the right, and
     * on everything that compares nothing.
     */
    isImplicit(): boolean;
  }
}

export function install(): void {
  Base.prototype.isImplicit = () => false;
  Equation.prototype.isImplicit = function () {
    return isImplicitPair(this._lhs, this._rhs);
  };
  BaseComparator.prototype.isImplicit = function () {
    return isImplicitPair(this.args[0], this.args[1]);
  };
  Broadcast.prototype.isImplicit = function () {
    return this._expression.isImplicit();
  };
}

function isImplicitPair(left: Base, right: Base): boolean {
  return !(left instanceof FreeVariable) || right.dependsOn(left._symbol);
}
