/**
 * Feature: rewrites the residuals of exponential and of sine models in parameters that are easier to
 * fit. Of several ways to write a model each is tried. A model with two such terms stays as it is.
 */
import {
  Add,
  Base,
  Broadcast,
  BuiltInFunction,
  Constant,
  Divide,
  DummyIndex,
  Exponent,
  Expression,
  FreeVariable,
  Multiply,
  Negative,
  Subtract,
} from '#parsenodes';
import {
  type DataLists,
  dependsOnLists,
  describeLists,
  linearSymbol,
  singleListSymbol,
} from '../list-statistics';
import type { Symbols } from '../parsenode/base';
import type { ExpModel, Reparameterization } from '../reparameterization';

interface Context {
  listStatistics: DataLists;
}

declare module '#core/math/parsenode/base' {
  interface Base {
    /** The ways to rewrite the residuals of a regression, if there are any. */
    reparameterizeRegression(): Reparameterization[] | undefined;
    _reparameterizeRegression(context: Context): Reparameterization[] | undefined;
  }
}

const { sin, cos, exp, ln } = BuiltInFunction;

export function install(): void {
  Base.prototype.reparameterizeRegression = () => undefined;
  Broadcast.prototype.reparameterizeRegression = function () {
    return this._reparameterizeRegression({ listStatistics: describeLists(this) });
  };

  Base.prototype._reparameterizeRegression = () => undefined;
  Expression.prototype._reparameterizeRegression = function (context) {
    return rewriteArgument(this, context);
  };
  Exponent.prototype._reparameterizeRegression = function (context) {
    const [base, power] = this.args;
    if (!dependsOnLists(power, context.listStatistics)) return undefined;
    // Within loops over lists, powers of e have not been made calls yet.
    return base.asValue() === Math.E
      ? new exp([power])._reparameterizeRegression(context)
      : asExponential(base, power, context.listStatistics);
  };
  exp.prototype._reparameterizeRegression = function (context) {
    const { listStatistics } = context;
    const list = singleListSymbol(this, listStatistics);
    if (list === undefined) return undefined;
    // The exponent can hold another exponential.
    if (!Number.isFinite(this.args[0].polynomialOrder(list))) return rewriteArgument(this, context);
    const model: ExpModel = { type: 'exp', replacedDependencies: [] };
    return [shiftAndScale({ model, expression: this }, listStatistics)];
  };
  Multiply.prototype._reparameterizeRegression = function (context) {
    const { listStatistics } = context;
    const [left, right] = this.args;
    if (isWave(left)) return asSineAndCosine(left, right, listStatistics);
    if (isWave(right)) return asSineAndCosine(right, left, listStatistics);
    const offer = findOffer(this, context);
    if (!offer) return undefined;
    return withFactorInExponent(this, offer, listStatistics) ?? wrap(this, offer);
  };
}

/** The only argument of a node that can be rewritten, and how. */
interface Offer {
  position: number;
  candidates: Reparameterization[];
}

function rewriteArgument(node: Expression, context: Context): Reparameterization[] | undefined {
  const offer = findOffer(node, context);
  return offer && wrap(node, offer);
}

function findOffer(node: Expression, context: Context): Offer | undefined {
  const offers: Offer[] = [];
  for (const [position, arg] of node.args.entries()) {
    const candidates = arg._reparameterizeRegression(context);
    if (candidates) offers.push({ position, candidates });
  }
  const [offer] = offers;
  if (offers.length !== 1) return undefined;
  // What is replaced in one argument must not be left in another.
  const replaced = offer.candidates.flatMap(({ model }) => model.replacedDependencies);
  const isShared = node.args.some(
    (arg, position) =>
      position !== offer.position && replaced.some((symbol) => arg.dependsOn(symbol)),
  );
  return isShared ? undefined : offer;
}

/** The node around each of the rewritten arguments. */
function wrap(node: Expression, { position, candidates }: Offer): Reparameterization[] {
  return candidates.map(({ model, expression }) => ({
    model,
    expression: node.copyWithArgs(
      node.args.map((arg, index) => (index === position ? expression : arg)),
    ),
  }));
}

/** A power of the data as an exponential, with the logarithm of the base for its parameter. */
function asExponential(
  base: Expression,
  power: Expression,
  lists: DataLists,
): Reparameterization[] | undefined {
  if (base.getDependencies().length === 0) {
    if (Number(base.asValue()) < 0) return undefined;
    const expression = new exp([new Multiply([new ln([base]), power])]);
    return [{ model: { type: 'exp', replacedDependencies: [] }, expression }];
  }
  const parameter = linearSymbol(base);
  if (parameter === undefined || lists.has(parameter) || power.dependsOn(parameter)) {
    return undefined;
  }
  const symbol = base.tmpVar();
  const model: ExpModel = {
    type: 'exp',
    base: { node: base, newParameterSymbols: [symbol] },
    replacedDependencies: base.getDependencies(),
  };
  const expression = new exp([new Multiply([new FreeVariable(symbol), power])]);
  return [shiftAndScale({ model, expression }, lists)];
}

/**
 * Takes the factor of an exponential into its exponent, where it can only be positive or negative. The
 * product as it stands is tried too.
 */
function withFactorInExponent(
  product: Multiply,
  { position, candidates }: Offer,
  lists: DataLists,
): Reparameterization[] | undefined {
  const [{ model, expression }] = candidates;
  const factor = product.args[1 - position];
  const factorSymbol = linearSymbol(factor);
  const fits =
    candidates.length === 1 &&
    model.type === 'exp' &&
    !model.shiftScale &&
    expression instanceof exp &&
    factorSymbol !== undefined &&
    !lists.has(factorSymbol);
  if (!fits) return undefined;

  const symbol = product.tmpVar();
  const scaled = new exp([new Add([expression.args[0], new FreeVariable(symbol)])]);
  const withSign = (sign: 1 | -1): Reparameterization => ({
    model: {
      type: 'exp',
      base: model.base,
      intercept: { node: factor, newParameterSymbols: [symbol], sign },
      replacedDependencies: dependenciesOf(model.base?.node, factor),
    },
    expression: sign === 1 ? scaled : new Negative([scaled]),
  });
  return [
    { model: { type: 'exp', replacedDependencies: [] }, expression: product },
    shiftAndScale(withSign(1), lists),
    shiftAndScale(withSign(-1), lists),
  ];
}

/**
 * Replaces the exponent a x + b by one over data between -1/2 and 1/2, so that the search need not
 * care for the units of x.
 */
function shiftAndScale(candidate: Reparameterization, lists: DataLists): Reparameterization {
  const { model, expression } = candidate;
  const isNegative = expression instanceof Negative;
  const call = isNegative ? expression.args[0] : expression;
  if (model.type !== 'exp' || model.shiftScale || !(call instanceof exp)) return candidate;
  const [exponent] = call.args;
  const list = singleListSymbol(exponent, lists);
  const form = list !== undefined && linearForm(exponent, list);
  if (!form || linearSymbol(form.slope) === undefined) return candidate;

  const { min, max } = lists.get(list)!;
  const stats = { range: max - min, midrange: (max + min) / 2 };
  const { constant: addNode, slope: mulNode } = form;
  const [slope, constant] = [call.tmpVar(), call.tmpVar()];
  const place = new Divide([
    new Subtract([new DummyIndex(list), new Constant(stats.midrange)]),
    new Constant(stats.range),
  ]);
  const scaled = new exp([
    new Add([new Multiply([new FreeVariable(slope), place]), new FreeVariable(constant)]),
  ]);
  return {
    model: {
      ...model,
      shiftScale: { mulNode, addNode, newParameterSymbols: [slope, constant], stats },
      replacedDependencies: dependenciesOf(
        mulNode,
        addNode,
        model.base?.node,
        model.intercept?.node,
      ),
    },
    expression: isNegative ? new Negative([scaled]) : scaled,
  };
}

function isWave(node: Expression): boolean {
  return node instanceof sin || node instanceof cos;
}

/** A wave with a phase as the sum of a sine and a cosine without: both amplitudes are linear. */
function asSineAndCosine(
  wave: Expression,
  amplitude: Expression,
  lists: DataLists,
): Reparameterization[] | undefined {
  const [angle] = wave.args;
  const list = singleListSymbol(angle, lists);
  const form = list !== undefined && linearForm(angle, list);
  const amplitudeSymbol = linearSymbol(amplitude);
  if (!form || amplitudeSymbol === undefined) return undefined;
  if (lists.has(amplitudeSymbol) || angle.dependsOn(amplitudeSymbol)) return undefined;

  const { constant: phaseNode, slope: frequencyNode } = form;
  const newParameterSymbols = [wave.tmpVar(), wave.tmpVar(), wave.tmpVar()] as const;
  const [first, second, frequency] = newParameterSymbols.map((symbol) => new FreeVariable(symbol));
  const isKnown = frequencyNode.getDependencies().length === 0;
  const turn = new Multiply([isKnown ? frequencyNode : frequency, new DummyIndex(list)]);
  const expression =
    wave instanceof cos
      ? new Subtract([
          new Multiply([first, new cos([turn])]),
          new Multiply([second, new sin([turn])]),
        ])
      : new Add([new Multiply([second, new cos([turn])]), new Multiply([first, new sin([turn])])]);
  return [
    {
      model: {
        type: 'trig',
        amplitudeNode: amplitude,
        frequencyNode,
        phaseNode,
        newParameterSymbols,
        replacedDependencies: dependenciesOf(amplitude, frequencyNode, phaseNode),
      },
      expression,
    },
  ];
}

/** The parts of `slope x + constant`, if each of them has a parameter of its own, or the slope is known. */
function linearForm(
  node: Expression,
  list: string,
): { constant: Expression; slope: Expression } | undefined {
  if (node.polynomialOrder(list) !== 1) return undefined;
  const [constant, slope] = node.getPolynomialCoefficients(list);
  const slopeSymbol = linearSymbol(slope);
  const others = constant.getDependencies().filter((symbol) => symbol !== slopeSymbol);
  const isLinear = others.length === 1 && constant.polynomialOrder(others[0]) === 1;
  const isKnown = slope.getDependencies().length === 0;
  return (slopeSymbol !== undefined || isKnown) && isLinear ? { constant, slope } : undefined;
}

function dependenciesOf(...nodes: (Expression | undefined)[]): Symbols {
  return [...new Set(nodes.flatMap((node) => [...(node?.getDependencies() ?? [])]))];
}
