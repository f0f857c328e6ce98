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
    return carryOver(this, this.args, symbol, solution);
  };
  Piecewise.prototype.extractConditions = function (symbol, solution) {
    const [condition, ...branches] = this.args;
    if (!condition.dependsOn(symbol)) return carryOver(this, branches, symbol, solution);
    const atSolution = condition.substitute(new Map([[symbol, solution]]));
    return new Piecewise([atSolution, solution, new Constant(Number.NaN)]);
  };
}

function carryOver(
  node: Expression,
  args: readonly Expression[],
  symbol: string,
  solution: Expression,
): Expression {
  if (!node.dependsOn(symbol)) return solution;
  return args.reduce((found, arg) => arg.extractConditions(symbol, found), solution);
}
