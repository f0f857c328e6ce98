/**
 * Feature: the last step of resolving a node. Whatever no longer depends on a free symbol is computed
 * at once, exactly where the numbers allow, and powers take a form that is cheap to evaluate.
 */
import {
  Add,
  And,
  BaseComparator,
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
import { hypot } from '../distance';
import { parseError, productInfiniteBoundError, sumInfiniteBoundError } from '../errormsg';
import type { Value } from '../functions';
import * as exact from '../maybe-rational';
import type { Policy } from '../policy';
import { withCare } from '../quadrature';
import reconstituteNode from '../reconstitute-node';
import { ValueType } from '../types';
import {
  angle,
  areConstant,
  compute,
  difference,
  remainder,
  rounded,
  sum,
} from './constantcollapsedcopy/rounding';
import { termsOf } from './constantcollapsedcopy/terms';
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

  // What only rounding keeps apart is equal, such as √3² / 2 and 1.5.
  BaseComparator.prototype._constantCollapsedCopy = function (policy, args) {
    const [, right] = args;
    const areEqual = areConstant(args) && isValue(difference(args), 0);
    return evaluateFixed.call(this, policy, areEqual ? [right, right] : args);
  };
  const { sin, cos, tan, csc, sec, cot } = BuiltInFunction;
  for (const { prototype } of [sin, cos, tan, csc, sec, cot]) {
    prototype._constantCollapsedCopy = function (policy, args) {
      return evaluateFixed.call(this, policy, areConstant(args) ? args.map(angle) : args);
    };
  }
  installOperators();
  installPowers();
  installLists();
  installPoints();
  installLoops();
  ExtendSeed.prototype._constantCollapsedCopy = function (_policy, args) {
    const seed = this.copyWithArgs(args);
    return args.every(isFixed) ? new Seed(seed.asValue()) : seed;
  };
}

function installOperators(): void {
  Add.prototype._constantCollapsedCopy = function (_policy, args) {
    const [a, b] = args;
    if (areConstant(args)) return sum(args);
    if (isValue(a, 0)) return b;
    return isValue(b, 0) ? a : this.copyWithArgs(args);
  };
  Subtract.prototype._constantCollapsedCopy = function (_policy, args) {
    const [a, b] = args;
    if (areConstant(args)) return difference(args);
    if (isValue(a, 0)) return new Negative([b]);
    return isValue(b, 0) ? a : this.copyWithArgs(args);
  };
  // A factor 0 stays: the other one may be undefined somewhere.
  Multiply.prototype._constantCollapsedCopy = function (_policy, args) {
    const [a, b] = args;
    const product = fold(exact.mul, args);
    if (product) return product;
    if (isValue(a, 1)) return b;
    return isValue(b, 1) ? a : this.copyWithArgs(args);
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
  BuiltInFunction.mod.prototype._constantCollapsedCopy = function (_policy, args) {
    const rest = fold(exact.mod, args);
    if (!rest || rest.isNaN()) return rest ?? this.copyWithArgs(args);
    // Where only rounding keeps the quotient from a whole number, nothing remains.
    const isMultiple = Number.isSafeInteger(fold(exact.div, args)?.asValue());
    return isMultiple ? new Constant(0) : rest;
  };
  const exactOnly: [{ prototype: Expression }, ExactOperation][] = [
    [RawExponent, exact.pow],
    [BuiltInFunction.sqrt, exact.sqrt],
    [BuiltInFunction.abs, exact.abs],
  ];
  for (const [{ prototype }, operation] of exactOnly) {
    prototype._constantCollapsedCopy = function (_policy, args) {
      return fold(operation, args) ?? this.copyWithArgs(args);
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
    return ofMany(this.evaluate(lists.map((list) => list.slice(0, length))));
  };
  BuiltInFunction.total.prototype._constantCollapsedCopy = function (policy, args) {
    return totalOf(args[0]) ?? evaluateFixed.call(this, policy, args);
  };
  BuiltInFunction.mean.prototype._constantCollapsedCopy = function (policy, args) {
    const total = totalOf(args[0]);
    if (!total) return evaluateFixed.call(this, policy, args);
    return fold(exact.div, [total, new Constant((args[0] as List).length)])!;
  };
}

function installPoints(): void {
  for (const [{ prototype }, combine] of [
    [BuiltInFunction.addPoints, sum],
    [BuiltInFunction.subtractPoints, difference],
  ] as const) {
    prototype._constantCollapsedCopy = function (policy, points) {
      const coordinates = byCoordinate(combine, points);
      return coordinates ? new OrderedPair(coordinates) : evaluateFixed.call(this, policy, points);
    };
  }
  BuiltInFunction.distance.prototype._constantCollapsedCopy = function (policy, points) {
    const differences = byCoordinate(difference, points);
    const length = (...[x, y]: exact.MaybeRational[]) => hypot(exact.asFloat(x), exact.asFloat(y));
    return differences ? compute(length, differences) : evaluateFixed.call(this, policy, points);
  };
}

/** Undefined unless all coordinates are known. */
function byCoordinate(
  combine: (pair: readonly Constant[]) => Constant,
  points: readonly Expression[],
): Constant[] | undefined {
  const isKnown = points.every((point) => point instanceof OrderedPair && areConstant(point.args));
  if (!isKnown) return undefined;
  const [a, b] = points.map((point) => point.args as readonly Constant[]);
  return a.map((coordinate, index) => combine([coordinate, b[index]]));
}

/** Undefined unless all elements are known. */
function totalOf(list: Expression): Constant | undefined {
  return list instanceof List && areConstant(list.args) ? sum(list.args) : undefined;
}

function evaluateFixed(
  this: ScalarExpression,
  _policy: Policy,
  args: readonly Expression[],
): Expression {
  if (!args.every(isFixed)) return this.copyWithArgs(args);
  const node = this as ScalarExpression & Evaluable;
  if (node.valueType !== ValueType.Number) {
    return reconstituteNode(node.valueType, node.evaluate(valuesOf(args)));
  }
  if (areConstant(args)) {
    return compute((...values) => node.evaluate(values.map(exact.asFloat)) as number, args);
  }
  const value = node.evaluate(valuesOf(args));
  // A number that is picked from a list, such as the largest, is as exact as it was there.
  return args[0].args.find((element) => element.asValue() === value) ?? ofMany(value);
}

/** What is made of many numbers has gone through many roundings. */
function ofMany(value: Value, size = Math.abs(Number(value))): Constant {
  return rounded(Number(value), 4 * Number.EPSILON * size);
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
    return isKnown ? ofMany(integral.evaluate(from, to, body)) : integral;
  };
  RepeatedOperator.prototype._constantCollapsedCopy = function (policy, args) {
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
    if (!isKnown) return node;
    const terms = termsOf(node, policy, first, last);
    if (terms) return this instanceof Sum ? sum(terms) : terms.reduce(multiply, constantOne());
    const evaluate = (term: Expression) => withCare(() => node.evaluate(first, last, term));
    const value = evaluate(body);
    const isSmall = Math.abs(value) < 1e-6;
    const isShort = last - first < 100 && !Number.isInteger(value);
    if (!(this instanceof Sum && (isSmall || isShort))) return ofMany(value);
    // Where terms cancel out, their sizes tell how much of the rest is noise.
    const size = evaluate(new BuiltInFunction.abs([body]));
    return isSmall ? remainder(value, size) : ofMany(value, size);
  };
}

function multiply(a: Constant, b: Constant): Constant {
  return compute(exact.mul, [a, b]);
}

/** The exact result of constant arguments; undefined when one of them is not constant. */
function fold(operation: ExactOperation, args: readonly Expression[]): Constant | undefined {
  return areConstant(args) ? compute(operation, args) : undefined;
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
