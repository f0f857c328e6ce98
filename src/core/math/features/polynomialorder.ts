/** Feature: the degree of a resolved tree as a polynomial in one variable. */
import {
  Add,
  Constant,
  Divide,
  Exponent,
  Expression,
  FreeVariable,
  List,
  Multiply,
  Negative,
  Piecewise,
  Subtract,
} from '#parsenodes';

declare module '#core/math/parsenode/expression' {
  interface Expression {
    /** 0, 1, 2 and so on, or infinity where the tree is no polynomial in the symbol. */
    polynomialOrder(symbol: string): number;
  }
}

export function install(): void {
  // The answer for node types without a rule of their own: `\sin(y)` has order 0 in x, `\sin(x)`
  // has none.
  Expression.prototype.polynomialOrder = function (symbol) {
    return this.dependsOn(symbol) ? Number.POSITIVE_INFINITY : 0;
  };
  FreeVariable.prototype.polynomialOrder = function (symbol) {
    return this._symbol === symbol ? 1 : 0;
  };
  Constant.prototype.polynomialOrder = () => 0;

  for (const { prototype } of [Add, Subtract, Negative]) {
    prototype.polynomialOrder = function (symbol) {
      // Terms that cancel still count: with both squares left in the tree, x^2 - x^2 has order 2.
      // So this is an upper bound.
      return Math.max(...ordersOf(this, symbol));
    };
  }
  Multiply.prototype.polynomialOrder = function (symbol) {
    const [left, right] = ordersOf(this, symbol);
    return left + right;
  };
  Divide.prototype.polynomialOrder = function (symbol) {
    const [numerator, denominator] = ordersOf(this, symbol);
    return denominator > 0 ? Number.POSITIVE_INFINITY : numerator;
  };
  Exponent.prototype.polynomialOrder = function (symbol) {
    const [base, exponent] = ordersOf(this, symbol);
    // Has to come before the look at the power. Otherwise y^0.5, which is constant in x, would
    // come out as infinity.
    if (base === 0 && exponent === 0) return 0;
    // A power that is no constant becomes 0 and so fails the test below: 2^x gets infinity. For
    // `(x+1)^3` the result is 1 * 3 = 3.
    const power = this.args[1] instanceof Constant ? Number(this.args[1].asValue()) : 0;
    return power > 0 && Number.isInteger(power) ? base * power : Number.POSITIVE_INFINITY;
  };
  // The condition is carried over to the solutions, see `extractConditions`.
  Piecewise.prototype.polynomialOrder = function (symbol) {
    if (!this.dependsOn(symbol)) return 0;
    const [, whereTrue, elsewhere] = this.args;
    // NaN in the last place means that there is no other branch. So `\{x>0:x\}` has order 1, but
    // `\{x>0:x,-x\}` has infinity.
    const isRestriction = elsewhere instanceof Constant && elsewhere.isNaN();
    return isRestriction ? whereTrue.polynomialOrder(symbol) : Number.POSITIVE_INFINITY;
  };
  // Holds even for a list without the symbol, unlike the general rule above.
  List.prototype.polynomialOrder = () => Number.POSITIVE_INFINITY;
}

function ordersOf({ args }: Expression, symbol: string): number[] {
  const orders: number[] = [];
  for (const arg of args) orders.push(arg.polynomialOrder(symbol));
  return orders;
}
