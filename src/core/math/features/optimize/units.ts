/**
 * Tells how large the parameters of a model can be, from the formula alone. The sides of a sum have the
 * same unit, and an exponent has none: so in `a (x - h)^2`, h has the unit of x, and a that of the values
 * by that of x squared. Data that are all a thousand times as large make h a thousand times as large.
 */
import {
  Add,
  BaseComparator,
  BuiltInFunction,
  Constant,
  Divide,
  Exponent,
  type Expression,
  FreeVariable,
  Multiply,
  Negative,
  Piecewise,
  Subtract,
} from '#parsenodes';
import { type DataLists, dependsOnLists, linearSymbol } from '../../list-statistics';
import { qr, qrSolve } from '../../qr';

/** A product of powers: the exponents by symbol, of data and of parameters. */
type Unit = ReadonlyMap<string, number>;

const none: Unit = new Map();

/** The power of a parameter has no fixed unit. Any one does, as long as equal powers have the same. */
const anyPower = 1.37;

const { normalcdf, normalpdf, poissoncdf, poissonpdf, uniformcdf, uniformpdf } = BuiltInFunction;

/** Whether the node is a density in x of a distribution whose parameters have the unit of x. */
export function isDensity(node: Expression): boolean {
  return [normalpdf, poissonpdf, uniformpdf].some((type) => node instanceof type);
}

/** The same for a probability between two values. */
export function isCumulative(node: Expression): boolean {
  return [normalcdf, poissoncdf, uniformcdf].some((type) => node instanceof type);
}

/** For each parameter, how its size follows that of the data: the exponents by list. */
export function findUnits(
  model: Expression,
  lists: DataLists,
  parameters: readonly string[],
): ReadonlyMap<string, Unit> {
  const equations = collectEquations(model, lists);
  const factors = qr(equations.map((unit) => parameters.map((name) => unit.get(name) ?? 0)));
  const units = new Map(parameters.map((name) => [name, new Map<string, number>()]));
  for (const list of lists.keys()) {
    const ofData = equations.map((unit) => -(unit.get(list) ?? 0));
    const exponents = qrSolve(factors, ofData, { regularize: true });
    for (const [k, name] of parameters.entries()) units.get(name)!.set(list, exponents[k] ?? 0);
  }
  return units;
}

/** Units that are none, as the formula would make no sense otherwise. */
function collectEquations(model: Expression, lists: DataLists): Unit[] {
  const equations: Unit[] = [];
  const unitOf = (node: Expression): Unit => {
    if (node instanceof Constant) return none;
    if (node instanceof FreeVariable) return new Map([[node._symbol, 1]]);
    const [first, second, third] = node.args;
    if (node instanceof Negative) return unitOf(first);
    if (node instanceof Multiply) return combine(unitOf(first), unitOf(second), 1);
    if (node instanceof Divide && isShare(node, lists)) return none;
    if (node instanceof Divide) return combine(unitOf(first), unitOf(second), -1);
    if (node instanceof Add || node instanceof Subtract) return unitOfAll([first, second]);
    if (node instanceof BaseComparator) {
      unitOfAll([first, second]);
      return none;
    }
    if (node instanceof Piecewise) {
      unitOf(first);
      return unitOfAll([second, third]);
    }
    if (node instanceof BuiltInFunction.abs) return unitOf(first);
    if (node instanceof BuiltInFunction.sqrt) return combine(none, unitOf(first), 0.5);
    if (node instanceof Exponent) return unitOfPower(first, second);
    if (isDensity(node)) return combine(none, unitOfAll(node.args), -1);
    if (isCumulative(node)) {
      unitOfAll(node.args);
      return none;
    }
    for (const arg of node.args) equations.push(unitOf(arg));
    return none;
  };
  /** The unit that the nodes share. Zero, infinity and what is undefined have every unit. */
  const unitOfAll = (nodes: readonly Expression[]): Unit => {
    const variable = nodes.filter((node) => node.asValue() === undefined);
    const constant = nodes.filter((node) => node.asValue() && Number.isFinite(node.asValue()));
    const [unit = none, ...others] = [...variable, ...constant].map(unitOf);
    for (const other of others) equations.push(combine(unit, other, -1));
    return unit;
  };
  const unitOfPower = (base: Expression, power: Expression): Unit => {
    const value = power.asValue();
    if (typeof value === 'number') return combine(none, unitOf(base), value);
    equations.push(unitOf(power));
    if (!dependsOnLists(power, lists)) return combine(none, unitOf(base), anyPower);
    equations.push(unitOf(base));
    return none;
  };
  unitOf(model);
  return equations;
}

/** Whether the node tells where the data lie in their own range, as rewritten exponents do. */
function isShare({ args: [place, size] }: Divide, lists: DataLists): boolean {
  const data = lists.get(linearSymbol(place) ?? '');
  return data !== undefined && size.asValue() === data.max - data.min;
}

function combine(a: Unit, b: Unit, power: number): Unit {
  const unit = new Map(a);
  for (const [symbol, exponent] of b) unit.set(symbol, (unit.get(symbol) ?? 0) + power * exponent);
  return unit;
}
