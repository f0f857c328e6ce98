/** Feature: whether a symbol has to do with a choice between values. */
import { Expression, Piecewise } from '#parsenodes';

declare module '#core/math/parsenode/expression' {
  interface Expression {
    /** Whether some piecewise part has the symbol in its condition or its branches. */
    piecewiseDependsOn(symbol: string): boolean;
  }
}

export function install(): void {
  Expression.prototype.piecewiseDependsOn = function (symbol) {
    return this.dependsOn(symbol) && this.args.some((arg) => arg.piecewiseDependsOn(symbol));
  };
  Piecewise.prototype.piecewiseDependsOn = function (symbol) {
    return this.dependsOn(symbol);
  };
}
