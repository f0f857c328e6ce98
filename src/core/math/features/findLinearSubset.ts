/**
 * Feature: which parameters of a regression enter linearly, so that they need not be searched for. A
 * product of two parameters is linear in either, but not in both together: the larger set wins.
 */
import {
  Add,
  Broadcast,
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
import { maybeRational } from '../maybe-rational';
import type { Symbols } from '../parsenode/base';

declare module '#core/math/parsenode/expression' {
  interface Expression {
    /** Marks symbols such that the node is linear in all marked ones together. */
    findLinearSubset(symbols: Symbols): boolean[];
  }
}

export function install(): void {
  Expression.prototype.findLinearSubset = function (symbols) {
    return areIndependent(this, symbols);
  };
  FreeVariable.prototype.findLinearSubset = (symbols) => symbols.map(() => true);
  for (const { prototype } of [Add, Subtract, Negative, List]) {
    prototype.findLinearSubset = function (symbols) {
      return inCommon(
        symbols,
        this.args.map((arg) => arg.findLinearSubset(symbols)),
      );
    };
  }
  Multiply.prototype.findLinearSubset = function (symbols) {
    const [left, right] = this.args;
    const throughLeft = throughFactor(left, right, symbols);
    const throughRight = throughFactor(right, left, symbols);
    return count(throughRight) > count(throughLeft) ? throughRight : throughLeft;
  };
  Divide.prototype.findLinearSubset = function (symbols) {
    return throughFactor(this.args[0], this.args[1], symbols);
  };
  Piecewise.prototype.findLinearSubset = function (symbols) {
    const [condition, ...branches] = this.args;
    return inCommon(symbols, [
      areIndependent(condition, symbols),
      ...branches.map((branch) => branch.findLinearSubset(symbols)),
    ]);
  };
  // A list that depends on parameters enters like a term that depends on them in the same way.
  Broadcast.prototype.findLinearSubset = function (symbols) {
    const terms = new Map<string, Expression>();
    for (const [index, list] of this._lists.entries()) {
      if (!symbols.some((symbol) => list.dependsOn(symbol))) continue;
      terms.set(this._replacedSymbols[index], termLike(list, symbols));
    }
    return this._expression.substitute(terms).findLinearSubset(symbols);
  };
}

function areIndependent(node: Expression, symbols: Symbols): boolean[] {
  return symbols.map((symbol) => !node.dependsOn(symbol));
}

/** Linear through one factor, as long as the other one does not vary. */
function throughFactor(factor: Expression, other: Expression, symbols: Symbols): boolean[] {
  return inCommon(symbols, [factor.findLinearSubset(symbols), areIndependent(other, symbols)]);
}

function inCommon(symbols: Symbols, subsets: readonly boolean[][]): boolean[] {
  return symbols.map((_, index) => subsets.every((subset) => subset[index]));
}

function count(subset: readonly boolean[]): number {
  return subset.filter((isLinear) => isLinear).length;
}

function termLike(list: List, symbols: Symbols): Expression {
  const isLinear = list.findLinearSubset(symbols);
  const square = new Constant(maybeRational(2, 1));
  return symbols
    .map((symbol, index): [Expression, boolean] => [new FreeVariable(symbol), isLinear[index]])
    .filter((_, index) => list.dependsOn(symbols[index]))
    .map(([variable, linear]) => (linear ? variable : new Exponent([variable, square])))
    .reduce((sum, term) => new Add([sum, term]));
}
