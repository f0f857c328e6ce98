/**
 * Comparisons of parameters that hold with equality, as in `a x + b {5a + b = 3}` for a line through a point. No
 * search meets them by itself. So each is solved for a parameter, and the solution takes its place in the model.
 */
import {
  Add,
  type BaseComparator,
  BuiltInFunction,
  Constant,
  Divide,
  Exponent,
  type Expression,
  Multiply,
  Subtract,
} from '#parsenodes';
import builtinframe from '../../builtinframe';
import { maybeRational } from '../../maybe-rational';
import { defaultPolicy } from '../../policy';
import type { Substitution } from '../substitute';

const zero = new Constant(maybeRational(0, 1));
const one = new Constant(maybeRational(1, 1));

/** What can be put in for parameters so that all these hold with equality. */
export function solveEquations(comparisons: readonly BaseComparator[]): Substitution[] {
  let solutions: Substitution[] = [new Map()];
  for (const { _difference } of comparisons) {
    solutions = solutions.flatMap((given) =>
      solve(_difference.substitute(given)).map((solution) => extend(given, solution)),
    );
  }
  return solutions;
}

/** Both, where what was given before may depend on the parameter that is new. */
function extend(given: Substitution, solution: Substitution): Substitution {
  const all = new Map(solution);
  for (const [symbol, value] of given) all.set(symbol, simplify(value.substitute(solution)));
  return all;
}

/** The ways to make the difference 0 by one parameter. */
function solve(written: Expression): Substitution[] {
  const difference = simplify(written);
  if (difference instanceof Constant) return isZero(difference) ? [new Map()] : [];
  const symbols = difference.getDependencies();
  for (const symbol of symbols) {
    const [constant, slope, square] = coefficientsOf(difference, symbol) ?? [];
    if (constant && !slope) return solve(constant);
    // That growth doubles, f(5) = 2f(0), is no matter of its factor.
    const isFactor = slope && !square && !(slope instanceof Constant);
    if (isFactor && isZero(constant)) return solve(slope);
  }
  for (const symbol of symbols) {
    const values = solveFor(symbol, difference, zero);
    if (values.length > 0) return values.map((value) => new Map([[symbol, simplify(value)]]));
  }
  return [];
}

/** All values of the symbol that give the node the wanted value, as far as they can be written down. */
function solveFor(symbol: string, node: Expression, wanted: Expression): Expression[] {
  const polynomial = coefficientsOf(node, symbol);
  if (polynomial) {
    const [c, b, a] = polynomial;
    const rest = new Subtract([wanted, c]);
    return a ? solveQuadratic({ a, b, rest }) : [new Divide([rest, b])];
  }
  const [first, second] = node.args;
  const isFirst = first.dependsOn(symbol);
  if (isFirst && second?.dependsOn(symbol)) return [];
  const [inner, other] = isFirst ? [first, second] : [second, first];
  const go = (value: Expression) => solveFor(symbol, inner, value);
  if (node instanceof Add) return go(new Subtract([wanted, other]));
  if (node instanceof Multiply) return go(new Divide([wanted, other]));
  if (node instanceof Subtract) {
    return go(isFirst ? new Add([wanted, other]) : new Subtract([other, wanted]));
  }
  if (node instanceof Divide) {
    return go(isFirst ? new Multiply([wanted, other]) : new Divide([other, wanted]));
  }
  const { exp, ln } = BuiltInFunction;
  if (node instanceof exp) return go(new ln([wanted]));
  if (!(node instanceof Exponent)) return [];
  if (!isFirst) return go(new Divide([new ln([wanted]), new ln([other])]));
  return go(new Exponent([wanted, new Divide([one, other])]));
}

function solveQuadratic({ a, b, rest }: Record<'a' | 'b' | 'rest', Expression>): Expression[] {
  const half = new Divide([b, new Multiply([new Constant(-2), a])]);
  const square = new Add([new Multiply([half, half]), new Divide([rest, a])]);
  const root = new BuiltInFunction.sqrt([square]);
  return [new Add([half, root]), new Subtract([half, root])];
}

/** From the constant one up; undefined if the node is no polynomial of the second order at most. */
function coefficientsOf(node: Expression, symbol: string): Expression[] | undefined {
  if (node.polynomialOrder(symbol) > 2) return undefined;
  const coefficients = node.getPolynomialCoefficients(symbol).map(simplify);
  while (coefficients.length > 1 && isZero(coefficients[coefficients.length - 1])) {
    coefficients.pop();
  }
  return coefficients;
}

/** Parameters are finite, so a factor or an exponent 0 takes them out, as in f(0). */
function simplify(node: Expression): Expression {
  const args = node.args.map(simplify);
  if (node instanceof Multiply && args.some(isZero)) return zero;
  if (node instanceof Divide && isZero(args[0])) return zero;
  if (node instanceof Exponent && isZero(args[1])) return one;
  return node.copyWithArgs(args).getConcreteTree(defaultPolicy, builtinframe);
}

function isZero(node: Expression): boolean {
  return node.asValue() === 0;
}
