/**
 * Conditions on parameters alone, as in `a sin(b x) {b > 0}`. A search for such a model can only start and
 * go on where they hold. The best fit of all mostly fulfils them, and is easier to find without them.
 */
import {
  And,
  BaseComparator,
  Broadcast,
  Constant,
  type Expression,
  Multiply,
  Piecewise,
} from '#parsenodes';
import builtinframe from '../../builtinframe';
import { none, type Symbols, union } from '../../parsenode/base';
import { defaultPolicy } from '../../policy';
import type { ConstantValues } from '../../reparameterization';
import type { Substitution } from '../substitute';

/** The tree where all such conditions hold. `elements` are the symbols of the data. */
export function withoutConditions(node: Expression, elements: Symbols = none): Expression {
  if (node.getDependencies().length === 0) return node;
  if (isConditionOnParameters(node, elements)) return withoutConditions(node.args[1], elements);
  const inner = node instanceof Broadcast ? union(elements, node._replacedSymbols) : elements;
  const args = node.args.map((arg) => withoutConditions(arg, inner));
  if (args.every((arg, index) => arg === node.args[index])) return node;
  // What is multiplied by a condition is otherwise left as it was written.
  if (node instanceof Multiply && isOne(args[1])) return args[0];
  return node.copyWithArgs(args);
}

/** Whether the node is a value that is undefined unless some parameters are as they should be. */
export function isConditionOnParameters(node: Expression, elements: Symbols): boolean {
  if (!(node instanceof Piecewise)) return false;
  const [condition, value, otherwise] = node.args;
  if (elements.some((symbol) => condition.dependsOn(symbol))) return false;
  if (otherwise instanceof Constant) return otherwise.isNaN();
  // One of several conditions has to hold, as in `{a > 0, b > 0}`.
  return isOne(value) && isConditionOnParameters(otherwise, elements) && isOne(otherwise.args[1]);
}

function isOne(node: Expression): boolean {
  return node.asValue() === 1;
}

/** The comparisons between parameters alone without which the tree is undefined. */
export function findComparisons(
  node: Expression,
  parameters: Symbols = node.getDependencies(),
): BaseComparator[] {
  if (node.getDependencies().length === 0) return [];
  if (!(node instanceof Piecewise)) {
    return node.args.flatMap((arg) => findComparisons(arg, parameters));
  }
  const [condition, value, otherwise] = node.args;
  if (!(otherwise instanceof Constant && otherwise.isNaN())) return [];
  const own = partsOf(condition).filter(
    (part): part is BaseComparator =>
      part instanceof BaseComparator &&
      part.getDependencies().every((symbol) => parameters.includes(symbol)),
  );
  return [...own, ...findComparisons(value, parameters)];
}

function partsOf(condition: Expression): Expression[] {
  return condition instanceof And ? condition.args.flatMap(partsOf) : [condition];
}

/** The tree where these comparisons hold with equality, with the solution of that in it. */
export function settle(
  tree: Expression,
  comparisons: readonly Expression[],
  solution: Substitution,
): Expression {
  const assume = (node: Expression): Expression => {
    if (comparisons.includes(node)) return new Constant(true);
    const args = node.args.map(assume);
    return args.every((arg, index) => arg === node.args[index]) ? node : node.copyWithArgs(args);
  };
  if (comparisons.length === 0) return tree;
  return assume(tree).substitute(solution).getConcreteTree(defaultPolicy, builtinframe);
}

/**
 * The comparisons of several parameters that these values do not fulfil. The best ones that do mostly lie on the
 * border of such a comparison, which no search can follow.
 */
export function findBrokenTies(residuals: Expression, found: ConstantValues): BaseComparator[] {
  return findComparisons(residuals).filter(({ _difference }) => {
    const room = _difference.substitute(found).getConcreteTree().asValue();
    return _difference.getDependencies().length > 1 && !(Number(room) > 0);
  });
}

/** More than rounding errors, and less than anyone sees. */
const step = 1e-13;

/**
 * The parameters, moved off the borders of comparisons that do not hold on them. The best ones often lie there, and
 * with a strict one, as `{b > 2}`, the curve would be gone from every other row that has the condition, too.
 */
export function leaveBorders(residuals: Expression, found: ConstantValues): ConstantValues {
  const conditions = comparisonsIn(residuals, found);
  // Where conditions meet, one on a single parameter leaves no choice.
  conditions.sort((a, b) => a.getDependencies().length - b.getDependencies().length);
  let best = found;
  for (const [index, condition] of conditions.entries()) {
    const countMet = (parameters: ConstantValues) =>
      conditions.slice(0, index + 1).filter((met) => holds(met, parameters)).length;
    for (const symbol of condition.getDependencies()) {
      const value = Number(best.get(symbol)?.asValue());
      // Longer than the steps before, which it may have to make up for.
      const distance = step * 10 ** index * Math.abs(value);
      for (const place of [value + distance, value - distance]) {
        const moved = new Map(best).set(symbol, new Constant(place));
        if (countMet(moved) > countMet(best)) best = moved;
      }
    }
  }
  return best;
}

/** All of them between these parameters alone, whether they have to hold or not. */
function comparisonsIn(node: Expression, parameters: ConstantValues): BaseComparator[] {
  const symbols = node.getDependencies();
  if (symbols.length === 0) return [];
  const isOnParameters = symbols.every((symbol) => parameters.has(symbol));
  if (node instanceof BaseComparator && isOnParameters) return [node];
  return node.args.flatMap((arg) => comparisonsIn(arg, parameters));
}

function holds(comparison: BaseComparator, parameters: ConstantValues): boolean {
  return comparison.substitute(parameters).getConcreteTree().asValue() === true;
}
