/**
 * Feature: the coefficients of a resolved tree as a polynomial in one variable, from the constant one
 * up. They are trees that nobody has simplified: resolve those that you need.
 *
 * Ask `polynomialOrder` before. Up to the second order nothing here throws.
 */
import {
  Add,
  Constant,
  Divide,
  Exponent,
  Expression,
  FreeVariable,
  Multiply,
  Negative,
  Piecewise,
  Subtract,
} from '#parsenodes';
import builtinframe from '../builtinframe';
import { maybeRational } from '../maybe-rational';
import { defaultPolicy } from '../policy';

declare module '#core/math/parsenode/expression' {
  interface Expression {
    /** The k-th entry multiplies the k-th power of the symbol; a missing one is 0. */
    getPolynomialCoefficients(symbol: string): Expression[];
  }
}

export function install(): void {
  Expression.prototype.getPolynomialCoefficients = function (symbol) {
    if (this.dependsOn(symbol)) throw new Error('Unimplemented polynomialCoefficient call');
    return [this];
  };
  FreeVariable.prototype.getPolynomialCoefficients = function (symbol) {
    return this._symbol === symbol ? [constant(0), constant(1)] : [this];
  };

  Add.prototype.getPolynomialCoefficients = function (symbol) {
    return combine(coefficientsOf(this, symbol), (a, b) => (a && b ? new Add([a, b]) : (a ?? b!)));
  };
  Subtract.prototype.getPolynomialCoefficients = function (symbol) {
    return combine(coefficientsOf(this, symbol), (a, b) => {
      if (!b) return a!;
      return a ? new Subtract([a, b]) : new Negative([b]);
    });
  };
  Negative.prototype.getPolynomialCoefficients = function (symbol) {
    return coefficientsOf(this, symbol)[0].map((coefficient) => new Negative([coefficient]));
  };
  Multiply.prototype.getPolynomialCoefficients = function (symbol) {
    const [left, right] = coefficientsOf(this, symbol);
    return expand(left, right);
  };
  Divide.prototype.getPolynomialCoefficients = function (symbol) {
    const [numerator, denominator] = coefficientsOf(this, symbol);
    if (denominator.length > 1) throw new Error("Can't solve for variable in denominator");
    return numerator.map((coefficient) => new Divide([coefficient, denominator[0]]));
  };
  Exponent.prototype.getPolynomialCoefficients = function (symbol) {
    const [base, exponent] = coefficientsOf(this, symbol);
    if (exponent.length > 1) throw new Error("can't solve for variable in exponent");
    if (base.length === 1) return [new Exponent([base[0], exponent[0]])];
    const power = this.args[1] instanceof Constant && this.args[1].asValue();
    if (power === 1) return base;
    if (power === 2) return expand(base, base);
    throw new Error('Unable to compile polynomial representation');
  };
  Piecewise.prototype.getPolynomialCoefficients = function (symbol) {
    return this.dependsOn(symbol) ? this.args[1].getPolynomialCoefficients(symbol) : [this];
  };
}

/** The coefficients as numbers; NaN stands for one that depends on other symbols. */
export function coefficientValues(polynomial: Expression, symbol: string): number[] {
  return polynomial
    .getPolynomialCoefficients(symbol)
    .map((node) => Number(node.getConcreteTree(defaultPolicy, builtinframe).asValue()));
}

function constant(value: number): Constant {
  return new Constant(maybeRational(value, 1));
}

function coefficientsOf({ args }: Expression, symbol: string): Expression[][] {
  const coefficients: Expression[][] = [];
  for (const arg of args) coefficients.push(arg.getPolynomialCoefficients(symbol));
  return coefficients;
}

/** Combines the coefficients of two arguments at each power that one of them has. */
function combine(
  [a, b]: readonly Expression[][],
  atPower: (a: Expression | undefined, b: Expression | undefined) => Expression,
): Expression[] {
  const length = Math.max(a.length, b.length);
  return Array.from({ length }, (_, power) => atPower(a[power], b[power]));
}

function expand(a: readonly Expression[], b: readonly Expression[]): Expression[] {
  const result: Expression[] = [];
  for (const [i, factor] of a.entries()) {
    for (const [j, otherFactor] of b.entries()) {
      const term = new Multiply([factor, otherFactor]);
      result[i + j] = result[i + j] ? new Add([result[i + j], term]) : term;
    }
  }
  return result;
}
