/**
 * Feature: the elements of lists, points and colours, counted from 0. An element that does not exist
 * is NaN.
 */
import { Broadcast, Constant, Expression, List, OrderedPair, RGBColor } from '#parsenodes';
import builtinframe from '../builtinframe';
import type { Policy } from '../policy';
import { ValueType } from '../types';

declare module '#core/math/parsenode/expression' {
  interface Expression {
    /** Only lists, points and colours have elements. The index of a list is rounded down. */
    elementAt(policy: Policy, index: number): Expression;
  }
}

interface Elements {
  eachElement(policy: Policy, callback: (element: Expression, index: number) => void): void;
  mapElements<Result>(
    policy: Policy,
    callback: (element: Expression, index: number) => Result,
  ): Result[];
}

declare module '#core/math/parsenode/list' {
  interface List extends Elements {}
  /** Each access computes the element anew: take them all at once where all are needed. */
  interface Broadcast extends Elements {
    asList(policy: Policy): List;
  }
}

export function install(): void {
  // This is the fallback for node types that have no version of their own below. Asking such a
  // node is a mistake of the caller, so it throws instead of giving NaN.
  Expression.prototype.elementAt = function () {
    throw new Error(`Programming Error: a node of type ${this.type} has no elements`);
  };
  List.prototype.elementAt = function (_policy, index) {
    // A negative index, NaN or an index past the end finds no entry in the array and so falls
    // through to the NaN element: -0.5 is rounded down to -1.
    return this.args[Math.floor(index)] ?? missing(this);
  };
  Broadcast.prototype.elementAt = function (policy, index) {
    const position = Math.floor(index);
    // The condition is negated as a whole so that a NaN position, for which both comparisons are
    // false, is caught too.
    if (!(position >= 0 && position < this.length)) return missing(this);
    // Symbols and lists run in parallel: each loop symbol gets the element of the list with its
    // own number, all read at the same position.
    const elements = new Map(
      this._replacedSymbols.map((symbol, list) => [symbol, this._lists[list].args[position]]),
    );
    // Putting the elements in can leave an operation on constants, so the result is resolved
    // again. Free symbols stay: the first element of [1,2,3]^2+[10,20]x still depends on x.
    return this._expression.substitute(elements).getConcreteTree(policy, builtinframe);
  };
  OrderedPair.prototype.elementAt = coordinateAt(2);
  RGBColor.prototype.elementAt = coordinateAt(3);

  for (const { prototype } of [List, Broadcast]) {
    prototype.eachElement = function (policy, callback) {
      for (let index = 0; index < this.length; index++) {
        callback(this.elementAt(policy, index), index);
      }
    };
    prototype.mapElements = function (policy, callback) {
      return Array.from({ length: this.length }, (_, index) =>
        callback(this.elementAt(policy, index), index),
      );
    };
  }
  Broadcast.prototype.asList = function (policy) {
    // The loop is written out here, but the elements may still vary with free symbols.
    return new List(this.mapElements(policy, (element) => element));
  };
}

function missing({ valueType }: Expression): Expression {
  const nan = new Constant(Number.NaN);
  if (valueType === ValueType.ListOfPoint) return new OrderedPair([nan, nan]);
  return valueType === ValueType.ListOfColor ? new RGBColor([nan, nan, nan]) : nan;
}

function coordinateAt(count: number): Expression['elementAt'] {
  return function (this: Expression, _policy, index) {
    // Unlike a list, nothing is rounded: a fractional index is no key of the array, so (3,4) gives
    // 4 at 1 but NaN at 0.5.
    return index < count && this.args[index] ? this.args[index] : new Constant(Number.NaN);
  };
}
