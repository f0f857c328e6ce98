/**
 * Feature: carries conditions over to a solution. A piecewise part without an else counts as its only
 * branch while an equation is solved; what was found must then also fulfil the condition.
 */
import { Constant, Expression, Piecewise } from '#parsenodes';

declare module '#core/math/parsenode/expression' {
  interface Expression {
    /** The solution for the symbol, NaN wherever it breaks a condition of this tree. */
    extractConditions(symbol: string, solution: Expression): Expression;
  }
}

export function install(): void {
  Expression.prototype.extractConditions = function (symbol, solution) {
    if (!this.dependsOn(symbol)) return solution;
    return this.args.reduce((found, arg) => arg.extractConditions(symbol, found), solution);
  };
  Piecewise.prototype.extractConditions = function (symbol, solution) {
    // A part without the symbol belongs to a coefficient, and its condition with it.
    if (!this.dependsOn(symbol)) return solution;
    const [condition, whereTrue] = this.args;
    const found = whereTrue.extractConditions(symbol, solution);
    const atSolution = condition.substitute(new Map([[symbol, found]]));
    return new Piecewise([atSolution, found, new Constant(Number.NaN)]);
  };
}
