/**
 * Feature: derivatives of resolved trees, as trees. Most rules only build the result, and whoever
 * wants it simplified resolves it; those for powers and built-in functions do so at once, because the
 * names in their formulas mean what the language says and not what the user has defined.
 *
 * No rule asks whether the derivative exists: at kinks, at jumps and outside the domain of a function
 * the formulas give NaN.
 */
import {
  Add,
  Base,
  BaseComparator,
  Broadcast,
  BuiltInFunction,
  Comparator,
  Constant,
  Divide,
  DummyIndex,
  Exponent,
  type Expression,
  FreeVariable,
  Integral,
  List,
  ListAccess,
  Multiply,
  Negative,
  OptimizedRegression,
  OrderedPair,
  OrderedPairAccess,
  Piecewise,
  Product,
  Seed,
  SolvedEquation,
  Subtract,
  Sum,
  TypedFunction,
} from '#parsenodes';
import { placesBeside } from '../builtin/elementary';
import builtinframe from '../builtinframe';
import { parseError } from '../errormsg';
import { formula } from '../formula';
import { maybeRational } from '../maybe-rational';
import { derivativeTerms } from '../parsenode/builtinfunction';
import { defaultPolicy } from '../policy';
import { ValueType } from '../types';
import type { Substitution } from './substitute';

declare module '#core/math/parsenode/base' {
  interface Base {
    /** The derivative with respect to one symbol. Only values that can vary have one. */
    takeDerivative(symbol: string): Expression;
  }
}

const zero = new Constant(maybeRational(0, 1));
const one = new Constant(maybeRational(1, 1));
const two = new Constant(maybeRational(2, 1));
const notANumber = new Constant(Number.NaN);

export function install(): void {
  Base.prototype.takeDerivative = function () {
    throw new Error(`Programming Error: no derivative of a node of type ${this.type}`);
  };
  FreeVariable.prototype.takeDerivative = function (symbol) {
    return this._symbol === symbol ? one : zeroOf(this.valueType);
  };
  Constant.prototype.takeDerivative = function () {
    return Number.isFinite(Number(this.asValue())) ? zero : new Constant(this._constantValue);
  };
  Seed.prototype.takeDerivative = () => notANumber;
  SolvedEquation.prototype.takeDerivative = function (symbol) {
    return this._expression.takeDerivative(symbol);
  };
  OptimizedRegression.prototype.takeDerivative = function (symbol) {
    return this.model.takeDerivative(symbol);
  };

  installOperators();
  installLists();
  installLoops();
  installFunctions();
}

function installOperators(): void {
  const { slopeAmid } = BuiltInFunction;
  for (const { prototype } of [Negative, Add, Subtract, List, OrderedPair, slopeAmid]) {
    prototype.takeDerivative = function (symbol) {
      return this.copyWithArgs(derivativesOf(this, symbol));
    };
  }
  Multiply.prototype.takeDerivative = function (symbol) {
    const [a, b] = this.args;
    const [da, db] = derivativesOf(this, symbol);
    return new Add([
      ifVaries(a, symbol, () => new Multiply([da, b])),
      ifVaries(b, symbol, () => new Multiply([a, db])),
    ]);
  };
  Divide.prototype.takeDerivative = function (symbol) {
    const [a, b] = this.args;
    const [da, db] = derivativesOf(this, symbol);
    return new Subtract([
      ifVaries(a, symbol, () => new Divide([da, b])),
      ifVaries(b, symbol, () => new Divide([new Multiply([a, db]), new Exponent([b, two])])),
    ]);
  };
  Exponent.prototype.takeDerivative = function (symbol) {
    const [base, power] = this.args;
    const [dBase, dPower] = derivativesOf(this, symbol);
    const sum = new Add([
      ifVaries(base, symbol, () => new Multiply([slopeByBase(base, power, symbol), dBase])),
      ifVaries(power, symbol, () => new Multiply([slopeByPower(base, power), dPower])),
    ]);
    return simplify(sum);
  };
  Piecewise.prototype.takeDerivative = function (symbol) {
    const [condition, ...branches] = this.args;
    return this.copyWithArgs([
      condition,
      ...branches.map((branch) => branch.takeDerivative(symbol)),
    ]);
  };
}

/** The derivative of a power by its base; an exponent of 0 would make it 0 times infinity at base 0. */
function slopeByBase(base: Expression, power: Expression, symbol: string): Expression {
  const slope = new Multiply([power, new Exponent([base, new Subtract([power, one])])]);
  if (power.dependsOn(symbol)) return slope;
  return new Piecewise([new Comparator['=']([power, zero]), zero, slope]);
}

/** The derivative of a power by its exponent: ln(base) times the power, and 0 for positive powers of 0. */
function slopeByPower(base: Expression, power: Expression): Expression {
  const isPositive = new Comparator['>']([power, zero]);
  return new Piecewise([
    new Comparator['=']([base, zero]),
    new Piecewise([isPositive, zero, notANumber]),
    new Multiply([new BuiltInFunction.ln([base]), new Exponent([base, power])]),
  ]);
}

function installLists(): void {
  for (const { prototype } of [ListAccess, OrderedPairAccess]) {
    prototype.takeDerivative = function (symbol) {
      const [whole, index] = this.args;
      return this.copyWithArgs([whole.takeDerivative(symbol), index]);
    };
  }
  Broadcast.prototype.takeDerivative = function (symbol) {
    const replacedSymbols = [...this._replacedSymbols];
    const lists: Expression[] = [...this._lists];
    const varying = new Map<string, Expression>();
    const plain = new Map<string, Expression>();
    for (const [index, list] of this._lists.entries()) {
      if (!list.dependsOn(symbol)) continue;
      const changes = list.takeDerivative(symbol);
      const change = DummyIndex.elementOf(changes, this.tmpVar());
      replacedSymbols.push(change._symbol);
      lists.push(changes);
      const element = DummyIndex.elementOf(list, this._replacedSymbols[index]);
      plain.set(element._symbol, element);
      varying.set(element._symbol, new VaryingElement(element, symbol, change));
    }
    const derivative = this._expression.substitute(varying).takeDerivative(symbol);
    return new Broadcast(replacedSymbols, [derivative.substitute(plain), ...lists]);
  };
}

/** The element of a list whose elements vary, while the derivative of a loop over them is taken. */
class VaryingElement extends DummyIndex {
  constructor(
    element: DummyIndex,
    private readonly _by: string,
    private readonly _change: Expression,
  ) {
    super(element._symbol);
    this.valueType = element.valueType;
    this.addDependency(_by);
  }

  override takeDerivative(symbol: string): Expression {
    return symbol === this._by ? this._change : super.takeDerivative(symbol);
  }

  /** Beside the place where the slope is taken, the element is on its tangent line. */
  override substitute(nodes: Substitution): Expression {
    const place = nodes.get(this._by);
    if (!place) return super.substitute(nodes);
    const distance = new Subtract([place, new FreeVariable(this._by)]);
    return new Add([this, new Multiply([this._change, distance])]);
  }
}

function installLoops(): void {
  Sum.prototype.takeDerivative = function (symbol) {
    const [index, lower, upper, body] = this.args;
    return this.copyWithArgs([index, lower, upper, body.takeDerivative(symbol)]);
  };
  // The usual rule divides by every factor. One factor of 0 leaves the product of the others times
  // its own derivative, and two leave nothing.
  Product.prototype.takeDerivative = function (symbol) {
    const [index, lower, upper, factor] = this.args;
    const derivative = factor.takeDerivative(symbol);
    const isZero = new Comparator['=']([zero, factor]);
    const zeros = new Sum([index, lower, upper, new Piecewise([isZero, one, zero])]);
    const growth = new Sum([index, lower, upper, new Divide([derivative, factor])]);
    const others = new Product([index, lower, upper, new Piecewise([isZero, derivative, factor])]);
    return new Piecewise([
      new Comparator['=']([zero, zeros]),
      new Multiply([growth, this]),
      new Piecewise([new Comparator['=']([one, zeros]), others, zero]),
    ]);
  };
  Integral.prototype.takeDerivative = function (symbol) {
    const [variable, lower, upper, integrand] = this.args;
    if (jumpsWithBoth(integrand, this._differential._symbol, symbol)) {
      return slopeFromBeside(this, symbol);
    }
    const derivative = integrand.takeDerivative(symbol);
    const atBound = (bound: Expression) => {
      const slope = bound.takeDerivative(symbol);
      return ifVaries(bound, symbol, () => {
        const value = integrand.substitute(new Map([[this._differential._symbol, bound]]));
        return new Multiply([value, slope]);
      });
    };
    return new Add([
      ifVaries(integrand, symbol, () => this.copyWithArgs([variable, lower, upper, derivative])),
      new Subtract([atBound(upper), atBound(lower)]),
    ]);
  };
}

/** Whether the places where the value jumps can depend on both symbols. */
function jumpsWithBoth(node: Expression, ...symbols: [string, string]): boolean {
  if (!symbols.every((symbol) => node.dependsOn(symbol))) return false;
  const { floor, ceil, round, sign, mod, argmin, argmax, uniformpdf } = BuiltInFunction;
  const jumping = [floor, ceil, round, sign, mod, argmin, argmax, uniformpdf, BaseComparator];
  const isSinglePlace = node instanceof Comparator['='];
  if (!isSinglePlace && jumping.some((type) => node instanceof type)) return true;
  // Where the value only ends, so does the integral.
  const hasEnd = node instanceof Piecewise && Number.isNaN(node.args[2].asValue());
  return node.args.some((arg, index) => !(hasEnd && index === 0) && jumpsWithBoth(arg, ...symbols));
}

/** An integral changes when a jump moves, which the derivative of the integrand does not tell. */
function slopeFromBeside(node: Expression, symbol: string): Expression {
  const values = placesBeside.map((distance) => {
    const place = new Add([new FreeVariable(symbol), new Constant(distance)]);
    return node.substitute(new Map([[symbol, place]]));
  });
  return new BuiltInFunction.slopeAmid(values);
}

function installFunctions(): void {
  const { tSample, poissonSample, uniformSample, normalSample, binomSample } = BuiltInFunction;
  for (const { prototype } of [tSample, poissonSample, uniformSample, normalSample, binomSample]) {
    prototype.takeDerivative = function (symbol) {
      return this.dependsOn(symbol) ? notANumber : zero;
    };
  }

  for (const [name, texts] of derivativeTerms) {
    const terms = texts.map(formula);
    const { prototype } = BuiltInFunction[name] as typeof Expression;
    const type = prototype instanceof TypedFunction ? prototype._outputType : ValueType.Number;
    prototype.takeDerivative = function (symbol) {
      const derivatives = derivativesOf(this, symbol);
      const parts = terms.map((term, index) =>
        ifVaries(this.args[index], symbol, () => fill(term(), this.args, derivatives), type),
      );
      return simplify(addInPairs(parts));
    };
  }
}

function derivativesOf({ args }: Expression, symbol: string): Expression[] {
  const derivatives: Expression[] = [];
  for (const arg of args) derivatives.push(arg.takeDerivative(symbol));
  return derivatives;
}

/** The term for an argument that depends on the symbol, and nothing for one that does not. */
function ifVaries(
  arg: Expression,
  symbol: string,
  term: () => Expression,
  type: ValueType = ValueType.Number,
): Expression {
  return arg.dependsOn(symbol) ? term() : zeroOf(type);
}

function zeroOf(type: ValueType): Expression {
  if (type === ValueType.Number) return zero;
  if (type === ValueType.Point) return new OrderedPair([zero, zero]);
  throw parseError();
}

const placeholders = ['x', 'y', 'z', 'u'];

/** Puts the arguments and their derivatives into a formula. */
function fill(
  term: Expression,
  args: readonly Expression[],
  derivatives: readonly Expression[],
): Expression {
  const nodes = new Map<string, Expression>();
  for (const [index, arg] of args.entries()) {
    nodes.set(placeholders[index], arg);
    nodes.set(`${placeholders[index]}_1`, derivatives[index]);
  }
  return term.substitute(nodes);
}

/** a, a + b, (a + b) + c or (a + b) + (c + d). */
function addInPairs(terms: readonly Expression[]): Expression {
  if (terms.length === 1) return terms[0];
  const half = Math.ceil(terms.length / 2);
  return new Add([addInPairs(terms.slice(0, half)), addInPairs(terms.slice(half))]);
}

function simplify(tree: Expression): Expression {
  return tree.getConcreteTree(defaultPolicy, builtinframe);
}
