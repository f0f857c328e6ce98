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
  Broadcast,
  BuiltInFunction,
  Comparator,
  Constant,
  Divide,
  DummyIndex,
  Exponent,
  type Expression,
  FreeVariable,
  Identifier,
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
import builtinframe from '../builtinframe';
import { parseError } from '../errormsg';
import { formula } from '../formula';
import { maybeRational } from '../maybe-rational';
import { derivativeTerms } from '../parsenode/builtinfunction';
import { defaultPolicy } from '../policy';
import { elementType, ValueType } from '../types';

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
    return this._symbol === symbol ? one : zero;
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
  for (const { prototype } of [Negative, Add, Subtract, List, OrderedPair]) {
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
    let derivative = this._expression.takeDerivative(symbol);
    for (const [index, list] of this._lists.entries()) {
      if (!list.dependsOn(symbol)) continue;
      const change = new DummyIndex(this.tmpVar());
      const changes = list.takeDerivative(symbol);
      change.valueType = elementType(changes.valueType);
      replacedSymbols.push(change._symbol);
      lists.push(changes);
      const slope = this._expression.takeDerivative(this._replacedSymbols[index]);
      derivative = new Add([derivative, new Multiply([slope, change])]);
    }
    return new Broadcast(replacedSymbols, [derivative, ...lists]);
  };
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
  if (arg.dependsOn(symbol)) return term();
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
  // The index of a sum must not be one of the symbols that come in.
  for (const bound of term.getDummyDependencies()) {
    nodes.set(bound, new Identifier(term.tmpVar()));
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
