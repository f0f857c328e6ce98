/** Feature: copies of a tree with other nodes in place of some variables. */
import {
  Broadcast,
  Constant,
  Expression,
  FreeVariable,
  Identifier,
  OptimizedRegression,
  Seed,
  SolvedEquation,
} from '#parsenodes';

/** The nodes to put in, by the symbol that they replace. */
export type Substitution = ReadonlyMap<string, Expression>;

declare module '#core/math/parsenode/expression' {
  interface Expression {
    /** Parts in which nothing is replaced stay shared. */
    substitute(nodes: Substitution): Expression;
  }
}
declare module '#core/math/parsenode/solutions' {
  interface SolvedEquation {
    substitute(nodes: Substitution): SolvedEquation;
  }
  interface OptimizedRegression {
    substitute(nodes: Substitution): OptimizedRegression;
  }
}

export function install(): void {
  Expression.prototype.substitute = function (nodes) {
    const args: Expression[] = [];
    for (const arg of this.args) args.push(arg.substitute(nodes));
    return replaceArgs(this, args);
  };
  for (const { prototype } of [Identifier, FreeVariable]) {
    prototype.substitute = function (nodes) {
      return nodes.get(this._symbol) ?? this;
    };
  }
  for (const { prototype } of [Constant, Seed]) {
    prototype.substitute = function () {
      return this;
    };
  }
  // A loop inside another can have the same symbols, which then mean its own elements.
  Broadcast.prototype.substitute = function (nodes) {
    const own = this._replacedSymbols;
    const outer = new Map([...nodes].filter(([symbol]) => !own.includes(symbol)));
    const lists = this._lists.map((list) => list.substitute(nodes));
    return replaceArgs(this, [this._expression.substitute(outer), ...lists]);
  };

  SolvedEquation.prototype.substitute = function (nodes) {
    return new SolvedEquation(
      this._symbol,
      this._expression.substitute(nodes),
      this.branchMultiplier,
    );
  };
  OptimizedRegression.prototype.substitute = function (nodes) {
    const model = this.model instanceof Expression ? this.model.substitute(nodes) : this.model;
    return new OptimizedRegression(
      this.parameters,
      this.residuals,
      this.statistics,
      model,
      this.info,
    );
  };
}

function replaceArgs(node: Expression, args: readonly Expression[]): Expression {
  return args.every((arg, index) => arg === node.args[index]) ? node : node.copyWithArgs(args);
}
