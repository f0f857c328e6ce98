/**
 * Feature: the last step of resolving a node. Whatever no longer depends on a free symbol is computed
 * at once, exactly where the numbers allow, and powers take a form that is cheap to evaluate.
 */
import {
  Add,
  And,
  Broadcast,
  BuiltInFunction,
  Constant,
  Distribution,
  Divide,
  DoubleReducerFunction,
  Exponent,
  Expression,
  ExtendSeed,
  FreeVariable,
  Integral,
  List,
  ListAccess,
  Multiply,
  Negative,
  OrderedPair,
  OrderedPairAccess,
  Piecewise,
  Product,
  RawExponent,
  RepeatedOperator,
  RGBColor,
  ScalarExpression,
  Seed,
  Subtract,
  Sum,
} from '#parsenodes';
import { parseError, productInfiniteBoundError, sumInfiniteBoundError } from '../errormsg';
import type { Value } from '../functions';
import * as exact from '../maybe-rational';
import type { Policy } from '../policy';
import { withCare } from '../quadrature';
import reconstituteNode from '../reconstitute-node';
import type { Evaluable } from './scalarEvalExpression';

declare module '#core/math/parsenode/expression' {
  interface Expression {
    /** The node over these resolved arguments, or a simpler one with the same value. */
    _constantCollapsedCopy(policy: Policy, args: readonly Expression[]): Expression;
  }
}

type Collapse = Expression['_constantCollapsedCopy'];
type ExactOperation = (...values: exact.MaybeRational[]) => exact.MaybeRational;

export function install(): void {
  const copy: Collapse = function (this: Expression, _policy, args) {
    return this.copyWithArgs(args);
  };
  for (const { prototype } of [Expression, OrderedPair, RGBColor, Distribution]) {
    prototype._constantCollapsedCopy = copy;
  }
  FreeVariable.prototype._constantCollapsedCopy = function () {
    return this;
  };
  ScalarExpression.prototype._constantCollapsedCopy = evaluateFixed;

  installOperators();
  installPowers();
  installRounding();
  installLists();
  installLoops();
  ExtendSeed.prototype._constantCollapsedCopy = function (_policy, args) {
    const seed = this.copyWithArgs(args);
    return args.every(isFixed) ? new Seed(seed.asValue()) : seed;
  };
}

function installOperators(): void {
  // A factor 0 stays: the other one may be undefined somewhere.
  for (const [{ prototype }, operation, neutral] of [
    [Add, exact.add, 0],
    [Multiply, exact.mul, 1],
  ] as const) {
    prototype._constantCollapsedCopy = function (_policy, args) {
      const [a, b] = args;
      const value = fold(operation, args);
      if (value) return value;
      if (isValue(a, neutral)) return b;
      return isValue(b, neutral) ? a : this.copyWithArgs(args);
    };
  }
  Subtract.prototype._constantCollapsedCopy = function (_policy, args) {
    const [a, b] = args;
    const difference = fold(exact.sub, args);
    if (difference) return difference;
    if (isValue(a, 0)) return new Negative([b]);
    return isValue(b, 0) ? a : this.copyWithArgs(args);
  };
  Divide.prototype._constantCollapsedCopy = function (_policy, args) {
    const [a, b] = args;
    return fold(exact.div, args) ?? (isValue(b, 1) ? a : this.copyWithArgs(args));
  };
  Negative.prototype._constantCollapsedCopy = function (_policy, args) {
    const [a] = args;
    return fold(exact.neg, args) ?? (a instanceof Negative ? a.args[0] : this.copyWithArgs(args));
  };
  And.prototype._constantCollapsedCopy = function (_policy, args) {
    const [a, b] = args;
    if (isValue(a, true)) return b;
    if (isValue(b, true)) return a;
    return isValue(a, false) || isValue(b, false) ? new Constant(false) : this.copyWithArgs(args);
  };
  Piecewise.prototype._constantCollapsedCopy = function (_policy, args) {
    const [condition, whereTrue, elsewhere] = args;
    if (isValue(condition, true)) return whereTrue;
    return isValue(condition, false) ? elsewhere : this.copyWithArgs(args);
  };
}

function installPowers(): void {
  Exponent.prototype._constantCollapsedCopy = function (_policy, args) {
    const [base, power] = args;
    return fold(exact.pow, args) ?? simplerPower(base, power) ?? this.copyWithArgs(args);
  };
  BuiltInFunction.nthroot.prototype._constantCollapsedCopy = function (policy, args) {
    const [radicand, index] = args;
    if (!(index instanceof Constant)) return this.copyWithArgs(args);
    const power = new Constant(exact.reciprocal(index.asMaybeRationalValue()));
    const asPower = [radicand, power];
    return (
      fold(exact.nthroot, args) ?? new Exponent(asPower)._constantCollapsedCopy(policy, asPower)
    );
  };
  const exactOnly: [{ prototype: Expression }, ExactOperation][] = [
    [RawExponent, exact.pow],
    [BuiltInFunction.mod, exact.mod],
    [BuiltInFunction.sqrt, exact.sqrt],
    [BuiltInFunction.abs, exact.abs],
  ];
  for (const [{ prototype }, operation] of exactOnly) {
    prototype._constantCollapsedCopy = function (_policy, args) {
      return fold(operation, args) ?? this.copyWithArgs(args);
    };
  }
}

/** Where only rounding keeps a double from a whole number, that is its floor and its ceiling, too. */
function installRounding(): void {
  for (const { prototype } of [BuiltInFunction.floor, BuiltInFunction.ceil]) {
    prototype._constantCollapsedCopy = function (policy, args) {
      const [x] = args;
      if (!(x instanceof Constant)) return this.copyWithArgs(args);
      const whole = new Constant(exact.maybeRational(Math.round(Number(x.asValue())), 1));
      const isWhole = isValue(fold(exact.sub, [whole, x])!, 0);
      return isWhole ? whole : evaluateFixed.call(this, policy, args);
    };
  }
}

/**
 * A power that needs less than the general one, which also finds the real roots of negative bases.
 * Undefined where the general power is needed.
 */
function simplerPower(base: Expression, power: Expression): Expression | undefined {
  if (base instanceof Constant) {
    const value = base.asValue();
    if (value === Math.E) return new BuiltInFunction.exp([power]);
    if (typeof value === 'number' && value > 0) return new RawExponent([base, power]);
  }
  if (!(power instanceof Constant)) return undefined;
  const value = Number(power.asValue());
  if (value === 1) return base;
  if (value === Math.floor(value)) return new RawExponent([base, power]);
  const fraction = power.asMaybeRationalValue();
  if (!exact.isRational(fraction)) return undefined;
  if (fraction.d % 2 === 0) return new RawExponent([base, power]);
  const sign = fraction.n % 2 === 0 ? constantOne() : new BuiltInFunction.sign([base]);
  return new Multiply([sign, new RawExponent([new BuiltInFunction.abs([base]), power])]);
}

function constantOne(): Constant {
  return new Constant(exact.maybeRational(1, 1));
}

function installLists(): void {
  ListAccess.prototype._constantCollapsedCopy = function (policy, args) {
    const [list, index] = args;
    if (!(index instanceof Constant)) return this.copyWithArgs(args);
    return list.elementAt(policy, Number(index.asValue()) - 1);
  };
  OrderedPairAccess.prototype._constantCollapsedCopy = function (policy, args) {
    const [point, index] = args;
    const isKnown = index instanceof Constant && point instanceof OrderedPair;
    return isKnown ? point.elementAt(policy, Number(index.asValue()) - 1) : this.copyWithArgs(args);
  };
  Broadcast.prototype._constantCollapsedCopy = function (_policy, args) {
    const [body, ...lists] = args;
    const broadcast = this.copyWithArgs(args);
    if (broadcast.getDependencies().length > 0) return broadcast;
    const { fn } = body.getCompiledFunction<Value>(this._replacedSymbols);
    const columns = valuesOf(lists) as number[][];
    const values = Array.from({ length: broadcast.length }, (_, index) =>
      withCare(() => fn(...columns.map((column) => column[index]))),
    );
    return reconstituteNode(broadcast.valueType, values);
  };

  DoubleReducerFunction.prototype._constantCollapsedCopy = function (_policy, args) {
    if (!args.every(isFixed)) return this.copyWithArgs(args);
    const lists = valuesOf(args) as Value[][];
    const length = Math.min(...lists.map((list) => list.length));
    const value = this.evaluate(lists.map((list) => list.slice(0, length)));
    return reconstituteNode(this.valueType, value);
  };
  BuiltInFunction.total.prototype._constantCollapsedCopy = function (policy, args) {
    const sum = exactTotal(args[0]);
    return sum === undefined ? evaluateFixed.call(this, policy, args) : new Constant(sum);
  };
  // The deviations from an exact mean add up to 0.
  BuiltInFunction.mean.prototype._constantCollapsedCopy = function (policy, args) {
    const sum = exactTotal(args[0]);
    if (!exact.isRational(sum)) return evaluateFixed.call(this, policy, args);
    const length = exact.maybeRational((args[0] as List).length, 1);
    return new Constant(exact.div(sum, length));
  };
}

/** Undefined unless all elements are known. */
function exactTotal(list: Expression): exact.MaybeRational | undefined {
  const isKnown = list instanceof List && list.args.every((arg) => arg instanceof Constant);
  return isKnown ? exact.total(list.asMaybeRationalValue()) : undefined;
}

function evaluateFixed(
  this: ScalarExpression,
  _policy: Policy,
  args: readonly Expression[],
): Expression {
  if (!args.every(isFixed)) return this.copyWithArgs(args);
  const node = this as ScalarExpression & Evaluable;
  return reconstituteNode(node.valueType, node.evaluate(valuesOf(args)));
}

function installLoops(): void {
  Integral.prototype._constantCollapsedCopy = function (_policy, args) {
    const [, lower, upper, body] = args;
    const integral = this.copyWithArgs(args) as Integral;
    const isFree = !body.dependsOn(integral._differential._symbol);
    if (!(lower instanceof Constant && upper instanceof Constant)) {
      return isFree ? new Multiply([body, new Subtract([upper, lower])]) : integral;
    }
    const [from, to] = [Number(lower.asValue()), Number(upper.asValue())];
    if (body instanceof Constant) return new Constant(Number(body.asValue()) * (to - from));
    if (isFree) return new Multiply([body, new Constant(to - from)]);
    const isKnown = body.getDependencies().length === 1;
    return isKnown ? new Constant(integral.evaluate(from, to, body)) : integral;
  };
  RepeatedOperator.prototype._constantCollapsedCopy = function (_policy, args) {
    const [, lower, upper, body] = args;
    for (const bound of [lower, upper]) {
      if (bound instanceof Constant && !Number.isFinite(bound.asValue())) {
        if (this instanceof Sum) throw sumInfiniteBoundError();
        throw this instanceof Product ? productInfiniteBoundError() : parseError();
      }
    }
    const node = this.copyWithArgs(args) as RepeatedOperator;
    if (!(lower instanceof Constant && upper instanceof Constant)) return node;
    const [first, last] = [Number(lower.asValue()), Number(upper.asValue())];
    if (body instanceof Constant) {
      return new Constant(node.evaluateConstant([first, last, Number(body.asValue())]));
    }
    const isKnown = body.getDependencies().every((symbol) => symbol === node._index._symbol);
    return isKnown ? new Constant(withCare(() => node.evaluate(first, last, body))) : node;
  };
}

/** The exact result of constant arguments; undefined when one of them is not constant. */
function fold(operation: ExactOperation, args: readonly Expression[]): Constant | undefined {
  const values: exact.MaybeRational[] = [];
  for (const arg of args) {
    if (!(arg instanceof Constant)) return undefined;
    values.push(arg.asMaybeRationalValue());
  }
  return new Constant(operation(...values));
}

function isValue(node: Expression, value: number | boolean): boolean {
  return node instanceof Constant && node.asValue() === value;
}

function isFixed(node: Expression): boolean {
  return node.getDependencies().length === 0;
}

function valuesOf(nodes: readonly Expression[]): Value[] {
  return nodes.map((node) => node.asValue() as Value);
}
